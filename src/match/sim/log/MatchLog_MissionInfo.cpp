/*
 * Turns the statistics of a room's match into the numbers and yes-or-no answers that mission
 * conditions need. The constructor fetches two summaries, the local player's and that of the
 * opposing team's main member, and sorts the brains by team. Many queries then sum over a
 * summary's maps, which are keyed by ref id, and look each id up among the actors to filter by
 * type or tier. Others ask the room or the player's brain directly and so reflect its state at the
 * moment of the call.
 */
#include "match/sim/log/MatchLog_MissionInfo.h"

#include "core/constants/Const.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {
namespace {

namespace Type = GameConst::RefActor::Type;

bool isOfType(const RefActor& actor, int type) {
    // Ground and air are decided by is_air_unit alone, so ground_unit matches every actor without
    // that flag, whatever its type.
    if (type == Type::ground_unit) return !actor.is_air_unit;
    if (type == Type::air_unit) return actor.is_air_unit;
    return actor.type == type;
}

bool isOfTier(int ref_id, int tier) {
    const auto actor = RefActor::GetActor(ref_id);
    // Tier 0 passes even for an id that has no actor. For tiers from 1 up such an id fails,
    // because it is given tier -1.
    return tier == 0 || (actor ? actor->tier : -1) == tier;
}

// Mines and camps don't count as buildings.
bool countsAsBuilding(int ref_id) {
    return ref_id != Const::ActorID_Mine && ref_id != Const::ActorID_Camp;
}

// Co-op's abilities lie in every hand from the start: nobody unlocks them.
bool isOfAbility(const RefActor& actor) {
    return !rowsWhere<RefCoopPvEAbility>([&](const auto& row) { return row.actor_id == actor.id; }).empty();
}

// The keys of unit_build_count that are no actors.
bool isHeroCounter(int key) {
    // Catches the minute keys above 90000 as well as 99999 for kills and 100000 for deaths. It
    // relies on the ids of actors staying below 90000.
    return key >= MatchLog_Summery::hero_kill_count_minites;
}

template <class Map, class F>
auto sumWhere(const Map& map, F&& counts) {
    // The sum has the type of the map's values, int for counts and float for damage, and starts at
    // zero, which is also the result for an empty map.
    decltype(map.get(0)) sum{};
    for (const auto& [key, value] : map)
        if (counts(key)) sum += value;
    return sum;
}

int kindsOfBuildings(const SummeryMap& buildings) {
    int kinds = 0;
    // Adds one for each key and ignores the count: two towers of one kind and three mines give 1.
    for (const auto& [ref_id, count] : buildings) kinds += countsAsBuilding(ref_id);
    return kinds;
}

// Of units, spells and the like: their amount. A count stands for so many as the brain says, if one is given.
int amountOfType(const SummeryMap& map, int type, Ptr<LogicMatchBrain> sender = {}) {
    // The callers count buildings and heroes in their own way before they get here; for artifacts
    // the answer is 0.
    if (type == Type::structure || type == Type::hero || type == Type::artifact) return 0;
    int amount = 0;
    // Keys without an actor are skipped. With a sender, 3 builds of a unit whose spawn count is 4
    // add 12; without one they add 3.
    for (const auto& [ref_id, count] : map)
        if (const auto actor = RefActor::GetActor(ref_id); actor && isOfType(*actor, type))
            amount += sender ? count * sender->getSpawnCount(actor) : count;
    return amount;
}

int heroKills(const MatchLog_Summery& summery) {
    return MatchLog_Summery::GetCount(summery.unit_build_count, MatchLog_Summery::hero_kill_count);
}

int killCount(const MatchLog_Summery& summery, int ref_id) {
    const auto actor = RefActor::GetActor(ref_id);
    if (!actor) return 0;
    switch (actor->type) {
        case Type::hero:
            // Hero kills share one counter, so the answer is the same whichever hero is asked for.
            return heroKills(summery);
        case Type::unit:
            return MatchLog_Summery::GetCount(summery.unit_kill_count, ref_id);
        case Type::structure:
            return MatchLog_Summery::GetCount(summery.building_destroy_count, ref_id);
    }
    return 0;
}

int killCountOfType(const MatchLog_Summery& summery, int type) {
    // For buildings this is the number of different kinds destroyed, while killCount gives how
    // often one kind was destroyed.
    if (type == Type::structure) return kindsOfBuildings(summery.building_destroy_count);
    if (type == Type::hero) return heroKills(summery);
    return amountOfType(summery.unit_kill_count, type);
}

}  // namespace

Shared<MatchLog_MissionInfo> MatchLog_MissionInfo::createInfo(LogicMatchRoom& room) {
    return makeShared<MatchLog_MissionInfo>(room);
}

// The summaries are fetched through methods that read _room, so _room has to be initialised before
// them. The order of declaration in the class decides that, not the order written here.
MatchLog_MissionInfo::MatchLog_MissionInfo(LogicMatchRoom& room)
    : _room(room),
      _player_summery(room.GetMatchLog_Summery(getMemberID())),
      _opponent_summery(room.GetMatchLog_Summery(getOpponentMemberID())) {
    // Whoever isn't on the player's team goes into the opponents' list.
    for (const auto& brain : room.getBrains())
        (brain->getTeamType() == getPlayerTeamType() ? _list_player_team_brains : _list_opponent_team_brains)
            .push_back(brain);
}

// ---- the match and its members

int MatchLog_MissionInfo::getPlayerClientID() const {
    return _room.getCreateInfo().getClientID();
}
Const::TeamType MatchLog_MissionInfo::getPlayerTeamType() const {
    return _room.getCreateInfo().getTeamTypeFromClientID(getPlayerClientID());
}
Const::TeamType MatchLog_MissionInfo::getOpponentTeamType() const {
    return LogicField::getOpponentTeamType(getPlayerTeamType());
}
int MatchLog_MissionInfo::getMemberID() const {
    return _room.getCreateInfo().getMemberIDFromClientID(getPlayerClientID());
}
int MatchLog_MissionInfo::getOpponentMemberID() const {
    const auto main = _room.getBrain_TeamAndRole(getOpponentTeamType(), GameConst::Team3v3::RoleType::main);
    // Without a main member on the other side, the opponent's summary is looked up under member id
    // 0.
    return main ? main->getMemberID() : 0;
}

Ptr<LogicMatchBrain> MatchLog_MissionInfo::getMyBrain() const {
    // Searches the player's own team only. The result is empty if none of its brains has the local
    // client id.
    for (const auto& brain : _list_player_team_brains)
        if (brain->getClientID() == getPlayerClientID()) return brain;
    return {};
}
Shared<LogicMatchCard_Hero> MatchLog_MissionInfo::getMyHero() const {
    // Needs getMyBrain to find a brain. The same goes for the methods that build on the hero, such
    // as getHeroRefID and getReviveHeroCount.
    return getMyBrain()->getHeroCard();
}
int MatchLog_MissionInfo::getHeroRefID() const {
    return getMyHero()->getRefId();
}
bool MatchLog_MissionInfo::randomHero() const {
    return getMyBrain()->getUserData()->random_hero;
}
bool MatchLog_MissionInfo::CheckUseHero(int check_id) const {
    // A hero picked at random answers to two ids, the one that stands for a random hero and its
    // own.
    return (check_id == GameConst::Hero::random_hero_ref_id && randomHero()) || check_id == getHeroRefID();
}

Const::MatchType MatchLog_MissionInfo::getMatchType() const {
    return _room.getMatchType();
}
int MatchLog_MissionInfo::getMatchFrame() const {
    return _room.getFrame();
}
int MatchLog_MissionInfo::getMatchEndReason() const {
    return _room.getMatchEndReason();
}
bool MatchLog_MissionInfo::getWinResult() const {
    return _room.getWinnerTeamType() == getPlayerTeamType();
}
int MatchLog_MissionInfo::getBurningTime() const {
    // A flag in the form of a number, not a duration: 1 if the match is in sudden death, else 0.
    return _room.isSuddenDeathMode() ? 1 : 0;
}
bool MatchLog_MissionInfo::checkBattleWatch() const {
    return _room.getCreateInfo().getBattleWatchContext() != nullptr;
}
int MatchLog_MissionInfo::getCoopWave() const {
    return _room.getCoopWave();
}

// ---- totals

int MatchLog_MissionInfo::getCastleTier() const {
    return _player_summery->tier;
}
int MatchLog_MissionInfo::getPopulationCount() const {
    // This is the deck's population limit, not the population in use.
    return getMyBrain()->getCardDeck().getPopulationMax().toInt();
}
float MatchLog_MissionInfo::getUseMana() const {
    return _player_summery->mana_spent;
}
float MatchLog_MissionInfo::getGainMana_Total() const {
    return _player_summery->mana_gain;
}
int MatchLog_MissionInfo::getGainMana_Return() const {
    return _player_summery->mana_gain_unit_return();
}
int MatchLog_MissionInfo::getEnchancedMineCount() const {
    const auto brain = getMyBrain();
    // Works without a brain too and then gives 0, unlike the queries about the hero.
    return brain ? brain->getEnchancedMineCount() : 0;
}
int MatchLog_MissionInfo::getReviveHeroCount() const {
    return getMyHero()->getReviveCount();
}
int MatchLog_MissionInfo::getEmotionUseCount(int emotion_id) const {
    return sumWhere(_player_summery->use_emotion, [&](int id) { return emotion_id == 0 || id == emotion_id; });
}
int MatchLog_MissionInfo::getUseSkillCount(int type) const {
    if (type == Const::HeroSkillType_Return) return _player_summery->return_command_count;
    // The active skill can be asked for by its skill type or by the ref id of the player's own
    // hero. Another hero's id gives 0.
    if (type == Const::HeroSkillType_Active || type == getHeroRefID()) return _player_summery->use_hero_skill_count;
    return 0;
}

// ---- unlocked cards

const std::vector<MatchLog_UnlockCard>& MatchLog_MissionInfo::getUnlockList() const {
    return _player_summery->unit_unlock;
}

template <class F>
int MatchLog_MissionInfo::countUnlocks(F&& counts) const {
    // Unlocks without reference data and co-op abilities are dropped before the predicate is
    // called, so the predicates can use the actor without a check.
    int count = 0;
    for (const MatchLog_UnlockCard& unlock : getUnlockList()) {
        const auto& actor = unlock.card->ref_data();
        count += actor && !isOfAbility(*actor) && counts(unlock, *actor);
    }
    return count;
}

bool MatchLog_MissionInfo::checkUnlockActor(int ref_id) const {
    // The special ids have to be handled before the list is searched: 0 asks for no card in
    // particular and always holds, and a hero is compared with the player's own hero instead of
    // being looked up among the unlocks.
    if (ref_id == 0) return true;
    if (ref_id == GameConst::Hero::random_hero_ref_id) return randomHero();
    if (const auto actor = RefActor::GetActor(ref_id); actor && actor->type == Type::hero)
        return ref_id == getHeroRefID();
    return countUnlocks([&](const auto& unlock, const auto&) { return unlock.card->ref_id == ref_id; }) > 0;
}

bool MatchLog_MissionInfo::checkUnlockRandom(int ref_id) const {
    // The hero is judged by the player's random choice, not by the unlock list. Asking for the
    // hero's own id or for the random id gives the same answer.
    if (ref_id == GameConst::Hero::random_hero_ref_id || ref_id == getHeroRefID()) return randomHero();
    // The first entry with this id decides, even if the card was unlocked again later in another
    // way.
    for (const MatchLog_UnlockCard& unlock : getUnlockList())
        if (unlock.card->ref_id == ref_id) return unlock.random == 1;
    return false;
}

int MatchLog_MissionInfo::getUnlockCount(int tier) const {
    // The town hall, mines, camps and the Seer spell don't count as unlocks, whatever the tier.
    return countUnlocks([&](const auto&, const RefActor& actor) {
        return actor.id != Const::ActorID_TownHall && countsAsBuilding(actor.id) &&
               actor.id != Const::ActorID_Spell_Seer && (tier == 0 || actor.tier == tier);
    });
}
int MatchLog_MissionInfo::getUnlockCount_Random(int tier) const {
    // Leaves out heroes but, unlike getUnlockCount, not the town hall, mines, camps or the Seer
    // spell if they were drawn.
    return countUnlocks([&](const auto& unlock, const RefActor& actor) {
        return unlock.random == 1 && actor.type != Type::hero && (tier == 0 || actor.tier == tier);
    });
}
int MatchLog_MissionInfo::getUnlockCount_Type(int type) const {
    return countUnlocks([&](const auto&, const RefActor& actor) { return isOfType(actor, type); });
}

// ---- built

int MatchLog_MissionInfo::getBuildCount_RefId(int ref_id) const {
    const auto actor = RefActor::GetActor(ref_id);
    // Only buildings and spells are answered by id; an unknown id or another type gives 0. The
    // Seer spell has a counter of its own, so it isn't looked up in unit_build_count.
    if (actor && actor->type == Type::structure)
        return MatchLog_Summery::GetCount(_player_summery->building_construct_count, ref_id);
    if (!actor || actor->type != Type::spell) return 0;
    return ref_id == Const::ActorID_Spell_Seer ? _player_summery->use_spell_seer_count
                                               : MatchLog_Summery::GetCount(_player_summery->unit_build_count, ref_id);
}
int MatchLog_MissionInfo::getBuildCount_Type(int type) const {
    if (type == Type::structure) return kindsOfBuildings(_player_summery->building_construct_count);
    // The player's hero is counted under its own ref id in the map of built units.
    if (type == Type::hero) return MatchLog_Summery::GetCount(_player_summery->unit_build_count, getHeroRefID());
    // The brain turns builds into spawned units; if there is none, the plain counts are summed.
    return amountOfType(_player_summery->unit_build_count, type, getMyBrain());
}
int MatchLog_MissionInfo::getBuildCount_Tier(int tier) const {
    // Buildings count by number here, not by kind as in getBuildCount_Type. The hero counters live
    // in the same map as the units and must be kept out by hand, because tier 0 lets any key
    // through.
    return sumWhere(_player_summery->building_construct_count,
                    [&](int ref_id) { return countsAsBuilding(ref_id) && isOfTier(ref_id, tier); }) +
           sumWhere(_player_summery->unit_build_count,
                    [&](int ref_id) { return !isHeroCounter(ref_id) && isOfTier(ref_id, tier); });
}

// ---- destroyed, by the player and by the opponent

int MatchLog_MissionInfo::getKillCount_Refid(int ref_id) const {
    return killCount(*_player_summery, ref_id);
}
int MatchLog_MissionInfo::getKillCount_Type(int type) const {
    return killCountOfType(*_player_summery, type);
}
int MatchLog_MissionInfo::getKillCount_Tier(int tier) const {
    // Destroyed mines and camps count here, though they don't in getKillCount_Type. Hero kills are
    // stored without the hero's id, so they have no tier and are added only when any tier will do.
    auto counts = [&](int ref_id) { return isOfTier(ref_id, tier); };
    return sumWhere(_player_summery->building_destroy_count, counts) +
           sumWhere(_player_summery->unit_kill_count, counts) + (tier == 0 ? heroKills(*_player_summery) : 0);
}
int MatchLog_MissionInfo::getDestroyCount_Refid(int ref_id) const {
    return killCount(*_opponent_summery, ref_id);
}
int MatchLog_MissionInfo::getDestroyCount_Type(int type) const {
    return killCountOfType(*_opponent_summery, type);
}
int MatchLog_MissionInfo::getDestroyCount_Tier(int tier) const {
    // Ids without an actor never count, and the opponent's hero kills aren't added for any tier.
    auto counts = [&](int ref_id) {
        const auto actor = RefActor::GetActor(ref_id);
        return actor && actor->tier == tier;  // 0 is a tier here
    };
    return sumWhere(_opponent_summery->building_destroy_count, counts) +
           sumWhere(_opponent_summery->unit_kill_count, counts);
}

// ---- damage

int MatchLog_MissionInfo::getAccumlateDamage_Refid(int ref_id) const {
    // Damage is recorded under the real hero's id, so the random id is replaced by it first.
    if (ref_id == GameConst::Hero::random_hero_ref_id && randomHero()) ref_id = getHeroRefID();
    return toInt32(_player_summery->accumlate_damage.get(ref_id));
}
int MatchLog_MissionInfo::getAccumlateDamage_Tier(int tier) const {
    // The damage is summed as floats and converted once at the end, so fractions add up: 10.5 and
    // 4.5 give 15.
    return toInt32(sumWhere(_player_summery->accumlate_damage, [&](int ref_id) { return isOfTier(ref_id, tier); }));
}
int MatchLog_MissionInfo::getAccumlateDamage_Type(int type) const {
    return toInt32(sumWhere(_player_summery->accumlate_damage, [&](int ref_id) {
        const auto actor = RefActor::GetActor(ref_id);
        // Handled before isOfType because it asks how the attacker was obtained, not what it is: a
        // card counts if it was drawn, the hero if it was picked at random.
        if (type == Type::random) return actor && checkUnlockRandom(ref_id);
        return actor && isOfType(*actor, type);
    }));
}

}  // namespace tarnhold

/*
 * Keeps the bonuses that one member holds during a match and draws the offers they pick from.
 * Adding one looks up its row, lets the brain spawn an actor if the row names one, then finds or
 * makes the ability and runs setup, refreshRefData and activeAbility in that order, since each
 * later step uses what an earlier one has set. Timed abilities are one object shared by the lists
 * of the whole team, but only the owner's manager counts them down. Offers are drawn by weight
 * from the next level of each type.
 */
#include "match/sim/brain/LogicMatchAbilityManager.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/brain/RandomAbility.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

namespace AbilityType = GameConst::MatchAbility::Type;
namespace Config = GameConst::CoopPvE::Config;

// ---- abilities

void LogicMatchAbility::setup(LogicMatchBrain& owner) {
    _owner_brain = &owner;
    // A temporary ability with 0 frames left counts as over, so activeAbility has to start its
    // time before the next dostep of a manager that holds it.
    _remain_ability_frame = 0;
    _revision = 0;
}

void LogicMatchAbility::refreshRefData(const Row<RefCoopPvEAbility>& row) {
    _ref_ability = row;
    ++_revision;
}

void LogicMatchAbility::activeAbility() {
    const int type = getRefType();
    if (type == AbilityType::training_cost_discount_tier2 || type == AbilityType::training_cost_discount_tier3) {
        // A new discount changes no card by itself, so the revisions are raised here to mark every
        // card as changed. Empty entries are skipped.
        for (const auto& card : _owner_brain->getCardDeck().getCards())
            if (card) card->addRevision();
    } else if (type == AbilityType::artifact_buff_hero) {
        _owner_brain->getHeroCard()->OnMaxHpChanged();
    } else if (type == AbilityType::spell_cool_time) {
        _owner_brain->getCardDeck().RenewSpellCooltime();
    }
    // Restarts the time of a temporary ability and does nothing for a lasting one.
    refreshRemainFrame();
}

int LogicMatchAbility::getRefID() const {
    return _ref_ability->id;
}
int LogicMatchAbility::getRefType() const {
    return _ref_ability->type;
}
int LogicMatchAbility::getSpawnActorID() const {
    return _ref_ability->actor_id;
}
IntFloat LogicMatchAbility::getParam1() const {
    return _ref_ability->param1;
}
IntFloat LogicMatchAbility::getParam2() const {
    return _ref_ability->param2;
}
IntFloat LogicMatchAbility::getParam3() const {
    return _ref_ability->param3;
}

void LogicMatchAbility::hashState(StateHash& hash) const {
    hash.add(getRefID(), _remain_ability_frame);
}

void LogicMatchAbility_Temporary::setup(LogicMatchBrain& owner) {
    LogicMatchAbility::setup(owner);
    for (const auto& mate : owner.getMatchRoom().getBrains(owner.getTeamType())) {
        const auto abilities = mate->getPlayerAbility();
        // The owner is left out because addAbility puts the ability into the owner's list itself.
        // This runs once per object: casting the spell again while it lasts reuses the object, so
        // mates get no second entry.
        if (mate != Ptr(&owner) && abilities) abilities->addTeamAbility(Shared<LogicMatchAbility>(shared_from_this()));
    }
}

void LogicMatchAbility_Temporary::refreshRefData(const Row<RefCoopPvEAbility>& row) {
    LogicMatchAbility::refreshRefData(row);
    // refreshRemainFrame reads the duration from this card, so it must exist. For a row with an
    // actor, addAbility has already had the brain look up the same card and stops when there is
    // none.
    _logic_card = _owner_brain->getCardDeck().FindCard(row->actor_id);
}

void LogicMatchAbility_Temporary::refreshRemainFrame() {
    // The time is set, not added to: a second cast with 40 frames left starts again from the full
    // duration.
    _remain_ability_frame = _owner_brain->getTimer().timeToFrame(_logic_card->getRefActorBasePower()->param1);
    ++_revision;
}

// Called by the owner's manager alone. At 0 getRemoveState turns true, and each manager that holds
// the object drops it in its own dostep; a mate who was stepped before the owner does so one step
// later.
void LogicMatchAbility_Temporary::dostep() {
    if (_remain_ability_frame > 0) --_remain_ability_frame;
}

// ---- the manager

namespace {

// These spells do their work once they are cast.
bool onlySpawns(int actor_id) {
    return actor_id == Const::ActorID_Coop_Spell_DoomFlame || actor_id == Const::ActorID_Coop_Spell_Hellfire;
}

}  // namespace

// The owner must already have its room and client id, because its random seed is built from both.
LogicMatchAbilityManager::LogicMatchAbilityManager(LogicMatchBrain& owner)
    : _owner_brain(owner),
      _remain_select_max_count(RefCoopPvEConfig::GetIntValue(Config::ingame_accumlate_ability_max_count)),
      _ability_point_step_max(RefCoopPvEConfig::GetIntValue(Config::ingame_ability_point_max)),
      _offer_random(owner.getRandomSeed()) {}

Shared<LogicMatchAbility> LogicMatchAbilityManager::makeAbility(int type) {
    switch (type) {
        case AbilityType::spell_hero_immune:
        case AbilityType::spell_all_immune:
        case AbilityType::spell_rage:
        case AbilityType::spell_doomflame:
        case AbilityType::spell_hellfire:
            return makeShared<LogicMatchAbility_Temporary>();
    }
    return makeShared<LogicMatchAbility>();
}

// Searches in the order of adding and returns null when nothing fits. The ability is passed on as
// a reference, so the list must not hold empty entries.
template <class F>
Shared<LogicMatchAbility> LogicMatchAbilityManager::firstWhere(F&& holds) const {
    const auto found = std::ranges::find_if(_list_logic_ability, [&](const auto& ability) { return holds(*ability); });
    return found == _list_logic_ability.end() ? nullptr : *found;
}

Shared<LogicMatchAbility> LogicMatchAbilityManager::getAbility(int type) const {
    return firstWhere([&](const auto& a) { return isOwn(a) && a.getRefType() == type; });
}
Shared<LogicMatchAbility> LogicMatchAbilityManager::getAbility_FromID(int id) const {
    return firstWhere([&](const auto& a) { return isOwn(a) && a.getRefID() == id; });
}
Shared<LogicMatchAbility> LogicMatchAbilityManager::getAbility_Team(int type) const {
    return firstWhere([&](const auto& a) { return !isOwn(a) && a.getRefType() == type; });
}
Shared<LogicMatchAbility> LogicMatchAbilityManager::findAbility(int type) const {
    return firstWhere([&](const auto& a) { return a.getRefType() == type; });
}

int LogicMatchAbilityManager::addAbility(int id) {
    const Row<RefCoopPvEAbility> row = RefCoopPvEAbility::get(id);
    if (!row) return GameConst::CheckAbilityResult::not_found_ability;
    if (row->actor_id != 0) {
        // The spawn goes first so that a refusal leaves the list and the revision untouched. Its
        // code is handed to the caller as it is.
        const int result = _owner_brain.spawnActorByAbility(row->actor_id, false);
        if (result != 0 || onlySpawns(row->actor_id)) return result;
    }
    // Another level of a type already held replaces the row in the same object, which keeps the
    // list at one own ability per type. A mate's ability of that type doesn't count here, so the
    // member still gets their own.
    Shared<LogicMatchAbility> ability = getAbility(row->type);
    if (!ability) {
        ability = makeAbility(row->type);
        ability->setup(_owner_brain);
        _list_logic_ability.push_back(ability);
    }
    ability->refreshRefData(row);
    ability->activeAbility();
    ++_revision;
    return GameConst::CheckAbilityResult::ok;
}

void LogicMatchAbilityManager::addTeamAbility(Shared<LogicMatchAbility> ability) {
    _list_logic_ability.push_back(std::move(ability));
    ++_revision;
}

void LogicMatchAbilityManager::removeAbility(const Shared<LogicMatchAbility>& ability) {
    // An empty pointer, as getAbility gives for a type that isn't held, matches nothing; the
    // revision rises all the same.
    std::erase(_list_logic_ability, ability);
    ++_revision;
}

void LogicMatchAbilityManager::removeAbility(int type) {
    removeAbility(getAbility(type));
}

void LogicMatchAbilityManager::removeAbility_ID(int id) {
    // The id only leads to the type: given the id of level 1 while level 2 is held, level 2 is
    // removed.
    if (const auto row = RefCoopPvEAbility::get(id)) removeAbility(row->type);
}

void LogicMatchAbilityManager::dostep() {
    // Expired abilities are collected first, since erasing from the list inside the loop would
    // invalidate its iterators.
    std::vector<Shared<LogicMatchAbility>> over;
    for (const auto& ability : _list_logic_ability) {
        // Without the owner test, three members sharing a spell of 90 frames would each count it
        // down, and it would end after 30.
        if (isOwn(*ability)) ability->dostep();
        if (ability->getRemoveState()) over.push_back(ability);
    }
    for (const auto& ability : over) removeAbility(ability);
}

// ---- picks

bool LogicMatchAbilityManager::addAbilityPoint(int add_count) {
    ++_revision;
    _current_ability_point += add_count;
    if (_current_ability_point < _ability_point_step_max) return false;
    // The surplus is kept for the next pick: with a step of 100, 90 points plus 30 earn a pick and
    // leave 20.
    _current_ability_point -= _ability_point_step_max;
    return true;
}

void LogicMatchAbilityManager::addRemainSelectCount(int add_count) {
    _remain_select_count += add_count;
    // With a maximum of 3, a fourth unused pick is lost.
    if (_remain_select_max_count != 0) _remain_select_count = std::min(_remain_select_count, _remain_select_max_count);
    ++_revision;
}

bool LogicMatchAbilityManager::isNext(int id) const {
    const Row<RefCoopPvEAbility> row = RefCoopPvEAbility::get(id);
    const auto held = row ? getAbility(row->type) : nullptr;
    // The condition names the level that must be held right now, and 0 stands for none. With level
    // 1 held, level 2 passes, while level 1 itself and level 3 don't.
    return row && row->condition == (held ? held->getRefID() : 0);
}

std::vector<Row<RefCoopPvEAbility>> LogicMatchAbilityManager::getSelectableAIAbilityList() const {
    std::vector<Row<RefCoopPvEAbility>> candidates;
    for (const auto& [type, chain] : RefCoopPvEAbility::dic_co_op_ability()) {
        if (chain.empty()) continue;
        const auto held = getAbility(type);
        // A type that isn't held starts at the front of its chain. A held level without a next one
        // takes its type out of the candidates.
        const Row<RefCoopPvEAbility> next = held ? held->getRefAbility()->next_ability() : chain.front();
        // Spells are offered again and again.
        if (next && (next->type > AbilityType::artifact_buff_tower || getRandomSelectState(next->id)))
            candidates.push_back(next);
    }
    return candidates;
}

std::vector<Row<RefCoopPvEAbility>> LogicMatchAbilityManager::getSelectableAbilityList() {
    std::vector<RandomAbility> pool;
    for (auto& row : getSelectableAIAbilityList()) pool.emplace_back(std::move(row));

    std::vector<Row<RefCoopPvEAbility>> offer;
    for (int draw = 0; draw < 3; ++draw) {
        int total = 0;
        // The ranges are laid end to end again for each draw, because the ability drawn before has
        // left the pool and its share must go to the others.
        for (RandomAbility& candidate : pool) {
            candidate.refreshWeight(total);
            total = candidate.max_weight;
        }
        const int value = _offer_random.Next(0, total);
        const auto drawn = std::ranges::find_if(pool, [&](const auto& c) { return c.checkSelect(value); });
        // No candidate matches once the pool is empty, so the offer can be shorter than three or
        // have nothing in it.
        if (drawn == pool.end()) continue;
        // Being shown counts towards the limit, whether or not the member then picks the ability.
        // The row is copied before erase makes the iterator invalid.
        _addRandomSelectCount(drawn->ref_ability->id);
        offer.push_back(drawn->ref_ability);
        pool.erase(drawn);
    }
    return offer;
}

bool LogicMatchAbilityManager::getRandomSelectState(int id) const {
    const int limit = RefCoopPvEConfig::GetIntValue(Config::ingame_ability_max_show_count);
    const int* shown = _dic_random_select_count.find(id);
    // With a limit of 2, an ability shown once may come again, and one shown twice may not. A
    // limit of 0 switches the check off.
    return limit == 0 || !shown || *shown < limit;
}

void LogicMatchAbilityManager::hashState(StateHash& hash) const {
    // The shown counts and the offer generator are left out, because drawing an offer on a single
    // client changes them there and nowhere else.
    hash.add(_remain_select_count, _current_ability_point);
    for (const auto& ability : _list_logic_ability) ability->hashState(hash);
}

}  // namespace tarnhold

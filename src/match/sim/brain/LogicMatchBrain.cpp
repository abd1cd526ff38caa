/*
 * Runs one member's side of a match. Setup builds the deck, event maker, generator and abilities,
 * the start of the game sets mana by the map style, and each step then advances them in a fixed
 * order. Actors report back when buildings are finished or destroyed and when characters die,
 * which keeps builders, population, mines and the hero pointer in balance. Field, timer and frame
 * are read through the room, so init has to come before whatever uses them. The simulated state
 * ends up in a hash, together with that of the cards and abilities.
 */
#include "match/sim/brain/LogicMatchBrain.h"

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicCamp.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RuneState.h"

namespace tarnhold {

LogicMatchBrain::LogicMatchBrain() = default;
LogicMatchBrain::~LogicMatchBrain() = default;

// ---- its life

void LogicMatchBrain::init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) {
    // The room and the client id have to be set before the seed is asked for below, and the start
    // member before the runes are read from it.
    _match_room = &room;
    _match_start_member = member;
    _client_id = member->client_id;
    _user_data = member->user_data;
    _guild_data = member->guild_data;
    _member_id = _user_data->member_id;
    _team_type = Const::TeamType{_user_data->team_type};

    _mana = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_ManaStartup);
    _mana_max = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_ManaMax);
    _builder_remain = _builder_max = RefMatchConfig::GetValueInt(Const::MatchConfig_BuilderMax);
    _random = PrivateRandom(getRandomSeed());
    _match_statistics.Setup(this);

    // By convention the first card is the hero. An empty deck throws here, as at() checks the
    // range.
    InitRuneOption(member->array_deck.at(0));
    initAIModule();
    InitDeckList(member->array_deck);
    _play_event_maker = room.getCreateInfo().createPlayEventMaker(*this);
    _play_event_container = std::make_unique<LogicPlayEventContainer>(*this);
    _play_event_req_container = std::make_unique<LogicPlayEventReqContainer>(*this);
    // Uses the list that InitDeckList has stored, so it can't move above that call.
    createCardDeck();
    // The manager seeds its own generator from getRandomSeed. It starts from the same number as
    // _random, but draws from one don't advance the other.
    _ability_manager = std::make_unique<LogicMatchAbilityManager>(*this);
    // Comes last because it needs the finished card deck.
    UnlockCardNow(_card_deck->getDefalutCardIndex(), Const::ActorID_Spell_Seer);
}

int LogicMatchBrain::getRandomSeed() const {
    // Added as unsigned numbers, since overflow of a signed int is undefined. A room seed of
    // 2147483647 and client 1 wrap around to -2147483648. Clients of one room get different seeds
    // as long as their ids differ.
    return static_cast<int>(static_cast<std::uint32_t>(_match_room->getRandomSeed()) +
                            static_cast<std::uint32_t>(_client_id));
}

// The hero card is passed for modes that override this step; here the runes come from the start
// member alone.
void LogicMatchBrain::InitRuneOption(const Shared<BattleCardItem>&) {
    auto runes = makeShared<RuneState>();
    runes->AddEquip(getRuneList());
    hero_rune_param = std::make_unique<LogicBattleRuneParam>(std::move(runes));
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck>();
}

void LogicMatchBrain::createCardDeck() {
    // Modes swap the kind of deck through makeCardDeck and keep the order of the calls that
    // follow.
    _card_deck = makeCardDeck();
    _card_deck->Init(*this);
    _card_deck->SetDeck(_deck_list);
}

void LogicMatchBrain::startGame() {
    using namespace Const;
    const bool is_3v3 = _match_room->is3v3MapStyle();
    _last_use_emotion = -1;
    _mana_max = RefMatchConfig::GetValueIntFloat(MatchConfig_ManaMax);
    // GetRefillAmount is virtual, so a mode can change the income here. As the three boost levels
    // are the same constant, the three amounts start out equal unless an override keeps state
    // between calls.
    _refill_mana_amount = GetRefillAmount(refill_mana_type_castle, refill_mana_boost_lv0);
    _refill_mana_amount_boost1 = GetRefillAmount(refill_mana_type_castle, refill_mana_boost_lv1);
    _refill_mana_amount_boost2 = GetRefillAmount(refill_mana_type_castle, refill_mana_boost_lv2);
    // Replaces the starting mana from init, which didn't look at the map style.
    _mana = RefMatchConfig::GetValueIntFloat(is_3v3 ? MatchConfig_1v1_3v3_Rule::mana_startup : MatchConfig_ManaStartup);
    // The countdown starts at the full interval, so the first refill isn't due at once.
    _refill_mana_interval = _remain_refill_mana = getTimer().timeToFrameRound(
        RefMatchConfig::GetValue(is_3v3 ? MatchConfig_1v1_3v3_Rule::refill_time : MatchConfig_ManaRefillTime));
    _play_event_maker->start();
}

// Mana comes first, so that cards and the event maker work with this step's income. Abilities come
// last: one with a single frame left still counts for the cards and the maker in this step, and is
// removed at its end.
void LogicMatchBrain::doStep() {
    RefillMana();
    _card_deck->doStep();
    _play_event_maker->doStep();
    if (_ability_manager) _ability_manager->dostep();
}

void LogicMatchBrain::updateRealtime() {
    _play_event_maker->updateRealtime();
}

// ---- where it plays

LogicField& LogicMatchBrain::getField() const {
    return _match_room->getField();
}
LogicDominationData& LogicMatchBrain::getDominationData() const {
    return _match_room->getDominationData();
}
const LogicTimer& LogicMatchBrain::getTimer() const {
    return _match_room->getTimer();
}
int LogicMatchBrain::getFrame() const {
    return _match_room->getFrame();
}
Const::MatchType LogicMatchBrain::getMatchType() const {
    return _match_room->getMatchType();
}
Const::TeamType LogicMatchBrain::getOpponentTeamType() const {
    return _match_room->getOpponentTeamType(_team_type);
}
Shared<LogicMatchCard_Hero> LogicMatchBrain::getHeroCard() const {
    return _card_deck->getHero();
}

bool LogicMatchBrain::updateMatchStatus(bool is_online, int latency) {
    const bool changed = _is_online != is_online;
    _is_online = is_online;
    _latency = latency;
    // Rises on every report, also when only the latency is new, while the result tells about the
    // online state alone.
    ++_revision;
    return changed;
}

void LogicMatchBrain::onReconnected() {
    // Set here already, so the next status report that says online doesn't count as a change.
    _is_online = true;
    _play_event_req_container->discardAll();
}

// ---- news from its actors

void LogicMatchBrain::giveBuilderBack() {
    // Not capped at _builder_max, so each builder taken must come back exactly once: when the
    // building is finished, or when it is destroyed before that.
    ++_builder_remain;
    ++_builder_revision;
}

void LogicMatchBrain::OnBuildingActivated(LogicBuilding& building) {
    // This camp is exempt here and in OnBuildingDestroyed, so it gives back no builder in either
    // case.
    if (building.getRefId() != Const::ActorID_3v3_TownHall_NoTeam_Camp) giveBuilderBack();
    if (auto* mine = dynamic_cast<LogicMine*>(&building))
        OnAddMine(*mine);
    else if (dynamic_cast<LogicCamp*>(&building))
        _card_deck->OnAddCamp(building);
    getDominationData().updateRevision(_team_type);
}

void LogicMatchBrain::OnBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor>) {
    if (building.getRefId() != Const::ActorID_3v3_TownHall_NoTeam_Camp) {
        const RefActor& row = building.getRefData();
        _card_deck->subPopulation(row.total_population());
        // A finished building has returned its builder in OnBuildingActivated; a second return
        // here would leave the member with one too many.
        if (building.isActivating()) giveBuilderBack();
        if (row.dominationType() != 0)
            getDominationData().Dominate(building.getCellPosition(), row.dominationType(), _team_type, true);
    }
    // Mines and camps are registered only once they are finished, so one destroyed while still
    // being built has nothing to take back.
    if (!building.isActivating()) {
        if (auto* mine = dynamic_cast<LogicMine*>(&building))
            OnRemoveMine(*mine);
        else if (dynamic_cast<LogicCamp*>(&building))
            _card_deck->OnRemoveCamp(building);
    }
    // Applies to every building, the exempt camp included, so each needs a match card.
    _card_deck->addFieldCountCard(building.getMatchCard()->getRefActor(), -1);
}

void LogicMatchBrain::OnCharacterDead(LogicActor& actor, Ptr<LogicActor>) {
    // A return is priced by the characters that would obey, and there is now one fewer.
    ++_return_cost_revision;
    if (Ptr<LogicActor>(_hero_actor) == Ptr(&actor)) {
        // The card is told before the pointer is cleared, so the hero actor can still be reached
        // through the brain during the call.
        getHeroCard()->OnHeroDead();
        _hero_actor = nullptr;
    }
    const LogicMatchCard& card = *actor.getMatchCard();
    _card_deck->addFieldCountCard(card.getRefActor(), -1);
    // Gives back the share of one actor, not of the whole card, because every actor of a card
    // reports its own death.
    if (!actor.isNonePopulation()) _card_deck->subPopulation(card.getSinglePopulation());
}

void LogicMatchBrain::AddStatistics_Damage(IntFloat value, const LogicActor& give_actor,
                                           const LogicActor& receive_actor) {
    _match_statistics.AddDamage(value, give_actor, receive_actor);
}
void LogicMatchBrain::AddStatistics_Defence(IntFloat value, const LogicActor& give_actor,
                                            const LogicActor& receive_actor) {
    _match_statistics.AddDefence(value, give_actor, receive_actor);
}
void LogicMatchBrain::AddStatistics_BuffDamage(IntFloat value, const LogicActor& give_actor,
                                               const LogicActor& receive_actor) {
    _match_statistics.AddBuffDamage(value, give_actor, receive_actor);
}
void LogicMatchBrain::AddStatistics_BuffDefence(IntFloat value, const LogicActor& give_actor,
                                                const LogicActor& receive_actor) {
    _match_statistics.AddBuffDefence(value, give_actor, receive_actor);
}
void LogicMatchBrain::AddStatistics_HealAmount(IntFloat value, const LogicActor& give_actor,
                                               const LogicActor& receive_actor) {
    // Healing is recorded in 3v3 matches only; in other match types the call has no effect.
    if (getMatchType() == GameConst::MatchType::team_3v3)
        _match_statistics.AddHealAmount(value, give_actor, receive_actor);
}
void LogicMatchBrain::AddStatistics_KillHero(const LogicActor& give_actor, const LogicActor& receive_actor) {
    _match_statistics.AddKillHero(give_actor, receive_actor);
}

// ---- what cards and actors ask

int LogicMatchBrain::getCardGrowthLevel(const LogicMatchCard& card) const {
    return RefActorLevelConfig::GetCardGrowthLevel(card.getRealRefActor()->rarity, card.getLevel());
}

IntFloat LogicMatchBrain::getRefBasePowerParam(const RefActorBasePower& power, int paramIndex) const {
    const IntFloat value = power.GetParam(paramIndex);
    const auto relative = RefActorRelativePower::Get(power.id, paramIndex);
    // Without a relative row for exactly this parameter, the plain value applies. Otherwise it is
    // adjusted by the power's own level and the level of the opponents' town hall card.
    if (!relative || relative->param != paramIndex) return value;
    return RefActorRelativePower::GetRelativeValue(*relative, value, power.level,
                                                   _match_room->getTownHallCardLevel(getOpponentTeamType()));
}

float LogicMatchBrain::preTranslateDeployDuration(const RefActor& ref_actor) const {
    return ref_actor.deploy_time;
}

std::string LogicMatchBrain::GetLogicTownHallSkinName(int tier, bool& use_team_color) const {
    const auto item = FindBattleCardItem(Const::ActorID_TownHall);
    // Team colour is used when the member has no town hall card or the card has no skin. With skin
    // 5 it is off, and the skin keeps its own colours.
    use_team_color = !item || item->skin_id == 0;
    // The tier is appended to the base name, so "castle" at tier 2 gives "castle2". Without a card
    // the name comes from the actor's reference row.
    return (item ? item->actor_data_castle() : RefActor::GetActor(Const::ActorID_TownHall)->portrait_main) +
           std::to_string(tier);
}

// ---- abilities

int LogicMatchBrain::addAbility(int ability_id) {
    return _ability_manager ? _ability_manager->addAbility(ability_id)
                            : GameConst::CheckAbilityResult::player_ability_null;
}

bool LogicMatchBrain::addAbilityPoint(int point) {
    // Without a manager the answer is false, the same as when the points don't yet make up a pick.
    return _ability_manager && _ability_manager->addAbilityPoint(point);
}

void LogicMatchBrain::startSelectAbility() {
    using namespace GameConst::SyncEventCustom;
    if (!_ability_manager) return;
    // The pick is booked before the event is requested. The event goes out even if the count was
    // already at its maximum and didn't grow.
    _ability_manager->addRemainSelectCount(1);
    reqPlayEvent(SyncConst::Event_Custom, {makeParamIValue(Type::select_ability_start, 0)});
}

IntFloat LogicMatchBrain::getAbilityParam1(int type) const {
    // Looks at the member's own abilities only, so a spell shared by a mate adds nothing here. The
    // zero makes it possible to add the result without asking whether the ability is held.
    const auto ability = _ability_manager ? _ability_manager->getAbility(type) : nullptr;
    return ability ? ability->getParam1() : IntFloat::zero;
}

int LogicMatchBrain::getAbilityIntParam1(int type) const {
    return getAbilityParam1(type).toInt();
}

GameConst::CheckSpawnResult::Enum LogicMatchBrain::spawnActorByAbility(int ref_id, bool town_hall_pos) {
    const Shared<LogicMatchCard> card = _card_deck->FindCard(ref_id);
    if (!card) return GameConst::CheckSpawnResult::card_is_null;
    // With town_hall_pos the town hall actor must exist. Otherwise the middle cell is used,
    // rounded down: 25 columns give column 12.
    const IntVector2 cell =
        town_hall_pos ? _town_hall_actor->getCellPosition() : IntVector2(Const::GridCountX / 2, Const::GridCountY / 2);
    const auto refused =
        _play_event_maker->spawnActor(card, getDominationData().GetCell(cell.x, cell.y)->field_pos, cell, 0);
    // Noted only once the maker has accepted the spawn, so a refused one leaves no entry waiting
    // for an actor.
    if (refused == GameConst::CheckSpawnResult::ok) _due_to_abilities.push_back(ref_id);
    return refused;
}

void LogicMatchBrain::hashState(StateHash& hash) const {
    // Latency, online state and the revisions are left out, so clients may differ in them without
    // their hashes drifting apart. The generator is included, which reveals a surplus or missing
    // draw even before its result shows in the field.
    hash.add(_tier, _mana, _mana_max, _remain_refill_mana, _mine_count, _enchanced_mine_count, _builder_remain,
             _last_actor_id, _last_use_emotion, is_escape, _random);
    hash.add(_refill_mana_amount, _refill_mana_amount_boost1, _refill_mana_amount_boost2, _refill_mana_interval);
    for (const int ref_id : _due_to_abilities) hash.add(ref_id);
    for (const AddManaInfo& info : _list_add_mana_info) hash.add(info.reserve_mana_type, info.reserve_add_mana);
    _card_deck->hashState(hash);
    if (_ability_manager) _ability_manager->hashState(hash);
}

}  // namespace tarnhold

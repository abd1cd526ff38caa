/*
 * Builds a match, runs it frame by frame and settles its end. init() puts the parts together in a
 * fixed order, from settings and factories through field, brains and teams to the castles. After
 * startGame(), doStep() carries one frame through commands, brains, field and fog, but only when
 * the sync worker lets the frame advance. News of buildings, deaths and upgrades is passed on to
 * the brains concerned, and kills also to the recorder. A fallen castle or the end of sudden death
 * is acted on at the close of a frame, a surrender at once.
 */
#include "match/sim/LogicMatchRoom.h"

#include <algorithm>
#include <cmath>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/ai/module/LogicMatchBrain_AI.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchEventRecorder.h"
#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/ManaRefill.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/brain/LogicMatchBrainFactory.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/preview/LogicMatchBrain_Preview.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

namespace RoomStatus = LogicMatchConst::RoomStatus;
namespace SyncWorkerType = LogicMatchConst::SyncWorkerType;

LogicMatchRoom::LogicMatchRoom() = default;
LogicMatchRoom::~LogicMatchRoom() = default;

// ---- building the match

void LogicMatchRoom::init(Shared<LogicMatchRoomCreateInfo> create_info) {
    _create_info = std::move(create_info);
    _services = _create_info->getServices();
    _ref_map = _create_info->getRefMatchMap();
    _match_id = _create_info->getMatchID();
    _match_type = _create_info->getMatchType();
    _status = RoomStatus::create;
    _frame_timer = LogicTimer(1, 0.1f, IntFloat(0.1));
    // Without a match time sudden death starts in the first frame.
    _match_remain_frame = std::max(_frame_timer.timeToFrame(RefMatchConfig::GetValue(Const::MatchConfig_MatchTime)), 1);
    _random = PrivateRandom(getRandomSeed());

    // The order matters: the settings read the map set above, the field takes its grid from the
    // domination data, and brains come out of the brain factory. The recorder needs the brains to
    // know how many summaries to make. Castles come last, and the first fog is built after them so
    // that it takes them into account.
    setupMatchConfig();
    setUseDataType();
    createActorFactory();
    createBrainFactory();
    createDomination();
    createField();
    createBrains();
    createTeams();
    createMatchFog();
    createSyncWorker();
    createEventRecorder();
    spawnStartupActors();
    _match_fog->buildFogData();
}

void LogicMatchRoom::setupMatchConfig() {
    using namespace Const;
    // Turns configured times into whole frames once, so that later code can compare them with
    // frame counts.
    auto frames = [&](int key) { return _frame_timer.timeToFrameRound(RefMatchConfig::GetValue(key)); };
    const bool is_3v3 = is3v3MapStyle();
    _config_boost_time = frames(is_3v3 ? MatchConfig_1v1_3v3_Rule::boost1_time : MatchConfig_MatchTime_Boost);
    _config_boost_time2 = frames(is_3v3 ? MatchConfig_1v1_3v3_Rule::boost2_time : MatchConfig_MatchTime_Boost2);
    _config_sudden_death_time = frames(MatchConfig_MatchTime_SuddenDeath);
    _config_return_unit_to_mana = RefMatchConfig::GetValueInt(MatchConfig_ReturnUnitToMana) == 1;
    _config_return_unit_to_mana_cost_ratio = RefMatchConfig::GetValueIntFloat(MatchConfig_ReturnUnitToMana_CostRatio);
    _config_camp_domination_mode = RefMatchConfig::GetValueInt(hash31("match.camp_domination_mode"));
    _config_building_startup_hp_ratio = RefMatchConfig::GetValueIntFloat(MatchConfig_Building_StartupHpRatio);
    _config_building_reveal_fog_at_activating =
        RefMatchConfig::GetValueIntFloat(MatchConfig_Building_RevealFogAtActivating);
    _config_no_response_threshold = RefMatchConfig::GetValueIntFloat(MatchConfig_Net_NoResponesThreadshold2);
    _config_battle_debug = _services->getBoolPrivate("battle.debug", false);
}

void LogicMatchRoom::setUseDataType() {
    _useChallgeModeRefData = 0;
}

// Where the map has outer holds, the castles place them.
void LogicMatchRoom::createActorFactory() {
    _actor_factory = LogicActorFactory::create();
    if (is3v3MapStyle())
        _actor_factory->register_("LogicTownHall", [](Const::TeamType) -> std::unique_ptr<LogicActor> {
            // Registered under the plain castle's name, so whoever asks for LogicTownHall gets
            // this class on a 3v3 map. It has to derive from LogicTownHall, because
            // spawnStartupActors() casts to that.
            return std::make_unique<LogicTownHall_3v3_Main>();
        });
}

void LogicMatchRoom::createBrainFactory() {
    _brain_factory = std::make_unique<LogicMatchBrainFactory>();
}

void LogicMatchRoom::createDomination() {
    _domination_data = LogicDominationData::create(*_create_info);
}

// Hands the origin, cell size and cell count of the domination grid to the field, so that both
// divide the ground alike.
void LogicMatchRoom::createField() {
    const LogicDominationData& grid = *_domination_data;
    LogicField::FieldParam param;
    param.field_corners = _create_info->getFieldCorners();
    param.field_size = _create_info->getFieldSize();
    param.field_position = grid.field_begin();
    param.interval = _frame_timer.interval_ifloat;
    param.grid_size = grid.size();
    param.grid_count = {grid.count_x(), grid.count_y()};
    param.static_field_obstacles = grid.static_field_obstacles();
    param.static_field_obstacles_for_sky = grid.static_field_obstacles_for_sky();
    _field = LogicField::create(*this, param);
}

void LogicMatchRoom::createBrains() {
    // The members' order becomes the order of _brains, and with it the order in which brains step
    // and in which scores and results are listed.
    for (const auto& member : _create_info->getMatchStartMembers()) addBrain(createBrain(member));
}

void LogicMatchRoom::addBrain(std::unique_ptr<LogicMatchBrain> brain) {
    if (!brain) throw NoObject("the brain's class isn't registered");
    // _owned_brains keeps the brain alive, while _brains is the list the room walks. The pointer
    // must be taken before the move empties the unique_ptr.
    _brains.push_back(brain.get());
    _owned_brains.push_back(std::move(brain));
}

std::unique_ptr<LogicMatchBrain> LogicMatchRoom::createBrain(const Shared<MatchStartMember>& member) {
    const int worker = _create_info->getSyncWorkerType();
    const bool recorded =
        worker == SyncWorkerType::replay || worker == SyncWorkerType::watch || worker == SyncWorkerType::preview;
    const bool is_preview =
        _match_type == GameConst::MatchType::preview || _match_type == GameConst::MatchType::card_preview;
    // An AI member gets a live AI unless the worker is replay, watch or preview. With those three
    // the match type decides: preview and card_preview give the preview brain, other types the
    // recorded one. The worker card_preview isn't among the three, so an AI member there gets the
    // live AI.
    if (makeAiBrain(member->client_id)) {
        if (!recorded) {
            auto brain = _brain_factory->createBrain<LogicMatchBrain_AI>(*this, member);
            // Holds one brain: with two live AI members the second replaces the first. endMatch()
            // clears it.
            _opponent_ai_brain = brain.get();
            return brain;
        }
        if (is_preview) return _brain_factory->createBrain<LogicMatchBrain_Preview>(*this, member);
        return _brain_factory->createBrain<LogicMatchBrain_RecordedAI>(*this, member);
    }
    return _brain_factory->createBrain<LogicMatchBrain>(*this, member);
}

// A team's position in _teams must equal its team type, since buildMemberScores() looks up the
// scores, listed in this order, by team type.
void LogicMatchRoom::createTeams() {
    for (const auto team_type : GameConst::TeamType::sides)
        _teams.push_back(std::make_unique<LogicMatchTeam>(*this, team_type));
}

void LogicMatchRoom::createMatchFog() {
    _match_fog = LogicMatchFog::create(*this);
}

void LogicMatchRoom::createSyncWorker() {
    _sync_worker = _create_info->createSyncWorker(*this);
}

void LogicMatchRoom::createEventRecorder() {
    _event_recorder = _create_info->createEventRecorder(*this);
}

void LogicMatchRoom::spawnStartupActors() {
    for (const auto& brain : _brains) {
        const Ptr<LogicActor> actor = brain->SpawnCard(makeTownHallCard(*brain), getTownHallPosition(*brain));
        // The cast gives null for an actor of another class. Sudden death and the win check use
        // this pointer without testing it, so the castle card must spawn a LogicTownHall.
        brain->setTownHallActor(dynamic_cast<LogicTownHall*>(actor.get()));
    }
}

// A deck list without a castle stops the building of the match with an error, whereas
// getTownHallCardLevel() falls back to the user's castle level.
Shared<LogicMatchCard> LogicMatchRoom::makeTownHallCard(LogicMatchBrain& brain) const {
    const Shared<BattleCardItem> item = brain.FindBattleCardItem(Const::ActorID_TownHall);
    if (!item) throw NoObject("can't find townhall card in deck_list");
    return makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, item);
}

Vector2 LogicMatchRoom::getTownHallPosition(const LogicMatchBrain& brain) const {
    // The place depends on the team alone, so brains of one team get the same position.
    const IntVector2 cell = Const::Townhall_Position.at(brain.getTeamType());
    return Vector2::fromInts(cell.x, cell.y);
}

// ---- running it

void LogicMatchRoom::startGame() {
    // A repeated call does nothing. The brains start before the status changes, so during their
    // startGame() the room doesn't count as running yet.
    if (_status == RoomStatus::start) return;
    for (const auto& brain : _brains) brain->startGame();
    _status = RoomStatus::start;
}

// Not bound to the frame count: while the sync worker holds doStep() back, the brains of a running
// match are still updated here.
void LogicMatchRoom::updateRealtime() {
    if (_status != RoomStatus::start) return;
    for (const auto& brain : _brains) brain->updateRealtime();
}

// If the frame can't advance, nothing below runs and the state stays as it was. Otherwise the
// commands reserved for this frame take effect before brains and field step, so they already count
// in it. The sync worker steps after the simulation and thus meets the frame's finished state, and
// the end of the match is checked last.
void LogicMatchRoom::doStep() {
    if (!advanceFrame()) return;
    // Done at the start of a frame, so that actors which fell during the last one stayed valid
    // until it was over.
    _actor_factory->freeFallenActors();
    processReservedSync();
    doStep_Brains();
    doStep_Match();
    _field->doStep(getFrame());
    checkNStartSuddenDeadMode();
    updateMatchFog();
    _sync_worker->doStep();
    processMatchEnd();
}

bool LogicMatchRoom::advanceFrame() {
    if (!checkAdvaceFrame()) return false;
    ++_frame_timer.frame;
    return true;
}

bool LogicMatchRoom::checkAdvaceFrame() {
    if (!_sync_worker->canAdvanceFrame()) return false;
    if (_status == RoomStatus::start) return true;
    // A reconnect that was still catching up when the match ended gets one more frame.
    if (_status != RoomStatus::end || _sync_worker->getWindUpReconnectRemainFrame() < 1) return false;
    // Uses up the remainder; otherwise it would keep letting frames through after the end.
    _sync_worker->resetWindUpReconnectRemainFrame();
    return true;
}

void LogicMatchRoom::processReservedSync() {
    for (const auto& brain : _brains) brain->ProcessReservedSync(getFrame());
}

void LogicMatchRoom::doStep_Brains() {
    for (const auto& brain : _brains) brain->doStep();
}

void LogicMatchRoom::checkNStartSuddenDeadMode() {
    // Compares the value before the decrement, so the switch comes in the frame that brings the
    // count to 0. With 3 frames left, two frames only count down and the third switches. Below 1
    // the test no longer holds, so it fires once for each time the count is set.
    if (_match_remain_frame-- != 1) return;
    if (_sudden_death_mode)
        endSuddenDeathMode();
    else
        startSuddenDeathMode();
}

void LogicMatchRoom::startSuddenDeathMode() {
    _sudden_death_mode = true;
    // The same counter now measures sudden death. If that time is 0 frames, processMatchEnd()
    // finds the count at 0 in this very frame and calls a draw, unless a castle has fallen.
    _match_remain_frame = _config_sudden_death_time;
    for (const auto& brain : _brains) brain->getTownHallActor()->StartSuddenDeathMode();
}

void LogicMatchRoom::updateMatchFog() {
    // Rebuilds in frames 3, 6, 9 and so on, so the fog can be two frames old. Going by the frame
    // number keeps clients in step, which matters because the fog layers are part of hashState().
    if (getFrame() % 3 == 0) _match_fog->buildFogData();
}

void LogicMatchRoom::AddRemainFrame(int frames) {
    // Lengthens whichever phase is running, as normal time and sudden death share the counter.
    if (_status != RoomStatus::end) _match_remain_frame += frames;
}

// ---- its end

void LogicMatchRoom::processMatchEnd() {
    // Tested before the time limit, so a castle that falls in the last frame of sudden death takes
    // precedence over the draw by time.
    if (_is_town_hall_destroied)
        endMatch(determineWinnerTeamType(), GameConst::MatchEndReason::TownHallDestroyed);
    else if (_match_remain_frame == 0 && _sudden_death_mode)
        endMatch(GameConst::TeamType::none, GameConst::MatchEndReason::Draw);
}

Const::TeamType LogicMatchRoom::determineWinnerTeamType() const {
    const bool lost0 = isTownHallDestoried(0), lost1 = isTownHallDestoried(1);
    // If one side alone has lost, the other wins: lost0 true and lost1 false gives team 1. When
    // both fall in the same frame there is no winner.
    return lost0 == lost1 ? GameConst::TeamType::none : Const::TeamType{lost0 ? 1 : 0};
}

// Shots on their way don't count: a castle stands as long as it has hit points.
bool LogicMatchRoom::isTownHallDestoried(int team_type) const {
    // A team has lost when each of its castles is down to zero or less. For a team without brains
    // this holds too, as all_of is true for an empty list.
    return std::ranges::all_of(getBrains(team_type),
                               [](const auto& brain) { return brain->getTownHallActor()->getHp() <= IntFloat::zero; });
}

void LogicMatchRoom::processMatchEnd_Surrender(int member_id) {
    // Counts only while the match runs, so a late surrender can't overwrite a result. One member
    // gives up for the whole team, and the match ends without waiting for the close of the frame.
    if (_status != RoomStatus::start) return;
    endMatch(getOpponentTeamType(getBrain(member_id).getTeamType()), GameConst::MatchEndReason::Surrender);
}

// Stores winner and reason for the result request and lets go of what was kept for the running
// match. With the status at end, checkAdvaceFrame() refuses further frames except the one for a
// reconnect.
void LogicMatchRoom::endMatch(Const::TeamType winner_team_type, GameConst::MatchEndReason::Enum end_reason) {
    _winner_team_type = winner_team_type;
    _match_end_reason = end_reason;
    _opponent_ai_brain = nullptr;
    _status = RoomStatus::end;
    _class_state.extra_spawnd_actor.clear();
    _class_state.liches = {};
}

void LogicMatchRoom::buildMatchEndReq(TcpMapPacket& request, int sender_member_id) {
    // Upgrade and kill figures come from the sender's own summary, while the score and result
    // lists cover each brain of the match.
    const MatchLog_Summery& summery = *GetMatchLog_Summery(sender_member_id);
    request.put("frame", getFrame());
    request.put("member_id", sender_member_id);
    request.put("end_reason", _match_end_reason);
    // Despite the key, this is a frame number and not a time in seconds; the same goes for tier 3.
    request.put("tier2_upgrade_time", summery.tier2_upgrade_frame);
    request.put("tier3_upgrade_time", summery.tier3_upgrade_frame);
    request.put("kill_hero", MatchLog_Summery::GetCount(summery.unit_build_count, MatchLog_Summery::hero_kill_count));
    request.put("kill_mine", MatchLog_Summery::GetCount(summery.building_destroy_count, Const::ActorID_Mine));
    request.put("member_scores", Value::of(buildMemberScores()));
    request.put("result_members", Value::of(buildResultMembers()));
    request.put("fps_min", _event_recorder->getFpsMin());
    request.put("fps_avg", _event_recorder->getFpsAvg());
    request.put("fps_max", _event_recorder->getFpsMax());
}

// How much of the field each team may build on.
std::vector<int> LogicMatchRoom::buildTeamScores() const {
    std::vector<int> scores;
    for (const auto& team : _teams)
        scores.push_back(_match_fog->getTeamData(team->getTeamType())
                             ->getLayer(LogicMatchConst::FogLayer::domination_for_building)
                             .calcReveldTotalCountForBuilding());
    return scores;
}

std::vector<int> LogicMatchRoom::buildMemberScores() const {
    const std::vector<int> team_scores = buildTeamScores();
    std::vector<int> scores;
    // Each member is given the score of the whole team: team scores 40 and 25 with members of
    // teams 0, 0 and 1 give 40, 40, 25.
    for (const auto& brain : _brains) scores.push_back(team_scores.at(brain->getTeamType()));
    return scores;
}

std::vector<Shared<MatchResultMember>> LogicMatchRoom::buildResultMembers() const {
    std::vector<Shared<MatchResultMember>> members;
    for (const auto& brain : _brains) {
        auto member = makeShared<MatchResultMember>();
        member->client_id = brain->getClientID();
        // With winner -1 everybody gets -1. With winner 1, members of team 1 get 1 and the others
        // 0.
        member->result = _winner_team_type == -1 ? -1 : _winner_team_type == brain->getTeamType() ? 1 : 0;
        members.push_back(std::move(member));
    }
    return members;
}

// ---- news

void LogicMatchRoom::onBuildingActivated(LogicBuilding& building) {
    building.getOwnerBrain()->OnBuildingActivated(building);
}

void LogicMatchRoom::onBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker) {
    building.getOwnerBrain()->OnBuildingDestroyed(building, attacker);
    _event_recorder->record_Killed(attacker, building);
    // Only raises a flag. processMatchEnd() reads it at the close of the frame, so the remaining
    // actors finish their step and a second castle can still fall in the same frame.
    if (dynamic_cast<LogicTownHall*>(&building)) _is_town_hall_destroied = true;
}

void LogicMatchRoom::OnCharacterDead(LogicActor& character, Ptr<LogicActor> attacker) {
    character.getOwnerBrain()->OnCharacterDead(character, attacker);
    _event_recorder->record_Killed(attacker, character);
}

void LogicMatchRoom::onTownHallUpgraded(LogicTownHall& town_hall, int tier) {
    // The whole team hears of the upgrade, not just the castle's owner.
    for (const auto& brain : getBrains(town_hall.getTeamType())) brain->OnTownHallUpgraded(town_hall, tier);
}

// Unlike onTownHallUpgraded(), this tells only the brain whose castle it is, and does nothing if
// the castle belongs to no brain.
void LogicMatchRoom::TownHallUpgradedForce(LogicTownHall& town_hall, int tier) {
    if (const auto owner = findTownHallOwner(&town_hall)) owner->OnTownHallUpgraded(town_hall, tier);
}

void LogicMatchRoom::onActorRevealed(const LogicActor& actor) {
    const Ptr<LogicMatchBrain> owner = actor.getOwnerBrain();
    const auto team_type = actor.getTeamType();
    // Actors without an owner or outside the playing teams are skipped. The entry goes to the
    // watcher of the actor's own team, under the owner's member id.
    if (owner && team_type >= 0 && team_type < static_cast<int>(_teams.size()))
        getTeam(team_type).getDeckWatcher().onRevealed(owner->getMemberID(),
                                                       LogicMatchOpponentDeckWatcher::cardOf(actor));
}

void LogicMatchRoom::record_AddDamage(const LogicActor& attacker, IntFloat damage) {
    _event_recorder->record_AccumlateDamage(attacker, damage);
}

void LogicMatchRoom::record_UseEmotion(const LogicMatchBrain& brain, int emotion_id) {
    _event_recorder->record_UseEmotion(brain, emotion_id);
}

// ---- questions

bool LogicMatchRoom::is3v3MapStyle() const {
    // The map alone decides the style, by having 3v3 castle positions. It can't be asked before
    // init() has set _ref_map.
    return !_ref_map->castle_pos_3v3.empty();
}

bool LogicMatchRoom::sharesSight() const {
    return _create_info->sharesSight();
}

bool LogicMatchRoom::getRenderFogBothSight() const {
    return _create_info->getRenderFogBothSight();
}

const std::vector<Ptr<LogicMatchBrain>>& LogicMatchRoom::getBrains(int team_type) const {
    return getTeam(team_type).getBrainList();
}

Ptr<LogicMatchBrain> LogicMatchRoom::getBrain_TeamAndRole(Const::TeamType team_type,
                                                          GameConst::Team3v3::RoleType::Enum role_type) const {
    return getTeam(team_type).getBrainByRoleType(role_type);
}

Const::TeamType LogicMatchRoom::getOpponentTeamType(Const::TeamType team_type) const {
    // Values other than 0 and 1 have no opponent and give none.
    return team_type == 0 || team_type == 1 ? LogicField::getOpponentTeamType(team_type) : GameConst::TeamType::none;
}

// Null when the team has no brain in the main role, so callers have to test it; getTeamTownHall()
// takes the first brain whatever its role.
Ptr<LogicTownHall> LogicMatchRoom::getTeamMainTownHall(int team_type) const {
    const auto main = getTeam(team_type).getBrainByRoleType(GameConst::Team3v3::RoleType::main);
    return main ? main->getTownHallActor() : nullptr;
}

Ptr<LogicTownHall> LogicMatchRoom::getTeamTownHall(int team_type) const {
    return getBrains(team_type).at(0)->getTownHallActor();
}

Ptr<LogicMatchBrain> LogicMatchRoom::findTownHallOwner(Ptr<const LogicActor> town_hall) const {
    for (const auto& brain : _brains)
        if (Ptr<const LogicActor>(brain->getTownHallActor()) == town_hall) return brain;
    return {};
}

// Adds up the deck revisions and the number of extra actors, so a caller can notice a change by
// comparing one number instead of going through each deck.
int LogicMatchRoom::getBrainsDeckRevision() const {
    int revision = static_cast<int>(_class_state.extra_spawnd_actor.size());
    for (const auto& brain : _brains) revision += brain->getCardDeck().getDeckRevision();
    return revision;
}

int LogicMatchRoom::getTownHallCardLevel(int team_type) const {
    const auto& brains = getBrains(team_type);
    // Also keeps the average below from dividing by zero.
    if (brains.empty()) return 0;
    int sum = 0;
    for (const auto& brain : brains) {
        const auto item = brain->FindBattleCardItem(Const::ActorID_TownHall);
        sum += item ? item->level : brain->getUserData()->castle_level;
    }
    // The average is rounded up: levels 5 and 6 give 5.5 and thus 6.
    const IntFloat average = IntFloat::fromInt(sum) / IntFloat::fromInt(static_cast<int>(brains.size()));
    return toInt32(std::ceil(average.toFloat()));
}

const Shared<MatchLog_Summery>& LogicMatchRoom::GetMatchLog_Summery(int member_id) const {
    return _event_recorder->getSummery(member_id);
}

IntFloat LogicMatchRoom::getManaRefillAmount(int type) const {
    // The second boost is asked first, so it wins when both hold.
    const int boost_level = isBoostTime2() ? 2 : isBoostTime() ? 1 : 0;
    return manaRefillAmount(type, boost_level, is3v3MapStyle());
}

void LogicMatchRoom::hashState(StateHash& hash) const {
    // Takes in what the simulation depends on, so that two runs of a match can be compared. New
    // state that influences later frames belongs here as well. The deck watchers are not added
    // here, since they differ from client to client.
    hash.add(getFrame(), _status, _match_remain_frame, _sudden_death_mode, _is_town_hall_destroied, _random,
             _class_state.boomerang_count);
    for (const auto& brain : _brains) brain->hashState(hash);
    for (const auto& team : _teams)
        for (int layer = 0; layer < LogicMatchConst::FogLayer::count; ++layer)
            _match_fog->getTeamData(team->getTeamType())->getLayer(layer).hashState(hash);
    for (const auto& cell : _domination_data->datas()) hash.add(cell.team_type, cell.weight, cell.dominate_type);
    _field->hashState(hash);
}

}  // namespace tarnhold

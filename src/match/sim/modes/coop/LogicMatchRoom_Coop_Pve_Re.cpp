/*
 * Builds a co-op match from its configuration and answers what the opponent's brain needs for its
 * plans: spawn points, the boss and the card groups of a wave. The base class sets up the match
 * first; then the opponent's brain, the possible bosses and the spawn points are stored for later.
 * Boss and group draws share the room's generator, so an extra or a missing draw on one client
 * would change all that follow. A boss is drawn at the start and again when one leaves the field.
 * The match ends with the players' castle, and the wave reached goes into the end request.
 */
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/castles/LogicTownHall_Co_op.h"
#include "match/actors/kinds/castles/LogicTownHall_Co_op_AI.h"
#include "match/ai/coop/LogicMatchBrain_Coop2_AI.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/brain/LogicMatchBrainFactory.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/modes/DrawFrom.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace Config = GameConst::CoopPvE::Config;

// ---- building the match

void LogicMatchRoom_Coop_Pve_Re::init(Shared<LogicMatchRoomCreateInfo> create_info) {
    // The steps below read the members' brains and the field data, so the base has to run before
    // them.
    LogicMatchRoom::init(std::move(create_info));
    _initBrains();
    _initBossID();
    _initMatchPos();
}

int LogicMatchRoom_Coop_Pve_Re::configFrames(int key) const {
    // Configured times become frames here, so the counters that use them can run in whole frames.
    return _frame_timer.timeToFrame(RefCoopPvEConfig::GetValue(key));
}

void LogicMatchRoom_Coop_Pve_Re::setupMatchConfig() {
    LogicMatchRoom::setupMatchConfig();
    _start_spawn_delay = configFrames(Config::ingame_match_start_delay);
    _config_next_wave_wating_frame = configFrames(Config::ingame_next_wave_delay);
    _config_increase_buff_rate = RefCoopPvEConfig::GetIntValue(Config::ingame_increase_buff_rate);
    _config_increase_buff_interval = RefCoopPvEConfig::GetIntValue(Config::ingame_increase_buff_interval);
    // Read as a number of frames already, unlike the partition delay below, which is converted
    // from time.
    _config_ai_spawn_delay_frame = RefCoopPvEConfig::GetIntValue(Config::ingame_opponent_spawn_delay_frame);
    _config_ai_partition_spawn_delay = configFrames(Config::ingame_opponent_spawn_partition_delay);
}

std::unique_ptr<LogicMatchBrain> LogicMatchRoom_Coop_Pve_Re::createBrain(const Shared<MatchStartMember>& member) {
    namespace SyncWorkerType = LogicMatchConst::SyncWorkerType;
    const int worker = _create_info->getSyncWorkerType();
    const bool recorded = worker == SyncWorkerType::replay || worker == SyncWorkerType::watch;
    // Just a player-team member marked for AI in a live match gets the AI brain. In a replay or a
    // watched match that partner gets the plain brain, so no new decisions are made beside the
    // recorded ones. The opponent gets the plain one too, as it holds the script.
    if (member->user_data->team_type == team_type_player && makeAiBrain(member->client_id) && !recorded)
        return _brain_factory->createBrain<LogicMatchBrain_Coop2_AI>(*this, member);
    return _brain_factory->createBrain<LogicMatchBrain_Coop_Pve_Re>(*this, member);
}

void LogicMatchRoom_Coop_Pve_Re::createActorFactory() {
    LogicMatchRoom::createActorFactory();
    // One name leads to two classes, by team. The opponent's has to be LogicTownHall_Co_op_AI,
    // because checkNUpgradeAITownHall casts to it and does nothing for another.
    _actor_factory->register_("LogicTownHall", [](Const::TeamType team_type) -> std::unique_ptr<LogicActor> {
        if (team_type == team_type_opponent) return std::make_unique<LogicTownHall_Co_op_AI>();
        return std::make_unique<LogicTownHall_Co_op>();
    });
}

// One castle for each team; it belongs to all members.
void LogicMatchRoom_Coop_Pve_Re::spawnStartupActors() {
    for (const auto& team : _teams) {
        Ptr<LogicTownHall> town_hall;
        for (const auto& brain : team->getBrainList()) {
            // The first member spawns the castle and the others just receive the pointer. Should a
            // spawn give no town hall, the next member tries.
            if (!town_hall) {
                const Ptr<LogicActor> actor = brain->SpawnCard(makeTownHallCard(*brain), getTownHallPosition(*brain));
                town_hall = dynamic_cast<LogicTownHall*>(actor.get());
            }
            brain->setTownHallActor(town_hall);
        }
    }
}

Shared<LogicMatchCard> LogicMatchRoom_Coop_Pve_Re::makeTownHallCard(LogicMatchBrain& brain) const {
    // A copy: the member's own item goes into the match's record, and must keep its level.
    const auto item = makeShared<BattleCardItem>(*LogicMatchRoom::makeTownHallCard(brain)->getBattleCardItem());
    // The level goes by team, so it doesn't depend on which member spawns the shared castle.
    item->level = getTownHallCardLevel(brain.getTeamType());
    return makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, item);
}

void LogicMatchRoom_Coop_Pve_Re::_initBrains() {
    for (const auto& brain : getBrains(team_type_opponent)) {
        // The same brain is kept twice: typed, for calls of this mode, and as the base class's
        // opponent. With several members in the team, the last one would stay.
        _coop_opponent_ai_brain = dynamic_cast<LogicMatchBrain_Coop_Pve_Re*>(brain.get());
        _opponent_ai_brain = brain;
    }
}

void LogicMatchRoom_Coop_Pve_Re::_initMatchPos() {
    // The order is that of the PosIndex values by which getMatchPos reads the array: left, right,
    // boss. A new place needs an entry here and a larger array.
    constexpr std::pair<int, int> places[] = {
        {Config::ingame_unit_left_spawn_pos_x, Config::ingame_unit_left_spawn_pos_y},
        {Config::ingame_unit_right_spawn_pos_x, Config::ingame_unit_right_spawn_pos_y},
        {Config::ingame_boss_spawn_pos_x, Config::ingame_boss_spawn_pos_y},
    };
    for (std::size_t i = 0; i < _match_spawn_pos.size(); ++i) {
        const auto [x, y] = places[i];
        const auto cell = _domination_data->GetCell(RefCoopPvEConfig::GetIntValue(x), RefCoopPvEConfig::GetIntValue(y));
        // The configuration names a cell, and the cell knows its position on the field. If there
        // is no such cell, the default position stays.
        if (cell) _match_spawn_pos[i] = cell->field_pos;
    }
}

Vector2 LogicMatchRoom_Coop_Pve_Re::getMatchPos(int index) const {
    return index >= 0 && index < static_cast<int>(_match_spawn_pos.size()) ? _match_spawn_pos[index] : Vector2();
}

// ---- the boss

void LogicMatchRoom_Coop_Pve_Re::_initBossID() {
    // Collected once for the whole match; which of them may come in a given wave is decided at
    // each draw.
    for (const auto& actor : RefCoopPvECard::getAIUsePossibleActorList())
        if (actor->role_type == Const::ActorRoleType_Coop_Boss) _list_boss_id.push_back(actor->id);
}

void LogicMatchRoom_Coop_Pve_Re::startGame() {
    // A repeated call must not go on: it would draw another boss and advance the generator.
    if (_status == LogicMatchConst::RoomStatus::start) return;
    LogicMatchRoom::startGame();
    _refreshBossID();
}

void LogicMatchRoom_Coop_Pve_Re::_refreshBossID() {
    std::vector<int> candidates;
    // Filtered for the wave after the running one, as the opponent plans one wave ahead: a boss
    // that falls in wave 9 is followed by one allowed in wave 10. The ids come from the co-op
    // cards themselves, so each has a row to look up. With no candidate the id becomes -1.
    std::ranges::copy_if(_list_boss_id, std::back_inserter(candidates),
                         [&](int id) { return RefCoopPvECard::getCoopCard(id)->isAiWave(_wave_sequence + 1); });
    const int* boss = drawFrom(_random, candidates);
    _match_boss_id = boss ? *boss : -1;
}

void LogicMatchRoom_Coop_Pve_Re::OnCharacterDead(LogicActor& character, Ptr<LogicActor> attacker) {
    onCharacterGone(character);
    LogicMatchRoom::OnCharacterDead(character, attacker);
}

void LogicMatchRoom_Coop_Pve_Re::onCharacterGone(const LogicActor& character) {
    // Other units cause no draw, so their deaths leave the generator as it is.
    if (character.getRefData().role_type == Const::ActorRoleType_Coop_Boss) _refreshBossID();
}

// ---- groups of the opponent's waves

Row<RefCoopPvEWaveSet> LogicMatchRoom_Coop_Pve_Re::getWaveSet(int wave_id) {
    Rows<RefCoopPvEWaveSet> active;
    for (const auto& [id, wave_set] : allRows<RefCoopPvEWaveSet>())
        if (RefCoop_Extention::isActiveWaveSet(*wave_set, wave_id)) active.push_back(wave_set);
    // Drawn anew on each call, even for the same wave. With no active set the result is null, and
    // the caller leaves that group out.
    const auto* wave_set = drawFrom(_random, active);
    return wave_set ? *wave_set : nullptr;
}

int LogicMatchRoom_Coop_Pve_Re::getWaveSetCards(int prev_sub_id, const RefCoopPvEWaveSet& ref_wave_set,
                                                Rows<RefCoopPvEWaveSetCard>& list_select_cards) {
    std::vector<int> sub_ids;
    ref_wave_set.getListSubID(sub_ids);
    // From 1, 2, 3 with 2 before, the draw is between 1 and 3. A lone sub-wave stays and may
    // repeat, so the erasure can't empty the list. The set itself must have at least one, since
    // the draw is dereferenced at once.
    if (sub_ids.size() > 1) std::erase(sub_ids, prev_sub_id);
    const int sub_id = *drawFrom(_random, sub_ids);
    ref_wave_set.getListCards(sub_id, list_select_cards);
    return sub_id;
}

const LogicMatchBrain_Coop_Pve_Re::SpawnPlan& LogicMatchRoom_Coop_Pve_Re::getCurrentWaveSpawnInfo() const {
    // Needs the brain that _initBrains stored. The reference is to the brain's live list, which
    // changes as units are released and waves begin, so don't keep it across frames.
    return _coop_opponent_ai_brain->getCurrentSpawnActorList();
}
const LogicMatchBrain_Coop_Pve_Re::SpawnPlan& LogicMatchRoom_Coop_Pve_Re::getReserveWaveSpawnInfo() const {
    return _coop_opponent_ai_brain->getReserveActorList();
}

// ---- teams and the end

void LogicMatchRoom_Coop_Pve_Re::TownHallUpgradedForce(LogicTownHall& town_hall, int tier) {
    // The castle is shared, so every member of its team has to hear of the new tier.
    for (const auto& brain : getBrains(town_hall.getTeamType())) brain->OnTownHallUpgraded(town_hall, tier);
}

// Only the players' castle sets the flag.
void LogicMatchRoom_Coop_Pve_Re::processMatchEnd() {
    // The opponent is named as winner, the one answer that determineWinnerTeamType gives here.
    if (_is_town_hall_destroied) endMatch(determineWinnerTeamType(), GameConst::MatchEndReason::TownHallDestroyed);
}

void LogicMatchRoom_Coop_Pve_Re::buildMatchEndReq(TcpMapPacket& request, int sender_member_id) {
    LogicMatchRoom::buildMatchEndReq(request, sender_member_id);
    // The wave is never sent as a negative number.
    request.put("coop_pve_wave", std::max(0, _wave_sequence));
}

void LogicMatchRoom_Coop_Pve_Re::hashState(StateHash& hash) const {
    LogicMatchRoom::hashState(hash);
    // State that changes during play goes into the hash, so clients that drift apart can be told
    // by it. Values read from the configuration are left out. A new counter that steers the waves
    // belongs here too.
    hash.add(_destroy_ai_townhall, _wave_sequence, _match_boss_id, _start_spawn_delay, _wave_wait_delay_frame,
             _next_wave_remain_frame, _remain_skip_frame, _remain_erase_frame, _ai_mode_level, _remain_bonus_mana);
}

}  // namespace tarnhold

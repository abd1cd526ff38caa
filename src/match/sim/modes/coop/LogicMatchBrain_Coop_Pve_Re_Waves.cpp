// The scripted opponent of co-op matches: what it sends in each wave.

#include <algorithm>

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/actors/kinds/castles/LogicTownHall_Co_op_AI.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/DrawFrom.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace PosIndex = GameConst::CoopPvE::PosIndex;

// The script starts with no mana and gets none by refilling, since the amount is zero; what it
// spends comes from grants made with its plans. The maximum is the largest value there is, so it
// doesn't cut the budgets in groupBudget.
void LogicMatchBrain_Coop_Pve_Re::_startGameAI() {
    _mana = {};
    _mana_max = IntFloat::maxValue;
    _refill_mana_interval = 0;
    _refill_mana_amount = {};
}

// ---- the next wave

int LogicMatchBrain_Coop_Pve_Re::ProcessSync_Event_Custom(const Shared<PlayEvent>& event) {
    using namespace GameConst::SyncEventCustom;
    const auto [type, value] = decompositeParamIValue(event->param_i);
    // Players have no say in it.
    if (type != Type::coop_update_wave || _team_type != LogicMatchRoom_Coop_Pve_Re::team_type_opponent)
        return LogicMatchBrain::ProcessSync_Event_Custom(event);
    _customEvent_UpdateWave(value);
    return 0;
}

void LogicMatchBrain_Coop_Pve_Re::_customEvent_UpdateWave(int wave_id) {
    // The check comes before the room is told, so the room never moves to a wave that has no row.
    if (!RefCoopPvEWave::get(wave_id)) throw ArgumentError(formatText("invalid wave sequence : {0}", wave_id));
    _match_room_coop_pve->onWaveSequenceUpdated(wave_id);
}

// The order matters: the reserved plan has to move to the current list before the next wave is
// planned, or two waves would mix in the reserve. When wave 5 begins, the plan made for it during
// wave 4 becomes current and wave 6 is planned. If nothing is current after the move, as at the
// first wave, the wave is planned on the spot and its mana is granted at once. After the last row
// the reserve stays empty.
void LogicMatchBrain_Coop_Pve_Re::updateWave(const RefCoopPvEWave& ref_cur_wave) {
    _setAiCardLevel();
    _setCurrentSpawnInfo();
    if (_list_current_spawn_actor.empty()) planWave(_list_current_spawn_actor, ref_cur_wave, true);
    if (const auto next = RefCoopPvEWave::get(ref_cur_wave.wave_id + 1))
        planWave(_list_reserve_spawn_actor, *next, false);
}

void LogicMatchBrain_Coop_Pve_Re::_setAiCardLevel() {
    const int level = _match_room_coop_pve->getAiModeLevel();
    // Cards are touched just when the level changes. The deck may have empty places, hence the
    // check in the loop.
    if (_ai_mode_level == level) return;
    _ai_mode_level = level;
    for (const auto& card : _card_deck->getCards())
        if (card) card->setModeLevel(level);
}

// What was planned for this wave begins.
void LogicMatchBrain_Coop_Pve_Re::_setCurrentSpawnInfo() {
    // Appended, not assigned: units of the earlier wave that are still waiting stay in the plan
    // and come out too.
    _list_current_spawn_actor.insert(_list_current_spawn_actor.end(), _list_reserve_spawn_actor.begin(),
                                     _list_reserve_spawn_actor.end());
    _list_reserve_spawn_actor.clear();
    // The mana reserved with the plan is paid as the plan begins, then zeroed so that it isn't
    // paid again with the next one.
    setAddMana(MatchLog_Summery::ManaGainType::Unknown, _reserve_add_mana);
    _reserve_add_mana = {};
}

void LogicMatchBrain_Coop_Pve_Re::addSpawnActorDelayFrame(int frames) {
    // Every waiting unit moves by the same number of frames, so the gaps between them stay. The
    // reserve for the next wave isn't shifted.
    for (SpawnActorInfo& info : _list_current_spawn_actor) info.addSpawnDelay(frames);
}

void LogicMatchBrain_Coop_Pve_Re::resetCurrentWaveInfo() {
    _list_current_spawn_actor.clear();
    _list_add_mana_info.clear();
}

void LogicMatchBrain_Coop_Pve_Re::resetNextWaveInfo() {
    // The plan and its mana are dropped together; a grant left behind would be paid for units that
    // no longer come.
    _list_reserve_spawn_actor.clear();
    _reserve_add_mana = {};
}

void LogicMatchBrain_Coop_Pve_Re::checkNUpgradeAITownHall(int wave_sequence) {
    // The cast gives null for a missing castle as well as for one of another class, and then
    // nothing is upgraded.
    auto* town_hall = dynamic_cast<LogicTownHall_Co_op_AI*>(_town_hall_actor.get());
    if (town_hall && RefCoopPvEWaveAICastle::checkCoopUpgrade(wave_sequence))
        town_hall->UpgradeTownHall_Coop(wave_sequence);
}

// ---- planning

void LogicMatchBrain_Coop_Pve_Re::planWave(SpawnPlan& plan, const RefCoopPvEWave& wave, bool now) {
    // Units and boss are independent, so a wave may bring both, one or neither. Without mana no
    // card is drawn, and the room's generator isn't advanced.
    if (wave.ai_mana != 0) spawnUnit(plan, wave, now);
    if (wave.boss == 1) spawnBoss(plan, now);
}

// Two groups share twice the wave's mana.
void LogicMatchBrain_Coop_Pve_Re::spawnUnit(SpawnPlan& plan, const RefCoopPvEWave& wave, bool now) {
    const int wave_mana = 2 * wave.ai_mana;
    // Mana that is left over counts towards the budget but isn't granted again. With ai_mana 50
    // and 20 left, each group may plan with (20 + 100) / 2 = 60. If both use it all, 120 is
    // planned, the grant is capped at 100, and the 20 in hand cover the rest.
    const int half = ((_mana + IntFloat::fromInt(wave_mana)) * IntFloat::half).toInt();
    const int planned = wave.wave_type == GameConst::CoopPvE::WaveType::combination
                            ? _spawnCombination(plan, half, wave.wave_id)
                            : _spawnBasic(plan, half, wave.wave_id);
    if (const int grant = std::min(planned, wave_mana); grant > 0) grantMana(IntFloat::fromInt(grant), now);
}

void LogicMatchBrain_Coop_Pve_Re::grantMana(IntFloat amount, bool now) {
    if (now)
        setAddMana(MatchLog_Summery::ManaGainType::Unknown, amount);
    else
        _reserve_add_mana += amount;
}

int LogicMatchBrain_Coop_Pve_Re::groupBudget(int wanted_mana, int ai_mana_max) const {
    return std::min({wanted_mana, ai_mana_max, _mana_max.toInt()});
}

// A group of one kind of unit, which comes in partitions.
int LogicMatchBrain_Coop_Pve_Re::_spawnBasic(SpawnPlan& plan, int half_check_mana, int check_wave) {
    int planned = 0;
    int other_group = -1;
    for (const int group : {PosIndex::spawn_left_unit, PosIndex::spawn_right_unit}) {
        const Shared<LogicMatchCard> card = _selectSpawnUnit(other_group, check_wave);
        if (!card) continue;
        // Remembering the id keeps the second group from drawing the same kind of unit.
        const int id = other_group = card->getRefId();
        const RefCoopPvECard& rule = *RefCoopPvECard::getCoopCard(id);
        const int budget = groupBudget(half_check_mana, rule.ai_mana_max);
        planned += budget;

        const int cost = getTrainingCost(card), partition_mana = rule.ai_mana_partition;
        // Both values are divisors below.
        if (cost == 0 || partition_mana == 0) continue;
        int units = budget / cost;
        // The extra partition takes the remainder. With budget 100, cost 15 and partition mana 40
        // there are 6 units worth 90, so 90 / 40 + 1 = 3 partitions of 40 / 15 = 2 units each.
        // With cost 10 and partition mana 50, two partitions of 5 use up all 10 units, and the
        // break drops the empty third.
        const int partitions = cost * units / partition_mana + 1;
        for (int partition = 0; partition < partitions; ++partition) {
            const int count = std::min(units, partition_mana / cost);
            if (count <= 0) break;
            // The first partition has no delay; each further one waits one more interval.
            _reserveSpawnActor(plan, id, count, group, partition)
                .setSpawnDelay(partition * _match_room_coop_pve->getAiPartitionSpawnDelay());
            units -= count;
        }
    }
    return planned;
}

// A group of several kinds, as a wave set has them.
int LogicMatchBrain_Coop_Pve_Re::_spawnCombination(SpawnPlan& plan, int half_check_mana, int check_wave) {
    int planned = 0;
    int sub_wave = -1;
    for (const int group : {PosIndex::spawn_left_unit, PosIndex::spawn_right_unit}) {
        // Each group draws its own set, so the two may differ. The first group's sub-wave id is
        // passed on to the second draw.
        const Row<RefCoopPvEWaveSet> wave_set = _match_room_coop_pve->getWaveSet(check_wave);
        if (!wave_set) continue;
        Rows<RefCoopPvEWaveSetCard> cards;
        sub_wave = _match_room_coop_pve->getWaveSetCards(sub_wave, *wave_set, cards);
        for (std::size_t i = 0; i < cards.size(); ++i) {
            const int id = cards[i]->card_ref_id;
            const int cost = getTrainingCost(id);
            const auto rule = RefCoopPvECard::getCoopCard(id);
            // The card's part of the group's mana: with a half of 60 and a ratio of 0.5 it is 30,
            // which pays for two units at cost 12. A card without a co-op row has no maximum of
            // its own, so the half serves as its limit.
            const int share = (IntFloat::fromInt(half_check_mana) * IntFloat(cards[i]->mana_ratio)).toInt();
            const int budget = groupBudget(share, rule ? rule->ai_mana_max : half_check_mana);
            planned += budget;
            _reserveSpawnActor(plan, id, cost == 0 ? 0 : budget / cost, group, static_cast<int>(i))
                .setSpawnDelay(getTimer().timeToFrame(cards[i]->spawn_time));
        }
    }
    return planned;
}

void LogicMatchBrain_Coop_Pve_Re::spawnBoss(SpawnPlan& plan, bool now) {
    namespace Config = GameConst::CoopPvE::Config;
    const Shared<BattleCardItem> boss = FindBattleCardItem(_match_room_coop_pve->getBossID());
    // Without an item for the room's boss id, nothing is planned and no mana is granted.
    if (!boss) return;
    // The boss's whole price is granted on top of the unit groups' mana, outside their cap.
    grantMana(IntFloat::fromInt(getTrainingCost(boss)), now);
    const float delay = RefCoopPvEConfig::GetValue(Config::ingame_delay_wave_info) +
                        RefCoopPvEConfig::GetValue(Config::ingame_delay_update_wave_seq);
    _reserveSpawnActor(plan, boss->ref_id, 1, PosIndex::spawn_center_boss, 0)
        .setSpawnDelay(getTimer().timeToFrame(delay));
}

// Returns none when no unit of the deck may come in that wave.
Shared<LogicMatchCard> LogicMatchBrain_Coop_Pve_Re::_selectSpawnUnit(int other_spawn_actor_id, int check_wave) {
    LogicMatchCardDeck::Cards candidates;
    for (const auto& card : _card_deck->getCards()) {
        // Candidates keep the order of the deck. The draw picks from this list, so it must be
        // built alike on every client. Bosses are left out because spawnBoss plans them.
        if (!card || card->getRefId() == other_spawn_actor_id) continue;
        const RefActor& row = *card->getRefActor();
        const auto rule = RefCoopPvECard::getCoopCard(row.id);
        if (row.isReleasedUnit() && row.role_type != Const::ActorRoleType_Coop_Boss && rule &&
            rule->isAiWave(check_wave))
            candidates.push_back(card);
    }
    const auto* selected = drawFrom(_match_room->getRandom(), candidates);
    return selected ? *selected : nullptr;
}

}  // namespace tarnhold

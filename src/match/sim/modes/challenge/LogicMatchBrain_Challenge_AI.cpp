/*
 * Plays the script's side with a wave clock of its own: once doStep reaches _next_wave_frame,
 * startWave takes the wave's mana, spends it on the kind drawn before, adds a boss where the row
 * asks for one and sets the next time. The wave number itself is kept in the room, which also
 * computes when that wave is due, so it must be set before nextWaveFrame is asked. Units are
 * placed through play events, after a search for a cell that can take them.
 */
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge_AI.h"

#include "core/constants/Const.h"
#include "core/util/Util.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/domination/NearestCell.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck_Open.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/OrcArmy.h"
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void LogicMatchBrain_Challenge_AI::init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) {
    LogicMatchBrain::init(room, member);
    _match_room_challenge = getMatchRoom<LogicMatchRoom_Challenge>();
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_Challenge_AI::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_Open>();
}

void LogicMatchBrain_Challenge_AI::startGame() {
    _mana = {};
    _mana_max = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_ManaMax);
    UnlockCardNow_Array();
    // The room counts from this number in nextWaveFrame, so it is set before the first time is
    // computed.
    _match_room_challenge->setWaveSequence(1);
    _next_spawn_actor = selectSpawnUnit(1);
    // Without a first row the frame stays 0 and no wave ever starts; startWave can therefore rely
    // on finding a row the first time.
    if (RefDataManager::GetRefData<RefChallengeModeWave>(1)) _next_wave_frame = _match_room_challenge->nextWaveFrame();
}

void LogicMatchBrain_Challenge_AI::UnlockCardNow_Array() {
    for (std::size_t slot = 0; slot < _deck_list.size(); ++slot)
        UnlockCardNow(static_cast<int>(slot), _deck_list[slot]->ref_id);
}

void LogicMatchBrain_Challenge_AI::doStep() {
    LogicMatchBrain::doStep();
    if (_next_wave_frame != 0 && getFrame() >= _next_wave_frame) startWave();
}

void LogicMatchBrain_Challenge_AI::startWave() {
    LogicMatchRoom_Challenge& room = *_match_room_challenge;
    if (const auto wave = RefDataManager::GetRefData<RefChallengeModeWave>(room.getWaveSequence()))
        _ref_prev_wave = wave;
    AddMana(IntFloat::fromInt(_ref_prev_wave->ai_mana), MatchLog_Summery::ManaGainType::Unknown);
    // The new draw is made before the exchange, which then hands the kind drawn earlier to this
    // wave.
    _current_spawn_actor = std::exchange(_next_spawn_actor, selectSpawnUnit(room.getWaveSequence() + 1));

    // The number of units is fixed before the first one is placed: 10 mana at a cost of 3 gives 3,
    // whatever spawning does to _mana meanwhile. A cost of 0 places none.
    if (const int cost = getTrainingCost(_current_spawn_actor); cost > 0)
        for (int left = _mana.toInt() / cost; left > 0; --left) spawnNearCastle(_current_spawn_actor->ref_id);
    if (_ref_prev_wave->isBossWave()) spawnNearCastle(Const::ActorID_Challenge_Boss);

    room.addWaveSequence(2);
    _next_wave_frame = room.nextWaveFrame();
}

// Returns none when every kind is left out.
Shared<BattleCardItem> LogicMatchBrain_Challenge_AI::selectSpawnUnit(int wave_sequence) {
    std::vector<int> candidates;
    for (const auto& item : _deck_list)
        if (item->isKnown() && item->ref_data()->isReleasedUnit() && !_prev_units.contains(item->ref_id))
            candidates.push_back(item->ref_id);
    // The upper bound of this draw is included, hence the last index and not the size. Unlike
    // drawFrom, it draws nothing when there are no candidates.
    const int last = static_cast<int>(candidates.size()) - 1;
    const int* selected = last < 0 ? nullptr : &candidates.at(Util::IntRandom(0, last));
    _prev_units.afterDraw(selected, wave_sequence);
    return selected ? FindBattleCardItem(*selected) : nullptr;
}

void LogicMatchBrain_Challenge_AI::spawnNearCastle(int ref_id) {
    const Shared<LogicMatchCard> card = _card_deck->FindCard(ref_id);
    // A kind without a card in the deck is passed over silently, and so is a unit that finds no
    // cell below.
    if (!card) return;
    const RefActor& row = *card->getRefActor();
    Vector2 position = OrcArmy::drawDeployPosition(getDominationData());
    IntVector2 cell = getDominationData().MakeCellPos(position);
    if (SnapToSafeDomination(row.dominationType(), row.is_air_unit, cell, position))
        _play_event_maker->spawnActor(card, position, cell, 0);
}

bool LogicMatchBrain_Challenge_AI::SnapToSafeDomination(Const::DominationType domination_type, bool is_air_unit,
                                                        IntVector2& cell_pos, Vector2& field_pos) const {
    constexpr int snap_to_safe_size = 10;
    const auto fits = [&](int x, int y) { return CanSpawn(domination_type, x, y, is_air_unit); };
    const bool stays = fits(cell_pos.x, cell_pos.y);
    // The cell itself is tried first; the search starts only if it doesn't fit, and fails if
    // nothing within reach does.
    if (!stays && !findNearestCell(cell_pos, snap_to_safe_size, CellOrder::highest_first, fits)) return false;
    // A character that may stay keeps its exact drawn position. Buildings are aligned to the grid
    // even on their first cell, and whatever has moved needs the position of its new cell.
    if (!stays || domination_type != 0) field_pos = getDominationData().MakeCellPosSnap(domination_type, cell_pos);
    return true;
}

bool LogicMatchBrain_Challenge_AI::CanSpawn(Const::DominationType domination_type, int x, int y,
                                            bool is_air_unit) const {
    bool allowed = true;
    int mine_field = -1;  // all cells of a mine lie in one field
    // Every cell that the actor would cover must agree. One refusal is final, since allowed
    // short-circuits the later checks, and a missing cell counts as a refusal.
    LogicDominationData::IterateOccupy(domination_type, x, y, [&](int cell_x, int cell_y) {
        const Ptr<const LogicDominationCell> cell = getDominationData().GetCell(cell_x, cell_y);
        // The ends of a wall lie two columns from its centre, so for x = 10 they are columns 8 and
        // 12, and CanBuild gets a different value for them.
        const bool is_wall_end = domination_type == Const::DominationType_Wall && std::abs(cell_x - x) == 2;
        allowed = allowed && cell &&
                  (domination_type == 0 ? cell->CanSpawnCharacter(is_air_unit)
                                        : cell->CanBuild(_team_type, domination_type, is_wall_end ? 1 : 2, mine_field));
        // The first accepted cell sets the field against which the others are checked. The cell
        // can be read here because allowed implies that it exists.
        if (allowed && domination_type == Const::DominationType_Mine) mine_field = cell->mine_field_index;
    });
    return allowed;
}

}  // namespace tarnhold

/*
 * Plays a stage's list of wave rows as play events. init() loads the list and unlocks the cards it
 * needs, startGame() sets the frame of the first row, and the steps after that send at most one
 * row at a time until the list is used up, then watch for the field to empty. The position in the
 * list is the room's wave_sequence, which counts rows from 1. startWave() advances it, and the
 * player's brain reads it to pay out mana.
 */
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_AI.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "core/util/Util.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/domination/NearestCell.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck_SingleMode.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefSingleMode.h"

namespace tarnhold {

namespace BattleEndType = GameConst::SingleMode::BattleEndType;

// ---- the script

void LogicMatchBrain_SingleMode_AI::init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) {
    LogicMatchBrain::init(room, member);
    _match_room_singlemode = getMatchRoom<LogicMatchRoom_SingleMode>();
    const auto* waves =
        RefSingleModeWave::GetWaveList(_match_room_singlemode->chapter_id(), _match_room_singlemode->stage_id());
    if (!waves) throw NoObject("the stage has no waves");
    _ref_wave_list = *waves;
    // The last row's wave number serves as the number of waves, so the rows must be in wave order
    // and there must be at least one.
    _total_wave = _ref_wave_list.back()->wave;
    makeWaveFrameTimes();
    unlockWaveCards();
}

// Takes the first row of each wave and closes with the last row. Rows at 5 and 8 seconds for wave
// 1 and at 20 and 25 for wave 2 give the frames of 5, 20 and 25, which makes two shares. Rows of
// one wave must stand together, and waves must count from 1, as 0 is the starting value of the
// comparison.
void LogicMatchBrain_SingleMode_AI::makeWaveFrameTimes() {
    auto add = [&](const RefSingleModeWave& row) {
        wave_frame_times.push_back(getTimer().timeToFrame(static_cast<float>(row.time)));
    };
    int wave = 0;
    for (const auto& row : _ref_wave_list) {
        if (row->wave == wave) continue;
        wave = row->wave;
        add(*row);
    }
    add(*_ref_wave_list.back());
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_SingleMode_AI::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_SingleMode>();
}

// Spawning looks the card up in the deck and does nothing when it isn't there, so whatever the
// rows send must be unlocked here. Cards 7, 9, 7 take slots 0 and 1, and the tower comes last in
// slot 2.
void LogicMatchBrain_SingleMode_AI::unlockWaveCards() {
    std::vector<int> ids;
    for (const auto& row : _ref_wave_list) {
        const int id = _match_room_singlemode->getAIDeckId(row->slot_id);
        if (id > 0 && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    ids.push_back(Const::ActorID_ArcherTower);
    for (std::size_t slot = 0; slot < ids.size(); ++slot) UnlockCardNow(static_cast<int>(slot), ids[slot]);
}

// ---- running it

void LogicMatchBrain_SingleMode_AI::startGame() {
    LogicMatchBrain::startGame();
    // With the refill amount set to zero below, the brain lives on this and on the 300 that
    // startWave() adds for a row.
    _mana += IntFloat::fromInt(1000);
    _refill_mana_interval = 0;
    _refill_mana_amount = IntFloat::zero;
    _end_game_frame = 0;
    _init_building = false;
    _match_room_singlemode->wave_sequence = 1;
    _match_room_singlemode->NextRefSingleModeWave = _ref_wave_list.at(0);
    // At least 1, because 0 means that no row is due: a first row at time 0 would otherwise never
    // start.
    _next_wave_frame = std::max(getTimer().futureFrameRound(static_cast<float>(_ref_wave_list[0]->time)), 1);
}

void LogicMatchBrain_SingleMode_AI::doStep() {
    LogicMatchBrain::doStep();
    doStep_SingleMode_Step();
}

void LogicMatchBrain_SingleMode_AI::doStep_SingleMode_Step() {
    if (!_init_building) placeTowers();
    // With three rows the sequence is 4 once the third has been sent.
    if (_match_room_singlemode->wave_sequence == TotalWave() + 1)
        watchTheEnd();
    else if (_next_wave_frame != 0 && getFrame() >= _next_wave_frame)
        startWave();
}

// Runs on the first step and isn't repeated, even if a tower found no place.
void LogicMatchBrain_SingleMode_AI::placeTowers() {
    constexpr IntVector2 cells[] = {{7, 41}, {17, 41}};
    for (const IntVector2 cell : cells)
        SingleMode_SpawnCard(Const::ActorID_ArcherTower, 1, getDominationData().MakeCellPos(cell));
    _init_building = true;
}

void LogicMatchBrain_SingleMode_AI::startWave() {
    LogicMatchRoom_SingleMode& room = *_match_room_singlemode;
    const std::size_t next = room.wave_sequence;
    const Row<RefSingleModeWave> row = _ref_wave_list.at(next - 1);
    AddMana(IntFloat::fromInt(300), MatchLog_Summery::ManaGainType::Unknown);
    // A row without a card sends nothing, but it still brings its mana and moves the list on.
    const int card_id = room.getAIDeckId(row->slot_id);
    if (card_id > 0)
        SpawnWaveUnit(card_id, row->card_count,
                      getDominationData().MakeCellPos(room.getReservedIndexedPosition(row->spawn_index)));

    room.CurRefSingleModeWave = row;
    room.NextRefSingleModeWave = next < _ref_wave_list.size() ? _ref_wave_list[next] : nullptr;
    // The number of rows in this row's wave: with waves 1, 2, 2, 2 it is 3 for any row of wave 2.
    room.cur_subwave_max = static_cast<int>(
        std::ranges::count_if(_ref_wave_list, [&](const auto& other) { return other->wave == row->wave; }));
    ++room.wave_sequence;
    // Row times count from the start of the match, so the elapsed time is taken off: a row at 30
    // with 20 seconds gone is due in 10. Measuring from the clock keeps rounding from adding up
    // over the rows.
    _next_wave_frame =
        room.NextRefSingleModeWave
            ? getTimer().futureFrameRound(static_cast<float>(room.NextRefSingleModeWave->time - room.elapsedSeconds()))
            : 0;
}

// ---- the end

bool LogicMatchBrain_SingleMode_AI::isWaveLeft() const {
    // Buildings don't count, so the two towers can't hold up the end.
    return std::ranges::any_of(getField().getActorList(getTeamType()), [](const LogicActor* actor) {
        return (actor->isCharacter() || actor->isHero()) && actor->getHp() > IntFloat::zero;
    });
}

// The last wave is out. A second after its units are gone the stage is won, if that wins it.
void LogicMatchBrain_SingleMode_AI::watchTheEnd() {
    if (_end_game_frame == 0) {
        if (!isWaveLeft()) _end_game_frame = getTimer().futureFrame(1.0f);
    } else if (getFrame() >= _end_game_frame) {
        // Units may have appeared during that second. Then the wait starts over, so the field has
        // to be empty at both looks. Under another end type nothing is sent from here.
        if (isWaveLeft())
            _end_game_frame = 0;
        else if (_match_room_singlemode->battle_end_type() == BattleEndType::clear_all_wave)
            ForceSurrendEvent();
    }
}

void LogicMatchBrain_SingleMode_AI::ForceSurrendEvent() {
    getPlayEventMaker().sendSurrender();
    _end_game_frame = -1;
}

void LogicMatchBrain_SingleMode_AI::OnBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker) {
    LogicMatchBrain::OnBuildingDestroyed(building, attacker);
    // The target is recognised by its ref id, the same one with which the room places it. Its loss
    // makes this side give up.
    if (_match_room_singlemode->battle_end_type() == BattleEndType::oppence_time_attack &&
        building.getRefId() == _match_room_singlemode->ref_single_mode().battle_end_param)
        ForceSurrendEvent();
}

// ---- placing actors

void LogicMatchBrain_SingleMode_AI::SpawnWaveUnit(int ref_id, int count, Vector2 position) {
    if (!FindBattleCardItem(ref_id)) return;
    for (int i = 0; i < count; ++i) {
        // Each unit gets an offset of its own, which is why they are spawned one by one. The two
        // locals fix the order of the draws; within an argument list it would be unspecified, and
        // the same seed could give other positions.
        const int x = Util::IntRandom(-5, 5), y = Util::IntRandom(-5, 5);
        SingleMode_SpawnCard(ref_id, 1, position + Vector2::fromInts(x, y));
    }
}

void LogicMatchBrain_SingleMode_AI::SingleMode_SpawnCard(int ref_id, int count, Vector2 field_pos) {
    const Shared<LogicMatchCard> card = getCardDeck().FindCard(ref_id);
    if (!card) return;
    const RefActor& row = *card->getRefActor();
    IntVector2 cell = getDominationData().MakeCellPos(field_pos);
    // May move both cell and field_pos to a free place nearby. If there is none, the spawn is
    // dropped.
    if (!SnapToSafeDomination(row.dominationType(), row.is_air_unit, cell, field_pos)) return;
    for (int i = 0; i < count; ++i) getPlayEventMaker().spawnActor(card, field_pos, cell, 0);
}

bool LogicMatchBrain_SingleMode_AI::CanSpawn(Const::DominationType domination_type, int x, int y,
                                             bool is_air_unit) const {
    const LogicDominationData& grid = getDominationData();
    // A domination type other than 0 is checked as a building, with 0 as a unit that needs just
    // its own cell. A cell outside the grid gives null and counts as not free.
    if (domination_type != 0) return grid.CanDominateBuilding(getTeamType(), {x, y}, domination_type);
    const Ptr<const LogicDominationCell> cell = grid.GetCell(x, y);
    return cell && cell->CanSpawnCharacter(is_air_unit);
}

bool LogicMatchBrain_SingleMode_AI::SnapToSafeDomination(Const::DominationType domination_type, bool is_air_unit,
                                                         IntVector2& cell_pos, Vector2& field_pos) const {
    constexpr int snap_to_safe_size = 10;
    const LogicDominationData& grid = getDominationData();
    // A building is aligned to the grid at once, even where no search follows. A unit keeps its
    // exact position if its cell is free and moves to a cell position only after a search. When
    // the result is false, a building's field_pos has already changed.
    if (domination_type != 0) field_pos = grid.MakeCellPosSnap(domination_type, cell_pos);
    if (CanSpawn(domination_type, cell_pos.x, cell_pos.y, is_air_unit)) return true;
    if (!findNearestCell(cell_pos, snap_to_safe_size, CellOrder::highest_first,
                         [&](int x, int y) { return CanSpawn(domination_type, x, y, is_air_unit); }))
        return false;
    field_pos = grid.MakeCellPosSnap(domination_type, cell_pos);
    return true;
}

// ---- for the progress bar

int LogicMatchBrain_SingleMode_AI::current_wait_wave_index() const {
    // Counts from 0. After the last row it equals TotalWave(), which is one past what
    // getIndexedWave() accepts.
    return _match_room_singlemode->wave_sequence - 1;
}

int LogicMatchBrain_SingleMode_AI::getSlotDeckCardId(int slot_index) const {
    return _match_room_singlemode->getAIDeckId(slot_index);
}

float LogicMatchBrain_SingleMode_AI::frame_time_ratio() const {
    const int frame = getFrame();
    const auto& times = wave_frame_times;
    if (frame <= times.front()) return 0;
    // The search begins at the second entry, so there is a previous one. The next time is later
    // than the frame and the previous one isn't, so the divisor can't be 0 even when two times are
    // equal.
    const auto next = std::find_if(times.begin() + 1, times.end(), [&](int time) { return time > frame; });
    if (next == times.end()) return 1;
    const auto previous = next - 1;
    const float fraction = static_cast<float>(frame - *previous) / static_cast<float>(*next - *previous);
    // With times 100, 300 and 500 a share is one half. Frame 400 is halfway through the second,
    // which gives 0.5 * (0.5 + 1) = 0.75.
    return ratio_per_wave() * (fraction + static_cast<float>(previous - times.begin()));
}

void LogicMatchBrain_SingleMode_AI::hashState(StateHash& hash) const {
    LogicMatchBrain::hashState(hash);
    hash.add(_next_wave_frame, _end_game_frame);
}

}  // namespace tarnhold

/*
 * Sets up a practice stage and keeps its clock. The stage row and the decks are read first, since
 * the brains take their cards, times and end conditions from here. During the match the opponent's
 * brain moves wave_sequence through the rows, and both brains time them by elapsedSeconds(). A
 * stage with a time limit ends when one of the brains is made to surrender.
 */
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_AI.h"
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_Player.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/modes/RefSingleMode.h"

namespace tarnhold {

namespace BattleEndType = GameConst::SingleMode::BattleEndType;

// ---- building the match

void LogicMatchRoom_SingleMode::init(Shared<LogicMatchRoomCreateInfo> create_info) {
    // Another kind of create info gives null and is refused. The pointer is used before
    // create_info is moved to the base init.
    const auto* stage = dynamic_cast<const LogicMatchRoomCreateInfo_SingleMode*>(create_info.get());
    if (!stage) throw ArgumentError("Unknown SingleMode Stage Exception");
    _ref_single_mode_info = RefDataManager::GetRefData<RefSingleMode>(
        RefSingleMode::MakeKey(stage->getSingleModeChapterID(), stage->getSingleModeStageID()));
    // Needs the stage row from above, because battle_end_type() reads it. It comes before the base
    // init and so converts with a timer of its own. A stage won by clearing the waves has no
    // limit.
    time_attack_last_frame = battle_end_type() == BattleEndType::clear_all_wave
                                 ? 0
                                 : LogicTimer().timeToFrameRound(ref_single_mode().battle_limit_time);
    LogicMatchRoom::init(std::move(create_info));
    _match_single_mode_frame = 0;
    readModeConfig();
}

// A 0 in any of these leaves the player's brain with its usual value.
void LogicMatchRoom_SingleMode::readModeConfig() {
    namespace Config = GameConst::SingleMode::Config;
    auto value = [](int key) { return RefSingleModeConfig::GetValue(key); };
    mode_cfg_deploy_time = static_cast<float>(value(Config::single_mode_deploy_time));
    mode_cfg_building_time = static_cast<float>(value(Config::single_mode_building_time));
    mode_cfg_hero_revive_time = static_cast<float>(value(Config::single_mode_hero_revive_time));
    // The setting is in percent: 5 becomes 0.05.
    mode_cfg_hero_refill_hp_ratio =
        IntFloat::fromInt(value(Config::single_mode_hero_hp_refill_rate)) * IntFloat::one_hundredth;
    mode_cfg_refill_mana_amount = IntFloat::fromInt(value(Config::single_mode_refill_mana_amount));
}

void LogicMatchRoom_SingleMode::createBrains() {
    // The decks must be there before the brains, whose init unlocks cards from them. With empty
    // decks the player would get no cards and the opponent's lookup by slot would throw.
    buildDeckSlot();
    LogicMatchRoom::createBrains();
}

void LogicMatchRoom_SingleMode::buildDeckSlot() {
    const Rows<RefSingleModeDeck>*user = nullptr, *ai = nullptr;
    // A side for which no deck is found keeps an empty one.
    RefSingleModeDeck::GetSingleStageDeck(chapter_id(), stage_id(), user, ai);
    if (user) user_decks = *user;
    if (ai) ai_decks = *ai;
}

std::unique_ptr<LogicMatchBrain> LogicMatchRoom_SingleMode::createBrain(const Shared<MatchStartMember>& member) {
    // The pointer is kept before init() runs, and it doesn't own the brain: the returned one does.
    auto made = [&]<class T>(Ptr<T>& kept) {
        auto brain = std::make_unique<T>();
        kept = brain.get();
        brain->init(*this, member);
        return std::unique_ptr<LogicMatchBrain>(std::move(brain));
    };
    // Team 0 is the player, any other team the opponent.
    return member->user_data->team_type == 0 ? made(_player_brain) : made(_ai_brain);
}

namespace {

Row<RefMatchCastlePos> castlePosition(const RefMatchMap& map, int castle_team) {
    return RefDataManager::GetRefData<RefMatchCastlePos>(RefMatchCastlePos::MakeKey(map.id, castle_team, 0));
}

}  // namespace

Vector2 LogicMatchRoom_SingleMode::getTownHallPosition(const LogicMatchBrain& brain) const {
    const auto row = castlePosition(*getRefMap(), brain.getTeamType());
    // Without a castle row for the team on this map, the common position is used.
    return row ? Vector2::fromInts(row->pos_x, row->pos_y) : LogicMatchRoom::getTownHallPosition(brain);
}

// Some stages are about a building that is no castle. The map places it under a team of its own.
void LogicMatchRoom_SingleMode::spawnStartupActors() {
    constexpr int guarded_team = 12, attacked_team = 13;
    LogicMatchRoom::spawnStartupActors();
    // A stage about the castle itself needs no further building.
    if (ref_single_mode().battle_end_param == Const::ActorID_TownHall) return;
    // The building goes to the side that surrenders when it falls: the player where it is to be
    // defended, the opponent where it is to be destroyed. The cell at the end is used if the map
    // has no row for that team.
    if (battle_end_type() == BattleEndType::defence_in_time) spawnObjective(*_player_brain, guarded_team, {18, 8});
    if (battle_end_type() == BattleEndType::oppence_time_attack) spawnObjective(*_ai_brain, attacked_team, {6, 36});
}

void LogicMatchRoom_SingleMode::spawnObjective(LogicMatchBrain& owner, int castle_team, IntVector2 otherwise) {
    const auto row = castlePosition(*getRefMap(), castle_team);
    const IntVector2 cell = row ? IntVector2(row->pos_x, row->pos_y) : otherwise;
    // The card is made on the spot, as the building needn't be among the owner's unlocked cards.
    owner.SpawnCard(makeShared<LogicMatchCard>(&owner.getCardDeck(), -1, ref_single_mode().battle_end_param),
                    Vector2::fromInts(cell.x, cell.y));
}

// ---- running it

void LogicMatchRoom_SingleMode::doStep() {
    LogicMatchRoom::doStep();
    ++_match_single_mode_frame;
    // The count is raised after the common step, so the brains see the time as it was before this
    // step. With a limit of 600 frames, 600 steps pass and the 601st ends the stage.
    if (has_time_attack_rull() && _match_single_mode_frame > time_attack_last_frame) endByTimeLimit();
}

// Time decides against the attacker: the player who hasn't destroyed the target, or the opponent
// who hasn't broken the defence.
void LogicMatchRoom_SingleMode::endByTimeLimit() {
    if (battle_end_type() == BattleEndType::oppence_time_attack) _player_brain->ForceSurrendEvent();
    if (battle_end_type() == BattleEndType::defence_in_time) _ai_brain->ForceSurrendEvent();
}

int LogicMatchRoom_SingleMode::elapsedSeconds() const {
    return toInt32(getTimer().frameToTime(_match_single_mode_frame));
}

void LogicMatchRoom_SingleMode::hashState(StateHash& hash) const {
    LogicMatchRoom::hashState(hash);
    hash.add(_match_single_mode_frame, wave_sequence);
}

// ---- the stage

int LogicMatchRoom_SingleMode::chapter_id() const {
    return getCreateInfo<LogicMatchRoomCreateInfo_SingleMode>()->getSingleModeChapterID();
}
int LogicMatchRoom_SingleMode::stage_id() const {
    return getCreateInfo<LogicMatchRoomCreateInfo_SingleMode>()->getSingleModeStageID();
}
int LogicMatchRoom_SingleMode::battle_end_type() const {
    return ref_single_mode().battle_end_type;
}
int LogicMatchRoom_SingleMode::getUserDeckId(int slot) const {
    // Slots count from 1, here and for the opponent. Slot 0 or one past the deck throws.
    return user_decks.at(slot - 1)->card_id;
}
int LogicMatchRoom_SingleMode::getAIDeckId(int slot) const {
    return ai_decks.at(slot - 1)->card_id;
}

IntVector2 LogicMatchRoom_SingleMode::getReservedIndexedPosition(int location_id) const {
    const auto row = RefMatchSpawnPos::GetSpawnPoition(getRefMap()->id, location_id);
    // Where the map has no such point, ids 0 to 2 have a default each and higher ones share the
    // last: 7 uses entry 2.
    return row ? IntVector2(row->pos_x, row->pos_y)
               : GameConst::SingleMode::ai_unit_spawn_default_pivots.at(std::min(location_id, 2));
}

}  // namespace tarnhold

/*
 * Runs one bot frame by frame: it reads the field, lets tactics choose, and steps the commands
 * that they make. init builds the parts and loads the graphs, startGame readies tactics and
 * commands, and doStep then does the work of each frame. With graphs, tactics pass from a queue
 * into four slots, each holding one tactic and one command, while a second list of reserved
 * tactics and commands runs beside them. Without graphs, a fixed order of priority fills slot 0
 * alone. Either way the commands are stepped last, so one chosen in a frame is first tried in that
 * same frame.
 */
#include "match/ai/module/LogicAIModule.h"

#include "core/base/Log.h"
#include "core/constants/GameConst.h"
#include "match/ai/commands/GrowthCommands.h"
#include "match/ai/commands/HeroCommands.h"
#include "match/ai/commands/SpawnCommands.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/status/LogicAIFieldStatus_Defense.h"
#include "match/ai/status/LogicAIFieldStatus_Offense.h"
#include "match/ai/tactics/HeroTactics.h"
#include "match/ai/tactics/LogicAITactic_UseSpell.h"
#include "match/ai/tactics/SimpleTactics.h"
#include "match/ai/tactics/army/LogicAITactic_Defense.h"
#include "match/ai/tactics/army/LogicAITactic_DeployGorilla.h"
#include "match/ai/tactics/army/LogicAITactic_EarlyRush.h"
#include "match/ai/tactics/army/LogicAITactic_NewDefense.h"
#include "match/ai/tactics/army/LogicAITactic_NewOffense.h"
#include "match/ai/tactics/army/LogicAITactic_Offense.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildCamp.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildMine.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildMine_ForLogic.h"
#include "match/ai/tactics/economy/LogicAITactic_UnlockUnit.h"
#include "match/ai/tactics/economy/LogicAITactic_UnlockUnit_ForLogic.h"
#include "match/ai/tactics/economy/LogicAITactic_UpgradeTownHall.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

// How long the first reserved tactic, or the first reserved command, may hold its place while
// nothing in its list makes progress.
constexpr float reserved_tactic_seconds = 15, reserved_command_seconds = 3;
constexpr int mana_to_spare = 100;  // above it, tactics that only half want to are asked too

// Starts a countdown that isn't running and takes a frame off it; whether it has run out.
bool countDown(int& frames, int start) {
    // With a start of 3, the calls give false, false, true, and the counter is back at -1, so the
    // next call begins a new countdown. A start of 1 or less runs out at once.
    if (frames == -1) frames = start;
    if (--frames > 0) return false;
    frames = -1;
    return true;
}

// Null for an empty slot as well as for a command of another type; callers treat the two alike.
Ptr<const LogicAICommand_Spawn_Unit_Multi> asSquad(LogicAIModule::Command command) {
    return dynamic_cast<const LogicAICommand_Spawn_Unit_Multi*>(command.get());
}

}  // namespace

LogicAIModule::LogicAIModule() = default;
LogicAIModule::~LogicAIModule() = default;

// ---- its life

void LogicAIModule::init(LogicMatchBrain& owner) {
    // Comes first because the module's getters go through the owner. The create and setup steps
    // are virtual, which works because create() calls init after construction, when overrides are
    // already in force.
    _owner = &owner;
    _battle_ai_config = getMatchStartMember()->ai_config;
    createFieldStatus();
    createAIManager();
    initBuildOrder();
    setupCommands();
    setupTactics();
    // Last, because each graph is given this module while loading and should find its status,
    // commands and tactics in place.
    _ai_manager->LoadAILogicData();
}

// An override has to set _ai_field_status, which gatherInformation and getAIFieldStatus
// dereference. The other two may stay null, since their getters return pointers.
void LogicAIModule::createFieldStatus() {
    _ai_field_status = makeShared<LogicAIFieldStatus>(*this);
    _ai_field_status_defense = makeShared<LogicAIFieldStatus_Defense>(*this);
    _ai_field_status_offense = makeShared<LogicAIFieldStatus_Offense>(*this);
}

// An override must leave a manager here: init loads the graphs through it and processAI asks it
// for local data.
void LogicAIModule::createAIManager() {
    _ai_manager = makeShared<LogicAIManager>(*this);
}

void LogicAIModule::initBuildOrder() {
    if (const auto bot = RefDataManager::GetRefData<RefBot>(getMatchStartMember()->bot_id))
        _ref_bot_build_order = bot->getSortedBuildOrder();
    // Turns the times into frame numbers once, in the module's own copy of the steps.
    for (RefBotBuildOrder& step : _ref_bot_build_order) step.frame_time = getTimer().futureFrameRound(step.time);
    // -1 stands for no step, both for a bot without a build order and after the last step.
    _current_build_order = _ref_bot_build_order.empty() ? -1 : 0;
}

void LogicAIModule::setupCommands() {
    addCommand<LogicAICommand_Build_Mine, LogicAICommand_Build_Camp, LogicAICommand_Build_Tower,
               LogicAICommand_Unlock_Unit, LogicAICommand_Upgrade_TownHall, LogicAICommand_Spawn_Unit,
               LogicAICommand_Spawn_Unit_Multi, LogicAICommand_Return, LogicAICommand_Hero_ActiveSkill,
               LogicAICommand_CancelReturn, LogicAICommand_Use_Spell, LogicAICommand_Use_Emoticon,
               LogicAICommand_DragAndSpawn_Unit>();
}

// An override that drops a type must also do without the code that asks for it: queueHeroSkill
// needs the hero's skill, and DecideCommand needs the types in its lists.
void LogicAIModule::setupTactics() {
    addTactic<LogicAITactic_Defense, LogicAITactic_Offense, LogicAITactic_BuildMine, LogicAITactic_BuildCamp,
              LogicAITactic_UnlockUnit, LogicAITactic_UpgradeTownHall, LogicAITactic_Return,
              LogicAITactic_HeroActiveSkill, LogicAITactic_HeroSpawn, LogicAITactic_Scout, LogicAITactic_EarlyRush,
              LogicAITactic_Delay, LogicAITactic_CancelReturn, LogicAITactic_UseSpell, LogicAITactic_BuildMine_ForLogic,
              LogicAITactic_UnlockUnit_ForLogic, LogicAITactic_UseEmoticon, LogicAITactic_NewOffense,
              LogicAITactic_NewDefense, LogicAITactic_DeployGorilla, LogicAITactic_DeployHero>();
}

void LogicAIModule::startGame() {
    _ai_state = LogicAIConst::AIState::FirstBuild;
    // Done here and not in init, because the brain has its deck and event maker only by now.
    for (const auto& [type, tactic] : _tactic_map) tactic->init(*this);
    for (const auto& [type, command] : _command_map) command->init(*this);
}

// A fault of the bot must not cut the frame short: its replay would compute the whole of it.
void LogicAIModule::doStep() {
    // An error ends the bot's work for this frame only; the steps after it are left out, and the
    // next frame starts again from the top.
    guarded("battle AI", [&] { processAI(); });
}

void LogicAIModule::processAI() {
    gatherInformation();
    // Graphs from the package are followed only in training, unless the server sent a
    // configuration too; otherwise such a bot plays by the fixed order, though isTuned is true for
    // it.
    const bool trains = getMatchType() == GameConst::MatchType::training && _ai_manager->getLocalData();
    if (_battle_ai_config || trains)
        followGraphs();
    else
        DecideCommand();
    ProcessAICommand();
    ProcessReserveAICommand();
}

void LogicAIModule::gatherInformation() {
    _ai_field_status->doStep();
}

// ---- with graphs

void LogicAIModule::followGraphs() {
    // The first thing that a graph hands over ends the build order for good: nothing after init
    // sets the index back from -1.
    if (!_ai_queue.empty() || IsAITacticRunning() || !_reserve_tactics.empty() || !_ai_delay_tactics.empty()) {
        _current_build_order = -1;
        processDecide_AIData();
    }
    ProcessAIReserveTactic();
    queueHeroSkill();
}

void LogicAIModule::processDecide_AIData() {
    // At most one reserved tactic joins the queue in a frame. The comparison is strict, so one set
    // for frame 100 joins at frame 101 or later.
    const auto due =
        std::ranges::find_if(_reserve_tactics, [&](const auto& r) { return r.process_frame < getFrame(); });
    if (due != _reserve_tactics.end()) {
        // Set only now, since the tactic may have served another graph between being reserved and
        // falling due.
        due->tactic->setLogicOwner(due->owner);
        _ai_queue.push_back(due->tactic);
        _reserve_tactics.erase(due);
    }
    // The waits are asked in order up to the first that is over, and only that one is removed in
    // this frame.
    const auto over = std::ranges::find_if(_ai_delay_tactics, [](const Tactic& t) { return t->analyzeCustom(); });
    if (over != _ai_delay_tactics.end()) _ai_delay_tactics.erase(over);

    // With a command in each of the four slots, none is looked at and the queue waits.
    if ((_ai_queue.empty() && !IsAITacticRunning()) || IsFull_AICommand()) return;
    // A slot whose tactic finds nothing to do ends the round, and the slots behind it wait for the
    // next frame.
    for (int slot = 0; slot < slot_count; ++slot)
        if (!runTacticSlot(slot)) return;
}

// False when the slot's tactic finds nothing to do; that also ends the slot's command.
bool LogicAIModule::runTacticSlot(int slot) {
    Tactic& tactic = _cur_arr_ai_tactic[slot];
    Command& command = _cur_arr_ai_command[slot];
    // A tactic keeps its slot over several frames until it is carried out or finds nothing to do,
    // so the queue moves up only when a slot is free.
    if (!tactic && !_ai_queue.empty()) {
        tactic = std::move(_ai_queue.front());
        _ai_queue.pop_front();
    }
    if (tactic && !tactic->analyzeCustom()) {
        // The slot is emptied before completeProcess runs, so during that call the tactic no
        // longer counts as running.
        std::exchange(tactic, nullptr)->completeProcess();
        command = nullptr;
        return false;
    }
    Command made;
    // A tactic that isn't high yet stays in its slot and makes nothing in this frame.
    if (tactic && tactic->isHigh()) {
        const Tactic done = std::exchange(tactic, nullptr);
        done->completeProcess();
        // Without a graph as owner, the tactic was queued by queueHeroSkill; clearing its bit lets
        // it be queued again.
        if (!done->getLogicOwner()) _apply_mask &= ~done->getApplyMask();
        made = done->makeCommand();
    }
    // A squad that is still running keeps the slot, whatever was made. Any other command gives way
    // to the new one, even when that is null, so an old command doesn't outlast this step.
    const auto squad = asSquad(command);
    if (!squad || !squad->IsRunning()) command = made;
    return true;
}

// In their order: one that has to wait holds up those behind it.
void LogicAIModule::ProcessAIReserveTactic() {
    if (_ai_tatic_reserve.empty()) return;
    auto handled = _ai_tatic_reserve.begin();
    // Stops at the first tactic that has to wait or can't make its command yet. If A yields a
    // command, B is given up and C waits, handled points to C, and A and B are completed and
    // erased below.
    for (; handled != _ai_tatic_reserve.end() && (*handled)->analyzeCustom(); ++handled) {
        if (!(*handled)->analyzeReserver()) continue;  // given up
        const Command command = (*handled)->makeCommand();
        if (!command) break;
        _reserve_ai_command.push_back(command);
    }
    // Progress stops the countdown, so only frames in which the first tactic blocks the list are
    // counted. When the time is up, that one is given up and the next gets its turn with a full
    // countdown.
    if (handled != _ai_tatic_reserve.begin())
        _delete_reserve_frame = -1;
    else if (countDown(_delete_reserve_frame, getTimer().timeToFrame(reserved_tactic_seconds)))
        ++handled;
    std::for_each(_ai_tatic_reserve.begin(), handled, [](const Tactic& tactic) { tactic->completeProcess(); });
    _ai_tatic_reserve.erase(_ai_tatic_reserve.begin(), handled);
}

// No graph has to ask for it.
void LogicAIModule::queueHeroSkill() {
    constexpr std::uint32_t bit = DefaultAITacticType::ai_tactic_hero_active_skill;
    // The bit is set while the skill waits in the queue or a slot, and keeps it from being queued
    // twice.
    if (_apply_mask & bit) return;
    const Tactic& skill = getTactic(LogicAIConst::TacticType::hero_active_skill);
    skill->analyze();
    if (!skill->isHigh()) return;
    // Drops a graph that the standing tactic may have served before; having no owner is also how
    // runTacticSlot knows to clear the bit.
    skill->setLogicOwner(nullptr);
    skill->setApplyMask(bit);
    _ai_queue.push_back(skill);
    _apply_mask |= bit;
}

// Compares objects, not types: takeTactic asks whether the standing tactic itself is in use, and a
// fresh one of the same class doesn't count.
bool LogicAIModule::isPending(const Tactic& tactic) const {
    const auto holds = [&](const auto& list) { return std::ranges::find(list, tactic) != list.end(); };
    return holds(_ai_queue) || holds(_cur_arr_ai_tactic) || holds(_ai_tatic_reserve) || holds(_ai_delay_tactics);
}

bool LogicAIModule::IsAITacticRunning() const {
    return std::ranges::any_of(_cur_arr_ai_tactic, [](const Tactic& tactic) { return tactic != nullptr; });
}

// Counts commands where IsAITacticRunning counts tactics. A slot can have one without the other: a
// tactic that isn't high yet, or a command whose tactic is done.
bool LogicAIModule::IsFull_AICommand() const {
    return std::ranges::all_of(_cur_arr_ai_command, [](Command command) { return static_cast<bool>(command); });
}

// ---- without graphs

void LogicAIModule::DecideCommand() {
    using namespace LogicAIConst::TacticType;
    using LogicAIConst::Desirity::high, LogicAIConst::Desirity::low;
    // The first tactic in the list that yields a command wins. One with the right desirity but no
    // command lets the next try.
    const auto firstOf = [&](int desirity, std::initializer_list<int> tactics) -> Command {
        for (const int tactic : tactics)
            if (const Command made = tactic == build_mine ? mineCommand(desirity) : commandOf(tactic, desirity))
                return made;
        return nullptr;
    };

    // Has to come before any choice, as commandOf and mineCommand only read the desirity that is
    // found here.
    analyzeTactic();
    Command& command = _cur_arr_ai_command[0];
    // Urgent defence replaces whatever the slot holds, except a squad. The other tactics get a
    // turn only when the slot is empty, so a command that is being retried holds them off.
    if (!asSquad(command))
        if (const Command urgent = commandOf(defense, high)) command = urgent;
    if (!command)
        command = firstOf(high, {scout, hero_active_skill, hero_spawn, return_to_townhall, build_mine, unlock_unit,
                                 upgrade_town_hall, build_camp, offense});
    // With exactly 100 mana the half-hearted tactics are not asked yet; from 101 they are.
    if (!command && getMana().toInt() > mana_to_spare)
        command = firstOf(low, {defense, build_mine, upgrade_town_hall, offense});
}

void LogicAIModule::analyzeTactic() {
    for (const auto& [type, tactic] : _tactic_map) tactic->analyze();
}

LogicAIModule::Command LogicAIModule::commandOf(int tactic_type, int desirity) {
    LogicAITactic& tactic = *getTactic(tactic_type);
    // An exact match: a tactic that is high but made no command isn't asked a second time in the
    // low round.
    return tactic.getDesirity() == desirity ? tactic.makeCommand() : nullptr;
}

// A mine, or the camp that brings one within reach.
LogicAIModule::Command LogicAIModule::mineCommand(int desirity) {
    LogicAITactic_BuildMine& mine = getTacticBuildMine();
    if (mine.getDesirity() != desirity) return nullptr;
    if (mine.hasValidMinePosition()) return mine.makeCommand();
    if (!mine.needCamp()) return nullptr;
    auto& camp = getTactic<LogicAITactic_BuildCamp>();
    // The camp's target has to be set before its command is made, so that it aims at the place of
    // the mine.
    camp.setTargetPosition(mine.getTargetMinePosition());
    const Command command = camp.makeCommand();
    // Puts the mine off for a second once a camp is under way, or when the wish is only low. A
    // high wish without a camp command sets no delay and is tried again in the next frame.
    if (command || mine.isLow()) mine.setCoolDownFrame(getTimer().futureFrameRound(1.0f));
    return command;
}

// ---- commands

void LogicAIModule::ProcessAICommand() {
    // A command leaves its slot when it succeeds, or when it fails and isn't worth retrying;
    // otherwise it stays for the next frame.
    for (Command& command : _cur_arr_ai_command)
        if (command && (command->doStep() || !command->isWorthRetrying())) command = nullptr;
}

// A success also drops the oldest command, whichever that is.
void LogicAIModule::ProcessReserveAICommand() {
    if (_reserve_ai_command.empty()) return;
    bool any_done = false;
    // Each command gets a try, whatever became of those before it. Finished ones are only set to
    // null here, because erasing them would upset the loop.
    for (Command& command : _reserve_ai_command) {
        if (!command->doStep()) continue;
        command = nullptr;
        any_done = true;
        _delete_reserve_command_frame = -1;
    }
    // With A and B waiting, a success of B clears B in the loop and A here. Without any success
    // the countdown runs, and after three seconds A is given up.
    if (any_done || countDown(_delete_reserve_command_frame, getTimer().timeToFrame(reserved_command_seconds)))
        _reserve_ai_command.front() = nullptr;
    std::erase(_reserve_ai_command, Command());
}

// ---- what tactics ask

LogicAITactic_BuildMine& LogicAIModule::getTacticBuildMine() const {
    return getTactic<LogicAITactic_BuildMine>();
}

bool LogicAIModule::isTuned() const {
    return _battle_ai_config || _ai_manager->getLocalData();
}

// Null when the other team has no brain, so callers have to check.
Ptr<LogicMatchBrain> LogicAIModule::getUserBrain() const {
    const auto& brains = getMatchRoom().getBrains(getOpponentTeamType());
    return brains.empty() ? nullptr : brains.front();
}

Ptr<const RefBotBuildOrder> LogicAIModule::getCurrentBuildOrder() const {
    // The pointer stays good, because the steps are stored in init and not moved afterwards.
    return _current_build_order == -1 ? nullptr : &_ref_bot_build_order[_current_build_order];
}

void LogicAIModule::moveToNextBuildOrder() {
    // With three steps the index goes 0, 1, 2 and then -1, where it stays.
    if (_current_build_order != -1 && ++_current_build_order == std::ssize(_ref_bot_build_order))
        _current_build_order = -1;
}

Ptr<LogicAIFieldStatus_Cell> LogicAIModule::TopDangerField(const std::vector<LogicAIFieldStatus_Cell*>& cells) {
    LogicAIFieldStatus_Cell* top = ai::greatest(cells, &LogicAIFieldStatus_Cell::getDangerScore);
    // A score of 0 is no danger, so the result can be null even when there are cells.
    return top && top->getDangerScore() > 0 ? top : nullptr;
}

Ptr<LogicAIFieldStatus_Cell> LogicAIModule::getTopDangerousCell() const {
    // Each cell is analysed before the comparison, which only reads the scores.
    for (LogicAIFieldStatus_Cell* cell : _ai_field_status->getEnemyUnitCellList()) cell->analyze();
    return TopDangerField(_ai_field_status->getEnemyUnitCellList());
}

int LogicAIModule::calcPower_From_Build() const {
    int power = 0;
    // Skips empty slots and cards that cost 0, which would divide by zero. With 10 mana and costs
    // of 4 and 3, the whole units come to 8 and 9, and the result is 9.
    for (const auto& card : getCardDeck().getCards())
        if (const int cost = card ? card->getTrainingCost() : 0)
            power = std::max(power, getMana().toInt() / cost * cost);
    return power;
}

}  // namespace tarnhold

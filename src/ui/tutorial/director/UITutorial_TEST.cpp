/*
 * Plays a script of main steps and sub-steps in coroutines. Show picks the starting point from the
 * saved progress, applyStep shows one sub-step with its delays and calls, and a tap, a finished
 * wait or the step itself leads through NextSubStep and advance to the next one. Two indexes say
 * where the script stands, and _waiting holds back taps and progress. Routines started through run
 * belong to the director and are stopped together, so a change of step stops first and starts
 * afterwards.
 */
#include "ui/tutorial/director/UITutorial_TEST.h"

#include <map>

#include "engine/input/Input.h"
#include "engine/picture/Screen.h"
#include "net/config/ServerConfig.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UITutorialHandler.h"
#include "ui/tutorial/director/ProductionManager.h"
#include "ui/tutorial/director/TutorialMessage.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_QuestItem.h"
#include "ui/tutorial/lessons/StepActions.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

namespace {

constexpr int step_open_cards = 10;  // of the first chest: the way to the upgrade

// Hit-tests the centre of the control. A hit on a child counts, as does one on another node if the
// same node answers for both; no hit, or an inactive control, means false.
bool canBeTapped(Ref<Node> control) {
    if (!control || !control->activeInScene()) return false;
    if (UIScreenLock::isShown()) return true;  // soon
    const Float2 center = control->worldRect().center();
    const std::vector<engine::Hit> found = engine::hits(engine::toScreen({center.x, center.y, 0}));
    Ref<Node> hit = found.empty() ? nullptr : found.front().node;
    if (hit && engine::answering(control) && engine::answering(hit) == engine::answering(control)) return true;
    while (hit && hit != control) hit = hit->parent();
    return static_cast<bool>(hit);
}

}  // namespace

void UITutorial_TEST::InitSingleton() {
    UISingletonBattle::InitSingleton();
    ClearEffect();
    ClearMessage();
    quest_item->Disable();
    setShown(tr_skip_button, false);
    setShown(node(), false);
    checkScript();
}

// A misspelt call shows at once, and not when a new player has come that far.
void UITutorial_TEST::checkScript() const {
    for (const TutorialMainStep& main_step : array_tutorial_main_step)
        for (const TutorialSubStep& step : main_step.sub_step) readStepCalls(step.OnStepStart + ";" + step.OnStepEnd);
}

// ---- starting

void UITutorial_TEST::Show() {
    using namespace GameConst::TutorialStepType;
    UIBase::Show();
    ++_showings;
    _saves.clear();
    // This also stops what an earlier showing left running, before anything is started below.
    SetStep(off, 0);
    quest_item->Disable();

    const auto& progress = userData().tutorial();
    if (!progress || progress->step_seq == End) return Hide();
    if (is_start_step()) return run(beginFirstBattle());
    if (userData().match_left()) return;  // its end goes on with the lessons
    if (isRemainCardUnpack()) return run(beginInLobby(0));
    // The cards are unpacked but the upgrade is still ahead, so the first chest is entered at its
    // sub-step 10 instead of 0.
    if (isRemainCardUpgradeStep() && isRemainTutorial(StartBattle02)) return run(beginInLobby(step_open_cards));
    if (!isRemainTutorial(StartBattle02) && isRemainNickNameChange()) return StartNickNameChange();
    // Who hasn't played a ranked match yet is asked for a name first, and the offer follows that.
    if (isRemainTutorial(StartBattle02) || !isRemainShowPackageStep()) return;
    UIMenu::instance()->SetFreezeMenu(false);
    StartShowStarterPackage();
}

Routine UITutorial_TEST::beginFirstBattle() {
    _cur_main_step_index = first_battle;
    UIMenu::instance()->Hide();
    userData().ChangeHero(tutor_hero);
    co_await Until{UIBattle::isShown};
    setShown(tr_skip_button, ServerConfig::current && ServerConfig::current->skip_tutorial);
    run(applyStep());
}

Routine UITutorial_TEST::beginInLobby(int sub_step) {
    _cur_main_step_index = first_chest;
    _cur_sub_step_index = sub_step;
    co_await Until{UIMainBattle3::isShown};
    run(applyStep());
}

void UITutorial_TEST::AskAfterRankedMatch() {
    if (isRemainTutorial(GameConst::TutorialStepType::StartBattle02)) return;
    // One question at a time: the offer isn't made while the name is still open.
    if (isRemainNickNameChange())
        StartNickNameChange();
    else if (isRemainShowPackageStep())
        StartShowStarterPackage();
}

void UITutorial_TEST::restartAt(int main_step, int sub_step) {
    SetStep(main_step, sub_step);
    UpdateCurrentStep();
}

void UITutorial_TEST::SetStep(int main_step, int sub_step) {
    ClearTutorialUI();
    _cur_main_step_index = main_step;
    _cur_sub_step_index = sub_step;
    // ClearTutorialUI may have stopped the very routine that would have reset this. Left true, it
    // would make taps count for nothing and keep advance waiting.
    _waiting = false;
}

void UITutorial_TEST::UpdateCurrentStep() {
    ClearTutorialUI();
    run(applyStep());
}

// ---- one step

Ptr<TutorialSubStep> UITutorial_TEST::GetCurrentSubStep() {
    // Null stands for off, for a place past the end of a main step and for the end of the script;
    // advance relies on that to find its way.
    if (_cur_main_step_index < 0 || _cur_main_step_index >= std::ssize(array_tutorial_main_step)) return nullptr;
    auto& steps = array_tutorial_main_step[_cur_main_step_index].sub_step;
    return _cur_sub_step_index >= 0 && _cur_sub_step_index < std::ssize(steps) ? &steps[_cur_sub_step_index] : nullptr;
}

// The end's calls may apply further steps before they return, so it holds on to its own.
Routine UITutorial_TEST::applyStep() {
    const Ptr<TutorialSubStep> step = GetCurrentSubStep();
    if (!step) co_return;
    SearchTargetByTargetType(*step);
    if (step->start_delay > 0) co_await Seconds{step->start_delay};
    runStepCalls(*this, step->OnStepStart);
    showStep(*step);
    if (step->target_lock && step->tr_target && _cur_main_step_index > first_battle) run(stayWithTarget(*step));
    if (step->end_delay > 0) co_await Seconds{step->end_delay};
    // Reset before the end calls, because a wait that they begin may set it again. Forgetting the
    // last tapped node lets the same control be tapped for this step too.
    _waiting = false;
    _prev_target_obj = nullptr;
    runStepCalls(*this, step->OnStepEnd);
    if (step->next_subStep) NextSubStep();
}

void UITutorial_TEST::showStep(const TutorialSubStep& step) {
    if (step.target_lock) lockTarget(step);
    if (step.screen_lock) UITargetLock::instance()->ScreenLock();
    if (step.step_type == TutorialSubStep::StepType::Production) production_manager->SetUpEffect(step);
    if (step.step_type == TutorialSubStep::StepType::Message) message_manager->ShowMessageBox(step);
}

void UITutorial_TEST::lockTarget(const TutorialSubStep& step) {
    using Target = TutorialSubStep::TargeType;
    if (!step.tr_target) return;
    const Ref<UITargetLock> lock = UITargetLock::instance();
    // Where more is meant than the target's own rectangle. A counter is shown with its plate.
    const bool is_counter = step.target_type == Target::Population || step.target_type == Target::PlayerStatus_Mana;
    lock->SetTarget(is_counter ? step.tr_target->parent() : step.tr_target);
    static const std::map<Target, Float2> stretches{{Target::Slot_Hero, {1.5f, 1.5f}},
                                                    {Target::BattleStart_Button, {2, 1}},
                                                    {Target::TierUpgrade, {1.4f, 1.4f}},
                                                    {Target::My_TownHall, {2.4f, 1.9f}},
                                                    {Target::Opponent_TownHall, {2.4f, 1.9f}}};
    if (const auto stretch = stretches.find(step.target_type); stretch != stretches.end())
        lock->stretchOpening(stretch->second);
    if (step.target_type == Target::Slot_Camp || step.target_type == Target::Slot_Mine)
        lock->SetTargetSecond(step.tr_target);
}

// In the lobby another screen, even a match, may come over what the step points at. Until it goes, the player is free.
Routine UITutorial_TEST::stayWithTarget(const TutorialSubStep& step) {
    // The target counts as lost when it can't be tapped or when the search now yields another
    // node.
    constexpr float interval = 0.5f;
    do co_await Seconds{interval};
    while (canBeTapped(step.tr_target) && searchControl(step) == step.tr_target);
    // Cleared piece by piece: ClearTutorialUI would also stop the director's routines, this one
    // among them.
    ClearEffect();
    ClearMessage();
    TargetLockDisable();
    while (!canBeTapped(searchControl(step))) co_await Seconds{interval};
    // Starts the whole step again, its delay and start calls included, with a fresh search for the
    // target.
    UpdateCurrentStep();
}

void UITutorial_TEST::ShowProduction() {
    if (const auto step = GetCurrentSubStep()) production_manager->SetUpEffect(*step);
}

// ---- advancing

void UITutorial_TEST::OnClickTargetButton(Ref<Node> target_obj) {
    const Ptr<TutorialSubStep> step = GetCurrentSubStep();
    // The node that was tapped last is ignored until applyStep forgets it, so a double tap
    // advances once.
    if (_waiting || !step || !target_obj || target_obj == _prev_target_obj) return;
    _prev_target_obj = target_obj;
    if (target_obj != step->tr_target) return;
    if (step->target_type == TutorialSubStep::TargeType::Slot_Skill) {
        // The used skill slot has its handler switched off, and the stunned actors wake before the
        // script goes on.
        if (const auto reporter = target_obj->get<UITutorialHandler>()) reporter->t_enabled = false;
        RestoreSturnAllActors();
    }
    NextSubStep();
}

bool UITutorial_TEST::isCurrentTarget(Ref<Node> control) {
    const Ptr<TutorialSubStep> step = GetCurrentSubStep();
    return step && control && step->tr_target == control;
}

void UITutorial_TEST::NextSubStepByHeroMessage() {
    // Ends a hold early; otherwise advance would go on waiting.
    _waiting = false;
    NextSubStep();
}

void UITutorial_TEST::NextSubStep() {
    // Reported while the indexes still name the step being left.
    reportProgress();
    stopRoutines();
    run(advance());
}

Routine UITutorial_TEST::advance() {
    while (_waiting) co_await NextFrame{};
    if (!GetCurrentSubStep()) co_return;
    // Holds until applyStep has passed the new step's delays, so early taps don't count.
    _waiting = true;
    ++_cur_sub_step_index;
    // With 5 sub-steps, going on from index 4 gives 5, which is no step, so the next main step
    // begins at 0. If that is none either, the script is over and the screen is cleared.
    if (!GetCurrentSubStep()) {
        ++_cur_main_step_index;
        _cur_sub_step_index = 0;
    }
    if (!GetCurrentSubStep()) {
        setShown(tr_skip_button, false);
        ClearTutorialUI();
    }
    stopRoutines();
    run(applyStep());
}

Routine UITutorial_TEST::advanceWhen(Condition holds, float interval) {
    while (!holds()) co_await Seconds{interval};
    NextSubStep();
}

Routine UITutorial_TEST::holdUntil(Condition holds, float interval) {
    _waiting = true;
    while (!holds()) co_await Seconds{interval};
    // advance waits for this flag, so it has to fall before the call.
    _waiting = false;
    NextSubStep();
}

void UITutorial_TEST::run(Routine routine) {
    // A routine is silently dropped if the director isn't open.
    if (isOpen()) start(this, std::move(routine));
}

void UITutorial_TEST::stopRoutines() {
    // Reaches what the steps' calls have started through run as well, such as a renewed stun. What
    // must outlast a step needs another owner.
    engine::stopAll(this);
}

// ---- clearing

void UITutorial_TEST::ClearTutorialUI() {
    stopRoutines();
    ClearEffect();
    ClearMessage();
    TargetLockDisable();
}

void UITutorial_TEST::ClearEffect() {
    production_manager->ClearEffect();
}

void UITutorial_TEST::ClearMessage() {
    message_manager->ClearMessage();
    setShown(tr_messaeg_background, false);
}

void UITutorial_TEST::TargetLockDisable() {
    UITargetLock::instance()->Disable();
}

bool UITutorial_TEST::holdsScreen() {
    return UITargetLock::isShown();
}

}  // namespace tarnhold

/*
 * Gets through the tutorial by reacting to what is on the screen. followUntil() repeats
 * doAsShown() until its condition holds; each call looks for the most pressing sign and answers it
 * with a tap, a drag or a short wait. Touches go through the engine's input, with frames between
 * press and release, so the screens have time to take them in.
 */
#include "robot/Pupil.h"

#include "engine/input/Input.h"
#include "engine/picture/Screen.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/Kit.h"
#include "ui/startup/UIAgreement.h"
#include "ui/startup/UIStartup.h"
#include "ui/tutorial/director/ProductionManager.h"
#include "ui/tutorial/director/TutorialMessage.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold::robot {
namespace {

Ref<Node> shownFinger() {
    return UITutorial_TEST::instance()->production_manager->array_tr_effect.at(ProductionManager::finger);
}

void useMouse(Float2 pixel, engine::TouchPhase phase) {
    engine::input().touch(0, pixel, phase, true);
}

}  // namespace

void Pupil::arrive() {
    _robot.launch(Account::first_start);
    // The start-up may also end without asking for agreements; then there is nothing to tap and no
    // intro to skip.
    _robot.waitFor("the agreements", [] { return UIAgreement::isShown() || !UIStartup::isShown(); }, 60);
    if (!UIAgreement::isShown()) return;
    _robot.settle();
    _robot.tapText("AGREEMENT_ACCEPT");
    _robot.waitFor("the intro", [this] { return _robot.sees("INTRO_LINE_2"); });
    _robot.tapText("INTRO_SKIP");
    _robot.waitFor("the end of the start-up", [] { return !UIStartup::isShown(); });
}

void Pupil::followUntil(int main_step, int sub_step) {
    const Ref<UITutorial_TEST> director = UITutorial_TEST::instance();
    followUntil(formatText("step {0}/{1}", main_step, sub_step), [=] {
        // Pairs compare the main step first, so 3/0 counts as beyond 2/5.
        return std::pair(director->cur_main_step_index(), director->cur_sub_step_index()) >=
               std::pair(main_step, sub_step);
    });
    _robot.wait(0.6);
}

void Pupil::followUntil(const std::string& what, const std::function<bool()>& holds) {
    constexpr double patience = 150;  // seconds for one step
    const Ref<UITutorial_TEST> director = UITutorial_TEST::instance();
    int step = director->cur_sub_step_index();
    // The condition is asked before anything is done, so nothing is touched if it already holds.
    // The patience starts anew whenever the sub-step changes: a long tutorial may take far more
    // than 150 s, but no single sub-step may.
    for (double since = engine::now(); !holds(); doAsShown()) {
        if (std::exchange(step, director->cur_sub_step_index()) != director->cur_sub_step_index())
            since = engine::now();
        if (engine::now() - since > patience)
            _robot.fail(formatText("stuck at {0}/{1} before {2}", director->cur_main_step_index(), step, what));
    }
}

void Pupil::doAsShown() {
    // Found even while it is inactive, so the lookup doesn't depend on whether the tutor is
    // speaking.
    const auto tutor = UITutorial_TEST::instance()->node()->below<TutorialHeroMessage>(Inactive::count).at(0);
    // The order of these checks matters: the tutor's next button comes before the finger, and the
    // finger before the result and pack screens.
    if (const auto next = reachablePoint(tutor->uiNextButton->node())) return tapAt(*next);
    // With the lock up, the finger marks a spot to tap; without it, it shows a drag.
    if (shownFinger()->activeInScene())
        return UITargetLock::isShown() ? tapAt(engine::toScreen(shownFinger()->worldPosition())) : dragAsShown();
    if (UINewMatchOver::isShown())
        if (const auto confirm = reachablePoint(UINewMatchOver::instance()->btn_confirm->node()))
            return tapAt(*confirm);
    if (UINewOpenCardPack::isShown()) return tapAt(engine::toScreen({}));
    // An unlock that was too dear at first.
    if (UITargetLock::isShown() && !UITargetLock::instance()->IsLock() && !tutor->tr_message_root->active())
        return tapAt(engine::toScreen(UITargetLock::instance()->tr_center->worldPosition()));
    // Nothing asks for a touch. Outside a match the clock is also moved on by a second, so that
    // countdowns run out sooner.
    _robot.wait(0.3);
    if (!UITutorial_TEST::instance()->getMatchClient()) _robot.pass(TimeSpan::fromSeconds(1));
}

// The pupil watches the finger once: it begins lowest, in the hand.
void Pupil::dragAsShown() {
    constexpr int watched_frames = 45, moves = 6;
    Float2 from = engine::toScreen(shownFinger()->worldPosition()), to = from;
    // The finger's path is sampled for 45 frames, about 1.5 s: its lowest point becomes the start
    // and its highest the end. If it vanishes meanwhile, nothing is dragged.
    for (int frame = 0; frame < watched_frames; ++frame) {
        _robot.frame();
        if (!shownFinger()->activeInScene()) return;
        const Float2 seen = engine::toScreen(shownFinger()->worldPosition());
        if (seen.y < from.y) from = seen;
        if (seen.y > to.y) to = seen;
    }
    useMouse(from, engine::TouchPhase::began);
    _robot.wait(0.2);
    // Six moves, the first a sixth of the way and the last exactly at the end, where the finger is
    // then lifted.
    for (int move = 1; move <= moves; ++move) {
        useMouse(lerp(from, to, static_cast<float>(move) / moves), engine::TouchPhase::moved);
        _robot.frame();
    }
    useMouse(to, engine::TouchPhase::ended);
    _robot.wait(0.3);
}

void Pupil::tapAt(Float2 pixel) {
    useMouse(pixel, engine::TouchPhase::began);
    _robot.frame();
    useMouse(pixel, engine::TouchPhase::ended);
    _robot.wait(0.4);
}

}  // namespace tarnhold::robot

/*
 * Registers gallery entries for the tutorial's screens. Two kinds are made: lessons, where a pupil
 * plays the tutorial from its start up to a given sub-step, and popups opened directly by a call.
 */
#include "core/constants/GameConst.h"
#include "engine/widgets/Button.h"
#include "gallery/Gallery.h"
#include "robot/Pupil.h"
#include "ui/tutorial/director/UIRename.h"
#include "ui/tutorial/director/UITutorialPopup.h"

namespace tarnhold::gallery {

void addTutorial(Entries& entries) {
    // The inner function copies sub_step because it runs long after this call has returned.
    const auto lesson = [&](std::string name, int sub_step) {
        entries.addBeforeLobby(std::move(name), [sub_step](Robot& robot) {
            robot::Pupil pupil(robot);
            pupil.arrive();
            pupil.followUntil(0, sub_step);
        });
    };
    lesson("UITutorial_TEST", 2);
    lesson("UITutorial_TEST.drag", 7);
    lesson("UITargetLock", 22);
    lesson("UITargetLock.mana", 5);

    using namespace GameConst::TutorialStepType;
    entries.add("UITutorialPopup", [](Robot&) { UITutorialPopup::instance()->ShowTutorialPopup(PVETutorial); });
    entries.add("UITutorialPopup.runes", [](Robot& robot) {
        UITutorialPopup::instance()->ShowTutorialPopup(RuneTutorial);
        robot.settle();
        robot.tap(UITutorialPopup::instance()->uiPageButtons[1]);
        robot.wait(1);
    });
    entries.add("UIRename", [](Robot&) { UIRename::instance()->Show("Aldith", true, {}); });
    // The action is empty: only the account differs from the entries above, so the screen has to
    // come up without being opened here.
    entries.add("UIUnlockContents", [](Robot&) {}, Account::beginner);
}

}  // namespace tarnhold::gallery

/*
 * Registers the tutorial's components: the director with its effects and quest item, the message
 * views, and the popups with the unlock windows. Some of these classes share a source with
 * another; MessageBoxManager and TutorialHeroMessage, for example, are defined along with
 * TutorialMessage.
 */
#include "ui/Game.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/ProductionManager.h"
#include "ui/tutorial/director/TutorialMessage.h"
#include "ui/tutorial/director/UIRename.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITooltipText.h"
#include "ui/tutorial/director/UITutorialPopup.h"
#include "ui/tutorial/director/UITutorial_QuestItem.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"

namespace tarnhold {

void ui::registerTutorialTypes() {
    registerType<UITutorial_TEST, UITargetLock, ProductionManager, MessageBoxManager, UITutorial_QuestItem>();
    registerType<TutorialMessage, TutorialHeroMessage, UITutorialMessage, UICompleteText, UITutorial>();
    registerType<UITutorialPopup, UITooltipText, UIRename, UIUnlockContents, UIUnlockContent_Item>();
}

}  // namespace tarnhold

/*
 * Hands the component types of the shared widgets to registerType in two batches, including
 * AccountCanvasLayer and UISelectPopup_Item, which are named here beside AccountLayer and
 * UISelectPopup and have no include line of their own.
 */
#include "ui/Game.h"
#include "ui/framework/shared/AccountLayer.h"
#include "ui/framework/shared/UIBubbleMenu.h"
#include "ui/framework/shared/UIInputChat.h"
#include "ui/framework/shared/UIItem.h"
#include "ui/framework/shared/UINewNotiBanner.h"
#include "ui/framework/shared/UINotiBanner.h"
#include "ui/framework/shared/UISelectPopup.h"
#include "ui/framework/shared/UIShared.h"
#include "ui/framework/shared/UITutorialHandler.h"

namespace tarnhold {

void ui::registerSharedTypes() {
    registerType<AccountLayer, AccountCanvasLayer, UIItem, UITutorialHandler, UINewNotiBanner, UINotiBanner>();
    registerType<UIBubbleMenu, UIInputChat, UISelectPopup, UISelectPopup_Item, UIShared>();
}

}  // namespace tarnhold

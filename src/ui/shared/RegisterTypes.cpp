/*
 * Hands the components of the shared screens, banners and reward tiles to registerType, in two
 * calls; a new component of this kind needs its name in one of these lists.
 */
#include "ui/Game.h"
#include "ui/shared/AccountLayer.h"
#include "ui/shared/UIBubbleMenu.h"
#include "ui/shared/UIInputChat.h"
#include "ui/shared/UIItem.h"
#include "ui/shared/UINewNotiBanner.h"
#include "ui/shared/UINotiBanner.h"
#include "ui/shared/UISelectPopup.h"
#include "ui/shared/UIShared.h"
#include "ui/shared/UITutorialHandler.h"

namespace tarnhold {

void ui::registerSharedTypes() {
    registerType<AccountLayer, AccountCanvasLayer, UIItem, UITutorialHandler, UINewNotiBanner, UINotiBanner>();
    registerType<UIBubbleMenu, UIInputChat, UISelectPopup, UISelectPopup_Item, UIShared>();
}

}  // namespace tarnhold

#include "ui/Game.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/attendance/UIEventAttendanceReward_Item.h"
#include "ui/events/attendance/UIEventReward.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/attendance/UIEventReward_Item.h"
#include "ui/events/panel/UIAccPaymentReward.h"
#include "ui/events/panel/UIBurningEventTooltip.h"
#include "ui/events/panel/UICBT_Noti.h"
#include "ui/events/panel/UIEventPackageReward.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/panel/UIEventPanel_Item.h"
#include "ui/events/panel/UIEventShop.h"
#include "ui/events/panel/UIEventTooltipTouch.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/events/pass/UIBattlePassItemOwner.h"
#include "ui/events/pass/UIBattlePassItemReward.h"
#include "ui/events/pass/UIBattlePassPageReward.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "ui/events/tokens/UIEventPlate_Item.h"
#include "ui/events/tokens/UIEventPlate_Reward_Item.h"

namespace tarnhold {

void ui::registerEventsTypes() {
    using engine::registerType;
    registerType<UIEventAttendanceReward, UIEventAttendanceReward_Week_Btn, UIEventAttendanceReward_Week_Tab,
                 UIEventAttendanceReward_Item, UIEventAttendanceReward_Item_Day, UIEventAttendanceReward_Item_Week,
                 UIEventAttendanceReward_Item_Week_Last, UIEventReward, UIEventReward2, UIEventReward_Item>();
    registerType<UIAccPaymentReward, UIAccPaymentReward_Item, UIAccPaymentReward_MilestoneItem, UIBurningEventTooltip,
                 UIBurningTipDesc, UICBT_Noti, UIEventPackageReward, UIEventPanel, UIEventPanel_Item, UIEventShop,
                 UIEventShopItem, UIEventTooltipTouch>();
    registerType<UIBattlePass2, UIBattlePassBuy, UIBattlePassBuy_Item, UIBattlePassItemOwner,
                 UIBattlePassItemOwnerBonus, UIBattlePassItemReward, UIBattlePassItemRewardBonus,
                 UIBattlePassPageReward, UIBattlePassRewardToolTip, UISC_BattlePass>();
    registerType<UIEventPlate, UIEventPlate_Item, UIEventPlate_Reward_Item, UIEventPlate_Reward_Row>();
}

}  // namespace tarnhold

/*
 * Registers the gallery entries for the battle pass, attendance, event shop and prize board
 * screens. addEvents either passes a ready step, such as openPass or chooseBoardPrize, or wraps
 * one in a lambda that does more before or after it. Screens that need no steps are added by type
 * alone.
 */
#include "gallery/Gallery.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/store/RefDataManager.h"
#include "robot/WatchRewards.h"
#include "ui/events/attendance/UIEventReward.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/panel/UIAccPaymentReward.h"
#include "ui/events/panel/UICBT_Noti.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/panel/UIEventShop.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "ui/events/tokens/UIEventPlate_Item.h"
#include "ui/events/tokens/UIEventPlate_Reward_Item.h"
#include "ui/framework/Kit.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIMainBattle3.h"

namespace tarnhold::gallery {

namespace {

void openPass(Robot& robot) {
    robot.tap(UIMainBattle3::instance()->shortcut_battlepass);
}

// Makes a step for one attendance board. Only the id is copied into it; the row of reference data
// is looked up when the step runs, not while entries are being added.
auto attendanceBoard(int id) {
    return [id](Robot&) { UIEventReward2::showBoard(RefDataManager::GetRefData<RefEventPanelAttendance>(id)); };
}

// Stops with the first prize tapped but not yet confirmed, which is why it serves both as an entry
// and as the start of a longer one.
void chooseBoardPrize(Robot& robot) {
    const auto board = UIEventPlate::instance();
    board->Show();
    robot.tap(board->btn_choose);
    // Inactive entries are skipped, so index 0 is the first prize that is active.
    robot.tap(board->tr_content_pick_root->below<UIEventPlate_Reward_Item>(Inactive::skip).at(0));
}

}  // namespace

void addEvents(Entries& entries) {
    entries.add("UIBattlePass2", openPass);
    // The points come first, so the pass already has them when it opens.
    entries.add("UIBattlePass2.complete", [](Robot& robot) {
        robot.give(GameConst::RewardType::battle_pass_point, 4000);
        openPass(robot);
    });
    entries.add<UIBattlePassBuy>();
    entries.add("UIBurningEventTooltip",
                [](Robot&) { UIMainBattle3::instance()->battle_buttons->OnRankedBurningPointerDown(); });

    entries.add<UIEventPanel>();
    entries.add("UIEventReward2", attendanceBoard(GameConst::Attendance::ID::newbie));
    entries.add("UIEventAttendanceReward", attendanceBoard(GameConst::Attendance::ID::connect));
    entries.add<UIEventReward>();
    entries.add("UIAccPaymentReward", [](Robot&) { UIAccPaymentReward::instance()->Show(1); });
    entries.add("UIEventShop",
                [](Robot&) { UIEventShop::instance()->Show(RefDataManager::GetRefData<RefEventCoin>(21)); });
    entries.add<UICBT_Noti>();

    entries.add("UIEventPlate.prizes", chooseBoardPrize);
    // Goes on from the chosen prize: hide it, confirm, then tap the seventh item, index 6. The
    // rewards are watched last, since that tap is what leads to them.
    entries.add("UIEventPlate", [](Robot& robot) {
        chooseBoardPrize(robot);
        robot.tapText("BOARD_HIDE_IT");
        robot.confirm();
        robot.tap(UIEventPlate::instance()->arr_item[6]->icon_front);
        watchRewards(robot);
    });
}

}  // namespace tarnhold::gallery

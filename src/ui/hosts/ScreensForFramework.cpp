/*
 * Lets the common UI framework reach particular screens, such as the shop, the support center, the
 * tutorial and the side menu, through UIHost instead of including them. Questions are answered
 * from the present state of those screens, and orders are passed straight on. Nothing is stored
 * here, so an answer holds only for the moment at which it is given.
 */
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/events/panel/UIEventPackageReward.h"
#include "ui/framework/UIHost.h"
#include "ui/hosts/Hosts.h"
#include "ui/lobby/main/EnterLobbyProcessor.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/lobby/settings/UIServiceCenter.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"
#include "ui/shop/store/PartialBuyItem_Calc.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {
namespace {

class ScreensForFramework : public UIHost {
    bool is_start_step() override { return UITutorial_TEST::instance()->is_start_step(); }
    bool getShowOption_Index(int index) override { return UIRecord_Option::instance()->getShowOption_Index(index); }
    bool isBackKeyForbidden() override {
        return UINetworkLoading::isShown() || UINetworkLoading2::isShown() ||
               UITutorial_TEST::instance()->holdsScreen();
    }
    // The result tells the caller whether there was an open menu to deal with. A missing or closed
    // menu gives false and is left untouched; the check has to come before OnBtnSelect, which is
    // the handler of a button press.
    bool closeSideMenu() override {
        const Ref<UISC_Menu> menu = UIMainBattle3::instance()->shortcut_menu;
        if (!menu || !menu->is_open()) return false;
        menu->OnBtnSelect();
        return true;
    }

    void PrepareEnterJob(EnterReason reason) override { EnterLobbyProcessor::instance().PrepareEnterJob(reason); }
    void StartEnterProcess() override { EnterLobbyProcessor::instance().StartEnterProcess(); }

    // The account screen and the shop tab come before the part, so that the shop is the current
    // tab when it is told where to go. Every part other than gold leads to the ruby part.
    void openShop(ShopPart part) override {
        UIAccount::instance()->Show();
        UIMenu::instance()->OnBtnMenu(LobbyTab::shop);
        part == ShopPart::gold ? UINewCashShop::instance()->ShowGoldPart() : UINewCashShop::instance()->ShowRubyPart();
    }
    void showSupportCenter() override { UIServiceCenter::instance()->Show(); }
    int CalcPriceRuby_Buy_Gold(int gold) override { return PartialBuyItem_Calc::CalcPriceRuby_Buy_Gold(gold); }
    // The third argument is left empty: it is the place where ScreensForUserData passes its bought
    // callback. Only the last callback is used here.
    bool CheckPurchasePossible(int payment_type, int price, std::function<void()> other) override {
        return PartialBuyItemManager_Client::CheckPurchasePossible(payment_type, price, {}, std::move(other));
    }
    bool IsEventTime_AccPaymentReward() override { return UIEventPackageReward::IsEventTime_AccPaymentReward(); }
};

}  // namespace

void ui::answerFramework() {
    static ScreensForFramework screens;
    setUIHost(&screens);
}

}  // namespace tarnhold

#pragma once

#include <functional>

#include "core/base/Ptr.h"

namespace tarnhold {

// Why the lobby is entered.
enum class EnterReason : int { Non, Login, Endbattle };

// What the framework asks of the screens that stand on it. Whatever nobody answers does nothing.
class UIHost {
public:
    enum class ShopPart { gold, ruby };

    virtual ~UIHost() = default;

    // The tutorial is at its first step.
    virtual bool is_start_step() { return false; }
    // A display option of the player's record.
    virtual bool getShowOption_Index(int index) { return false; }
    // While the tutorial or the loading indicator holds the screen.
    virtual bool isBackKeyForbidden() { return false; }
    // Tells whether the lobby's side menu was open.
    virtual bool closeSideMenu() { return false; }

    virtual void PrepareEnterJob(EnterReason reason) {}
    virtual void StartEnterProcess() {}

    virtual void openShop(ShopPart part) {}
    virtual void showSupportCenter() {}
    virtual int CalcPriceRuby_Buy_Gold(int gold) { return 0; }
    // When the player can't pay, it shows its own box, whose No runs `other`.
    virtual bool CheckPurchasePossible(int payment_type, int price, std::function<void()> other) { return true; }
    virtual bool IsEventTime_AccPaymentReward() { return false; }
};

UIHost& uiHost();
// none: nobody answers
void setUIHost(Ptr<UIHost> host);

}  // namespace tarnhold

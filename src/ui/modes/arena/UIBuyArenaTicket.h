#pragma once

#include <functional>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefArenaFee;
class UIArenaMain_RewardItem;

// One way of paying for a run.
class UIBuyArenaTicket_PriceItem : public Component {
public:
    using Callback = std::function<void(Ref<UIBuyArenaTicket_PriceItem>)>;

    Ref<Text> txt_price;
    Ref<Image> img_base, img_currency;
    Ref<Node> select_effect;

    void Setup(const Row<RefArenaFee>& fee, Callback callback);
    void OnSelected() { select_effect->setActive(enable()); }
    void OnDeSelected() { select_effect->setActive(false); }
    void OnBtnClick();
    const Row<RefArenaFee>& refArenaFee() const { return _fee; }
    bool enable() const;
    // Tells why this is closed, if it is.
    bool warnsOfLock() const;

    FIELDS(UIBuyArenaTicket_PriceItem, txt_price, img_base, img_currency, select_effect)
    BUTTONS(UIBuyArenaTicket_PriceItem, OnBtnClick)

private:
    Row<RefArenaFee> _fee;
    Callback _callback;
};

class UIBuyArenaTicket_RewardItem : public Component {};

// The gate of the arena. A player whose run is under way goes straight to that.
class UIBuyArenaTicket : public UIWindow<UIBuyArenaTicket> {
public:
    Ref<Node> root_price, info_popup;
    Ref<UIBuyArenaTicket_PriceItem> priceItem_pay, priceItem_free;
    Ref<UIArenaMain_RewardItem> root_reward;  // that of ten victories
    Ref<Node> tr_lock;                        // over the button that enters
    Ref<Text> txt_lock;

    void InitSingleton() override;
    void InitUserData() override { _selected_price = nullptr; }
    void Show() override;
    void onFrame() override;
    static bool isNeedPayment(const RefArenaFee& fee);

    void OnClickPriceButton(Ref<UIBuyArenaTicket_PriceItem> item);
    void OnBtnEnterArena();
    void OnBtnShowInfoPopup();
    void OnBtnHideInfoPopup();
    void OnBtnBack() { info_popup->active() ? OnBtnHideInfoPopup() : OnBtnClose(); }
    void OnBtnClose();

    FIELDS(UIBuyArenaTicket, root_price, info_popup, priceItem_pay, priceItem_free, root_reward, tr_lock, txt_lock)
    BUTTONS(UIBuyArenaTicket, OnBtnEnterArena, OnBtnShowInfoPopup, OnBtnHideInfoPopup, OnBtnClose)
    CALLS(UIBuyArenaTicket, OnBtnBack)

private:
    void buildOptions();
    void showReward();

    PooledRows<UIBuyArenaTicket_PriceItem> _list_price_item;
    Ref<UIBuyArenaTicket_PriceItem> _selected_price;
    int _free_entries = 0;  // as they are shown
};

}  // namespace tarnhold

/*
 * Finishes purchases on the client and tracks the ones still being received. PostProcess waits a
 * second, then PostProcess_ merges the server's data, shows the result in the slot and lifts the
 * lock and the loading screen. The other methods share _dic_purchase_recv_slot_id, which maps a
 * product to its server slot and so marks it as in progress. StartClientPurchaseRecvSeq must come
 * first, since a step is sent only for a product in that map.
 */
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UIPackageList.h"
#include "ui/shop/store/UICashShop_Item.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

// It differs from the slot's own result for rubies, groups of season packages, common products and the pass.
void showLateResult(UICashShop_Item& slot, const RewardSet& rewards) {
    switch (slot.product_type) {
        case Product::Normal: {
            UINewCashShop::instance()->Setup();
            const auto popup = UIPopupRoot::SpawnOk(uiText("SHOP_CASHSHOP_COMPLETE_BUY_CASH"));
            start(UIMain::instance(), slot.ShowObtainEffect(popup, slot.shop_data));
            break;
        }
        case Product::SeasonPackage:
            slot.showResult(rewards, !UIPackageList::instance()->CheckGroupPackage(slot.shop_data->id));
            break;
        case Product::CommonShopPackage:
            break;
        case Product::BattlePass:
            UIPopupRoot::SpawnOk(uiText("BATTLEPASS_PREMIUM_TITLE"),
                                 [] { UIBattlePassBuy::instance()->BuyComplete(); });
            break;
        default:
            slot.showResult(rewards);
    }
}

}  // namespace

Routine UINewCashShop::PostProcess(Shared<SyncData> sync_data, Shared<ExchangeResult> reward_result,
                                   Ref<UICashShop_Item> slot_item) {
    // The parameters are taken by value, so they live in the coroutine through the wait and
    // PostProcess_ can borrow them.
    co_await Seconds{1};
    PostProcess_(sync_data, reward_result, slot_item);
}

void UINewCashShop::PostProcess_(const Shared<SyncData>& sync_data, const Shared<ExchangeResult>& reward_result,
                                 Ref<UICashShop_Item> slot_item) {
    // The user data is merged before the result, so whatever the result shows is drawn from the
    // new state.
    userData().SyncData(sync_data);
    // Without a slot only the result is skipped, and the lock and loading screen below are still
    // lifted. Without a reward result the slot gets an empty set.
    if (slot_item) showLateResult(*slot_item, reward_result ? reward_result->reward_data_set : nullptr);

    userData().card_summery()->Update();
    UIScreenLock::Hide();
    UINetworkLoading::instance()->Hide();
    UIMenu_Button_Shop::instance()->CheckPackageItemTag();
}

void UINewCashShop::StartClientPurchaseRecvSeq(const std::string& product_id, int slot_id) {
    // emplace fails for a product already in the map, so a repeated start keeps the first slot and
    // does not send step 1 again.
    if (_dic_purchase_recv_slot_id.emplace(product_id, slot_id).second) UpdateClientPurchaseRecvSeq(product_id, 1);
}

void UINewCashShop::UpdateClientPurchaseRecvSeq(const std::string& product_id, int seq) {
    if (IsPurchaseRecvProcessing(product_id))
        HttpClient::Shop_Purchase_Recv_SetSeq(GetPurchaseServerSlotID(product_id), seq, inBackground(this, {}));
}

void UINewCashShop::ReleaseClientPurchaseTransaction(const std::string& product_id, bool complete) {
    constexpr int given_up = -1;
    // The product id is copied, because the callback can run after the caller's string is gone.
    const auto forget = [this, product_id] { _dic_purchase_recv_slot_id.erase(product_id); };
    // A completed purchase is forgotten at once. A given-up one stays in the map until the
    // request's callback, so a new start for the same product is ignored until then.
    if (complete)
        forget();
    else if (IsPurchaseRecvProcessing(product_id))
        HttpClient::Shop_Purchase_Recv_SetSeq(GetPurchaseServerSlotID(product_id), given_up,
                                              inBackground(this, {.then = forget}));
}

int UINewCashShop::GetPurchaseServerSlotID(const std::string& product_id) const {
    const auto found = _dic_purchase_recv_slot_id.find(product_id);
    return found == _dic_purchase_recv_slot_id.end() ? -1 : found->second;
}

void UINewCashShop::SetDontTouch() {
    setShown(trTouchBlock, true);
    start(UIMain::instance(), [blocker = trTouchBlock]() -> Routine {
        co_await Seconds{2};
        setShown(blocker, false);
    });
}

}  // namespace tarnhold

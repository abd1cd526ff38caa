/*
 * Works out whether a cosmetic is sold now, in which of two ways, and at what price. SetupTime
 * turns tick offsets into two time windows, and SetBuyInfo then stores the promotion row and calls
 * RefreshProductType, which picks the sale. The price and text getters read that stored choice, so
 * SetupTime has to come before SetBuyInfo, and a window that opens later shows only after another
 * refresh.
 */
#include "userdata/skins/CosmeticOffer.h"

#include "core/constants/LobbyConst.h"
#include "core/constants/ShopConst.h"
#include "core/text/Format.h"
#include "core/util/Util.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/shop/RefShop.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {

void CosmeticOffer::SetupTime(const ClientPromotion* windows) {
    const ClientSkin closed;
    // Null falls back to a row whose ticks are all 0, so begin and end coincide and isOpen finds
    // no moment inside.
    const ClientPromotion& ticks = windows ? *windows : closed;
    _ingame = {Util::FutureFromNow(ticks.ingame_promotion_begin_tick),
               Util::FutureFromNow(ticks.ingame_promotion_end_tick)};
    _outgame = {Util::FutureFromNow(ticks.outgame_promotion_begin_tick),
                Util::FutureFromNow(ticks.outgame_promotion_end_tick)};
}

void CosmeticOffer::SetBuyInfo(Row<RefPromotion> promotion, int type) {
    _promotion = std::move(promotion);
    promotion_type = type;
    RefreshProductType();
}

void CosmeticOffer::RefreshProductType() {
    // Calls a virtual method, so the derived constructor must have set its row before it calls
    // SetBuyInfo.
    _discount = promotion_type == GameConst::Skin::PromotionType::common && isDiscountedThisSeason();
    _purchase = nullptr;
    // The outgame window is tested first and wins when both are open.
    if (_outgame.isOpen()) {
        _sale = Sale::outgame;
        _product_type = _discount ? _types.outgame_discount : _types.outgame;
        RefreshPurchaseInfo();
    } else if (_ingame.isOpen()) {
        _sale = Sale::ingame;
        _product_type = _discount ? _types.ingame_discount : _types.ingame;
    } else {
        _sale = Sale::none;
        _product_type = _types.unsold;
    }
}

void CosmeticOffer::RefreshPurchaseInfo() {
    if (_promotion)
        _purchase = RefPurchaseInfo::GetPurchaseInfo(_product_type, _promotion->outgame_product_id,
                                                     GameConst::Platform::google);
}

bool CosmeticOffer::is_free() const {
    return _sale == Sale::ingame && prices().ingame_payment_amount == 0;
}

int CosmeticOffer::payment_type() const {
    return _sale == Sale::ingame ? prices().ingame_payment_type : 0;
}

float CosmeticOffer::payment_amout() const {
    // No rate is applied to an outgame price, because a discount there has its own product type
    // and so its own purchase row.
    if (_sale == Sale::outgame) return _purchase ? _purchase->price : 0;
    if (_sale == Sale::none) return 0;
    return _discount ? discount_payment_amount() : static_cast<float>(prices().ingame_payment_amount);
}

std::string CosmeticOffer::str_payment_amout() const {
    if (_sale == Sale::none || !_promotion) return {};
    // The tables' prices are dollars.
    return _sale == Sale::outgame ? "$" + numberText(payment_amout(), "N2") : numberText(payment_amout(), "N0");
}

float CosmeticOffer::discount_payment_amount() const {
    // An ingame amount of 500 at a rate of 0.2 gives 0.8 * 500 = 400.
    return (1 - discount_rate()) * static_cast<float>(prices().ingame_payment_amount);
}

float CosmeticOffer::discount_rate() const {
    return prices().ingame_discount_rate;
}

std::string CosmeticOffer::str_discount_rate() const {
    return _promotion ? numberText(discount_rate() * 100, "0.###") : std::string();
}

std::string CosmeticOffer::discount_rate_tostring() const {
    return _promotion ? numberText(discount_rate(), "#%") : std::string();
}

TimeSpan CosmeticOffer::current_sale_type_begin_remain_time() const {
    return _sale == Sale::none ? TimeSpan() : timeUntil((inapp_payment() ? _outgame : _ingame).begin);
}

TimeSpan CosmeticOffer::current_sale_type_end_remain_time() const {
    return _sale == Sale::none ? TimeSpan() : timeUntil((inapp_payment() ? _outgame : _ingame).end);
}

const RefPromotion& CosmeticOffer::prices() const {
    // Static because the method returns a reference, which must outlive the call.
    static const RefSkinPromotion no_prices;
    if (_promotion) return *_promotion;
    return no_prices;
}

bool CosmeticOffer::Window::isOpen() const {
    const DateTime now = DateTime::utcNow();
    // The end is excluded: at exactly that moment the window is already closed.
    return begin <= now && now < end;
}

}  // namespace tarnhold

#pragma once

#include <optional>
#include <string>

#include "core/base/Ptr.h"
#include "core/time/DateTime.h"

namespace tarnhold {

struct ClientPromotion;
struct RefPromotion;
struct RefPurchaseInfo;

// How a skin or an emoticon is sold. The state is that of the last RefreshProductType: it doesn't follow the clock.
// Without a promotion row all prices and rates are 0.
class CosmeticOffer {
public:
    virtual ~CosmeticOffer() = default;

    void RefreshProductType();
    void RefreshPurchaseInfo();

    // GameConst::Purchase::ProductType, or below 0 when it isn't sold
    int product_type() const { return _product_type; }
    bool discount() const { return _discount; }
    // Whether it may be shown and used.
    bool activation() const { return _activation; }
    const Row<RefPromotion>& ref_promotion() const { return _promotion; }

    bool inapp_payment() const { return _sale == Sale::outgame; }
    bool is_free() const;
    virtual int payment_type() const;
    float payment_amout() const;
    std::string str_payment_amout() const;
    // What it would cost in a season of discount.
    float discount_payment_amount() const;
    float discount_rate() const;
    std::string str_discount_rate() const;
    std::string discount_rate_tostring() const;

    TimeSpan ingame_sale_begin_remain_time() const { return timeUntil(_ingame.begin); }
    TimeSpan ingame_sale_end_remain_time() const { return timeUntil(_ingame.end); }
    TimeSpan outgame_sale_begin_remain_time() const { return timeUntil(_outgame.begin); }
    TimeSpan outgame_sale_end_remain_time() const { return timeUntil(_outgame.end); }
    // 0 when it isn't sold
    TimeSpan current_sale_type_begin_remain_time() const;
    TimeSpan current_sale_type_end_remain_time() const;

    int promotion_type = 0;  // GameConst::Skin::PromotionType

protected:
    struct ProductTypes {
        int unsold, ingame, ingame_discount, outgame, outgame_discount;
    };
    explicit CosmeticOffer(const ProductTypes& types) : _types(types) {}

    // Without windows none is open.
    void SetupTime(const ClientPromotion* windows);
    void SetBuyInfo(Row<RefPromotion> promotion, int type);
    virtual bool isDiscountedThisSeason() const = 0;
    const RefPromotion& prices() const;
    const Row<RefPurchaseInfo>& purchase() const { return _purchase; }

    bool _activation = true;

private:
    enum class Sale { none, ingame, outgame };
    struct Window {
        DateTime begin, end;
        bool isOpen() const;
    };

    const ProductTypes _types;
    Row<RefPromotion> _promotion;
    Row<RefPurchaseInfo> _purchase;
    Window _ingame, _outgame;
    Sale _sale = Sale::none;
    int _product_type = -1;
    bool _discount = false;
};

}  // namespace tarnhold

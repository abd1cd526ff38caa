#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "refdata/store/RuntimeDataItem.h"

namespace tarnhold {

// What the game server offers for sale. It pushes these tables while the game runs.

// An item of the cash shop.
struct RefShop : RuntimeDataItem {
    int id = 0;
    int parent_id = 0;  // 0: an item of its own
    std::string name;
    int type = 0;
    int ref_id = 0;
    int amount = 0;
    int price_type = 0;  // GameConst::PaymentType
    float price = 0;
    std::string icon;
    std::string str_param1;
    std::string str_param2;
    float param1 = 0;
    float param2 = 0;
    FIELDS(RefShop, id, parent_id, name, type, ref_id, amount, price_type, price, icon, str_param1, str_param2, param1,
           param2)

    int GetKey() const override { return id; }

    static constexpr int shop_item_type_hero_card = 3;

    // The items that belong to this one.
    Rows<RefShop> sub_item_list() const;
    // the step digit of a crown package
    int crown_package_step() const { return id % 100 / 10; }

    static Row<RefShop> GetRefShopFromType(int type);
    static Row<RefShop> GetRefShopFromType_ID(int type, int id);
    static Row<RefShop> FindHeroRefShopData(int ref_hero_id);
    // Appends the offers of released heroes; answers the list's size.
    static int GetHeroShopItems(Rows<RefShop>& list);
};

// A product of a platform's store.
struct RefPurchaseInfo : RuntimeDataItem {
    int id = 0;
    std::string name;
    std::string platform;      // the store
    std::string purchase_key;  // the product's id there
    int product_type = 0;      // GameConst::Purchase::ProductType
    int product_ref_id = 0;
    int need_league_ref_id = 0;
    int need_castle_level = 0;
    float price = 0;
    int price_rmb = 0;
    std::string tag;
    int view_sequence = 0;
    FIELDS(RefPurchaseInfo, id, name, platform, purchase_key, product_type, product_ref_id, need_league_ref_id,
           need_castle_level, price, price_rmb, tag, view_sequence)

    int GetKey() const override { return id; }

    bool ready_purchase = true;

    static Row<RefPurchaseInfo> GetPurchaseInfo(int check_product_type, int check_product_ref_id,
                                                std::string_view check_platform);
    static Row<RefPurchaseInfo> GetPurchaseInfo(std::string_view purchase_key);
    static Row<RefPurchaseInfo> GetPurchaseInfo_CheckType(int check_product_type, std::string_view check_platform);
    static std::vector<std::string> GetProductIDList(std::string_view check_platform);
};

struct RefScheduleGroup : RuntimeDataItem {
    int key = 0;
    int package_id = 0;
    int step_id = 0;
    int group_id = 0;
    int purchase_count = 0;
    int key_group_name = 0;
    int key_group_desc = 0;
    FIELDS(RefScheduleGroup, key, package_id, step_id, group_id, purchase_count, key_group_name, key_group_desc)

    int GetKey() const override { return key; }
};

struct RefScheduleProduct : RuntimeDataItem {
    int key = 0;
    int package_id = 0;
    int step_id = 0;
    int group_id = 0;
    int product_id = 0;
    int shop_item_id = 0;
    int purchase_count = 0;
    int key_product_name = 0;
    FIELDS(RefScheduleProduct, key, package_id, step_id, group_id, product_id, shop_item_id, purchase_count,
           key_product_name)

    int GetKey() const override { return key; }
};

struct RefCommonPackage : RuntimeDataItem {
    int package_id = 0;
    int sales_count = 0;
    int sales_time = 0;
    FIELDS(RefCommonPackage, package_id, sales_count, sales_time)

    int GetKey() const override { return package_id; }
};

struct RefSeasonalSchedule : RuntimeDataItem {
    int package_id = 0;
    DateTime sales_begin_time;
    DateTime sales_end_time;
    FIELDS(RefSeasonalSchedule, package_id, sales_begin_time, sales_end_time)

    int GetKey() const override { return package_id; }
};

struct RefSeasonalPackage : RuntimeDataItem {
    int key = 0;
    int package_id = 0;
    int product_ref_id = 0;
    int product_sequence = 0;
    int sales_count = 0;
    FIELDS(RefSeasonalPackage, key, package_id, product_ref_id, product_sequence, sales_count)

    int GetKey() const override { return key; }
};

struct RefSeasonalBonus : RuntimeDataItem {
    int key = 0;
    int package_id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefSeasonalBonus, key, package_id, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

struct RefLeaguePackage : RuntimeDataItem {
    int league_ref_id = 0;
    std::string discount_rate;
    std::string str_param1;
    int period_min = 0;
    int purchase_limit = 0;
    int cooltime_min = 0;
    FIELDS(RefLeaguePackage, league_ref_id, discount_rate, str_param1, period_min, purchase_limit, cooltime_min)

    int GetKey() const override { return league_ref_id; }
};

struct RefLeaguePackageProduct : RuntimeDataItem {
    int id = 0;
    int league_ref_id = 0;
    std::string icon;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_value = 0;
    FIELDS(RefLeaguePackageProduct, id, league_ref_id, icon, reward_type, reward_ref_id, reward_value)

    int GetKey() const override { return id; }
};

}  // namespace tarnhold

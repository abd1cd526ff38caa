/*
 * Ties the shop's tables in the sync tree to their members and answers questions about purchases
 * from the rows. Where a binding has a further argument, that method or lambda turns the spans in
 * a row into moments. Two tables are bound with holdBy and call merge themselves, because they
 * need the rows that it returns. The questions search by a field of the row and not by its slot
 * id, and find null when nothing matches.
 */
#include "userdata/shop/PremiumShopManager.h"

#include "refdata/shop/RefShop.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

// The row's product_id is the id in RefShop, and the group plays no part in the lookup.
Row<RefShop> UserShopSeasonPackageProduct::ref_shop() const {
    return RefDataManager::GetRefData<RefShop>(product_id);
}

// Goes through the global user data, since a row doesn't know its manager. Slot ids are not
// compared, only the three ids, and the search is repeated on each call.
Shared<UserShopSchedulePackageGroup> UserShopSchedulePackage::PackageGroup() const {
    return findRow(userData().premidum_shop_manager()->user_shop_schedule_package_group, [this](const auto& group) {
        return group.package_id == package_id && group.step_id == step_id && group.group_id == group_id;
    });
}

PremiumShopManager::PremiumShopManager() {
    // The end times belong to the discounts nested in the shop row, so a lambda reaches them
    // through premium_shop and leaves its argument unused.
    hold("/user/shop", premium_shop, [this](UserShop&) { UpdateCommonDiscountInfoEndTime(); });
    hold("/user/shop/dailyproduct", user_shop_daily_product, &WareShopRow::PostRecevie);
    hold("/user/shop/dailyproduct/slot", user_shop_daily_product_slot);
    hold("/user/shop/guildproduct", user_shop_guild_product, &WareShopRow::PostRecevie);
    hold("/user/shop/guildproduct/slot", user_shop_guild_product_slot);
    hold("/user/shop/attendance/reward", dic_user_shop_attendance_reward);
    hold("/user/shop/ruby/bonus", user_shop_ruby_bonus_map);
    // Assigning the result drops the receipts of the table before, so the list doesn't pile up.
    holdBy("/user/purchase/recv", dic_user_purchase_recv, [this](SyncParam& param) {
        updated_new_purchase_recv = merge(dic_user_purchase_recv, param.json_value_data);
    });

    hold("/user/shop/crownpackage", user_crown_package, &UserCrownPackage::UpdateEndTime);
    hold("/user/purchase/beginner_package", user_shop_beginner_package, &UserShopBeginnerPackage::UpdateRenewTime);
    hold("/user/shop/legend/starter/package", user_shop_legend_starter_package,
         &UserShopLegendStarterPackage::SetEndTime);
    hold("/user/shop/season", user_shop_season);
    hold("/user/shop/season/package/group", user_shop_season_package_group_map);
    // Files each merged product a second time by group: product 345 of group 12 goes to [12][345]
    // here and to slot 1200345 in the flat map.
    holdBy("/user/shop/season/package/product", user_shop_season_package_product_map, [this](SyncParam& param) {
        for (const auto& product : merge(user_shop_season_package_product_map, param.json_value_data))
            mergeRow(product_by_group_map[product->group_id][product->product_id], product);
    });
    hold("/user/shop/schedule/package", user_shop_schedule_package, &UserShopSchedulePackage::UpdateTimeData);
    hold("/user/shop/schedule/package/group", user_shop_schedule_package_group);
    hold("/user/shop/schedule/package/product", user_shop_schedule_package_product);
    hold("/user/shop/schedule/package/randcard", user_shop_schedule_package_rand_card);
    hold("/user/league/package", user_league_package, &UserLeaguePackage::UpdateRenewTime);
    hold("/user/shop/dailypackage", user_shop_daily_package, &UserShopDailyPackage::UpdateUpdateRemainTime);
    hold("/user/shop/dailypackage/pack", dic_user_shop_daily_package_pack);
    hold("/user/shop/membership", dic_user_shop_member_ship, &UserShopMemberShip::UpdateRefreshTime);
    hold("/user/shop/membership/slot", dic_user_shop_member_ship_slot);
    hold("/user/shop/common/package", dic_user_shop_common_package, &LimitedPackageRow::UpdateRefreshTime);
    hold("/user/shop/seasonal/package", dic_user_shop_seasonal_package, &LimitedPackageRow::UpdateRefreshTime);
}

// The two containers cleared here are filled inside the lambdas and aren't bound to a path
// themselves, so they are emptied by hand.
void PremiumShopManager::Reset() {
    SyncHandler::Reset();
    product_by_group_map.clear();
    updated_new_purchase_recv.clear();
}

// After the merge this would throw away the new season's rows. The map by group is left alone and
// still holds the products it had.
void PremiumShopManager::SeasonChange() {
    user_shop_season_package_group_map.clear();
    user_shop_season_package_product_map.clear();
}

void PremiumShopManager::UpdateCommonDiscountInfoEndTime() {
    if (premium_shop)
        for (const auto& discount : premium_shop->list_common_discount_info) discount->UpdateEndTime();
}

// Finds expired memberships too, so a caller who needs a running one has to ask isExpired.
Shared<UserShopMemberShip> PremiumShopManager::FindShopUserMemeberShip(int shop_id) const {
    return findRow(dic_user_shop_member_ship, [&](const auto& row) { return row.membership_id == shop_id; });
}

bool PremiumShopManager::HaveNotReceviedItem() const {
    return findRow(dic_user_purchase_recv, [](const auto& receipt) { return receipt.callback && !receipt.recv; }) !=
           nullptr;
}

// The presence of a row is the whole answer, so an empty table means no bonus for any product.
bool PremiumShopManager::IsRubyItemBonus(int product_id) const {
    return findRow(user_shop_ruby_bonus_map, [&](const auto& row) { return row.product_id == product_id; }) != nullptr;
}

// A league that the reference data doesn't know gives false here, before the player's purchases
// are looked at.
bool PremiumShopManager::isPossibleBuyLeaguePackage(int league_id) const {
    const auto package = RefDataManager::GetRefData<RefLeaguePackage>(league_id);
    return package && isPossibleBuyLeaguePackage(league_id, package->purchase_limit);
}

// No row counts as nothing bought and gives true without a look at the limit. With a limit of 2, a
// count of 1 gives true and a count of 2 gives false.
bool PremiumShopManager::isPossibleBuyLeaguePackage(int league_id, int purchase_limit) const {
    const auto bought = findRow(user_league_package, [&](const auto& row) { return row.league_ref_id == league_id; });
    return !bought || bought->purchase_count < purchase_limit;
}

}  // namespace tarnhold

/*
 * Holds the shop's rows as the server sends them and offers them to the screens. Data comes in
 * through the paths that the constructor binds, lands in the public members and is read through
 * the questions and the getters below. The getters return references to the members, so a
 * reference that is kept shows later merges too, but must not outlive the manager. When the shop's
 * season changes, SeasonChange has to run first and the new rows be merged after it.
 */
#pragma once

#include "userdata/league/LeagueDataManager.h"
#include "userdata/shop/PackageRows.h"
#include "userdata/shop/ProductRows.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// All that the server knows of the player's shop. Single rows are none until they have come.
class PremiumShopManager : public SyncHandler {
public:
    // Some handlers bound here capture this, so the manager must stay at one address for as long
    // as they are in use.
    PremiumShopManager();
    void Reset() override;
    // Before the answer to the change of the shop's season is merged.
    void SeasonChange();
    // Does nothing while the shop row hasn't come.
    void UpdateCommonDiscountInfoEndTime();

    Shared<UserShopMemberShip> FindShopUserMemeberShip(int shop_id) const;
    // The player has paid for something that hasn't arrived yet.
    bool HaveNotReceviedItem() const;
    bool IsRubyItemBonus(int product_id) const;
    bool isPossibleBuyLeaguePackage(int league_id) const;
    // For a caller who has the limit at hand: it reads no reference data and doesn't check that
    // the league exists.
    bool isPossibleBuyLeaguePackage(int league_id, int purchase_limit) const;

    Shared<UserShop> premium_shop;
    Shared<UserShopDailyProduct> user_shop_daily_product;
    RowMap<UserShopDailyProductSlot> user_shop_daily_product_slot;
    Shared<UserShopGuildProduct> user_shop_guild_product;
    RowMap<UserShopGuildProductSlot> user_shop_guild_product_slot;
    RowMap<UserShopAttendanceReward> dic_user_shop_attendance_reward;
    RowMap<UserShopRubyBonus> user_shop_ruby_bonus_map;
    // Qualified because the getter UserPurchaseRecv below has the same name and hides the type
    // inside this class.
    RowMap<tarnhold::UserPurchaseRecv> dic_user_purchase_recv;
    RowList<tarnhold::UserPurchaseRecv> updated_new_purchase_recv;  // those of the latest table

    Shared<UserCrownPackage> user_crown_package;
    Shared<UserShopBeginnerPackage> user_shop_beginner_package;
    Shared<UserShopLegendStarterPackage> user_shop_legend_starter_package;
    Shared<UserShopSeason> user_shop_season;
    RowMap<UserShopSeasonPackageGroup> user_shop_season_package_group_map;
    // Keyed by makeKey of group and product. SeasonChange empties it, so after the merge it tells
    // which products belong to the current season.
    RowMap<UserShopSeasonPackageProduct> user_shop_season_package_product_map;
    // The outer key is the group_id and the inner one the product_id. A group found here may be
    // from an earlier season, so compare with the flat map where that matters.
    OrderedMap<int, RowMap<UserShopSeasonPackageProduct>> product_by_group_map;  // outlasts the season
    // This table and the next three carry the same package, step and group ids, and rows of one
    // are matched with those of another by these, as PackageGroup does.
    RowMap<UserShopSchedulePackage> user_shop_schedule_package;
    RowMap<UserShopSchedulePackageGroup> user_shop_schedule_package_group;
    RowMap<UserShopSchedulePackageProduct> user_shop_schedule_package_product;
    RowMap<UserShopSchedulePackageRandCard> user_shop_schedule_package_rand_card;
    RowMap<UserLeaguePackage> user_league_package;
    Shared<UserShopDailyPackage> user_shop_daily_package;
    RowMap<UserShopDailyPackagePack> dic_user_shop_daily_package_pack;
    // To get from a RefShop id to its row, use FindShopUserMemeberShip, as the id is a field of
    // the row and not its slot id.
    RowMap<UserShopMemberShip> dic_user_shop_member_ship;
    RowMap<UserShopMemberShipSlot> dic_user_shop_member_ship_slot;
    RowMap<UserShopCommonPackage> dic_user_shop_common_package;
    RowMap<UserShopSeasonalPackage> dic_user_shop_seasonal_package;

    // ---- the rows as the screens call them

    const auto& PremiumShop() const { return premium_shop; }
    const auto& ShopDailyProduct() const { return user_shop_daily_product; }
    const auto& ShopDailyProductSlot() const { return user_shop_daily_product_slot; }
    const auto& ShopGuildProduct() const { return user_shop_guild_product; }
    const auto& ShopGuildProductSlot() const { return user_shop_guild_product_slot; }
    const auto& ShopAttendanceReward() const { return dic_user_shop_attendance_reward; }
    const auto& UserPurchaseRecv() const { return dic_user_purchase_recv; }
    // Read it before the next table of receipts comes, which replaces the list.
    const auto& NewPurchaseRecv() const { return updated_new_purchase_recv; }
    const auto& CrownPackage() const { return user_crown_package; }
    const auto& BeginnerPackage() const { return user_shop_beginner_package; }
    const auto& LegendStarterPackage() const { return user_shop_legend_starter_package; }
    const auto& ShopSeason() const { return user_shop_season; }
    const auto& ShopSeasonPackageGroup() const { return user_shop_season_package_group_map; }
    const auto& ShopSeasonPackageProduct() const { return user_shop_season_package_product_map; }
    const auto& ShopSeasonPackageProduct_by_group() const { return product_by_group_map; }
    // Packages whose sale is over are not filtered out, so ask IsActivePackage of each row.
    const auto& ShopSchedulePackage() const { return user_shop_schedule_package; }
    const auto& ShopSchedulePackageGroup() const { return user_shop_schedule_package_group; }
    const auto& ShopSchedulePackageProduct() const { return user_shop_schedule_package_product; }
    const auto& ShopSchedulePackageRandCard() const { return user_shop_schedule_package_rand_card; }
    const auto& ShopLeaguePackage() const { return user_league_package; }
    const auto& ShopDailyPackage() const { return user_shop_daily_package; }
    const auto& ShopDailyPackagePack() const { return dic_user_shop_daily_package_pack; }
    const auto& ShopMemberShip() const { return dic_user_shop_member_ship; }
    const auto& ShopMemberShipSlot() const { return dic_user_shop_member_ship_slot; }
    // Here and in the seasonal table nothing is left out either: isEmpty tells the unused slots,
    // and refresh_remain_time whether the sale still runs.
    const auto& ShopCommonPackage() const { return dic_user_shop_common_package; }
    const auto& ShopSeasonalPackage() const { return dic_user_shop_seasonal_package; }
};

}  // namespace tarnhold

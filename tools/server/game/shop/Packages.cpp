// Packages, their bonuses, memberships and the premium pass: who is offered which, and how often.
#include <algorithm>
#include <limits>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/lobby/RefBattlePass.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefConfig.h"
#include "server/game/player/Mail.h"
#include "server/game/shop/Selling.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Product = GameConst::Purchase::ProductType;
namespace Beginner = GameConst::BeginnerPackage::Status;
namespace Legend = GameConst::LegendStarterPackage::Status;

// Rows of lists have the id of their package as slot.
constexpr const char* common_packages = "/user/shop/common/package";
// A different list from the seasonal packages, with column names of its own; the spelling of paths
// and columns has to match in all functions that use them.
constexpr const char* sequel_packages = "/user/event/sequal/package";
constexpr const char* seasonal_packages = "/user/shop/seasonal/package";
constexpr const char* season_groups = "/user/shop/season/package/group";
constexpr const char* season_products = "/user/shop/season/package/product";
constexpr const char* league_packages = "/user/league/package";
constexpr const char* memberships = "/user/shop/membership";

// Sold once, in a player's first days.
struct StarterPackage {
    // The path of the single row that holds the state of the sale.
    const char* path;
    // The column with the moment when the sale ends.
    const char* end;
    // The values of status: on_sale at first, then sold_out after a purchase or over when the time
    // has run out.
    int on_sale, sold_out, over;
};
constexpr StarterPackage beginner{"/user/purchase/beginner_package", "package_end_remain_tick", Beginner::activated,
                                  Beginner::sold_out, Beginner::time_out};
constexpr StarterPackage legend{"/user/shop/legend/starter/package", "package_sales_end_remain_tick", Legend::activated,
                                Legend::sold_out, Legend::wait};
constexpr int starter_hours = 72;

// Used as the limit for purchases already paid for, so that countSale doesn't refuse them.
constexpr int no_limit = std::numeric_limits<int>::max();

// ---- what a new player is offered

// Sales end with a day, so that no client sees one end before the server has renewed its rows.
std::int64_t endOfSale(const Dealing& dealing, int hours) {
    // Rounds to whole days, and today counts as the first. For 72 hours, (72 - 1) / 24 is 2, so
    // the sale ends two days after the coming change of day; 24 hours end with today, 25 with
    // tomorrow.
    return dealing.server.clock.nextDay() + (hours - 1) / 24 * Clock::day;
}

// "Only while the season lasts."
void offerForSeason(const Dealing& dealing, SyncRow& row, const RefSeasonalSchedule& sale) {
    // Clears all progress, both for a first offer and for a new season. What a player is still
    // owed must be read from the row before this.
    row.set("package_sales_count", 0);
    row.set("product_sequence", 0);
    row.set("bonus_received", false);
    // The earlier of the two ends counts: that of the sale itself or that of the season.
    row.countDown("package_sales_remain_time_tick",
                  std::min(momentOf(sale.sales_end_time), dealing.now() + timeLeftOfSeason(dealing.server)));
}

void offerPackages(Dealing& dealing) {
    const GameServer& server = dealing.server;
    SyncRows& rows = dealing.player.rows;
    // Both starter packages run for the same time from the player's first day, whether or not the
    // player looks at them.
    for (const StarterPackage& starter : {beginner, legend})
        rows.add(starter.path, 0, rowOf({{"status", starter.on_sale}}))
            .countDown(starter.end, endOfSale(dealing, starter_hours));
    // A package is offered if its row in the shop table has the common type too; the id is the
    // same in both tables.
    for (const auto& [id, package] : server.rows<RefCommonPackage>())
        if (server.row<RefShop>(id).type == Const::ShopItemType_CommonPackage)
            rows.add(common_packages, id, rowOf({{"slot_id", id}, {"package_id", id}, {"package_sales_count", 0}}))
                .countDown("package_sales_remain_time_tick", endOfSale(dealing, package->sales_time));
    // Sequel packages are offered if their event runs at this moment. Their own sale time then
    // counts from today, not from the start of the event.
    for (const auto& [id, event] : server.rows<RefEventSequalPackageSchedule>())
        if (isBetween(dealing.now(), event->event_begin, event->event_end))
            rows.add(sequel_packages, id,
                     rowOf({{"slot_id", id}, {"package_id", id}, {"product_sequence", 0}, {"bonus_recevied", 0}}))
                .countDown("sales_time_remain_tick", endOfSale(dealing, event->sales_time));
    for (const auto& [id, sale] : server.rows<RefSeasonalSchedule>())
        if (isBetween(dealing.now(), sale->sales_begin_time, sale->sales_end_time))
            offerForSeason(dealing, rows.add(seasonal_packages, id, rowOf({{"slot_id", id}, {"package_id", id}})),
                           *sale);
    // Each product of the season is a group of its own, and sold once.
    for (const auto& [id, item] : server.rows<RefShop>()) {
        // Rows with a parent are the contents of a package, not something sold by itself;
        // deliverPackage grants them.
        if (item->parent_id != 0 || item->type != Const::ShopItemType_SeasonPackage) continue;
        rows.add(season_groups, id, rowOf({{"group_id", id}, {"purchase_count", 0}, {"max_purchase_count", 0}}));
        // The limit is written into the row, and sellSeasonProduct reads it from there.
        rows.add(season_products, id,
                 rowOf({{"group_id", id}, {"product_id", id}, {"purchase_count", 0}, {"max_purchase_count", 1}}));
    }
}

void endStarterSales(Dealing& dealing) {
    for (const StarterPackage& starter : {beginner, legend}) {
        SyncRow& row = dealing.player.rows.row(starter.path);
        // The status is tested too, so a package that was bought stays sold out after its end.
        if (row.integer("status") == starter.on_sale && dealing.now() >= row.number(starter.end))
            row.set("status", starter.over);
    }
}

// ---- what a sale asks of the player, and changes in their rows

void countSale(SyncRow& row, const std::string& column, int limit) {
    // The limit is tested before adding, so a refused sale leaves the count as it was.
    if (row.integer(column) >= limit) throw Refusal(REACH_TO_LIMIT);
    row.add(column, 1);
}

// Who has paid gets it, also when it is one too many: another device has bought it meanwhile, or its season is over.
// Then it counts for nothing.
void countPurchase(bool paid, const auto& count) {
    // A refusal is swallowed if the money has been paid, and the caller goes on to deliver. Other
    // exceptions pass through in both cases, and an unpaid sale stops here before anything is
    // granted.
    try {
        count();
    } catch (const Refusal&) {
        if (!paid) throw;
    }
}

void requireOnSale(const Dealing& dealing, const SyncRow& row, const std::string& end) {
    // The end itself no longer belongs to the sale.
    if (dealing.now() >= row.number(end)) throw Refusal(INVALID_CONDITION, "SHOP_SALE_OVER");
}

// product_sequence is the last step completed, 0 at first. With 2 completed, step 2 is refused as
// already sold, step 4 as too early, and step 3 passes.
void requireNextStep(const SyncRow& row, int step) {
    if (step <= row.integer("product_sequence")) throw Refusal(REACH_TO_LIMIT);
    if (step > row.integer("product_sequence") + 1) throw Refusal(NOT_YET, "an earlier step comes first");
}

// Purchases name a row of the shop table, so the step and its package are looked up from there. A
// shop row that belongs to no step is refused.
template <class Step>
const Step& stepThatSells(const GameServer& server, int shop_id) {
    for (const auto& [key, step] : server.rows<Step>())
        if (step->product_ref_id == shop_id) return *step;
    throw Refusal(INVALID_PARAM);
}

// True when the package has no step beyond the one reached, so nothing here depends on how many
// steps there are.
template <class Step>
bool hasAllSteps(const GameServer& server, const SyncRow& row) {
    return std::ranges::none_of(server.rows<Step>(), [&](const auto& step) {
        return step.second->package_id == row.integer("package_id") &&
               step.second->product_sequence > row.integer("product_sequence");
    });
}

// Once the sale is over: a bonus that was paid for and not taken.
template <class Bonus>
void mailBonus(Dealing& dealing, const SyncRow& row) {
    std::vector<Reward> owed;
    // The whole bonus goes into one list and is mailed together.
    for (const auto& [key, bonus] : dealing.server.rows<Bonus>())
        if (bonus->package_id == row.integer("package_id")) owed.push_back(rewardOf(*bonus));
    mailOwed(dealing.server, dealing.player, owed, "The bonus of a package",
             "The sale is over. This was still waiting for you.");
}

void endSequelSales(Dealing& dealing) {
    for (auto& [id, row] : dealing.player.rows.table(sequel_packages)) {
        // Skips rows whose bonus was taken or mailed, whose sale still runs, or where a step is
        // missing. An unfinished package gets no bonus.
        if (row.integer("bonus_recevied") != 0 || dealing.now() < row.number("sales_time_remain_tick") ||
            !hasAllSteps<RefEventSequalPackageProduct>(dealing.server, row))
            continue;
        // Marked as received, because the row stays in the list and would otherwise be mailed
        // again the next day.
        row.set("bonus_recevied", 1);
        mailBonus<RefEventSequalPackageBonus>(dealing, row);
    }
}

// What a season sells, it sells once.
void renewSeasonPackages(Dealing& dealing) {
    const GameServer& server = dealing.server;
    SyncRow& season = dealing.player.rows.row("/user/shop/season");
    // Called with every new day, but it acts once for a season: after enterRunningSeason the row
    // belongs to the running one, and the next call ends here.
    if (isOfRunningSeason(server, season)) return;
    enterRunningSeason(server, season);
    season.set("season_point", 0);
    // A count of 0 opens each product for sale again; the limits in the rows stay.
    for (const char* path : {season_groups, season_products})
        for (auto& [id, row] : dealing.player.rows.table(path)) row.set("purchase_count", 0);

    for (auto& [id, row] : dealing.player.rows.table(seasonal_packages)) {
        const auto* sale = server.find<RefSeasonalSchedule>(static_cast<int>(id));
        // A row whose sale is no longer in the table is left as it is.
        if (!sale) continue;
        // This has to come before offerForSeason, which clears both the steps and the mark that
        // are read here.
        if (!row.flag("bonus_received") && hasAllSteps<RefSeasonalPackage>(server, row))
            mailBonus<RefSeasonalBonus>(dealing, row);
        offerForSeason(dealing, row, *sale);
    }
}

// The package is a template argument, so that both sales fit the plain function pointer in
// shop_packages. The shop id isn't needed, since each has a single row.
template <const StarterPackage& starter>
void sellStarter(Dealing& dealing, int, bool paid) {
    SyncRow& row = dealing.player.rows.row(starter.path);
    if (row.integer("status") == starter.sold_out) throw Refusal(REACH_TO_LIMIT);
    // A purchase already paid for goes through after the end of the sale, and the status then
    // changes from over to sold out.
    if (!paid) requireOnSale(dealing, row, starter.end);
    row.set("status", starter.sold_out);
}

void sellCommon(Dealing& dealing, int id, bool paid) {
    SyncRow& row = askedRow(dealing.player, common_packages, id);
    // The limit holds for paid purchases too, but countPurchase swallows that refusal, and the
    // package is delivered with the count at its limit.
    countSale(row, "package_sales_count", dealing.server.row<RefCommonPackage>(id).sales_count);
    if (!paid) requireOnSale(dealing, row, "package_sales_remain_time_tick");
}

void sellSequelStep(Dealing& dealing, int id, bool paid) {
    // The id is that of the shop row; the player's row is found by the package the step belongs
    // to.
    const auto& step = stepThatSells<RefEventSequalPackageProduct>(dealing.server, id);
    SyncRow& row = askedRow(dealing.player, sequel_packages, step.package_id);
    requireNextStep(row, step.product_sequence);
    if (!paid) requireOnSale(dealing, row, "sales_time_remain_tick");
    // Each step is sold once, so one purchase completes it and opens the next.
    row.add("product_sequence", 1);
}

// The count is that of the step on offer; the step is done when it is sold out.
void sellSeasonalStep(Dealing& dealing, int id, bool paid) {
    const auto& step = stepThatSells<RefSeasonalPackage>(dealing.server, id);
    SyncRow& row = askedRow(dealing.player, seasonal_packages, step.package_id);
    requireNextStep(row, step.product_sequence);
    if (!paid) requireOnSale(dealing, row, "package_sales_remain_time_tick");
    countSale(row, "package_sales_count", step.sales_count);
    // With a sales_count of 2, the first purchase ends here with the count at 1. The second
    // completes the step and sets the count back to 0 for the next one.
    if (row.integer("package_sales_count") < step.sales_count) return;
    row.add("product_sequence", 1);
    // After the last step the count stays at its limit, as no further step needs it.
    if (!hasAllSteps<RefSeasonalPackage>(dealing.server, row)) row.set("package_sales_count", 0);
}

void sellSeasonProduct(Dealing& dealing, int id, bool) {
    // The league is a setting found by the hash of its name.
    requireReached(dealing.player, dealing.server.setting<RefShopConfig>(hash31("season_package_league_id")));
    SyncRow& row = askedRow(dealing.player, season_products, id);
    countSale(row, "purchase_count", row.integer("max_purchase_count"));
}

// ---- memberships

// Grants what is due up to today, also for days without a visit.
void payOutMembership(Dealing& dealing, int id, SyncRow& row) {
    // count is the number of periods bought, so two of 30 days last until day 60.
    const int period = dealing.server.row<RefMemberShip>(id).max_days, last = period * row.integer("count");
    // The first day is 1, not 0, so something is due on the day of purchase.
    const int today = dealing.server.clock.today() - dealing.player.notes.row(memberships, id).integer("first_day") + 1;
    std::vector<int> paid;
    // days is how many have been paid out. If it is 2 and today is day 5, days 3, 4 and 5 are
    // granted now; past the end, the loop stops at the last day bought.
    for (; row.integer("days") < std::min(today, last); row.add("days", 1)) {
        // The prizes start over with each period: in one of 30 days, the 30th payout is that of
        // day 30 and the 31st that of day 1.
        paid.push_back(row.integer("days") % period + 1);
        for (const auto& [key, slot] : dealing.server.rows<RefMemberShipSlot>())
            if (slot->membership_id == id && slot->days == paid.back()) grant(dealing, rewardOf(*slot));
    }
    // Lists the days granted by this very call; it is empty when nothing was due.
    row.set("days_get", paid);
    // The last day still belongs to the membership, and it expires on the day after. With count at
    // 0 no further days fall due until it is bought again.
    if (today > last) {
        row.set("expired", 1);
        row.set("count", 0);
    }
    // Of an expired one too: the lobby asks again and again while any of these times is in the past.
    row.countDown("next_event_time_remain_tick", dealing.server.clock.nextDay());
}

// Not with the new day, but when the lobby asks: only then does it show what was granted.
void payOutMemberships(Dealing& dealing) {
    for (auto& [id, row] : dealing.player.rows.table(memberships)) payOutMembership(dealing, static_cast<int>(id), row);
}

// One that runs gets longer.
void sellMembership(Dealing& dealing, int id, bool paid) {
    SyncRow* row = dealing.player.rows.find(memberships, id);
    // Without this, buying after the end would prolong the old membership, and the days that
    // passed in between would be paid out as well.
    if (row) payOutMembership(dealing, id, *row);  // it may have run out meanwhile
    if (!row || row->integer("expired") != 0) {
        // A new or expired membership starts over with no days paid and a new first day. Both must
        // change together, since payOutMembership compares the two.
        row = &dealing.player.rows.add(
            memberships, id,
            rowOf({{"slot_id", id}, {"membership_id", id}, {"expired", 0}, {"days", 0}, {"count", 0}}));
        dealing.player.notes.add(memberships, id, rowOf({{"first_day", dealing.server.clock.today()}}));
    }
    countSale(*row, "count", paid ? no_limit : dealing.server.row<RefMemberShip>(id).max_count);
    // The count has to be raised before this call; with 0 periods the new membership would expire
    // at once. It grants the first day right away.
    payOutMembership(dealing, id, *row);
}

// The packages that are rows of the shop table, with their contents as rows below them.
struct ShopPackage {
    // What the purchase calls the package.
    int product_type;
    // The type its row in the shop table must have; deliverPackage compares the two.
    int shop_type;
    // Checks and records the sale in the player's rows. It grants no contents, which
    // deliverPackage does afterwards.
    void (*sell)(Dealing&, int shop_id, bool paid);
};
constexpr ShopPackage shop_packages[] = {
    {Product::SeasonPackage, Const::ShopItemType_SeasonPackage, sellSeasonProduct},
    {Product::BeginnerPackage, Const::ShopItemType_BeginnerPackage, sellStarter<beginner>},
    {Product::Membership_Ruby, Const::ShopItemType_Membership_Ruby, sellMembership},
    {Product::StepupPackage, Const::ShopItemType_StepupPackage, sellSequelStep},
    {Product::CommonPackage, Const::ShopItemType_CommonPackage, sellCommon},
    {Product::LegendStarterPackage, Const::ShopItemType_LegendStarterPackage, sellStarter<legend>},
    {Product::SeasonalPackage_Krakan, Const::ShopItemType_SeasonalPackage_Krakan, sellSeasonalStep},
    {Product::SeasonalPackage_Saint, Const::ShopItemType_SeasonalPackage_Saint, sellSeasonalStep},
    {Product::SeasonalPackage_Legend, Const::ShopItemType_SeasonalPackage_Legend, sellSeasonalStep},
    {Product::SeasonalPackage_Legend_StepUp, Const::ShopItemType_SeasonalPackage_Legend_StepUp, sellSeasonalStep},
};

// ---- packages with tables of their own

// Its time is only shown: the shop offers the package to all who have reached the league.
SyncRow& openLeaguePackage(Dealing& dealing, int league) {
    const int minutes = dealing.server.row<RefLeaguePackage>(league).period_min;
    requireReached(dealing.player, league);
    // A package that is already open is returned as it stands, so asking again neither restarts
    // its time nor clears its count.
    if (SyncRow* open = dealing.player.rows.find(league_packages, league)) return *open;
    SyncRow& row = dealing.player.rows.add(
        league_packages, league, rowOf({{"slot_id", league}, {"league_ref_id", league}, {"purchase_count", 0}}));
    row.countDown("remain_end_tick", dealing.now() + minutes * Clock::minute);
    return row;
}

void deliverLeaguePackage(Dealing& dealing, int league, bool paid) {
    countPurchase(paid, [&] {
        // Opening is part of the sale, so a package can be bought without having been activated.
        // Both the league and the limit are tested inside countPurchase, so neither stops a
        // purchase already paid for.
        countSale(openLeaguePackage(dealing, league), "purchase_count",
                  dealing.server.row<RefLeaguePackage>(league).purchase_limit);
    });
    grantAll<RefLeaguePackageProduct>(dealing, [&](const auto& item) { return item.league_ref_id == league; });
}

void deliverScheduledPackage(Dealing& dealing, int id, bool paid) {
    const auto count = [&](const char* path, int key, int limit) {
        // The counts are kept in the player's notes and begin with the first sale; until then
        // there is no row for them.
        SyncRow* sales = dealing.player.notes.find(path, key);
        countSale(sales ? *sales : dealing.player.notes.add(path, key, rowOf({{"count", 0}})), "count", limit);
    };
    const auto& package = dealing.server.row<RefScheduledPackage>(id);
    requireReached(dealing.player, package.min_require_league_ref_id);
    countPurchase(paid, [&] {
        // Two limits apply, that of the package and that of its group, which packages with the
        // same group_ref_id share.
        count("/scheduled/package", id, package.purchase_limit);
        count("/scheduled/group", package.group_ref_id,
              dealing.server.row<RefScheduledPackageGroup>(package.group_ref_id).purchase_limit);
    });
    grantAll<RefScheduledPackageProduct>(dealing,
                                         [&](const auto& item) { return item.scheduled_package_ref_id == id; });
}

// A second one that is paid for is that of the next season.
void deliverPremiumPass(Dealing& dealing, int id, bool paid) {
    SyncRow& pass = dealing.player.rows.row("/user/battlepass");
    // Without payment a second pass is refused while one is still counted; a paid one adds a
    // season to the count.
    countSale(pass, "premium_season_remain_count", paid ? no_limit : 1);
    pass.set("premium_season_type", GameConst::BattlePass::Premium::Type::premium);
    grant(dealing,
          {GameConst::RewardType::battle_pass_point, 0, dealing.server.row<RefBattlePassPremium>(id).add_point});
}

// ---- requests

void takeSequelBonus(GameCall& call) {
    const int id = call.request.integer("package_id");
    SyncRow& row = askedRow(call.player, sequel_packages, id);
    if (!hasAllSteps<RefEventSequalPackageProduct>(call.server, row)) throw Refusal(NOT_YET);
    if (row.integer("bonus_recevied") != 0) throw Refusal(ALREADY_COMPLETED);
    // endSequelSales reads the same mark, so a bonus taken here isn't mailed after the sale, and
    // one that was mailed is refused here.
    row.set("bonus_recevied", 1);
    grantAll<RefEventSequalPackageBonus>(call, [&](const auto& bonus) { return bonus.package_id == id; });
}

void takeSeasonalBonus(GameCall& call) {
    const int id = call.request.integer("package_id");
    SyncRow& row = askedRow(call.player, seasonal_packages, id);
    if (!hasAllSteps<RefSeasonalPackage>(call.server, row)) throw Refusal(NOT_YET);
    // renewSeasonPackages looks at this column before it mails the bonus, and offerForSeason
    // clears it for the next season.
    takeOnce(row, "bonus_received");
    grantAll<RefSeasonalBonus>(call, [&](const auto& bonus) { return bonus.package_id == id; });
}

void takeFreeSeasonPackage(GameCall& call) {
    const RefShop& item = call.server.row<RefShop>(call.request.integer("product_id"));
    // A product with a price has to be refused here, because deliverPackage itself takes no
    // payment. That the row is a season package at all is tested there.
    if (item.price_type != GameConst::PaymentType::none) throw Refusal(INVALID_PARAM);
    deliverPackage(call, Product::SeasonPackage, item.id);
}

}  // namespace

void deliverPackage(Dealing& dealing, int product_type, int ref_id, bool paid) {
    // These three have tables of their own, and ref_id is a key of those. For the other kinds
    // below it is a row of the shop table.
    if (product_type == Product::LeaguePackage) return deliverLeaguePackage(dealing, ref_id, paid);
    if (product_type == Product::ScheduledPackage) return deliverScheduledPackage(dealing, ref_id, paid);
    if (product_type == Product::BattlePass) return deliverPremiumPass(dealing, ref_id, paid);

    const auto kind = std::ranges::find(shop_packages, product_type, &ShopPackage::product_type);
    // The two types must agree, so that a shop row can't be delivered under the rules of another
    // kind of package.
    if (kind == std::end(shop_packages) || kind->shop_type != dealing.server.row<RefShop>(ref_id).type)
        throw Refusal(INVALID_PARAM);
    // The sale is recorded first; if it is refused and nothing was paid, the exception leaves
    // before the contents are granted.
    countPurchase(paid, [&] { kind->sell(dealing, ref_id, paid); });
    for (const auto& [id, item] : dealing.server.rows<RefShop>())
        if (item->parent_id == ref_id) grant(dealing, {item->type, item->ref_id, item->amount});
}

void addPackages(GameServer& server) {
    server.on_new_player.push_back(offerPackages);
    // The three steps of a new day work on different rows, so none of them depends on the order.
    server.on_new_day.push_back(endStarterSales);
    server.on_new_day.push_back(endSequelSales);
    server.on_new_day.push_back(renewSeasonPackages);
    // Memberships are paid out on this request instead of with the new day, and on a purchase
    // through sellMembership.
    server.on_refresh[GameConst::TimeBasedContentType::membership] = payOutMemberships;
    server.on("Event_SequalPackage_Bonus_Receive", takeSequelBonus);
    server.on("Seasonal_Package_Bonus_Receive", takeSeasonalBonus);
    server.on("SeasonPackageFree", takeFreeSeasonPackage);
    server.on("LeaguePackage_Activate",
              [](GameCall& call) { openLeaguePackage(call, call.request.integer("ref_id")); });
}

}  // namespace tarnhold::server

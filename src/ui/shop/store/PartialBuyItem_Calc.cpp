/*
 * Works out what an amount of gold costs in rubies from the gold packs on sale. The packs are
 * sorted by amount, a rate of gold per ruby is found for the wanted amount, and the price is
 * rounded up.
 */
#include "ui/shop/store/PartialBuyItem_Calc.h"

#include <algorithm>
#include <cmath>

#include "core/constants/ShopConst.h"
#include "core/math/MathUtil.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

double goldPerRuby(const RefShop& pack) {
    // Dividing by a double keeps the fraction of the rate.
    return pack.amount / double{pack.price};
}

// Between two packs it goes evenly from the rate of the smaller to that of the larger.
double goldPerRuby(const Rows<RefShop>& ascending, std::int64_t gold) {
    const auto above = std::ranges::find_if(ascending, [&](const Row<RefShop>& pack) { return pack->amount >= gold; });
    // Up to the smallest pack its own rate holds; there is no pack before it to start from.
    if (above == ascending.begin()) return goldPerRuby(**above);
    const RefShop& below = **std::prev(above);
    const double rate = goldPerRuby(below);
    // Beyond the largest pack its rate goes on unchanged.
    if (above == ascending.end()) return rate;
    return rate +
           (goldPerRuby(**above) - rate) * static_cast<double>(gold - below.amount) / ((*above)->amount - below.amount);
}

}  // namespace

Rows<RefShop> PartialBuyItem_Calc::getShopItem_from_type(int type) {
    return rowsWhere<RefShop>([&](const auto& item) { return item.type == type; });
}

int PartialBuyItem_Calc::CalcPriceRuby_Buy_Gold(std::int64_t gold) {
    Rows<RefShop> packs = getShopItem_from_type(Const::ShopItemType_Gold);
    if (packs.empty()) return -1;
    // The search for the neighbouring packs relies on ascending amounts.
    std::ranges::stable_sort(packs, {}, [](const Row<RefShop>& pack) { return pack->amount; });
    // With packs of 1000 gold for 10 rubies and 3000 for 20, the rates are 100 and 150. 2000 gold
    // gets 125, so 16 rubies; 2010 gold gets 125.25, and 16.05 becomes 17.
    return toInt32(std::ceil(static_cast<double>(gold) / goldPerRuby(packs, gold)));
}

}  // namespace tarnhold

/*
 * Works out how many more copies of each card the player can buy at the castle's present level,
 * and keeps the answers by card id. buyInfoOf does the reckoning: it spends the spare copies on
 * levels first, then prices the levels up to the castle's. The queries read the kept answers, so
 * after a change of castle level or copies they stay as they were until RefreshInfoData or
 * AddCardInfo runs.
 */
#include "userdata/cards/CardBuyManager.h"

#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

void CardBuyManager::Init() {
    // buyInfoOf compares against this limit, so it has to be set before the refresh.
    max_castle_level = RefActorLevelConfig::Card_Max_Level;
    RefreshInfoData();
}

void CardBuyManager::RefreshInfoData() {
    dic_card_buy_possible_count.clear();
    for (const auto& [id, actor] : allRows<RefActor>()) {
        if (!actor->isReleased() || actor->rarity == 0) continue;
        const Shared<CardItem> owned = userData().FindCard(id);
        dic_card_buy_possible_count.add(id, owned ? buyInfoOf(*owned, true) : buyInfoOf(CardItem(id, 1), false));
    }
}

void CardBuyManager::AddCardInfo(const CardItem& card) {
    dic_card_buy_possible_count.set(card.ref_id, buyInfoOf(card, dic_card_buy_possible_count.contains(card.ref_id)));
}

bool CardBuyManager::GetCardMaxLevel(int ref_id, int& castle_limit_level) const {
    const auto info = GetCardBuyInfo(ref_id);
    // An entry that still allows buying holds 0 here, so the test below fails for it.
    castle_limit_level = info ? info->castle_limit_level : 0;
    return info && castle_limit_level >= max_castle_level;
}

bool CardBuyManager::GetCardMaxLevel(int ref_id) const {
    const auto info = GetCardBuyInfo(ref_id);
    const Shared<CardItem> owned = userData().FindCard(ref_id);
    return info && ((owned && owned->is_max_level()) || info->castle_limit_level >= max_castle_level);
}

int CardBuyManager::CaluExpToCardCount(int rarity, int first_level, int last_level, int current_count) {
    constexpr int no_level_above = 1000;  // the castle's level comes from outside
    int copies = 0;
    for (int level = std::max(first_level, 0); level <= std::min(last_level, no_level_above); ++level)
        if (const auto upgrade = RefActorUpgrade::Get(rarity, level)) copies += upgrade->card_cost;
    return copies - current_count;
}

CardBuyManager::CardBuyInfo CardBuyManager::buyInfoOf(const CardItem& card, bool owned) const {
    const int rarity = card.ref_data()->rarity, castle = userData().castle_level();
    int reach = card.card_growth_level();
    if (!owned && reach > castle) return {RefActorUpgrade::Get(rarity, 2) ? 1 : 0};

    int remaining = card.count;
    // Say 10 spare copies meet costs of 4, 5 and 6: 10 - 4 - 5 leaves 1, which can't pay 6, and
    // reach has risen by two.
    for (int level = card.level + 1;; ++level, ++reach) {
        const auto upgrade = RefActorUpgrade::Get(rarity, level);
        if (!upgrade || remaining < upgrade->card_cost) break;
        remaining -= upgrade->card_cost;
    }
    // A castle level equal to reach isn't below it, so that card still gets a price.
    if (castle < reach || reach == max_castle_level) return {-1, reach};

    return {CaluExpToCardCount(rarity, RefActorLevelConfig::GetCardLevelFromGrowthLevel_CardBuy(rarity, reach),
                               RefActorLevelConfig::GetCardLevelFromGrowthLevel_CardBuy(rarity, castle), remaining)};
}

}  // namespace tarnhold

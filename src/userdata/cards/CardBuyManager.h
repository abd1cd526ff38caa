#pragma once

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

struct CardItem;

// How many copies of each card the castle's level lets the player buy. It doesn't follow a sync by itself.
class CardBuyManager : public UserDataKeeper {
public:
    struct CardBuyInfo {
        int card_buy_count = 0;      // -1: no more for now
        int castle_limit_level = 0;  // then the growth level that the player's copies reach already
    };

    void Init();
    void RefreshInfoData();
    // A card without an entry counts as one that the player doesn't own.
    void AddCardInfo(const CardItem& card);

    Ptr<const CardBuyInfo> GetCardBuyInfo(int ref_id) const { return dic_card_buy_possible_count.find(ref_id); }
    int GetBuyCardCount(int ref_id) const { return dic_card_buy_possible_count.get(ref_id).card_buy_count; }
    bool CheckBuy(int ref_id) const { return GetBuyCardCount(ref_id) >= 0; }
    // Whether the player's copies reach the last level; the second also holds for a card that stands there.
    bool GetCardMaxLevel(int ref_id, int& castle_limit_level) const;
    bool GetCardMaxLevel(int ref_id) const;
    // The copies that the levels from the first to the last cost, less those at hand.
    static int CaluExpToCardCount(int rarity, int first_level, int last_level, int current_count);

private:
    CardBuyInfo buyInfoOf(const CardItem& card, bool owned) const;

    OrderedMap<int, CardBuyInfo> dic_card_buy_possible_count;
    int max_castle_level = 15;
};

}  // namespace tarnhold

/*
 * Recounts from the player's card list what can be upgraded and what is new, in total and by
 * group. Update builds these figures from nothing and moves the revision on; the sum of copies is
 * kept apart by checkNUpdateTotalCount.
 */
#include "userdata/cards/CardSummery.h"

#include <algorithm>

#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

// Gold is checked for each card alone: with 100 gold, two cards that cost 100 each both count.
bool isUpgradable(const CardItem& card) {
    return !card.is_max_level() && card.count >= card.upgrade_card_cost() &&
           userData().game_data()->gold >= card.upgrade_gold_cost();
}

}  // namespace

void CardSummery::Update() {
    upgradable_count = new_count = {};
    total_upgradable_count = total_new_count = 0;
    list_upgradable_id = {};
    for (const auto& card : userData().card_list()) {
        if (!card->ref_data()) continue;  // newer than our tables
        const int index = card->is_hero() ? 0 : card->tier();
        // A card of tier 4 would count in the totals but in no group.
        const bool has_group = index >= 0 && index < groups;
        if (isUpgradable(*card)) {
            ++total_upgradable_count;
            if (has_group) {
                ++upgradable_count[index];
                list_upgradable_id[index].push_back(card->ref_id);
            }
        }
        if (card->is_newalival()) {
            ++total_new_count;
            if (has_group) ++new_count[index];
        }
    }
    ++_revision;
}

void CardSummery::Reset() {
    total_card_count = 0;
    list_upgradable_id = {};
}

int CardSummery::checkNUpdateTotalCount() {
    int total = 0;
    for (const auto& card : userData().card_list()) total += card->count;
    // Stores the new sum and subtracts the old: 40 then 43 gives 3, and after Reset the whole sum
    // comes back.
    return total - std::exchange(total_card_count, total);
}

bool CardSummery::getCardUpgradeState(int index, int ref_id) const {
    return std::ranges::count(getListUpgradableID(index), ref_id) > 0;
}

}  // namespace tarnhold

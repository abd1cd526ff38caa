/*
 * Fills one line of a pack's contents with an icon, a title and an amount, for cards of one rarity
 * or for gold. Setup picks the icon and title, and showRange lays out the amount on one line or
 * two.
 */
#include "ui/collection/packs/UIOpenCardPack_Item.h"

#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

// Rarity counts from 1, while the card icons are asked for from 0.
void UIOpenCardPack_Item::Setup(int reward_type, int rarity, int min, int max) {
    if (reward_type == RewardType::card) {
        Icons::GetCardIconRarity(rarity - 1, into(icon_reward));
        txt_title->text = StringManager::GetRarity(rarity);
        setShown(txt_reward_count_second, false);
        // Cards with equal bounds show a single amount, but gold is written as a range even then.
        showRange(times(min), min == max ? std::nullopt : std::optional(max));
    } else if (reward_type == RewardType::gold) {
        Icons::GetPaymentIcon(RewardType::gold, 0, into(icon_reward));
        txt_title->text = uiText("LEAGUE_INFP_GOLD");
        showRange(numberText(min), max);
    }
    node()->setActive(true);
}

void UIOpenCardPack_Item::showRange(const std::string& from, std::optional<int> to) {
    // An empty optional compares as less than any number, so a single amount stays on one centred
    // line. An upper bound of 1000 still fits on one line; 1001 takes two.
    const bool two_lines = to > 1000;
    txt_reward_count->align = two_lines ? engine::Align::middleLeft : engine::Align::middleCenter;
    txt_reward_count->node()->setSize({two_lines ? 58.322f : 44.8f, 27.2f});
    txt_reward_count->text = to ? formatText(two_lines ? " {0} \n      ~{1}" : "{0}~{1}", from, *to) : from;
}

}  // namespace tarnhold

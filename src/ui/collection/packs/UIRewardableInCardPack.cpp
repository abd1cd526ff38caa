/*
 * Sums up a pack for one league by its guaranteed cards and its least gold. SetPackageType looks
 * up the pack and its result row, then gives each guaranteed rarity the next slot through fill,
 * and gold comes last. It doesn't hide slots it leaves unused, so Reset has to run before the same
 * component shows another pack.
 */
#include "ui/collection/packs/UIRewardableInCardPack.h"

#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/pack_info/PackContents.h"

namespace tarnhold {

using namespace collection;

bool UIRewardableInCardPack::SetPackageType(int packID, int leagueRefID,
                                            const std::vector<Shared<Sprite>>& rewardIcons) {
    const auto pack = RefDataManager::GetRefData<RefCardPack>(packID);
    const auto result = RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(packID, leagueRefID));
    // The refusal comes before anything is touched, so a pack that can't be shown leaves the node
    // as it was.
    if (!pack || (pack->drop_type != 1 && pack->drop_type != 3) || !result) return false;
    node()->setActive(true);
    txt_title->text = StringManager::GetCardPackName(packID);
    setSprite(icon_pack, pack->icon);

    const PackContents contents(*result, false);
    std::size_t slot = 0;
    // Slots are used up only by rarities that are shown, so there are no gaps: with only rare and
    // hero guaranteed, they take slots 0 and 1. The icon is still picked by rarity, since index 0
    // is the gold icon.
    for (const int rarity : {Rarity::normal, Rarity::rare, Rarity::unique, Rarity::hero, Rarity::legend}) {
        if (contents.sure(rarity) < 1 || slot >= rewardIcons.size()) continue;
        fill(slot++, rarity < std::ssize(rewardIcons) ? rewardIcons[rarity] : nullptr, times(contents.sure(rarity)));
    }
    if (slot < rewardIcons.size() && contents.hasGold())
        fill(gold_to_last_slot ? txt_amount.size() - 1 : slot, rewardIcons[0], formatText("{0}~", result->gold_min));
    return true;
}

// Both lists are read with at(), so a slot beyond either of them throws.
void UIRewardableInCardPack::fill(std::size_t slot, Shared<Sprite> icon, std::string amount) {
    shownIfFound(icon_card.at(slot))(std::move(icon));
    showText(txt_amount.at(slot), std::move(amount));
}

void UIRewardableInCardPack::Reset() {
    node()->setActive(false);
    showAll(icon_card, false);
    showAll(txt_amount, false);
}

}  // namespace tarnhold

/*
 * Turns the columns of card pack rows into what callers ask for: a rarity number from an icon, a
 * pack's first result key, and a split of fractional card counts into whole cards and chances. The
 * two split methods read the same counts, so their results belong together.
 */
#include "refdata/shop/RefCardPack.h"

#include <array>

#include "core/constants/Const.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace Rarity = GameConst::RefActor::Rarity;

int RefCardPack::GetRandomCardRarityKey() const {
    // The position gives the result, so this order must stay: icon_shop_uniquecard at index 2
    // returns 3.
    constexpr std::array<std::string_view, 5> icons{"icon_shop_normalcard", "icon_shop_rarecard",
                                                    "icon_shop_uniquecard", "icon_shop_legendcard",
                                                    "icon_shop_herocard"};
    for (std::size_t i = 0; i < icons.size(); ++i)
        if (icon == icons[i]) return static_cast<int>(i) + 1;
    return 0;
}

void RefCardPackResult::PostLink_Static() {
    // Without the clear, the check below would keep keys from an earlier run. The first row met
    // for a pack wins, and later rows of that pack are passed over.
    _dic_result_key.clear();
    for (const auto& [key, row] : allRows<RefCardPackResult>())
        if (!_dic_result_key.contains(row->card_pack_ref_id)) _dic_result_key.add(row->card_pack_ref_id, key);
}

void RefCardPackResult::getFixedCardCount(OrderedMap<int, int>& dic_out) const {
    // Screens show a normal card even where its count is below 1.
    if (normal_count > 0) dic_out.add(Rarity::normal, toInt32(normal_count));
    // A rare_count of 2.25 adds 2 here and 0.25 in getBounusCount; a count of 0.25 gets no entry
    // here.
    for (const auto& [rarity, count] : {std::pair{Rarity::rare, rare_count},
                                        {Rarity::unique, unique_count},
                                        {Rarity::hero, hero_count},
                                        {Rarity::legend, legend_count}})
        if (toInt32(count) >= 1) dic_out.add(rarity, toInt32(count));
}

void RefCardPackResult::getBounusCount(OrderedMap<int, float>& dic_out) const {
    for (const auto& [rarity, count] : {std::pair{Rarity::rare, rare_count},
                                        {Rarity::unique, unique_count},
                                        {Rarity::hero, hero_count},
                                        {Rarity::legend, legend_count}}) {
        // A whole count leaves 0 and so gets no entry.
        const float fraction = count - static_cast<float>(toInt32(count));
        if (fraction > 0) dic_out.add(rarity, fraction);
    }
}

}  // namespace tarnhold

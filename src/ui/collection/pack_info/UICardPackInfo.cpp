/*
 * Shows the contents of one pack in a tooltip beside a target node. Opening clears the previous
 * contents, picks the layout for fixed results or for ranges, fills it and places the tooltip.
 * While it is open, each frame checks that the target is still there, and touch events may close
 * it. The target is shared by these steps: clearing it stops the frame check.
 */
#include "ui/collection/pack_info/UICardPackInfo.h"

#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/pack_info/PackContents.h"
#include "ui/collection/pack_info/UICardPackInfo_Item.h"
#include "ui/collection/packs/UIOpenCardPack_Item.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/lobby/main/UIMain.h"

namespace tarnhold {

using namespace collection;

void UICardPackInfo::open(int pack_id, int league_id, Ref<Node> target, int level, bool bound_height) {
    // This must come first, since it also wipes the ids and the target that are set below.
    RemeveTooltipItem();
    _bound_max_height = bound_height;
    pick_check = false;
    _packID = pack_id;
    _leagueRefID = league_id;
    if (const auto pack = RefDataManager::GetRefData<RefCardPack>(pack_id)) {
        Show();
        const bool has_ranges = pack->use_result2();
        // Only the local league changes, for the row and the title; leagueRefID() still answers
        // what the caller passed. Packs with skill rewards use league 0, and ranking packs use the
        // champions league.
        if (!has_ranges && pack->use_skill_reward())
            league_id = 0;
        else if (!has_ranges && pack->isRankingPack())
            league_id = RefLeague::champions_league_id;
        showOnly(tr_type_root, has_ranges ? 1 : 0);
        txt_title->text = PackContents::title(pack_id, league_id);
        // The window is already shown by now, so a pack without a result row hides it again.
        if (!(has_ranges ? SetupCashCardPack(*pack) : SetupBasic(*pack, league_id, level))) Hide();
    }
    tr_target = target;
    SnapTooltip();
}

void UICardPackInfo::RemeveTooltipItem() {
    _cardpack_info_list.clear();
    _packID = _leagueRefID = -1;
    tr_target = nullptr;
}

bool UICardPackInfo::SetupBasic(const RefCardPack& pack, int league_id, int level) {
    auto result = RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(pack.id, league_id));
    // With no row for this league, the key made from the pack alone is tried before giving up.
    if (!result)
        result = RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::getResultKey_from_RefID(pack.id));
    if (!result) return false;

    const PackContents contents(*result, pack.use_skill_reward(), level);
    if (contents.hasGold()) txt_goldCount->text = contents.goldText();
    // A share of 2.25 makes two lines: a count of 2 among the sure cards and 25% among the
    // chances.
    for (const int rarity : PackContents::listed_rarities) {
        if (contents.sure(rarity) > 0) addLine(tr_expend_root, times(contents.sure(rarity)), rarity);
        if (contents.chance(rarity) > 0) addLine(tr_percentage_root, chanceText(contents.chance(rarity)), rarity);
    }
    if (contents.total() > 0) txt_totalCount->text = times(contents.total());
    return true;
}

void UICardPackInfo::addLine(Ref<Node> root, const std::string& count, int rarity) {
    const auto line = _cardpack_info_list.add(desc_source, root);
    // Each new line goes to the top, so rarities added as 2, 3, 5, 4 read 4, 5, 3, 2 from top to
    // bottom.
    line->node()->moveFirst();
    line->Setup(count, rarity);
}

std::string UICardPackInfo::chanceText(float chance) const {
    // Chances under 0.01 would round to 0% or 1%, so they share one text. Halves round to the even
    // number: 0.125 is 12.5 and shows as 12.
    return chance < 0.01f ? "~1%"
                          : formatText("{0:N0}<size={1}>%</size>", roundHalfEven(chance * 100), bonus_font_size);
}

bool UICardPackInfo::SetupCashCardPack(const RefCardPack& pack) {
    const auto row = RefDataManager::GetRefData<RefCardPackResult2>(pack.id);
    if (!row) return false;
    // By rarity; 0 is gold.
    const Float2 ranges[]{{row->gold_min, row->gold_max},
                          {row->normal_count_min, row->normal_count_max},
                          {row->rare_count_min, row->rare_count_max},
                          {row->unique_count_min, row->unique_count_max},
                          {row->legend_count_min, row->legend_count_max},
                          {row->hero_count_min, row->hero_count_max}};
    // Rows from an earlier pack are hidden first, as this one may need fewer.
    showAll(_list_info_item2, false);
    int used = 0;
    for (int rarity = 0; rarity < std::ssize(ranges); ++rarity) {
        const auto [least, most] = ranges[rarity];
        // A range counts only if both ends are above zero. Skipped ranges don't advance the row
        // index, so the rows stay packed from 0.
        if (least <= 0 || most <= 0) continue;
        _list_info_item2.take(used++, lucky_pack_source, tr_lucky_pack_root)
            ->Setup(rarity == 0 ? RewardType::gold : RewardType::card, rarity, toInt32(least), toInt32(most));
    }
    return true;
}

void UICardPackInfo::SnapTooltip() {
    // The layout is rebuilt before placing, so that the new texts count in the size that is kept
    // inside the bound.
    engine::rebuild(rootBase);
    moveOnto(rootTooltip, tr_target);
    // The sideways shift of an earlier placement is undone here; otherwise it would carry over
    // into the next correction.
    rootBase->setAnchoredPosition({0, rootBase->anchoredPosition().y});
    keepInside(rootBase, rootBound);
    const float max_height = UIMain::have_notch() ? 130 : 155;
    const Float3 place = rootTooltip->position();
    if (_bound_max_height && place.y >= max_height) rootTooltip->setPosition({place.x, max_height, 0});
}

void UICardPackInfo::onFrame() {
    // An empty handle means no target was set, and nothing is done. A handle that was set but no
    // longer tests true means the target is gone, so the next check hides the tooltip.
    if (tr_target == Ref<Node>()) return;
    if (!tr_target || !tr_target->activeInScene())
        Hide();
    else if (rootTooltip->scale().x != 1)
        SnapTooltip();
}

void UICardPackInfo::OnTouchEvent(int type) {
    // The first press after opening only sets the flag; the second one closes. Other event types
    // don't set it, because the type is tested first.
    if (type == UITouchManager::down && std::exchange(pick_check, true)) OnClose();
}

void UICardPackInfo::OnClose() {
    _bound_max_height = false;
    RemeveTooltipItem();
    Hide();
}

int UICardPackInfo::TotalcountCalculation(const Row<RefCardPackResult>& result) {
    // Research is left out of this total, and a missing row counts as 0.
    return result ? PackContents(*result, false).total() : 0;
}

}  // namespace tarnhold

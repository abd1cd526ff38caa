/*
 * Fills a tooltip with the contents of a pack, or with a number of cards of one rarity, and places
 * it beside a target node. Both ways in keep the same order: clear the old state, openAt to
 * remember the target and show the window, write the texts, then SnapPosition, which measures the
 * filled layout. From then on onFrame closes the tooltip once the target is gone or, when armed,
 * at a touch.
 */
#include "ui/collection/pack_info/UINewCardPackInfo.h"

#include "engine/loop/DelayedCalls.h"
#include "match/client/input/FieldInputModule.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/pack_info/CardPack_Item.h"
#include "ui/collection/pack_info/PackContents.h"
#include "ui/collection/pack_info/UICardPackInfo_Item.h"
#include "ui/framework/base/UIOverlay.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

using namespace collection;

// A ranking pack is read in the champions league, any other in the player's current one. Without a
// result row for that league the tooltip closes instead of opening.
void UINewCardPackInfo::Show(int pack_id, int, Ref<Node> target, bool check_filed_touch, float touch_check_delay) {
    clear();
    const auto pack = RefDataManager::GetRefData<RefCardPack>(pack_id);
    if (!pack) return;
    const int league = pack->isRankingPack() ? RefLeague::champions_league_id : userData().league()->cur_league_id();
    const auto result = pack->use_result2() ? nullptr : ClientCardPackResultSearcher::FindCardPackResult(*pack, league);
    if (!result) return OnClose();

    openAt(target, check_filed_touch, touch_check_delay);
    showContents(*pack, *result);
    CardPack_Item::showLimits(*pack, img_tier, img_roleType);
    txt_title->text = PackContents::title(pack_id, league);
    SnapPosition();
}

void UINewCardPackInfo::ShowFixedRarityCardPack(int reward_ref_id, int amount, Ref<Node> target, bool check_filed_touch,
                                                float touch_check_delay) {
    clear();
    openAt(target, check_filed_touch, touch_check_delay);
    txt_title->text = StringManager::FindString(RewardType::card_by_rarity, reward_ref_id);
    txt_total_card_count->text = times(amount);
    setShown(gold_root, false);
    showAll(std::array{img_tier, img_roleType}, false);
    // The first line serves whatever the rarity, since it is the only one shown. The reward id is
    // itself the rarity.
    card_items[0]->Setup(numberText(amount), reward_ref_id);
    SnapPosition();
}

void UINewCardPackInfo::clear() {
    showAll(card_items, false);
    _target = nullptr;
    // A delayed call left from the last opening would arm the touch check of the next one too
    // early.
    engine::cancel(this, "ActiveTouchState");
}

void UINewCardPackInfo::openAt(Ref<Node> target, bool check_filed_touch, float touch_check_delay) {
    _target = target;
    // With a delay of 0.5 the check starts off and ActiveTouchState turns it on later; with a
    // delay of 0 it is on at once.
    const bool waits = check_filed_touch && touch_check_delay > 0;
    _check_filed_touch = check_filed_touch && !waits;
    if (waits) engine::after(this, touch_check_delay, "ActiveTouchState");
    Show();
    txt_card_desc->text = uiText("SHOP_PURCHASE_LOOTBOX_CARD_DESC");
}

void UINewCardPackInfo::showContents(const RefCardPack& pack, const RefCardPackResult& result) {
    const PackContents contents(result, pack.use_skill_reward());
    setShown(gold_root, contents.hasGold());
    txt_total_gold->text = contents.goldText();
    // Rarity 3 goes to card_items[2]. A rarity without a sure card stays hidden, as clear() left
    // it.
    for (const int rarity : PackContents::listed_rarities)
        if (contents.sure(rarity) > 0) card_items[rarity - 1]->Setup(times(contents.sure(rarity)), rarity);
    if (contents.total() > 0) txt_total_card_count->text = times(contents.total());
}

// The panel opens towards the middle of the screen.
void UINewCardPackInfo::SnapPosition() {
    // The texts have just changed, so the layouts are rebuilt before size() is read below.
    for (const Ref<Node>& root : {item_root, info_root, layout_root}) engine::rebuild(root);
    constexpr float corner = 22;  // the pointer keeps off
    moveOnto(pivot_root, _target);
    const Float3 place = node()->toLocal(_target->worldPosition());
    const Float2 size = layout_root->size();
    // For a panel of 400 by 300 and a target at (-200, 100) the offset is (180, -180), to the
    // right and down.
    layout_root->setAnchoredPosition({size.x * (place.x < 0 ? 0.45f : -0.45f), size.y * (place.y < 0 ? 0.6f : -0.6f)});
    keepInside(layout_root, node());

    const int side = place.y < 0 ? 1 : 0;
    showOnly(tail_root, side);
    const float reach = size.x / 2 - corner;
    // The tail is placed after keepInside, which may have moved the panel away from the target. At
    // a width of 400 it stays within -178 and 178. The width must be at least 44, because
    // std::clamp needs its lower bound not to exceed the upper.
    const Float2 tail{std::clamp(layout_root->toLocal(_target->worldPosition()).x, -reach, reach),
                      tail_root[side]->anchoredPosition().y};
    tail_root[side]->setAnchoredPosition(tail);
}

void UINewCardPackInfo::onFrame() {
    const bool touched =
        _check_filed_touch && (FieldInputModule::IsTouchDown(false) || FieldInputModule::IsTouchDrag(false));
    if (touched || !_target || !_target->activeInScene()) OnClose();
}

Shared<CardPackTooltipData> CardPackTooltipData::Make(int type, int id) {
    const auto data = makeShared<CardPackTooltipData>();
    data->reward_type = type;
    data->reward_ref_id = id;
    return data;
}

// Only reward_ref_id counts here, as the pack id. The touch check stays off, so the tooltip lasts
// until CloseTooltip or until from_rect goes inactive.
void CardPackTooltipData::OnOpenTooltip(Ref<Node> from_rect) {
    UINewCardPackInfo::instance()->Show(reward_ref_id, userData().league()->cur_league_id(), from_rect);
}

void CardPackTooltipData::CloseTooltip() {
    UINewCardPackInfo::instance()->Hide();
}

}  // namespace tarnhold

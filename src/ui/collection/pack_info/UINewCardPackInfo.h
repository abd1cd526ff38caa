#pragma once

#include "ui/framework/base/UISingleton.h"
#include "ui/framework/views/Tooltips.h"

namespace tarnhold {

class UICardPackInfo_Item;
struct RefCardPack;
struct RefCardPackResult;

// The tooltip that tells what a pack holds, wherever one is offered.
class UINewCardPackInfo : public UIWindow<UINewCardPackInfo> {
public:
    Ref<Node> pivot_root;  // lies on the target
    Ref<Node> layout_root, info_root, gold_root, item_root;
    std::array<Ref<Node>, 2> tail_root;  // for a target in the upper half, and in the lower
    Ref<Text> txt_title, txt_card_desc, txt_total_gold, txt_total_card_count;
    std::array<Ref<UICardPackInfo_Item>, 5> card_items;  // by rarity - 1
    Ref<Image> img_tier, img_roleType;

    using UIWindow::Show;
    // The contents are those of the player's league, whichever is given. With check_filed_touch any touch after the delay closes it.
    void Show(int pack_id, int league_id, Ref<Node> target, bool check_filed_touch = false,
              float touch_check_delay = 0);
    // For so many cards of one rarity.
    void ShowFixedRarityCardPack(int reward_ref_id, int amount, Ref<Node> target, bool check_filed_touch = false,
                                 float touch_check_delay = 0);
    bool CheckEqaulTarget(Ref<Node> tr_check) const { return _target && _target == tr_check; }
    void OnClose() { node()->setActive(false); }
    void ActiveTouchState() { _check_filed_touch = true; }
    void onFrame() override;

    FIELDS(UINewCardPackInfo, pivot_root, layout_root, info_root, gold_root, item_root, tail_root, txt_title,
           txt_card_desc, txt_total_gold, txt_total_card_count, card_items, img_tier, img_roleType)
    BUTTONS(UINewCardPackInfo, OnClose)
    CALLS(UINewCardPackInfo, ActiveTouchState)

private:
    void clear();
    void openAt(Ref<Node> target, bool check_filed_touch, float touch_check_delay);
    void showContents(const RefCardPack& pack, const RefCardPackResult& result);
    void SnapPosition();

    Ref<Node> _target;
    bool _check_filed_touch = false;
};

// Opens it from the touch tooltips of the events.
class CardPackTooltipData : public ITooltipData {
public:
    static Shared<CardPackTooltipData> Make(int type, int id);

    void OnOpenTooltip(Ref<Node> from_rect) override;
    void CloseTooltip() override;

    int reward_type = 0, reward_ref_id = 0;
};

}  // namespace tarnhold

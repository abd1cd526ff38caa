#pragma once

#include "ui/collection/cards/UpgradeInfo.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIUpgrade_Card;
class UIUpgrade_Castle;
struct CardItem;

// Celebrates a card's new level, and then the castle's if that has risen with it.
class UIUpgradeComplete : public UIWindow<UIUpgradeComplete> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Timeline> _time_line_unit_up, _time_line_castle_up;
    Ref<Button> btn_ok;
    Ref<Text> txt_touch;
    Ref<Node> eff_card_upgrade, eff_castle_upgrade;
    Ref<UIUpgrade_Card> _upgrade_card;
    Ref<UIUpgrade_Castle> _upgrade_castle;

    static UpgradeInfo GetUpgradeInfo(const Shared<CardItem>& card) { return UpgradeInfo::of(*card); }

    void InitSingleton() override;
    // Before the request: notes how the castle and the card stand.
    void PrepareUpgradeInfo(const Shared<CardItem>& card, float legend_ratio);
    // As if the castle had just risen by one level.
    void SetPrepareTestLvUp();
    void Show_CardUpgrade();
    void Show_CastleUpgrade(bool after_card_up = false);
    void Show() override;
    // Leads back to the card's information when it can be upgraded once more.
    void Hide() override;

    bool is_counting() const;
    // For a moment after the counts were cut short, taps do nothing.
    bool force_delay() const;

    void OnBtnOk();
    void OnBtnBack() { OnBtnOk(); }
    void OnClose();
    void OnActiveLvEffect();

    FIELDS(UIUpgradeComplete, background, _time_line_unit_up, _time_line_castle_up, btn_ok, txt_touch, eff_card_upgrade,
           eff_castle_upgrade, _upgrade_card, _upgrade_castle)
    BUTTONS(UIUpgradeComplete, OnBtnOk, OnBtnBack)
    CALLS(UIUpgradeComplete, OnActiveLvEffect)

private:
    static constexpr float force_end_final_delay = 1;

    void celebrate(Ref<Timeline> timeline, const std::string& sound);
    void completeCounts();

    UpgradCastleInfo _castle_upgrade_info;
    float preve_legend_ratio = 0;
    bool start_card_upgrade = false;
    double _lock_remain_time = 0;
};

}  // namespace tarnhold

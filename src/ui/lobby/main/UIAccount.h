#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/picture/Layer.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIScreenLock.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class AccountLayer;

// The bar at the top of the lobby. It follows the player's data, but leaves out gold and rubies that are still flying in:
// each icon that lands counts a step up.
class UIAccount : public UIWindow<UIAccount> {
public:
    Ref<Node> tr_pivot, tr_icon_target, tr_gold_base, tr_skill_new_noti;
    Ref<Text> level, account_name, vip_level, gold, cash;
    Ref<DText> guild_name;
    Ref<Image> icon_gold, icon_ruby, icon_vip, icon_honor, img_name_tag;
    Ref<Button> btn_profile;
    Ref<Slider> slider_exp_gague;
    engine::Ease gauge_effct_ease_type = engine::Ease::quadOut;
    float exp_eff_duration = 1;
    Ref<Animator> animator_obtain;
    Ref<CanvasGroup> cg_all;
    Ref<Canvas> canvas;

    bool layerOverrided = false;  // a screen has lifted it, and will put it back

    void InitSingleton() override;
    void InitUserData() override;

    // ---- what it shows

    void UpdateGameInfo();
    void onRefDataReloaded() override {
        RefreshGold();
        RefreshCash();
    }
    void UpdatePlayerIcon();
    void UpdatePlayerVIPLevel();
    void RefreshGold();
    void RefreshCash();
    void OnChangeLanguage();
    int ViewExp() const { return _pre_exp; }
    void RefreshNewNoti() {}
    Routine ProcessCastleUpgrade_();

    // ---- money on its way

    // Gold or rubies that the player owns but has yet to see arrive: the bar leaves them out while one lives, and each
    // icon that lands brings a part. The icons carry it as their cargo, so it ends with them, however they end.
    // It holds what the bar doesn't show yet, so it is made at once after the merge.
    class Arrival {
    public:
        static constexpr std::int64_t everything = std::numeric_limits<std::int64_t>::max();

        explicit Arrival(bool is_gold, int icons = 0, std::int64_t most = everything);
        Arrival(const Arrival&) = delete;
        Arrival& operator=(const Arrival&) = delete;
        ~Arrival();

    private:
        friend UIAccount;
        Ref<UIAccount> _bar;
        bool _is_gold;
        int _icons;  // still in the air
        std::int64_t _amount = 0;
    };
    // All that has come, where no icon brings it.
    struct Unseen {
        Arrival gold{true}, rubies{false};
    };
    // Also until it has counted to the end.
    bool awaitsMoney() const;

    void OnMoveIconCompleteGold() { onIconLanded(_gold); }
    void OnMoveIconCompleteRuby() { onIconLanded(_ruby); }
    void OnMoveIconCompleteVIPPoint();
    void OnMoveIconCompleteCard();

    // ---- its place and look

    void SetShow(bool show);
    void RefreshPickState(bool pick);
    void SetGrayScale(bool grayscale);
    void LockAppearUI(bool locked) { lockAppearing(node(), locked); }
    void SetSortingOrder(engine::Layer layer, int order);
    void RestoreLayer() { SetSortingOrder(engine::Layer::PuppetOverlay, 4); }
    float layout_height() const { return node()->anchoredPosition().y + node()->size().y; }

    // ---- its buttons

    void RegistAccountLayer(Ref<AccountLayer> layer);
    void SetTutorialLock(bool locked) { _tutorial_lock = locked; }

    void OnBtnProfile();
    void OnBtnPlus(int index);  // 0 rubies, 1 gold
    void OnBtnOption();
    void OnBtnBubbleMenu();
    void OnBtnVipOpen();

    void onEnabled() override;
    void onFrame() override;

    FIELDS(UIAccount, tr_pivot, tr_icon_target, tr_gold_base, tr_skill_new_noti, level, account_name, vip_level, gold,
           cash, guild_name, icon_gold, icon_ruby, icon_vip, icon_honor, img_name_tag, btn_profile, slider_exp_gague,
           gauge_effct_ease_type, exp_eff_duration, animator_obtain, cg_all, canvas)
    BUTTONS(UIAccount, OnBtnProfile, OnBtnPlus, OnBtnOption, OnBtnBubbleMenu, OnBtnVipOpen)
    CALLS(UIAccount, OnMoveIconCompleteGold, OnMoveIconCompleteRuby, OnMoveIconCompleteVIPPoint, OnMoveIconCompleteCard)

private:
    struct Counter {
        bool is_gold;
        std::int64_t shown = 0;  // or counted to
        std::vector<Arrival*> arrivals = {};

        std::int64_t due() const;
    };

    Counter& counterOf(bool is_gold) { return is_gold ? _gold : _ruby; }
    Ref<Text> labelOf(const Counter& counter) const { return counter.is_gold ? gold : cash; }
    void write(Counter& counter);
    Routine followMoney();
    void onIconLanded(Counter& counter);
    Routine restoreLayerWhenQuiet();

    void showExperience();
    void runGauge(float to, float seconds, bool locks_screen);
    void CompleteExpGaugeEase();

    Counter _gold{true}, _ruby{false};
    int _game_data_revision = -1;

    int _pre_level = -1, _pre_exp = -1;  // as the gauge shows them
    float exp_eff_destChargeRatio = 0;   // the way that it has yet to go, in its own widths
    engine::Tween _gauge_tween;
    std::optional<UIScreenLock::Hold> _gauge_lock;  // while a level is filled up

    Ref<AccountLayer> active_account_layer;
    bool _tutorial_lock = false;
};

}  // namespace tarnhold

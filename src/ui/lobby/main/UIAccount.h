#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/picture/Layer.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class AccountLayer;

// The bar at the top of the lobby. It follows the player's data, unless a screen has locked it to let a reward fly in:
// then each icon that lands counts a step up, and the last one releases it.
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

    bool last_obtain_list_remove_to_unlock = false;  // the last icon releases it at once, not a second later
    bool layerOverrided = false;                     // a screen has lifted it, and will put it back

    void InitSingleton() override;
    void InitUserData() override;

    // ---- what it shows; these write whether it is locked or not

    void UpdateGameInfo();
    void UpdatePlayerIcon();
    void UpdatePlayerVIPLevel();
    void RefreshGold();
    void RefreshCash();
    void OnChangeLanguage();
    int ViewExp() const { return _pre_exp; }
    void RefreshNewNoti() {}
    Routine ProcessCastleUpgrade_();

    // ---- the lock

    // Unlocking writes gold and rubies at once.
    void LockUpdate(bool block);
    void SetUnlockUpdate() { LockUpdate(false); }
    // Before an answer with rewards is merged: locks, and notes from where to count.
    void LockUpdate_SaveValue();
    bool IsLockUpdate() const { return _lock_update || _freezes > 0; }
    // Keeps its figures as they are while one lives: for callbacks and routines, which may end with their screen.
    class Freeze {
    public:
        Freeze() : _bar(instance()) { ++_bar->_freezes; }
        Freeze(const Freeze&) = delete;
        Freeze& operator=(const Freeze&) = delete;
        ~Freeze() {
            if (_bar) --_bar->_freezes;
        }

    private:
        Ref<UIAccount> _bar;
    };
    // For routines that let several rewards fly in turn: while one lives, an unlock waits for it.
    class Hold {
    public:
        Hold() : _bar(instance()) { ++_bar->_holds; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
        ~Hold();

    private:
        Ref<UIAccount> _bar;
    };
    std::int64_t saved_pre_gold() const { return _gold.saved; }
    std::int64_t saved_pre_ruby() const { return _ruby.saved; }
    // Only while it is locked.
    void LockedPreGoldAdd(int amount) { addWhileLocked(_gold, amount); }
    void LockedPreRubbyAdd(int amount) { addWhileLocked(_ruby, amount); }

    // So many icons of a reward type are coming; in the second form in stretches, each up to a balance.
    void SetupObainIncrease(int obtain_type, int obtain_count);
    void SetupObainIncrease2(int obtain_type, const std::vector<int>& obtain_count,
                             const std::vector<std::int64_t>& obtain_reward);
    bool IsObtainIng() const { return !_gold.steps.empty() && !_ruby.steps.empty(); }
    void ProductStop();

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
    void SetBlockCanvasUpdate(bool) {}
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
        std::int64_t saved = 0;               // at the lock
        std::int64_t counted = 0;             // where the running count goes; 0: none runs
        std::deque<std::int64_t> steps = {};  // one for each icon in the air

        std::int64_t live() const;
        void addSteps(std::int64_t from, std::int64_t to, int count);
    };

    void write(const Counter& counter, std::int64_t value);
    void addWhileLocked(Counter& counter, int amount);
    void onIconLanded(Counter& counter);
    bool hasSteps() const { return !_gold.steps.empty() || !_ruby.steps.empty(); }
    Routine unlockWhenQuiet();
    Routine restoreLayerWhenQuiet();

    void showExperience();
    void runGauge(float to, float seconds, bool locks_screen);
    void CompleteExpGaugeEase();

    Counter _gold{true}, _ruby{false};
    int _obtain_increase_vip_point = 0;
    bool _lock_update = false;
    int _holds = 0, _freezes = 0;
    bool _unlocks_after_holds = false;
    double _next_stop_effect = 0;  // game time
    engine::RoutineHandle _unlocking;
    int _game_data_revision = -1;

    int _pre_level = -1, _pre_exp = -1;  // as the gauge shows them
    float exp_eff_destChargeRatio = 0;   // the way that it has yet to go, in its own widths
    engine::Tween _gauge_tween;

    Ref<AccountLayer> active_account_layer;
    bool _tutorial_lock = false;
};

}  // namespace tarnhold

#pragma once

#include <functional>

#include "ui/framework/base/UISingleton.h"
#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

// The way to the battle pass, with a gauge of the present step. Its template is "shortcut_pass".
class UISC_BattlePass : public MainBattleShorCut {
public:
    Ref<Image> img_bg, img_bg_deck, img_title_bg;
    Ref<CanvasGroup> bg_alpha_controller;
    Color normal_deco_tint, rewardable_deco_tint;
    Ref<Node> active_deco, complete_once_effect_deco, effect_guage, rt_upgradable, rt_rewardable;
    Ref<DText> txt_title;
    Ref<Text> txt_guage_value, txt_pass_count;
    Ref<Slider> sld_guage;
    Ref<Animator> animator;

    bool has_notice() const override { return rt_rewardable->active(); }
    void set_has_notice(bool notice) override;
    void InitUI() override;
    void Refresh() override;
    void RefreshNotice() override;
    void OnChangeLanguage();
    void OnBtnSelect() override;

    // Runs the gauge up to the player's points. The callback comes exactly once, when the caller may go on.
    void UpdateWithEffect(std::function<void()> move_next_trigger);
    void EndBattleEffectMoveNextStep();
    void ForcePointAdd(int points);

    void onDisabled() override;

    FIELDS(UISC_BattlePass, img_bg, img_bg_deck, img_title_bg, bg_alpha_controller, normal_deco_tint,
           rewardable_deco_tint, active_deco, complete_once_effect_deco, effect_guage, rt_upgradable, rt_rewardable,
           txt_title, txt_guage_value, txt_pass_count, sld_guage, animator)
    BUTTONS(UISC_BattlePass, OnBtnSelect)
    CALLS(UISC_BattlePass, EndBattleEffectMoveNextStep)

private:
    void showPresentStep();
    void showValue(float value);
    void writeValue(float value);
    Routine StartGaugeUp_(int from, int to_step, int to);
    Routine StartGauge_(float duration, float from, float to);
    Routine CheckTimeoutAndCallback(double delay);

    float current_value = 0;
    int current_step = -1;
    bool is_update_effect = false;
    std::function<void()> endbattleeffect_move_next_callback;
};

}  // namespace tarnhold

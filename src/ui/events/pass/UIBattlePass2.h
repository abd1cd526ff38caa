#pragma once

#include <functional>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
class UIBattlePassItemOwner;
class UIBattlePassPageReward;

// The battle pass: the season, the player's points, and the list of its steps. It sends the requests of all of them.
class UIBattlePass2 : public UIWindow<UIBattlePass2> {
public:
    using Granted = std::function<void(const MsgPackMessage& answer)>;

    Ref<UIBlurredBackground> background;
    Ref<Node> rt_pivot, tr_step, tr_reward, tr_remain_time, rt_premium_used, tr_premium_activate_effect;
    Ref<Button> btnt_buy_premium;
    Ref<Slider> sl_point;
    Ref<Image> img_title_back;
    Ref<Text> txt_season, txt_title, txt_current_step, txt_progress_point, txt_remain_time;
    Ref<Node> tr_effect_gauge_income, ps_effect_step, ps_effect_complete;
    Ref<Animator> animatpr_gauge_income, animator_battlepass;
    Ref<UIBattlePassPageReward> page_reward;

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void HideNLockAni() override;
    void setup();
    // Another season may have begun, or another step have opened.
    void refreshUI();
    void SetPremiumActivating() { tr_premium_activate_effect->setActive(true); }

    bool first_show_product() const { return _first_show_product; }
    bool call_get_reward() const { return _call_get_reward; }
    int last_set_point() const { return _last_set_point; }  // the points that the gauge shows

    // The callback hears whether the points were bought.
    void OnBtnBuyPoint(std::function<void(bool)> callback);
    // The mask has 1 for the free rewards, 2 for the premium ones. Both callbacks come only after a success.
    void callGetStepReward(int start, int end, int bit_mask, Granted result_callback);
    void callGetExtraPointReward(Granted result_callback);

    // Fills the gauge, when the player has other points than it shows.
    void check_N_ProductGetPoint();
    void addMoveCount(int move_count) { _move_count += move_count; }
    void OnCompleteMoveHonoeIcon();
    void productChangeLevel();
    void OnAnimationProcess(int index);

    void OnBtnShowPremiumBuy();
    void OnBtnClose();
    void OnPickProfile() { OnBtnClose(); }

    void onFrame() override;

    FIELDS(UIBattlePass2, background, rt_pivot, tr_step, tr_reward, tr_remain_time, rt_premium_used,
           tr_premium_activate_effect, btnt_buy_premium, sl_point, img_title_back, txt_season, txt_title,
           txt_current_step, txt_progress_point, txt_remain_time, tr_effect_gauge_income, ps_effect_step,
           ps_effect_complete, animatpr_gauge_income, animator_battlepass, page_reward)
    BUTTONS(UIBattlePass2, OnBtnShowPremiumBuy, OnBtnClose)
    CALLS(UIBattlePass2, OnPickProfile, OnAnimationProcess, OnCompleteMoveHonoeIcon, addMoveCount, hideIncome)
    CUES("levelup: 0 1 2")

private:
    void refreshGauge();
    void refreshState();
    void showPoints(float points);
    void showStep(int step);
    void hideIncome() { tr_effect_gauge_income->setActive(false); }
    void onClosed();
    Routine fillGauge();
    void showFilling(float value, float from);
    void finishFilledRow();

    bool _product_gauge = false;  // it is being filled
    bool _first_show_product = false, _call_get_reward = false;
    int _last_set_point = 0, _prev_step_id = 0, _move_count = 0;
    int _product_sub_point = 0;  // of the steps that the filling has passed
    Ref<UIBattlePassItemOwner> _last_product_item;
    engine::RoutineHandle _filling;
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold

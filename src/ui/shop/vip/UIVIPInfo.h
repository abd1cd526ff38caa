#pragma once

#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/shop/vip/UIVIPBenefits.h"

namespace tarnhold {

struct UserVIP;

// The player's VIP level, the points that each day brings, and what the levels are good for.
class UIVIPInfo : public UIWindow<UIVIPInfo> {
public:
    using RewardState = VIPRewardState;

    Ref<UIBlurredBackground> background;
    Ref<Text> txt_vip_level, vip_exp_value, txt_daily_point, txt_continuous_login_count, value_daily_point_get;
    Ref<Image> vip_exp_gauge, gauge_icon, icon_daily_point_get, move_template;
    Ref<Button> btn_daily_point_reward;
    Ref<Node> root_info;  // tells of the steps of attendance
    Ref<Text> txt_current_step_point, txt_current_step, txt_next_step_point;
    Ref<UIVIPBenefits> benefit_view;
    UIMoveToObj::MovetoParam move_param;

    // Full at the highest level, which has no next one to count towards.
    static float progress();
    static std::string pointsText(const UserVIP& vip, std::string_view between = " / ");

    void InitSingleton() override;
    void InitUserData() override {
        apply_revision = -1;
        lock_refresh = false;
    }
    void Show() override;
    bool is_initilized() const { return apply_revision != -1; }
    // The server has opened the next day's points.
    void UpdatedDailyRewardable();
    void onFrame() override;

    void OnBtnDailyPointGet();
    void OnBtnAttendanceInfo() { root_info->setActive(!root_info->active()); }
    void OnBtnOpenVipPointShop();
    void OnBtnClose() { Hide(); }

    FIELDS(UIVIPInfo, background, txt_vip_level, vip_exp_value, txt_daily_point, txt_continuous_login_count,
           value_daily_point_get, vip_exp_gauge, gauge_icon, icon_daily_point_get, move_template,
           btn_daily_point_reward, root_info, txt_current_step_point, txt_current_step, txt_next_step_point,
           benefit_view)
    BUTTONS(UIVIPInfo, OnBtnDailyPointGet, OnBtnAttendanceInfo, OnBtnOpenVipPointShop, OnBtnClose)

private:
    void OnChangeRevision();
    void showDailyPoint();
    Routine flyPoints(int count);

    int _points_today = 0;
    RewardState _daily_point_reward_state = RewardState::Closed;
    int apply_revision = -1;
    bool lock_refresh = false;  // points are in the air
};

}  // namespace tarnhold

#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

// A kind of battle that is yet to come, and the base of those that can be played.
class UIGuildPage_BattleSlot : public Component {
public:
    Ref<Image> baord;
    Ref<Node> loading_indicator;

    virtual void InitUI();
    virtual void OnSelect();
    virtual void RefeshOnShow() {}

    bool is_loading() const { return !loading_indicator || loading_indicator->active(); }
    void set_is_loading(bool loading);
    Ref<Button> button() const;

    FIELDS(UIGuildPage_BattleSlot, baord, loading_indicator)
    BUTTONS(UIGuildPage_BattleSlot, OnSelect)
};

// The raid: how far the guild is from opening it, or how long it still lasts.
class UIGuildPage_BattleSlot_Hunting : public UIGuildPage_BattleSlot {
public:
    Ref<Node> root_before_open, root_opened, rt_notice;
    Ref<Slider> point_gauge;
    Ref<Text> txt_point_amount, txt_remain_ticket, txt_remain_time;

    void InitUI() override;
    void OnSelect() override;
    void RefeshOnShow() override;
    void OnRefreshedGuildHuntingData();
    void OnBtnResult();
    bool is_activate_guild_raid() const { return root_opened->active(); }
    bool is_remain_reward() const { return rt_notice->active(); }

    void onEnabled() override;
    void onFrame() override;

    FIELDS(UIGuildPage_BattleSlot_Hunting, root_before_open, root_opened, rt_notice, point_gauge, txt_point_amount,
           txt_remain_ticket, txt_remain_time)
    BUTTONS(UIGuildPage_BattleSlot_Hunting, OnBtnResult)

private:
    void refresh(bool force);
    void showOpen(bool is_open);
    void showRewards();
    void RefreshRemainHuntingTime();

    ScreenTimer next_update_time;
    bool _has_player = false;
};

// What a guild can fight together.
class UIGuildPage_Battle : public UIPageBase {
public:
    static constexpr int BattltType_War = 1, BattltType_Occupation = 2, BattltType_Hunting = 3;

    std::vector<Ref<UIGuildPage_BattleSlot>> slots;

    void InitUserData() override;
    void Show() override;
    void RefreshPage() override { UIPageBase::Show(); }
    void OnBtnHelp(int battle_type);

    FIELDS(UIGuildPage_Battle, slots)
    BUTTONS(UIGuildPage_Battle, OnBtnHelp)
};

}  // namespace tarnhold

/*
 * Declares a schedule component and a mode window that do not refer to each other: both keep a
 * private open flag and a next update time of their own, so a change in one is not seen by the
 * other. In the window, a tap on a match button does no more than hide it, whichever index comes
 * in.
 */
#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Tells when matches of three against three open or close.
class SelectBattleType : public Component {
public:
    Ref<Node> tr_icon_clock, tr_schedule_base;
    Ref<Text> txt_teamMatch_time;

    void onFrame() override;
    void CheckMatchSchedule();
    void RefreshMatchSchedule();
    void DisableTeamMatch(bool league, int need_league_id);

    FIELDS(SelectBattleType, tr_icon_clock, tr_schedule_base, txt_teamMatch_time)

private:
    // Private state, left out of FIELDS above.
    bool disable_match_schedule = false, open_team_match = false;
    double next_update_time = 0;
};

// The former choice between ranked, team and casual matches.
class UISelectMatchMode : public UIWindow<UISelectMatchMode> {
public:
    // The values 0 to 2 fit the three slots of tr_buttons, so a new mode needs a larger array too.
    static constexpr int rank = 0, team = 1, causal = 2;
    static constexpr std::string_view string_tag = "TEAM_MOD_TIME_UNTIL_ACTIVATION";

    Ref<UIBlurredBackground> blurred_background;
    std::vector<Ref<engine::Graphic>> target_graphics;
    std::array<Ref<Node>, 3> tr_buttons;
    Ref<Node> tr_base, tr_tooltip;
    Ref<Text> txt_tooltip, txt_open_time;
    Ref<Button> btn_team_match;
    std::string sound_casual, sound_rank;

    void Show() override;
    void onFrame() override;
    void RefreshTeamMatchStatus(bool open);
    // The index is ignored, so no match starts from here.
    void OnBtnSelectMatch(int index) { Hide(); }
    void OnBtnShowTooltip(int index);
    void OnBtnClose();

    FIELDS(UISelectMatchMode, blurred_background, target_graphics, tr_buttons, tr_base, tr_tooltip, txt_tooltip,
           txt_open_time, btn_team_match, sound_casual, sound_rank)
    BUTTONS(UISelectMatchMode, OnBtnSelectMatch, OnBtnShowTooltip, OnBtnClose)

private:
    bool open_teamMatch = false;
    double next_update_time = 0;
};

}  // namespace tarnhold

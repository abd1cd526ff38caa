#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

class UILeagueIcon;
struct RefLeague;

// The league on the battle tab: emblem, name, and a gauge from this league's first point to the next one's.
class UISC_LeagueMilestone : public MainBattleShorCut {
public:
    Ref<UILeagueIcon> league_icon;
    Ref<DText> txt_league_name;
    Ref<Text> txt_cp_value;
    Ref<Slider> sld_cp_gauge;
    Ref<Node> rt_milestone_cursor, spliter_root, rt_milestone_line;
    Ref<Node> root_rewardable, effect_deco, complete_once_effect_deco, effect_guage;
    Ref<Animator> animator;

    void InitUI() override;
    void InitUserData() override;
    void Refresh() override;
    void RefreshNotice() override;
    bool has_notice() const override { return root_rewardable->active(); }
    void set_has_notice(bool notice) override;

    void OnBtnSelect() override;
    void OnBtnPenaltyGuard();
    void OnChangedLanguageType();

    // After a match. The trigger runs once, when the lobby may go on: with a promotion, after its screen.
    void UpdateWithEffect(std::function<void()> move_next_trigger);
    void EndBattleEffectMoveNextStep();
    // Sets the gauge, for developers.
    void ForcePointAdd(int point);
    Float2 PointToPositionInGauge(int point) const;

    void onDisabled() override;

    FIELDS(UISC_LeagueMilestone, league_icon, txt_league_name, txt_cp_value, sld_cp_gauge, rt_milestone_cursor,
           spliter_root, rt_milestone_line, root_rewardable, effect_deco, complete_once_effect_deco, effect_guage,
           animator)
    BUTTONS(UISC_LeagueMilestone, OnBtnSelect, OnBtnPenaltyGuard)
    CALLS(UISC_LeagueMilestone, EndBattleEffectMoveNextStep)

private:
    void RefreshLeagueDataSet(const Row<RefLeague>& ref_league);
    void MilestoneUIUpdate();
    void RefreshLeaguePoint();
    void SelectNextMileStonCursor();
    void showPoints(float points);
    void showWithoutRising(int points);

    Routine raiseGauge(int from, int to, bool crosses);
    Routine crossIntoNextLeague(int from, int to);
    Routine celebratePromotion();
    Routine runSegment(float duration, int from, int to);
    Routine moveOnAfter(float delay);
    void moveOn();

    float applied_player_cp = 0;  // what the gauge shows
    Row<RefLeague> ref_cur_league, ref_next_league;
    int max_season_league_id = 0;
    std::vector<Ref<Node>> build_lines;
    std::vector<int> next_target_points;  // rising
    std::function<void()> endbattleeffect_move_next_callback;
    bool has_rank_up = false, show_rank_up = false, is_update_effect = false;
    bool owes_rank_up = false;  // a promotion that is still to be celebrated
};

}  // namespace tarnhold

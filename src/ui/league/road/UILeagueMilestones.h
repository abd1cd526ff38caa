#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MilestonePageBase;
class MilestonePageRoot;

// Marks where a new season begins to take points away.
class MilestoneBanner : public Component {
public:
    static constexpr float tip_distance = 62;

    Ref<Node> rt_root, rt_bannner;
    Ref<Text> txt_sesaon_remain_time;

    void UpdateSeasonRemainTime();
    void OnBtnTip();
    void HideTip() { rt_bannner->setActive(false); }

    FIELDS(MilestoneBanner, rt_root, rt_bannner, txt_sesaon_remain_time)
    BUTTONS(MilestoneBanner, OnBtnTip)
};

class MilestoneBanner_Tooltip : public Component {};

// The league road: leagues, the milestones between them and the ranks at the top, from the bottom up. Only the pages in view are active.
class UILeagueMilestones : public UIWindow<UILeagueMilestones> {
public:
    static constexpr float gauge_size_addictive_diff = -10;

    Ref<UIBlurredBackground> background;
    Ref<MilestonePageRoot> milestonePageRoot;
    Ref<MilestonePageBase> milestonePage_League, milestonePage_Reward, milestonePage_Ranking;
    Ref<ScrollView> scrollRect;
    Ref<Node> rt_boundBox, rt_userPoint, rt_gauge, rt_guage_root;
    Ref<Node> tr_positionTarget_max, tr_positionTarget_min, tr_buttton_top, tr_buttton_bottom, tr_rankingPoint;
    Ref<Text> txt_userRanking, txt_userMakerPoint;
    std::array<Ref<Text>, 2> txt_myLeaguePoint;
    std::array<Ref<MilestoneBanner>, 2> milestone_banners;  // in the road, and its copy in the frame

    void InitSingleton() override;
    void InitUserData() override;

    // At the first reward that waits, else where the player stands.
    void Show() override;
    void ShowTargetPoint(int target_point);
    void Hide() override;

    // For the pages.
    void SetupGague(float totalHeight);
    void SetupTarget(Ref<Node> rt_target);
    void StopScroll();

    void OnBtnClose();
    void OnBtnBackButton();
    void OnBtnScrollToMyLeaguePoint();

    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;
    void onLateFrame() override;

    FIELDS(UILeagueMilestones, background, milestonePageRoot, milestonePage_League, milestonePage_Reward,
           milestonePage_Ranking, scrollRect, rt_boundBox, rt_userPoint, rt_gauge, rt_guage_root, tr_positionTarget_max,
           tr_positionTarget_min, tr_buttton_top, tr_buttton_bottom, tr_rankingPoint, txt_userRanking,
           txt_userMakerPoint, txt_myLeaguePoint, milestone_banners)
    BUTTONS(UILeagueMilestones, OnBtnClose, OnBtnBackButton, OnBtnScrollToMyLeaguePoint)

private:
    void Setup(int target_point);
    void requestRank();
    void buildRoad();
    void placeRoad(int target_point);
    // The one on which the player stands.
    Ref<MilestonePageRoot> viewPage() const;
    Ref<MilestonePageRoot> targetPage(int point) const;
    void refreshClaimStates();

    // 0 is the lower end of the road; further up it is negative.
    float withinRoad(float y) const;
    void scrollTo(float y);
    Routine scrollToMarker();
    void showPagesInView();
    void showOwnPointButtons();
    void hideTips();

    std::vector<Ref<MilestonePageRoot>> list_milestonePage, list_rewardPage;  // the lowest first
    int _user_league_point = -1;
    int _prev_league_point = -1;  // for which the rewards were drawn
    double _next_update_time = 0;
    Float2 _prevScrollPosition, viewport_ori_size;
};

}  // namespace tarnhold

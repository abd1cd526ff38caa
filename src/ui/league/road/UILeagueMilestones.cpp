/*
 * Runs the window of the league road, where pages are stacked from the lowest points at the bottom
 * to the ranking at the top. Opening it reads the player's points, builds the page places once,
 * then scrolls to a target and sets the gauge on the player's own page. After that the frame
 * handlers watch the scroll position, switch pages on and off as they enter and leave the view,
 * and keep the banner and the buttons to the player's marker up to date. The points must be read
 * before the road is placed, because the choice of page depends on them.
 */
#include "ui/league/road/UILeagueMilestones.h"

#include <ranges>

#include "engine/picture/Screen.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/road/MilestonePageRoot.h"
#include "ui/league/road/UISC_LeagueMilestone.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/MilestoneManager_Client.h"

namespace tarnhold {

void MilestoneBanner::UpdateSeasonRemainTime() {
    const TimeSpan left = userData().RemainNextSeasonTime();
    txt_sesaon_remain_time->text =
        left < TimeSpan() ? "-" : uiText("RANKING_NOW_END_TIME", StringManager::MakeTimeSpanString(left));
}

void MilestoneBanner::OnBtnTip() {
    // A banner above the scene's reference point opens its tip downwards and a lower one upwards,
    // which keeps the tip towards the middle.
    const bool is_high = rt_root->worldPosition().y > engine::sceneTop().worldPosition().y;
    rt_bannner->setAnchoredPosition({0, is_high ? -tip_distance : tip_distance});
    rt_bannner->setActive(!rt_bannner->active());
}

void UILeagueMilestones::InitSingleton() {
    UIWindow::InitSingleton();
    // Kept from before any widening, so that Setup starts from the same width at each opening and
    // the view does not grow.
    viewport_ori_size = scrollRect->viewport->size();
}

void UILeagueMilestones::InitUserData() {
    _user_league_point = -1;
    showAll(milestone_banners, true);
    node()->setActive(false);
}

void UILeagueMilestones::Show() {
    ShowTargetPoint(userData().milestone_manager()->getRewardAbleMilestone());
}

void UILeagueMilestones::ShowTargetPoint(int target_point) {
    background->SnapScreen();
    UIWindow::Show();
    Setup(target_point);
}

void UILeagueMilestones::Hide() {
    UIWindow::Hide();
    if (const auto pass = UIMainBattle3::instance()->shortcut_battlepass) pass->RefreshNotice();
}

void UILeagueMilestones::SetupGague(float totalHeight) {
    rt_userPoint->setAnchoredPosition({rt_userPoint->anchoredPosition().x, totalHeight});
    // The bar differs from the marker's height by a fixed amount and cannot go below 0: with a
    // difference of -30, a height of 20 gives 0 and not -10.
    rt_gauge->setHeight(std::max(totalHeight + gauge_size_addictive_diff, 0.0f));
    showOwnPointButtons();
}

void UILeagueMilestones::SetupTarget(Ref<Node> rt_target) {
    // Banner 0 travels with the road, right after its target among the siblings; banner 1 stays in
    // the frame.
    const Ref<MilestoneBanner> banner = milestone_banners[0];
    setShown(banner->rt_root, true);
    banner->node()->setParent(rt_target->parent());
    banner->node()->setSiblingIndex(rt_target->siblingIndex() + 1);
}

void UILeagueMilestones::StopScroll() {
    scrollRect->stop();
}

void UILeagueMilestones::OnBtnClose() {
    setShown(UIMenu::instance(), false);
    UIMenu::instance()->Show();
    TurnOnManager::Show_UI();
    UIMainBattle3::instance()->shortcut_leauge->Refresh();
    Hide();
}

void UILeagueMilestones::OnBtnBackButton() {
    // While the screen is locked, as during scrollToMarker, the back button does nothing.
    if (!UIScreenLock::isShown()) OnBtnClose();
}

void UILeagueMilestones::OnBtnScrollToMyLeaguePoint() {
    SoundControl::PlayGroupSound("snd_ui_outgame.window_scroll", node());
    engine::start(this, scrollToMarker());
}

void UILeagueMilestones::onEnabled() {
    // This can be called before the other singletons are ready, and UIMenu must not be asked for
    // then.
    if (singletons_initialized) setShown(UIMenu::instance(), false);
}

void UILeagueMilestones::onDisabled() {
    if (!singletons_initialized) return;
    // With the card info open the menu stays hidden.
    if (!UICardInfo::isShown()) setShown(UIMenu::instance(), true);
    hideIfShown<UINewCardPackInfo>();
    UIActorTooltip::instance()->Hide();
}

void UILeagueMilestones::onFrame() {
    const Float3 in_road = milestone_banners[0]->rt_root->worldPosition();
    const Ref<Node> copy = milestone_banners[1]->rt_root;
    const Float3 in_frame = copy->worldPosition();
    // The copy in the frame takes over once the road's banner has scrolled down to its height or
    // below: with 300 in the road and 500 in the frame it shows. It follows the road's banner only
    // sideways.
    copy->setActive(in_road.y <= in_frame.y);
    copy->setWorldPosition({in_road.x, in_frame.y, in_frame.z});

    // The remaining time is written about once a second and not in each frame.
    if (engine::now() < _next_update_time) return;
    _next_update_time = engine::now() + 1;
    for (const auto& banner : milestone_banners) banner->UpdateSeasonRemainTime();
}

void UILeagueMilestones::onLateFrame() {
    const Float2 position = scrollRect->content->anchoredPosition();
    // Compares and stores in one step, so the work below is done only in frames where the road has
    // moved.
    if (position == std::exchange(_prevScrollPosition, position)) return;
    hideTips();
    showOwnPointButtons();
    showPagesInView();
}

void UILeagueMilestones::Setup(int target_point) {
    requestRank();
    // viewPage and refreshClaimStates both use this value, so it is read before they run.
    _user_league_point = league::ownPoints();
    txt_userMakerPoint->text = grouped(_user_league_point);
    for (const auto& label : txt_myLeaguePoint) label->text = txt_userMakerPoint->text;
    if (CorrectAspectRatio::checkAspectRatio()) {
        const Float2 screen = engine::screenSize();
        // Widens the view by the ratio of the screen to 9:16, which is 0.5625. A screen of 1200 by
        // 1600 has 0.75, so a width of 1000 becomes about 1333.
        scrollRect->viewport->setWidth(screen.x / screen.y / 0.5625f * viewport_ori_size.x);
    }
    hideTips();
    // Later openings keep the places and the pages already made, and only scroll and refresh.
    if (list_milestonePage.empty()) buildRoad();
    placeRoad(target_point);
    refreshClaimStates();
}

void UILeagueMilestones::requestRank() {
    const auto showRank = [this](const MsgPackMessage& answer) {
        txt_userRanking->text = numberText(answer.getLong("rank"));
        // Rank 0 counts as no rank and hides the display, as a refused request does.
        setShown(tr_rankingPoint, answer.getLong("rank") != 0);
    };
    HttpClient::RankingPoint(
        0, 1, GameConst::Ranking::Type::User::league, 0,
        underLockAndIndicator(this, {.refused = [this] { setShown(tr_rankingPoint, false); }, .then = showRank}));
}

void UILeagueMilestones::buildRoad() {
    for (const auto& info : userData().getMilestonePageInfos()) {
        const auto source = info->LeagueID == MilestonePageInfo::top_page         ? milestonePage_Ranking
                            : info->LeagueID == MilestonePageInfo::milestone_page ? milestonePage_Reward
                                                                                  : milestonePage_League;
        const auto root =
            list_milestonePage.emplace_back(SceneObjectCache::Make(milestonePageRoot, scrollRect->content));
        // Each new place goes above the earlier ones, so the first info ends up at the bottom
        // while the list still runs from low to high.
        root->node()->moveFirst();
        // No page exists yet, so the template is asked for the height.
        root->Setup(info, rt_boundBox, source, source->CalcPageHeight(*info));
        if (source == milestonePage_Reward) list_rewardPage.push_back(root);
    }
    // Comes after the loop, because each place moved itself to the front as well.
    rt_guage_root->moveFirst();
}

void UILeagueMilestones::placeRoad(int target_point) {
    constexpr float below_target = 40;
    // lowerEdge reads positions, which are right only after the layout has been worked out.
    engine::rebuild(scrollRect->content);
    const auto view = viewPage(), target = target_point == -1 ? view : targetPage(target_point);
    scrollRect->stop();
    // Leaves the target's lower edge 40 above the bottom of the view: an edge at 1000 gives -960,
    // before the limits of the road are applied.
    scrollTo(below_target - target->lowerEdge());
    // Stored at once, so that onLateFrame does not take this jump for a scroll.
    _prevScrollPosition = scrollRect->content->anchoredPosition();
    // The gauge belongs to the player's page even when another page is the target, so that page is
    // made here though it may be out of view.
    view->SetupGauge(view->lowerEdge());
    // Only after the scroll is it known which places lie in the view.
    for (const auto& root : list_milestonePage)
        if (root->IsOverlaps()) root->SetActive(true);
    showOwnPointButtons();
}

Ref<MilestonePageRoot> UILeagueMilestones::viewPage() const {
    const auto top = RefLeague::GetLeagueID(RefLeague::champions_league_id);
    if (userData().league()->cur_league_id() >= top->id && _user_league_point >= top->cutline_point) {
        const auto rank = userData().league_rank();
        // In the top league a ranked player stands on the last page and one without a rank on the
        // page before it. Of eight pages these are indexes 7 and 6.
        return list_milestonePage.at(list_milestonePage.size() - (rank && rank->rank != 0 ? 1 : 2));
    }
    for (const auto& root : list_rewardPage | std::views::reverse)
        if (const auto& info = root->milestonePageInfo;
            info->minLeaguePoint <= _user_league_point && _user_league_point < info->maxLeaguePoint)
            return root;
    return list_milestonePage.at(0);
}

Ref<MilestonePageRoot> UILeagueMilestones::targetPage(int point) const {
    // Here the upper end counts too and the search starts from the lowest page, so in the same
    // example a target of 300 finds the first page.
    for (const auto& root : list_rewardPage)
        if (const auto& info = root->milestonePageInfo; info->minLeaguePoint <= point && point <= info->maxLeaguePoint)
            return root;
    return list_milestonePage.at(0);
}

void UILeagueMilestones::refreshClaimStates() {
    const int before = std::exchange(_prev_league_point, _user_league_point);
    // -1 means the first opening, whose pages were drawn from the current points.
    if (before == -1 || before == _user_league_point) return;
    // This also makes reward pages that have not been shown yet, since the root builds its page
    // before updating it.
    for (const auto& root : list_rewardPage) root->UpdateMilestoneStats();
}

float UILeagueMilestones::withinRoad(float y) const {
    // With a view of 1000 and a road of 4000, y stays between -3000 and 0. A road shorter than the
    // view gives a lower limit above 0, and the outer min then holds it at 0.
    return std::min(std::max(y, scrollRect->viewport->size().y - scrollRect->content->size().y), 0.0f);
}

void UILeagueMilestones::scrollTo(float y) {
    scrollRect->content->setAnchoredPosition({scrollRect->content->anchoredPosition().x, withinRoad(y)});
}

Routine UILeagueMilestones::scrollToMarker() {
    // Lives as long as the routine, so input stays locked until the scroll has ended.
    const UIScreenLock::Hold lock;
    StopScroll();
    // The aim puts the marker at half the window's height: 1600 high with the marker at 2000 gives
    // 800 - 2000 = -1200.
    const float from = scrollRect->content->anchoredPosition().y,
                to = withinRoad(node()->size().y / 2 - rt_userPoint->anchoredPosition().y);
    for (float t = 0; t < 1;) {
        co_await EndOfFrame{};
        // Each step is a share of the way left, so the scroll slows down towards the end. The 1.01
        // keeps the step above 0 near the end, so t does reach 1 and the loop stops. A first frame
        // of 0.02 seconds gives 0.101.
        t = std::min(t + static_cast<float>(engine::delta()) * (1.01f - t) * 5, 1.0f);
        scrollTo(from + (to - from) * t);
    }
}

void UILeagueMilestones::showPagesInView() {
    for (const auto& root : list_milestonePage)
        if (root->IsOverlaps() != root->IsEnable()) root->SetActive(!root->IsEnable());
}

void UILeagueMilestones::showOwnPointButtons() {
    const float marker = rt_userPoint->worldPosition().y;
    // The upper button shows when the marker is above the upper bound and the lower one when it is
    // below the lower bound; between the two both are hidden.
    setShown(tr_buttton_top, marker > tr_positionTarget_max->worldPosition().y);
    setShown(tr_buttton_bottom, marker < tr_positionTarget_min->worldPosition().y);
}

void UILeagueMilestones::hideTips() {
    for (const auto& banner : milestone_banners) banner->HideTip();
}

}  // namespace tarnhold

/*
 * Draws the player's league, points and next milestone on a gauge, and raises the gauge after a
 * match. Refresh sets everything at once. UpdateWithEffect instead starts raiseGauge, which stops
 * at the league border if the points cross it, switches the league data and goes on, then shows a
 * promotion that is due. The gauge's range is the scale for the lines and the cursor, so league
 * data must be set before positions are worked out. The callback is held until moveOn, which runs
 * it at most once.
 */
#include "ui/league/road/UISC_LeagueMilestone.h"

#include "ui/league/LeagueKit.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/season/UIPenaltyGuardInfo.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/MilestoneManager_Client.h"

namespace tarnhold {

void UISC_LeagueMilestone::InitUI() {
    set_has_notice(false);
    showAll(std::array{rt_milestone_line, complete_once_effect_deco, effect_guage}, false);
    txt_league_name->on_change_language.add(Ref(this), 0, [this] { OnChangedLanguageType(); });
}

void UISC_LeagueMilestone::InitUserData() {
    // With no league remembered, RefreshLeagueDataSet can't return early for an unchanged league,
    // so name, range and lines are built anew.
    ref_cur_league = nullptr;
    owes_rank_up = false;
    Refresh();
}

void UISC_LeagueMilestone::Refresh() {
    max_season_league_id = userData().league()->cur_season_max_league_ref_id;
    RefreshLeagueDataSet(userData().league()->cur_ref_league());
    RefreshLeaguePoint();
    MainBattleShorCut::Refresh();
}

void UISC_LeagueMilestone::RefreshNotice() {
    set_has_notice(userData().milestone_manager()->has_rewardable_milestone());
}

void UISC_LeagueMilestone::set_has_notice(bool notice) {
    setShown(root_rewardable, notice);
    setShown(effect_deco, notice);
    if (notice) fire(animator, "enable");
}

void UISC_LeagueMilestone::OnBtnSelect() {
    UILeagueMilestones::instance()->Show();
    UIMainBattle3::instance()->PushTurnOn();  // last, as it is seen behind
}

void UISC_LeagueMilestone::OnBtnPenaltyGuard() {
    UIPenaltyGuardInfo::instance()->ShowPenaltyGuard(node());
}

void UISC_LeagueMilestone::OnChangedLanguageType() {
    if (ref_cur_league) txt_league_name->SetString(ref_cur_league->name());
}

void UISC_LeagueMilestone::UpdateWithEffect(std::function<void()> move_next_trigger) {
    // Releases a callback still held from an earlier call before it is overwritten.
    moveOn();
    endbattleeffect_move_next_callback = std::move(move_next_trigger);
    const int from = toInt32(applied_player_cp), to = league::ownPoints();
    if (from >= to || !active()) {
        showWithoutRising(to);
        return moveOn();
    }
    set_has_notice(false);
    is_update_effect = true;
    // With a border at 400, reaching exactly 400 counts as crossing. In the last league there is
    // nothing to cross.
    const bool crosses = ref_next_league && sld_cp_gauge->maximum() <= static_cast<float>(to);
    // Stays set across matches until celebratePromotion shows the screen or InitUserData clears
    // it, so a promotion held back here isn't lost.
    owes_rank_up |= crosses && max_season_league_id < userData().league()->cur_league_id();
    // The first victory brings enough windows of its own: its promotion is celebrated after the next match.
    show_rank_up = owes_rank_up && !UITutorial_TEST::instance()->isRemainNickNameChange() &&
                   userData().league()->cur_league_id() >= userData().league()->cur_season_max_league_ref_id;
    // While this is set the timed EndBattleEffectMoveNextStep does nothing, and celebratePromotion
    // moves on instead.
    has_rank_up = crosses || show_rank_up;
    fire(animator, "progress");
    engine::stopAll(this);
    engine::start(this, raiseGauge(from, to, crosses));
}

void UISC_LeagueMilestone::EndBattleEffectMoveNextStep() {
    if (!has_rank_up) moveOn();
}

void UISC_LeagueMilestone::ForcePointAdd(int point) {
    showPoints(static_cast<float>(point));
    txt_cp_value->text = grouped(toInt32(sld_cp_gauge->get()));
}

Float2 UISC_LeagueMilestone::PointToPositionInGauge(int point) const {
    // In a range of 400 to 800, point 500 lies at 0.25 of the root's width; points outside the
    // range are held to the ends.
    const float low = sld_cp_gauge->minimum(),
                share = (static_cast<float>(point) - low) / (sld_cp_gauge->maximum() - low);
    return {std::clamp(share, 0.0f, 1.0f) * spliter_root->size().x, 0};
}

void UISC_LeagueMilestone::onDisabled() {
    const bool game_closes = !UserDataManager::is_instance_created();
    // The flag is cleared even when the game closes, but the rest is left out then, as Refresh
    // needs the user data.
    if (!std::exchange(is_update_effect, false) || game_closes) return;
    // celebratePromotion clears show_rank_up only after it has resumed the lock, so here the lock
    // may still be paused.
    if (show_rank_up) UIScreenLock::ResumeLock();
    has_rank_up = show_rank_up = false;
    engine::stopAll(this);
    setShown(complete_once_effect_deco, false);
    setShown(effect_guage, false);
    Refresh();
    moveOn();
}

void UISC_LeagueMilestone::RefreshLeagueDataSet(const Row<RefLeague>& ref_league) {
    if (!ref_league || ref_league == ref_cur_league) return;
    ref_cur_league = ref_league;
    ref_next_league = RefLeague::GetNextLeague(ref_league->cutline_point);
    if (league_icon) league_icon->Setup(ref_league->icon);
    OnChangedLanguageType();
    setShown(rt_milestone_cursor, ref_next_league != nullptr);

    // The last league has no next one, so it uses the range that ends at its own cutline: with
    // cutlines 0, 400 and 800, both the second and the third league run from 400 to 800. This
    // needs at least two leagues.
    const auto& leagues = RefLeague::league_list;
    const auto &low = ref_next_league ? ref_league : leagues.at(leagues.size() - 2),
               &high = ref_next_league ? ref_next_league : ref_league;
    sld_cp_gauge->setRange(static_cast<float>(low->cutline_point), static_cast<float>(high->cutline_point));
    if (ref_next_league)
        MilestoneUIUpdate();
    else
        showPoints(static_cast<float>(league::ownPoints()));
}

void UISC_LeagueMilestone::MilestoneUIUpdate() {
    for (const Ref<Node>& line : std::exchange(build_lines, {})) SceneObjectCache::Delete(line);
    next_target_points.clear();
    const auto page = userData().milestone_manager_client()->GetMilestonePageInfo(league::ownPoints());
    // The page's last milestone gets no line; the next league's cutline is added as the last
    // target instead. Targets must rise, as SelectNextMileStonCursor does a binary search on them.
    for (int at = 0; page && at + 1 < std::ssize(page->milestoneDatas); ++at) {
        const int point = next_target_points.emplace_back(page->milestoneDatas[at]);
        const Ref<Node> line = build_lines.emplace_back(SceneObjectCache::Make(rt_milestone_line, 1));
        line->setParent(spliter_root);
        line->setAnchoredPosition(PointToPositionInGauge(point));
    }
    if (ref_next_league) next_target_points.push_back(ref_next_league->cutline_point);
}

void UISC_LeagueMilestone::RefreshLeaguePoint() {
    showPoints(static_cast<float>(league::ownPoints()));
    SelectNextMileStonCursor();
}

void UISC_LeagueMilestone::SelectNextMileStonCursor() {
    setShown(rt_milestone_cursor, ref_next_league && !next_target_points.empty());
    // Finds the first target strictly above the shown points: with targets 100 and 200, standing
    // on 100 marks 200. Past the last target the cursor keeps its place.
    const auto next = std::ranges::upper_bound(next_target_points, toInt32(sld_cp_gauge->get()));
    if (next != next_target_points.end()) rt_milestone_cursor->setAnchoredPosition(PointToPositionInGauge(*next));
}

void UISC_LeagueMilestone::showPoints(float points) {
    applied_player_cp = points;
    sld_cp_gauge->set(points);
    txt_cp_value->text = grouped(toInt32(points));
}

void UISC_LeagueMilestone::showWithoutRising(int points) {
    if (!active()) return Refresh();
    if (static_cast<float>(points) >= sld_cp_gauge->minimum()) return showPoints(static_cast<float>(points));
    // Compared before Refresh, which can replace ref_cur_league with the new league.
    if (userData().league()->cur_league_id() < ref_cur_league->id)
        SoundControl::PlayGroupSound("snd_ui_outgame.mfx_league_demoted", UIMainBattle3::instance()->node(), 0.3f);
    Refresh();
}

Routine UISC_LeagueMilestone::raiseGauge(int from, int to, bool crosses) {
    co_await EndOfFrame{};
    const float clip = animator->nextLength();
    // Runs beside this routine, so when has_rank_up is not set the lobby goes on after the clip,
    // not after the whole effect.
    engine::start(this, moveOnAfter(clip > 0 ? clip : 1.5f));
    setShown(effect_guage, true);
    SoundControl::PlayGroupSound("snd_ui_outgame.gauge_progress", node());
    if (crosses)
        co_await crossIntoNextLeague(from, to);
    else
        co_await runSegment(1, from, to);
    if (has_rank_up) co_await celebratePromotion();

    setShown(effect_guage, false);
    SelectNextMileStonCursor();
    setShown(complete_once_effect_deco, true);
    co_await Seconds{1.8f};
    setShown(complete_once_effect_deco, false);
    // Kept set until here, so that being disabled at an earlier step still cleans up in
    // onDisabled.
    is_update_effect = false;
    RefreshNotice();
}

Routine UISC_LeagueMilestone::crossIntoNextLeague(int from, int to) {
    const int border = toInt32(sld_cp_gauge->maximum());
    // Splits one second by points: from 380 to 420 over a border at 400 gives half a second on
    // each side. UpdateWithEffect starts this only with to above from, so the divisor is not zero.
    const float first = static_cast<float>(border - from) / static_cast<float>(to - from);
    co_await runSegment(first, from, border);
    RefreshLeagueDataSet(userData().league()->cur_ref_league());
    co_await Seconds{0.5f};
    // RefreshLeagueDataSet draws no lines for the last league, so there this call is what removes
    // the former league's lines.
    MilestoneUIUpdate();
    co_await runSegment(1 - first, border, to);
}

Routine UISC_LeagueMilestone::celebratePromotion() {
    if (show_rank_up) {
        owes_rank_up = false;
        UIRankUp::instance()->ShowRankUp();
        UIScreenLock::PauseLock();
        while (UIRankUp::isShown()) co_await NextFrame{};
        UIScreenLock::ResumeLock();
        show_rank_up = false;
        // Brings the remembered best up to date, so the same league isn't celebrated again.
        max_season_league_id = userData().league()->cur_season_max_league_ref_id;
    }
    has_rank_up = false;
    moveOn();
}

Routine UISC_LeagueMilestone::runSegment(float duration, int from, int to) {
    const double begun = engine::now();
    setShown(effect_deco, true);
    // Starts at 1 when there is nothing to raise, which skips the loop; a duration of 0 ends it
    // after one step.
    for (double share = from < to ? 0 : 1; share < 1;) {
        co_await FixedStep{};
        share = duration > 0 ? std::min((engine::now() - begun) / duration, 1.0) : 1;
        showPoints(static_cast<float>(from + (to - from) * share));
    }
    showPoints(static_cast<float>(to));
    animator->rebind();
    setShown(effect_deco, false);
}

Routine UISC_LeagueMilestone::moveOnAfter(float delay) {
    co_await Seconds{delay};
    EndBattleEffectMoveNextStep();
}

void UISC_LeagueMilestone::moveOn() {
    // Emptied before it is called, so the callback may start a new UpdateWithEffect without losing
    // the new callback, and a second moveOn does nothing.
    if (const auto callback = std::exchange(endbattleeffect_move_next_callback, nullptr)) callback();
}

}  // namespace tarnhold

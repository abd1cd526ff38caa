/*
 * Runs the intro before a match: it picks a page by match type, fills it, and plays the timeline
 * that belongs to it. Show_NewMatchClient is the entry and stores the match client, which the
 * later handlers for the field and for the end share with it and without which they do nothing.
 * Those handlers bring in the field while the intro plays, and OnAnimationEnd closes it and starts
 * the battle music.
 */
#include "ui/battle/search/UIMatchStart.h"

#include "app/root/MainControl.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "engine/animation/Timeline.h"
#include "engine/device/Device.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/lobby/main/UIAccount.h"

namespace tarnhold {
namespace {

// Types that aren't named here, such as the tutorial, get the versus page.
int introPageOf(int match_type) {
    using namespace GameConst::MatchType;
    if (match_type == single_mode) return UIMatchStart::page_single_mode;
    if (match_type == guild_raid) return UIMatchStart::page_raid;
    return match_type == co_op_pve || match_type == guild_coop_pve ? UIMatchStart::page_coop
                                                                   : UIMatchStart::page_versus;
}

// One that a broken match has left half-way begins anew.
void playFromStart(Ref<Timeline> timeline) {
    setShown(timeline, true);
    // Stopped first, because playing alone could go on from where the timeline was left.
    timeline->stop();
    timeline->play();
}

}  // namespace

void UIMatchStart::MatchStarterTypePage::setActive(bool active) const {
    setShown(match_start, active);
    setShown(canvas_effect_mid_line, active);
}

void UIMatchStart::InitSingleton() {
    UIWindow::InitSingleton();
    for (const MatchStarterTypePage& page : start_pages) {
        page.setActive(false);
        // A page may come without a middle line, so it is tested before its layer is set.
        if (page.canvas_effect_mid_line) page.canvas_effect_mid_line->layer = engine::Layer::PuppetOverlay;
    }
}

void UIMatchStart::Show_NewMatchClient(Ref<MatchClient> match_client, std::function<void()> complete_callback) {
    _match_client = match_client;
    _complete_callback = std::move(complete_callback);
    // Cleared for each match, or OnAnimationEnd would take the intro as already ended and never
    // close it.
    _animEnd = false;
    _is_replay = match_client->getCreateParam().get(MatchClientConst::Param::sync_worker_type) ==
                 LogicMatchConst::SyncWorkerType::replay;

    hideIfShown<UIAccount>();  // a replay comes without the search
    // Must come before the setup in the next step, which goes to the page that is now selected.
    set_selected_page_index(introPageOf(match_client->getMatchType()));
    open_start_page()->Setup(match_client);
    Show();
    if (_is_replay) {
        UIReplay2::instance()->Show();
    } else {
        UIMatchStatus2::instance()->PrepareBattle(match_client.get());
        UIMatchStatus2::instance()->Show();
        // A device may offer no vibration, so the function is tested before the call. A player who
        // has never set the preference counts as having it on.
        const auto& vibrate = engine::device().vibrate;
        if (vibrate && LocalPref::getInt(Const::PrefID_Match_Vibrate, 1) == 1) vibrate();
    }
    playHudSound("mfx_battle_start", node());
    playHudSound("battle_versus", node());
    playTimeline(match_client->getMatchType());
}

void UIMatchStart::set_selected_page_index(int index) {
    // The old page goes off before the new one comes on, so choosing the same page again still
    // leaves it visible. An index outside the list throws.
    start_pages.at(_selected_type).setActive(false);
    _selected_type = index;
    start_pages.at(_selected_type).setActive(true);
}

void UIMatchStart::playTimeline(int match_type) {
    constexpr int first_battle_log_step = 7;
    const Ref<MainControl> root = MainControl::instance();
    if (_selected_type == page_raid) return playFromStart(root->timeline_match_start_guild_hunting);
    // Without a timeline of its own, the single page falls through to the common one at the end.
    if (_selected_type == page_single_mode && root->timeline_match_start_single)
        return playFromStart(root->timeline_match_start_single);
    if (_selected_type == page_coop) {
        // Switched off and on again even if it was visible already. Only the coop timeline is
        // played from here.
        setShown(root->timeline_match_start, false);
        setShown(root->timeline_match_start, true);
        if (timeline_match_start_coop) playFromStart(timeline_match_start_coop);
        return;
    }
    if (root->is_new_user && match_type == GameConst::MatchType::tutorial)
        MainControl::SendClientLog(first_battle_log_step);
    // A coop match may have left its timeline visible.
    setShown(timeline_match_start_coop, false);
    playFromStart(root->timeline_match_start);
}

// The player's castle is hidden, so that it can land.
void UIMatchStart::OnAnimEventOpenSound() {
    if (!_match_client) return;
    playHudSound("battle_open", node());
    const Ref<MatchClientField> field = _match_client->getField();
    const Ref<Animator> entry = field->node()->get<Animator>();
    // The field is shown and its animator enabled before the trigger is set, so that the animator
    // is ready to take it.
    field->node()->setActive(true);
    entry->setEnabled(true);
    entry->setTrigger(CorrectAspectRatio::checkAspectRatio() ? "match_start_other" : "match_start");
    const Ptr<LogicActor> castle = _match_client->getPlayerBrain().getTownHallActor();
    setShown(field->getClientActor(castle).as<MatchClientTownHall>(), false);
}

void UIMatchStart::OnAnimEventShowField() {
    if (_match_client) setShown(_match_client->getField(), true);
}

void UIMatchStart::OnAnimationEnd() {
    // Marks the end and tells in one step whether it was marked before, so a second call does
    // nothing.
    if (std::exchange(_animEnd, true) || !_match_client) return;
    hideIfShown<UISearchOpponent>();
    SoundControl::PlayBGM_Battle();
    Hide();
}

void UIMatchStart::OnPlayTimelineSound(int index) {
    // Other indexes are silent.
    if (index == 1) playHudSound("battle_open", node());
}

}  // namespace tarnhold

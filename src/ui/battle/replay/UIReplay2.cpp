/*
 * Drives the clock and the controls over a replayed match, in one of two layouts picked by the
 * match type. PrepareBattle resets the state, hides both layouts, has preparePvp or prepareCoop
 * hand the brains to the panels, and then turns on the chosen layout. From there onFrame renews
 * the clock, while the buttons change the time scale or the room's status. onFrame and the three
 * buttons check roomStatus before they act. OnBtnClose takes the battle down and brings back the
 * lobby screens.
 */
#include "ui/battle/replay/UIReplay2.h"

#include "core/time/FrameTime.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/replay/UIReplay2_PlayerDeck.h"
#include "ui/battle/replay/UIReplay_PlayerAbility.h"
#include "ui/battle/replay/UIReplay_PlayerCastleInfo.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIMatchStatus_CoopReward.h"
#include "ui/battle/status/UIMatchStatus_ModeWave.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void UIReplay2::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
}

void UIReplay2::PrepareBattle(Ptr<MatchClient> match_client) {
    using namespace GameConst::MatchType;
    UISingletonBattle::PrepareBattle(match_client);
    // The base class is prepared for live matches too; the rest of the setup needs the recorded
    // log and is left out for them.
    if (!match_client->getCreateInfo().isReplay()) return;
    _user_log = match_client->getCreateParam().get(MatchClientConst::Param::match_log_for_replay);
    _current_time_scale = 1;
    _is_pause = _hide = false;
    _next_update_time = engine::now();
    _current_ui_index = getMatchType() == co_op_pve ? ui_index_coop : ui_index_pvp;

    hideEach(coop_reward, ui_mode_wave, tr_castle_info);
    showAll(btn_record, false);
    showAll(tr_top_ui, false);
    showAll(tr_bottom_ui, false);
    showAll(tr_ability_root, false);
    // Stays 0 for challenge, single_mode and team_3v3, which get the pvp clock and controls but no
    // player panels.
    _panel_count = 0;
    if (getMatchType() == co_op_pve)
        prepareCoop();
    else if (!isAnyOf(getMatchType(), {challenge, single_mode, team_3v3}))
        preparePvp();
    refreshPanels();

    tr_top_ui[_current_ui_index]->setActive(true);
    tr_bottom_ui[_current_ui_index]->setActive(true);
    refreshControls();
    updateClock();
}

void UIReplay2::preparePvp() {
    _panel_count = arr_pvp_player.size();
    // The player whose log this is goes to place 0 and the other one to place 1, whatever order
    // the room lists them in.
    for (const auto& brain : getLogicMatchRoom()->getBrains() | std::views::take(arr_pvp_player.size()))
        arr_pvp_player[brain->getMemberID() == _user_log->member_id ? 0 : 1]->prepareDeck(*brain, getMatchClient());
}

void UIReplay2::prepareCoop() {
    _panel_count = tr_parent.size();
    showAll(tr_ability_root, true);
    tr_castle_info->setActive(true);
    const auto& players = getLogicMatchRoom()->getBrains(0);
    castle_info->prepareInfo(*players.at(0));
    for (const auto& brain : players | std::views::take(arr_coop_player.size())) {
        // The other way round from pvp: here the log's own player takes place 1 and the partner
        // place 0. Deck and abilities use the same place, so they stay side by side.
        const int place = brain->getMemberID() == _user_log->member_id ? 1 : 0;
        arr_coop_player[place]->prepareDeck(*brain, getMatchClient());
        arr_ability[place]->prepareAbility(*brain);
    }
    txt_mode_wave->text = "0";
    ui_mode_wave->setup(getMatchClient());
}

void UIReplay2::refreshPanels() {
    const bool hidden = UIRecord_Option::instance()->getShowOption_Index(UIRecord_Option::key_index_replay_ui);
    // Shows the first _panel_count parents: two for pvp, the whole list for co-op, none for the
    // other modes. The option to hide the replay UI overrides this.
    for (std::size_t i = 0; i < tr_parent.size(); ++i) tr_parent[i]->setActive(!hidden && i < _panel_count);
}

void UIReplay2::replayReady() {
    start(this, reportReady());
}

Routine UIReplay2::reportReady() {
    co_await Seconds{0.3};
    UIMatchStart::instance()->getMatchStartCompleteCallback()();
}

void UIReplay2::onFrame() {
    // A paused room fails this test as well, so the clock stands still during a pause.
    if (roomStatus() != LogicMatchConst::RoomStatus::start) return;
    if (takeTurn(_next_update_time, _current_ui_index == ui_index_coop ? getTimer()->interval : 1)) updateClock();
}

void UIReplay2::updateClock() {
    const int frame = getLogicMatchRoom()->getFrame();
    // Counts down from the length of the recorded match. A log of 5000 frames at frame 4400 leaves
    // 600 to show; at frame 5000 or later, or without a log, the text is blank.
    const int remaining = _user_log ? _user_log->elapsed_frame - frame : 0;
    txt_remain_time[_current_ui_index]->text =
        remaining > 0 ? minutesAndSeconds(toInt32(getTimer()->frameToTime(remaining))) : "";
    // This text exists for the pvp layout alone. The whole-number division drops a second that has
    // only begun: with 30 frames a second, frame 95 would count as 3 seconds, and frames below 30
    // show nothing.
    if (_current_ui_index == ui_index_pvp)
        txt_match_time->text = frame >= FrameTime::per_second ? minutesAndSeconds(frame / FrameTime::per_second) : "";
}

void UIReplay2::refreshControls() {
    txt_time_scale[_current_ui_index]->text = "x" + numberText(_current_time_scale, "0.#");
    setSprite(img_pause[_current_ui_index], _is_pause ? "Btn_Play" : "Btn_Stop");
}

void UIReplay2::onHitCastle() {
    castle_info->hitCastle();
}

void UIReplay2::OnAnimationProcess(int index) {
    // A wave number below 0 is shown as 0.
    if (index == 5) txt_mode_wave->text = std::to_string(std::max(ui_mode_wave->wave(), 0));
}

void UIReplay2::OnBtnSpeed() {
    // Speed can be changed during a pause too, since it goes through the time scale while the
    // pause goes through the room's status.
    if (roomStatus() == LogicMatchConst::RoomStatus::end) return;
    _current_time_scale = nextSpeed(_current_time_scale);
    TimeScaleControl::setScale(pause_layer, _current_time_scale);
    refreshControls();
}

void UIReplay2::OnBtnPause() {
    if (!isUnderWay()) return;
    _is_pause = !_is_pause;
    getLogicMatchRoom()->setMatchStatus(_is_pause ? LogicMatchConst::RoomStatus::pause
                                                  : LogicMatchConst::RoomStatus::start);
    refreshControls();
}

void UIReplay2::OnBtnClose() {
    // The flag is set only once the match is under way, because the left side is tested first. A
    // press that comes too early therefore does not use up the one close, and a second press after
    // a good one does nothing.
    if (!isUnderWay() || std::exchange(_hide, true)) return;
    closeBattleHud();
    // The chosen speed is kept in TimeScaleControl and not in this screen, so it has to be reset
    // here or the lobby would inherit it.
    TimeScaleControl::reset();
    SoundControl::PlayBGM_UI();
    getMatchClient()->delete_();
    UISingletonFactory::forEachBattle([](UISingletonBase& screen) { screen.CleanUpBattle(); });

    SoundControl::PrepareUIOutgameSound();
    UIAccount::instance()->Show();
    UIUnlockContents::instance()->CheckUnlockContents();
    UIMain::instance()->Show();
    UITutorial_TEST::instance()->AskAfterRankedMatch();
}

bool UIReplay2::isUnderWay() const {
    return isAnyOf(roomStatus(), {LogicMatchConst::RoomStatus::start, LogicMatchConst::RoomStatus::pause});
}

int UIReplay2::roomStatus() const {
    // Without a room the status reads as ended, which makes onFrame and the buttons do nothing.
    return getLogicMatchRoom() ? getLogicMatchRoom()->getMatchStatus() : LogicMatchConst::RoomStatus::end;
}

}  // namespace tarnhold

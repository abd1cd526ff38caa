/*
 * Runs the status bar of a battle: clock, opponents' decks, sudden death, wave notices and the
 * heroes' retreat voices. PrepareBattle clears what the last match left, shows the parts for the
 * match type and, for most types, names a method that onFrame then calls at a fixed interval.
 * Co-op and raid matches name none and rely on calls from outside. Animations report back by
 * number through OnAnimationProcess. PrepareBattle has to come before Show, which fills just those
 * decks whose root it has made visible.
 */
#include "ui/battle/status/UIMatchStatus2.h"

#include "app/root/MainControl.h"
#include "core/constants/ConfigKeys.h"
#include "core/time/FrameTime.h"
#include "engine/animation/Timeline.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_AI.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "match/visuals/field/MatchClientField.h"
#include "net/wire/PlayEvent.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/boards/UIAbilityBoard.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/debug/UIPlayerDebug.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/panels/UIOpponentDeck.h"
#include "ui/battle/panels/UIQuestMiniInfo.h"
#include "ui/battle/panels/UISingleModeProgress.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/status/UIGuildHuntingModeNextInfo.h"
#include "ui/battle/status/UIMatchStatus_CoopWave.h"
#include "ui/battle/status/UIMatchStatus_ModeDamage.h"
#include "ui/battle/status/UIMatchStatus_ModeWave.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {
namespace {

// Gives the trigger for the entrance of the names. Types without a case, single mode among them,
// use the plain one.
std::string_view barEntranceOf(int match_type) {
    using namespace GameConst::MatchType;
    switch (match_type) {
        case tutorial:
            return "in_name_tutorial";
        case challenge:
            return "challenge_mode";
        case team_3v3:
            return "in_name_3v3";
        case co_op_pve:
            return "in_name_coop";
        case guild_raid:
            return "in_name_guildraid";
    }
    return "in_name";
}

// Shared by the animator stop in OnAnimationProcess and by pauseCoopNextWave, so both wait equally
// long for a boss.
double bossWaveDelay() {
    return RefCoopPvEConfig::GetValue(GameConst::CoopPvE::Config::ingame_boss_wave_add_delay);
}

bool isHeroInField(const LogicMatchBrain& brain) {
    return brain.getHeroCard()->state() == Const::HeroState_InField;
}

bool isHeroInSight(const LogicMatchBrain& brain) {
    // The state is asked first, and the actor is checked for null before its fog is.
    return isHeroInField(brain) && brain.getHeroActor() && brain.getHeroActor()->isFogRevealed();
}

}  // namespace

// ---- setting up

void UIMatchStatus2::InitSingleton() {
    UISingletonBattle::InitSingleton();
    opponent_deck->InitSingleton();
    for (const auto& deck : opponent_deck_multi) deck->InitSingleton();
    hideEach(node(), item_root_coop_wave);
}

void UIMatchStatus2::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    _player_team_type = match_client->getPlayerTeamType();
    _opponent_team_type = match_client->getOpponentTeamType();
    _sudden_death_mode = false;
    // Each of these marks a sound or notice as already given. Left set, they would silence it in
    // the next match.
    play_1m_sound = play_boost_sound_1 = play_boost_sound_2 = play_suddendeath = false;
    // No wave is numbered -1, so the first look at the room counts as a change.
    _mode_revision = _mode_sub_revision = -1;
    // Must be cleared here, as co-op and raid matches set no function and would otherwise go on
    // calling the one of the previous match.
    _match_update_function = nullptr;

    item_root_coop_wave->ClearPreparedCards();
    // Hidden before _setupMatch, because the setups only switch parts on and never remove those of
    // another match type.
    _hideAllRoot();
    hideAllPlayAble();
    _setupMatch();
    setShown(btn_win, isTestServer() && _getMainBrain(_opponent_team_type).isAI());

    const Ref<Timeline> intro = MainControl::instance()->timeline_match_start;
    // While the intro is active, the field is not switched on here.
    if (!intro || !intro->node()->active()) setShown(match_client->getField(), true);
    match_client->registerUIEvent(LogicEventConst::Brain::custom_event_skill_return,
                                  whileAlive(this, [this](const Shared<LogicEvent>& e) { processSkillReturn(e); }));
    match_client->registerUIEvent(
        LogicEventConst::Brain::custom_event_skill_cancel_return,
        whileAlive(this, [this](const Shared<LogicEvent>& e) { processSkillCancelReturn(e); }));
}

void UIMatchStatus2::_hideAllRoot() {
    showAll(tr_left_in_root, false);
    showAll(tr_right_in_root, false);
    showAll(tr_mode_ui, false);
    hideEach(tr_sudden_death_root, single_progress, item_root_coop_wave, item_mode_wave, damage_view,
             guild_hunting_spanw_info);
}

void UIMatchStatus2::_setupMatch() {
    using namespace GameConst::MatchType;
    switch (getMatchType()) {
        case challenge:
            return _setupMatch_Challenge();
        case single_mode:
            return _setupMatch_SingleMode();
        case team_3v3:
            return _setupMatch_Team();
        case co_op_pve:
            return _setupMatch_Co_op_Pve();
        case guild_raid:
            return _setupMatch_GuildHunting();
        default:
            return _setupMatch_Normal();
    }
}

// Part 0 on the right is what makes shownDecks choose the single deck. The tutorial goes without
// part 3 on the left.
void UIMatchStatus2::_setupMatch_Normal() {
    opponent_deck->PrepareBattle();
    showParts(tr_left_in_root, {0});
    showParts(tr_right_in_root, {0});
    if (getMatchType() != GameConst::MatchType::tutorial) showParts(tr_left_in_root, {3});
    refreshEvery(1, &UIMatchStatus2::_update_Normal);
}

void UIMatchStatus2::_setupMatch_Team() {
    for (const auto& deck : opponent_deck_multi) deck->PrepareBattle();
    showParts(tr_left_in_root, {0, 2, 3});
    // Part 2 on the right makes shownDecks return the decks of the whole enemy team.
    showParts(tr_right_in_root, {2});
    refreshEvery(1, &UIMatchStatus2::_update_Normal);
}

void UIMatchStatus2::_setupMatch_Challenge() {
    showParts(tr_left_in_root, {1, 3});
    showParts(tr_right_in_root, {1});
    showParts(tr_mode_ui, {0, 1});
    // Ten times a second, as this clock also shows fractions. The countdown of a normal match
    // needs one call a second.
    refreshEvery(0.1, &UIMatchStatus2::_updateMatchTime_Mode);
}

void UIMatchStatus2::_setupMatch_SingleMode() {
    // The pointer cast hands over null if the opponent's brain is of another kind.
    single_progress->Setup(dynamic_cast<LogicMatchBrain_SingleMode_AI*>(&_getMainBrain(_opponent_team_type)));
    single_progress->Show();
    item_mode_wave->setup(getMatchClient());
    refreshEvery(0.1, &UIMatchStatus2::_update_SingleMode);
}

// No refreshEvery here: updateNextWave brings the wave and reward texts up to date when it is
// called.
void UIMatchStatus2::_setupMatch_Co_op_Pve() {
    showParts(tr_left_in_root, {1, 3});
    showParts(tr_right_in_root, {1});
    showParts(tr_mode_ui, {5});
    item_root_coop_wave->setup(getMatchClient()->getLogicMatchRoom());
    item_mode_wave->setup(getMatchClient());
}

void UIMatchStatus2::_setupMatch_GuildHunting() {
    showParts(tr_left_in_root, {1, 3});
    showParts(tr_right_in_root, {1});
    setShown(damage_view, true);
    damage_view->setup(getMatchClient());
    setShown(guild_hunting_spanw_info, true);
    guild_hunting_spanw_info->setup(getMatchClient());
}

void UIMatchStatus2::refreshEvery(double interval, Refresh refresh) {
    _match_update_function = refresh;
    _add_next_update_time = interval;
    // The first call is due one interval from now, not at once.
    _next_update_time = engine::now() + interval;
}

// ---- coming and going

void UIMatchStatus2::Show() {
    UISingletonBattle::Show();
    ui_animator->setEnabled(true);
    ui_animator->rebind();  // which also drops the triggers of the last match
    ui_animator->setTrigger("ready");
    hideEach(btn_quest, root_wave_noti);
    setShown(btn_menu, !isFirstLesson());
    if (!getMatchClient()) return;

    const auto& opponents = getLogicMatchRoom()->getBrains(_opponent_team_type);
    const auto decks = shownDecks();
    // Runs to the shorter list: 3 decks and 2 opponents fill 2 decks. Modes that show no deck skip
    // the loop.
    for (std::size_t i = 0; i < std::min(decks.size(), opponents.size()); ++i)
        decks[i]->InitBattle(getMatchClient(), *opponents[i]);
}

void UIMatchStatus2::Hide() {
    UISingletonBattle::Hide();
    single_progress->Hide();
}

// Steps run from 0 to 3: ready, names, timer, end. Other numbers only enable the animator.
void UIMatchStatus2::PlayUIAnimation(int step) {
    using namespace GameConst::MatchType;
    const int type = getMatchType();
    ui_animator->setEnabled(true);
    if (step == 0) fire(ui_animator, "ready");
    if (step == 1) fire(ui_animator, barEntranceOf(type));
    if (step == 2 && !isAnyOf(type, {tutorial, challenge, single_mode, co_op_pve}))
        fire(ui_animator, type == team_3v3 ? "in_timer_3v3" : "in_timer");
    if (step == 3) {
        // Reads the flag kept by _check_N_Update_SuddenDeath, so the end must be played before
        // PrepareBattle clears it.
        fire(ui_animator, _sudden_death_mode ? "match_over" : "match_over_normal");
        if (type == single_mode) single_progress->EndBattle();
    }
}

// The numbers are agreed with the caller, so renumbering a case here means changing it there too.
// Unlisted ones do nothing.
void UIMatchStatus2::OnAnimationProcess(int index) {
    if (!getMatchClient()) return;
    switch (index) {
        case 1:
            // The match type is tested first, so other modes do not use up the flag. The exchange
            // returns the old value, which lets StartBattle through once; PrepareBattle does not
            // clear the flag.
            if (getMatchType() == GameConst::MatchType::single_mode &&
                !std::exchange(exclusive_launch_for_fist_singlemode_tip, true))
                single_progress->StartBattle();
            return;
        case 3:
            return _update_SuddenDeathScore();
        case 5:
            return item_mode_wave->refreshWaveSeq();
        case 6:
            for (const auto& deck : shownDecks()) deck->OnFrameAnimation();
            return;
        case 8:
            // updateNextWave sets this for a boss wave. The animator then stands still at speed 0
            // until _resetAniSpeed, passed by name, sets it going again.
            if (!_next_wave_stop) return;
            ui_animator->speed = 0;
            return engine::after(this, bossWaveDelay(), "_resetAniSpeed");
        case 10:
            return item_root_coop_wave->refreshTopItem(false);
        case 11:
            return item_root_coop_wave->activeCardScale();
        case 12:
            return UIFieldOverlay::of(getMatchClient())->effect_root->OnEffectPveUnitReady();
        case 151:
            return guild_hunting_spanw_info->OnChangeNextWaveCardTrigger();
    }
}

void UIMatchStatus2::_resetAniSpeed() {
    ui_animator->speed = 1;
}

// ---- the clock

void UIMatchStatus2::onFrame() {
    // takeTurn comes last, so no turn is taken while there is no match or no function to call.
    if (getMatchClient() && _match_update_function && takeTurn(_next_update_time, _add_next_update_time))
        (this->*_match_update_function)();
}

// Serves normal, tutorial and team matches. The clock goes first, and stops by itself once the
// room is in sudden death.
void UIMatchStatus2::_update_Normal() {
    _updateMatchTime();
    _check_N_Update_SuddenDeath();
}

void UIMatchStatus2::_updateMatchTime() {
    // Leaves the last time on display in sudden death and gives no more warnings.
    if (getLogicMatchRoom()->isSuddenDeathMode()) return;
    const int seconds = secondsLeft(getLogicMatchRoom()->getMatchRemainFrame());
    warnOfTime(seconds);
    // 125 seconds read 2:05.
    txt_remain_time->text = formatText("{0}:{1:D2}", seconds / 60, seconds % 60);
    announceBoost(seconds);
}

void UIMatchStatus2::warnOfTime(int seconds) {
    const bool is_last_minute = seconds <= 60;
    const bool sounds = getMatchType() != GameConst::MatchType::tutorial;
    fire(timer_animator, is_last_minute ? "hurry" : "normal");
    // The flag follows the clock, so the sound comes only on the step from above 60 seconds to 60
    // or less, and could come again if time were added. The exchange stands before the test of
    // sounds, so the flag is kept in the tutorial as well.
    if (!std::exchange(play_1m_sound, is_last_minute) && is_last_minute && sounds) playHudSound("sys_count_1m", node());
    // Here the time is tested first, so the flag is spent only in the last two seconds, and then
    // for the whole match.
    if (seconds <= 2 && !std::exchange(play_suddendeath, true) && sounds)
        playHudSound("mfx_battle_start_suddendeath", node());
}

// Mana comes as before: what changes next is that the keeps crumble.
void UIMatchStatus2::announceBoost(int seconds) {
    const auto announce = [&](std::string_view key) {
        inform(key, seconds);
        playHudSound("sys_increase_mana", node());
    };
    // Each flag is touched only while its stage holds, so a notice comes once per match although
    // this runs every second.
    if (getLogicMatchRoom()->isBoostTime2() && !std::exchange(play_boost_sound_2, true))
        announce("NOTI_MANA2_TITLE");
    else if (getLogicMatchRoom()->isBoostTime() && !std::exchange(play_boost_sound_1, true))
        announce("NOTI_MANA1_TITLE");
}

void UIMatchStatus2::_check_N_Update_SuddenDeath() {
    // Acts only when the room and the bar disagree. Without this, the animation and the music
    // would start anew every second.
    if (getLogicMatchRoom()->isSuddenDeathMode() == _sudden_death_mode) return;
    _sudden_death_mode = !_sudden_death_mode;
    tr_sudden_death_root->setActive(true);
    ui_animator->setEnabled(true);
    fire(ui_animator,
         getMatchType() == GameConst::MatchType::team_3v3 ? "in_timer_3v3_sudden_death" : "in_timer_sudden_death");
    fire(timer_sudden_death_animator, "burning_time");
    UIInform::SuddenDeath();
    SoundControl::PlayBGM_SuddenDeath();
}

void UIMatchStatus2::_update_SuddenDeathScore() {
    const auto show = [this](int team_type, Ref<Text> text, Ref<Image> gauge, float& shown) {
        const float percent = castlePercent(_getMainBrain(team_type), 5, 1);
        // The exchange stores the new percentage and hands on the old one, so the display gets
        // both ends of the change. Each team keeps its own last value.
        showCastlePercent(text, gauge, std::exchange(shown, percent), percent);
    };
    show(_opponent_team_type, txt_sudden_death_score_opponent, img_sudden_death_gauge_opponent, _pre_hp_ratio_opponent);
    show(_player_team_type, txt_sudden_death_score_player, img_sudden_death_gauge_player, _pre_hp_ratio_player);
}

// Counts up from the start of the match, unlike the normal clock. Frames worth 75.5 seconds give
// 1:15 in the first text and the remaining half second in the second.
void UIMatchStatus2::_updateMatchTime_Mode() {
    const int frame = getLogicMatchRoom()->getFrame();
    txt_progress_time->text =
        formatText("{0}:{1:D2}", frame / FrameTime::per_second / 60, frame / FrameTime::per_second % 60);
    txt_progress_frame->text = numberText(FrameTime::FrameToTime(frame % FrameTime::per_second), ".0");
}

// ---- waves

void UIMatchStatus2::_update_SingleMode() {
    const auto room = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_SingleMode>();
    // Two filters: the sequence must have moved, and then the wave number must differ too. Several
    // sequences within one wave therefore give a single notice.
    if (!room || !takeRevision(_mode_revision, room->wave_sequence)) return;
    if (!room->CurRefSingleModeWave || !takeRevision(_mode_sub_revision, room->CurRefSingleModeWave->wave)) return;

    // takeRevision has just stored the current wave here.
    const int wave = _mode_sub_revision;
    const auto& script = dynamic_cast<LogicMatchBrain_SingleMode_AI&>(_getMainBrain(_opponent_team_type));
    txt_mode_wave_id->text = formatText("{0}/{1}", wave, script.TotalMainWave());
    single_progress->UpdateRoundSet(wave);
    txt_wave_noti->text = uiText("MODE_PRACTICE_WAVE", wave);
    setShown(root_wave_noti, true);
    playable_single_next_wave->play();
    UICardDeck2::instance()->battle_ai_helper->StartBattleRound();
    fadeWaveNotice();
    fire(mode_next_unit_animator, "change");
    fire(mode_next_wave_animator, "new_wave");
}

// Half a second each: in, there, out.
void UIMatchStatus2::fadeWaveNotice() {
    const Ref<CanvasGroup> notice = root_wave_noti;
    // An earlier fade still under way would otherwise hide the new notice when it ends.
    engine::cancelTweens(notice->node());
    notice->alpha = 0;
    // The value runs from 0 to 3 in 1.5 seconds, and the smallest of the three terms is the alpha:
    // 0.5 gives 0.5 on the way in, 2 gives 1, and 2.5 gives 0.5 on the way out.
    engine::tween(
        notice->node(), 0.0f, 3.0f, 1.5, engine::Ease::linear,
        [notice](float way) { notice->alpha = std::min({way, 1.0f, 3 - way}); }, [notice] { setShown(notice, false); });
}

void UIMatchStatus2::updateNextWave() {
    const auto room = getMatchClient() ? getMatchClient()->getLogicMatchRoom<LogicMatchRoom_Coop_Pve_Re>() : nullptr;
    // The room is null in any mode but co-op. During a skip nothing is updated, neither the reward
    // nor the boss flag.
    if (!room || room->isProcessingSkip()) return;
    item_root_coop_wave->updateUI();

    const auto [earned, next] =
        RefMatchRewardByWave::CalculateWaveReward_AccAndNextPoint_FromRunWave(getMatchType(), room->getWaveSequence());
    const auto row = RefMatchRewardByDaily::get(GameConst::MatchType::co_op_pve, userData().league()->cur_league_id());
    const auto gold = [&](int points) {
        // Rounds down: 0.5 gold a point and 7 points give 3. Without a row for the league the
        // reward reads 0.
        return row ? toInt32(std::floor(row->reward_gold_amount * static_cast<float>(points))) : 0;
    };
    const Ref<NumberCount> sum = NumberCount::of(item_mode_wave->txt_acc_reward_amount);
    // Counts on from the number now on display, not from zero.
    sum->StartCount(toInt32(sum->cur), gold(earned), "{0}", "N0");
    item_mode_wave->txt_next_rewardable_amount->text = formatText("+{0}", gold(next));
    playHudSound("pve_window_reward", node());
    // Kept for step 8 of OnAnimationProcess, which may come well after this call.
    _next_wave_stop = room->getCurrentWave() && room->getCurrentWave()->boss == 1;
}

void UIMatchStatus2::productCoopNextWave(int index, int play_state) {
    if (play_state == announce_play) {
        hideAllPlayAble();
        setShown(playable_coop.at(index), true);
        // A pause may have left the speed at 0, and the timeline would then start without moving.
        playable_coop.at(index)->speed = 1;
        playable_coop.at(index)->play();
    } else if (play_state == announce_pause || play_state == announce_resume) {
        // The index plays no part here: every timeline that is playing is stopped or set going
        // again.
        for (const auto& timeline : playable_coop)
            if (timeline->playing()) timeline->speed = play_state == announce_pause ? 0 : 1;
    } else if (play_state == announce_hide) {
        setShown(playable_coop.at(index), false);
    }
}

void UIMatchStatus2::pauseCoopNextWave() {
    // The 0 is only a filler, as a pause ignores the index.
    productCoopNextWave(0, announce_pause);
    engine::after(this, bossWaveDelay(), "resumeCoopNextWave");
}

void UIMatchStatus2::hideAllPlayAble() {
    showAll(playable_coop, false);
}

void UIMatchStatus2::OnUpdateGauge(float value) {
    img_wave_gauge->fill_amount = value;
}

// ---- buttons and popups

void UIMatchStatus2::ShowLeftSideBtn(bool active) {
    if (isFirstLesson()) return;
    setShown(UIPlayerStatus2::instance()->btn_emotion, active && UIMatchEmotion::instance()->use_emotion);
    // Otherwise the board would stay open after the button that belongs to it has gone.
    if (!active) closeAnewIfShown<UIEmotionBoard>();
    setShown(btn_quest, false);
}

void UIMatchStatus2::HidePopups() {
    closeAnewIfShown<UIBattleGameMenu>();
    hideIfShown<UIQuestMiniInfo>();
    closeAnewIfShown<UIEmotionBoard>();
    hideIfShown<UIMatchEmotion>();
    hideIfShown<UIPlayerDebug>();
    hideIfShown<UIUnlockBoard>();
    // Closed through its own button handler, not merely hidden like the popups above.
    if (UIAbilityBoard::isShown()) UIAbilityBoard::instance()->OnBtnClose();
    UICardDeck_Item_Tooltip::instance()->StartHide();
}

void UIMatchStatus2::OnClickMenu() {
    UIBattle::instance()->OnClickMenu();
}

void UIMatchStatus2::OnClickWin() {
    LogicMatchBrain& opponent = _getMainBrain(_opponent_team_type);
    // An AI gives up by the same kind of event that a play uses. For any other opponent, the
    // castle deals itself damage equal to the team's full maximum, whatever health it has left.
    if (opponent.isAI()) return opponent.reqPlayEvent(SyncConst::Event_Surrender, {0});
    if (const auto castle = opponent.getTownHallActor())
        castle->AddDamage(*castle, castle->getTeamHpMax(), Const::DamageType_Melee, false);
}

// ---- voices

void UIMatchStatus2::processSkillReturn(const Shared<LogicEvent>& e) {
    const LogicMatchBrain& brain = getLogicMatchRoom()->getBrain(LogicEvent::getValue<Shared<PlayEvent>>(e)->member_id);
    // A hero still in the field is heard only if the fog does not cover it. One no longer there is
    // heard only if it belongs to the player's team, so an enemy's unseen retreat is not given
    // away.
    if (isHeroInField(brain) ? !isHeroInSight(brain) : brain.getTeamType() != _player_team_type) return;
    playHudSound("mfx_battle_return", node());
    playActorVoice(*brain.getHeroCard()->getRefActor(), ".v_retreat", node());
}

void UIMatchStatus2::processSkillCancelReturn(const Shared<LogicEvent>& e) {
    const LogicMatchBrain& brain = getLogicMatchRoom()->getBrain(LogicEvent::getValue<Shared<PlayEvent>>(e)->member_id);
    // Needs no test of the team: a cancelled return is heard for any hero in sight, and for no
    // other.
    if (isHeroInSight(brain)) playActorVoice(*brain.getHeroCard()->getRefActor(), ".v_cancel", node());
}

LogicMatchBrain& UIMatchStatus2::_getMainBrain(int team_type) const {
    return mainBrainOf(*getLogicMatchRoom(), team_type);
}

// Judges by the visible roots rather than the match type, so it is right only after _setupMatch.
// Challenge, co-op and raid show part 1 on the right, and single mode shows none, so these give an
// empty list.
std::vector<Ref<UIOpponentDeck>> UIMatchStatus2::shownDecks() const {
    if (tr_right_in_root[2]->active()) return {opponent_deck_multi.begin(), opponent_deck_multi.end()};
    if (tr_right_in_root[0]->active()) return {opponent_deck};
    return {};
}

}  // namespace tarnhold

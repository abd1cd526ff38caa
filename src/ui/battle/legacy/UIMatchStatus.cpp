/*
 * Runs the status bar of a battle: the opponent's name plate, guild badge, clocks, wave gauge and
 * castle scores. PrepareBattle stores the two team types and resets the state of the last match,
 * so it has to come before Show and the frame updates, which look up brains by those types. From
 * then on onFrame picks a clock by match type and compares stored revisions with the room's, so
 * that wave changes are handled once. Sudden death is entered once per match, and numbered calls
 * to OnAnimationProcess fill in scores and mark the end of its opening animation.
 */
#include "ui/battle/legacy/UIMatchStatus.h"

#include "core/time/FrameTime.h"
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge.h"
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_AI.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/text/LocalText.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/legacy/UICardDeck.h"
#include "ui/battle/legacy/UIPlayerStatus.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/panels/UIOpponentDeckMulti.h"
#include "ui/battle/panels/UIQuestMiniInfo.h"
#include "ui/battle/panels/UISingleModeTips.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/lobby/main/UIMain.h"

namespace tarnhold {

// ---- setting up

void UIMatchStatus::InitSingleton() {
    UISingletonBattle::InitSingleton();
    hideEach(node(), btn_win, btn_hack_win, root_timer_sudden_death, txt_test_coop_item);
    gauge_wave_base->material = Const::Material_Grayscale;
    opponent_deck->InitSingleton();
    if (CorrectAspectRatio::checkAspectRatio()) fitNarrowScreen();
}

// Several of these changes are relative to the current layout, so a second run would shift and
// shrink the parts again. That is why it is called from InitSingleton and not for each match.
void UIMatchStatus::fitNarrowScreen() {
    const auto shift = [](Ref<Node> part, Float2 by) { part->setAnchoredPosition(part->anchoredPosition() + by); };
    // Both emotion roots keep 86.8% of their width, so 500 becomes 434.
    for (const Ref<Node>& root : {rt_root_emotion_player, rt_root_emotion_opponent})
        root->setWidth(root->size().x * 0.868f);
    shift(tr_oppoent_deck, {move_opponent_deck, 0});
    shift(icon_guild_back->node(), {move_opponent_deck, 0});
    root_timer_sudden_death->setScale(root_timer_sudden_death->scale() * (UIMain::have_notch() ? 0.75f : 0.838f));
    if (!UIMain::have_notch()) return;
    // With a notch the top pivot gets a fixed y of -44 and keeps its x, while the opponent's
    // emotion root moves down by the same 44 from where it stands.
    pivot_top->setAnchoredPosition({pivot_top->anchoredPosition().x, -44});
    shift(rt_root_emotion_opponent, {0, -44});
}

void UIMatchStatus::PrepareBattle(Ptr<MatchClient> match_client) {
    using namespace GameConst::MatchType;
    UISingletonBattle::PrepareBattle(match_client);
    _player_team_type = match_client->getPlayerTeamType();
    _opponent_team_type = match_client->getOpponentTeamType();
    // Zero is already in the past, so the ordinary clock is due on the first frame; the challenge
    // clock waits a tenth of a second.
    next_update_time = 0;
    next_update_challenge_time = engine::now() + 0.1;
    // Revisions count up from 0, so -1 makes the first comparison in takeRevision report a change,
    // and the first wave is drawn even if its number equals the last one of the previous match.
    _opponent_town_hall_reivison = _opponent_wave_revision = _challenge_wave_revision = _transport_revision = -1;
    _singlemode_main_wave = _singlemode_sub_wave = -1;
    _show_next_wave_noti = 0;
    const auto* const warning =
        RefDataManager::FindRefData<RefSingleModeConfig>(GameConst::SingleMode::Config::single_mode_next_noti_time);
    // The configured lead time applies to single mode alone. Other modes, or a missing config row,
    // use 2 seconds.
    _next_wave_noti_pre_time = warning && isType({single_mode}) ? warning->value : 2;
    // The exchange empties the member before the first delete, so the list doesn't hold on to
    // deleted items while the loop runs.
    for (const auto& item : std::exchange(_list_coop_item, {})) SceneObjectCache::Delete(item->node());
    _sudden_death_mode = false;
    // 1 is a full castle, so the first score shown in a match starts its change from there.
    _pre_opponent_hp_ratio = _pre_player_hp_ratio = 1;

    // The boss labels are switched through their parents, so whatever else sits in the same
    // container goes with them.
    for (const Ref<Node>& part :
         {tr_test_coop_root, txt_test_boss_info->node()->parent(), txt_test_boss_remain->node()->parent()})
        part->setActive(isType({co_op_pve}));
    base_challenge_time->setActive(isType({challenge, co_op_pve}));
    tr_challenge_next_root->setActive(isType({challenge, co_op_pve}));
    hideEach(opponent_score, player_score, opponent_gauge, player_gauge, txt_remain_time_sudden_death, tr_wave_noti,
             root_timer_sudden_death);
    showAll(emotion_bubble, false);
    showAll(unit_emoticon, false);
    // In single mode the gauge fills from empty as sub-waves arrive; in other modes it stands
    // full.
    gauge_wave->fill_amount = isType({single_mode}) ? 0 : 1;
    root_timer->setActive(true);
    txt_title_sudden_death->text = uiText("BATTLE_SUDDEN_DEATH_TIMER_TITLE");
    // A match that ended in sudden death left this animator in "burning_time", so it is put back
    // here.
    fire(timer_animator_sudden_death, "normal_time");

    const auto quest_mini_info = UIQuestMiniInfo::instance();
    quest_mini_info->SetupQuestList();
    quest_mini_info->SetQuestListAlpha(1);
    quest_mini_info->Hide();
    // Both setups read the opponent through _opponent_team_type, so they must come after it is
    // stored above.
    setupOpponent();
    SetupGuildInfo();
}

// Needs the opponent's user data to be present in the match, because it is dereferenced without a
// test.
void UIMatchStatus::setupOpponent() {
    const BattleUserData& opponent = *getBattleUserData(_opponent_team_type);
    const bool is_master = StringManager::CheckGM(opponent.name);
    setShown(opponent_trophy, !isFirstLesson());
    // A game master shows the word "Master" in yellow instead of points, and for such a name the
    // point icon isn't requested.
    opponent_trophy->text = is_master ? localText("Master") : grouped(opponent.point);
    opponent_trophy->color = is_master ? Color::fromBytes(255, 220, 81) : Color::fromBytes(120, 203, 255);
    if (!is_master) Icons::GetPointIcon(into(trophy_icon));
    // In 3v3 the opponents are shown by opponent_deck_multi, which Show sets up, so the single
    // deck is left alone.
    if (!isType({GameConst::MatchType::team_3v3})) opponent_deck->PrepareBattle();
    if (const auto& league = opponent.ref_league()) league->GetIconSprite(into(opponent_league_icon));
}

// There are three results. Tutorial, training and 3v3 show no badge; an opponent without a guild
// gets the default plate at half opacity with no symbol or name; a guild gets its own plate,
// symbol and name. A guild whose plate has no row in the table falls back to the same faded
// default plate.
void UIMatchStatus::SetupGuildInfo() {
    using namespace GameConst::MatchType;
    const bool shown = !isType({tutorial, training, team_3v3});
    const auto guild = shown ? getBattleGuildData(_opponent_team_type) : nullptr;
    setShown(icon_guild_back, shown);
    setShown(icon_guild_symbol, static_cast<bool>(guild));
    setShown(txt_guild_name, guild && !guild->name.empty());
    const auto* const back =
        guild ? RefDataManager::FindRefData<RefGuildImage>(RefGuildImage::GetKey_Guild_Back(guild->background))
              : nullptr;
    setSprite(icon_guild_back, back ? back->image : "icon_guild_bg01");
    icon_guild_back->color = {1, 1, 1, back ? 1 : 0.5f};
    // The lines below read the guild, which is null both for hidden badges and for opponents
    // without one.
    if (!guild) return;
    Icons::GetGuildIconSymbol(RefGuildImage::GetKey_Guild_Symbol(guild->icon), into(icon_guild_symbol));
    txt_guild_name->text = engine::literal(guild->name);
}

void UIMatchStatus::Show() {
    UISingletonBattle::Show();
    // ShowLeftSideBtn may have left the animator disabled, so it is enabled before being rebound
    // and sent to its waiting state.
    ui_animator->setEnabled(true);
    ui_animator->rebind();
    fire(ui_animator, "ready");
    const bool is_team = isType({GameConst::MatchType::team_3v3});
    // One of the two decks is visible, and just that one is given the match.
    setShown(opponent_deck, !is_team);
    setShown(opponent_deck_multi, is_team);
    if (is_team)
        opponent_deck_multi->InitBattle(getMatchClient(), _opponent_team_type);
    else
        opponent_deck->InitBattle(getMatchClient(), brainOf(_opponent_team_type));
    hideEach(txt_team_score, image_recoding_state);
    for (const Ref<Button>& button : {btn_quest, btn_menu}) {
        setShown(button, !isFirstLesson());
        button->keepScale();
    }
}

void UIMatchStatus::onEnabled() {
    showAll(emotion_bubble, false);
    // The team lists are covered here as well; PrepareBattle clears only unit_emoticon.
    for (const auto* emoticons : {&unit_emoticon, &unit_emoticon_player_team, &unit_emoticon_opponent_team})
        showAll(*emoticons, false);
}

// ---- following the match

void UIMatchStatus::onFrame() {
    using namespace GameConst::MatchType;
    // Frames can arrive while no match is attached, and what follows needs the client.
    if (!getMatchClient()) return;
    if (isType({challenge})) {
        // The challenge clock shows single frames, so it is refreshed ten times a second. Co-op is
        // polled on each frame and the other modes once a second.
        if (takeTurn(next_update_challenge_time, 0.1)) UpdateChallengeModeTime();
    } else if (isType({co_op_pve})) {
        _updateCoopMode();
    } else if (takeTurn(next_update_time, 1)) {
        UpdateRemainTime();
    }
    // The typed lookup gives null when the room is of another kind, so this step drops out outside
    // single mode.
    const auto stage = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_SingleMode>();
    if (stage && takeRevision(_opponent_wave_revision, stage->wave_sequence)) UpdateSingleModeWave();
    if (getLogicMatchRoom()->isSuddenDeathMode()) updateSuddenDeath();
}

void UIMatchStatus::UpdateRemainTime() {
    // Sudden death has its own timer, and the normal one keeps its last text from then on.
    if (getLogicMatchRoom()->isSuddenDeathMode()) return;
    const int seconds = secondsLeft(getLogicMatchRoom()->getMatchRemainFrame());
    fire(timer_animator, seconds <= 60 ? "hurry" : "normal");
    // The seconds are padded to two digits: 65 gives "1:05". At 60 or less the hurry animation is
    // asked for, so "1:00" already hurries.
    txt_remain_time->text = formatText("{0}:{1:D2}", seconds / 60, seconds % 60);
}

void UIMatchStatus::UpdateChallengeModeTime() {
    const auto room = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_Challenge>();
    // Leaving before the wave check also leaves the stored revision alone, so a wave set before
    // the start is still announced on the first update after it.
    if (room->getMatchStatus() != LogicMatchConst::RoomStatus::start) return;
    // The clock counts up from the frame number. If per_second were 30, frame 1000 would be 33
    // whole seconds and 10 frames, shown as "0:33." and "10".
    const int frame = room->getFrame();
    txt_challenge_time->text =
        formatText("{0}:{1:D2}.", frame / FrameTime::per_second / 60, frame / FrameTime::per_second % 60);
    txt_challenge_time_frame->text = std::to_string(frame % FrameTime::per_second);
    fire(timer_animator, "normal");
    if (!takeRevision(_challenge_wave_revision, room->getWaveSequence())) return;
    // The old icon must take over the picture before the next one is replaced; in the other order
    // both would show the same unit.
    icon_old_unit->sprite = icon_next_unit->sprite;
    // The cast is to a reference, so an opponent brain of another type throws std::bad_cast. The
    // room's type was settled by the caller.
    if (const auto& next = dynamic_cast<LogicMatchBrain_Challenge&>(brainOf(_opponent_team_type)).NextSpawnActor())
        setSprite(icon_next_unit, next->ref_data()->icon);
    announceWave();
}

// Runs once for each new wave_sequence, and each run counts one sub-wave. With cur_subwave_max at
// 3, the first run of a main wave sets the counter to 1 and aims the gauge at 1/3, the second at
// 2/3 and the third at 3/3. The counter is then 4, which is above 3, so the notice for the next
// main wave is planned.
void UIMatchStatus::UpdateSingleModeWave() {
    const auto room = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_SingleMode>();
    if (!room->CurRefSingleModeWave) {
        txt_wave_num->text = "- / -";
        return;
    }
    // takeRevision also stores the new wave number, so the text below can print the member itself.
    if (takeRevision(_singlemode_main_wave, room->CurRefSingleModeWave->wave)) {
        const auto& script = dynamic_cast<LogicMatchBrain_SingleMode_AI&>(brainOf(_opponent_team_type));
        txt_wave_num->text = formatText("{0}/{1}", _singlemode_main_wave, script.TotalMainWave());
        _singlemode_sub_wave = 1;
        // The tween starts from the present fill, so a new main wave has to empty the gauge first.
        gauge_wave->fill_amount = 0;
    }
    // The lower bound of 1 keeps a wave with no sub-waves from dividing by zero; its gauge fills
    // in one step. The counter is raised after its value is used.
    const float share =
        static_cast<float>(_singlemode_sub_wave++) / static_cast<float>(std::max(room->cur_subwave_max, 1));
    // An unfinished tween would go on writing fill_amount alongside the new one, so it is
    // cancelled first.
    engine::cancelTweens(gauge_wave->node());
    engine::tween(gauge_wave->node(), gauge_wave->fill_amount, share, 1, engine::Ease::linear,
                  [this](float fill) { gauge_wave->fill_amount = fill; });
    if (_singlemode_sub_wave > room->cur_subwave_max) planWaveNoti(*room);
}

void UIMatchStatus::planWaveNoti(const LogicMatchRoom_SingleMode& room) {
    const auto& next = room.NextRefSingleModeWave;
    // The wave's time and the elapsed time are both counted from the same start. A wave at 90,
    // seen at second 60 with a lead of 2, gives 28 seconds from now, which becomes a frame number.
    // With no next wave the result is 0, meaning no notice.
    const int seconds = next ? next->time - room.elapsedSeconds() - _next_wave_noti_pre_time : 0;
    _show_next_wave_noti = next ? room.getTimer().futureFrame(static_cast<float>(seconds)) : 0;
}

Routine UIMatchStatus::_HideWaveNoti() {
    // Suspends only this routine; the frame updates go on meanwhile.
    co_await Seconds{2};
    tr_wave_noti->setActive(false);
}

void UIMatchStatus::_updateCoopMode() {
    const auto room = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
    // The match type alone doesn't settle the room's class, so a room of another class ends the
    // update here.
    if (!room) return;
    if (takeRevision(_transport_revision, room->getWaveSequence())) announceWave();
    const Row<RefActor> boss = RefActor::GetActor(room->getBossID());
    setShown(icon_old_unit, static_cast<bool>(boss));
    // Co-op has one boss, so both icons get the same picture. Without a row for its id the old
    // icon is hidden and the next icon keeps its sprite.
    if (boss)
        for (const Ref<Image>& icon : {icon_old_unit, icon_next_unit}) setSprite(icon, boss->icon);
    txt_test_boss_info->text = _testText(room->getBossID());
    txt_test_boss_remain->node()->parent()->setActive(false);
}

// Shared by challenge and co-op, each of which calls it after its own revision check, so the
// animations fire once per wave.
void UIMatchStatus::announceWave() {
    fire(challenge_next_ani, "change");
    fire(challenge_wave_animator, "new_wave");
}

// Gives the hint for a boss, or an empty text for ids not listed. Only 830 reads a number from the
// tables: a param1 of 0.25 is shown as 25%, and a missing actor or power as 0%.
std::string UIMatchStatus::_testText(int boss_id) const {
    switch (boss_id) {
        case 830: {
            const Row<RefActor> boss = RefActor::GetActor(boss_id);
            const auto power = boss ? RefActorBasePower::Get(*boss, boss->tier, 13, false) : nullptr;
            return formatText("#원거리 피해를 {0}% 적게 받습니다.", power ? toInt32(power->param1.toFloat() * 100) : 0);
        }
        case 831:
            return "#석화 공격을 맞으면 즉사합니다";
        case 832:
            return "#사망 시 주변 적군에게 강력한 광역 피해를 줍니다.";
        case 833:
            return "#적을 처치할 때마다 공격속도가 증가하고, 생명력을 회복합니다.";
    }
    return "";
}

void UIMatchStatus::updateSuddenDeath() {
    const auto castle = brainOf(_opponent_team_type).getTownHallActor();
    // Stands before the one-time check below so that it runs on each frame. The stored revision is
    // -1 at first, so the scores appear as soon as the castle is found.
    if (castle && takeRevision(_opponent_town_hall_reivison, castle->getRevision()))
        showAll(std::array{opponent_score->node(), player_score->node(), opponent_gauge->node(), player_gauge->node()},
                true);
    // The exchange sets the flag and returns its old value, so the rest runs on the first frame of
    // sudden death and not again until PrepareBattle clears the flag.
    if (std::exchange(_sudden_death_mode, true)) return;
    // Stays set until OnAnimationProcess receives 2. Meanwhile ShowLeftSideBtn does nothing, as it
    // would disable the animator in the middle of this animation.
    _changing_sudden_time = true;
    root_timer_sudden_death->setActive(true);
    ui_animator->setEnabled(true);
    fire(ui_animator, isType({GameConst::MatchType::team_3v3}) ? "in_timer_3v3_sudden_death" : "in_timer_sudden_death");
    fire(timer_animator_sudden_death, "burning_time");
    SoundControl::PlayBGM_SuddenDeath();
    SoundControl::PlayUISound(Const::UISound_Battle_BurningTimeStart);
}

// ---- animations

void UIMatchStatus::PlayUIAnimation(int index) {
    using namespace GameConst::MatchType;
    ui_animator->setEnabled(true);
    if (index == 0) fire(ui_animator, "ready");
    // The first lesson is tested first, so it wins over the match type.
    if (index == 1)
        fire(ui_animator, isFirstLesson()                               ? "in_name_tutorial"
                          : isType({challenge, single_mode, co_op_pve}) ? "challenge_mode"
                          : isType({team_3v3})                          ? "in_name_3v3"
                                                                        : "in_name");
    // The first lesson, challenge and single mode get no timer entry, while co-op takes the
    // ordinary "in_timer".
    if (index == 2 && !isFirstLesson() && !isType({challenge, single_mode}))
        fire(ui_animator, isType({team_3v3}) ? "in_timer_3v3" : "in_timer");
    if (index == 3) {
        hideIfShown<UIQuestMiniInfo>();
        fire(ui_animator, _sudden_death_mode ? "match_over" : "match_over_normal");
    }
}

void UIMatchStatus::OnAnimationProcess(int index) {
    if (!getMatchClient()) return;
    // The exchange stores the new value and hands over the one shown before, so each display moves
    // on from the last: a castle at 0.6 and later at 0.4 is shown first from 1 to 0.6, then from
    // 0.6 to 0.4.
    const auto showScore = [this](int team_type, Ref<Text> text, Ref<Image> gauge, float& shown) {
        const float percent = castlePercent(brainOf(team_type), 0.05f, 0.1f);
        showCastlePercent(text, gauge, std::exchange(shown, percent), percent);
    };
    if (index == 1) UIMatchStart::instance()->Hide();
    if (index == 2) _changing_sudden_time = false;
    if (index == 3) {
        showScore(_opponent_team_type, opponent_score, opponent_gauge, _pre_opponent_hp_ratio);
        showScore(_player_team_type, player_score, player_gauge, _pre_player_hp_ratio);
    }
    // The wave number shown is one less than the sequence, so a sequence of 3 reads "2".
    if (index == 5 && isType({GameConst::MatchType::challenge}))
        txt_wave_num->text = std::to_string(_challenge_wave_revision - 1);
    if (index == 6)
        isType({GameConst::MatchType::team_3v3}) ? opponent_deck_multi->OnFrameAnimation()
                                                 : opponent_deck->OnFrameAnimation();
}

// ---- buttons and popups

void UIMatchStatus::ShowLeftSideBtn(bool active) {
    if (_changing_sudden_time || isFirstLesson()) return;
    // Show, PlayUIAnimation and the start of sudden death switch the animator on again.
    ui_animator->setEnabled(false);
    hideEach(UIPlayerStatus::instance()->btn_emotion, btn_quest);
    if (!active) closeAnewIfShown<UIEmotionBoard>();
}

void UIMatchStatus::HidePopups() {
    closeAnewIfShown<UIBattleGameMenu>();
    hideIfShown<UIQuestMiniInfo>();
    closeAnewIfShown<UIEmotionBoard>();
    // The tips belong to the card deck, so that object must exist whenever popups are closed.
    if (const auto tips = UICardDeck::instance()->single_mode_tips; tips->isOpen()) tips->Hide();
}

void UIMatchStatus::OnClickQuest() {
    UIQuestMiniInfo::isShown() ? UIQuestMiniInfo::instance()->Hide() : UIQuestMiniInfo::instance()->Show();
}

void UIMatchStatus::OnClickMenu() {
    UIBattle::instance()->OnClickMenu();
}

// The surrender is requested through the opponent's brain, so it counts as the opponent's and not
// the player's.
void UIMatchStatus::OnClickWin() {
    brainOf(_opponent_team_type).reqPlayEvent(SyncConst::Event_Surrender, {0});
}

Shared<BattleUserData> UIMatchStatus::getBattleUserData(int team_type) const {
    return brainOf(team_type).getUserData();
}

Shared<BattleGuildData> UIMatchStatus::getBattleGuildData(int team_type) const {
    return brainOf(team_type).getGuildData();
}

IntFloat UIMatchStatus::getTownHallHp(int team_type) const {
    const auto castle = brainOf(team_type).getTownHallActor();
    return castle ? castle->getHp() : IntFloat();
}

// Without a castle this gives 1 and not 0, so a ratio built on it doesn't divide by zero.
IntFloat UIMatchStatus::getTownHallHpMax(int team_type) const {
    const auto castle = brainOf(team_type).getTownHallActor();
    return castle ? castle->getTeamHpMax() : IntFloat::fromInt(1);
}

// Needs a live room, since the pointer is dereferenced; the getters above inherit that condition.
LogicMatchBrain& UIMatchStatus::brainOf(int team_type) const {
    return mainBrainOf(*getLogicMatchRoom(), team_type);
}

bool UIMatchStatus::isType(std::initializer_list<int> types) const {
    return isAnyOf(getMatchType(), types);
}

}  // namespace tarnhold

/*
 * Presents the end of a match in two stages, each started by a packet from the server.
 * ApplyEndResult resets the panel, reads the first packet, prepares timeline and field, and starts
 * playFinale, which shows the fall and closes the battle's own displays. StartShow keeps the
 * second packet and starts present, which fills in rewards and buttons. The two routines meet
 * through end_match_process_first and recive_second_ack, so the second packet may come before or
 * after the finale ends. The button handlers then lead back to the lobby or into a replay.
 */
#include "ui/battle/result/UINewMatchOver.h"

#include "app/root/MainControl.h"
#include "engine/animation/Timeline.h"
#include "engine/device/Device.h"
#include "engine/loop/Guard.h"
#include "match/client/MatchClientFactory.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFog.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UIBattleEffectRoot.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/panels/UITutorialEventHandler.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/shared/UIShared.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/progress/MilestoneManager.h"

namespace tarnhold {

namespace {
// Until then the fog has faded and the whole field is in the picture.
constexpr double seconds_until_fall = 0.5;
// The pause in present between the result sound and the appearance of quest_place.
constexpr double seconds_of_count = 1.5;
}  // namespace

void UINewMatchOver::InitSingleton() {
    UISingletonBattle::InitSingleton();
    _txt_hero_speech->text = txt_win_title->text = "";
    hideEach(node(), btn_effect_replay_test);
}

void UINewMatchOver::InitUserData() {
    // Inactive texts are included because resetUI hides most parts of the panel, and they would
    // otherwise come up untranslated later.
    for (const auto& text : node()->below<Text>(Inactive::count)) text->translate();
}

// ---- the finale

void UINewMatchOver::ApplyEndResult(const Shared<TcpMapPacket>& ack, bool replay) {
    using namespace GameConst::MatchType;
    constexpr int first_result_log_step = 17;
    if (const auto handler = node()->get<UITutorialEventHandler>()) handler->OnClick();
    // Must come before anything is read or started: it stops a finale still running and clears
    // both flags and the old second packet.
    resetUI();
    is_replay = replay;
    match_end_ack_first = ack;
    readFirstAck();
    // Guarded so that a failure here cannot keep the panel from being shown. It needs
    // _result_state and match_type, which readFirstAck has just set.
    engine::guard(*this, "prepareTimeline", [this] { prepareTimeline(); });
    Show();

    if (match_type == ranked) {
        // Noted with the first packet, as the standing before StartShow brings the second.
        pre_milesstone_aquirale = userData().milestone_manager()->has_rewardable_milestone();
        pre_cp_point = userData().league()->cur_point;
    }
    if (match_type == challenge) {
        const auto season = userData().challenge_mode_data_manager()->GetSeasonData();
        // Without a season the earlier best time counts as 0.
        pre_challenge_time = season ? season->season_best_match_time : 0;
    }
    if (MainControl::instance()->is_new_user && match_type == tutorial)
        MainControl::SendClientLog(first_result_log_step);
    setShown(btn_replay, isAnyOf(match_type, {ranked, friendship, co_op_pve}));
    setShown(btn_enforce, false);
    if (match_type == guild_raid)
        engine::guard(*this, "PrepareGuildHuntingUI", [this] { PrepareGuildHuntingUI(*getMatchClient()); });
    prepareField();
    // Run by MainControl rather than by this panel; the handle is kept so that resetUI and
    // HideMatchError can stop it midway.
    _finale = start(MainControl::instance(), playFinale());
}

void UINewMatchOver::resetUI() {
    _finale.stop();
    releaseHeroPuppet();
    match_end_ack_second = nullptr;
    end_match_process_first = recive_second_ack = false;
    // OnBtnConfirm and OnBtnReplay leave their buttons disabled, so they are enabled again here
    // for the next match.
    for (const Ref<Button>& button : {btn_confirm, btn_replay, btn_enforce})
        if (button) button->setEnabled(true);
    hideEach(background, root_wait_second_ack, tr_title_win, tr_title_defeat, _tr_hero_part, _tr_hero_speech,
             root_lageue_cp, root_play_decks, root_single_stage, root_guildhunting_inform, root_challenge, root_result,
             part_reward_common, aleady_rewarded, part_result_coop, part_guildhunting_reward, part_reward_event,
             root_battlepass_help, root_cardpack_stack_is_full, part_reward, part_btn, quest_place);
    for (const ResultItem* item :
         {&reward_cardpack_slot, &reward_gold, &reward_guildhunting_join, &reward_event, &reward_event_coin})
        item->set_is_active(false);
    reward_battlepsss_point.set_is_active(false);
    showAll(cardpack_rarity_effects, false);
}

void UINewMatchOver::readFirstAck() {
    const int player_client_id = getMatchClient()->getCreateParam().get(MatchClientConst::Param::client_id);
    // The packet is read from the side of this client's player, so one match can be a win here and
    // a defeat for the opponent.
    _result_state = TcpMapPacketUtil::MatchEndFirstAck_getResult(*match_end_ack_first, player_client_id);
    end_reason = match_end_ack_first->get<int>("end_reason");
    const auto hero = player_brain().getHeroCard();
    // A match may have no hero card; shownHero and its callers have to cope with none.
    ref_player_hero = hero ? hero->getRefActor() : nullptr;
    player_user_data = player_brain().getUserData();
    match_all_frame = getLogicMatchRoom()->getFrame();
    match_type = getMatchType();
}

void UINewMatchOver::prepareTimeline() {
    const Ref<Timeline> timeline = MainControl::instance()->timeline_match_over.at(0);
    // The two answers differ in the wave modes: a guild_raid that was won plays the player_falls
    // track together with the win title. A ranked win plays opponent_falls with the win title, and
    // a ranked defeat player_falls with the defeat title.
    const bool opponent_falls = is_win() && !isAgainstWaves(), shows_win = is_win() || isAgainstWaves();
    timeline->stop();
    timeline->mute("opponent_falls", !opponent_falls);
    timeline->mute("player_falls", opponent_falls);
    timeline->mute("win_title", !shows_win);
    timeline->mute("defeat_title", shows_win);
    // The tracks are muted while the timeline is stopped and before it is rebuilt; the start time
    // is set last.
    timeline->rebuild();
    // after a draw no castle falls, and its title need not wait for that
    constexpr double end_of_fall = 1.6;
    const bool is_draw = _result_state == GameConst::MatchResultType::draw && !isAgainstWaves();
    // A draw starts at 1.6, past the fall. It leaves the defeat_title track on, for which
    // SetupResultUIState supplies the draw text.
    timeline->setTime(is_draw ? end_of_fall : 0);
}

void UINewMatchOver::prepareField() {
    const Ref<MatchClientField> field = getMatchClient()->getField();
    if (const Ref<MatchClientFog> fog = field->getFog()) {
        const auto veil = fog->getRenderer();
        // Lasts as long as playFinale waits before it plays the timeline. The callback holds its
        // own reference to the veil, as it runs on after this method has returned.
        engine::tween(veil->node(), 1.0f, 0.0f, seconds_until_fall, engine::Ease::linear,
                      [veil](float alpha) { veil->shade.a = alpha; });
    }
    if (const auto overlay = UIFieldOverlay::of(getMatchClient())) overlay->zoom_control->ShowWholeField();
    // Whatever is not a win, a draw included, picks the player's own castle.
    const int loser = is_win() ? getMatchClient()->getOpponentTeamType() : getMatchClient()->getPlayerTeamType();
    const Ptr<LogicActor> castle = getLogicMatchRoom()->getTeamMainTownHall(loser);
    // Kept for ProductDestroty_TownHall; it may be none, which is checked there.
    _product_target_townhall = field->getClientActor(castle).as<MatchClientTownHall>();
}

Routine UINewMatchOver::playFinale() {
    using namespace GameConst::MatchResultType;
    const Ref<UIMatchStatus2> bar = UIMatchStatus2::instance();
    if (const auto tutorial = UITutorial_TEST::instance(); tutorial->IsRemainTutorialStep()) {
        if (getMatchType() == GameConst::MatchType::tutorial) tutorial->ShowTooltipOption(true);
        tutorial->ClearTutorialUI();
        tutorial->CompleteTutorialBattle();
        if (!is_replay) setShown(bar, true);
    }
    playHudSound("mfx_battle_matchover", node());
    // Gives the fog and the zoom begun in prepareField time to finish before the castle falls.
    co_await Seconds{seconds_until_fall};

    if (!is_replay) {
        bar->HidePopups();
        UICardDeck2::instance()->PlayUIAnimation(2);
        bar->PlayUIAnimation(3);
    }
    MainControl::instance()->timeline_match_over.at(0)->play();
    // Fills in the title texts for the timeline that has just begun to play.
    SetupResultUIState();
    if (_result_state == win) playHudSound("mfx_battle_matchover_win", node());
    if (_result_state == lose) playHudSound("mfx_battle_matchover_lose", node());
    // Guarded because an error here would end the routine before end_match_process_first is set,
    // and present would wait for ever.
    engine::guard(*this, "ProductDestroy_Zoom", [this] { ProductDestroy_Zoom(); });
    // A draw has no fall to watch: its finale ends about 0.5 seconds after the start, where a win
    // or a defeat takes about 5.
    if (_result_state != draw) co_await Seconds{4.5};

    closeBattleHud();
    setShown(UIBattleEffectRoot::instance(), false);
    SoundControl::StopBGM();
    // Releases present, which may already be waiting with the second packet.
    end_match_process_first = true;
    // The sign for waiting appears only if the second packet is still due; present takes it away.
    root_wait_second_ack->setActive(!recive_second_ack);
    background->setActive(true);
    _tr_hero_part->setActive(true);
}

void UINewMatchOver::SetupResultUIState() {
    using namespace GameConst::MatchType;
    // A draw in single_mode counts as a defeat for the title, and SetupResultSound treats it the
    // same way.
    const bool is_draw = _result_state == GameConst::MatchResultType::draw && match_type != single_mode;
    const bool shows_win = is_win() || isAgainstWaves();
    // In the wave modes the win title stands whatever the result: a lost challenge still reads as
    // the end of the battle, and a guild_raid as cleared.
    if (shows_win)
        txt_win_title->text = uiText(match_type == guild_raid ? "GUILD_HUNT_AREA_CLEAR"
                                     : isAgainstWaves()       ? "CO_OP_MATCH_OVER_BATTLE_END_TITLE"
                                                              : "BATTLE_MATCH_OVER_WIN_TITLE");
    else
        txt_defeat_title->text = uiText(is_draw ? "BATTLE_MATCH_OVER_DRAW_TITLE" : "BATTLE_MATCH_OVER_LOSE_TITLE");
    // In the wave modes and in single_mode the title nodes, hidden by resetUI, are switched on by
    // hand.
    if (!isAgainstWaves() && match_type != single_mode) return;  // the timeline shows those
    tr_title_win->setActive(shows_win);
    tr_title_defeat->setActive(!shows_win);
}

void UINewMatchOver::ProductDestroy_Zoom() {
    const Ref<MatchClientField> field = getMatchClient()->getField();
    if (const auto overlay = UIFieldOverlay::of(getMatchClient())) overlay->status_root->RemoveAll();
    field->forceUpdateFog(true);
    const Ref<Animator> animator = field->node()->get<Animator>();
    animator->setEnabled(true);
    // A draw fires neither trigger, so the animator is enabled but not sent to either side.
    if (is_win()) fire(animator, "win");
    if (_result_state == GameConst::MatchResultType::lose) fire(animator, "lose");
}

void UINewMatchOver::ProductDestroty_TownHall() {
    // Taking the castle out of the member makes the effect run once at most; a second call, or a
    // match without a castle, does nothing.
    if (const auto castle = std::exchange(_product_target_townhall, nullptr)) castle->ActiveDestroyedEffect();
}

// ---- the presentation

void UINewMatchOver::StartShow(const Shared<TcpMapPacket>& ack) {
    // The flag is set at once, even in mid-finale. If the packet comes 2 seconds into a finale of
    // 5, the sign for waiting is never shown; if it comes at 7, the sign has been up for about 2
    // seconds.
    recive_second_ack = true;
    match_end_ack_second = ack;
    start(this, present());
}

Routine UINewMatchOver::present() {
    // The panels are filled only after the finale, however early the second packet came.
    co_await Until{[this] { return end_match_process_first; }};
    // Whatever a panel lacks, the buttons come.
    for (const auto fill : {&UINewMatchOver::SetupInform, &UINewMatchOver::SetupReward, &UINewMatchOver::CheckMissions})
        engine::guard(*this, "present", [&] { (this->*fill)(); });
    part_reward->setActive(true);
    part_btn->setActive(true);
    engine::deviceSettings().screen_sleep = screen_sleeps_as_usual;
    if (!is_replay) co_await NextFrame{};

    root_wait_second_ack->setActive(false);
    LoadHeroPuppet();
    SetupResultSound();
    if (match_type == GameConst::MatchType::guild_raid && userData().guild_data_manager()->is_valid_guild())
        GuildHuntingSystem::RefreshGuildHunting(false, [] {});
    co_await Seconds{seconds_of_count};
    quest_place->setActive(true);
}

void UINewMatchOver::LoadHeroPuppet() {
    using namespace GameConst::MatchResultType;
    _tr_hero_part->setActive(true);
    const Row<RefActor> hero = shownHero();
    // Without a hero the speech stays hidden, as resetUI left it.
    if (!hero) return;
    // The skin comes through a callback that is tied to the life of this panel. It releases the
    // puppet held so far before it takes the new one, so that repeated loads do not leave two; the
    // new one may be none.
    ItemSkinManager::getSkin(hero->portrait_battle, _tr_hero_puppet, whileAlive(this, [this](Ref<Item_Skin> skin) {
                                 releaseHeroPuppet();
                                 _hero_puppet_skin = skin;
                                 if (skin) skin->refreshMaskState(false, engine::Layer::Puppet, 0);
                             }));
    // The wave modes are tested before the result, so a lost guild_raid also takes 703. A result
    // that is none of the three gives 0, hence an empty text and no speech bubble.
    const int speech = is_win() || isAgainstWaves() ? 703
                       : _result_state == lose      ? 706
                       : _result_state == draw      ? 709
                                                    : 0;
    _txt_hero_speech->text = speech != 0 ? StringManager::FindString(speech, hero->id) : "";
    _tr_hero_speech->setActive(!_txt_hero_speech->text.empty());
}

void UINewMatchOver::releaseHeroPuppet() {
    // The member is emptied before the node is deleted, so a repeated call finds nothing to
    // release.
    if (const auto skin = std::exchange(_hero_puppet_skin, nullptr)) SceneObjectCache::Delete(skin->node());
}

// A stage that brings no hero of its own shows that of the lobby.
Row<RefActor> UINewMatchOver::shownHero() const {
    const auto stage = getMatchClient()->getLogicMatchRoom<LogicMatchRoom_SingleMode>();
    // Outside single_mode the match's hero is used, even if it is none. In a stage, a
    // user_hero_ref_id of 0 leads to the lobby's hero although ref_player_hero may be set.
    if (!stage || (stage->ref_single_mode().user_hero_ref_id >= 1 && ref_player_hero)) return ref_player_hero;
    return RefActor::GetActor(userData().game_data()->hero);
}

void UINewMatchOver::SetupResultSound() {
    const auto play = [this](std::initializer_list<const char*> groups) {
        for (const char* group : groups) playHudSound(group, node());
    };
    // Asked before is_win, as a wave match that was won would otherwise get the sounds of a
    // victory over an opponent.
    if (isAgainstWaves())
        play({"pve_result", "sys_end"});
    else if (is_win())
        play({"mfx_battle_win", "sys_victory"});
    else if (_result_state == GameConst::MatchResultType::draw && match_type != GameConst::MatchType::single_mode)
        play({"sys_draw"});
    else
        play({"mfx_battle_lose", "sys_defeat"});
}

void UINewMatchOver::OnPlayHeroVoice() {
    // Does nothing until LoadHeroPuppet's callback has brought a skin.
    if (!_hero_puppet_skin || !getMatchClient()) return;
    fire(_hero_puppet_skin->animator, "mouse");
    // Here a draw in single_mode keeps the line for a draw, unlike its title and result sound.
    const char* const line = is_win() || isAgainstWaves()                        ? ".v_match_over_win"
                             : _result_state == GameConst::MatchResultType::draw ? ".v_match_over_draw"
                                                                                 : ".v_match_over_lose";
    if (const Row<RefActor> hero = shownHero()) playActorVoice(*hero, line, node());
}

// ---- leaving

void UINewMatchOver::OnBtnConfirm() {
    using namespace GameConst::MatchType;
    // Disabled first, so that a second tap cannot leave twice; OnBtnBackButton relies on this as
    // well.
    btn_confirm->setEnabled(false);
    btn_replay->setEnabled(false);
    if (match_type == training) UIBotTrainingMatch::instance()->UnbindLocalAIDAta();
    SoundControl::PlayBGM_UI();
    UIAccount::instance()->Show();
    UIUnlockContents::instance()->CheckUnlockContents();
    UIShared::instance()->Hide();
    if (match_type == ranked && userData().guild_data_manager()->is_valid_guild() && !GuildHuntingSystem::is_open())
        GuildHuntingSystem::SetNeedUpdate();

    // This is the type the match was created with, read from its parameters rather than from
    // match_type. A live match begun as one of the three guild types passes 1 to the way back; any
    // other match, and every replay, passes 0.
    const int requested_type = getMatchClient()->getCreateParam().get(MatchClientConst::Param::match_type);
    const bool began_in_chat = isAnyOf(requested_type, {guild_coop_pve, guildship_normal, guildship_casual});
    UISearchOpponent::instance()->StartGoBackCastleAnimation(false, !is_replay && began_in_chat ? 1 : 0);
    // A replay does not move the tutorial on; only a live match does.
    is_replay ? UITutorial_TEST::instance()->AskAfterRankedMatch() : continueTutorial();
}

void UINewMatchOver::OnBtnBackButton() {
    // The back button stands in for the confirm button, so it works only once present has shown
    // the buttons and none has been pressed.
    if (part_btn->active() && btn_confirm->enabled()) OnBtnConfirm();
}

void UINewMatchOver::continueTutorial() {
    const auto tutorial = UITutorial_TEST::instance();
    if (!tutorial->IsRemainTutorialStep()) return;
    // After the tutorial match itself the next main step is taken before the menu is set and the
    // main screen starts up.
    if (match_type == GameConst::MatchType::tutorial) {
        tutorial->SetActiveReturnButton(true);
        tutorial->NextMainStep();
        tutorial->UpdateCurrentStep();
        UIMenu::instance()->SetCurrentSelectMenuForTutorial(LobbyTab::battle);
        UIMain::instance()->Startup();
    } else if (match_type == GameConst::MatchType::ranked || !tutorial->isRemainNickNameChange() ||
               tutorial->cur_main_step_index() == UITutorial_TEST::nickname) {
        tutorial->AskAfterRankedMatch();  // the end of any match stops the wait for a name and for the first gifts
    }
}

void UINewMatchOver::OnBtnReplay() {
    // Disabling confirm also stops the back button from leaving while the replay is being set up.
    btn_confirm->setEnabled(false);
    btn_replay->setEnabled(false);
    MainControl::instance()->timeline_match_over_replay->play();
    // The replay is made from the client of the match that has just ended.
    MatchClientFactory::getSingleton()->createReplayFromMatchOver(getMatchClient());
    UIMatchStatus2::instance()->HidePopups();
    UIMatchStatus2::instance()->Hide();
    UICardDeck2::instance()->Hide();
}

void UINewMatchOver::OnBtnResultReplay() {
    // The packets are copied into the routine because ApplyEndResult clears match_end_ack_second
    // through resetUI. MainControl runs it, as it switches this panel's node off at its first
    // step. StartShow follows after 2 seconds, so for a win present still waits about 3 more for
    // the finale.
    start(MainControl::instance(), [this, first = match_end_ack_first, second = match_end_ack_second]() -> Routine {
        node()->setActive(false);
        ApplyEndResult(first, false);
        co_await Seconds{2};
        StartShow(second);
    });
}

void UINewMatchOver::OnBtnBattlePassHelp() {
    // An open help always closes; a closed one opens only while the battle pass points are on
    // show.
    root_battlepass_help->setActive(!root_battlepass_help->active() && reward_battlepsss_point.root_result->active());
}

void UINewMatchOver::HideMatchError() {
    const auto& timelines = MainControl::instance()->timeline_match_over;
    // The timelines are off while the finale is stopped and the panel hidden, then on again, since
    // the next playFinale plays the first of them. Without the stop the finale would go on to
    // close the battle's displays and bring up the background.
    showAll(timelines, false);
    _finale.stop();
    node()->setActive(false);
    showAll(timelines, true);
}

bool UINewMatchOver::is_win() const {
    return _result_state == GameConst::MatchResultType::win;
}

bool UINewMatchOver::isAgainstWaves() const {
    using namespace GameConst::MatchType;
    // Rests on match_type, so the answer holds only after readFirstAck has run for the current
    // match.
    return isAnyOf(match_type, {co_op_pve, guild_raid, challenge});
}

bool UINewMatchOver::isWatched() const {
    return getMatchClient()->getCreateParam().get(MatchClientConst::Param::sync_worker_type) ==
           LogicMatchConst::SyncWorkerType::watch;
}

}  // namespace tarnhold

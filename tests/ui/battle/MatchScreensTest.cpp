/*
 * Whole matches are led from the lobby to the result and back, with local servers behind them, and
 * the screens are compared with what client and server have stored. Most tests bring the player's
 * rows into shape with arrange(), start a Match, end it by victory, surrender or absence, wait for
 * the result and finish with expectCleanLobby(). Others cut the link, or quit and launch the
 * program in mid-match, to show that the match and its result survive. Points and gold have to be
 * noted before the match ends, because the result is checked against the difference. What is
 * arranged before a match must be in place before its Match is constructed.
 */
#include <thread>

#include "core/constants/NetConst.h"
#include "engine/device/Device.h"
#include "engine/loop/Clocks.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefHero.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefGuildMatch.h"
#include "robot/Match.h"
#include "robot/MatchPace.h"
#include "robot/OtherPlayer.h"
#include "robot/RareMatches.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "server/game/GameServer.h"
#include "server/game/social/Guild.h"
#include "support/Journey.h"
#include "support/SlowRoad.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/field/UIZoom.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/panels/UIOpponentDeck.h"
#include "ui/battle/panels/UISingleModeProgress.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/slots/UICardDeck_Item_FocusMap.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/battle/status/UIBattleNetError.h"
#include "ui/battle/status/UIGuildHuntingModeNextInfo.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIMatchStatus_ModeDamage.h"
#include "ui/battle/status/UIMatchStatus_ModeWave.h"
#include "ui/battle/status/UIPlayerNetStatus.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/battle/status/UIWaitSync.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold {
namespace {

using robot::Match;

struct MatchScreensJourney : support::Journey {
    void SetUp() override { enterLobby(); }

    // Both ask for the instance on each call, so no test holds on to a screen across quit() and
    // launch().
    static UIMatchStatus2& bar() { return *UIMatchStatus2::instance(); }
    static UINewMatchOver& result() { return *UINewMatchOver::instance(); }
    void waitForResult() {
        // The buttons come into view with the result, so a test can read it and confirm it from
        // then on.
        waitFor("the result", [] { return result().part_btn->activeInScene(); }, 120);
    }
    void expectCleanLobby() {
        // The limit is generous because the way back may include loading. Greetings are closed
        // next, since an open one would count as a popup left over by the match.
        waitFor("the lobby", [] { return UIMain::isShown() && !UISearchOpponent::isShown(); }, 300);
        settle();
        closeGreetings();
        EXPECT_FALSE(engine::findAny<MatchClient>());
        EXPECT_FALSE(UIBattle::isShown() || UINewMatchOver::isShown() || UIReplay2::isShown());
        EXPECT_FALSE(UIBattleGameMenu::isShown() || UIPopupRoot::newest());
        // A pause, a replay's speed or open tips would leave another product than 1 behind.
        EXPECT_EQ(TimeScaleControl::product(), 1);
        // A battle may change how the device sleeps and whether it takes several touches; both
        // have to be back at the lobby's values.
        EXPECT_TRUE(engine::deviceSettings().screen_sleep == -2 && !engine::deviceSettings().multi_touch);
    }

    // Ends the program, and comes back into its match.
    Match returnToMatch() {
        const robot::MatchPace slow(*this, 0.2);  // a start takes long on a busy machine
        quit();
        launch();
        waitFor("the match", [] { return static_cast<bool>(engine::findAny<MatchClient>()); }, 60);
        // Wraps the client that the start has brought up, and begins no new match.
        return Match(*this, engine::findAny<MatchClient>());
    }

    // Leaves the match with the program, until the server waits no longer.
    void stayAway(std::int64_t match_id) {
        quit();
        // Holds until the function returns, so the server's waiting time for an absent player
        // passes quickly.
        const robot::MatchPace quick(*this, 0.001);
        // The room belongs to the servers, so it is asked inside run(). Between two questions the
        // loop sleeps 50 ms of real time, since no program is running that could be waited with.
        for (bool runs = true; runs; std::this_thread::sleep_for(std::chrono::milliseconds(50)))
            servers().run([&] { runs = servers().battle().room(match_id)->running(); });
    }

    // What a match moves.
    struct Standing {
        // Quest progress is the sum over all quests, so a gain shows without knowing which quest
        // has moved.
        int league_points = 0, pass_points = 0, quest_progress = 0;
        bool operator==(const Standing&) const = default;
    };
    static Standing standingOnClient() {
        // The initialisers follow the order of the members: league points first, then those of the
        // pass.
        Standing own{userData().league()->cur_point, userData().battle_pass_data_manager()->battle_pass->point};
        for (const auto& [slot, quest] : userData().quest_manager()->dic_quest()) own.quest_progress += quest->p_cur;
        return own;
    }
    Standing standingOnServer() {
        // Reads the same three numbers from the server's rows, so that the two sides can be
        // compared with ==.
        server::Player player = playerOnServer();
        Standing kept{player.points(), player.rows.row("/user/battlepass").integer("point")};
        for (const auto& [slot, quest] : player.rows.table("/user/quest"))
            kept.quest_progress += quest.integer("p_cur");
        return kept;
    }
    server::Player playerOnServer() {
        // Filled inside the callback, where the server's data may be touched. The user's id is
        // taken on the client before that.
        std::optional<server::Player> player;
        const int user_id = userData().game_data()->user_id;
        servers().run([&] { player = *servers().game().player(user_id); });
        return *player;
    }
};

TEST_F(MatchScreensJourney, AVictoryMovesPointsChestPassAndQuestsAsTheServerSays) {
    constexpr int free_place = 2;  // among chests of earlier victories
    constexpr const char* chests = "/user/cardpack/slot";
    // A ref id of 0 marks an empty place, so the chest of this victory has just this one to go to.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row(chests, free_place).set("cardpack_ref_id", 0); });
    // With nobody else searching, the server brings in its own opponent after 5 frames.
    servers().run([this] { servers().battle().settings().frames_until_ai = 5; });
    const auto page = UIMainBattle3::instance();
    page->RefreshShortCut();
    // Taken from the server before the match, since the client's copy is one of the things under
    // examination.
    const Standing before = standingOnServer();

    tap(page->battle_buttons->btn_ranked);
    // A few frames have to pass first, so that the victory falls into a running match and not into
    // its preparation.
    waitFor("the battle", [] { return bar().getMatchClient() && bar().getLogicMatchRoom()->getFrame() > 10; }, 600);
    bar().OnClickWin();
    waitForResult();
    // The server decides which chest it is, so the expected name is built from its row. Rune boxes
    // and card packs take their names from different functions.
    const server::SyncRow won = playerOnServer().rows.row(chests, free_place);
    const int box = won.integer("cardpack_ref_id");
    ASSERT_NE(box, 0);
    EXPECT_EQ(result().reward_cardpack_slot.txt_result_value->text,
              won.integer("reward_type") == GameConst::RewardType::rune_box ? StringManager::GetRunPackName(box)
                                                                            : StringManager::GetCardPackName(box));
    // stoi reads a leading sign too, so a gain and a loss are both understood. The texts have to
    // be read now, before the screen is confirmed away.
    const int league_points = std::stoi(result().txt_league_cp->text);
    const int pass_points = std::stoi(result().reward_battlepsss_point.txt_result_value->text);
    EXPECT_EQ(result().reward_event_coin.txt_result_value->text, "10");

    tap(result().btn_confirm);
    expectCleanLobby();
    const Standing after = standingOnServer();
    EXPECT_GT(league_points, 0);
    EXPECT_EQ(after.league_points, before.league_points + league_points);
    EXPECT_EQ(after.pass_points, before.pass_points + pass_points);
    EXPECT_GT(after.quest_progress, before.quest_progress);
    // The client must have arrived at the server's numbers without a new login.
    EXPECT_EQ(standingOnClient(), after);
    const auto place = page->reward_cardpack->items.at(free_place);
    ASSERT_TRUE(place->is_ready());
    EXPECT_EQ(place->slot_data()->cardpack_ref_id, box);
    // The lobby may write the points with or without separators, such as 1,234 or 1234; either
    // will do.
    EXPECT_TRUE(sees(numberText(after.league_points, "N0")) || sees(std::to_string(after.league_points)));
    // Nothing may lie over the button for the next match.
    EXPECT_TRUE(robot::reachablePoint(page->RnakedMatchRectTransform()));
}

TEST_F(MatchScreensJourney, AMatchThatBringsNoGoldSaysWhy) {
    using namespace GameConst::MatchType;
    // No co-op ticket is left, and the gold counted as consumed is set to a million, so neither
    // kind of match can pay any more.
    arrange([](server::Dealing& dealing) {
        server::SyncRow& purse = dealing.player.rows.row("/user/coin");
        for (const char* tickets : {"coop_ticket_system", "coop_ticket_bought"}) purse.set(tickets, 0);
        dealing.player.rows.row("/user/match/reward").set("consumed_gold_amount", 1'000'000);
    });
    for (const auto& [type, reason] :
         {std::pair{co_op_pve, "CO_OP_TICKET_CHARGE_ERROR_TOAST"}, {ranked, "RESULT_NO_MORE_GOLD"}}) {
        Match match(*this, type);
        // Co-op hides its reward from the start and may be given up. The ranked match has to be
        // won, or the missing gold would have nothing to do with the limit.
        if (type == co_op_pve) {
            EXPECT_FALSE(bar().item_mode_wave->root_reward_info->active());
            match.surrender();
        } else {
            bar().OnClickWin();
        }
        waitForResult();
        EXPECT_TRUE(sees(reason));
        tap(result().btn_confirm);
        expectCleanLobby();
    }
}

TEST_F(MatchScreensJourney, AChallengeIsARecordOnlyIfItCountsForTheSeason) {
    // Shifts the season stored for the player on the server. The client isn't told, just as when a
    // season ends during a match.
    const auto moveSeason = [this](int by) {
        arrange(
            [by](server::Dealing& dealing) { dealing.player.rows.row("/user/challengemode").add("season_seq", by); });
    };
    for (const bool season_ends : {true, false}) {
        Match match(*this, GameConst::MatchType::challenge);
        // Happens after the match has begun, so the match belongs to a season that no longer
        // counts when it ends.
        if (season_ends) moveSeason(-1);
        match.surrender();
        waitForResult();
        EXPECT_EQ(result().rt_challenge_record->active(), !season_ends);
        // Undoes the shift, so that the second round starts and ends in the same season.
        if (season_ends) moveSeason(1);
        tap(result().btn_confirm);
        expectCleanLobby();
    }
}

TEST_F(MatchScreensJourney, ADrawIsToldAtOnceAndLeavesTheKeepStanding) {
    Match match(*this);
    // Fetched while the match runs; the castle's figure is examined after the result has appeared.
    const Ref<MatchClientActor> keep = match.client()->getField()->getClientActor(match.brain().getTownHallActor());
    match.room().endMatch(GameConst::TeamType::none, GameConst::MatchEndReason::Draw);
    waitForResult();
    wait(0.3);
    // A draw borrows the title of a defeat but has a text of its own.
    EXPECT_TRUE(result().tr_title_defeat->activeInScene());
    EXPECT_EQ(result().txt_defeat_title->text, uiText("BATTLE_MATCH_OVER_DRAW_TITLE"));
    // Leaves time for a collapse of the castle to show, which must not happen in a draw.
    wait(2);
    EXPECT_FALSE(keep->getActorData()->FindLink("tier_destroyed")->active());
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, ARaidCountsItsDamageAndFillsTheGuildsGauge) {
    // Has to come before the match, which needs an open raid to fight in.
    robot::openRaid(*this);
    Match match(*this, GameConst::MatchType::guild_raid);
    waitFor("the next wave", [] { return bar().guild_hunting_spanw_info->root_next->activeInScene(); }, 60);
    // The hero is sent to do the damage; without any, the checks on points below would fail.
    match.play(Match::hand().item_hero, {12, 10});
    waitFor("some damage", [] { return bar().damage_view->txt_acc_attack_point->text != "0"; }, 120);
    EXPECT_TRUE(bar().damage_view->rt_new_high_score_achieve->activeInScene());
    match.surrender();
    waitForResult();
    // The gauge fills over time, so its final value can be read only after a wait.
    wait(3);
    // The points of road 1 are the measure for both the printed number and the gauge. Only the
    // first is formatted with separators.
    const int points = GuildHuntingSystem::GetGuildRaidSlot(1)->raid_point;
    EXPECT_GT(points, 0);
    EXPECT_EQ(result().txt_guildhunting_result_ponit->text, numberText(points, "N0"));
    EXPECT_EQ(result().sld_result_gauge->get(), points);
    EXPECT_TRUE(result().reward_guildhunting_join.root_result->activeInScene());
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, TheBattleThatEndsARaidShowsTheRewardThatItBrought) {
    robot::openRaid(*this);
    arrange([](server::Dealing& dealing) {
        const int goal = dealing.server.row<RefGuildMatchRaidSequence>(1).raid_point_goal;
        // Road 1 lacks a single point and the others are full, so whatever damage the battle does
        // will end this sequence.
        for (auto& [slot, road] : guildOf(dealing.server, dealing.player)->rows.table("/guild/match/raid/slot"))
            road.set("raid_point", slot == 1 ? goal - 1 : goal);
    });
    const auto gold = userData().game_data()->gold;
    Match match(*this, GameConst::MatchType::guild_raid);
    match.play(Match::hand().item_hero, {12, 10});
    waitFor("some damage", [] { return bar().damage_view->txt_acc_attack_point->text != "0"; }, 120);
    match.surrender();
    waitForResult();
    // The raid has already moved on to its second sequence while the result still shows the reward
    // of the first.
    EXPECT_EQ(GuildHuntingSystem::CurrentSequence()->sequence, 2);
    // The gold that has come in since before the battle has to be just what the screen names.
    EXPECT_EQ(result().reward_guildhunting_join.txt_result_value->text,
              std::to_string(userData().game_data()->gold - gold));
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, ARaidsDamageIsAddedOnceForWhoIsKilledBeforeTheResult) {
    robot::openRaid(*this);
    {
        Match match(*this, GameConst::MatchType::guild_raid);
        match.play(Match::hand().item_hero, {12, 10});
        waitFor("some damage", [] { return bar().damage_view->txt_acc_attack_point->text != "0"; }, 120);
        // Sent directly and not through match.surrender(), as the program is to end before any
        // result is seen.
        match.client()->getPlayEventMaker()->sendSurrender();
        auto& rooms = servers().battle();
        // The id is taken once, when the lambda is made. The question about the room runs on the
        // server's side, and quitting waits until the room has stopped.
        waitFor("the end", [&, id = match.room().getMatchID()] {
            bool runs = true;
            servers().run([&] { runs = rooms.room(id)->running(); });
            return !runs;
        });
    }
    quit();
    launch();
    // Waits for the result and not for the lobby, since the new start has to lead there by itself.
    waitForResult();
    wait(3);
    EXPECT_GT(result().sld_result_gauge->get(), 0);
    // The gauge and the printed total come from the same points, so they must agree even though
    // the result was delivered to a second run.
    EXPECT_EQ(numberText(result().sld_result_gauge->get(), "N0"), result().txt_guildhunting_result_ponit->text);
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, ARaidsBattleIsFoughtToItsEndWhateverTheGuildDoesMeanwhile) {
    robot::openRaid(*this);
    // In round 1 others end the raid during the battle; in round 2 the player leaves the guild
    // during it.
    for (const int raid : {1, 2}) {
        // The wrapper is dropped at once. The match itself runs on and is taken up again by
        // returnToMatch().
        Match(*this, GameConst::MatchType::guild_raid);
        const bool leaves_guild = raid == 2;
        if (leaves_guild)
            HttpClient::Guild_Leave_Quit({});
        else
            arrange([](server::Dealing& dealing) {  // others end the raid
                for (auto& [slot, road] : guildOf(dealing.server, dealing.player)->rows.table("/guild/match/raid/slot"))
                    road.set("raid_point", 1'000'000);
            });
        settle();
        Match match = returnToMatch();
        // Read after the return, so that the difference below holds nothing but what this battle
        // brings.
        const auto gold = userData().game_data()->gold;
        match.surrender();
        waitForResult();
        // The title has to name the area the battle was fought in, even if the guild stands
        // elsewhere by now.
        EXPECT_TRUE(result().txt_guildhunting_stage_title->text.ends_with(uiText("GUILD_HUNT_AREA_COUNT", raid)));
        // Somebody who has left the guild gets no reward part, so there is no sum to compare
        // either.
        EXPECT_EQ(result().part_guildhunting_reward->active(), !leaves_guild);
        if (!leaves_guild)
            EXPECT_EQ(result().reward_guildhunting_join.txt_result_value->text,
                      std::to_string(userData().game_data()->gold - gold));
        tap(result().btn_confirm);
        expectCleanLobby();
    }
}

TEST_F(MatchScreensJourney, AWatchedVictoryIsNotTheWatchersOwn) {
    Match match(*this, GameConst::MatchType::ranked);
    // Looked up while the match still runs, because the watching starts only after it is over.
    const auto context = robot::findToWatch(*this, match.room().getMatchID());
    // Kept here, since userData() speaks for the watcher after the change of device.
    const int player = userData().game_data()->user_id;
    wait(10);
    bar().OnClickWin();
    waitForResult();
    takeAnotherDevice();
    enterLobby();
    const Standing before = standingOnServer();

    // The watched player's id decides from whose side the match is seen, hence a victory title for
    // somebody who hasn't played.
    MatchClientFactory::getSingleton()->createBattleWatch(context, player);
    // Has its own, longer limit, as the watched match must first play through.
    waitFor("the result", [] { return result().part_btn->activeInScene(); }, 600);
    EXPECT_TRUE(sees("BATTLE_MATCH_OVER_WIN_TITLE"));
    EXPECT_FALSE(result().reward_cardpack_slot.root_result->activeInScene());
    tap(result().btn_confirm);
    expectCleanLobby();
    // Points and pass are compared singly, and quests are left to the comparison with the server
    // below.
    EXPECT_EQ(standingOnClient().league_points, before.league_points);
    EXPECT_EQ(standingOnClient().pass_points, before.pass_points);
    EXPECT_EQ(standingOnClient(), standingOnServer());
}

TEST_F(MatchScreensJourney, ATeamMatchShowsThreeOpponents) {
    const auto client = robot::playTeamMatch(*this);
    Match match(*this, client);
    EXPECT_EQ(all<UIOpponentDeck>(UIMatchStatus2::instance()).size(), 3u);
    EXPECT_EQ(Match::hand().deck_item_count(), 4);
    EXPECT_TRUE(Match::hand().item_focus_map->IsInteractable());

    // A drag moves the field when it is zoomed; a skill without a target is used by lifting the finger on it.
    const auto zoom = client->getField()->zoom_root;
    // Without this the field would have nowhere to go when it is dragged.
    UIFieldOverlay::of(client)->zoom_control->ZoomIn();
    const Float3 before = zoom->worldPosition();
    match.holdField({12, 20});
    match.moveTo({16, 24});
    match.lift();
    EXPECT_GT(zoom->worldPosition().y, before.y);
    const auto skill = Match::hand().item_hero_skill;
    match.setMana(200);
    match.play(Match::hand().item_hero, {12, 10});
    waitFor("the skill", [&] { return skill->skill()->CanUse() && skill->IsInteractable(); }, 90);
    // A skill with a target couldn't be used by lifting the finger on its button, so the steps
    // below would prove nothing.
    ASSERT_FALSE(skill->skill()->getRefSkill()->need_target);
    // Sending out the hero has cost mana, so it is filled up again for the skill.
    match.setMana(200);
    match.hold(skill->node());
    match.lift();
    waitFor("its cool-down", [&] { return skill->txt_unlock_remain_time->node()->activeInScene(); });
    const auto focus = Match::hand().item_focus_map;
    match.hold(focus->node());
    // The flag, unlike this skill, needs a cell: it is dragged from its button onto the field.
    match.moveTo({12, 10});
    match.lift();
    waitFor("the flag's cool-down", [&] { return focus->txt_unlock_remain_time->node()->activeInScene(); });
    client->getPlayEventMaker()->sendSurrender();  // a team's menu doesn't offer it
    waitForResult();
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, AMatchGoesOnWhenItsLinkIsBack) {
    support::SlowRoad road(servers().battle().port(), 0);
    // Clients are sent to the road's port instead of the server's own, which lets the test cut the
    // link. It must be set before the match connects.
    servers().run([&] { servers().battle().settings().public_port = road.port(); });
    Match match(*this, GameConst::MatchType::ranked);
    road.cut(0);
    waitFor("the reconnection", UIBattleNetError::isShown, 120);
    // The error box alone wouldn't prove recovery; the client has to be back in its networked
    // running state.
    waitFor("its end", [&] { return match.client()->getStateType() == StateType::run_battle_tcp_networked; }, 300);
    wait(1);
    EXPECT_FALSE(UIBattleNetError::isShown() || UIWaitSync::isShown());
    // A refused request to the game server must not disturb the battle, which has a connection of
    // its own. The unlock and the play after it show that.
    refuseNext(NetConst::ErrorCode::MAINTENANCE_BREAK);  // the lobby will hear of it again
    HttpClient::CheckSession([](const MsgPackMessage&) {});
    const auto slot = match.unlockUnit();
    match.play(slot, {12, 9});
    EXPECT_GT(slot->card()->getAmountInField(), 0);
    match.end();
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, APracticeStageThatStandsStillForItsTipsCatchesUpAfterALostLink) {
    Match match(*this, GameConst::MatchType::single_mode);
    waitFor("the first wave", [] { return bar().single_progress->current_round() == 1; }, 300);
    // Remembered as the state to come back to; any other value means that the link is lost or
    // being restored.
    const int running = match.client()->getStateType();
    Match::hand().battle_ai_helper->ShowHelper();
    // The tips stop the match by a time scale of 0, and the long wait that follows must not be
    // mistaken for a dead connection.
    ASSERT_EQ(TimeScaleControl::product(), 0);
    wait(15);  // somebody who reads them
    EXPECT_FALSE(UIBattleNetError::isShown());
    servers().run([this] { servers().battle().dropConnections(); });
    waitFor("the lost link", [&] { return match.client()->getStateType() != running; }, 60);
    // This condition also acts: asked again and again, it closes the tips at the moment a player
    // could, and reports success once the old state is reached.
    const auto goesOn = [&] {
        const int state = match.client()->getStateType();
        // With nothing to catch up with, no box covers the tips, and the player closes them.
        if (state == StateType::windup_reconnect && !UIWaitSync::isShown())
            Match::hand().battle_ai_helper->HideHelper();
        return state == running;
    };
    waitFor("the match", goesOn, 60);
    EXPECT_FALSE(UIWaitSync::isShown());
    EXPECT_GT(TimeScaleControl::product(), 0);

    // Opened a second time so that the surrender is given while time stands still.
    Match::hand().battle_ai_helper->ShowHelper();
    tap(bar().btn_menu);
    tap(UIBattleGameMenu::instance()->btn_surrender);
    confirm();
    waitForResult();
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, AKilledProgramComesBackIntoItsMatch) {
    const auto countCamps = [](Match& match) {
        return match.room().getField().getActorCountByRefID(Const::TeamType{0}, Const::ActorID_Camp);
    };
    const auto build = [this](Match& match, IntVector2 cell) {
        const auto camp = Match::hand().item_builtin_camp;
        // The mana is waited for and not set, so both camps are paid for out of what the match
        // itself has yielded.
        waitFor("mana", [&] { return match.brain().getMana().toInt() >= camp->card()->getTrainingCost(); }, 90);
        match.play(camp, cell);
    };
    // Lives outside the block, because it is needed after the first Match is gone.
    std::int64_t match_id = 0;
    {
        Match match(*this, GameConst::MatchType::ranked);
        match_id = match.room().getMatchID();
        build(match, {8, 7});
        ASSERT_EQ(countCamps(match), 1);
        wait(8);  // until it stands, and the server has heard of it
    }
    // Noted before the program is killed, so the points on the result cover the whole match and
    // not just its second half.
    const int points = userData().league()->cur_point;
    Match match = returnToMatch();
    EXPECT_EQ(match.room().getMatchID(), match_id);
    // Exactly one: a lost command would give 0, and one carried out twice would give 2.
    EXPECT_EQ(countCamps(match), 1);
    EXPECT_FALSE(sees("+8")) << "the camp stands, and promises nothing more";
    build(match, {16, 7});
    EXPECT_EQ(countCamps(match), 2);
    bar().OnClickWin();
    waitForResult();
    EXPECT_EQ(std::stoi(result().txt_league_cp->text), userData().league()->cur_point - points);
    tap(result().btn_confirm);
    expectCleanLobby();
    EXPECT_EQ(standingOnClient(), standingOnServer());
}

TEST_F(MatchScreensJourney, APracticeStageGoesOnWhenTheKilledProgramComesBack) {
    {
        Match match(*this, GameConst::MatchType::single_mode);
        waitFor("the first wave", [] { return bar().single_progress->current_round() == 1; }, 300);
    }
    // Ending the match normally shows that the practice stage can still be played after the
    // return.
    returnToMatch().end();
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, APlayerWhoStaysAwayIsToldOfTheDefeatOnce) {
    // Without a guard the defeat has to cost points, which the comparison below relies on.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/coin").set("penalty_guard", 0); });
    // The wrapper is only needed for the id and goes at once; the match runs on until stayAway()
    // ends the program.
    const std::int64_t match_id = Match(*this, GameConst::MatchType::ranked).room().getMatchID();
    const int points = userData().league()->cur_point;
    stayAway(match_id);
    launch();
    // The finished match gets a client once more, just to show its result.
    waitFor("the match", [] { return static_cast<bool>(engine::findAny<MatchClient>()); }, 60);
    waitForResult();
    EXPECT_TRUE(sees("BATTLE_MATCH_OVER_LOSE_TITLE"));
    EXPECT_LT(userData().league()->cur_point, points);
    // The text carries a minus here, say -12, and has to equal the fall in points.
    EXPECT_EQ(std::stoi(result().txt_league_cp->text), userData().league()->cur_point - points);
    tap(result().btn_confirm);
    expectCleanLobby();
    EXPECT_EQ(standingOnClient(), standingOnServer());

    // A second start finds no match any more, so the same defeat isn't told again.
    quit();
    enterLobby();
    EXPECT_FALSE(engine::findAny<MatchClient>());
}

TEST_F(MatchScreensJourney, ACoopMatchThatWasLeftForGoodShowsTheGoldOfItsWaves) {
    arrange([](server::Dealing& dealing) {
        server::SyncRow& purse = dealing.player.rows.row("/user/coin");
        // One ticket is enough for this match, so its waves earn gold and the notice about missing
        // tickets must stay away.
        purse.set("coop_ticket_system", 1);
        purse.set("coop_ticket_bought", 0);
    });
    const auto gold = userData().game_data()->gold;
    {
        Match match(*this, GameConst::MatchType::co_op_pve);
        // Being in the second wave means that the first has been survived and there is gold to
        // pay.
        waitFor("the second wave", [&] { return match.room().getCoopWave() > 1; }, 300);
        wait(2);
        stayAway(match.room().getMatchID());
    }
    launch();
    waitForResult();
    EXPECT_GT(userData().game_data()->gold, gold);
    // Both sides are formatted alike, as the screen shows the sum with separators.
    EXPECT_EQ(result().reward_coop_gold.txt_result_value->text, numberText(userData().game_data()->gold - gold, "N0"));
    EXPECT_FALSE(sees("CO_OP_TICKET_CHARGE_ERROR_TOAST"));
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, AVictoryThatCameWhileThePlayerWasAwayShowsItsChest) {
    {
        Match match(*this, GameConst::MatchType::ranked, Match::Seat::upper);
        // Place 2 is emptied during the match, before its end, so that the chest finds room and
        // the notice about full places isn't shown.
        arrange([](server::Dealing& dealing) {
            dealing.player.rows.row("/user/cardpack/slot", 2).set("cardpack_ref_id", 0);
        });
        // The opponent goes first and the player a second later, so the server gives the victory
        // to the player although both are away in the end.
        engine::destroy(engine::findAny<robot::OtherPlayer>()->node());
        wait(1);
        stayAway(match.room().getMatchID());
    }
    launch();
    waitForResult();
    EXPECT_TRUE(sees("BATTLE_MATCH_OVER_WIN_TITLE"));
    EXPECT_FALSE(result().root_cardpack_stack_is_full->active());
    EXPECT_TRUE(result().reward_cardpack_slot.txt_result_value->node()->activeInScene());
    tap(result().btn_confirm);
    expectCleanLobby();
    EXPECT_EQ(standingOnClient(), standingOnServer());
}

// Over a link that takes up to 0.3 s of match time, and with a player from another group of leagues.
TEST_F(MatchScreensJourney, TwoClientsPlayByTouchToOneState) {
    support::SlowRoad road(servers().battle().port(), 0.03);
    servers().run([&] {
        servers().battle().settings().public_port = road.port();
        // Keeps the server's own opponent out for good, so the search can end only with the other
        // client.
        servers().battle().settings().frames_until_ai = INT32_MAX;
    });
    const auto other =
        robot::OtherPlayer::seatPresent(*this, robot::OtherPlayer::Manner::plays, support::Account::beginner);
    tap(UIMainBattle3::instance()->battle_buttons->btn_ranked);
    waitFor("the search", [] { return static_cast<bool>(engine::findAny<MatchClient>()); });
    Match match(*this, engine::findAny<MatchClient>());
    const auto& members = match.client()->getCreateInfo().getMatchStartMembers();
    // Makes sure of the premise: two players from the same group would pass the test without
    // proving anything about different ones.
    ASSERT_NE(members[0]->user_data->ref_league()->group_id, members[1]->user_data->ref_league()->group_id);

    const auto slot = match.unlockUnit();
    // Each wave waits for earned mana, so the commands are spread over the match and cross the
    // slow link at different times.
    for (int wave = 0; wave < 4; ++wave) {
        waitFor("mana", [=] { return slot->state() == UICardDeck_ItemBase::State_Available; }, 90);
        match.play(slot, {12, 9});
    }
    waitFor("a soldier", [=] { return slot->card()->getAmountInField() > 0; });
    tap(bar().btn_menu);
    tap(UIBattleGameMenu::instance()->btn_surrender);
    confirm();
    waitForResult();

    const auto hashOf = [](const LogicMatchRoom& room) {
        StateHash hash;
        room.hashState(hash);
        return hash.value();
    };
    // Both rooms must have ended before they are compared, otherwise they could stand at different
    // frames.
    ASSERT_EQ(other->room()->getMatchStatus(), LogicMatchConst::RoomStatus::end);
    // More than two actors are demanded, so that the equal hashes aren't those of two bare fields.
    EXPECT_GT(other->room()->getField().getActors().size(), 2u);
    EXPECT_EQ(hashOf(match.room()), hashOf(*other->room()));
    tap(result().btn_confirm);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, TwoMatchesLeadBackToTheLobbyWithTheServersPoints) {
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/coin").set("penalty_guard", 0); });
    // The second match starts in the same program, on whatever the first has left.
    for (const bool wins : {true, false}) {
        const int points = userData().league()->cur_point;
        Match match(*this, GameConst::MatchType::ranked);
        if (wins) {
            bar().OnClickWin();
        } else {
            tap(bar().btn_menu);
            tap(UIBattleGameMenu::instance()->btn_surrender);
            confirm();
        }
        waitForResult();
        EXPECT_TRUE(sees(wins ? "BATTLE_MATCH_OVER_WIN_TITLE" : "BATTLE_MATCH_OVER_LOSE_TITLE"));
        EXPECT_EQ(std::stoi(result().txt_league_cp->text), userData().league()->cur_point - points);
        // Only a victory brings a chest, so the defeat must not show the one from the round
        // before.
        EXPECT_EQ(result().reward_cardpack_slot.root_result->activeInScene(), wins);
        tap(result().btn_confirm);
        expectCleanLobby();
    }
}

TEST_F(MatchScreensJourney, ADefeatThatAGuardCoversSaysSo) {
    // One of three guards is used up by the defeat, which is why the text has to speak of 2 left.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/coin").set("penalty_guard", 3); });
    Match match(*this, GameConst::MatchType::ranked);
    match.surrender();
    for (const std::string& words : {uiText("RESULT_GUARDED"), uiText("RESULT_GUARDS_LEFT", 2)})
        EXPECT_NE(result().txt_league_cp->text.find(words), std::string::npos) << result().txt_league_cp->text;
}

TEST_F(MatchScreensJourney, ASearchCanBeCancelled) {
    // Both ways out are tried, first the button and then the back key.
    for (const bool with_key : {false, true}) {
        MatchClientFactory::getSingleton()->create1v1(userData().game_data()->hero);
        // The search must have reached the queue, so that there is something to withdraw from on
        // the server as well.
        waitFor("the queue", [this] { return sees("BATTLE_LOADING_SEARCHING_STEP_3"); });
        with_key ? back() : tap(UISearchOpponent::instance()->btn_cancel);
        expectCleanLobby();
    }
}

TEST_F(MatchScreensJourney, TheClockRunsDownToSuddenDeath) {
    Match match(*this);
    // Adding the difference leaves exactly 100 frames, whatever the length of the match: with 1800
    // left it adds -1700.
    match.room().AddRemainFrame(100 - match.room().getMatchRemainFrame());
    // Matches any time from 0:00 to 0:09.
    waitFor("the last seconds", [] { return bar().txt_remain_time->text.starts_with("0:0"); });
    // The unlock board is open while the clock runs out, and sudden death has to begin behind it.
    tap(Match::hand().getFirstEmptySlot()->GetHitObject());
    EXPECT_FALSE(sees("BATTLE_SUDDEN_DEATH_TIMER_TITLE"));
    waitFor("the castles' shares", [] { return bar().txt_sudden_death_score_player->node()->activeInScene(); });
    back();
    wait(3);
    // stof stops at the first character that isn't part of the number, so a unit after it does no
    // harm.
    EXPECT_GT(std::stof(bar().txt_sudden_death_score_player->text), 50);
    EXPECT_TRUE(UIPlayerStatus2::instance()->btn_emotion->node()->activeInScene());
    match.end();
}

TEST_F(MatchScreensJourney, AGreetingIsShownAndEnds) {
    Match match(*this);
    const auto section = UIMatchEmotion::instance()->_single_sections[0];
    // Two touches in a row, and the choice of greetings still has to be open afterwards.
    for (int taps = 0; taps < 2; ++taps) touch(UIPlayerStatus2::instance()->btn_emotion->node());
    settle();
    tapText("BATTLE_EMOTION_1");
    waitFor("the bubble", [&] { return section->_emotion_pivot->node()->activeInScene(); });
    EXPECT_NE(section->_emotion_message->text, "");
    // The bubble has to go by itself within 3.5 seconds, without another touch.
    wait(3.5);
    EXPECT_FALSE(section->_emotion_pivot->node()->active());
    match.end();
}

TEST_F(MatchScreensJourney, AReplayPausesChangesSpeedAndCloses) {
    Match match(*this, GameConst::MatchType::ranked);
    // Gives the replay enough frames, since the checks below need it past frame 10 and still
    // running.
    wait(15);
    match.surrender();
    tap(result().btn_replay);
    const auto replay = waitFor<UIReplay2>();
    waitFor("the replay", [&] { return replay->getLogicMatchRoom()->getFrame() > 10; });

    // The button is the parent of its picture. The same one pauses and, tapped again below,
    // resumes.
    tap(replay->img_pause[0]->node()->parent());
    const int frame = replay->getLogicMatchRoom()->getFrame();
    wait(1);
    // A whole second passes without a single frame, so the replay stands still and isn't just
    // slow.
    EXPECT_EQ(replay->getLogicMatchRoom()->getFrame(), frame);
    tap(replay->img_pause[0]->node()->parent());
    // The label shows the present speed, and a tap on it moves on to the next, here from 1 to 2.
    tapText("x1");
    EXPECT_EQ(TimeScaleControl::getScale(1), 2);
    tapText("REPLAY_CLOSE");
    // Also shows that the doubled speed ends with the replay, as the lobby wants a product of 1.
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, ALinkThatStaysDownEndsInACleanLobby) {
    // Held by a pointer so that it can be destroyed in the middle of the test.
    auto road = std::make_unique<support::SlowRoad>(servers().battle().port(), 0);
    servers().run([&] { servers().battle().settings().public_port = road->port(); });
    Match match(*this, GameConst::MatchType::ranked);
    tap(bar().btn_menu);
    // The question about surrendering is open when the link goes, so the way back has to clear
    // that away as well.
    tap(UIBattleGameMenu::instance()->btn_surrender);
    road->cut(0);
    // With the road gone nobody listens on the port any more, so each attempt to reconnect has to
    // fail.
    road.reset();
    waitFor("the reconnection", UIBattleNetError::isShown);
    waitFor("the box", [this] { return sees("ERROR_MATCH_COMMON_TITLE"); }, 300);
    confirm();
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, TheModesShowTheirPanels) {
    using namespace GameConst::MatchType;
    // Each mode comes with a sign that its own panel is up and has begun to count.
    const std::pair<int, std::function<bool()>> modes[]{
        {single_mode, [] { return bar().single_progress->current_round() == 1; }},
        {challenge, [this] { return sees("0:03"); }},
        {co_op_pve, [] { return bar().item_mode_wave->txt_wave_seq->text == "1"; }},
    };
    for (const auto& [type, is_shown] : modes) {
        Match match(*this, type);
        waitFor("the panel of type " + std::to_string(type), is_shown, 60);
        // These modes have their own display of progress, so the ordinary clock has to be hidden.
        EXPECT_FALSE(bar().txt_remain_time->node()->activeInScene());
        match.end();
    }
}

TEST(NetStatus, LatenciesHaveTheirLevels) {
    // The pairs stand on both sides of each border: 99 ms is still level 4 and 100 is level 3, and
    // from 600 on it is 0.
    for (const auto& [latency, level] :
         {std::pair(99, 4), {100, 3}, {199, 3}, {200, 2}, {399, 2}, {400, 1}, {599, 1}, {600, 0}})
        EXPECT_EQ(UIPlayerNetStatus::calcPingLevel(latency), level) << latency;
}

}  // namespace
}  // namespace tarnhold

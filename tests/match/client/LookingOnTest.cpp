/*
 * Holds played matches against what others see of them: a spectator, the replay made from the
 * finished client, and the replay of the logged row. begin() opens a match, script and runTo play
 * it, and find or loggedRow fetch from the server what a viewer needs. expectTheSameEnd then runs
 * the viewer to its end, where its state must have the hash of the played one. EveryMode does so
 * for eight match types. Previews checks the clips of cards and the small fields that play them.
 */
#include "OnScreen.h"
#include "engine/storage/Files.h"
#include "match/client/files/CardClipDataFileManager.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "match/field/LogicField.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/modes/ArenaManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

struct LookingOn : OnScreen {
    // The client that comes back has only been created; callers wait for run_battle_tcp_networked
    // before they play. Some modes need requests to the server first, as their factory calls rely
    // on what those leave behind.
    Client begin(int match_type) {
        reachLeague(3);
        switch (match_type) {
            case GameConst::MatchType::ranked:
                return factory().create1v1(hero);
            case GameConst::MatchType::tutorial:
                return factory().createTutorialMatch();
            case GameConst::MatchType::challenge:
                // The first choice is taken again and again until the server refuses, so nothing
                // is left to select when the match is made.
                request(HttpClient::ChallengeMode_Begin);
                while (request(HttpClient::ChallengeMode_Selection, 1).succeeded()) continue;
                return factory().createChallengeMode(hero);
            case GameConst::MatchType::single_mode:
                return factory().createSingleModeNew(hero, 1, 2);
            case GameConst::MatchType::co_op_pve:
                return factory().createCoopPve(hero, 1);
            case GameConst::MatchType::arena:
                // The factory call takes no arguments, so the match has to follow from the state
                // that these two requests bring about.
                request(HttpClient::Arena_Enter, 0);
                request(HttpClient::Arena_Change_Status, GameConst::ArenaMatch::Status::main);
                return factory().createArenaBattle();
            case GameConst::MatchType::guild_raid:
                openRaid();
                return factory().createGuildHuntingMode(hero, raid_slot, raid_slot);
            default:
                return factory().createTraining(plain_map, hero, hero, 1, 0);  // the bot earns less
        }
    }

    // The deck is saved, played and scored under this one number, so all these places have to
    // agree on it.
    static constexpr int raid_slot = 2;

    // Founds a guild, opens its raid directly in the server's rows and saves a deck for it. The
    // order matters: ownGuild needs the guild, and the deck needs the ids gathered within arrange.
    // The last refresh brings the client what was changed behind its back.
    void openRaid() {
        give(GameConst::RewardType::gold, 100'000);
        ask(HttpClient::Guild_Create_CheckName, "Owls");
        request(HttpClient::Guild_Create_Establish, 1, 2, "Hoot", "", GameConst::Guild::RecruitmentType::Free_Opened, 0,
                "US");
        ask(HttpClient::Guild_Match_Raid_Refresh);
        std::vector<int> deck;
        arrange([&](server::Dealing& dealing) {
            server::SyncRow& raid = server::ownGuild(dealing).rows.row("/guild/match/raid");
            raid.set("status", GameConst::Guild::RaidStatus::open);
            raid.set("begin_time", dealing.now());
            // Takes up to six of the player's own cards in the order of the table, and only
            // characters.
            for (const auto& [id, card] : dealing.player.rows.table("/user/card"))
                if (deck.size() < 6 && RefActor::GetActor(static_cast<int>(id))->type == Const::ActorType_Character)
                    deck.push_back(static_cast<int>(id));
        });
        EXPECT_TRUE(request(HttpClient::Guild_Match_Raid_Deck_Save, raid_slot, deck).succeeded());
        request(HttpClient::Guild_Match_Raid_Refresh);
    }

    // The guild has the points that the player had reached when they left.
    void expectRaidPoints(Client client) {
        const auto summary = client->getLogicMatchRoom()->GetMatchLog_Summery(client->getPlayerMemberID());
        // Without this a raid that did no damage would compare zero with zero and prove nothing.
        EXPECT_GT(summary->total_damage, 0);
        arrange([&](server::Dealing& dealing) {
            EXPECT_EQ(server::ownGuild(dealing).rows.row("/guild/match/raid/slot", raid_slot).integer("raid_point"),
                      toInt32(summary->total_damage));
        });
    }

    // A player who is alone may be far ahead of what the server has read.
    bool serverHearsOf(std::int64_t match_id, int frame) {
        // Waits in real time, at most 6000 times 10 milliseconds or about a minute, and does not
        // drive the client meanwhile, so the server can catch up with it. If it does not, the
        // result is false and the caller stops.
        int heard = 0;
        for (int tries = 0; tries < 6000 && heard < frame; ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            servers.run([&] { heard = servers.battle().room(match_id)->record().frame; });
        }
        return heard >= frame;
    }

    // The client must have its room already, for the match is looked up by the room's id. The
    // context comes as a text of its own within the answer's data.
    Shared<LogicBattleWatchContext> find(Client played) {
        const auto answer = ask(HttpClient::BattleWatch_Find, played->getLogicMatchRoom()->getMatchID());
        return LogicBattleWatchContext::create(JsonObject(answer.get("data").get<std::string>()));
    }

    // The row and its replay are asked for separately and joined here. The player is taken from
    // the present session, so this has to be called before anybody else logs in.
    Shared<UserMatchLog4> loggedRow(std::int64_t match_id) {
        const int user_id = session().user_id;
        const auto row = ClientSyncData::GetSyncDataSingle<UserMatchLog4>(
            hash31("log_result"), ask(HttpClient::QueryMatchLogByMatchID, user_id, match_id));
        row->replay_data = ClientSyncData::GetSyncDataSingle<UserMatchLogReplay>(
            hash31("replay_data"), ask(HttpClient::QueryMatchLogReplay, user_id, match_id, 0));
        return row;
    }

    // The viewer's data, which a recorded result must not touch, is marked first: on the server, for an answer that is
    // still on its way may bring it again.
    void expectTheSameEnd(Client viewer, std::uint64_t played) {
        // An amount that no reward would bring about by chance. If it still stands after the
        // result has been shown, the viewer has written nothing into the player's data.
        constexpr int marked_gold = 1234567;
        arrange([](server::Dealing& dealing) { dealing.player.game().set("gold", marked_gold); });
        fetchNews();
        ASSERT_TRUE(reaches(viewer, StateType::noop));
        EXPECT_EQ(hashOf(viewer), played);
        // Counts the player's own result and one for each viewer so far: the first call in a test
        // expects 2, the second 3. The counter goes up within the expectation, so this line must
        // run once for each viewer.
        EXPECT_EQ(results, 1 + ++viewers);  // a spectator may have had theirs before the player
        EXPECT_EQ(hub.game_data()->gold, marked_gold);
        // A viewer may have changed the speed of time; by its end that must be taken back, or the
        // next one would run at the wrong pace.
        EXPECT_EQ(TimeScaleControl::product(), 1);
        viewer->delete_();
    }

    int viewers = 0;
};

// The parameter is the match type that goes to begin().
struct EveryMode : LookingOn, testing::WithParamInterface<int> {};

TEST_P(EveryMode, IsWatchedAndReplayedToThePlayedState) {
    const Client client = begin(GetParam());
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    script(client);
    runTo(client, 150);
    // Ten frames fewer than were played, for the server may trail behind the client. What the
    // watcher can be shown is only what the server has by now.
    ASSERT_TRUE(serverHearsOf(match_id, 140));
    const Client watcher = factory().createBattleWatch(find(client), session().user_id);
    ASSERT_TRUE(reaches(watcher, StateType::run_battle_watch));
    // As the watcher's picture begins, it must be past frame 100 already: what came before has
    // been caught up on the way in.
    EXPECT_GT(frameOf(watcher), 100);
    runTo(client, 403);
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    // The hash is taken now because the replay made from this client uses the client up, as the
    // check below shows.
    const std::uint64_t played = hashOf(client);

    expectTheSameEnd(watcher, played);
    expectTheSameEnd(factory().createReplayFromMatchOver(client), played);
    EXPECT_FALSE(client);

    // By somebody who has none of the player's data.
    const auto row = loggedRow(match_id);
    // The row had to be fetched before this login, as loggedRow asks in the name of the present
    // session. From here on the replay can lean only on the row.
    loginAsNewPlayer();
    expectTheSameEnd(factory().createReplay(row, row->user_id), played);
}

TEST_P(EveryMode, GoesOnAfterGameAndServersWereKilledAndIsReplayedToThePlayedState) {
    keepState();
    Client client = begin(GetParam());
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    script(client);
    runTo(client, 250);
    ASSERT_TRUE(serverHearsOf(match_id, 240));
    // The client plays on from here to frame 300, so it is ahead of the saved state when
    // everything is killed.
    saveState();
    runTo(client, 300);
    destroy(client->node());
    restartServers();
    loginAgain();
    if (GetParam() == GameConst::MatchType::tutorial) {
        // A tutorial leaves no match to return to, so the rest of the test has nothing to work on.
        EXPECT_FALSE(hub.match_left()) << "a lesson begins anew";
        return;
    }

    client = factory().createMatchLeft(*hub.match_left());
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    EXPECT_EQ(client->getLogicMatchRoom()->getMatchID(), match_id);
    // What is sure to be back is what the server had heard before the save, 240 frames. The frames
    // behind that may be lost, so nothing more is asked for.
    EXPECT_GE(frameOf(client), 240);
    // The new client knows nothing of the script that its predecessor followed.
    script(client);
    // Counted from the frame of the return, which is not known beforehand.
    runTo(client, frameOf(client) + 200);
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    const std::uint64_t played = hashOf(client);

    expectTheSameEnd(factory().createReplayFromMatchOver(client), played);
    const auto row = loggedRow(match_id);
    loginAsNewPlayer();
    expectTheSameEnd(factory().createReplay(row, row->user_id), played);
}

TEST_P(EveryMode, IsLostByWhoStaysAwayWhichHeIsToldOnce) {
    Client client = begin(GetParam());
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    // Noted while the client still exists. The teams are 0 and 1, so 1 - own_team below is the
    // other side.
    const int own_team = client->getPlayerTeamType();
    script(client);
    runTo(client, 150);
    ASSERT_TRUE(serverHearsOf(match_id, 140));
    const Client watcher = factory().createBattleWatch(find(client), session().user_id);
    ASSERT_TRUE(reaches(watcher, StateType::run_battle_watch));
    destroy(client->node());
    // With the player's client gone, the match has to end without them. The watcher is still
    // looking on and sees that end, or an error in a tutorial.
    desert(match_id);
    if (GetParam() == GameConst::MatchType::tutorial) {
        EXPECT_TRUE(reaches(watcher, StateType::error)) << "it has no result";
        return;
    }
    ASSERT_TRUE(reaches(watcher, StateType::noop));
    watcher->delete_();

    loginAgain();
    // Looked at before the match is opened again, so the login alone must have brought the arena's
    // state after the loss.
    if (GetParam() == GameConst::MatchType::arena) EXPECT_EQ(hub.arena_manager()->arena()->credit, 2);
    client = factory().createMatchLeft(*hub.match_left());
    ASSERT_TRUE(reaches(client, StateType::noop));
    if (GetParam() == GameConst::MatchType::guild_raid) expectRaidPoints(client);
    // One result was the watcher's, the other is that of the player who has come back.
    EXPECT_EQ(results, 2);
    EXPECT_EQ(client->getLogicMatchRoom()->getWinnerTeamType(), 1 - own_team);
    EXPECT_TRUE(serverKnowsThatHeKnows());
    client->delete_();
    // The server has noted that the player knows the result, so a further login must not offer the
    // match again.
    loginAgain();
    EXPECT_FALSE(hub.match_left());
}

// The tests are named by the number of their match type, so no type may stand here twice: equal
// names are refused by the test library.
INSTANTIATE_TEST_SUITE_P(Type, EveryMode,
                         testing::Values(GameConst::MatchType::ranked, GameConst::MatchType::tutorial,
                                         GameConst::MatchType::training, GameConst::MatchType::challenge,
                                         GameConst::MatchType::co_op_pve, GameConst::MatchType::arena,
                                         GameConst::MatchType::single_mode, GameConst::MatchType::guild_raid),
                         testing::PrintToStringParamName());

TEST_F(LookingOn, ARaidWithAHeroDrawnByLuckIsReplayedToThePlayedState) {
    openRaid();
    // The hero is taken away on the server, and the client hears of it through fetchNews. Hero 0
    // then leaves the choice to the draw, and the record must tell what was drawn, since the
    // stranger who replays it cannot know.
    arrange([](server::Dealing& dealing) { dealing.player.game().set("hero", 0); });
    fetchNews();
    const Client client = factory().createGuildHuntingMode(0, raid_slot, raid_slot);
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    script(client);
    runTo(client, 203);
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    const std::uint64_t played = hashOf(client);

    const auto row = loggedRow(match_id);
    loginAsNewPlayer();
    expectTheSameEnd(factory().createReplay(row, row->user_id), played);
}

TEST_F(LookingOn, ACutLinkLeavesNoGapInTheRecordOfAMatchPlayedAlone) {
    support::SlowRoad road(servers.battle().port(), 0);
    goBy(road);
    const Client client = begin(GameConst::MatchType::ranked);
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    script(client);
    runTo(client, 205);
    // The loop behind the cut steps on until the loss has been noticed. Without it the next wait
    // would be met at once by the state that the client is still in.
    road.cut(0);
    while (client->getStateType() == StateType::run_battle_tcp_networked) frame();
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    // The record now spans both links, frames 0 to 205 and those behind. A missing frame between
    // them would lead the replay to another state.
    runTo(client, 603);
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    const auto row = loggedRow(match_id);
    expectTheSameEnd(factory().createReplay(row, row->user_id), hashOf(client));
}

TEST_F(LookingOn, AMatchThatEndsDuringTheFastForwardShowsItsResult) {
    const Client client = begin(GameConst::MatchType::training);
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    // Fetched while the match still runs, then used when it is over: the viewer enters as if there
    // were more to see and has to arrive at the result all the same.
    const auto context = find(client);
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    expectTheSameEnd(factory().createBattleWatch(context, session().user_id), hashOf(client));
}

TEST_F(LookingOn, AnAnswerWithoutItsPacketIsAnError) {
    const Client client = begin(GameConst::MatchType::training);
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    const auto context = find(client);
    EXPECT_TRUE(context->canWatch());

    const auto empty = makeShared<MsgPackMessage>();
    // The answer claims success, so the error can only come from its data. It must be named with
    // the state in which the client read it.
    empty->put("result", NetConst::Result_OK);
    empty->put("data", Util::toBase64("\x90"));
    answerNext(empty);
    support::LogLines log;
    ASSERT_TRUE(reaches(factory().createBattleWatch(context, session().user_id), StateType::error));
    EXPECT_EQ(boxText(), StringManager::FormatUIString("ERROR_MATCH_COMMON_DESC", StateType::battlewatch_enter,
                                                       NetConst::ErrorCode::MATCH_INTERNAL_CRASH));
}

// ---- previews

struct Previews : OnScreen {
    Previews() { CardClipDataFileManager::initSingleton(); }

    bool fetch(std::vector<CardPreviewClipFile> files) {
        std::optional<bool> prepared;
        engine::start(engine::root(), clips().prepareCardClipFiles(files, [&](bool ok) { prepared = ok; }));
        EXPECT_TRUE(world.waitFor([&] { return prepared.has_value(); }));
        // An empty optional is not equal to true, so a callback that did not come counts as a
        // failure.
        return prepared == true;
    }
    static CardClipDataFileManager& clips() { return *CardClipDataFileManager::instance(); }
};

// An empty list is refused, and one missing clip fails the whole request without storing the
// other. Once "own" is in the cache, its new text on the server is no longer asked for, so "first"
// is still what loads.
TEST_F(Previews, ClipsAreFetchedOnce) {
    servers.run([&] { servers.content().files["card_preview/own.json"] = "first"; });
    EXPECT_FALSE(fetch({}));
    EXPECT_FALSE(fetch({{"none"}, {"own"}}));
    EXPECT_FALSE(clips().checkLocal({"own"}));
    EXPECT_TRUE(fetch({{"own"}}));
    servers.run([&] { servers.content().files["card_preview/own.json"] = "second"; });
    EXPECT_TRUE(fetch({{"own"}}));
    EXPECT_EQ(clips().loadFromCache({"own"}), "first");
}

TEST_F(Previews, EveryClipPlaysItsCardAndLeavesNothingBehind) {
    // A preview changes these levels for the whole program while it runs. They are kept here to
    // see that each one gives them back.
    const auto levels = RefActorLevelConfig::Card_Start_Level;
    ASSERT_TRUE(RefActor_Clip::dic_clip_sequence.contains(Const::ActorID_Viking));
    for (const auto& [id, clip] : allRows<RefActor_Clip>()) {
        SCOPED_TRACE(clip->file_name);
        const auto text = engine::files::read(support::builtContent() + "/card_preview/" + clip->file_name + ".json");
        const Client preview = factory().createCardPreview(field_root, field_root, {}, text.value());
        ASSERT_TRUE(reaches(preview, StateType::run_battle_replay_preview));
        EXPECT_TRUE(preview->getField()->node()->active());
        EXPECT_NE(RefActorLevelConfig::Card_Start_Level, levels);
        // The handle turns empty when a preview ends, so it is asked first. The wait below stops
        // in that case too, and the check behind it then fails at once.
        const auto isPlayed = [&] {
            return preview && preview->getLogicMatchRoom()->getField().getActorCountByRefID(Const::TeamType{0},
                                                                                            clip->actor_ref_id) > 0;
        };
        until([&] { return !preview || isPlayed(); });
        EXPECT_TRUE(isPlayed());
        // The other previews are deleted as soon as their card is seen, while the Viking's runs to
        // its own end. So both ways out are tried, and each must lead to the lobby.
        if (preview && clip->actor_ref_id != Const::ActorID_Viking) preview->delete_();
        EXPECT_TRUE(endsInTheLobby(preview));
        EXPECT_EQ(RefActorLevelConfig::Card_Start_Level, levels);
    }
}

TEST_F(Previews, TheFreeFieldRunsUntilItsOwnerDeletesIt) {
    const auto levels = RefActorLevelConfig::Card_Start_Level;
    // Without the text of a clip there is nothing that could end the field by itself, hence the
    // other state to wait for.
    const Client preview = factory().createCardPreview(field_root, field_root);
    ASSERT_TRUE(reaches(preview, StateType::run_battle_card_preview));
    runTo(preview, 20);
    preview->delete_();
    EXPECT_TRUE(endsInTheLobby(preview));
    EXPECT_EQ(RefActorLevelConfig::Card_Start_Level, levels);
}

}  // namespace
}  // namespace tarnhold

/*
 * Tries the game server from outside, with the real client, and from inside, with servers.run(),
 * which lets a test prepare or check the rows of a player. It covers the form of requests, what a
 * player keeps, guilds, rooms, the start of matches, the handshake, and what must not get into
 * logs and events. A second player is made with forgetAccount() and login(); SetClientSession()
 * leads back to the first one, whose session goes on. Many tests end with a look at
 * servers.complaints(), where the server notes requests it can't read and faults of its own.
 */
#include "GameApi.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Store.h"
#include "net/config/AppConfig.h"
#include "net/config/ResourceRequest.h"
#include "net/config/ServerStatus.h"
#include "net/tcp/TcpClientBare.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "refdata/modes/RefSingleMode.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;

// All answers reach who has asked.
struct GameServerTest : GameApi {
    // With no box to open, answers about a lost session or maintenance are handed to the callback
    // too, so ask() can check their codes.
    GameServerTest() { boxes_open = false; }
};

// ---- every request

template <class T>
T sample() {
    // The value depends on the type alone. Numbers of 8 bytes get 5'000'000'000, which doesn't fit
    // into 32 bits, so a field that is read too narrowly shows up; smaller ones get 200, and a
    // bool becomes true. float has to come before the arithmetic types, or it would be a whole
    // number. A shared pointer gets a fresh record with its default values.
    if constexpr (std::is_same_v<T, std::string>)
        return "text";
    else if constexpr (std::is_same_v<T, DateTime>)
        return DateTime::utcNow();
    else if constexpr (std::is_same_v<T, float>)
        return 1.5F;
    else if constexpr (std::is_same_v<T, std::vector<std::string>>)
        return {"/guild", "/guild/member"};
    else if constexpr (std::is_arithmetic_v<T>)
        return static_cast<T>(sizeof(T) == 8 ? 5'000'000'000 : 200);
    else if constexpr (requires(T t) { t.get(); })
        return makeShared<typename T::element_type>();
    else
        return T();  // an empty array of numbers
}

// Counts the requests and their answers and remembers the names of those refused. The callbacks
// point back to it, so it must live until heard has reached sent.
struct Walk {
    int sent = 0, heard = 0;
    std::vector<std::string> refused;  // as nothing that a right client sends

    AnswerCallback callback(std::string name) {
        // Counted when the callback is made, before the request can be answered, so heard never
        // gets ahead of sent.
        ++sent;
        return [this, name](const MsgPackMessage& answer) {
            ++heard;
            // Other failures are fine here: the sample values name cards, guilds or rooms that
            // needn't exist. What matters is that the server could read the request.
            if (answer.error_code() == INVALID_REQUEST || answer.error_code() >= 70) refused.push_back(name);
        };
    }
    template <class... Arguments>
    void send(const char* name, const RequestBuilder<void(Arguments...)>& request) {
        // The argument types come from the signature of the builder, so a request with new
        // parameters is tried without a change here.
        request(sample<Arguments>()..., callback(name));
    }
};

TEST_F(GameServerTest, UnderstandsEveryRequest) {
    login();
    ask(HttpClient::Withdraw);  // each request is read, and none changes what the next one finds
    Walk walk;
// Each REQUEST line of the list becomes one send(), with the name as text for the list of refused
// ones.
#define REQUEST(name, ...) walk.send(#name, HttpClient::name);
#include "net/api/Requests.inc"
#undef REQUEST
    // What follows is called by hand instead of through the list. ChangeAgreement() takes no
    // callback here and therefore isn't counted.
    const DateTime time = DateTime::utcNow();
    HttpClient::ChangeAgreement();
    HttpClient::Relogin(walk.callback("Relogin"));
    HttpClient::BindAccount("social", walk.callback("BindAccount"));
    HttpClient::Friend_InviteFriendshipMatch(1, 2, "token", 3, "a", "b", "c", "d", "e", "f", 4,
                                             walk.callback("Friend_InviteFriendshipMatch"));
    HttpClient::GuildshipMatch_CreateRoom(1, time, "hi", 10, 1, 1000, 1, walk.callback("GuildshipMatch"));
    HttpClient::GuildCoopPvEMatch_CreateRoom(1, time, "hi", 16, 1, 1000, 1, walk.callback("GuildCoopPvEMatch"));
    HttpClient::Guild_Chat_Send_Emoticon(1, time, 5, walk.callback("Guild_Chat_Send_Emoticon"));
    HttpClient::SeasonHonorRank_GetOverview(walk.callback("SeasonHonorRank_GetOverview"));
    HttpClient::RequestCreateRoom(1, 1, walk.callback("RequestCreateRoom"));
    HttpClient::Match_Ping(servers.game().address() + "/game", 5, walk.callback("Match_Ping"));

    EXPECT_TRUE(world.waitFor([&] { return walk.heard == walk.sent; }));
    EXPECT_EQ(walk.refused, std::vector<std::string>());
    EXPECT_EQ(servers.complaints(), std::vector<std::string>());
    // Guards against a list that has shrunk or gone missing: with nothing sent, the checks above
    // would pass as well.
    EXPECT_GT(walk.sent, 180);
}

TEST_F(GameServerTest, NoticesAWrongClient) {
    login();
    const auto client = HttpClient::instance();
    // Builds the request field by field, because the typed HttpClient::Quest_Complete couldn't
    // leave out its slot or send text for it. ask() waits for each answer, which keeps the
    // complaints below in the order of the calls.
    const auto send = [&](std::initializer_list<std::pair<const char*, Value>> fields) {
        const auto request = client->createReq(MessageID::Quest_Complete);
        for (const auto& [name, value] : fields) request->put(name, value);
        EXPECT_EQ(ask([&](AnswerCallback c) { client->Call(request, std::move(c)); }).error_code(), INVALID_REQUEST);
    };
    send({});
    send({{"slot_id", "secret"}});
    send({{"slot_id", 1}, {"other", 2}});
    // The caller learns only INVALID_REQUEST; which field was wrong is told on the server's side
    // alone. The complaint about the text gives its type on the wire and not its value.
    EXPECT_EQ(servers.complaints(),
              (std::vector<std::string>{"game: Quest_Complete: slot_id is missing",
                                        "game: Quest_Complete: slot_id is FixRaw instead of int",
                                        "game: Quest_Complete: there are fields that nobody knows"}));
}

TEST_F(GameServerTest, ItsOwnFaultIsAComplaintAndCostsThePlayerNothing) {
    login();
    servers.run([&] {
        // This handler takes the place of the server's own. It first sets the gold to 0 and then
        // asks for a row that isn't there, which throws: the change made before the failure has to
        // be undone.
        servers.game().on("CheckSession", [](server::GameCall& call) {
            call.player.game().set("gold", 0);
            call.player.rows.row("/user/card", -1);
        });
    });
    EXPECT_EQ(ask(HttpClient::CheckSession).error_code(), UNHANDLED_EXCEPTION);
    EXPECT_EQ(servers.complaints(), std::vector<std::string>{"game: CheckSession has failed: no row -1 in /user/card"});
    // There has been one login, so begin() is that player.
    servers.run([&] { EXPECT_GT(servers.game().players().begin()->second.game().integer("gold"), 0); });
}

TEST_F(GameServerTest, ChangedRowsWaitForAnAnswerThatTheClientMerges) {
    // True if the answer brings the row of /user/game with it. An answer may have no sync data at
    // all, so the tree is checked first.
    const auto tellsGame = [](const MsgPackMessage& answer) {
        const auto tree = MsgPackMessageExtention::getSyncData(answer);
        return tree && SyncData::GetSyncData(tree, "/user/game");
    };
    login();
    // The gold changes outside of any request, so no answer of its own can carry the row.
    // CheckSession must leave it waiting, the first Mail_Query brings it, and the second has
    // nothing left to tell. Were it sent with CheckSession, the client would never show the new
    // gold.
    servers.run([&] { servers.game().players().begin()->second.game().add("gold", 1); });
    EXPECT_FALSE(tellsGame(ask(HttpClient::CheckSession)));
    EXPECT_TRUE(tellsGame(ask(HttpClient::Mail_Query)));
    EXPECT_FALSE(tellsGame(ask(HttpClient::Mail_Query)));
}

// ---- a player's way

TEST_F(GameServerTest, KeepsWhatAPlayerHas) {
    const auto tree = MsgPackMessageExtention::getSyncData(login());
    EXPECT_EQ(SyncData::GetSyncData(tree, "/user/league")->size(), 1);
    EXPECT_GT(SyncData::GetSyncData(tree, "/user/card")->size(), 10);

    const auto renamed = ask([](AnswerCallback c) { HttpClient::RenameUser("Ann", std::move(c)); });
    const auto game = SyncData::GetSyncData(MsgPackMessageExtention::getSyncData(renamed), "/user/game");
    ASSERT_TRUE(game);
    // Looks through the cells of the row for the name, so the place of its column doesn't matter.
    EXPECT_TRUE(std::ranges::count(game->row(0), "Ann", &JsonCell::text));
    // Besides the empty name and the one that ends in a blank, these hold a zero width space, a
    // soft hyphen, Hangul fillers and a no-break space: characters that can't be seen or pass for
    // a blank, so that one player could look like another or like nobody.
    for (const std::string name : {"", "A\u200bnn", "An\u00adn", "\u3164\u3164", "Ann ", "A\u00a0nn"})
        EXPECT_EQ(ask([&](AnswerCallback c) { HttpClient::RenameUser(name, std::move(c)); }).error_code(),
                  INVALID_PARAM)
            << name;

    // The same account comes back with another session; the former one is over.
    const int session = HttpClient::instance()->session_id();
    // new_user is 0, since the client still has the account. login() also sets the new session,
    // which is why the former number was saved above and is put back below.
    EXPECT_EQ(login().getLong("new_user"), 0);
    HttpClient::instance()->SetClientSession(HttpClient::instance()->client_id(), session);
    EXPECT_EQ(ask(HttpClient::CheckSession).error_code(), CLIENT_SESSION_INVALID);
}

TEST_F(GameServerTest, CardsOfAnotherVersionLockNobodyOut) {
    login();
    // 99'999 plays a card that the tables don't know. It is put wherever the rows name a card: the
    // collection, the arena and co-op decks, the free card of the day, the challenge slots and the
    // hero.
    servers.run([&] {
        server::Player& player = servers.game().players().begin()->second;
        player.rows.add("/user/card", 99'999, server::rowOf({{"ref_id", 99'999}, {"level", 1}, {"count", 1}}));
        for (const int slot : {1, 2})  // the first one leads
            player.rows.add("/user/arena/deck", slot, server::rowOf({{"slot_id", slot}, {"card_ref_id", 99'999}}));
        player.rows.add("/user/coop/pve/deck/slot", 101, server::rowOf({{"deck_id", 1}, {"card_ref_id", 99'999}}));
        player.rows.row("/user/coop/pve").set("daily_free_play_card", 99'999);
        player.rows.add("/user/challengemode/slot", 1, server::rowOf({{"slot_id", 1}, {"card_ref_id", 99'999}}));
        for (const auto& [column, value] : {std::pair("season_hero", 99'999), {"status_mode", 1}, {"status_deck", 2}})
            player.rows.row("/user/challengemode").set(column, value);
        player.game().set("castle_level", 3);
        player.game().set("hero", 99'999);
    });
    // The rows are put right by this login, so it has to come between the two visits to the
    // server. Besides succeeding, it must leave no trace of the unknown card in what is checked
    // next.
    EXPECT_TRUE(login().succeeded());
    servers.run([&] {
        server::GameServer& game = servers.game();
        server::Player& player = game.players().begin()->second;
        // 0 stands for no fixed hero, which a match can begin with, too.
        EXPECT_EQ(player.game().integer("hero"), 0);
        EXPECT_TRUE(game.isHero(player.rows.row("/user/challengemode").integer("season_hero")));
        EXPECT_NE(player.rows.row("/user/challengemode/slot", 1).integer("card_ref_id"), 99'999);
        EXPECT_EQ(player.rows.row("/user/challengemode").integer("status_deck"), 1);
        using namespace GameConst::MatchType;
        // The rows alone don't prove enough: the decks are also built as for a match, once for
        // each mode that has one of its own.
        for (const int match_type : {friendship, arena, challenge, co_op_pve})
            for (const auto& card : game.player(game.highest_user_id, match_type, 0).array_deck)
                EXPECT_NE(card->ref_id, 99'999);
    });
}

TEST_F(GameServerTest, ASocialAccountLeadsToOnePlayerOnly) {
    const auto bind = [&](const char* social_id) {
        return ask([&](AnswerCallback c) { HttpClient::BindAccount(social_id, std::move(c)); });
    };
    // Has to come before the first login: restartServers() brings back only what has been saved
    // since then.
    keepState();
    const int ann = static_cast<int>(login().getLong("user_id"));
    EXPECT_TRUE(bind("ann@social").succeeded());
    // There is no saveState() before it. Once the client has heard of success, the link must
    // already be on the disk.
    restartServers();  // a link that was confirmed is one
    for (int others = 0; others < 2; ++others) {
        // Without its account, the client is a new player to the server at the next login.
        HttpClient::forgetAccount();
        login();
    }
    const MsgPackMessage nobody = bind("");
    EXPECT_EQ(nobody.error_code(), INVALID_PARAM);
    // The access key opens an account, so a refused link mustn't bring one along.
    EXPECT_FALSE(nobody.contains("global_login_accesskey"));
    const MsgPackMessage taken = bind("ann@social");
    EXPECT_EQ(taken.error_code(), ALREADY_BINDED_ACCOUNT);
    // The refusal names the player who has the link, so that the app can offer that account.
    EXPECT_EQ(taken.getLong("facebook_bind"), ann);
}

TEST_F(GameServerTest, AFinishedQuestPaysOnce) {
    login();
    servers.run([&] {
        using server::rowOf;
        // The quest stands at 0 of 3, so the first try to complete it has to fail and must not use
        // it up.
        servers.game().players().begin()->second.rows.add("/user/quest", 4,
                                                          rowOf({{"type", 1},
                                                                 {"slot_id", 4},
                                                                 {"ref_id", 10},
                                                                 {"status", 1},
                                                                 {"p_cur", 0},
                                                                 {"p_goal", 3},
                                                                 {"reward_type", 10},
                                                                 {"reward_ref_id", 0},
                                                                 {"reward_amount", 500}}));
    });
    const auto complete = [](AnswerCallback c) { HttpClient::Quest_Complete(4, std::move(c)); };
    EXPECT_EQ(ask(complete).error_code(), NOT_YET);
    // Slot 4 now has the 3 that its goal asks for, and the same request that was refused before
    // pays.
    ask([](AnswerCallback c) { HttpClient::Quest_Update({1}, {4}, {3}, std::move(c)); });
    const MsgPackMessage paid = ask(complete);
    // Compared as text, since the client reads this very form: "c" holds the names of the columns
    // and "r" the rows, here with a table of rewards inside the only cell.
    EXPECT_EQ(paid.get("common_output").get<std::string>(),
              R"({"c":["reward_data_set"],"r":[[{"c":["reward_gold"],"r":[[500]]}]]})");
    EXPECT_TRUE(SyncData::GetSyncData(MsgPackMessageExtention::getSyncData(paid), "/user/game"));
    // The answer to a request that comes twice: the quest stays completed, and the 500 gold aren't
    // paid again.
    EXPECT_EQ(ask(complete).error_code(), ALREADY_COMPLETED);
}

TEST_F(GameServerTest, AGuildLivesOnWhenItsHeadWithdraws) {
    // Changes who is speaking without a login. A login would give the player a new session and end
    // the one noted here.
    const auto as = [](int user_id, int session_id) { HttpClient::instance()->SetClientSession(user_id, session_id); };
    login();
    const int ann = HttpClient::instance()->client_id(), ann_session = HttpClient::instance()->session_id();
    // The name is handed over here and not with Guild_Create_Establish, so this request has to
    // come first.
    ask([](AnswerCallback c) { HttpClient::Guild_Create_CheckName("Owls", std::move(c)); });
    const auto found = [](AnswerCallback c) {
        HttpClient::Guild_Create_Establish(1, 2, "Hoot", "", 1, 0, "US", std::move(c));
    };
    EXPECT_TRUE(ask(found).succeeded());
    EXPECT_TRUE(ask([&](AnswerCallback c) {
                    HttpClient::Guild_Chat_Send(0, DateTime::utcNow(), "Hello", std::move(c));
                }).succeeded());

    HttpClient::forgetAccount();
    login();
    EXPECT_NE(HttpClient::instance()->client_id(), ann);
    const auto join = [](AnswerCallback c) { HttpClient::Guild_Join_Req(1, std::move(c)); };
    EXPECT_TRUE(ask(join).succeeded());
    // Ann wrote before Bob joined, and he gets to read it nevertheless.
    const auto heard = ask([](AnswerCallback c) { HttpClient::Guild_Chat_Recv(0, DateTime::utcNow(), std::move(c)); });
    const auto chat = SyncData::GetSyncData(MsgPackMessageExtention::getSyncData(heard), "/guild/chat");
    ASSERT_TRUE(chat);
    const auto saysHello = [](const JsonCell& cell) { return cell.text().find("Hello") != std::string::npos; };
    EXPECT_TRUE(std::ranges::any_of(chat->row(1), saysHello));

    const int bob = HttpClient::instance()->client_id(), bob_session = HttpClient::instance()->session_id();
    as(ann, ann_session);
    EXPECT_TRUE(ask(HttpClient::Withdraw).succeeded());
    as(bob, bob_session);
    EXPECT_TRUE(ask([](AnswerCallback c) {
                    // That this succeeds shows two things: the guild is still there without its
                    // founder, and the member who is left has the right to change its settings.
                    HttpClient::Guild_Set_Desc_N_Setting(1, 2, "Mine now", "", 3, 0, "US", std::move(c));
                }).succeeded());
}

// Goes the whole way into a match: the game server names a battle server and a match, and the
// battle server tells who takes part with which cards.
struct MatchStartTest : GameServerTest {
    // The members and their decks, in a match that one player asks for.
    std::vector<Shared<MatchStartMember>> begin(int match_type) {
        const auto first_stage = makeShared<MsgPackMessage>();
        for (const char* name : {"chapter_id", "stage_id"}) first_stage->put(name, 1);
        const MsgPackMessage match = ask(HttpClient::RequestMatch, match_type, first_stage, 33);
        TcpClientBare link;
        std::vector<Shared<MatchStartMember>> members;
        // Set before the link is opened, so that the message can't arrive without a handler. It
        // fills members, for which the last wait looks.
        link.setHandler(TcpMessageID::MatchStart, [&](const Shared<TcpMessage>& message) {
            members = static_cast<const TcpMapPacket&>(*message).getRecords<MatchStartMember>("array_member");
        });
        link.connectToServer(match.get("server_addr").get<std::string>(), match.get("server_port").get<int>());
        EXPECT_TRUE(world.waitFor([&] { return link.isConnected(); }));
        // The battle server is told the client and the match that the game server has just named.
        // The map, the heroes and the bot are left at 0.
        auto enter = TcpMessageFactory::Pop<TcpMapPacket>(TcpMessageID::EnterRoomReq);
        enter->put("client_id", HttpClient::instance()->client_id());
        enter->put("match_id", match.getLong("match_id"));
        for (const char* field : {"map_id", "hero_ref_id", "bot_hero_ref_id", "bot_id", "bot_difficulty"})
            enter->put(field, 0);
        link.sendMsg(enter);
        EXPECT_TRUE(world.waitFor([&] {
            // The link has to be kept going here; the messages are worked off in update(), and
            // waiting alone wouldn't fill members.
            link.update();
            return !members.empty();
        }));
        return members;
    }
    static bool has(const MatchStartMember& member, int card) {
        return std::ranges::any_of(member.array_deck, [&](const auto& item) { return item->ref_id == card; });
    }
};

TEST_F(MatchStartTest, AMatchBeginsWithThePlayersOwnCards) {
    login();
    const auto members = begin(GameConst::MatchType::training);
    ASSERT_EQ(members.size(), 2);
    // The player who has asked is member 0 and the opponent member 1; the tests below rely on this
    // order.
    EXPECT_EQ(members[0]->client_id, HttpClient::instance()->client_id());
    EXPECT_EQ(members[0]->array_deck.at(0)->ref_id, 1000);
    EXPECT_GT(members[1]->array_deck.size(), 10);  // the opponent has some, too

    // With 0 as the hero, the match has to choose one itself. The first card of the deck is the
    // hero, and it mustn't be missing or be an ordinary card with a lower id.
    const int random_hero = 0;
    servers.run([&] { servers.game().player(members[0]->client_id)->game().set("hero", random_hero); });
    EXPECT_GE(begin(GameConst::MatchType::training).at(0)->array_deck.at(0)->ref_id, 1000)
        << "none of the player's heroes";
    EXPECT_EQ(servers.complaints(), std::vector<std::string>());
}

TEST_F(MatchStartTest, ModesDealTheirOwnCards) {
    login();
    const auto practice = begin(GameConst::MatchType::single_mode);
    ASSERT_EQ(practice.size(), 2);
    for (const auto& [key, row] : servers.game().rows<RefSingleModeDeck>())
        EXPECT_TRUE(has(*practice[row->deck_type == RefSingleModeDeck::ai_deck_type], row->card_id)) << key;

    // Asks the decks directly, without a match, with a player made of just the rows that the co-op
    // mode reads: castle level 4, and deck 2 with card 304 in it.
    const server::ModeDecks decks(servers.game());
    server::Player player(JsonObject(R"({ "/user/game": { "castle_level": 4 },
        "/user/coop/pve": { "deck_id": 2, "season_year": 0, "season_seq": 0, "daily_free_play_card": 0 },
        "/user/coop/pve/deck/slot": [{ "slot_id": 201, "deck_id": 2, "card_ref_id": 304 }] })"));
    std::map<int, int> levels;
    for (const int card : {10, 100, 101, 102, 103, 104, 105, 106, 107, 304, 600}) levels[card] = 3;
    // Changes levels in place. Of the eleven cards that go in, only a hand of 8 stays, and 8
    // abilities are added, which makes 16. Card 304 is in the player's deck and keeps its level 3,
    // while 808, which wasn't among the eleven, comes with 4, the level of the castle.
    decks.forPlayer(GameConst::MatchType::co_op_pve, player, levels);
    EXPECT_EQ(levels.size(), 8 + 8);  // a hand, and the abilities
    EXPECT_EQ(levels.at(304), 3);
    EXPECT_EQ(levels.at(808), 4);
    decks.forOpponent(GameConst::MatchType::co_op_pve, levels);
    EXPECT_TRUE(levels.contains(830));
}

TEST_F(GameServerTest, ARoomIsCancelledByItsOwnerOnly) {
    login();
    const int ann = HttpClient::instance()->client_id(), ann_session = HttpClient::instance()->session_id();
    const MsgPackMessage room = ask([](AnswerCallback c) {
        HttpClient::PrivateMatch_CreateRoom(GameConst::MatchType::private_normal, 1, 33, std::move(c));
    });
    const auto cancel = [&](AnswerCallback c) {
        HttpClient::PrivateMatch_CancelRoom(1, room.getLong("match_id"), std::move(c));
    };
    HttpClient::forgetAccount();
    login();
    // To a stranger the room is as good as not there. The owner's success below also shows that
    // this try has left it open.
    EXPECT_EQ(ask(cancel).error_code(), INVALID_ROOM_ID);
    HttpClient::instance()->SetClientSession(ann, ann_session);
    EXPECT_TRUE(ask(cancel).succeeded());
    // With the room its code ends as well, so nobody can enter a match whose owner has gone.
    EXPECT_EQ(ask([&](AnswerCallback c) {
                  HttpClient::PrivateMatch_JoinRoom(room.get("match_code").get<std::string>(), 33, std::move(c));
              }).error_code(),
              INVALID_MATCH_CODE);
}

// ---- start-up

TEST_F(GameServerTest, TheHandshakeLeadsToAllServers) {
    const auto request = ResourceRequest::Instance();
    request->Initialize(netSettings().resource_server_url, EStoreType::AOS, "");
    EXPECT_EQ(request->BuildVersion, "1.01.01.000004");
    CResultResourceServer result;
    // Waits for the answer before it returns. result is then the latest one, so the checks after
    // each load() speak of that call.
    const auto load = [&](std::string_view region) {
        bool heard = false;
        request->LoadConfig(0, region, [&](const CResultResourceServer& answer) {
            result = answer;
            heard = true;
        });
        EXPECT_TRUE(world.waitFor([&] { return heard; }));
    };
    load("local");
    EXPECT_EQ(result.ErrorCode, EResourceErrorCode::SUCCESS);
    EXPECT_EQ(result.ServerURL, servers.game().address());
    ASSERT_EQ(result.BattleServerInfos.size(), 1);
    EXPECT_EQ(result.BattleServerInfos[0].Port, servers.battle().port());
    EXPECT_EQ(servers.complaints(), std::vector<std::string>());

    NetSettings other = servers.settings();
    // Client and server no longer share the key, and the handshake has to end in an error code
    // instead of a wrong list of servers. The settings stay like this for the rest of the test;
    // the configuration and the status below load all the same.
    other.handshake_key = "another key here";
    setNetSettings(other);
    load("");
    EXPECT_EQ(result.ErrorCode, EResourceErrorCode::INVALID);

    bool loaded = false;
    // loaded turns true only with success, so the wait covers both: a failure to load lets it run
    // out.
    AppConfig::LoadConfig([&](bool success) { loaded = success; });
    EXPECT_TRUE(world.waitFor([&] { return loaded; }));
    // The status is asked for by the id of a server, which is known only once the list has been
    // loaded.
    ServerConfig::current = AppConfig::server_list.at(0);
    loaded = false;
    AppConfig::LoadServerStatus(ServerConfig::current->server_id, [&](bool success) { loaded = success; });
    EXPECT_TRUE(world.waitFor([&] { return loaded; }));
    EXPECT_EQ(ServerStatus::current->status, ServerStatus::open);
}

// ---- secrets

TEST_F(GameServerTest, NoSecretIsTold) {
    // Everything that is logged from here on is kept, the first login included, for that is where
    // the session and the key come from.
    const support::LogLines log;
    std::string events;
    CustomEventReporter::record = [&](std::string_view event, const CustomEventReporter::Parameters& parameters) {
        events += event;
        for (const auto& [name, value] : parameters) events += " " + value.get<std::string>("");
    };
    const std::string session = std::to_string(login().getLong("session_id"));
    const std::string key = engine::credentials().get("global_login_accesskey");
    // An empty key would be found in any text and make the search at the end worthless, so the
    // test stops here if there is none.
    ASSERT_EQ(key.size(), 32);

    // One failure for each of the next three requests, because a failure is what gets reported,
    // and its report could carry the fields of the request along.
    answerNext(DB_FAIL, "broken", 3);
    ask([](AnswerCallback c) { HttpClient::BindAccount("social", std::move(c)); });
    ask([](AnswerCallback c) { HttpClient::Shop_Purchase("google", "ruby", "the-receipt", std::move(c)); });
    ask([](AnswerCallback c) { HttpClient::RegisterFirebaseToken("the-token", std::move(c)); });
    HttpClient::instance()->prepareServerUrl_Kelmora(servers.content().address());  // knows none of this
    ask(HttpClient::Login);
    // Proves that the failures have been reported at all. Without it, the search below would also
    // pass if nothing had been recorded.
    EXPECT_NE(events.find("broken"), std::string::npos);
    std::string told = events;
    for (const std::string& line : log.all()) told += line;
    for (const std::string& secret : {session, key, std::string("the-receipt"), std::string("the-token")})
        EXPECT_EQ(told.find(secret), std::string::npos) << secret;
}

}  // namespace
}  // namespace tarnhold

/*
 * Runs two players against one server: Ann, whose client state is under test, and Bob, who acts
 * through requests made with his own session. What Bob does reaches Ann when poll() receives the
 * chat, merges it into the hub's messages and waits for the guild refresh that the news may start.
 * Tests that need rows no server would send push them in with sync() or banner(). The tests share
 * the fixture's helpers, and their checks depend on this order of request, poll and look.
 */
#include "../Asking.h"
#include "core/constants/GameConst.h"
#include "core/constants/PrefKeys.h"
#include "core/text/Format.h"
#include "match/sim/log/MatchLog.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/RefCountryName.h"
#include "support/BattlePlayer.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/GuildFindOption.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"
#include "userdata/history/UserMatchLogManager.h"
#include "userdata/mail/UserNotifyManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {
namespace {

namespace ChatType = GameConst::Guild::ChatType;
namespace Recruitment = GameConst::Guild::RecruitmentType;
using namespace GameConst::Guild::MemberAuthority;
using server::rowOf;
using Types = std::vector<int>;

// The hub is Ann's.
struct GuildLife : Asking {
    void found(int recruitment = Recruitment::Free_Opened) {
        establish(recruitment);
        poll();
    }
    // Founds the guild without looking at the chat, for the test in which somebody joins before
    // the first look. The other tests use found(), which polls as well.
    void establish(int recruitment = Recruitment::Free_Opened) {
        // The name is passed here and not to the founding request, so this call has to come first.
        request(HttpClient::Guild_Create_CheckName, "Owls");
        ASSERT_TRUE(request(HttpClient::Guild_Create_Establish, 1, 2, "Hoot", "", recruitment, 0, "US").succeeded());
        // The founding request alone does not fill the client's guild data; this starts the fetch,
        // and the wait lets it finish.
        client.RefreshSelect_Update_GuildData(std::vector{0, 1, 2, 3, 4, 5});
        awaitRefresh();
        // The last look at the chat is set one second back, so that messages arriving from now on
        // count as news.
        LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime, DateTime::utcNow() - TimeSpan::fromSeconds(1));
    }
    void foundWithBob() {
        found();
        // The guild just founded has the id 1. It is open by default, so the request makes Bob a
        // member without anyone's consent.
        as(bob, HttpClient::Guild_Join_Req, 1);
        poll();
    }
    // Bob founds the guild while Ann stays without one, for tests in which she applies or looks in
    // from outside.
    void bobFounds(int recruitment) {
        as(bob, HttpClient::Guild_Create_CheckName, "Bats");
        as(bob, HttpClient::Guild_Create_Establish, 1, 2, "", "", recruitment, 0, "US");
    }
    void poll() {
        // Receiving comes before the refresh, which builds the hub's messages from the received
        // rows. The news may start a fetch of the guild, and without the wait a test could look at
        // old members.
        request(HttpClient::Guild_Chat_Recv, 0, DateTime());
        hub.refreshGuildMessage();
        awaitRefresh();
    }
    void awaitRefresh() {
        // call_my_guild_info() is true while a fetch of the own guild is under way.
        EXPECT_TRUE(world.waitFor([&] { return !client.call_my_guild_info(); }));
    }
    // Messages are keyed by their time, and the keys are sorted so that the types come oldest
    // first. Comparing the list checks number, kind and order at once.
    Types types() {
        auto ticks = hub.getGuildMessageKeys();
        std::ranges::sort(ticks);
        Types all;
        for (const std::int64_t tick : ticks) all.push_back(hub.getGuildMessage(tick)->chat_type);
        return all;
    }
    template <class Kind>
    Shared<Kind> latest() {
        // The highest key is the newest message. The result is null if that message is of another
        // kind. There has to be at least one message, because the maximum of an empty range is
        // undefined.
        return std::dynamic_pointer_cast<Kind>(hub.getGuildMessage(std::ranges::max(hub.getGuildMessageKeys())));
    }
    // Both may ask for it, and give it.
    int sharedCard() {
        // Picks a common card by its properties, so the tests do not depend on a particular id in
        // the design data.
        const int card = firstRow<RefActor>([](const RefActor& actor) {
                             return actor.rarity == 1 && actor.unlock_league_ref_id == 1 && actor.type == 2;
                         })->id;
        const Session ann = session();
        // Ann comes last, so the session is hers again when the loop ends. Her session is stored
        // beforehand because session() follows become().
        for (const Session who : {bob, ann}) {
            become(who);
            give(GameConst::RewardType::card, 20, card);
            arrange([](server::Dealing& dealing) { dealing.player.game().set("castle_level", 2); });
        }
        return card;
    }
    // Asks once for private notifications and waits for the callback. A message is delivered once:
    // after the acceptance has been read, the next call returns just the donations.
    std::vector<Shared<UserNotifyMessage>> notifications() {
        outcome([&](auto done) {
            // The counter gives each registration a number of its own, so a later call is not
            // taken for an earlier one.
            hub.addUserNotifyCallback({this, ++polls, done});
            hub.user_notify_manager_client()->CallPrivateNotify();
        });
        return hub.getUserNotifyMessage();
    }
    // The times lie 1000 past the present, so pushed rows sort after the server's own messages.
    // The counter keeps rows made in the same instant apart and in order.
    std::int64_t nextTime() { return Util::UnixTimestampFromDateTime(DateTime::utcNow()) + 1000 + ++polls; }
    // Banner id and owner are the same on each call, so a second banner of a type changes the
    // first message or removes it, and no second one appears.
    void banner(int type, const std::string& details, int status = 1) {
        // The details become the inner level of a JSON text that is itself stored as a string in
        // the row. They have to be complete JSON, as the two closing braces belong to the levels
        // around them.
        const std::string data = R"({"data_lv1":{"common_user_info":{"user_id":9},"data_lv2":)" + details + "}}";
        sync("/guild/banner", table({rowOf({{"event_time", nextTime()},
                                            {"banner_id", 5},
                                            {"banner_type", type},
                                            {"banner_status", status},
                                            {"owner_user_id", 9},
                                            {"data", data}})}));
        hub.refreshGuildMessage();
    }

    // The session handed over is Bob's, and the hub goes on with Ann. Members are initialised in
    // the order of their declaration, so this happens before the references below are bound.
    const Session bob = handOver();
    GuildDataManager& guild = *hub.guild_data_manager();
    GuildDataManager_Client& client = *hub.guild_data_manager_client();
    GuildMessageManager_Client& messages = *hub.guild_message_manager();
    int polls = 0;
};

TEST_F(GuildLife, TwoPlayersFoundJoinChatDonateAndBanish) {
    // Without a guild there is no authority, not even to chat.
    EXPECT_FALSE(client.GetAuthority(auth_chat));
    foundWithBob();
    EXPECT_TRUE(client.GetAuthority(auth_guild_config));
    EXPECT_FALSE(GuildExtention::getAuthority(*guild.GetGuildMember(bob.user_id), auth_guild_config));
    EXPECT_EQ(guild.guild->member_cur_count, 2);  // the notice has had the members fetched
    EXPECT_TRUE(hub.getGuildMessageGuildInfoChangeState());

    const int card = sharedCard();
    as(bob, HttpClient::Guild_Chat_Send, 0, DateTime(), "Hello");
    poll();
    EXPECT_EQ(latest<GuildMessage>()->msg, "Hello");
    EXPECT_EQ(latest<GuildMessage>()->ack_user.user_id, bob.user_id);
    as(bob, HttpClient::Guild_CardSupport_Request, 0, DateTime(), "", card);
    poll();
    EXPECT_EQ(types(), (Types{ChatType::Join, ChatType::Join, ChatType::Message, ChatType::Support}));
    const auto badges = [&] { return std::pair(hub.getGuildMessageNewChatCount(), hub.getGuildMessageCountSupport()); };
    // The support request counts in both numbers. Looking at the support list therefore takes one
    // off each, from 3 and 1 to 2 and 0, and looking at the chat clears what is left.
    EXPECT_EQ(badges(), std::pair(3, 1));
    hub.refreshGuildMessageShowSupport();
    EXPECT_EQ(badges(), std::pair(2, 0));
    hub.refreshGuildMessageShowChat();
    EXPECT_EQ(badges(), std::pair(0, 0));

    // The client knows the limit that the server sets.
    const int limit = client.GetSupportRarityCount(1);
    ASSERT_GT(limit, 0);
    // One donation more than allowed is tried: with a limit of 3, the rounds 0, 1 and 2 succeed
    // and round 3 is refused.
    for (int given = 0; given <= limit; ++given)
        EXPECT_EQ(request(HttpClient::Guild_CardSupport_Response, 0, DateTime(), card, bob.user_id, 1).succeeded(),
                  given < limit);
    poll();
    // The refused donation must leave no trace, neither in the message nor in the donor's count
    // nor in the statistics.
    EXPECT_EQ(messages.GetSupportMessage(bob.user_id)->response_card_amount, limit);
    EXPECT_EQ(guild.Response_Count(bob.user_id, 1), limit);
    EXPECT_EQ(guild.GetCurrentSequenceStatic(1)->statistics_point, limit);

    // One's own request is no news to oneself, so the badges stay as they were.
    const auto seen = badges();
    request(HttpClient::Guild_CardSupport_Request, 0, DateTime(), "", card);
    poll();
    EXPECT_EQ(badges(), seen);
    // Banishing Bob removes his support request. Ann's must survive as the same object, which
    // shows that the other messages are not rebuilt.
    const auto own_request = messages.GetSupportMessage(session().user_id);
    request(HttpClient::Guild_Leave_Ban, bob.user_id);
    poll();
    EXPECT_EQ(latest<GuildMessageBasicNotify>()->obj_user->user_id, bob.user_id);
    EXPECT_FALSE(guild.GetGuildMember(bob.user_id));
    EXPECT_FALSE(guild.CheckBlackList(bob.user_id));  // they may ask to come back
    EXPECT_FALSE(messages.GetSupportMessage(bob.user_id));
    EXPECT_EQ(messages.GetSupportMessage(session().user_id), own_request);
    EXPECT_EQ(std::ranges::count(types(), ChatType::Support), 1);
}

TEST_F(GuildLife, SomebodyWhoJoinsBeforeTheFirstLookAtTheChatIsAMemberAtOnce) {
    establish();
    as(bob, HttpClient::Guild_Join_Req, 1);
    // Both joins arrive with this first poll. The newcomer has to be in the member list without
    // another message causing a fetch.
    poll();
    EXPECT_TRUE(guild.GetGuildMember(bob.user_id));
}

TEST_F(GuildLife, AnApplicantHearsOfAcceptanceGiftsAndBanishment) {
    bobFounds(Recruitment::After_Examination);
    const int ann = session().user_id, card = sharedCard();
    request(HttpClient::Guild_Join_Req, 1);
    EXPECT_EQ(guild.request_count(), 1);
    // Bob answers with Ann's id as the applicant and again where the refusal test passes the
    // slot_id of the request.
    as(bob, HttpClient::Guild_Join_Ack, ann, ann, true);
    EXPECT_EQ(notifications().at(0)->type, GameConst::UserNotifyType::guild_join_ack_accept);
    EXPECT_EQ(guild.request_count(), 0);
    // Acceptance comes as a notification, while the client still holds no guild. The data is
    // marked as outdated and fetched by hand before the chat is polled.
    client.SetNeedUpdateGuildInfo(std::nullopt, true);
    client.RefreshMyGuildData(true, nullptr);
    awaitRefresh();
    poll();
    EXPECT_EQ(types(), (Types{ChatType::Join, ChatType::Join}));  // the request came and went
    EXPECT_TRUE(client.GetAuthority(auth_chat));
    // A newly accepted member may chat but may not decide about other applicants.
    EXPECT_FALSE(client.GetAuthority(auth_accept_join));

    request(HttpClient::Guild_CardSupport_Request, 0, DateTime(), "", card);
    for (int copies = 0; copies < 2; ++copies)
        as(bob, HttpClient::Guild_CardSupport_Response, 0, DateTime(), card, ann, 1);
    const auto donations = notifications();
    // Two donations of one copy each are gathered into a single notification with a count of 2.
    ASSERT_EQ(donations.size(), 1);
    EXPECT_EQ(dynamic_cast<UserNotifyMessageResponse&>(*donations[0]).response_count, 2);

    poll();
    as(bob, HttpClient::Guild_Leave_Ban, ann);
    // The cast to a reference throws if the notification is of another kind, so it checks the type
    // as well.
    EXPECT_EQ(dynamic_cast<UserNotifyMessageJoin&>(*notifications().at(0)).guild_name, "Bats");
    // The own profile is loaded on purpose, to see that leaving the guild discards it.
    ProfileManager::instance()->getProfile(ann, nullptr);
    EXPECT_TRUE(world.waitFor([&] { return ProfileManager::instance()->FindLoadedProfile(ann) != nullptr; }));
    // Leaving takes both calls: one for the guild's data, the other for what the client keeps
    // around it.
    guild.LeaveGuild();
    client.Quit_Guild();
    EXPECT_FALSE(ProfileManager::instance()->FindLoadedProfile(ann));  // it named the guild
    EXPECT_FALSE(client.GetAuthority(auth_chat));
    EXPECT_EQ(hub.getGuildMessageCount() + hub.getGuildMessageNewChatCount(), 0);
    EXPECT_FALSE(GuildHuntingSystem::is_open());
    EXPECT_FALSE(GuildHuntingSystem::HasRewardables());
}

TEST_F(GuildLife, ARefusalTakesThePlaceOfTheRequest) {
    found(Recruitment::After_Examination);
    as(bob, HttpClient::Guild_Join_Req, 1);
    poll();
    request(HttpClient::Guild_Join_Ack, bob.user_id, messages.GetJoinRequestMessage(bob.user_id)->slot_id, false);
    poll();
    // The refusal replaces the request: there are two messages and not three.
    EXPECT_EQ(types(), (Types{ChatType::Join, ChatType::JoinRequest_Refuse}));

    as(bob, HttpClient::Guild_Join_Req, 1);
    // Request and withdrawal arrive in the same poll, and the pair must leave no open request
    // behind.
    as(bob, HttpClient::Guild_Join_Req_Cancle, 1);
    poll();
    EXPECT_FALSE(messages.GetJoinRequestMessage(bob.user_id));
}

TEST_F(GuildLife, AFriendlyMatchGoesFromInvitationToReplay) {
    foundWithBob();
    const int ann = session().user_id;
    const auto match_id = request([](AnswerCallback done) {
                              HttpClient::GuildshipMatch_CreateRoom(0, DateTime(), "Anyone?", 10, 0, 1000, 33, done);
                          }).getLong("match_id");
    poll();
    EXPECT_EQ(latest<GuildMessageGuildshipMatch>()->msg, "Anyone?");
    // The room is addressed by its host's user id, written as text.
    as(bob, HttpClient::GuildshipMatch_JoinRoom, std::to_string(ann), 33);

    support::Player players[] = {{world, ann}, {world, bob.user_id}};
    for (auto& player : players) {
        player.connect(servers.battle().port());
        // The match was arranged over HTTP, so the notice that entering relies on is put among the
        // received messages by hand.
        player.received.push_back(support::request(TcpMessageID::MatchedNotify, {{"match_id", match_id}}));
        player.enter();
    }
    // Each stage runs for both players before the next begins. Starting and waiting in one loop
    // would let the first player wait before the second has even started.
    for (auto& player : players) player.start();
    for (auto& player : players) player.await(TcpMessageID::MatchReadyAck);
    for (auto& player : players) player.end(50, 0);
    for (auto& player : players) player.await(TcpMessageID::MatchEndSecondAck);
    request(HttpClient::Guild_Replay_Share, 0, DateTime(), "Look", ann, match_id);
    poll();
    EXPECT_EQ(types(), (Types{ChatType::Join, ChatType::Join, ChatType::GuildShipMatch, ChatType::Replay}));
    const auto shared = latest<GuildMessageReplay>()->user_match_log;
    EXPECT_EQ(shared->getOpponentTeamMainMember().getInteger("user_id"), bob.user_id);

    // The same match in the other player's history.
    UserMatchLogManager& history = *UserMatchLogManager::instance();
    const auto logs = [&] { return outcome<UserMatchLogs>([&](auto done) { history.queryMatchLog(ann, 0, done); }); };
    const auto log = logs().at(0);
    // The copy in the chat and the entry in the history have to agree on match and time.
    EXPECT_EQ(std::tie(log->match_id, log->event_time), std::tie(shared->match_id, shared->event_time));
    EXPECT_TRUE(log->canReplay());
    std::vector<int> steps;
    const auto fetch = [&] {
        // The steps show where the replay came from: 1 and 2 while it is fetched, 0 when it is
        // already there.
        history.queryReplayData(ann, match_id, [&](int step, const auto&) { steps.push_back(step); });
    };
    fetch();
    ASSERT_TRUE(world.waitFor([&] { return steps.size() == 2; }));
    // Nothing is waited for after this call, so the step 0 has to be reported before it returns.
    fetch();
    EXPECT_EQ(steps, (std::vector{1, 2, 0}));
    EXPECT_EQ(log->getMatchLog()->elapsed_frame, log->elapsed_frame);
    // The start message is rebuilt from the log. Bob is its second member, and his deck must be as
    // large as the one the battle server sent to the players.
    const auto members = log->makeMatchStartAck()->getRecords<MatchStartMember>("array_member");
    ASSERT_EQ(members.size(), 2);
    EXPECT_EQ(members[1]->client_id, bob.user_id);
    EXPECT_EQ(members[1]->array_deck.size(), players[0].members[1]->array_deck.size());

    // The history fetched above is still good after 40 seconds and is asked for again after 80.
    for (const bool is_due : {false, true}) {
        pass(40 * Clock::second);
        EXPECT_EQ(logs().size(), 1);
        EXPECT_EQ(was_asked, is_due);
    }
}

TEST_F(GuildLife, AWaitingRoomShowsOnlyWhileThisClientCanEnterIt) {
    found();
    // The design data revision always matches here, so the client version alone decides whether
    // the room is shown.
    const auto room = [&](int version) {
        banner(6,
               R"({"id":"77","match_type":12,"status":1,"members":[{"id":1},{"id":2},{"id":0}],"refdata_revision":)" +
                   std::to_string(RefDataManager::getCSRevision()) + R"(,"client_code_version":)" +
                   std::to_string(version) + "}");
    };
    room(33);
    EXPECT_EQ(latest<GuildMessageWaitingRoom>()->match_id(), 77);
    EXPECT_EQ(latest<GuildMessageWaitingRoom>()->list_match_member.size(), 3);
    // Three places are listed, but the id 0 marks an empty one, so the room is not full.
    EXPECT_FALSE(latest<GuildMessageWaitingRoom>()->is_full_room());
    // The same banner now asks for another client version. The message that was visible before has
    // to go, which leaves the founder's join.
    room(32);
    EXPECT_EQ(types(), Types{ChatType::Join});

    banner(4, R"({"status":1})");
    EXPECT_EQ(types().back(), ChatType::GuildShipMatch);
    // A banner with the status deleted removes its message, even with empty details.
    banner(4, "{}", GameConst::Guild::Banner::Status::deleted);
    EXPECT_EQ(types(), Types{ChatType::Join});
}

TEST_F(GuildLife, ACallToAMatchIsNewsUntilTheMatchIsOver) {
    found();
    const int before = hub.getGuildMessageNewChatCount();
    banner(4, R"({"status":1})");
    EXPECT_EQ(hub.getGuildMessageNewChatCount(), before + 1);
    // When the match is over the message stays in the chat but stops counting as news, so the
    // number returns to where it was.
    banner(4, R"({"status":4,"replay":{"match_id":"7","user_id":9,"member_0":"{}"}})");
    EXPECT_EQ(types().back(), ChatType::GuildShipMatch);
    EXPECT_EQ(hub.getGuildMessageNewChatCount(), before);
}

TEST_F(GuildLife, DamagedRowsBecomeUnreadableMessagesAndTheOldestAreTrimmed) {
    found();
    const std::string user = R"("common_user_info":{"user_id":9})";
    // The five rows are no JSON at all, a chat without its inner level, an inner level without an
    // outer type, a msg that is a number, and a notice about a member with nobody named as the one
    // concerned.
    for (const std::string& data :
         {std::string("no json"), std::string(R"({"type":"chat"})"), R"({"data_lv1":{"type":"normal",)" + user + "}}",
          R"({"type":"chat","data_lv1":{"type":"normal","msg":4,)" + user + "}}",
          R"({"type":"notify","data_lv1":{"type":"quit_member",)" + user + "}}"})
        sync("/guild/chat", table({rowOf({{"event_time", nextTime()}, {"data", data}})}));
    banner(5, R"({"replay":{"user_id":1}})");
    // The broken replay banner makes it six unreadable messages. Each keeps its place with the
    // type -1 and does not stop the rows after it.
    EXPECT_EQ(types(), (Types{ChatType::Join, -1, -1, -1, -1, -1, -1}));

    const std::string text = R"({"type":"chat","data_lv1":{"type":"normal",)" + user + "}}";
    // One join, six unreadable and 144 further messages make 151, one above the 150 that are kept.
    // The join is the oldest and goes, so an unreadable one is now first.
    for (int count = 0; count < 144; ++count)
        sync("/guild/chat", table({rowOf({{"event_time", nextTime()}, {"data", text}})}));
    hub.refreshGuildMessage();
    messages.RemoveMessage();
    EXPECT_EQ(types().size(), 150);
    EXPECT_EQ(types().front(), -1);
}

TEST_F(GuildLife, AFirstGiftExpiresAndAnExpiredOneHidesNoTakenOne) {
    found();
    // Gifts are not part of the chat rows; they come with the guild's extra data, so the messages
    // are built again after that has been fetched.
    const auto refresh = [&] {
        client.RefreshGuildExtra();
        awaitRefresh();
        hub.refreshGuildMessage();
    };
    for (int gifts = 0; gifts < 3; ++gifts)
        arrange([](server::Dealing& dealing) { giveGuildGift(dealing, "key", 10); });
    refresh();
    const auto gift = [&](int sequence) { return messages.GetGiftMessage(session().user_id, sequence); };
    EXPECT_GT(gift(1)->expire_time, DateTime::utcNow());
    // The first two gifts are taken in time and the third is left.
    for (const int sequence : {1, 2}) EXPECT_TRUE(request(HttpClient::Guild_Get_Purchase_Gift, sequence).succeeded());
    // expire_time is a number of minutes, and one more is added to be past the end.
    pass((gift(1)->ref_purchase_gift()->expire_time + 1) * Clock::minute);
    refresh();
    // Time has run out for all three, but a taken gift counts as taken and not as expired; that
    // leaves the third.
    for (const int sequence : {1, 2, 3}) {
        EXPECT_EQ(gift(sequence)->is_get_gift(), sequence < 3);
        EXPECT_EQ(gift(sequence)->is_expired(), sequence == 3);
    }
}

TEST_F(GuildLife, AGiftStaysWhenItsBuyerLeaves) {
    foundWithBob();
    const Session ann = session();
    // The gift is granted to whoever's session is current, so the test becomes Bob for it and Ann
    // again afterwards.
    become(bob);
    arrange([](server::Dealing& dealing) { giveGuildGift(dealing, "key", 10); });
    become(ann);
    client.RefreshGuildExtra();
    awaitRefresh();
    // Ann has the gift's message before Bob leaves. She must still be able to take the gift, and
    // to find it under his id, when he is no longer a member.
    poll();
    as(bob, HttpClient::Guild_Leave_Quit);
    poll();
    EXPECT_TRUE(request(HttpClient::Guild_Get_Purchase_Gift, 1).succeeded());
    hub.refreshGuildMessage();
    EXPECT_TRUE(messages.GetGiftMessage(bob.user_id, 1)->is_get_gift());
}

TEST_F(GuildLife, AGiftThatWasSeenInTheChatIsNoNewsAgain) {
    found();
    // The last look at support is set to the earliest time, so it cannot be what hides the gift.
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime_Support, DateTime());
    arrange([](server::Dealing& dealing) { giveGuildGift(dealing, "key", 10); });
    client.RefreshGuildExtra();
    awaitRefresh();
    hub.refreshGuildMessage();
    EXPECT_GT(hub.getGuildMessageNewChatCount(), 0);
    // The look has to be later than the gift, so a second passes before the time is stored.
    pass(Clock::second);
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime, DateTime::utcNow());
    hub.refreshGuildMessageShowChat();
    // The second refresh builds the gift's message again, and the rebuilt one must not count as
    // new.
    hub.refreshGuildMessage();
    EXPECT_EQ(hub.getGuildMessageNewChatCount(), 0);
}

TEST_F(GuildLife, OtherGuildsAreFetchedOnceUntilTheyAreTooOld) {
    bobFounds(Recruitment::Closed);
    const auto fetch = [&](int id) {
        return outcome<Shared<GuildDataManager>>([&](auto done) { client.GetGuildData(id, done); });
    };
    Shared<GuildDataManager> first;
    // The first request is not waited for, and the second starts at once. Both must end with the
    // same object, though two callers asked.
    client.GetGuildData(1, [&](const auto& data) { first = data; });
    const auto second = fetch(1);
    EXPECT_EQ(second, first);
    EXPECT_EQ(first->GetGuildMember_Representation()->user_id, bob.user_id);
    // Looking at another guild must not fill the data of one's own.
    EXPECT_FALSE(guild.is_valid_guild());
    EXPECT_EQ(fetch(1), first);
    pass(Clock::hour);
    EXPECT_NE(fetch(1), first);
    // There is no guild 2, so the callback receives null.
    EXPECT_FALSE(fetch(2));
}

TEST_F(GuildLife, NewsBetweenQuestionAndAnswerCostsNoRowsAndALeftGuildStaysLeft) {
    found();
    // Bob joins without a poll, so Ann's client learns of him through the fetch itself.
    as(bob, HttpClient::Guild_Join_Req, 1);
    // Sends the question, runs the news before the answer can be handled and then waits. The
    // callback writes to locals by reference, so the function must not return before it has run.
    const auto fetchWhile = [&](const std::function<void()>& news) {
        Shared<GuildDataManager> fetched;
        bool is_over = false;
        client.RefreshGuildInfo(1, [&](const auto& data) {
            fetched = data;
            is_over = true;
        });
        news();
        EXPECT_TRUE(world.waitFor([&] { return is_over; }));
        return fetched;
    };
    // Raising the revision while the answer is under way must not make it look outdated: Bob is in
    // it, and it counts as fresh.
    const auto fetched = fetchWhile([&] { guild.UpdateRevision(); });  // as the chat does
    ASSERT_TRUE(fetched);
    EXPECT_TRUE(fetched->GetGuildMember(bob.user_id));
    EXPECT_FALSE(fetched->is_too_old());

    // The answer arrives after the guild was left and must not bring the guild back.
    fetchWhile([&] {
        guild.LeaveGuild();
        client.Quit_Guild();
    });
    EXPECT_FALSE(guild.is_valid_guild());
}

TEST_F(GuildLife, TheRaidIsAskedEveryTwoMinutesAndSoonerAfterAFailure) {
    found();
    // Lets time pass, asks without force and tells whether a request really went out.
    const auto isAskedAfter = [&](int seconds) {
        pass(seconds * Clock::second);
        outcome([](auto done) { GuildHuntingSystem::RefreshGuildHunting(false, done); });
        return was_asked;
    };
    EXPECT_TRUE(isAskedAfter(0));
    EXPECT_EQ(GuildHuntingSystem::CurrentSequence()->sequence, 1);
    EXPECT_EQ(GuildHuntingSystem::remain_play_ticket(), GuildHuntingSystem::daily_ticket_amount());
    EXPECT_GT(GuildHuntingSystem::RemainResetTime().totalSeconds(), 0);
    EXPECT_LE(GuildHuntingSystem::RemainResetTime().totalDays(), 1);
    // 100 seconds after the first answer the data is still fresh. At 130 the two minutes are over
    // and a request goes out, which failNext() makes fail.
    EXPECT_FALSE(isAskedAfter(100));
    failNext();
    EXPECT_TRUE(isAskedAfter(30));
    // After the failure the wait is short: one second is too early, six are enough.
    EXPECT_FALSE(isAskedAfter(1));
    EXPECT_TRUE(isAskedAfter(5));
}

TEST_F(GuildLife, EachRaidHasItsOwnTime) {
    found();
    // Both rounds use sequence 1 and differ in begin_time. The first raid, two days long, is over
    // after three, so the second opens only if the end is worked out from its own begin_time.
    for (int raid = 0; raid < 2; ++raid) {
        sync("/guild/match/raid", formatText(R"({{"c":["sequence","status","begin_time"],"r":[[1,1,{0}]]}})",
                                             Util::UnixTimestampFromDateTime(DateTime::utcNow())));
        EXPECT_TRUE(GuildHuntingSystem::is_open());
        EXPECT_NEAR(GuildHuntingSystem::RemainTime().totalDays(), 2, 0.01);
        pass(3 * Clock::day);
    }
}

TEST_F(GuildLife, RaidRanksAreSharedOnTiesAndRewardsWaitOnClearedSlots) {
    const std::string me = std::to_string(session().user_id);
    sync("/guild/member", R"({"c":["slot_id","user_id"],"r":[[1,)" + me + "],[2,72],[3,73],[4,74]]}");
    sync("/guild/match/raid", R"({"c":["sequence","status"],"r":[[2,1]]})");
    // Slot 1 has Ann and 72 with 30 points each, 73 with 10, 74 with none and 99, who is not a
    // member, with 90. Ann has 5 more in slot 2.
    sync("/guild/match/raid/slot/member",
         R"({"c":["slot_id","user_id","sequence","raid_slot_id","raid_point"],"r":[[1,73,1,1,10],[2,72,1,1,30],[3,)" +
             me + ",1,1,30],[4,74,1,1,0],[5,99,1,1,90],[6," + me + ",2,2,5]]}");
    const auto ranksOf = [](int slot) {
        std::vector<int> ranks;
        // A slot without ranks gives an empty optional, which is turned into an empty list.
        for (const auto& entry : GuildHuntingSystem::GetRankDatas(slot).value_or(GuildHuntingSystem::Ranks()))
            ranks.push_back(entry->Rank());
        return ranks;
    };
    // The two with 30 share rank 1, and the next is 3, not 2. Neither 74 with no points nor the
    // stranger 99 is ranked.
    EXPECT_EQ(ranksOf(1), (std::vector{1, 1, 3}));
    // Slot 0 stands for the slots together. Ann's 30 + 5 = 35 break the tie, so the ranks are 1, 2
    // and 3.
    EXPECT_EQ(ranksOf(0), (std::vector{1, 2, 3}));
    EXPECT_EQ(GuildHuntingSystem::GetMyRankData(0)->Score(), 35);
    EXPECT_EQ(GuildHuntingSystem::arr_raid_slot_ids(), (std::vector{0, 1, 2}));
    // Ann has points in slot 1 of sequence 1 and in slot 2 of sequence 2. The raid at hand is 2,
    // and a reward waits for the earlier one alone.
    ASSERT_EQ(GuildHuntingSystem::GetRewardables().size(), 1);
    EXPECT_EQ(GuildHuntingSystem::GetRewardables()[0]->raid_slot_id, 1);

    guild.LeaveGuild();
    EXPECT_TRUE(ranksOf(0).empty());
    EXPECT_FALSE(GuildHuntingSystem::HasRewardables());
}

TEST_F(GuildLife, RequestsGoOnAfterALostSessionAndAnotherAccountInheritsNothing) {
    foundWithBob();
    // Three kinds of request lose their session on the way. None may leave its manager waiting for
    // an answer that never comes, or later calls would be held back. The raid's callback must not
    // run at all.
    loseSessionIn([&] { client.RefreshGuildExtra(); });
    loseSessionIn([] { GuildHuntingSystem::RefreshGuildHunting(true, [] { ADD_FAILURE(); }); });
    loseSessionIn([&] { hub.user_notify_manager_client()->CallPrivateNotify(); });
    loginAgain();
    awaitRefresh();
    EXPECT_TRUE(guild.guild_support_pack->match_count_goal > 0);
    // The raid is asked without force, so a request goes out only if the lost one does not count
    // as a recent answer.
    outcome([](auto done) { GuildHuntingSystem::RefreshGuildHunting(false, done); });
    EXPECT_TRUE(was_asked);
    notifications();
    // Logging in again as the same player keeps the two join messages.
    EXPECT_EQ(hub.getGuildMessageCount(), 2);

    // With another account the messages, the membership and the authority must be gone.
    loginAsNewPlayer();
    EXPECT_EQ(hub.getGuildMessageCount(), 0);
    EXPECT_FALSE(client.my_info());
    EXPECT_FALSE(client.GetAuthority(auth_chat));
}

TEST_F(GuildLife, ASearchFilterTellsWhetherItHasChanged) {
    GuildFindOption used, edited;
    // CheckChange() takes over the edited values and remembers whether they differed from the old
    // ones.
    used.CheckChange(edited);
    EXPECT_FALSE(used.change());
    edited.set_cc(RefCountryName::FindRefCC("US"));
    used.CheckChange(edited);
    EXPECT_TRUE(used.change());
    EXPECT_EQ(used.cc()->code, "US");
    used.ResetOption();
    // After a reset the country is ANY and not empty, so cc() can still be read.
    EXPECT_EQ(used.cc()->code, "ANY");
}

}  // namespace
}  // namespace tarnhold

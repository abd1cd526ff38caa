/*
 * Lets several players deal with each other on one game server and checks what each of them sees.
 * A request is sent as a named player, and the effect is then read from the tables or lists of
 * another, so both sides of a friendship are compared. Slot ids, friendships and league points
 * carry over from line to line within a test.
 */
#include "Together.h"
#include "net/wire/ApiRecords.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using Client = HttpClient;

struct Friends : Together {
    Rows table(Session who, const char* path) {
        return synced(as(who, Client::Friend_LoadTable, std::vector<std::string>{path}), path);
    }
    // A slot that has been cleared still has its row, with user 0, so a lost friend shows as {0}
    // and not as an empty list.
    Numbers friendsOf(Session who) { return column(table(who, "/user/friend/slot"), "friend_user_id"); }
};

TEST_F(Friends, BothMustWantIt) {
    EXPECT_EQ(result(ann, Client::Friend_RegisterReq, ann.user_id), INVALID_PARAM);
    EXPECT_EQ(result(ann, Client::Friend_RegisterReq, bob.user_id), ok);
    EXPECT_EQ(result(ann, Client::Friend_RegisterReq, bob.user_id), ALREADY_COMPLETED);
    const int sent = table(ann, "/user/friend/req/src").at(0).getInteger("slot_id");
    const int received = table(bob, "/user/friend/req/dst").at(0).getInteger("slot_id");
    // Each side has its own table, and only the one who received the request can accept it:
    // neither the sender nor a third player can.
    EXPECT_EQ(result(ann, Client::Friend_RegisterAck, sent, 1), INVALID_PARAM);
    EXPECT_EQ(result(cat, Client::Friend_RegisterAck, received, 1), INVALID_PARAM);
    EXPECT_EQ(result(ann, Client::Friend_RegisterCancle, sent), ok);
    EXPECT_EQ(result(bob, Client::Friend_RegisterAck, received, 1), INVALID_PARAM);

    as(ann, Client::Friend_RegisterReq, bob.user_id);
    // The slot number from before the cancellation still fits, because the new request from the
    // same player lands in the same slot.
    EXPECT_EQ(result(bob, Client::Friend_RegisterAck, received, 1), ok);
    EXPECT_EQ(friendsOf(ann), Numbers{bob.user_id});
    EXPECT_EQ(column(listed(ask(Client::GetOtherUserStatus, std::int8_t{1}), "data"), "status"), Numbers{1});
    pass(Clock::hour);
    EXPECT_EQ(column(listed(ask(Client::GetOtherUserStatus, std::int8_t{1}), "data"), "status"), Numbers{0});
    EXPECT_EQ(result(bob, Client::Friend_RegisterRemove, received), ok);
    EXPECT_EQ(friendsOf(ann), Numbers{0});
}

TEST_F(Friends, WhoWithdrawsIsNobodysFriend) {
    for (const Session& other : {bob, cat}) as(ann, Client::Friend_RegisterReq, other.user_id);
    // A received request lies in the slot numbered like its sender's user id.
    as(bob, Client::Friend_RegisterAck, ann.user_id, 1);
    as(ann, Client::Withdraw);
    EXPECT_EQ(friendsOf(bob), Numbers{0});
    // The request that was still open has gone with its sender.
    EXPECT_EQ(result(cat, Client::Friend_RegisterAck, ann.user_id, 1), INVALID_PARAM);
    EXPECT_EQ(column(listed(ask(Client::Friend_Search, "Player"), "data"), "user_id"), Numbers{bob.user_id});
}

TEST_F(Friends, AProfileTellsTheLastLogin) {
    pass(Clock::day);
    const Session dan = becomeNewPlayer();
    const auto lastLogin = [&](Session who) {
        const JsonObject profile = listed(as(ann, Client::ProfileView, who.user_id), "profile").at(0);
        return rowsOf(profile.getJsonObject("user_system")).at(0).getLong("latest_login");
    };
    // Dan's account began a day after Bob's login. The hour of tolerance leaves room for the time
    // between the logins.
    EXPECT_NEAR(lastLogin(dan) - lastLogin(bob), Clock::day, Clock::hour);
}

TEST_F(Friends, RankingsComeInPagesThatDontOverlap) {
    set(cat, "/user/league", "cur_point", 90);
    set(bob, "/user/league", "cur_point", 40);
    const auto page = as(ann, Client::RankingPoint, 0, 2, 1, 0);
    EXPECT_EQ(column(listed(page, "ranking"), "user_id"), (Numbers{cat.user_id, bob.user_id}));
    // Ann's own rank is told although she is not on this page. The first two numbers are a range
    // whose end is left out, so 0 to 2 and 2 to 4 share no row.
    EXPECT_EQ(page.getLong("rank"), 3);
    EXPECT_EQ(column(listed(ask(Client::RankingPoint, 2, 4, 1, 0), "ranking"), "rank"), Numbers{3});

    arrange([](server::Dealing& dealing) {
        dealing.player.rows.add("/user/challengemode/record/season", 1,
                                server::rowOf({{"season_hero", 1000}, {"season_best_match_time", 1234}}));
    });
    const auto challenge = as(bob, Client::RankingPoint, 0, 0, 20, 1000);
    EXPECT_EQ(column(listed(challenge, "ranking"), "point"), Numbers{1234});
    // Bob has no record with this hero, so his rank is 0 while the list still has its one entry.
    EXPECT_EQ(challenge.getLong("rank"), 0);

    const auto season = [&](int seq) {
        return ask(Client::SeasonHonorRank_GetDetail, makeShared<SeasonSequence>(SeasonSequence{1, 2026, seq}));
    };
    EXPECT_EQ(column(rowsOf(listed(season(1), "data").at(0).getJsonObject("array_ranker")), "point"),
              (Numbers{90, 40, 0}));
    EXPECT_EQ(season(2).error_code(), INVALID_PARAM);
    EXPECT_TRUE(ask(Client::Profile_inner_PrevSeasonRecord, ann.user_id)
                    .get("profile_prevSeason")
                    .record<Profile_PrevSeason>());
}

}  // namespace
}  // namespace tarnhold

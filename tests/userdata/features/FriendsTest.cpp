/*
 * Follows a friendship from request to match invitation, with Bob acting through his bare session
 * while the hub belongs to the second player. What Bob does reaches the hub only with the next
 * fetchNews().
 */
#include "../Asking.h"
#include "userdata/social/FriendDataManager.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {
namespace {

using Friends = Asking;

TEST_F(Friends, ARequestBecomesAFriendWhoCanBeInvited) {
    const Session bob = handOver();
    const FriendDataManager& friends = *hub.friend_data_manager();
    as(bob, HttpClient::Friend_RegisterReq, session().user_id);
    fetchNews();
    const auto asked = friends.req_dst_table.GetAll().at(0);
    EXPECT_EQ(asked->requested_user_id, bob.user_id);
    // The accepted request is emptied in place, so the row held in asked reads 0 afterwards.
    request(HttpClient::Friend_RegisterAck, asked->slot_id, 1);
    EXPECT_EQ(asked->requested_user_id, 0);
    EXPECT_EQ(friends.slot_table.GetAll().at(0)->friend_user_id, bob.user_id);

    // Bob has just sent a request and counts as online; 11 minutes later he no longer does.
    for (const bool online : {true, false}) {
        const auto seen =
            rowOfAnswer<FriendGameData>(ask(HttpClient::Friend_Query, "", 1, std::vector{bob.user_id}), "data");
        EXPECT_EQ(seen->shard_data->user_id, bob.user_id);
        EXPECT_EQ(seen->is_online(), online);
        pass(11 * Clock::minute);
    }

    // The invitation must update the object already held and leave fields its answer doesn't
    // bring, here the skin 7, alone.
    sync("/user/friendshipmatch", R"({"c":["opponent_hero_skin"],"r":[[7]]})");
    const auto held = hub.friendship_match();
    hub.PostProcess_InviteFriendshipMatch(
        ask(HttpClient::Friend_InviteFriendshipMatch, 0, bob.user_id, "", 1000, "Play?", "", "", "", "", "", 33));
    EXPECT_EQ(held->opponent_id, bob.user_id);
    EXPECT_EQ(held->opponent_hero_skin, 7);
}

}  // namespace
}  // namespace tarnhold

/*
 * Plays the life of a guild through the client's api against test servers: founding, joining,
 * grades, chat, card gifts, purchase gifts, support packs and raids. Ann, Bob and Cat share one
 * client, and a call made as one of them leaves that player current, so a later ask(), give() or
 * endMatch() is theirs and the order of lines matters. Time moves by pass(), which lets waits be
 * compared exactly. Where the api offers no way, arrange() and set() write into the server's rows.
 * Raid extends the guild fixture with saved decks and helpers that open a raid and fight in it.
 */
#include "Together.h"
#include "core/time/StoppedClock.h"
#include "engine/device/Device.h"
#include "refdata/battle/RefActor.h"
#include "server/game/matches/ModeSetup.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using Client = HttpClient;
namespace MatchType = GameConst::MatchType;

struct Guilds : StoppedClock, Together {
    // Asks as the player and unpacks each row's data, which is JSON within a string, down to its
    // data_lv1. Reading uses the news up: a second call straight after it returns nothing, so keep
    // the result if more than one thing is to be checked.
    Rows notifications(Session who) {
        const auto answer = as(who, Client::RefreshTimeBasedContent, GameConst::TimeBasedContentType::private_notify);
        // The table has to be in the answer even without rows; otherwise an expected count of zero
        // could pass because no table was sent at all.
        EXPECT_TRUE(SyncData::GetSyncData(MsgPackMessageExtention::getSyncData(answer), "/user/notify"));
        Rows events;
        for (const JsonObject& row : synced(answer, "/user/notify"))
            events.push_back(JsonObject(row.getString("data")).getJsonObject("data_lv1"));
        return events;
    }
    // Those that every player has from the start.
    std::vector<int> commonCards() {
        std::vector<int> cards;
        for (const auto& [id, card] : design<RefActor>())
            if (card->unlock_league_ref_id == 1 && card->rarity == 1) cards.push_back(id);
        return cards;
    }
};

TEST_F(Guilds, FoundingCostsGoldAndAFreeName) {
    // Establish has no parameter for the name; it founds under the one its player has checked
    // before. Bob's check reserves nothing: Ann founds the Owls, and Bob's own attempt comes too
    // late.
    as(bob, Client::Guild_Create_CheckName, "Owls");
    const auto founded = foundGuild();
    // The welcome still holds the gold from before the founding, so the difference is the whole
    // price.
    EXPECT_EQ(synced(founded, "/user/game").at(0).getInteger("gold"),
              synced(welcome, "/user/game").at(0).getInteger("gold") - 1000);
    EXPECT_EQ(synced(founded, "/guild").at(0).getInteger("member_cur_count"), 1);
    const auto late = as(bob, Client::Guild_Create_Establish, 1, 2, "", "", 1, 0, "US");
    EXPECT_EQ(late.error_message(), "GUILD_ALARM_NAME_USED");

    const auto moved = as(ann, Client::Guild_Set_Desc_N_Setting, 1, 2, "Hoot again", "New", 1, 0, "FR");
    EXPECT_EQ(synced(moved, "/guild/desc").at(0).getString("slogan"), "Hoot again");
    // The guild has just moved to FR, and the next move has to wait. The message is the time left,
    // still the full month because the clock hasn't run.
    const auto too_soon = ask(Client::Guild_Set_Desc_N_Setting, 1, 2, "", "New", 1, 0, "US");
    EXPECT_EQ(too_soon.error_code(), INVALID_CONDITION);
    EXPECT_EQ(too_soon.error_message(), std::to_string(Clock::month));

    // A part of the name is enough to be found by: wl is in Owls.
    EXPECT_EQ(listed(as(bob, Client::Guild_Search, "wl", 1, 50, 0, "FR", true), "data").size(), 1);
    EXPECT_EQ(listed(ask(Client::Guild_Search, "wl", 1, 50, 200, "ANY", true), "data").size(), 0);
    // Bob is in no guild, and the profile shows an outsider none of its chat.
    EXPECT_EQ(synced(ask(Client::Guild_Info_Profile, 1), "/guild/chat").size(), 0);
}

TEST_F(Guilds, ANewPlayersCountryIsTheDevicesAndHasInternationalGuilds) {
    foundGuild();
    EXPECT_TRUE(ask(Client::Guild_Set_Desc_N_Setting, 1, 2, "Hoot", "", 1, 0, "INT").succeeded());
    engine::device().region = "FR";
    HttpClient::forgetAccount();
    const MsgPackMessage first = login();
    // The device outlives this test, so its region is put back as soon as the new player has
    // logged in.
    engine::device().region = "US";
    EXPECT_EQ(synced(first, "/user/game").at(0).getString("user_cc"), "FR");
    for (const char* area : {"INT", "ANY", "EUR"}) {
        // Written straight into the row, since moves through the api would meet the month's wait.
        arrange([&](server::Dealing& dealing) { dealing.server.guilds.at(1).rows.row("/guild/desc").set("cc", area); });
        EXPECT_EQ(listed(ask(Client::Guild_Search, "wl", 1, 50, 0, "FR", true), "data").size(), 1);
    }
}

// The first round refuses Bob and the second takes him in, so a refusal must not keep him from
// applying again.
TEST_F(Guilds, AnApplicantIsRefusedThenAcceptedThenBanned) {
    foundGuild(GameConst::Guild::RecruitmentType::After_Examination);
    for (const bool accept : {false, true}) {
        EXPECT_EQ(column(synced(as(bob, Client::Guild_Join_Req, 1), "/user/guild/member/request"), "join_status"),
                  Numbers{1});
        // An application that is still open blocks a second one.
        EXPECT_EQ(result(bob, Client::Guild_Join_Req, 1), OUTPUT_UI_STRING);
        // The application reaches Ann as a banner, and the answer has to name its slot.
        const int slot = lastBanner(ann).getInteger("slot_id");
        EXPECT_FALSE(ask(Client::Guild_Join_Ack, bob.user_id, slot, accept).get("is_not_match").get<bool>());
        // An application is answered once. This second answer says yes in both rounds, so in the
        // first it is a late yes that must not overturn the no.
        EXPECT_TRUE(ask(Client::Guild_Join_Ack, bob.user_id, slot, true).get("is_not_match").get<bool>());
        EXPECT_EQ(lastBanner(ann).getBool("accept"), accept);
        EXPECT_EQ(notifications(bob).at(0).getJsonObject("data_lv2").getString("type") == "accept", accept);
        EXPECT_EQ(notifications(bob).size(), 0);
    }
    EXPECT_EQ(column(guildRows(bob, "/guild/member"), "user_id"), (Numbers{ann.user_id, bob.user_id}));
    // Asked as Bob, for whom guildRows() was called last. His single mail is the welcome with 50;
    // the refusal has left none.
    EXPECT_EQ(column(synced(ask(Client::Mail_Query), "/user/mail"), "reward_amount"), Numbers{50});

    // A removed row is still sent, but blanked, so Bob's place reads 0 instead of vanishing. Zeros
    // stand for removed rows in the tests below as well.
    EXPECT_EQ(column(synced(as(ann, Client::Guild_Leave_Ban, bob.user_id), "/guild/member"), "user_id"),
              (Numbers{ann.user_id, 0}));
    EXPECT_EQ(heard(ann, "/guild/chat").back().getJsonObject("data_lv2").getString("type"), "ban_member");
    EXPECT_EQ(notifications(bob).at(0).getString("type"), "leave");

    as(ann, Client::Guild_Set_Desc_N_Setting, 1, 2, "", "", GameConst::Guild::RecruitmentType::Free_Opened, 0, "US");
    EXPECT_EQ(result(bob, Client::Guild_Join_Req, 1), ok);
    // The guild is open by now, yet Ann answers for the banned player too. Afterwards he is a
    // member again and his row in the blacklist is blanked.
    as(ann, Client::Guild_Join_Ack, bob.user_id, bob.user_id, true);
    EXPECT_EQ(column(guildRows(bob, "/guild/member"), "user_id"), (Numbers{ann.user_id, bob.user_id}));
    EXPECT_EQ(column(guildRows(bob, "/guild/blacklist"), "user_id"), Numbers{0});
}

TEST_F(Guilds, AnUnheardBanIsNoNewsInTheNextGuild) {
    foundGuildWithBob();
    as(ann, Client::Guild_Leave_Ban, bob.user_id);
    // Nothing may read Bob's notifications between the ban and the founding: that would use the
    // news up, and the last check would prove nothing.
    as(bob, Client::Guild_Create_CheckName, "Bats");
    EXPECT_EQ(result(bob, Client::Guild_Create_Establish, 1, 2, "", "", 1, 0, "US"), ok);
    EXPECT_EQ(notifications(bob).size(), 0);
}

TEST_F(Guilds, AnInvitationOpensAClosedGuildOnce) {
    foundGuild(GameConst::Guild::RecruitmentType::Closed);
    EXPECT_EQ(as(bob, Client::Guild_Join_Req, 1).error_message(), "GUILD_ALARM_FAIL_BLOCK");
    EXPECT_EQ(result(ann, Client::Guild_Invite_Req, bob.user_id), ok);
    // The invitation is a mail, and its slot in Bob's mailbox is what gets answered. The same
    // number leads nowhere when Cat sends it.
    const int mail = synced(as(bob, Client::Mail_Query), "/user/mail").at(0).getInteger("slot_id");
    EXPECT_EQ(result(cat, Client::Guild_Invite_Ack, mail, true), INVALID_PARAM);
    EXPECT_EQ(synced(as(bob, Client::Guild_Invite_Ack, mail, true), "/user/guild").at(0).getInteger("guild_id"), 1);
    EXPECT_EQ(result(bob, Client::Guild_Leave_Quit), ok);
    // Accepting has used the invitation up, so it is no way back into the closed guild.
    EXPECT_EQ(result(bob, Client::Guild_Invite_Ack, mail, true), INVALID_PARAM);
}

TEST_F(Guilds, GradesHaveTheirRights) {
    foundGuildWithBob();
    as(cat, Client::Guild_Join_Req, 1);
    EXPECT_EQ(result(bob, Client::Guild_Join_Ack, cat.user_id, 1, true), OUTPUT_UI_STRING);
    EXPECT_EQ(result(bob, Client::Guild_Invite_Req, cat.user_id), OUTPUT_UI_STRING);
    EXPECT_EQ(result(bob, Client::Guild_Leave_Ban, cat.user_id), OUTPUT_UI_STRING);
    // The leader can't go while others are left. At the end, when Bob leads, the same call
    // succeeds.
    EXPECT_EQ(result(ann, Client::Guild_Leave_Quit), OUTPUT_UI_STRING);

    // A new member has grade 4, and a step up lowers the number. Two steps bring Bob to 2, from
    // where the settings and Ann's grade are still out of his reach.
    for (int step = 0; step < 2; ++step) as(ann, Client::Guild_Member_UpdateRole, bob.user_id, true);
    EXPECT_EQ(result(bob, Client::Guild_Set_Desc_N_Setting, 1, 2, "", "", 1, 0, "US"), OUTPUT_UI_STRING);
    EXPECT_EQ(result(bob, Client::Guild_Member_UpdateRole, ann.user_id, false), OUTPUT_UI_STRING);
    // The third step makes Bob the leader with 1 and puts Ann down to 2 at the same time, so there
    // are never two leaders. Cat, who joined without being answered, is still at 4.
    EXPECT_EQ(column(synced(as(ann, Client::Guild_Member_UpdateRole, bob.user_id, true), "/guild/member"), "grade"),
              (Numbers{2, 1, 4}));
    EXPECT_EQ(result(ann, Client::Guild_Leave_Quit), ok);
}

TEST_F(Guilds, TalkIsHeardFromWhereOneHasStopped) {
    foundGuildWithBob();
    // Slot 0 and an empty time say that nothing is known yet, so the answer brings the whole talk.
    const Rows first = synced(as(ann, Client::Guild_Chat_Send, 0, DateTime(), "Hello"), "/guild/chat");
    ASSERT_EQ(first.size(), 3);  // two have joined
    const DateTime time = Util::DateTimeFromUnixTimestamp(first[2].getLong("event_time"));
    // Bob names the last line he knows, the third, and gets just what came after it: his own.
    const Rows next =
        synced(as(bob, Client::Guild_Chat_Send, first[2].getInteger("slot_id"), time, "Hi"), "/guild/chat");
    ASSERT_EQ(next.size(), 1);
    EXPECT_EQ(JsonObject(next[0].getString("data")).getJsonObject("data_lv1").getString("msg"), "Hi");
    // Older lines are asked for by time. Before Hello there are the two joinings.
    EXPECT_EQ(synced(ask(Client::Guild_Chat_PrevRecv, time, time), "/guild/chat").size(), 2);
    EXPECT_EQ(result(cat, Client::Guild_Chat_Recv, 0, time), INVALID_CONDITION);
}

TEST_F(Guilds, ANewcomerHearsTheNewestLinesAndTheOlderOnesOnDemand) {
    foundGuildWithBob();
    for (int line = 0; line < 60; ++line)
        as(ann, Client::Guild_Chat_Send, 1, DateTime(), "Line " + std::to_string(line));
    // Two joinings and 60 lines fill the slots 1 to 62. The newest 40 are 23 to 62, which leaves
    // 22 for the request for older ones.
    const Rows newest = synced(as(bob, Client::Guild_Chat_Recv, 0, DateTime()), "/guild/chat");
    ASSERT_EQ(newest.size(), 40);
    EXPECT_EQ(newest.back().getInteger("slot_id"), 62);
    const DateTime time = Util::DateTimeFromUnixTimestamp(newest[0].getLong("event_time"));
    EXPECT_EQ(synced(ask(Client::Guild_Chat_PrevRecv, time, time), "/guild/chat").size(), 22);
}

TEST_F(Guilds, WhoWithdrawsLeavesNothingBehind) {
    foundGuildWithBob();
    set(ann, "/user/game", "castle_level", 2);
    // Without castle level 2 this would be refused, and the check that Ann's request goes with the
    // account would have nothing to find.
    as(ann, Client::Guild_CardSupport_Request, 0, DateTime(), "", commonCards().at(0));
    // Keeps Cat's joining an open application, so that the withdrawal has one to take away. The
    // member table below accordingly has two rows, not three.
    as(ann, Client::Guild_Set_Desc_N_Setting, 1, 2, "", "", 2, 0, "US");
    as(cat, Client::Guild_Join_Req, 1);
    for (const Session& who : {cat, ann}) EXPECT_EQ(result(who, Client::Withdraw), ok);

    // Ann's row is blanked, and Bob as the one who is left has risen to leader.
    EXPECT_EQ(column(guildRows(bob, "/guild/member"), "grade"), (Numbers{0, 1}));
    EXPECT_EQ(column(guildRows(bob, "/guild/cardsupport/request"), "user_id"), Numbers{0});
    EXPECT_TRUE(ask(Client::Guild_Join_Ack, cat.user_id, cat.user_id, true).get("is_not_match").get<bool>());

    // The last member takes the guild along, and the requests to it.
    const Session dan = becomeNewPlayer();
    // The number of a player who has withdrawn isn't given out again, or rows that still name Cat
    // could be taken for Dan's.
    EXPECT_GT(dan.user_id, cat.user_id);
    as(dan, Client::Guild_Join_Req, 1);
    as(bob, Client::Withdraw);
    EXPECT_EQ(column(synced(as(dan, Client::RefreshTimeBasedContent, 0U), "/user/guild/member/request"), "guild_id"),
              Numbers{0});
    EXPECT_EQ(result(dan, Client::Guild_Info_Profile, 1), INVALID_PARAM);
}

// In the first league one asks for ten common cards, and a member may give five of them.
TEST_F(Guilds, CardsGoFromMemberToMember) {
    foundGuildWithBob();
    const int card = commonCards().at(0);
    const auto wish = [&] { return result(ann, Client::Guild_CardSupport_Request, 0, DateTime(), "", card); };
    // The sequence names the request that is meant: Ann's first is 1, and the one made eight hours
    // later is 2.
    const auto donate = [&](int sequence) {
        return as(bob, Client::Guild_CardSupport_Response, 0, DateTime(), card, ann.user_id, sequence);
    };
    // NOT_YET has two reasons here: first the castle level is too low, and after the first wish
    // the last request is too recent.
    EXPECT_EQ(wish(), NOT_YET);
    for (const Session& who : {ann, bob}) set(who, "/user/game", "castle_level", 2);
    EXPECT_EQ(wish(), ok);
    EXPECT_EQ(wish(), NOT_YET);
    EXPECT_TRUE(donate(1).failed());  // Bob has no copy
    // Goes to Bob, who is current since his attempt to donate.
    give(GameConst::RewardType::card, 20, card);
    EXPECT_EQ(donate(2).error_code(), INVALID_CONDITION);

    MsgPackMessage last;
    // One copy goes with each call. Five of them leave Bob 15 of his 20, bring him five points and
    // use up what he may give to this request.
    for (int copies = 0; copies < 5; ++copies) last = donate(1);
    EXPECT_EQ(granted(last).getInteger("reward_gold"), 5);
    EXPECT_EQ(column(synced(last, "/user/card"), "count"), Numbers{15});
    EXPECT_EQ(column(synced(last, "/guild/cardsupport/request"), "response_card_amount"), Numbers{5});
    EXPECT_EQ(column(synced(last, "/guild/member/statistics"), "cardsupport_point"), (Numbers{0, 5}));
    EXPECT_EQ(donate(1).error_code(), REACH_TO_LIMIT);
    as(ann, Client::Guild_Info_Statistics, 1);  // the client takes only the guild's rows of this answer
    // Ann's new cards must not count as delivered by the answer before, whose card rows the client
    // drops; this one has to bring them.
    EXPECT_EQ(column(synced(ask(Client::Guild_Chat_Recv, 0, DateTime()), "/user/card"), "count"), Numbers{5});
    EXPECT_EQ(notifications(ann).size(), 5);

    pass(8 * Clock::hour);
    EXPECT_EQ(wish(), ok);
    set(bob, "/user/guild/cardsupport", "response_card_amount", 40);  // all of a day
    // Bob's own 40 stop him, although this new request has received nothing yet. A day later the
    // same call goes through.
    EXPECT_EQ(donate(2).error_code(), REACH_TO_LIMIT);
    pass(Clock::day);
    EXPECT_TRUE(donate(2).succeeded());
    pass(7 * Clock::day);
    EXPECT_EQ(column(guildRows(ann, "/guild/member/statistics"), "cardsupport_point"), (Numbers{0, 0}));
}

TEST_F(Guilds, ALargePurchaseIsAGiftForEachMember) {
    foundGuildWithBob();
    as(ann, Client::Shop_Purchase, "google", "tarnhold.ruby.1", "small");
    as(ann, Client::Shop_Purchase, "google", "tarnhold.ruby.3", "large");
    // The small purchase makes no gift, so the large one's has the sequence 1 and there is no 2.
    ASSERT_EQ(column(guildRows(bob, "/guild/purchase/gift"), "sequence"), Numbers{1});
    EXPECT_EQ(granted(ask(Client::Guild_Get_Purchase_Gift, 1)).getInteger("reward_gold"), 100);
    EXPECT_EQ(result(bob, Client::Guild_Get_Purchase_Gift, 1), ALREADY_COMPLETED);
    EXPECT_EQ(result(bob, Client::Guild_Get_Purchase_Gift, 2), INVALID_PARAM);
    pass(4 * Clock::day);
    // Ann hasn't taken the gift, but after four days it is too late for it.
    EXPECT_EQ(result(ann, Client::Guild_Get_Purchase_Gift, 1), INVALID_CONDITION);
}

TEST_F(Guilds, TheRankedMatchesOfADayEarnTheSupportPack) {
    foundGuildWithBob();
    for (int day = 0; day < 2; ++day) {
        become(ann);
        news();
        become(bob);
        // Ten ranked matches of all members together fill the pack. Bob plays nine, the casual one
        // doesn't count, and the tenth is Ann's, because the refused call has made Ann current.
        for (int match = 0; match < 9; ++match) endMatch({MatchType::ranked});
        endMatch({MatchType::casual});
        EXPECT_EQ(result(ann, Client::Guild_Get_Support_Pack), NOT_YET);
        endMatch({MatchType::ranked});
        EXPECT_EQ(granted(ask(Client::Guild_Get_Support_Pack)).getInteger("reward_gold"), 200);
        EXPECT_EQ(result(ann, Client::Guild_Get_Support_Pack), ALREADY_COMPLETED);
        pass(Clock::day);
    }
    // Bob has never taken his. Both were also welcomed.
    EXPECT_EQ(as(bob, Client::Guild_Get_Support_Pack).error_message(), "MAIL_REWARD_OF_PAST_DAY");
    // Bob's three mails are the welcome and one for each day he missed. Ann took both packs and
    // has just the welcome.
    for (const auto& [member, mails] : {std::pair(ann, 1u), {bob, 3u}}) {
        become(member);
        EXPECT_EQ(column(synced(news(), "/guild/support/pack"), "match_count"), Numbers{0});
        arrange([&](server::Dealing& dealing) { EXPECT_EQ(dealing.player.rows.table("/user/mail").size(), mails); });
    }
}

TEST_F(Guilds, WhoLeavesTakesAlongTheirShareOfAFullSupportPackOnce) {
    foundGuildWithBob();
    for (int match = 0; match < 10; ++match) endMatch({MatchType::ranked});
    EXPECT_EQ(result(bob, Client::Guild_Leave_Quit), ok);
    // 50 is the welcome and 200 the share of the pack.
    EXPECT_EQ(column(synced(ask(Client::Mail_Query), "/user/mail"), "reward_amount"), (Numbers{50, 200}));
    EXPECT_EQ(result(bob, Client::Guild_Join_Req, 1), ok);
    // The share was paid on leaving, so coming back on the same day earns no second one.
    EXPECT_EQ(result(bob, Client::Guild_Get_Support_Pack), ALREADY_COMPLETED);
}

TEST_F(Guilds, NewcomersRaiseTheGoalOfLaterDaysOnly) {
    foundGuildWithBob();
    for (int match = 0; match < 10; ++match) endMatch({MatchType::ranked});
    // With these three the guild has five members. Ann can still take the pack that ten matches
    // have filled; the goal for five, 60, begins with the next day.
    for (const Session& newcomer : {cat, becomeNewPlayer(), becomeNewPlayer()})
        ASSERT_EQ(result(newcomer, Client::Guild_Join_Req, 1), ok);
    EXPECT_EQ(result(ann, Client::Guild_Get_Support_Pack), ok);
    pass(Clock::day);
    EXPECT_EQ(column(guildRows(ann, "/guild/support/pack"), "match_count_goal"), Numbers{60});
}

struct Raid : Guilds {
    // Ann gets the same six cards, none of them a hero, saved as the deck of all three slots. Ann
    // does the fighting in the tests, while Bob's wins open the raid.
    Raid() {
        foundGuildWithBob();
        for (const auto& [id, card] : design<RefActor>())
            if (card->unlock_league_ref_id == 1 && card->type != GameConst::RefActor::Type::hero && deck.size() < 6)
                deck.push_back(id);
        for (int slot = 1; slot <= 3; ++slot)
            EXPECT_EQ(result(ann, Client::Guild_Match_Raid_Deck_Save, slot, deck), ok);
    }
    JsonObject raid() { return synced(as(ann, Client::Guild_Match_Raid_Refresh), "/guild/match/raid").at(0); }
    void open() {
        // raid() makes Ann current, so Bob has to be chosen again in each round. If the raid
        // doesn't open, the limit of 100 lets the test fail at its checks instead of hanging.
        for (int wins = 0; wins < 100 && raid().getInteger("status") == 0; ++wins) {
            become(bob);
            endMatch({MatchType::ranked, server::PlayedMatch::won});
        }
    }
    // Requests the battle first and ends it with the damage as its points only if that was
    // granted. Returns the code of the request; after a refusal ack still holds the battle before.
    int fight(int slot, int damage) {
        server::PlayedMatch match{.match_type = MatchType::guild_raid, .point = damage};
        match.parameters.put("raid_slot_id", slot);
        const int begun =
            result(ann, Client::RequestMatch, match.match_type, makeShared<MsgPackMessage>(match.parameters), 33);
        if (begun == ok) ack = endMatch(match);
        return begun;
    }

    std::vector<int> deck;
    MatchEndSecondAckMember ack;
};

TEST_F(Raid, OpensIsClearedAndPaysOnce) {
    EXPECT_EQ(fight(1, 1), INVALID_CONDITION);
    open();
    // 1000 and 299'000 make the 300'000 that clear slot 1, after which even one more point is
    // refused.
    EXPECT_EQ(fight(1, 1000), ok);
    EXPECT_NE(ack.exchange_result_text.find("reward_gold"), std::string::npos);
    EXPECT_EQ(result(ann, Client::Guild_Match_Raid_ClearReward), NOT_YET);
    EXPECT_EQ(fight(1, 299'000), ok);
    EXPECT_EQ(fight(1, 1), ALREADY_COMPLETED);
    EXPECT_EQ(result(ann, Client::Guild_Match_Raid_DailyPay), INVALID_CONDITION);  // a ticket is left
    EXPECT_EQ(fight(2, 300'000), ok);
    // Three battles were fought, and the refused attempts cost nothing, so the limit meets this
    // one. The payment below makes room for it.
    EXPECT_EQ(fight(3, 300'000), REACH_TO_LIMIT);
    const JsonObject bought = synced(ask(Client::Guild_Match_Raid_DailyPay), "/user/guild/match/raid").at(0);
    EXPECT_EQ(bought.getInteger("daily_play_reset_time_remain_tick"), 86'400);  // seconds
    EXPECT_EQ(fight(3, 300'000), ok);
    // With slot 3 all are cleared, and the raid goes on to the next sequence.
    EXPECT_EQ(raid().getInteger("sequence"), 2);

    pass(2 * Clock::day);
    EXPECT_EQ(raid().getInteger("status"), 0);
    const auto paid = ask(Client::Guild_Match_Raid_ClearReward);
    // The slots pay 10, 12 and 15 in their order. Bob has opened the raid but never fought in it,
    // so there is nothing for him to claim.
    EXPECT_EQ(synced(paid, "/user/coin").at(0).getInteger("guild_token"), 10 + 12 + 15);
    EXPECT_EQ(column(synced(paid, "/guild/match/raid/slot/member"), "raid_reward"), (Numbers{1, 1, 1}));
    for (const Session& who : {ann, bob}) EXPECT_EQ(result(who, Client::Guild_Match_Raid_ClearReward), NOT_YET);
}

TEST_F(Raid, GoesOnWhenItsGoalsWereLoweredBelowWhatIsReached) {
    open();
    arrange([](server::Dealing& dealing) {
        // The points are written without a battle, so no end of a match can move the raid on; the
        // refresh has to notice it.
        for (auto& [id, slot] : guildOf(dealing.server, dealing.player)->rows.table("/guild/match/raid/slot"))
            slot.set("raid_point", 300'000);
    });
    EXPECT_EQ(raid().getInteger("sequence"), 2);
}

TEST_F(Raid, MailsWhatWasNotTaken) {
    const auto mailed = [&] {
        int amount = 0;
        arrange([&](server::Dealing& dealing) {
            // The last row by key is the newest mail. The rows are those of the current player,
            // which is Ann at both calls.
            const server::SyncRow& mail = dealing.player.rows.table("/user/mail").rbegin()->second;
            EXPECT_EQ(mail.integer("reward_type"), GameConst::RewardType::guild_token);
            amount = mail.integer("reward_amount");
        });
        return amount;
    };
    open();
    for (const int slot : {1, 2}) EXPECT_EQ(fight(slot, 300'000), ok);
    pass(2 * Clock::day);
    open();
    EXPECT_EQ(raid().getInteger("status"), 1);
    EXPECT_EQ(mailed(), 10 + 12);
    // What was mailed can't be claimed as well.
    EXPECT_EQ(result(ann, Client::Guild_Match_Raid_ClearReward), NOT_YET);

    // Who leaves the guild takes along what they have earned there.
    EXPECT_EQ(fight(3, 300'000), ok);
    // Three steps take Bob from 4 to 1. As the leader Ann couldn't quit.
    for (int step = 0; step < 3; ++step) as(ann, Client::Guild_Member_UpdateRole, bob.user_id, true);
    EXPECT_EQ(result(ann, Client::Guild_Leave_Quit), ok);
    EXPECT_EQ(mailed(), 15);
}

TEST_F(Raid, ABattleOutlastsARoomThatWasNeverReachedAndCostsNothingWhenTheServerBreaksItOff) {
    open();
    become(ann);
    // Has no start at first, like a room that no one has reached. Closing it then leaves Ann's
    // battle alone, with one play counted. The loop sets start afterwards, and closing the same
    // room again gives the play back.
    server::MatchRecord room;
    room.match_type = MatchType::guild_raid;
    room.members.emplace_back().client_id = ann.user_id;
    MsgPackMessage road;
    road.put("raid_slot_id", 1);
    servers.run([&] { EXPECT_TRUE(servers.game().beginsAlone(ann.user_id, room.match_type, road)); });
    namespace Status = GameConst::Guild::RaidStatusMember;
    for (const auto& [fights, status] : {std::pair(1, Status::playing), {0, Status::none}}) {
        arrange([&, fights = fights](server::Dealing& dealing) {
            dealing.server.roomClosed(room);
            EXPECT_EQ(dealing.player.rows.row("/user/guild/match/raid").integer("daily_play_count"), fights);
        });
        const auto raid = ask(Client::Guild_Match_Raid_Refresh);
        EXPECT_EQ(column(synced(raid, "/guild/match/raid/slot/member"), "raid_status"), Numbers{status});
        room.start = TcpMapPacket::create(TcpMessageID::MatchStart);
    }
}

TEST_F(Raid, ALentHeroComesBackIntoABattleAsStrongAsTheyWereDealt) {
    open();
    become(ann);
    arrange([](server::Dealing& dealing) {
        // A hero of Ann's own, so that a setup that picked it up would show 1006 and not 0.
        dealing.player.game().set("hero", 1006);
        const JsonObject hero = server::raidSetupOf(dealing, 1).getJsonObject("hero");
        EXPECT_EQ(hero.getInteger("ref_id"), 0);  // the dealt one leads
    });
}

TEST_F(Raid, TakesOnlyRightDecksAndPaidBattles) {
    for (const int wrong : {deck[0], 1000, 999'999}) {  // twice, a hero, one that isn't owned
        std::vector<int> cards = deck;
        cards.back() = wrong;
        EXPECT_EQ(result(ann, Client::Guild_Match_Raid_Deck_Save, 1, cards), INVALID_PARAM) << wrong;
    }
    open();
    EXPECT_EQ(fight(4, 1), INVALID_PARAM);
    fight(1, 5);
    // No battle was requested before this end, so it pays nothing and its 1000 points don't reach
    // the raid. The 5 of the battle before stay.
    EXPECT_TRUE(granted(endMatch({.match_type = MatchType::guild_raid, .point = 1000})).getMap()->empty());
    EXPECT_EQ(column(synced(ask(Client::Guild_Match_Raid_Refresh), "/guild/match/raid/slot"), "raid_point"),
              (Numbers{5, 0, 0}));
}

}  // namespace
}  // namespace tarnhold

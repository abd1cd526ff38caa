/*
 * Checks how the mail, notice and notification managers decide between asking the server and
 * answering from memory, and how they treat odd answers, lost sessions and a change of player.
 * Tests prepare the next answer or put mail on the server, then ask through outcome(), which also
 * notes in was_asked whether the reply had to wait. The managers are shared instances, so what one
 * step leaves in memory shapes the next.
 */
#include "../Asking.h"
#include "core/constants/GameConst.h"
#include "core/constants/PrefKeys.h"
#include "server/game/player/Mail.h"
#include "userdata/mail/NoticeManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/mail/UserNotifyManager.h"

namespace tarnhold {
namespace {

struct Mailbox : Asking {
    void send(const server::Mail& mail) {
        arrange([&](server::Dealing& dealing) { sendMail(dealing.server, dealing.player, mail); });
        pass(10);
    }
    bool query(bool force = false) {
        return outcome([&](auto done) { mails.getMails(done, true, force); });
    }
    std::vector<std::string> titles() {
        std::vector<std::string> all;
        for (const auto& mail : mails.mail_list()) all.push_back(mail->title_text());
        return all;
    }
    // Counts the unlocks, so that a test can show that every query which may lock the screen frees
    // it exactly once, failed ones included.
    void UnlockScreen() override { ++unlocks; }

    UserMailManager& mails = *UserMailManager::instance();
    int unlocks = 0;
};

TEST_F(Mailbox, ItIsAskedOnceAMinuteUnlessForcedAndAlwaysUnlocks) {
    failNext();
    EXPECT_FALSE(query());
    // The minute runs from the last answer that succeeded. The failure above doesn't start it, so
    // 0 seconds later the server is asked. After the forced query, 50 seconds are too few, but 50
    // + 11 = 61 are enough. A clock set back by an hour must also lead to a new request, or the
    // mail would stay old for that long.
    for (const auto& [seconds, force, asks] : {std::tuple{0, false, true},
                                               {30, false, false},
                                               {0, true, true},
                                               {50, false, false},
                                               {11, false, true},
                                               {-3600, false, true}}) {
        pass(seconds * Clock::second);
        EXPECT_TRUE(query(force));
        EXPECT_EQ(was_asked, asks) << seconds;
    }
    // The failed query and the six of the table, whether or not they went to the server.
    EXPECT_EQ(unlocks, 7);

    // Forced, so that a request really goes out within the minute. Its callback is never told, and
    // this must not keep queries from working after the next login.
    loseSessionIn([&] { mails.getMails(nullptr, false, true); });
    EXPECT_FALSE(query());
    loginAgain();
    EXPECT_TRUE(query());
}

TEST_F(Mailbox, AMailWithoutSlotIsAskedForOnceMore) {
    // Despite its name, createFail() with Result_OK gives an answer that counts as a success. Its
    // only mail has slot 0, which makes the manager ask again and get the real one.
    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("sync_data", treeOf("/user/mail", R"({"c":["slot_id","state"],"r":[[0,1]]})"));
    answerNext(answer);
    send({1, {}, "Late"});
    EXPECT_TRUE(query());
    EXPECT_EQ(titles().at(0), "Late");
    EXPECT_EQ(unlocks, 1);
}

TEST_F(Mailbox, ASeriesIsClaimedAsOneButForItsIcon) {
    using namespace GameConst::RewardType;
    query();
    // Empties the list after the first query, so that mails the player already had don't disturb
    // the titles below.
    mails.dic_mail.clear();
    send({2, {{gold, 0, 5}, {cash, 0, 5}, {honor_player_icon, 1, 1}}, "Series"});
    for (const int day : {5, 3}) {
        server::Mail mail{15, {}, "Day " + std::to_string(day)};
        mail.body.put("today_step", day);
        send(mail);
    }
    fetchNews();
    // The series shows as three mails, one for each reward.
    EXPECT_EQ(titles(), (std::vector<std::string>{"Day 5", "Day 3", "Series", "Series", "Series"}));

    const auto part = findRow(mails.dic_mail, [](const UserMail& mail) { return mail.batch_claimable(); });
    EXPECT_FALSE(outcome([&](auto done) { mails.deleteMail(part, done); }));  // no reward is thrown away
    EXPECT_TRUE(outcome<MsgPackMessage>([&](auto done) { mails.claimMail(part, done); }).succeeded());
    EXPECT_TRUE(outcome([&](auto done) { mails.deleteMail(mails.mail_list().at(0), done); }));
    // Claiming one part took gold and cash together, and "Day 5" was deleted. The icon stays
    // behind as a mail of its own, outside any group.
    EXPECT_EQ(titles(), (std::vector<std::string>{"Day 3", "Series"}));
    EXPECT_EQ(mails.mail_list().back()->group_id, 0);

    // Its slot gets a mail whose title doesn't unpack.
    sync("/user/mail", table({server::rowOf({{"slot_id", mails.mail_list().front()->slot_id},
                                             {"expired_time", server::Clock().now() + server::Clock::day},
                                             {"title", "wQ=="}})}));
    EXPECT_EQ(titles(), (std::vector<std::string>{"Series", ""}));
}

TEST_F(Mailbox, NoticesAreSortedDecodedAndCountedUntilRead) {
    const std::string payload =
        "\x81\xa2"
        "en\x81\xa5title\xa2Hi";
    const auto at = [](int hour) { return DateTime::of(2030, 1, 1, hour); };
    std::vector<Notice> sent;
    for (const auto& [type, hour] : {std::pair{1, 10}, {1, 12}, {3, 5}, {2, 11}, {3, 1}}) {
        Notice& notice = sent.emplace_back();
        notice.id = hour;
        notice.type = type;
        notice.start_time = notice.end_time = at(hour);
        notice.payload.data = hour == 12 ? payload : "\x81";
    }
    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("notices", Value::of(sent));
    // Clears waiting requests first, so that the prepared answer goes to getNotices().
    fetchNews();
    answerNext(answer);
    LocalPref::setDateTimePrivate(Const::PrefID_LastView_Notice, at(11));

    NoticeManager& notices = *NoticeManager::instance();
    for (const bool asks : {true, false}) {
        EXPECT_TRUE(outcome([&](auto done) { notices.getNotices(done); }));
        EXPECT_EQ(was_asked, asks);
    }
    // The two notices of type 3 go to the realtime list, earliest first. The other three are
    // sorted newest first: 12, 11, 10. With the last view at 11, only the one from 12 is unread,
    // as an equal time counts as read.
    ASSERT_EQ(notices.notice_list().size(), 3);
    EXPECT_EQ(notices.notice_list()[0]->payload_data()->current_content()->get("title"), "Hi");
    EXPECT_FALSE(notices.notice_list()[1]->payload_data());
    EXPECT_EQ(notices.realtime_notice_list.at(0)->id, 1);
    EXPECT_EQ(notices.unread_notice_count(), 1);
    notices.MarkAllRead();
    notices.CheckUnreadNoticeCount();
    EXPECT_EQ(notices.unread_notice_count(), 0);

    loseSessionIn([&] { notices.callRealTimeNotice(0, nullptr); });
    loginAgain();
    // A flag left up by the lost request could block later calls.
    EXPECT_FALSE(notices.call_refresh_realtime_notice);
    EXPECT_TRUE(outcome([&](auto done) { notices.callRealTimeNotice(0, done); }));
    EXPECT_TRUE(notices.realtime_notice_list.empty());
    EXPECT_EQ(notices.notice_list().size(), 3);

    handOver();
    EXPECT_TRUE(outcome([&](auto done) { notices.getNotices(done); }));
    EXPECT_EQ(notices.unread_notice_count(), 3);  // the next player has read none
}

TEST_F(Mailbox, NotificationsArePolledEveryFiveMinutesUnlessTheServerSaysOtherwise) {
    // Without an interval from the server the default of five minutes applies.
    hub.refresh_interval()->map_interval_sec.clear();
    int polls = 0;
    // Registering the same owner and number twice must not make the callback run twice.
    for (int twice = 0; twice < 2; ++twice) hub.addUserNotifyCallback({this, 0, [&] { ++polls; }});
    // The first poll comes by second 4. At 254 only 250 seconds have passed since then, at 314 it
    // is 310, so the second poll is due.
    for (const auto& [seconds, expected] : {std::pair{0, 0}, {4, 1}, {250, 1}, {60, 2}}) {
        world.run(seconds);
        for (int twice = 0; twice < 2; ++twice) hub.checkUserNotifyUpdate();
        for (int answers = 0; answers < 3; ++answers) fetchNews();
        EXPECT_EQ(polls, expected) << seconds;
    }
}

}  // namespace
}  // namespace tarnhold

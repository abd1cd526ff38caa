/*
 * Fetches the mailbox, orders it for display, and claims or deletes mails. getMails either answers
 * from the held rows or goes through query, which merges the answer and notes the time. Claiming
 * and deleting first ask the server and touch the held rows only when it agrees, for a whole
 * series at a time. The packed texts of a mail are unpacked on demand and cached in the row.
 */
#include "userdata/mail/UserMailManager.h"

#include "core/base/Log.h"
#include "core/base/StableSort.h"
#include "core/codec/MsgPackUtil.h"
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "net/api/HttpClient.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

constexpr TimeSpan mailbox_interval = TimeSpan::fromSeconds(60);
// The one kind of reward that is claimed by itself.
constexpr int claimed_alone = GameConst::RewardType::honor_player_icon;

// Tries the key with the language's postfix, then the plain one, then gives an empty text: for a
// postfix of "en" it is "text_en" before "text".
std::string textIn(const Shared<MsgPackMessage>& texts) {
    if (!texts) return {};
    const Value local = texts->get("text_" + std::string(StringManager::cur_language_postfix()));
    return (local ? local : texts->get("text")).get<std::string>("");
}

// The day of the attendance, and the step of its reward.
std::pair<std::int64_t, int> attendanceStepsOf(const UserMail& mail) {
    // A mail without a readable body counts as {0, 0}, which puts it behind those with steps, as
    // the larger pair comes first.
    const auto& body = mail.body_data();
    if (!body) return {};
    const auto reward = body->get("today_reward").record<RefAttendanceRewards>();
    return {body->getLong("today_step"), reward ? reward->step : 0};
}

void tell(const auto& callback, const auto& outcome) {
    if (callback) callback(outcome);
}

}  // namespace

const Shared<MsgPackMessage>& UserMail::unpacked(const BinaryData& bytes, Unpacked& cache) {
    if (cache) return *cache;
    // The optional tells whether unpacking was tried, the pointer in it whether it worked. Setting
    // it to null first means that bytes which fail are not tried again at each call.
    cache.emplace();
    MsgPackReader reader(bytes.data);
    if (!bytes.data.empty()) guarded("mail", [&] { cache = MsgPackUtil::UnpackObject<MsgPackMessage>(reader); });
    return *cache;
}

std::string UserMail::title_text() const {
    return textIn(title_data());
}

std::string UserMail::body_text() const {
    return textIn(body_data());
}

bool UserMail::batch_claimable() const {
    return reward_type != GameConst::RewardType::none && reward_type != claimed_alone;
}

UserMailManager::UserMailManager() {
    hold("/user/mail", dic_mail, &UserMail::dropUnpacked);
    keep("/user/mail/group/sequence", user_mail_group);
}

Ptr<UserMailManager> UserMailManager::instance() {
    return userData().keeper<UserMailManager>();
}

void UserMailManager::Reset() {
    SyncHandler::Reset();
    // The group row is read without a test for null elsewhere only if it is there at all times, so
    // a fresh one replaces what the base class has dropped.
    if (!user_mail_group) user_mail_group = makeShared<UserMailGroupSequence>();
    // With the default time the mails are no longer current, so the next getMails asks the server.
    // Were quering left true by a lost session, getMails would never ask again.
    last_query_time = {};
    quering = false;
}

void UserMailManager::getMails(Done callback, bool need_unlock, bool force) {
    const TimeSpan age = DateTime::utcNow() - last_query_time;  // below 0 once the clock was set back
    // At an age of 30 seconds the held mails are current, at 60 they are not. A negative age also
    // leads to a new query, or a clock set back would keep old mails for long.
    const bool is_current = !force && age >= TimeSpan() && age < mailbox_interval;
    if (!quering && !is_current) return query(true, need_unlock, std::move(callback));
    if (need_unlock) userDataHost().UnlockScreen();
    // Reached with current mails, or while another query runs; the latter gives false at once,
    // even when forced, and does not wait for that query's answer.
    tell(callback, !quering);
}

void UserMailManager::query(bool may_repeat, bool need_unlock, Done callback) {
    quering = true;
    HttpClient::Mail_Query([=, this](const MsgPackMessage& answer) {
        // Done before the answer is judged, so that the screen is freed after a failure too. The
        // repeated query gets false for need_unlock because the lock is already gone.
        if (need_unlock) userDataHost().UnlockScreen();
        quering = false;
        if (!userData().PostProcess(answer)) return tell(callback, false);
        // A mail that has no slot yet may have one in the next answer.
        if (may_repeat && dic_mail.contains(0)) return query(false, false, callback);
        // Set only after a success; a failed query leaves the old time, so the next call may ask
        // again without waiting.
        last_query_time = DateTime::utcNow();
        tell(callback, true);
    });
}

RowList<UserMail> UserMailManager::mail_list() const {
    auto mails = findRows(dic_mail, [](const UserMail& mail) {
        return mail.state == GameConst::MailState::Received && mail.expired_time > DateTime::utcNow();
    });
    // Not std::sort, which demands a strict weak order that compare_mail does not give.
    stableSort(mails, compare_mail);
    return mails;
}

bool UserMailManager::compare_mail(const Shared<UserMail>& a, const Shared<UserMail>& b) {
    // Steps count only between two attendance mails, which can form a circle: day 2 received at
    // 9:00 goes before day 1 of 11:00, that one before another mail of 10:00, and this one before
    // the first. Equal steps fall through to the time.
    if (a->type == Const::MailType_Attendance_For_PremiumnPass && b->type == a->type)
        if (const auto order = attendanceStepsOf(*a) <=> attendanceStepsOf(*b); order != 0) return order > 0;
    return a->received_time > b->received_time;
}

void UserMailManager::claimMail(const Shared<UserMail>& mail, Answered callback) {
    HttpClient::Mail_Claim(mail->slot_id, [this, slot_id = mail->slot_id, callback](const MsgPackMessage& answer) {
        // Of a series in slots 4, 5 and 6, where 6 holds the reward that is claimed alone,
        // claiming 4 removes 4 and 5 and leaves 6 with group 0. Claiming 6 afterwards finds no
        // series and removes it.
        if (answer.succeeded())
            for (const auto& part : seriesOf(slot_id)) {
                if (part->group_id > 0 && part->reward_type == claimed_alone)
                    part->group_id = 0;
                else
                    deleteMail_Container(part);
            }
        tell(callback, answer);
    });
}

void UserMailManager::claimAllMail(Answered callback) {
    HttpClient::Mail_Claim_All([this, callback](const MsgPackMessage& answer) {
        // Cleared before the callback, so that rows which the caller merges from the answer are
        // not wiped out.
        if (answer.succeeded()) dic_mail.clear();
        tell(callback, answer);
    });
}

void UserMailManager::deleteMail(const Shared<UserMail>& mail, Done callback) {
    HttpClient::Mail_Delete(mail->slot_id, [this, slot_id = mail->slot_id, callback](const MsgPackMessage& answer) {
        if (answer.succeeded())
            for (const auto& part : seriesOf(slot_id)) deleteMail_Container(part);
        tell(callback, answer.succeeded());
    });
}

void UserMailManager::requestHelp(int category, std::string message, Done callback) {
    HttpClient::Mail_HelpRequest(category, std::move(message),
                                 [callback](const MsgPackMessage& answer) { tell(callback, answer.succeeded()); });
}

// The mail itself when it is of no series; nothing when it is no longer held.
RowList<UserMail> UserMailManager::seriesOf(int slot_id) const {
    const auto mail = dic_mail.get(slot_id);
    if (!mail) return {};
    if (mail->group_id < 1) return {mail};
    // Takes every held part whatever its state or expiry, including those that mail_list leaves
    // out.
    return findRows(dic_mail, [&](const UserMail& other) { return other.group_id == mail->group_id; });
}

}  // namespace tarnhold

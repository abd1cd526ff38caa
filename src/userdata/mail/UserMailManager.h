#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "refdata/store/BinaryData.h"
#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserMail : SlotRow {
    int user_id = 0;
    int group_id = 0;  // above 0: one of a series, which is claimed and deleted as a whole
    int type = 0;      // Const::MailType_*
    int state = 0;     // GameConst::MailState
    std::int16_t idx_cur = 0;
    std::int16_t idx_total = 0;
    int reward_type = 0;
    int reward_id = 0;
    int reward_amount = 0;
    DateTime received_time;
    DateTime expired_time;
    BinaryData header, title, body;  // packed messages
    std::string sender;
    COLUMNS(UserMail, user_id, slot_id, group_id, type, state, idx_cur, idx_total, reward_type, reward_id,
            reward_amount, received_time, expired_time, header, title, body, sender)

    // Unpacked at the first use; none for bytes that don't.
    const Shared<MsgPackMessage>& header_data() const { return unpacked(header, _header_data); }
    const Shared<MsgPackMessage>& title_data() const { return unpacked(title, _title_data); }
    const Shared<MsgPackMessage>& body_data() const { return unpacked(body, _body_data); }
    // Its slot may hold another mail now.
    void dropUnpacked() { _header_data = _title_data = _body_data = std::nullopt; }
    // In the player's language, if the mail has it.
    std::string title_text() const;
    std::string body_text() const;

    TimeSpan received_time_seconds() const { return -timeUntil(received_time); }
    TimeSpan expired_time_seconds() const { return timeUntil(expired_time); }
    bool batch_claimable() const;

private:
    using Unpacked = std::optional<Shared<MsgPackMessage>>;
    static const Shared<MsgPackMessage>& unpacked(const BinaryData& bytes, Unpacked& cache);

    mutable Unpacked _header_data, _title_data, _body_data;
};

struct UserMailGroupSequence : UserDataBase {
    int user_id = 0;
    int group_id = 0;
    COLUMNS(UserMailGroupSequence, user_id, group_id)
};

// The mailbox.
class UserMailManager : public SyncHandler {
public:
    using Done = std::function<void(bool success)>;
    using Answered = std::function<void(const MsgPackMessage& answer)>;

    UserMailManager();
    static Ptr<UserMailManager> instance();
    void Reset() override;

    // Says whether the held mails are current. Unforced it asks the server at most once a minute.
    // need_unlock: the caller has locked the screen.
    void getMails(Done callback, bool need_unlock, bool force);
    // Those that the mailbox shows, in its order.
    RowList<UserMail> mail_list() const;
    // Attendance mails by their steps among themselves, else the later first. No strict order.
    static bool compare_mail(const Shared<UserMail>& a, const Shared<UserMail>& b);

    // The caller merges the answer and shows its rewards.
    void claimMail(const Shared<UserMail>& mail, Answered callback);
    void claimAllMail(Answered callback);
    void deleteMail(const Shared<UserMail>& mail, Done callback);
    // Only here.
    void deleteMail_Container(const Shared<UserMail>& mail) { dic_mail.remove(mail->slot_id); }
    void requestHelp(int category, std::string message, Done callback);

    RowMap<UserMail> dic_mail;
    Shared<UserMailGroupSequence> user_mail_group = makeShared<UserMailGroupSequence>();

private:
    void query(bool may_repeat, bool need_unlock, Done callback);
    RowList<UserMail> seriesOf(int slot_id) const;

    DateTime last_query_time;
    bool quering = false;
};

}  // namespace tarnhold

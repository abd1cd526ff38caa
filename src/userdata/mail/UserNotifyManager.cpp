/*
 * Polls the server for private notifications at an interval that depends on what the player is
 * waiting for, and turns the held guild rows into messages. The frame loop calls the check, which
 * sends a poll once its time has come; the answer is merged, the callbacks run, and only then is
 * the next poll timed. Building messages is a separate step that reads the rows in the user data,
 * not the answer.
 */
#include "userdata/mail/UserNotifyManager.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/codec/JsonRecord.h"
#include "core/constants/GameConst.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"

namespace tarnhold {
namespace {

namespace NotifyType = GameConst::UserNotifyType;
using GameConst::TimeBasedContentType::private_notify;

// A player who has just asked to join a guild waits for its answer as for the next line of a talk.
bool awaitsGuild() {
    // A request made 4 minutes ago still counts, one made 6 minutes ago does not.
    const DateTime lately = DateTime::utcNow() - TimeSpan::fromSeconds(300);
    return findRow(userData().guild_data_manager()->dic_user_guild_member_request, [&](const auto& request) {
               return request.guild_id != 0 && request.requested_time > lately;
           }) != nullptr;
}

int secondsBetweenPolls() {
    constexpr int unless_told = 300;
    const auto& intervals = userData().refresh_interval();
    // Without intervals the -1 leads to the 300 seconds below, and so does a negative interval. An
    // interval of 0 is kept and means a poll as soon as the last is answered.
    const int seconds = !intervals ? -1 : awaitsGuild() ? intervals->GuildChatActive() : intervals->UserNotify();
    return seconds >= 0 ? seconds : unless_told;
}

template <class Message>
Shared<Message> messageOf(const JsonObject& event, int type) {
    auto message = makeShared<Message>();
    readRecord(event, *message);
    // Set by hand because type is not among the FIELDS, and the event's own "type" is a text.
    message->type = type;
    return message;
}

// The new guild's past is no news, but all that is said from now on.
void beginChat(DateTime joined) {
    userData().setGuildMessageLoginState(true);
    // The mark never moves back: joining at 12:00 lifts a stored 10:00 to 12:00 but leaves 13:00
    // alone. So the same held row can be handled again without making read talk new.
    const DateTime last_look = LocalPref::getDateTimePrivate(Const::PrefID_GuildLastChatTime, joined);
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime, std::max(last_look, joined));
}

Shared<UserNotifyMessageJoin> answerToJoining(const JsonObject& event, DateTime time) {
    const JsonObject outcome = event.getJsonObject("data_lv2");
    // A missing data_lv2, or any type other than "accept", is taken as a refusal.
    const bool accepted = outcome && outcome.getString("type") == "accept";
    if (accepted) beginChat(time);
    return messageOf<UserNotifyMessageJoin>(
        event, accepted ? NotifyType::guild_join_ack_accept : NotifyType::guild_join_ack_deny);
}

void countDonation(RowList<UserNotifyMessageResponse>& donations, const JsonObject& event) {
    const auto donation = messageOf<UserNotifyMessageResponse>(event, NotifyType::guild_cardsupport_response);
    const auto same = std::ranges::find_if(donations, [&](const auto& other) {
        return other->response_user_id == donation->response_user_id && other->card_ref_id == donation->card_ref_id;
    });
    // Three events of one giver with the same card make one message: the first brings its count, 1
    // by default, and each later one adds 1, giving 3.
    if (same != donations.end())
        ++(*same)->response_count;
    else
        donations.push_back(donation);
}

}  // namespace

void UserNotifyManager::Init() {
    next_update_private_notify = engine::now() + next_update_start_delay;
}

void UserNotifyManager::AddCallBack(Handler<> callback) {
    if (!std::ranges::count(list_update_callback, callback)) list_update_callback.push_back(std::move(callback));
}

void UserNotifyManager::Check_N_Update_Private_Notify() {
    // The time moves on only when an answer comes, so this holds in each frame of a running poll;
    // the mask in CallPrivateNotify stops a second one.
    if (next_update_private_notify < engine::now()) CallPrivateNotify();
}

void UserNotifyManager::CallPrivateNotify() {
    if (timebase_send_mask & private_notify) return;
    timebase_send_mask |= private_notify;
    HttpClient::RefreshTimeBasedContent(private_notify, [this](const MsgPackMessage& answer) {
        // Runs over a copy, since a callback may call AddCallBack and so move the elements of the
        // list. An answer without sync_data runs none.
        if (answer.contains("sync_data") && userData().PostProcess(answer))
            for (const Handler<>& callback : std::vector(list_update_callback)) guarded("notifications", callback);
        // Cleared after the callbacks, so a CallPrivateNotify from within one of them sends
        // nothing.
        timebase_send_mask &= ~private_notify;
        // Counted from the answer and set after a failure too, so a failed poll also waits its
        // interval. It overrides a time that a callback has set through RefreshUpdateTime.
        next_update_private_notify = engine::now() + secondsBetweenPolls();
    });
}

// Though const, this has effects outside: an accepted request switches the guild chat's login
// state and stores the time of the last look. Each call builds new messages from the rows, so the
// same row yields its message again.
std::vector<Shared<UserNotifyMessage>> UserNotifyManager::CheckUserNotify() const {
    RowList<UserNotifyMessage> messages;
    RowList<UserNotifyMessageResponse> donations;
    for (const auto& [slot, row] : userData().notify_map()) {
        const JsonObject data(row->data);
        // Rows whose data is not readable JSON, or is not about a guild, are passed over.
        if (!data || data.getString("type") != "guild") continue;
        guarded("notification", [&] {
            const JsonObject event = data.getJsonObject("data_lv1");
            const std::string type = event.getString("type");
            if (type == "join_ack") messages.emplace_back(answerToJoining(event, row->event_time));
            if (type == "leave")
                messages.emplace_back(messageOf<UserNotifyMessageJoin>(event, NotifyType::guild_leave));
            if (type == "cardsupport_response") countDonation(donations, event);
        });
    }
    messages.insert(messages.end(), donations.begin(), donations.end());
    return messages;
}

}  // namespace tarnhold

// The JSON of chat and banner rows, as messages:
//
//   chat     {"type": "chat" | "notify", "data_lv1": {"type", "common_user_info", ..., "data_lv2": the notice}}
//   banner   {"data_lv1": {"common_user_info", "msg", "data_lv2": the fields of its kind}}
#include "core/codec/JsonRecord.h"
#include "core/constants/GameConst.h"
#include "core/text/Text.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {
namespace {

namespace ChatType = GameConst::Guild::ChatType;

// The readers throw on an object that is none, and on a member of the wrong kind.
Shared<GuildMessage> readOrUnreadable(const std::string& data, int protocol_date, auto read) {
    // The result is a message, nothing or a placeholder. A root that is no object gets the
    // placeholder at once; null from the reader means that the row shows nothing, and is passed on
    // as it is.
    const JsonObject root(data);
    Shared<GuildMessage> message;
    if (GuildMessageManager_Client::CheckErrorChat(root, protocol_date, message)) return message;
    try {
        return read(root, root.getJsonObject("data_lv1"));
    } catch (const Error&) {
        // The null node makes CheckErrorChat() fill in the placeholder, so a row that breaks
        // halfway ends like one whose root is no object. What the reader has already changed by
        // then stays changed.
        GuildMessageManager_Client::CheckErrorChat(nullptr, protocol_date, message);
        return message;
    }
}

GuildMessageUserInfo userOf(const JsonObject& node) {
    GuildMessageUserInfo user;
    readRecord(node.getJsonObject("common_user_info"), user);
    return user;
}

template <class Message>
Shared<Message> readSpoken(const JsonObject& content, int chat_type) {
    auto message = makeShared<Message>();
    readRecord(content, *message);
    // Set after the record is read, so that the caller's type stands whatever the content holds.
    message->chat_type = chat_type;
    return message;
}

Shared<UserMatchLog4> replayOf(const JsonObject& content) {
    auto log = GuildMessageManager_Client::ParseMatchLog(content.getJsonObject("data_lv2").getJsonObject("replay"));
    if (!log) throw FormatError("a banner without its match");
    return log;
}

}  // namespace

// ---- chat rows

Shared<GuildMessage> GuildMessageManager_Client::GetMessage(const GuildChat& chat) {
    // Tested before the reading, because a notice takes effect while it is read: a second reading
    // would refresh the guild's data again.
    if (_dic_guild_message.contains(chat.event_time.ticks)) return nullptr;
    return readOrUnreadable(chat.data, chat.protocol_date, [&](const JsonObject& root, const JsonObject& content) {
        // Read ahead of the type, so a row without its sender is unreadable whatever its type.
        const GuildMessageUserInfo user = userOf(content);
        if (!root.contains("type")) throw FormatError("a chat row without its type");
        const std::string type = root.getString("type");
        // An unknown type gives null and shows nothing, while a missing one has thrown above.
        const auto message = type == "chat" ? readTalk(content) : type == "notify" ? readNotice(content) : nullptr;
        if (message) message->ack_user = user;
        return message;
    });
}

Shared<GuildMessage> GuildMessageManager_Client::readTalk(const JsonObject& content) {
    const std::string kind = content.getString("type");
    if (kind == "normal") return readSpoken<GuildMessage>(content, ChatType::Message);
    if (kind == "emoticon") return readSpoken<GuildMessageEmoticon>(content, ChatType::Emoticon);
    return nullptr;
}

Shared<GuildMessage> GuildMessageManager_Client::readNotice(const JsonObject& content) {
    const auto notice = makeShared<GuildMessageBasicNotify>();
    // GetMessage() sets the same user later, but followNotice() needs the id before that.
    notice->ack_user = userOf(content);
    notice->chat_type = GetNotifyMsgType(content.getString("type"));
    // The outer type only tells whether this is a join. Otherwise the kind comes from the notice
    // inside: with "promote" in data_lv2 the message becomes ChatType::Promote, and a
    // common_user_info there becomes obj_user.
    if (notice->chat_type != ChatType::Join) {
        const JsonObject details = content.getJsonObject("data_lv2");
        notice->chat_type = GetNotifyMsgType(details.getString("type"));
        if (details.getJsonObject("common_user_info"))
            notice->obj_user = makeShared<GuildMessageUserInfo>(userOf(details));
    }
    followNotice(*notice);
    return notice;
}

void GuildMessageManager_Client::followNotice(const GuildMessageBasicNotify& notice) {
    namespace Index = GameConst::Guild::InfoBase::Index;
    // The member whom the notice is about: obj_user where there is one, else the sender.
    const int concerned = notice.obj_user ? notice.obj_user->user_id : notice.ack_user.user_id;
    // Done ahead of the test for old news, so a notice read at login discards the profile too.
    ProfileManager::instance()->DeleteProfile(concerned);
    // What is old is no news, except of somebody who has joined since the members were fetched.
    if (_login && (notice.chat_type != ChatType::Join || userData().guild_data_manager()->GetGuildMember(concerned)))
        return;
    // Quitting goes by the sender, a ban by the member concerned. If user 3 sends "ban_member"
    // with user 7 as obj_user, the requests of user 7 leave the board and those of user 3 stay.
    if (notice.chat_type == ChatType::Quit) RemoveUserMessage(notice.ack_user.user_id);
    if (notice.chat_type == ChatType::Leave_Guild) RemoveUserMessage(concerned);
    userData().guild_data_manager_client()->RefreshSelect_Update_GuildData(
        std::vector<int>{Index::Guild_Member, Index::Guild});
    _change_my_guild_info = true;
}

int GuildMessageManager_Client::GetNotifyMsgType(std::string_view type) {
    // Names must match exactly. Anything else gives the unreadable type, which isn't Join, so
    // readNotice() goes on to look in data_lv2.
    constexpr std::pair<std::string_view, int> kinds[] = {{"join_guild", ChatType::Join},
                                                          {"promote", ChatType::Promote},
                                                          {"quit_member", ChatType::Quit},
                                                          {"demote", ChatType::Demote},
                                                          {"ban_member", ChatType::Leave_Guild}};
    for (const auto& [name, chat_type] : kinds)
        if (name == type) return chat_type;
    return GuildMessage::unreadable;
}

// ---- banners

Shared<GuildMessage> GuildMessageManager_Client::GetMessage(const GuildBanner& banner) {
    namespace Type = GameConst::Guild::Banner::Type;
    const auto read = [&](const JsonObject&, const JsonObject& content) -> Shared<GuildMessage> {
        switch (banner.banner_type) {
            case Type::guild_join_request:
                return readJoinRequest(banner, content);
            case Type::guildship:
                return readGuildship(banner, content);
            case Type::replay_share:
                return readReplay(banner, content);
            case Type::waiting_room:
                return readWaitingRoom(banner, content);
            default:
                beginMessage<GuildMessage>(banner, content);  // it shows nothing, unless it is unreadable
                return nullptr;
        }
    };
    const auto message = readOrUnreadable(banner.data, banner.protocol_date, read);
    // A message that message_delete() rejects is dropped only now, after its reader has run; the
    // former message that it replaced is gone all the same.
    return message && !message->message_delete() ? message : nullptr;
}

template <class Message>
Shared<Message> GuildMessageManager_Client::beginMessage(const GuildBanner& banner, const JsonObject& content) const {
    auto message = makeShared<Message>();
    message->ack_user = userOf(content);
    message->chat_type = banner.banner_type;
    message->banner_id = banner.banner_id;
    message->protocol_date = banner.protocol_date;
    message->new_message = !_login;
    // True means that the player has seen it: the event is earlier than the last look at the chat.
    // An event at exactly that time still counts as unseen.
    message->show_message = wasSeen(banner.event_time);
    // Throws for a banner without data_lv2, which makes a banner of any type unreadable.
    readRecord(content.getJsonObject("data_lv2"), *message);
    return message;
}

// A player's second banner is the answer to the first.
Shared<GuildMessage> GuildMessageManager_Client::readJoinRequest(const GuildBanner& banner, const JsonObject& content) {
    const auto request = beginMessage<GuildMessageJoinRequest>(banner, content);
    const auto waiting = GetJoinRequestMessage(request->ack_user.user_id);
    // Only an answer read at login, to a request already in the store, leaves the flag as it was.
    if (!waiting || !_login) _update_message = true;
    if (!waiting) return request;
    // Both answers take the waiting request away. An accepted one leaves nothing in its place; a
    // refused one comes back as a message of the refusal type.
    RemoveMessage(waiting->event_time.ticks);
    if (request->accept) return nullptr;
    request->chat_type = ChatType::JoinRequest_Refuse;
    return request;
}

Shared<GuildMessage> GuildMessageManager_Client::readGuildship(const GuildBanner& banner, const JsonObject& content) {
    namespace Status = GameConst::Guild::GuildshipStatus;
    const auto match = beginMessage<GuildMessageGuildshipMatch>(banner, content);
    match->msg = content.getString("msg");
    // Comes before the removal below, since replayOf() throws without a readable match: the former
    // message then stays in the store.
    if (match->status == Status::close) match->user_match_log = replayOf(content);
    // The chat shows no others, so nobody could look at them.
    if (match->status != Status::create && match->status != Status::start) match->show_message = true;
    // A banner keeps its id while its status changes, so each new status takes the place of the
    // message before it.
    if (const auto former = GetGuildshipMessage(banner.banner_id)) RemoveMessage(former->event_time.ticks);
    _update_message = true;
    // A cancelled match has removed its former message and adds none.
    return match->status == Status::cancel ? nullptr : match;
}

Shared<GuildMessage> GuildMessageManager_Client::readReplay(const GuildBanner& banner, const JsonObject& content) {
    const auto replay = beginMessage<GuildMessageReplay>(banner, content);
    replay->msg = content.getString("msg");
    replay->user_match_log = replayOf(content);
    _update_message = true;
    return replay;
}

Shared<GuildMessage> GuildMessageManager_Client::readWaitingRoom(const GuildBanner& banner, const JsonObject& content) {
    const auto room = beginMessage<GuildMessageWaitingRoom>(banner, content);
    // Without the array the room has no members listed. A member that can't be read throws, and
    // the whole banner becomes unreadable before the former message is touched.
    if (const JsonArray members = content.getJsonObject("data_lv2").getJsonArray("members"))
        for (int at = 0; at < members.size(); ++at)
            readRecord(members.getJsonObject(at), room->list_match_member.emplace_back());
    // Banner, port, match and address must all agree for a message to count as the same room; a
    // room that differs in one of them is added beside it.
    if (const auto former = GetGuildWaitingRoomMessage(room->banner_id, room->server_port, room->id, room->server_addr))
        RemoveMessage(former->event_time.ticks);
    _update_message = true;
    return room;
}

// Its id is a text, since JSON's numbers can't hold it.
Shared<UserMatchLog4> GuildMessageManager_Client::ParseMatchLog(const JsonObject& node) {
    const auto match_id = node ? parseLong(node.getString("match_id")) : std::nullopt;
    if (!match_id) return nullptr;
    // A copy of the map, because the next line removes a key and the caller's node must keep it.
    const JsonObject columns(makeShared<JsonValue::Map>(*node.getMap()));
    // The text would be of the wrong kind for the number match_id and make readRecord() throw. The
    // parsed number is put in after the other columns.
    columns.getMap()->remove("match_id");
    auto log = makeShared<UserMatchLog4>();
    try {
        readRecord(columns, *log);
    } catch (const Error&) {
        // Callers get null both for a missing id and for bad columns; replayOf() turns that into a
        // throw.
        return nullptr;
    }
    log->match_id = *match_id;
    return log;
}

// ---- what can't be read

Shared<GuildMessage> GuildMessageManager_Client::MakeErroeMessage() {
    auto message = makeShared<GuildMessage>();
    message->chat_type = message->ack_user.user_id = GuildMessage::unreadable;
    return message;
}

bool GuildMessageManager_Client::CheckErrorChat(const JsonObject& node, int protocol_date,
                                                Shared<GuildMessage>& message) {
    // False leaves message untouched, so the caller goes on reading; true means that message now
    // holds the placeholder with the row's protocol date.
    if (node) return false;
    message = MakeErroeMessage();
    message->protocol_date = protocol_date;
    return true;
}

}  // namespace tarnhold

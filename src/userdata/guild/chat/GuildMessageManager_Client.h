#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "core/codec/JsonObject.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

class GuildDataManager;
struct GuildBanner;
struct GuildChat;

// Makes one store of messages of the guild's chat, banners, card requests and gifts, and counts those that the
// player hasn't seen. A message's key is the ticks of its time; the screens sort them.
class GuildMessageManager_Client : public UserDataKeeper {
public:
    using Messages = OrderedMap<std::int64_t, Shared<GuildMessage>>;

    // ---- the store

    // After every answer that may carry chat. Rows that are messages already are passed over.
    void SetGuildMessage();
    const Messages& dic_guild_message() const { return _dic_guild_message; }
    // Both are parts of the former.
    const Messages& dic_guild_message_support() const { return _dic_guild_message_support; }
    const Messages& dic_guild_gift() const { return _dic_guild_gift; }

    // What the next pass finds is old: the player has just logged in, or joined.
    void set_login(bool login) { _login = login; }
    // For the screens, which take them back: the store has changed; a notice has changed the list of members.
    bool update_message() const { return _update_message; }
    void set_update_message(bool changed) { _update_message = changed; }
    bool change_my_guild_info() const { return _change_my_guild_info; }
    void set_change_my_guild_info(bool changed) { _change_my_guild_info = changed; }

    // ---- badges

    void CheckNoti();
    int new_chat_count() const { return _new_chat_count; }  // a request for cards counts twice
    int new_support_count() const { return _new_support_count; }
    void ShowChat();
    void ShowChat_Support();

    // ---- the first that fits, or none

    Shared<GuildMessageSupprot> GetSupportMessage(int user_id) const;
    Shared<GuildMessageJoinRequest> GetJoinRequestMessage(int user_id) const;
    Shared<GuildMessageGuildshipMatch> GetGuildshipMessage(int banner_id) const;
    Shared<GuildMessageWaitingRoom> GetGuildWaitingRoomMessage(int banner_id, int server_port,
                                                               const std::string& match_id,
                                                               const std::string& server_addr) const;
    Shared<GuildMessageGift> GetGiftMessage(int user_id, int sequence) const;

    // ---- removing

    void RemoveMessage(std::int64_t tick);
    // These two take requests off the board; they stay in the chat.
    void RemoveSupportMessage(std::int64_t tick);
    void RemoveUserMessage(int user_id);
    // The user's messages of that type and requests for cards, up to that time.
    void CheckRemoveMessage(int user_id, int banner_type, std::int64_t ticks);
    // The oldest ones, when there are too many.
    void RemoveMessage();
    // The row of this time never becomes a message again.
    void SetSupprotExceptTick(std::int64_t tick) { _list_except_banner.insert(tick); }
    bool isExceptTickMessage(std::int64_t tick) const { return _list_except_banner.contains(tick); }
    // The player has left the guild.
    void ClearChat();
    void ForgetAccount() override;

    // ---- one row as a message (GuildMessageReading.cpp)

    // Returns none for a row that shows nothing. What the row tells takes effect: it removes the message that it
    // replaces, and has the members fetched anew when they have changed.
    Shared<GuildMessage> GetMessage(const GuildChat& chat);
    Shared<GuildMessage> GetMessage(const GuildBanner& banner);
    // Stands for a row that can't be read, so that it isn't read again. No screen draws it.
    static Shared<GuildMessage> MakeErroeMessage();
    static bool CheckErrorChat(const JsonObject& node, int protocol_date, Shared<GuildMessage>& message);
    static int GetNotifyMsgType(std::string_view type);
    static Shared<UserMatchLog4> ParseMatchLog(const JsonObject& node);

private:
    using Ticks = std::unordered_set<std::int64_t>;
    static constexpr std::size_t _message_max_count = 150, _support_message_max_count = 55;

    void dropMessages();
    void takeChat(GuildDataManager& data);
    void takeLeavers(GuildDataManager& data);
    std::vector<Shared<GuildBanner>> takeBanners(GuildDataManager& data);
    void takeSupportRequest(const GuildCardSupportRequest& request);
    void takeGift(const Shared<GuildPurchaseGift>& gift);

    Shared<GuildMessage> readTalk(const JsonObject& content);
    Shared<GuildMessage> readNotice(const JsonObject& content);
    void followNotice(const GuildMessageBasicNotify& notice);
    template <class Message>
    Shared<Message> beginMessage(const GuildBanner& banner, const JsonObject& content) const;
    Shared<GuildMessage> readJoinRequest(const GuildBanner& banner, const JsonObject& content);
    Shared<GuildMessage> readGuildship(const GuildBanner& banner, const JsonObject& content);
    Shared<GuildMessage> readReplay(const GuildBanner& banner, const JsonObject& content);
    Shared<GuildMessage> readWaitingRoom(const GuildBanner& banner, const JsonObject& content);
    bool wasSeen(DateTime event_time) const { return event_time < _last_chat_time; }

    Ticks _list_except_banner;
    Ticks _list_noti_tick, _list_noti_tick_support;  // counted as new
    OrderedMap<int, std::int64_t> _dic_quit_user;    // who has left in this pass, and when
    Messages _dic_guild_message, _dic_guild_message_support, _dic_guild_gift;
    DateTime _last_chat_time, _last_chat_time_support;  // when the player has looked last
    bool _login = true;
    bool _update_message = false;
    bool _change_my_guild_info = false;
    int _new_chat_count = 0;
    int _new_support_count = 0;
};

}  // namespace tarnhold

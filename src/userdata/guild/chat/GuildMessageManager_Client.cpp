/*
 * Turns the guild's rows into the messages that the chat shows, and counts the unseen ones for its
 * badges. SetGuildMessage() is one pass over the rows, and its first pass after a login differs
 * from later ones through _login. One map holds the whole chat; card requests and gifts also have
 * a map each that shares the same objects, and the ticks of the event time are the key throughout.
 * ShowChat() and ShowChat_Support() mark messages as seen, after which CheckNoti() counts the
 * badges anew.
 */
#include "userdata/guild/chat/GuildMessageManager_Client.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

namespace ChatType = GameConst::Guild::ChatType;
using Messages = GuildMessageManager_Client::Messages;

constexpr TimeSpan waiting_room_life = TimeSpan::fromSeconds(3600);

// Of two messages of one time the first stays.
void keep(Messages& messages, const Shared<GuildMessage>& message) {
    if (!messages.contains(message->event_time.ticks)) messages.add(message->event_time.ticks, message);
}

template <class Kind>
Shared<Kind> firstMessage(const Messages& messages, int chat_type, auto fits) {
    for (const auto& [tick, message] : messages)
        if (message->chat_type == chat_type)
            if (const auto of_kind = std::dynamic_pointer_cast<Kind>(message); of_kind && fits(*of_kind))
                return of_kind;
    return nullptr;
}

std::vector<std::int64_t> ticksWhere(const Messages& messages, auto fits) {
    std::vector<std::int64_t> ticks;
    for (const auto& [tick, message] : messages)
        if (fits(*message)) ticks.push_back(tick);
    return ticks;
}

std::vector<std::int64_t> ticksBeyondNewest(const Messages& messages, std::size_t kept) {
    auto ticks = ticksWhere(messages, [](const GuildMessage&) { return true; });
    std::ranges::sort(ticks);
    // The oldest come first after the sort, so cutting the tail spares the newest: of 5 ticks with
    // 3 kept, 2 remain for removal. min() stops the unsigned difference from wrapping when there
    // are fewer messages than may be kept.
    ticks.resize(ticks.size() - std::min(kept, ticks.size()));
    return ticks;
}

// A message that was unseen once counts until its screen is shown.
int countUnseen(const Messages& messages, auto& counted) {
    int count = 0;
    for (const auto& [tick, message] : messages) {
        // The tick set outlives the pass, so a message stays counted even if its show_message
        // turns true in between. Walking the messages and not the set leaves out ticks whose
        // message is gone.
        if (!message->show_message) counted.insert(tick);
        count += counted.contains(tick);
    }
    return count;
}

void markSeen(const Messages& messages, auto& counted) {
    for (const std::int64_t tick : counted)
        if (const auto message = messages.get(tick)) message->show_message = true;
    counted.clear();
}

}  // namespace

// ---- the pass

void GuildMessageManager_Client::SetGuildMessage() {
    GuildDataManager& data = *userData().guild_data_manager();
    // Returning here leaves _login as it is, so after a login the first pass that does find rows
    // still counts as the login pass.
    if (data.list_chat.empty() && data.list_banner.empty() && data.dic_cardsupport.empty() &&
        data.dic_guild_purchase_gift.empty())
        return;
    _last_chat_time = LocalPref::getDateTimePrivate(Const::PrefID_GuildLastChatTime, DateTime::utcNow());
    _last_chat_time_support = LocalPref::getDateTimePrivate(Const::PrefID_GuildLastChatTime_Support, _last_chat_time);
    const auto isWanted = [&](int user_id, DateTime time) {
        return user_id != 0 && data.GetGuildMember(user_id) && !isExceptTickMessage(time.ticks);
    };

    // The order matters: chat lines fill _dic_quit_user for takeLeavers(), which drops the
    // requests of leavers before the loop below reads them. Deletions come after the requests, so
    // that they also reach those added in this pass.
    takeChat(data);
    takeLeavers(data);
    const auto deleted_banners = takeBanners(data);
    for (const auto& [slot, request] : data.dic_cardsupport)
        if (isWanted(request->user_id, request->event_time)) takeSupportRequest(*request);
    for (const auto& banner : deleted_banners)
        CheckRemoveMessage(banner->owner_user_id, banner->banner_type, banner->event_time.ticks);
    // A gift already shown is kept up to date even when its buyer has left the guild since.
    for (const auto& [slot, gift] : data.dic_guild_purchase_gift)
        if (isWanted(gift->user_id, gift->purchase_time) || GetGiftMessage(gift->user_id, gift->sequence))
            takeGift(gift);
    CheckNoti();
    _login = false;
}

void GuildMessageManager_Client::takeChat(GuildDataManager& data) {
    _dic_quit_user.clear();
    // By index: a notice sends a request, whose answer may bring more rows.
    for (std::size_t at = 0; at < data.list_chat.size(); ++at) {
        // A copy of the pointer, which keeps the row alive if the list grows or is emptied
        // meanwhile.
        const Shared<GuildChat> row = data.list_chat[at];
        const auto message = GetMessage(*row);
        if (!message) continue;
        message->Update(row->protocol_date, row->event_time, row->slot_id);
        message->new_message = !_login;
        keep(_dic_guild_message, message);
        _update_message = true;

        const int type = message->chat_type, user_id = message->ack_user.user_id;
        const std::int64_t tick = row->event_time.ticks;
        if (type == ChatType::Message || type == ChatType::Emoticon) message->show_message = wasSeen(row->event_time);
        if (type == ChatType::Quit) _dic_quit_user.set(user_id, std::max(_dic_quit_user.get(user_id), tick));
        // A later return cancels the departure: after a quit at 100, a join at 150 removes the
        // entry and a join at 80 leaves it. With no entry the default equals tick, and nothing
        // happens.
        if (type == ChatType::Join && _dic_quit_user.get(user_id, tick) < tick) _dic_quit_user.remove(user_id);
    }
}

// A player who has come back since, and asks again, keeps that request: older lines may be read after newer ones.
void GuildMessageManager_Client::takeLeavers(GuildDataManager& data) {
    for (const auto& [user_id, tick] : _dic_quit_user) {
        const auto request = findRow(data.dic_cardsupport, [&](const auto& row) { return row.user_id == user_id; });
        if (request && request->event_time.ticks > tick) continue;
        RemoveUserMessage(user_id);
        if (request) data.dic_cardsupport.remove(request->slot_id);
    }
}

// Answers those that tell of a deletion, which wait for the requests.
std::vector<Shared<GuildBanner>> GuildMessageManager_Client::takeBanners(GuildDataManager& data) {
    namespace Banner = GameConst::Guild::Banner;
    std::ranges::stable_sort(data.list_banner, {}, &GuildBanner::event_time);
    std::vector<Shared<GuildBanner>> deleted;
    for (const auto& banner : data.list_banner) {
        if (banner->banner_type == Banner::Type::cardsupport) continue;
        const std::int64_t tick = banner->event_time.ticks;
        // insert() reports whether the tick is new, so other banners are handled once and don't
        // return after their message is removed. A shared replay is judged by the chat itself, and
        // can therefore come back once its message is gone.
        const bool is_known = banner->banner_type == Banner::Type::replay_share
                                  ? _dic_guild_message.contains(tick)
                                  : !_list_except_banner.insert(tick).second;
        if (is_known) continue;
        if (banner->banner_status == Banner::Status::deleted) {
            deleted.push_back(banner);
        } else if (const auto message = GetMessage(*banner)) {
            message->Update(banner->protocol_date, banner->event_time, banner->slot_id);
            if (message->chat_type != ChatType::Waiting_room || message->make_time() <= waiting_room_life)
                keep(_dic_guild_message, message);
        }
    }
    return deleted;
}

// Each member has one message, that of their latest request.
void GuildMessageManager_Client::takeSupportRequest(const GuildCardSupportRequest& request) {
    // At login a filled request is no news. Its tick is excepted instead of becoming a message.
    if (_login && request.request_card_amount == request.response_card_amount)
        return SetSupprotExceptTick(request.event_time.ticks);

    auto message = GetSupportMessage(request.user_id);
    // Rows can repeat or lag: with sequence 5 shown, a row of 4 is ignored and one of 6 replaces
    // the message.
    if (message && message->request_sequence > request.request_sequence) return;
    if (message && message->request_sequence < request.request_sequence) {
        const std::int64_t former = std::exchange(message, nullptr)->event_time.ticks;
        SetSupprotExceptTick(former);
        RemoveMessage(former);
        RemoveSupportMessage(former);
    }
    if (!message) {
        message = makeShared<GuildMessageSupprot>();
        // Setup() must precede keep(), which takes the key from event_time. Both maps get the same
        // object.
        message->Setup(request);
        keep(_dic_guild_message_support, message);
        keep(_dic_guild_message, message);
        _update_message = true;
    } else if (message->response_card_amount != request.response_card_amount) {
        // Reached only for a changed amount, because UpdateValue() marks the message unseen and
        // moves the start of its gauge.
        message->UpdateValue(request);
        _update_message = true;
    }
    const bool is_own = request.user_id == userData().game_data()->user_id;
    if (is_own || message->event_time < _last_chat_time_support) message->show_message = true;
}

void GuildMessageManager_Client::takeGift(const Shared<GuildPurchaseGift>& gift) {
    auto message = GetGiftMessage(gift->user_id, gift->sequence);
    if (message) {
        message->UpdateValue(gift);
    } else {
        message = makeShared<GuildMessageGift>();
        message->Setup(gift);
        keep(_dic_guild_gift, message);
        keep(_dic_guild_message, message);
        _update_message = true;
    }
    // Each pass calls it unseen again, and it is the chat that shows it.
    if (wasSeen(message->event_time) || message->event_time < _last_chat_time_support) message->show_message = true;
}

// ---- badges

void GuildMessageManager_Client::CheckNoti() {
    _new_support_count = countUnseen(_dic_guild_message_support, _list_noti_tick_support);
    _new_chat_count = countUnseen(_dic_guild_message, _list_noti_tick) + _new_support_count;
}

// Requests share their objects with the chat map, but each badge has its own tick set, so showing
// the chat leaves the request badge up until ShowChat_Support() is called.
void GuildMessageManager_Client::ShowChat() {
    markSeen(_dic_guild_message, _list_noti_tick);
    CheckNoti();
}

void GuildMessageManager_Client::ShowChat_Support() {
    markSeen(_dic_guild_message_support, _list_noti_tick_support);
    CheckNoti();
}

// ---- look-ups

Shared<GuildMessageSupprot> GuildMessageManager_Client::GetSupportMessage(int user_id) const {
    return firstMessage<GuildMessageSupprot>(_dic_guild_message_support, ChatType::Support,
                                             [&](const auto& request) { return request.ack_user.user_id == user_id; });
}

Shared<GuildMessageJoinRequest> GuildMessageManager_Client::GetJoinRequestMessage(int user_id) const {
    return firstMessage<GuildMessageJoinRequest>(_dic_guild_message, ChatType::JoinRequest, [&](const auto& request) {
        return request.ack_user.user_id == user_id;
    });
}

Shared<GuildMessageGuildshipMatch> GuildMessageManager_Client::GetGuildshipMessage(int banner_id) const {
    return firstMessage<GuildMessageGuildshipMatch>(_dic_guild_message, ChatType::GuildShipMatch,
                                                    [&](const auto& match) { return match.banner_id == banner_id; });
}

Shared<GuildMessageWaitingRoom> GuildMessageManager_Client::GetGuildWaitingRoomMessage(
    int banner_id, int server_port, const std::string& match_id, const std::string& server_addr) const {
    return firstMessage<GuildMessageWaitingRoom>(_dic_guild_message, ChatType::Waiting_room, [&](const auto& room) {
        return room.id == match_id && room.server_addr == server_addr && room.server_port == server_port &&
               room.banner_id == banner_id;
    });
}

Shared<GuildMessageGift> GuildMessageManager_Client::GetGiftMessage(int user_id, int sequence) const {
    return firstMessage<GuildMessageGift>(_dic_guild_gift, ChatType::GuildGift, [&](const auto& gift) {
        return gift.ack_user.user_id == user_id && gift.gift_sequence == sequence;
    });
}

// ---- removing

void GuildMessageManager_Client::RemoveMessage(std::int64_t tick) {
    _dic_guild_message.remove(tick);
    // A tick left in the set would be counted again if a message with the same key were added
    // later.
    _list_noti_tick.erase(tick);
}

void GuildMessageManager_Client::RemoveSupportMessage(std::int64_t tick) {
    _dic_guild_message_support.remove(tick);
    _list_noti_tick_support.erase(tick);
}

// Takes away the player's card requests only; their texts stay in the chat. Each turn removes the
// message it has found, so the loop ends, and the pointer keeps that message alive while its ticks
// are read.
void GuildMessageManager_Client::RemoveUserMessage(int user_id) {
    while (const auto request = GetSupportMessage(user_id)) {
        RemoveMessage(request->event_time.ticks);
        RemoveSupportMessage(request->event_time.ticks);
    }
}

// With ticks at 200, messages of 150 and 200 go and one of 250 stays, as it came after the
// deletion.
void GuildMessageManager_Client::CheckRemoveMessage(int user_id, int banner_type, std::int64_t ticks) {
    const auto isHis = [&](const GuildMessage& message) {
        return message.ack_user.user_id == user_id && message.event_time.ticks <= ticks;
    };
    const auto isHisBanner = [&](const GuildMessage& message) {
        return isHis(message) && message.chat_type == banner_type;
    };
    // Both lists are complete before the first removal, so no map changes while it is walked. A
    // request sits in two maps under one tick, hence the removal from both.
    for (const auto& gone :
         {ticksWhere(_dic_guild_message, isHisBanner), ticksWhere(_dic_guild_message_support, isHis)})
        for (const std::int64_t tick : gone) {
            RemoveMessage(tick);
            RemoveSupportMessage(tick);
            _update_message = true;
        }
}

void GuildMessageManager_Client::RemoveMessage() {
    if (_new_chat_count < 1) return;
    for (const std::int64_t tick : ticksBeyondNewest(_dic_guild_message, _message_max_count)) RemoveMessage(tick);
    for (const std::int64_t tick : ticksBeyondNewest(_dic_guild_message_support, _support_message_max_count))
        RemoveSupportMessage(tick);
}

// The stored times go back to the default DateTime, yet _login is left as it is, so this alone
// doesn't make the next pass a login.
void GuildMessageManager_Client::ClearChat() {
    dropMessages();
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime, DateTime());
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime_Support, DateTime());
}

// Makes the next pass a login again, and leaves the stored times alone.
void GuildMessageManager_Client::ForgetAccount() {
    dropMessages();
    _login = true;
    _update_message = _change_my_guild_info = false;
}

void GuildMessageManager_Client::dropMessages() {
    for (Messages* messages : {&_dic_guild_message, &_dic_guild_message_support, &_dic_guild_gift}) messages->clear();
    // With _list_except_banner emptied, a later pass can take the same banners again.
    for (Ticks* ticks : {&_list_except_banner, &_list_noti_tick, &_list_noti_tick_support}) ticks->clear();
    _dic_quit_user.clear();
    CheckNoti();  // no pass follows without a guild, and its badge would stay
}

}  // namespace tarnhold

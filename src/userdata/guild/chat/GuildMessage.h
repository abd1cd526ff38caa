#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/base/Fields.h"
#include "userdata/history/UserMatchLog4.h"

// What the guild's chat shows. FIELDS names what is read from the JSON of chat and banner rows.

namespace tarnhold {

struct GuildCardSupportRequest;
struct GuildMember;
struct GuildPurchaseGift;
struct RefGuildPurchaseGift;

struct GuildMessageUserInfo {
    int user_id = 0;
    int user_name_font = 0;
    std::string user_name;
    int user_icon = 0;
    int user_grade = 0;
    int user_league = 1;
    int user_cp = 0;
    FIELDS(GuildMessageUserInfo, user_id, user_name_font, user_name, user_icon, user_grade, user_league, user_cp)

    GuildMessageUserInfo() = default;
    explicit GuildMessageUserInfo(const GuildMember& member);
};

// A member's text, and the base of all other kinds.
struct GuildMessage {
    static constexpr int unreadable = -1;  // as chat type, and as the id of its user

    GuildMessageUserInfo ack_user;  // who has written or caused it
    std::string msg;
    FIELDS(GuildMessage, ack_user, msg)

    int chat_type = 0;  // GameConst::Guild::ChatType
    int banner_id = 0;
    DateTime event_time;  // its ticks are the message's key
    int ori_slot_id = 0;  // of the row that it was made of
    int protocol_date = 0;
    bool new_message = false;  // came after the login
    bool show_message = true;  // the player has seen it

    virtual ~GuildMessage() = default;
    // This client can't do anything with it.
    virtual bool message_delete() const { return false; }
    virtual void Update(int row_protocol_date, DateTime row_event_time, int slot_id);
    TimeSpan make_time() const { return DateTime::utcNow() - event_time; }  // its age
};

struct GuildMessageEmoticon : GuildMessage {
    int emoticon_id = 0;
    FIELDS_OF(GuildMessageEmoticon, GuildMessage, emoticon_id)
};

// A member has come, gone, or changed grade.
struct GuildMessageBasicNotify : GuildMessage {
    Shared<GuildMessageUserInfo> obj_user;  // the member it is about; none: ack_user
    FIELDS_OF(GuildMessageBasicNotify, GuildMessage, obj_user)
};

struct GuildMessageNotify : GuildMessage {};

// A member asks for cards.
struct GuildMessageSupprot : GuildMessage {
    int request_sequence = 0;
    int request_card_ref_id = 0;
    int request_card_amount = 0;
    int response_card_amount = 0;
    FIELDS_OF(GuildMessageSupprot, GuildMessage, request_sequence, request_card_ref_id, request_card_amount,
              response_card_amount)

    // From where its gauges move.
    int prev_response_card_amount = 0;
    int prev_my_response_card_amount = 0;

    void Setup(const GuildCardSupportRequest& request);
    void UpdateValue(const GuildCardSupportRequest& request);
};

struct GuildMessageJoinRequest : GuildMessage {
    int slot_id = 0;
    int request_type = 0;
    bool accept = true;
    std::string ack_user_name;  // who has answered it
    FIELDS_OF(GuildMessageJoinRequest, GuildMessage, slot_id, request_type, accept, ack_user_name)
};

// A friendly match among members, from its invitation to its result.
struct GuildMessageGuildshipMatch : GuildMessage {
    int user_hero = 0;
    int user_hero_edge = 0;
    int user_hero_skin = 0;
    int status = 0;  // GameConst::Guild::GuildshipStatus
    int match_type = 0;
    int map_id = 0;
    std::string join_user_name;
    int join_user_icon = -1;
    int join_user_hero = -1;
    int join_user_hero_skin = -1;
    Shared<UserMatchLog4> user_match_log;  // once it is over
    FIELDS_OF(GuildMessageGuildshipMatch, GuildMessage, user_hero, user_hero_edge, user_hero_skin, status, match_type,
              map_id, join_user_name, join_user_icon, join_user_hero, join_user_hero_skin, user_match_log)

    bool message_delete() const override;
};

struct GuildMessageReplay : GuildMessage {
    Shared<UserMatchLog4> user_match_log;
    int cp = 0;
    int ranking = 0;
    FIELDS_OF(GuildMessageReplay, GuildMessage, user_match_log, cp, ranking)

    bool message_delete() const override;
};

struct GuildMessage_WaitingRoomMemberInfo {
    int id = 0;  // 0: a free place
    int slot_id = 0;
    std::string name;
    int grade = 0;
    int role = 0;
    int hero_ref_id = 0;
    int hero_edge_id = 0;
    int hero_skin_id = 0;
    int player_icon_ref_id = 0;
    FIELDS(GuildMessage_WaitingRoomMemberInfo, id, slot_id, name, grade, role, hero_ref_id, hero_edge_id, hero_skin_id,
           player_icon_ref_id)
};

// Where a team of three gathers.
struct GuildMessageWaitingRoom : GuildMessage {
    std::string id;
    int match_type = 0;
    std::string server_addr;
    int server_port = 0;
    int client_code_version = 0;
    int refdata_revision = 0;
    int status = 0;  // 0: closed
    std::vector<GuildMessage_WaitingRoomMemberInfo> list_match_member;
    FIELDS_OF(GuildMessageWaitingRoom, GuildMessage, id, match_type, server_addr, server_port, client_code_version,
              refdata_revision, status, list_match_member)

    bool message_delete() const override;
    std::int64_t match_id() const;  // -1 when its id is no number
    bool is_full_room() const;
};

// What a member's purchase has brought everybody.
struct GuildMessageGift : GuildMessage {
    std::string purchase_key;
    int gift_sequence = 0;
    DateTime expire_time;

    void Setup(const Shared<GuildPurchaseGift>& gift);
    void UpdateValue(const Shared<GuildPurchaseGift>& gift);

    bool is_expired() const { return _expired; }
    bool is_get_gift() const { return _get_gift; }
    const Row<RefGuildPurchaseGift>& ref_purchase_gift() const { return _ref_purchase_gift; }

private:
    void checkTakenOrExpired();

    bool _expired = false;
    bool _get_gift = false;
    Row<RefGuildPurchaseGift> _ref_purchase_gift;
};

}  // namespace tarnhold

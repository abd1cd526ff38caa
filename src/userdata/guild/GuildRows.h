/*
 * Holds the guild's tables, and the player's share in them, as plain structs whose COLUMNS lists
 * name the members that are columns. Those built on SlotRow take their slot_id from it, while
 * GuildStatistics builds its key out of two columns. Members outside a list are derived: some rows
 * carry a countdown that their update method has to turn into a deadline before a remaining time
 * can be asked for. The chat makes its messages from the request, chat, banner and gift rows,
 * keyed by their event or purchase time.
 */
#pragma once

#include <cstdint>
#include <string>

#include "core/util/Util.h"
#include "refdata/lobby/RefGuild.h"
#include "userdata/sync/SlotRow.h"

// The rows of a guild, and of the player's part in it. Kinds and states are those of GameConst::Guild.

namespace tarnhold {

// ---- below "/guild"

struct Guild : UserDataBase {
    int guild_id = 0;
    int level = 0;
    int name_font = 0;
    std::string name;
    int point = 0;
    int icon = 0;  // the two parts of its emblem
    int background = 0;
    int member_cur_count = 0;
    int member_max_count = 0;
    COLUMNS(Guild, guild_id, level, name_font, name, point, icon, background, member_cur_count, member_max_count)

    int icon_key() const { return RefGuildImage::GetKey_Guild_Symbol(icon); }
    // The symbol and the back have separate key functions, so one number in icon and in background
    // need not stand for the same image.
    int back_key() const { return RefGuildImage::GetKey_Guild_Back(background); }
};

struct GuildDesc : UserDataBase {
    std::string cc, tag, slogan, description;
    COLUMNS(GuildDesc, cc, tag, slogan, description)
};

struct GuildSetting : UserDataBase {
    int recruitment_type = 0;
    int join_min_cp = 0;
    DateTime next_cc_change_time;
    COLUMNS(GuildSetting, recruitment_type, join_min_cp, next_cc_change_time)

    TimeSpan next_cc_change_remain_time() const { return timeUntil(next_cc_change_time); }
};

struct GuildBlacklist : SlotRow {
    int user_id = 0;
    int type = 0;
    DateTime registered_time;
    int duration_sec = 0;
    COLUMNS(GuildBlacklist, slot_id, user_id, type, registered_time, duration_sec)
};

struct GuildMember : SlotRow {
    int user_id = 0;  // 0: the slot of one who has left
    std::uint8_t name_font = 0;
    int name_tag = 0;
    std::string name;
    int player_icon = 0;
    int grade = 0;
    int league_ref_id = 0;
    int point = 0;
    std::string firebase_token;
    COLUMNS(GuildMember, slot_id, user_id, name_font, name_tag, name, player_icon, grade, league_ref_id, point,
            firebase_token)
};

struct GuildMemberRequest : SlotRow {
    int user_id = 0;
    DateTime requested_time;
    COLUMNS(GuildMemberRequest, slot_id, user_id, requested_time)
};

struct GuildMemberInvite : SlotRow {
    int user_id = 0;
    DateTime requested_time;
    COLUMNS(GuildMemberInvite, slot_id, user_id, requested_time)
};

struct GuildMemberStatistics : SlotRow {
    int user_id = 0;
    int cardsupport_point = 0;
    int cardsupport_point_acc = 0;
    COLUMNS(GuildMemberStatistics, slot_id, user_id, cardsupport_point, cardsupport_point_acc)
};

// There is no slot_id column here, so the key comes from type and view_sequence together, and the
// rows of one type differ by their sequence.
struct GuildStatistics : MultiRowDataBase {
    int statistics_type = 0;
    int statistics_point = 0;
    int statistics_point_acc = 0;
    int view_sequence = 0;  // 1: the running period
    COLUMNS(GuildStatistics, statistics_type, statistics_point, statistics_point_acc, view_sequence)

    static int makeKey(int type, int sequence) { return static_cast<int>(type * 1000LL + sequence); }
    // Type 3 with sequence 1 gives 3001. Sequences must stay within 0 to 999, as type 3 with
    // sequence 1000 would give 4000, the key of type 4 with sequence 0. The product is formed in
    // 64 bits, but the key must still fit an int, which ends the range of types at about 2.1
    // million.
    int GetSlotId() const override { return makeKey(statistics_type, view_sequence); }
};

struct GuildCardSupportRequest : SlotRow {
    int user_id = 0;
    DateTime event_time;
    int request_sequence = 0;  // rises with each of the player's requests
    int request_card_ref_id = 0;
    int request_card_amount = 0;
    // Once it equals request_card_amount the request is filled, and the first chat pass after a
    // login makes no message of it.
    int response_card_amount = 0;
    int banner_id = 0;
    COLUMNS(GuildCardSupportRequest, slot_id, user_id, event_time, request_sequence, request_card_ref_id,
            request_card_amount, response_card_amount, banner_id)
};

struct GuildChat : SlotRow {
    DateTime event_time;
    int protocol_date = 0;  // of the writer's client
    std::string data;       // JSON
    COLUMNS(GuildChat, slot_id, event_time, protocol_date, data)
};

// A message that later rows change or delete.
struct GuildBanner : SlotRow {
    DateTime event_time;
    std::int64_t event_tick = 0;
    int protocol_date = 0;
    int banner_id = 0;
    // Compared with a message's chat_type when a deletion is carried out, so both must use the
    // same number for the same kind.
    int banner_type = 0;
    std::uint8_t banner_status = 0;
    // A deletion takes away this player's messages of the banner's type up to event_time, not a
    // single message by its banner_id.
    int owner_user_id = 0;
    std::string data;  // JSON
    COLUMNS(GuildBanner, slot_id, event_time, event_tick, protocol_date, banner_id, banner_type, banner_status,
            owner_user_id, data)
};

struct GuildMatchRaid : UserDataBase {
    int sequence = 0;
    int sequence_max = 0;
    int status = 0;
    int league_point = 0;  // gathered toward its opening
    DateTime begin_time;
    COLUMNS(GuildMatchRaid, sequence, sequence_max, status, league_point, begin_time)
};

struct GuildMatchRaidSlot : SlotRow {
    int raid_slot_id = 0;
    int raid_point = 0;
    int boss_id = 0;
    COLUMNS(GuildMatchRaidSlot, slot_id, raid_slot_id, raid_point, boss_id)
};

// What one member has done on one slot in one sequence.
struct GuildMatchRaidSlotMember : SlotRow {
    // isEmpty() goes by this column alone, so a row with 0 here counts as empty whatever the
    // others hold.
    int user_id = 0;
    int sequence = 0;
    int raid_slot_id = 0;
    int raid_point = 0;
    int raid_status = 0;
    int raid_reward = 0;
    COLUMNS(GuildMatchRaidSlotMember, slot_id, user_id, sequence, raid_slot_id, raid_point, raid_status, raid_reward)

    bool isEmpty() const { return user_id == 0; }
};

struct GuildPurchaseGift : SlotRow {
    // 0 marks an empty row. Together with user_id it finds the gift's message again, and
    // UserGuildPurchaseGift::guild_sequence refers to it.
    int sequence = 0;
    int user_id = 0;  // the buyer
    DateTime purchase_time;
    std::string purchase_key;
    int gift_id = 0;
    COLUMNS(GuildPurchaseGift, slot_id, sequence, user_id, purchase_time, purchase_key, gift_id)

    bool isEmpty() const { return sequence == 0; }
};

struct GuildSupportPack : UserDataBase {
    int match_count = 0;
    int match_count_goal = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    float reward_bonus_ratio = 0;
    COLUMNS(GuildSupportPack, match_count, match_count_goal, reward_type, reward_ref_id, reward_amount,
            reward_bonus_ratio)
};

// ---- below "/user/guild"

struct UserGuild : UserDataBase {
    int guild_id = 0;
    DateTime last_check_time;
    std::string checked_name;
    int join_count = 0;
    COLUMNS(UserGuild, guild_id, last_check_time, checked_name, join_count)

    bool IsGuildMember() const { return guild_id > 0; }
    // Clears the id alone, which is enough for IsGuildMember(); last_check_time, checked_name and
    // join_count stay.
    void UnregisterGuild() { guild_id = 0; }
};

struct UserGuildCardSupport : UserDataBase {
    int request_card_ref_id = 0;
    int request_card_amount = 0;
    int response_card_amount = 0;
    int response_card_limit_ref_id = 0;  // RefGuildCardSupportLeague
    // Both ticks are spans counted from now, not points in time. UpdateRemainTime() fixes them as
    // deadlines, so it belongs right after new values come in: a later call with the same ticks
    // would push the deadlines back by the time gone by.
    std::int64_t next_request_tick = 0;
    std::int64_t next_reset_tick = 0;
    COLUMNS(UserGuildCardSupport, request_card_ref_id, request_card_amount, response_card_amount,
            response_card_limit_ref_id, next_request_tick, next_reset_tick)

    void UpdateRemainTime() {
        _daily_reset_time = Util::FutureFromNow(next_reset_tick);
        _request_time = Util::FutureFromNow(next_request_tick);
    }
    TimeSpan daily_reset_remain_time() const { return timeUntil(_daily_reset_time); }
    TimeSpan request_remain_time() const { return timeUntil(_request_time); }

private:
    DateTime _daily_reset_time, _request_time;
};

// What the player has given to one request.
struct UserGuildCardSupportResponse : SlotRow {
    // Sequences count per player, so a request is named only by this id and request_sequence
    // together.
    int request_user_id = 0;
    int request_sequence = 0;
    int response_card_amount = 0;
    COLUMNS(UserGuildCardSupportResponse, slot_id, request_user_id, request_sequence, response_card_amount)
};

struct UserGuildMemberRequest : SlotRow {
    int guild_id = 0;  // 0: answered or withdrawn
    int join_status = 0;
    DateTime requested_time;
    COLUMNS(UserGuildMemberRequest, slot_id, guild_id, join_status, requested_time)
};

struct UserGuildMatchRaid : UserDataBase {
    int sequence = 0;
    int sequence_max = 0;
    int daily_play_count = 0;
    int daily_play_reset_count = 0;                      // sets of tickets bought today
    std::int64_t daily_play_reset_time_remain_tick = 0;  // seconds, unlike the other ticks
    int highest_delta_point = 0;
    COLUMNS(UserGuildMatchRaid, sequence, sequence_max, daily_play_count, daily_play_reset_count,
            daily_play_reset_time_remain_tick, highest_delta_point)

    DateTime playable_reset_datetime;

    // The column is in seconds, and the factor brings it to the unit of the other ticks: 90
    // becomes 90000. The deadline is measured from the moment of the call, so the conversion has
    // to happen when the value arrives.
    void UpdateResetTime() {
        playable_reset_datetime = Util::FutureFromNow(toInt64(1000.0 * daily_play_reset_time_remain_tick));
    }
    TimeSpan remaiin_reset_time() const { return timeUntil(playable_reset_datetime); }
};

struct UserGuildMatchRaidDeck : SlotRow {
    int deck_id = 0;
    COLUMNS(UserGuildMatchRaidDeck, slot_id, deck_id)
};

struct UserGuildMatchRaidDeckSlot : SlotRow {
    int deck_id = 0;  // the raid slot that it is for
    int card_ref_id_0 = 0, card_ref_id_1 = 0, card_ref_id_2 = 0, card_ref_id_3 = 0, card_ref_id_4 = 0,
        card_ref_id_5 = 0;
    COLUMNS(UserGuildMatchRaidDeckSlot, slot_id, deck_id, card_ref_id_0, card_ref_id_1, card_ref_id_2, card_ref_id_3,
            card_ref_id_4, card_ref_id_5)
};

// A gift that the player has taken.
struct UserGuildPurchaseGift : SlotRow {
    // A row counts only for the guild it names, because different guilds can use equal sequences:
    // guild 7 with sequence 3 says nothing about gift 3 of guild 9.
    int guild_id = 0;
    int guild_sequence = 0;
    COLUMNS(UserGuildPurchaseGift, slot_id, guild_id, guild_sequence)

    bool isEmpty() const { return guild_id == 0; }
};

struct UserGuildSupportPack : UserDataBase {
    int league_ref_id = 0;
    int status = 0;
    std::int64_t daily_support_pack_consume_reset_time_ramin_tick = 0;
    COLUMNS(UserGuildSupportPack, league_ref_id, status, daily_support_pack_consume_reset_time_ramin_tick)

    void UpdateRemainTime() {
        _daily_reset_time = Util::FutureFromNow(daily_support_pack_consume_reset_time_ramin_tick);
    }
    TimeSpan daily_reset_remain_time() const { return timeUntil(_daily_reset_time); }

private:
    DateTime _daily_reset_time;
};

// ---- a line of the guild ranking

struct GuildRanker {
    int rank = 0;
    int guild_id = 0;
    int point = 0;
    std::string name;
    int icon = 0;
    int background = 0;
    int member_cur_count = 0;
    int member_max_count = 0;
    std::string slogan;
    std::string cc;
    // Read through FIELDS and without a row base, as this is no table row. It brings along what
    // the tables split between Guild and GuildDesc.
    FIELDS(GuildRanker, rank, guild_id, point, name, icon, background, member_cur_count, member_max_count, slogan, cc)
};

}  // namespace tarnhold

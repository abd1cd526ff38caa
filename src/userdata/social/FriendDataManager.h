/*
 * Keeps the player's friend slots and the friend requests in both directions, and describes
 * friends as queries answer them. The sync walk calls the handlers that the constructor registers,
 * and these merge each table into its DataTable, where rows are told apart by slot_id.
 * FriendShardData and FriendGameData have columns too, but none of the three tables holds them.
 */
#pragma once

#include <cstdint>
#include <string>

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct FriendRow : DataTableRow {
    int slot_id = 0;

    // A key of one part, the slot number as text: slot 12 becomes "12". A later row of slot 12 is
    // merged into the stored one instead of being added.
    DataKey GetKey() const override { return DataKey().AddKey(slot_id); }
};

struct UserFriendSlot : FriendRow {
    int friend_user_id = 0;
    int state = 0;
    COLUMNS(UserFriendSlot, slot_id, friend_user_id, state)
};

// Somebody has asked the player.
struct UserFriendReqDst : FriendRow {
    int requested_user_id = 0;
    DateTime req_time;
    COLUMNS(UserFriendReqDst, slot_id, requested_user_id, req_time)
};

// The player has asked somebody.
struct UserFriendReqSrc : FriendRow {
    int target_user_id = 0;
    DateTime req_time;
    COLUMNS(UserFriendReqSrc, slot_id, target_user_id, req_time)
};

// Where a friend plays.
struct FriendShardData : UserDataBase {
    std::string facebook_id;
    int user_id = 0;
    std::string region;
    int shard_id = 0;
    std::string firebase_token;  // for the push message of an invitation
    COLUMNS(FriendShardData, facebook_id, user_id, region, shard_id, firebase_token)
};

// A friend, as the answers to queries describe them.
struct FriendGameData : UserDataBase {
    int user_id = 0;
    int castle_level = 0;
    int point = 0;
    std::int8_t name_font = 0;
    std::string name;
    std::string guild_name;
    std::string cc;
    std::int64_t passed_time_from_last_activity = 0;  // milliseconds
    Shared<FriendShardData> shard_data;
    int rank_in_ui = 0;
    COLUMNS(FriendGameData, user_id, castle_level, point, name_font, name, guild_name, cc,
            passed_time_from_last_activity, shard_data, rank_in_ui)

    bool is_online() const {
        constexpr std::int64_t ten_minutes = 600'000;
        // Both ends count: 600000 is online, 600001 isn't. A negative time is offline, and the
        // starting 0 is online.
        return passed_time_from_last_activity >= 0 && passed_time_from_last_activity <= ten_minutes;
    }
};

class FriendDataManager : public SyncHandler {
public:
    // The handlers keep references to these members, so the manager must stay where it was built;
    // UserDataKeeper rules out copies.
    FriendDataManager() {
        hold("/user/friend/slot", slot_table);
        hold("/user/friend/req/dst", req_dst_table);
        hold("/user/friend/req/src", req_src_table);
    }

    DataTable<UserFriendSlot> slot_table;
    DataTable<UserFriendReqDst> req_dst_table;
    DataTable<UserFriendReqSrc> req_src_table;
};

}  // namespace tarnhold

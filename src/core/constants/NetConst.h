/*
 * Defines the numbers used to read a server's answer: result values, error codes, match states and
 * the hashed names of message fields. A result is compared with Result_OK and Result_Fail first
 * and then read as an ErrorCode, for which isWithoutAnswer picks out failures of the HTTP call
 * itself. Field names are hashed at compile time, so a lookup compares integers instead of
 * strings.
 */
#pragma once

#include <cstdint>

#include "core/base/Hash.h"

// What all servers share in their answers: results, and the keys of fields.
namespace tarnhold::NetConst {

// Any other result is an error code.
inline constexpr int Result_OK = 1, Result_Fail = 2;

// How a match stands, as the battle link tells it.
enum MatchStatus : int {
    // Counting starts at 1, so a zero-initialized status matches none of these.
    MatchStatus_Online = 1,
    MatchStatus_PlayerDisconnected = 2,
    MatchStatus_OpponentDisconnected = 3,
    MatchStatus_ReponseTimeout = 4,
    MatchStatus_WaitReadyAck = 5
};
inline constexpr float SyncAck_Timeout = 3;  // seconds

namespace BitParams {
// A bit, not a number to compare with: test it with a bitwise AND, and give a further flag the
// next power of two.
inline constexpr int IsComebackUser = 1;
}

namespace ErrorCode {
// Shares one range of numbers with Result_OK and Result_Fail, so 1 and 2 must stay unused here.
// The list is not in numeric order: 200 stands before 70, so look through all of it before giving
// out a number.
enum Enum : int {
    UNHANDLED_EXCEPTION = -1,
    NOT_IMPLEMENTED = 3,
    DB_FAIL = 4,
    SHARED_MAP = 5,
    CLIENT_SESSION_INVALID = 6,
    REDIS_FAIL = 7,
    EVENT_BUS_FAIL = 8,
    INVALID_MATCH_ID = 9,
    INVALID_PARAM = 10,
    NOT_ENOUGH_GOLD = 11,
    NOT_ENOUGH_CASTLE_POINT = 12,
    NOT_YET = 13,
    ALREADY_COMPLETED = 14,
    NOT_ENOUGH_CASH = 15,
    LOGIC_ERROR = 16,
    INVALID_REQUEST = 17,
    INVALID_CONDITION = 18,
    MAINTENANCE_BREAK = 19,
    IN_BLACKLIST = 20,
    NOT_ROOM_MEMBER = 21,
    REACH_TO_LIMIT = 22,
    INVALID_REFERENCES = 23,
    NEW_USER_BLOCKED_BY_COUNTRY_CODE = 25,
    INVALID_CLIENT_CODE_VERSION = 26,
    INVALID_AUTH = 27,
    INVALID_CONTENT_TYPE = 28,
    REFDATA_REVISION_MISMATCH = 29,
    INVALID_MATCH_CODE = 30,
    INVALID_ROOM_ID = 31,
    ROOM_ENTER_FAIL = 32,
    CHALLENGE_SEASON_CHANGED = 40,
    REPLAY_SEARCH_CONDITION_FAILED = 50,
    ALREADY_BINDED_ACCOUNT = 60,
    ALREADY_BINDED_ACCOUNT_BY_USER_ID = 61,
    MATCH_JOIN_FAIL = 101,
    MATCH_USER_CANCEL = 102,
    MATCH_NOT_STARTED = 103,
    MATCH_RECONNECT_MAX_TRY_COUNT = 104,
    MATCH_DISCONNECTED_AT_WAIT_MATCH_END = 105,
    MATCH_USER_CANCEL_BY_APP_PAUSE = 106,
    MATCH_ENTER_TIMEOUT = 107,
    MATCH_USER_DENY_FRIENDSHIP_MATCH = 108,
    MATCH_PREPARE_AIDATA_FAIL = 109,
    MATCH_RECONNECT_FAIL = 110,
    MATCH_INTERNAL_CRASH = 111,
    OUTPUT_UI_STRING = 200,
    // isWithoutAnswer tests the range from here to HTTP_CALL_FAIL_EXCEPTION_ETC, so these three
    // values have to stay adjacent. HTTP_CALL_FAIL_PRIMARY_GS_DIFFERENT, 73, is outside it.
    HTTP_CALL_FAIL_STATUS = 70,
    HTTP_CALL_FAIL_EXCEPTION_WEB = 71,
    HTTP_CALL_FAIL_EXCEPTION_ETC = 72,
    HTTP_CALL_FAIL_PRIMARY_GS_DIFFERENT = 73,
    TCP_DISCONNECTED = 80,
    TCP_CONNECT_FAIL = 81,
    APP_IS_NOT_ACTIVE = 90,
    PREPARE_AI_CONFIG_FAIL = 91,
    INVALID_PROTOCOL_DATE_COMMON = 1000,
    INVALID_PROTOCOL_DATE_BATTLE_CARD = 1001,
    INVALID_PROTOCOL_DATE_SHOP_RENEWEL = 1002
};

// The server has not heard of the request, or its answer was lost.
constexpr bool isWithoutAnswer(int error_code) {
    // True for 70, 71 and 72. The TCP codes 80 and 81 give false, as do both plain results. After
    // true the request may still have taken effect, so repeating it can carry it out a second
    // time.
    return error_code >= HTTP_CALL_FAIL_STATUS && error_code <= HTTP_CALL_FAIL_EXCEPTION_ETC;
}

// Of the values that an error text is formatted with.
namespace ParamType {
// Tells how to show a value: str as it is, remain_time_sec as a duration counted in seconds.
enum Enum : int { str = 0, remain_time_sec = 1 };
}
}  // namespace ErrorCode

// The quoted text is what counts, not the constant's name: Message_CountryCode stands for "cc" and
// Message_DynamicParams for "dynm_params". Sender and receiver must hash the same spelling, or the
// field is not found. A name cannot be read back from its number, and two names can share a 32-bit
// hash, so check a new one against the whole list. Being constant expressions, the keys can serve
// as case labels, where such a clash fails to compile.
inline constexpr std::int32_t Message_Param1 = hash31("param1"), Message_Result = hash31("result"),
                              Message_ErrorMessage = hash31("error_message"),
                              Message_ErrorParams = hash31("error_params"),
                              Message_ForceComplete = hash31("force_complete"), Message_ID = hash31("message_id"),
                              Message_ClientID = hash31("client_id"), Message_SessionID = hash31("session_id"),
                              Message_ServerAddr = hash31("server_addr"), Message_ServerPort = hash31("server_port"),
                              Message_MatchID = hash31("match_id"), Message_MatchType = hash31("match_type"),
                              Message_ClientCodeVersion = hash31("client_code_version"),
                              Message_RefDataRevision = hash31("refdata_revision"),
                              Message_SeasonSequence = hash31("season_seq"),
                              Message_PrevSeasonSequence = hash31("prev_season_seq"),
                              Message_ProtocolDate = hash31("protocol_date"), Message_RefID = hash31("ref_id"),
                              Message_RemainTime = hash31("remain_time"), Message_Key = hash31("key"),
                              Message_Value = hash31("value"), Message_Seq = hash31("seq"),
                              Message_ServerConfig = hash31("server_config"),
                              Message_DynamicParams = hash31("dynm_params"), Message_ChapterID = hash31("chapter_id"),
                              Message_LeagueID = hash31("league_id"), Message_StageID = hash31("stage_id"),
                              Message_StageLevel = hash31("stage_level"), Message_Count = hash31("count"),
                              Message_SlotID = hash31("slot_id"), Message_Type = hash31("type"),
                              Message_Data = hash31("data"), Message_DataArray = hash31("data_array"),
                              Message_SyncData = hash31("sync_data"), Message_CommonOutput = hash31("common_output"),
                              Message_GuildID = hash31("guild_id"), Message_Accept = hash31("accept"),
                              Message_ReqTime = hash31("req_time"), Message_TargetUserID = hash31("target_user_id"),
                              Message_CountryCode = hash31("cc"), Message_SkinID = hash31("skin_id"),
                              Message_EmoticonID = hash31("emoticon_id"), Message_EmailType = hash31("email_type"),
                              Message_EmailAddress = hash31("email_address"), Message_UserID = hash31("user_id"),
                              Message_RoomID = hash31("room_id"), Message_HeroID = hash31("hero_id"),
                              Message_StatusID = hash31("status_id"), Message_DeckID = hash31("deck_id"),
                              Message_CardID = hash31("card_id"), Message_EventID = hash31("event_id"),
                              Message_PosX = hash31("pos_x"), Message_PosY = hash31("pos_y"),
                              Message_RaidSlot = hash31("raid_slot_id");

}  // namespace tarnhold::NetConst

/*
 * Compares the fields of a client's message with a table that has one row for each message a
 * client may send. faultOf finds the row by message id, then looks for each field of the row in
 * the message and checks its type with fits. The first mismatch ends the search and comes back as
 * a text that begins with the message's name. Only presence and type count; the values themselves
 * aren't looked at.
 */
#include "server/battle/MessageRules.h"

#include <algorithm>
#include <vector>

#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"

namespace tarnhold::server {
namespace {

// The type is held by reference, since fits compares addresses and not contents.
struct FieldRule {
    std::string_view name;
    const FieldType& type;
    bool optional = false;
};
struct MessageRule {
    int id;
    std::string_view name;
    std::vector<FieldRule> fields;
};

// Defined ahead of latencies and rules, which bind to these: within one file such objects are
// initialised from top to bottom.
const FieldType& number = fieldType<std::int32_t>();
const FieldType& number64 = fieldType<std::int64_t>();
const FieldType& text = fieldType<std::string>();
const FieldType& numbers = fieldType<std::vector<std::int32_t>>();
const FieldType& results = fieldType<std::vector<MatchResultMember>>();
// Shared by the three requests that may bring it; they pass without it too.
const FieldRule latencies{"latencies", fieldType<std::vector<MatchRegionLatency>>(), true};

const MessageRule rules[] = {
    {TcpMessageID::LoginReq,
     "LoginReq",
     {{"client_id", number},
      {"session_id", number},
      {"match_type", number},
      {"client_code_version", number},
      {"refdata_revision", number},
      latencies}},
    {TcpMessageID::EnterRoomReq,
     "EnterRoomReq",
     {{"client_id", number},
      {"match_id", number64},
      {"map_id", number},
      {"hero_ref_id", number},
      {"bot_hero_ref_id", number},
      {"bot_id", number},
      {"bot_difficulty", number}}},
    {TcpMessageID::MatchReadyReq, "MatchReadyReq", {{"member_id", number}}},
    {TcpMessageID::MatchEndReq,
     "MatchEndReq",
     {{"frame", number},
      {"member_id", number},
      {"end_reason", number},
      {"tier2_upgrade_time", number},
      {"tier3_upgrade_time", number},
      {"kill_hero", number},
      {"kill_mine", number},
      {"member_scores", numbers},
      {"result_members", results},
      {"fps_min", number},
      {"fps_avg", number},
      {"fps_max", number},
      {"coop_pve_wave", number, true},
      {"point", number, true}}},
    {TcpMessageID::ReconnectReq,
     "ReconnectReq",
     {{"client_id", number},
      {"session_id", number},
      {"refdata_revision", number},
      {"match_id", number64},
      {"member_id", number},
      {"frame", number}}},
    {TcpMessageID::WaitingRoomEnterReq,
     "WaitingRoomEnterReq",
     {{"session_id", number},
      {"refdata_revision", number},
      {"client_code_version", number},
      {"user_id", number},
      {"room_id", number64},
      latencies}},
    {TcpMessageID::WaitingRoomLeaveReq,
     "WaitingRoomLeaveReq",
     {{"session_id", number}, {"user_id", number}, {"room_id", number64}}},
    {TcpMessageID::WaitingRoomChangeHeroReq,
     "WaitingRoomChangeHeroReq",
     {{"session_id", number}, {"user_id", number}, {"room_id", number64}, {"hero_id", number}}},
    {TcpMessageID::WaitingRoomChangeStatusReq,
     "WaitingRoomChangeStatusReq",
     {{"session_id", number}, {"user_id", number}, {"room_id", number64}, {"status_id", number}}},
    {TcpMessageID::WaitingRoomStartMatchReq,
     "WaitingRoomStartMatchReq",
     {{"session_id", number}, {"user_id", number}, {"room_id", number64}}},
    {TcpMessageID::WaitingRoomRematchReq,
     "WaitingRoomRematchReq",
     {{"session_id", number},
      {"refdata_revision", number},
      {"client_code_version", number},
      {"match_type", number},
      {"user_id", number},
      {"rematch_code", text},
      {"rematch_end_time_tick", number64},
      latencies}},
};

// Small 64-bit numbers travel as 32-bit ones.
bool fits(const Value& value, const FieldType& type) {
    // This works in one direction only: a match_id of 7 may come as a 32-bit number, but a
    // client_id that comes as a 64-bit one is refused, however small it is.
    return value.type() == &type || (&type == &number64 && value.type() == &number);
}

}  // namespace

std::string faultOf(const TcpMapPacket& message) {
    const auto rule = std::ranges::find(rules, message.getID(), &MessageRule::id);
    // An unknown id has to leave here, because the lambda below reads the row's name.
    if (rule == std::end(rules)) return "message " + std::to_string(message.getID()) + " is none of a client's";
    const auto fault = [&](std::string_view field, std::string_view what) {
        return std::string(rule->name) + ": " + std::string(field) + std::string(what);
    };
    std::size_t known = 0;
    for (const FieldRule& field : rule->fields) {
        // The map is keyed by the hash of a field's name, so the spelling in the table has to be
        // exactly the client's.
        const Value* value = message.param_map.find(hash31(field.name));
        // Not counted in known, since it isn't in the map either.
        if (!value && field.optional) continue;
        if (!value) return fault(field.name, " is missing");
        if (!fits(*value, field.type)) return fault(field.name, " is " + std::string(value->typeName()));
        ++known;
    }
    // Each field found was counted once, so a larger map holds something that the row doesn't
    // list. A ReconnectReq with its six fields and one more gives known 6 against a size of 7. A
    // MatchEndReq without its two optional fields gives 12 and 12, and passes.
    return known == message.param_map.size() ? "" : fault("", "there are fields that nobody knows");
}

}  // namespace tarnhold::server

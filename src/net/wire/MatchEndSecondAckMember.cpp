/*
 * Writes and reads one member's match results, reward text and changed rows as three values
 * without keys, so both directions must keep the same order.
 */
#include "net/wire/MatchEndSecondAckMember.h"

#include "core/codec/MsgPackUtil.h"

namespace tarnhold {

void MatchEndSecondAckMember::Pack(MsgPackWriter& writer) const {
    MsgPackUtil::PackObject(writer, match_result);
    writer.Write(exchange_result_text);
    MsgPackUtil::PackObject(writer, sync_data);
}

void MatchEndSecondAckMember::Unpack(MsgPackReader& reader) {
    match_result = MsgPackUtil::UnpackObject<OrderedMap<std::string, Value>>(reader);
    reader.ReadString(exchange_result_text);
    sync_data = MsgPackUtil::UnpackObject<SyncData>(reader);
}

int MatchEndSecondAckMember::GetMatchResult_Int(std::string_view key, int default_value) const {
    const Value value = GetMatchResult(key);
    return value ? value.get<std::int32_t>() : default_value;
}

std::string MatchEndSecondAckMember::GetClientSyncData(std::string_view key) const {
    const Value value = GetMatchResult(key);
    // The empty string for a missing result is what card_pack_buff_data tests before it parses any
    // rows.
    return value ? value.get<std::string>() : std::string();
}

}  // namespace tarnhold

#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/codec/Value.h"
#include "net/wire/TcpMessage.h"

namespace tarnhold {

// Every battle-link message without a layout of its own: values under the 31-hashes of their names.
// The values are numbers, texts and arrays of registered records.
class TcpMapPacket : public TcpMessage {
public:
    // For packets that no pool hands out: match logs and replays.
    static Shared<TcpMapPacket> create(int msg_id);

    int getID() const override { return msg_id; }
    void setID(int id) override { msg_id = id; }
    void Reset() override { param_map.clear(); }
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    // An error when the key is there already.
    void put(std::int32_t key, Value value) { param_map.add(key, std::move(value)); }
    void put(std::string_view key, Value value) { put(hash31(key), std::move(value)); }

    bool contains(std::int32_t key) const { return param_map.contains(key); }
    bool contains(std::string_view key) const { return contains(hash31(key)); }

    // A missing value reads as 0 or as an empty one; a value of another kind is an error. 64-bit numbers may
    // have travelled as 32-bit ones.
    template <class T>
    T get(std::int32_t key) const {
        const Value* value = param_map.find(key);
        if (!value || value->isNone()) return T{};
        if constexpr (std::is_same_v<T, std::int64_t>) {
            if (value->is<std::int32_t>()) return value->get<std::int32_t>();
        }
        return value->get<T>();
    }
    template <class T>
    T get(std::string_view key) const {
        return get<T>(hash31(key));
    }

    // An array of records, however it came: put here, or from the wire. Empty without one.
    template <class T>
    std::vector<Shared<T>> getRecords(std::string_view key) const {
        const Value* value = param_map.find(hash31(key));
        if (!value || value->isNone()) return {};
        if (const auto* shared = value->getIf<std::vector<Shared<T>>>()) return *shared;
        const auto records = value->record<std::vector<T>>();
        if (!records) throw InvalidCast("value is no array of " + std::string(T::classInfo().name));
        std::vector<Shared<T>> list;
        for (T& record : *records) list.emplace_back(std::shared_ptr<T>(records, &record));
        return list;
    }

    int getResult() const { return get<std::int32_t>("result"); }

    int msg_id = 0;
    OrderedMap<std::int32_t, Value> param_map;
};

// Questions to first match-end answers, and packets inside text payloads.
namespace TcpMapPacketUtil {

inline constexpr int no_result = -2;

// 1 won, 0 lost, -1 draw; no_result for a client that isn't in the list.
int MatchEndFirstAck_getResult(const TcpMapPacket& packet, int client_id);
bool MatchEndFirstAck_isWin(const TcpMapPacket& packet, int client_id);
bool MatchEndFirstAck_isDraw(const TcpMapPacket& packet, int client_id);
int MatchEndFirstAck_getResultByMemberID(const TcpMapPacket& packet, int member_id);
// -1 when nobody won
int MatchEndFirstAck_getFirstWinnerMemberID(const TcpMapPacket& packet);
// Base64 text of an array of packet bodies
std::vector<Shared<TcpMapPacket>> decodeFromPayload(std::string_view payload);

}  // namespace TcpMapPacketUtil

}  // namespace tarnhold

#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/codec/Value.h"

namespace tarnhold {

// Every request to the game server and every answer from it: values under the 31-hashes of their
// names. It also carries the create parameters of a match, and lies inside preferences.
class MsgPackMessage {
public:
    static Shared<MsgPackMessage> createReq(int message_id);
    // Failures that the client itself reports.
    static Shared<MsgPackMessage> createFail(int error_code, std::string error_message);

    // A later value under the same key replaces the earlier one.
    void put(std::int32_t key, Value value);
    void put(std::string_view key, Value value) { put(hash31(key), std::move(value)); }

    // none when there is no such key
    Value get(std::int32_t key) const { return param_map.get(key); }
    Value get(std::string_view key) const { return get(hash31(key)); }
    Value getWithDefault(std::int32_t key, Value otherwise) const;
    Value getWithDefault(std::string_view key, Value otherwise) const {
        return getWithDefault(hash31(key), std::move(otherwise));
    }
    bool contains(std::int32_t key) const { return param_map.contains(key); }
    bool contains(std::string_view key) const { return contains(hash31(key)); }
    void remove(std::int32_t key) { param_map.remove(key); }

    // 32-bit and 64-bit values; 0 for anything else
    std::int64_t getLong(std::int32_t key) const;
    std::int64_t getLong(std::string_view key) const { return getLong(hash31(key)); }
    // from milliseconds since 1970
    DateTime getDateTime(std::string_view key) const;

    bool succeeded() const;
    bool failed() const { return !succeeded(); }
    int error_code() const;  // an answer that doesn't say has failed
    std::string error_message() const;

    std::string ToString() const;

    OrderedMap<std::int32_t, Value> param_map;

    FIELDS(MsgPackMessage, param_map)
};

}  // namespace tarnhold

#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/MsgPackMessage.h"

namespace tarnhold::server {

// A request as it came over the wire, read without the client's own code: it must be exactly what the rules say of
// its id, down to the form of each number.
class GameRequest {
public:
    // Throws a FormatError that names request and field, never a value.
    explicit GameRequest(std::string_view bytes);

    int message_id = 0;
    std::string_view name;

    // 0, "" and none for a field that the request doesn't have
    std::int64_t number(std::string_view field) const { return get(field).toLong(); }
    int integer(std::string_view field) const { return static_cast<int>(number(field)); }
    bool flag(std::string_view field) const { return get(field).get(false); }
    std::string text(std::string_view field) const { return get(field).get<std::string>(""); }
    std::vector<int> numbers(std::string_view field) const { return get(field).get<std::vector<int>>({}); }
    std::vector<std::string> texts(std::string_view field) const {
        return get(field).get<std::vector<std::string>>({});
    }
    Value get(std::string_view field) const;

private:
    std::map<std::string, Value, std::less<>> _fields;
};

}  // namespace tarnhold::server

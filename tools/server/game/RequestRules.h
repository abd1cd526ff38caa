#pragma once

#include <string_view>
#include <vector>

namespace tarnhold::server {

// What a client may send: the fields behind the envelope with their kinds, in this order. Where two requests share
// an id, their fields tell which one it is.
struct RequestRule {
    int message_id;
    std::string_view name;
    std::string_view fields;  // "int slot_id, text name"
};
extern const std::vector<RequestRule> request_rules;

}  // namespace tarnhold::server

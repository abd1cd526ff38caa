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

// The requests in whose answers a client doesn't merge the player's rows, or not wherever it sends them. What has
// changed for the player waits for the next answer that isn't among these.
extern const std::vector<std::string_view> unmerged_answers;

}  // namespace tarnhold::server

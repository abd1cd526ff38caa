/*
 * Pairs argument names with values by position, puts them into a new request of the shared
 * HttpClient and sends it off with the callback.
 */
#include "net/api/RequestBuilder.h"

#include "net/api/HttpClient.h"

namespace tarnhold {

void sendRequest(int message_id, std::span<const std::string_view> names, std::initializer_list<Value> values,
                 AnswerCallback callback) {
    const auto client = HttpClient::instance();
    const auto request = client->createReq(message_id);
    // There must be at least as many names as values, as the iterator isn't checked;
    // RequestBuilder gets both counts from the same argument list.
    for (auto name = names.begin(); const Value& value : values) request->put(*name++, value);
    client->Call(request, std::move(callback));
}

}  // namespace tarnhold

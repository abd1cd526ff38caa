#include "net/api/RequestBuilder.h"

#include <algorithm>

#include "net/api/HttpClient.h"

namespace tarnhold {

void RequestDescription::send(std::initializer_list<Value> values, AnswerCallback callback) const {
    const auto client = HttpClient::instance();
    const auto request = client->createReq(message_id);
    std::string_view left = arguments;
    for (const Value& value : values) {
        const std::string_view argument = left.substr(0, left.find(','));
        request->put(argument.substr(argument.rfind(' ') + 1), value);
        left.remove_prefix(std::min(argument.size() + 1, left.size()));
    }
    check_timeout ? client->Call(request, std::move(callback))
                  : client->CallWithNoTimeout(request, std::move(callback));
}

}  // namespace tarnhold

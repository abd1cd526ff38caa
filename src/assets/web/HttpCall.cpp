#include "assets/web/HttpCall.h"

#include "core/base/Log.h"
#include "engine/network/Http.h"

namespace tarnhold {

void HttpCall::Call(const std::string& url, const std::string& data) {
    engine::HttpCall call = engine::HttpCall::post(url, data);
    call.keep_alive = false;
    logInfo("post call : " + std::to_string(data.size()));
    try {
        const engine::HttpAnswer answer = engine::httpFetch(call);
        if (answer.status >= 400) throw engine::WebError("HTTP error " + std::to_string(answer.status));
        logInfo("ack length : " + std::to_string(answer.body.size()));
    } catch (const engine::WebError& error) {
        logError(error.what());
    }
}

}  // namespace tarnhold

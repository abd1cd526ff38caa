/*
 * Fetches a URL by GET and gives the raw body, or an error text, to a callback. Start runs it as a
 * routine that feeds the progress bar once per frame; DoAsync makes the same request in one
 * blocking call without the bar. Both leave their result in the object, and OnComplete reports a
 * failure and passes the object on.
 */
#include "net/api/AsyncHttpCall_Native.h"

#include "core/base/Log.h"
#include "core/text/Text.h"
#include "engine/loop/Clocks.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/Node.h"
#include "net/NetHost.h"
#include "net/config/CustomEventReporter.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

AsyncHttpCall_Native::AsyncHttpCall_Native(std::string url, Callback callback, std::vector<std::string> params)
    : _callback(std::move(callback)), _params(std::move(params)), _start_time(engine::realNow()) {
    _full_url = std::move(url) + MakeGetParam();
}

Shared<AsyncHttpCall_Native> AsyncHttpCall_Native::Start(std::string url, Callback callback,
                                                         std::vector<std::string> params) {
    auto call = makeShared<AsyncHttpCall_Native>(std::move(url), std::move(callback), std::move(params));
    start(engine::root(), CoAsyncJob(call));
    return call;
}

// Takes names and values in turn: {"a", "1", "b", "2"} gives "?a=1&b=2". A last name without a
// value is dropped, and only values are escaped.
std::string AsyncHttpCall_Native::MakeGetParam() const {
    std::string text;
    for (std::size_t i = 0; i + 1 < _params.size(); i += 2)
        text += (i == 0 ? "?" : "&") + _params[i] + "=" + engine::escape(_params[i + 1]);
    return text;
}

engine::Routine AsyncHttpCall_Native::CoAsyncJob(Shared<AsyncHttpCall_Native> call) {
    engine::HttpCall question = engine::HttpCall::get(call->_full_url);
    question.largest_answer = 64 << 20;  // all design tables come as one
    const engine::HttpRequest request(std::move(question));
    const std::string title = StringManager::FindUIString("STARTUP_LOADING_ASSETBUNDLE");
    while (!request.done()) {
        // Guarded, so an error in the bar does not end the download.
        guarded("progress bar", [&] { netHost().DisplayProgressBar(title, request.progress()); });
        co_await engine::NextFrame{};
    }
    guarded("progress bar", [&] {
        netHost().DisplayProgressBar(title, 1);
        netHost().ClearProgressBar();
    });
    // An answer without a body counts as a failure too and gets a text of its own.
    call->_is_success = request.error().empty() && request.body();
    if (call->_is_success)
        call->_ack_data = *request.body();
    else
        call->_error_message = request.error().empty() ? "WWW download handler is null" : request.error();
    call->OnComplete();
}

void AsyncHttpCall_Native::DoAsync() {
    try {
        engine::HttpAnswer answer = engine::httpFetch(engine::HttpCall::get(_full_url));
        // Only status 200 is a success; for others the body becomes the error text.
        _is_success = answer.status == 200;
        if (_is_success)
            _ack_data = std::move(answer.body);
        else
            _error_message = cleanUtf8(answer.body);
    } catch (const std::exception& error) {
        _error_message = messageOf(error);
    }
}

void AsyncHttpCall_Native::OnComplete() {
    // Set before the callback, which receives this object and may ask for its state.
    _is_completed = true;
    if (!_is_success) {
        const auto elapsed = static_cast<float>(engine::realNow() - _start_time);
        guarded("analytics",
                [&] { CustomEventReporter::sendReport_HttpCall_Native(_full_url, _error_message, elapsed); });
    }
    if (_callback) _callback(*this);
}

}  // namespace tarnhold

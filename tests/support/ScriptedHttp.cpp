/*
 * Keeps a list of scripted answers and serves HTTP calls from it. Both begin() and fetch() end in
 * serve(), which records the call and picks the answer; begin() may put the call aside first while
 * calls are held. The lock covers the answers and the record, but not the held calls, so begin()
 * and hold() belong on one thread.
 */
#include "support/ScriptedHttp.h"

namespace tarnhold::support {

using namespace engine;

void ScriptedHttp::on(std::string address, Serve serve) {
    std::lock_guard guard(_lock);
    _answers.emplace_back(std::move(address), std::move(serve));
}
void ScriptedHttp::on(std::string address, int status, std::string body) {
    // The body is copied into the function and again into each answer, so it can be served any
    // number of times.
    on(std::move(address),
       [=](const HttpCall&) { return HttpAnswer{status, static_cast<std::int64_t>(body.size()), body}; });
}

void ScriptedHttp::hold(bool held) {
    _held = held;
    if (held) return;
    // The list is emptied before the first call is finished, so an answer that begins new calls
    // doesn't change the list being walked.
    for (const auto& [work, call] : std::exchange(_waiting, {})) finish(*work, call);
}

std::vector<HttpCall> ScriptedHttp::calls() const {
    std::lock_guard guard(_lock);
    return _calls;
}

std::shared_ptr<HttpWork> ScriptedHttp::begin(HttpCall call) {
    auto work = std::make_shared<HttpWork>();
    // A held call is missing from calls() until it is released, since serve() does the recording.
    if (_held)
        _waiting.emplace_back(work, std::move(call));
    else
        finish(*work, call);
    return work;
}

void ScriptedHttp::finish(HttpWork& work, const HttpCall& call) {
    try {
        work.answer = serve(call);
    } catch (const WebError& error) {
        work.network_error = error.what();
    }
    // Set last, after the answer or the error is in place.
    work.done = true;
}

HttpAnswer ScriptedHttp::fetch(const HttpCall& call, const HttpChunk& take) {
    HttpAnswer answer = serve(call);
    if (take) {
        const std::string body = std::exchange(answer.body, {});
        // A body of 10000 bytes arrives as 4096, 4096 and 1808; an empty one gives no call of
        // take.
        for (std::size_t at = 0; at < body.size(); at += 4096) take(answer, std::string_view(body).substr(at, 4096));
    }
    return answer;
}

HttpAnswer ScriptedHttp::serve(const HttpCall& call) {
    Serve found;
    {
        // Released before the answer runs, so that the answer may itself call on() or calls()
        // without locking twice.
        std::lock_guard guard(_lock);
        _calls.push_back(call);
        // Runs through to the end without a break, which is what lets the last match win.
        for (const auto& [address, answer] : _answers)
            if (call.address.rfind(address, 0) == 0) found = answer;
    }
    if (!found) throw WebError("no answer for " + call.address);
    return found(call);
}

}  // namespace tarnhold::support

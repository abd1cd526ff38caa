#include "robot/WatchedNetwork.h"

#include <thread>

namespace tarnhold::robot {

using engine::HttpWork;

std::shared_ptr<HttpWork> WatchedNetwork::begin(engine::HttpCall call) {
    const auto shown = std::make_shared<HttpWork>();
    std::optional<Mishap> mishap;
    if (call.address.starts_with(game_server) && !call.body.empty()) {
        ++_requests;
        if (!_mishaps.empty()) mishap = _mishaps.front(), _mishaps.pop_front();
    }
    if (!passes(call) || mishap == Mishap::fails) {
        shown->done = true;
        shown->network_error = "the network is down";
    } else if (mishap == Mishap::stalls) {
        _stalled.push_back({std::move(call), shown});
    } else {
        send({std::move(call), shown, nullptr, mishap == Mishap::answer_lost});
    }
    return shown;
}

engine::HttpAnswer WatchedNetwork::fetch(const engine::HttpCall& call, const engine::HttpChunk& take) {
    if (!passes(call)) throw engine::WebError("the network is down");
    return _network->fetch(call, take);
}

bool WatchedNetwork::passes(const engine::HttpCall& call) {
    const std::lock_guard guard(_lock);
    _addresses.push_back(call.address);
    return _cut.empty() || call.address.find(_cut) == std::string::npos;
}

void WatchedNetwork::cut(std::string text) {
    const std::lock_guard guard(_lock);
    _cut = std::move(text);
}

int WatchedNetwork::callsTo(std::string_view text) const {
    const std::lock_guard guard(_lock);
    return static_cast<int>(std::ranges::count_if(
        _addresses, [&](const std::string& address) { return address.find(text) != address.npos; }));
}

void WatchedNetwork::send(Call call) {
    call.real = _network->begin(call.call);
    _running.push_back(std::move(call));
}

void WatchedNetwork::release() {
    for (Call& call : std::exchange(_stalled, {})) send(std::move(call));
}

bool WatchedNetwork::finish() {
    const auto isDone = [](HttpWork& work) {
        const std::lock_guard guard(work.lock);
        return work.done;
    };
    const std::vector<Call> calls = std::exchange(_running, {});
    for (const Call& call : calls) {
        while (!isDone(*call.real)) std::this_thread::sleep_for(std::chrono::microseconds(200));
        const std::lock_guard guard(call.shown->lock);
        call.shown->done = true;
        call.shown->progress = 1;
        call.shown->network_error = call.loses_answer ? "the connection broke" : call.real->network_error;
        if (!call.loses_answer) call.shown->answer = call.real->answer;
    }
    return !calls.empty();
}

}  // namespace tarnhold::robot

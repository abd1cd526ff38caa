/*
 * Stands between the game and the real transport. begin() gives the game a work object of its own
 * and keeps the transport's beside it, so finish() decides when the game's call ends, and with
 * what. A call fails at once, stalls, or runs; release() sends the stalled ones and puts late
 * answers back among the running. The lock covers the cut text and the addresses, which blocking
 * calls use too; everything else goes without it and needs one calling thread.
 */
#include "robot/WatchedNetwork.h"

#include <algorithm>
#include <thread>

namespace tarnhold::robot {

using engine::HttpWork;

namespace {

bool leadsTo(const std::string& text, const engine::HttpCall& call) {
    return !text.empty() && call.address.find(text) != std::string::npos;
}

}  // namespace

std::shared_ptr<HttpWork> WatchedNetwork::begin(engine::HttpCall call) {
    const auto shown = std::make_shared<HttpWork>();
    std::optional<Mishap> mishap;
    // A call without a body uses up no mishap and isn't counted.
    if (call.address.starts_with(game_server) && !call.body.empty()) {
        ++_requests;
        if (!_mishaps.empty()) {
            mishap = _mishaps.front();
            _mishaps.pop_front();
        }
    }
    // passes() comes first because it also notes the address. A mishap is used up even when the
    // cut stops its call.
    if (!passes(call) || mishap == Mishap::fails) {
        shown->done = true;
        shown->network_error = "the network is down";
    } else if (mishap == Mishap::stalls || leadsTo(_held, call)) {
        _stalled.push_back({std::move(call), shown});
    } else {
        send({std::move(call), shown, nullptr, mishap});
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
    return !leadsTo(_cut, call);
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
    _held.clear();
    for (Call& call : std::exchange(_stalled, {})) send(std::move(call));
    // finish() has taken the mishap off these, so the next finish() hands their answers over.
    for (Call& call : std::exchange(_late, {})) _running.push_back(std::move(call));
}

bool WatchedNetwork::finish() {
    const auto isDone = [](HttpWork& work) {
        const std::lock_guard guard(work.lock);
        return work.done;
    };
    std::vector<Call> calls = std::exchange(_running, {});
    for (Call& call : calls) {
        while (!isDone(*call.real)) std::this_thread::sleep_for(std::chrono::microseconds(200));
        if (call.mishap == Mishap::answer_late) {
            call.mishap.reset();
            _late.push_back(std::move(call));
            continue;
        }
        // Held until the answer is in place, so whoever sees done under this lock finds the whole
        // answer.
        const std::lock_guard guard(call.shown->lock);
        call.shown->done = true;
        call.shown->progress = 1;
        const bool is_lost = call.mishap == Mishap::answer_lost;
        call.shown->network_error = is_lost ? "the connection broke" : call.real->network_error;
        if (!is_lost) call.shown->answer = call.real->answer;
        if (leadsTo(_damaged, call.call)) call.shown->answer.body = "damaged";
    }
    // An answer put off as late counts as well: true doesn't mean that the game has heard
    // anything.
    return !calls.empty();
}

}  // namespace tarnhold::robot

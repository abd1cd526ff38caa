/*
 * Keeps calls by name until game time reaches them. A request lives in two places under one
 * number: the component's work holds the operation, _due holds the time and the host. Cancelling
 * removes only the first, and frame() passes over a due number that the component no longer lists.
 */
#include "engine/loop/DelayedCalls.h"

#include <algorithm>

#include "core/base/Log.h"
#include "engine/loop/Guard.h"
#include "engine/loop/Loop.h"
#include "engine/objects/ComponentWork.h"

namespace tarnhold::engine {

void after(Ref<Component> host, double seconds, std::string_view operation) {
    if (const Operation* listed = host->type().findCall(operation))
        Loop::current().delayed_calls.add(*host, seconds, *listed);
    else
        logError(std::string(host->type().name) + " lists no operation " + std::string(operation));
}

void cancel(Ref<Component> host, std::string_view operation) {
    if (ComponentWork* work = ComponentWork::find(host))
        std::erase_if(work->calls, [&](const auto& call) { return call.operation->name == operation; });
}

void cancelCalls(Component& host) {
    if (ComponentWork* work = ComponentWork::find(&host)) work->calls.clear();
}

bool pending(Ref<Component> host, std::string_view operation) {
    const ComponentWork* work = ComponentWork::find(host);
    return work && std::any_of(work->calls.begin(), work->calls.end(),
                               [&](const auto& call) { return call.operation->name == operation; });
}

void DelayedCalls::add(Component& host, double seconds, const Operation& operation) {
    const int number = ++_last_number;
    ComponentWork::of(host).calls.push_back({number, &operation});
    // A negative delay counts as 0. The number keeps keys unique, so requests for the same time
    // run in the order they were made.
    _due[{clocks().game + toNanoseconds(std::max(0.0, seconds)), number}] = {&host, clocks().frame};
}

void DelayedCalls::frame() {
    std::vector<std::pair<int, Ref<Component>>> now_due;
    for (auto at = _due.begin(); at != _due.end() && at->first.first <= clocks().game;) {
        // Asked for in this very frame, so it stays for a later one even with a delay of 0.
        if (at->second.since == clocks().frame) {
            ++at;
            continue;
        }
        now_due.emplace_back(at->first.second, at->second.component);
        at = _due.erase(at);
    }
    for (const auto& [number, host] : now_due) {
        // Looked up anew for each call, since an earlier one in this list may have cancelled it or
        // destroyed the host.
        ComponentWork* work = ComponentWork::find(host);
        if (!work) continue;
        auto& calls = work->calls;
        const auto call = std::find_if(calls.begin(), calls.end(), [&](const auto& c) { return c.number == number; });
        if (call == calls.end()) continue;
        const Operation& operation = *call->operation;
        // Removed before it runs, so that the operation may ask for itself again.
        calls.erase(call);
        guard(*host, operation.name, [&] { operation.call(*host, {}); });
    }
}

}  // namespace tarnhold::engine

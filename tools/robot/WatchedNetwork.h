#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "engine/network/HttpTransport.h"

namespace tarnhold::robot {

// The real network, with an eye on the calls that run beside the frames, and with mishaps for those to the game server.
class WatchedNetwork : public engine::HttpTransport {
public:
    enum class Mishap {
        fails,        // it never reaches the server
        answer_lost,  // the server does it, and the client never learns
        answer_late,  // the server does it, and the client learns after release()
        stalls,       // it waits until release()
    };

    // What befalls the next request to the game server, and then the one after it.
    void next(Mishap mishap) { _mishaps.push_back(mishap); }
    void release();
    // Until the next cut, no call gets through whose address holds this text; an empty one mends the network.
    void cut(std::string text);
    // The same for calls that run beside the frames: they wait until release(), or bring back garbage.
    void hold(std::string text) { _held = std::move(text); }
    void damage(std::string text) { _damaged = std::move(text); }
    // How many calls so far had this text in their address.
    int callsTo(std::string_view text) const;
    // Blocks until each call that isn't stalled has ended. Whether there was one.
    bool finish();
    bool isStalled() const { return !_stalled.empty() || !_late.empty(); }
    bool isCalm() const { return !isStalled() && _mishaps.empty(); }  // nothing is in store for any request
    int requests() const { return _requests; }                        // to the game server, so far

    std::string game_server;  // its address

    std::shared_ptr<engine::HttpWork> begin(engine::HttpCall call) override;
    engine::HttpAnswer fetch(const engine::HttpCall& call, const engine::HttpChunk& take) override;

private:
    struct Call {
        engine::HttpCall call;
        std::shared_ptr<engine::HttpWork> shown;  // to the game
        std::shared_ptr<engine::HttpWork> real = {};
        std::optional<Mishap> mishap = {};
    };
    void send(Call call);
    bool passes(const engine::HttpCall& call);

    const std::shared_ptr<engine::HttpTransport> _network = engine::httpTransport();
    std::deque<Mishap> _mishaps;
    std::vector<Call> _running, _stalled, _late;
    std::string _held, _damaged;
    int _requests = 0;
    mutable std::mutex _lock;  // for what follows: blocking calls come from any thread
    std::string _cut;
    std::vector<std::string> _addresses;
};

}  // namespace tarnhold::robot

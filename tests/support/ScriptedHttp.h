#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/network/HttpTransport.h"

namespace tarnhold::support {

// Answers HTTP calls in place of the network, both frame-driven and blocking ones. An address without an
// answer is a network error.
class ScriptedHttp : public engine::HttpTransport {
public:
    // Throwing WebError makes it a network error.
    using Serve = std::function<engine::HttpAnswer(const engine::HttpCall&)>;

    // For all addresses that begin like this; the last one given counts.
    void on(std::string address, Serve serve);
    void on(std::string address, int status, std::string body);
    // While set, frame-driven calls wait.
    void hold(bool held);
    // What was asked so far.
    std::vector<engine::HttpCall> calls() const;

    std::shared_ptr<engine::HttpWork> begin(engine::HttpCall call) override;
    engine::HttpAnswer fetch(const engine::HttpCall& call, const engine::HttpChunk& take) override;

private:
    engine::HttpAnswer serve(const engine::HttpCall& call);
    void finish(engine::HttpWork& work, const engine::HttpCall& call);

    mutable std::mutex _lock;
    std::vector<std::pair<std::string, Serve>> _answers;
    std::vector<engine::HttpCall> _calls;
    std::vector<std::pair<std::shared_ptr<engine::HttpWork>, engine::HttpCall>> _waiting;
    bool _held = false;
};

}  // namespace tarnhold::support

#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/loop/Loop.h"
#include "support/ScriptedHttp.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::support {

// An empty scene whose frames a test makes by hand. Nothing of it reaches the network, the user's files
// or a later test.
class World {
public:
    World();
    ~World();

    void step(double seconds = 1.0 / 60) { loop->step(seconds); }
    // Frames of this length until so much game time has passed at scale 1.
    void run(double seconds, double frame = 0.1);
    // For what real threads do: frames until it holds, or false after a minute.
    bool waitFor(const std::function<bool()>& holds);

    // A finger on the middle of a node, through the real hit test.
    void tap(engine::Ref<engine::Node> node);
    void drag(engine::Ref<engine::Node> node, Float2 way, int frames = 10);  // in canvas units
    void type(const std::string& text);

    const TemporaryFolder home;
    const std::string& folder = home.path;  // the root of engine::folders()
    const std::shared_ptr<ScriptedHttp> http = std::make_shared<ScriptedHttp>();
    std::unique_ptr<engine::Loop> loop;
};

// Collects what is logged instead of printing it.
class LogLines {
public:
    LogLines();
    ~LogLines();

    std::vector<std::string> all() const;
    // how many contain the text
    int count(std::string_view text) const;

private:
    mutable std::mutex _lock;
    std::vector<std::string> _lines;
};

}  // namespace tarnhold::support

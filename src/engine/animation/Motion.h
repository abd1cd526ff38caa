#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace tarnhold::engine {

// What moves by itself in each frame, after code has run: animators, timelines, particles.
class Motion : public Component {
public:
    virtual void advance(double seconds) = 0;

    // Nodes elsewhere whose components refer to it: they hear its cues as those above it do.
    std::vector<Ref<Node>> linked_from;

    void onEnabled() override;

    FIELDS(Motion)

private:
    friend class Motions;
    bool _listed = false;
};

// All that are active. Those that join while they move show how they begin, and go on in the next frame.
class Motions {
public:
    void join(Motion& motion);
    void frame(double seconds);

private:
    std::vector<Ref<Motion>> _members;
};

}  // namespace tarnhold::engine

#pragma once

#include <vector>

#include "engine/Names.h"
#include "engine/objects/ComponentSingleton.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

// Tells nodes of the first finger wherever it touches, after the widgets have heard of it: the message "OnTouchEvent"
// with one of the three bits.
class UITouchManager : public ComponentSingleton<UITouchManager>, public Resettable {
public:
    static constexpr int down = 1, up = 2, drag = 4;

    static Ref<UITouchManager> instance() { return Instance(); }

    static void AddObject(int mask, Ref<Node> node);
    static void RemoveObject(int mask, Ref<Node> node);
    // In one of the lists of the mask.
    static bool Contains(int mask, Ref<Node> node);
    // Where the finger is or was last, in pixels.
    static Float2 cur_sc_pos() { return instance()->_position; }

    void onFrame() override;
    void reset() override { _listeners.clear(); }

private:
    struct Listener {
        Ref<Node> node;
        int mask = 0;
    };
    Listener* find(Ref<Node> node);
    void tell(int bit);

    std::vector<Listener> _listeners;
    Float2 _position;
};

}  // namespace tarnhold

#pragma once

#include <string>
#include <vector>

#include "engine/input/Input.h"
#include "engine/objects/HandlerList.h"
#include "engine/picture/Drawable.h"

namespace tarnhold::engine {

// An operation of a component, listed in its BUTTONS, that a control of its scene calls.
struct Press {
    Ref<Component> target;
    std::string operation;
    int number = 0;
    FIELDS(Press, target, operation, number)
};

// What a person operates. While the component is off it takes no part in touches; while it isn't interactable it
// is drawn paler and does nothing.
class Control : public Component, public PointerTarget {
public:
    bool interactable = true;
    Ref<Graphic> target;  // shows its state
    std::vector<Press> presses;

    // Its own flag, and the groups above allow it.
    bool usable() const;

    void onLateFrame() override;
    void pointerDown(const Pointer&) override { _pressed = true; }
    void pointerUp(const Pointer&) override { _pressed = false; }
    void onDisabled() override;

    using MakesParts = Control;
    FIELDS(Control, interactable, target, presses)

protected:
    // Calls the operations. Those that take an int get that of their entry, others the value.
    void callPresses(const MessageValue& value);
    // The graphic of the node, or a new one: see Image::dress.
    Ref<Graphic> backing(const std::string& frame, Color color, float round);

private:
    void showState();

    bool _pressed = false;
};

// Pointer events of a node for handlers that come at run time.
class PointerEvents : public Component, public PointerTarget {
public:
    HandlerList<const Pointer&> down, drag, up, click;

    void pointerDown(const Pointer& pointer) override { down(pointer); }
    void pointerDrag(const Pointer& pointer) override { drag(pointer); }
    void pointerUp(const Pointer& pointer) override { up(pointer); }
    void pointerClick(const Pointer& pointer) override { click(pointer); }
};

}  // namespace tarnhold::engine

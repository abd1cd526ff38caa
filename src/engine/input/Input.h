#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "core/math/FloatVector.h"
#include "engine/objects/Ref.h"

namespace tarnhold::engine {

class InputField;
class Node;
class ScrollView;

enum class TouchPhase : int { began, moved, stationary, ended, cancelled };

struct Touch {
    int id = 0;
    Float2 position;  // in pixels of the screen
    TouchPhase phase = TouchPhase::began;
};

// The left button of the mouse, which is also touch 0.
struct Mouse {
    Float2 position;
    bool pressed = false, held = false, released = false;  // pressed and released last one frame
};

// Those of this frame, in the order in which they began.
const std::vector<Touch>& touches();
const Mouse& mouse();

// What a widget learns of the finger on it.
struct Pointer {
    int touch = 0;
    Float2 position, start;    // in pixels of the screen
    Float2 moved;              // since the last frame, in canvas units
    bool interactable = true;  // the groups above allow it
    bool scrolls = false;      // a scroll view follows it
    bool second = false;       // the second tap of a double tap
};

// Native widgets take the events directly; any component takes them by listing OnPointerDown, OnDrag, OnPointerUp or
// OnClick in its CALLS, and reads pointer() if it wants to know more.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;
    virtual void pointerDown(const Pointer&) {}
    virtual void pointerDrag(const Pointer&) {}
    virtual void pointerUp(const Pointer&) {}
    virtual void pointerClick(const Pointer&) {}
    // Moves in this direction are its own: no scroll view takes them.
    virtual bool takesDrag(Float2 direction) const { return false; }
};
const Pointer& pointer();

// Turns what the window reports into touches and into the events of widgets.
class Input {
public:
    // For the window: positions in pixels from the lower left. Shown from the next frame on.
    void touch(int id, Float2 position, TouchPhase phase, bool is_mouse = false);
    void wheel(Float2 position, Float2 lines);
    void type(std::string text);     // written on a keyboard, UTF-8
    void compose(std::string text);  // and what it is still being put together from; empty: nothing any more

    // The field that is written into; none when nobody listens to the keyboard.
    Ref<InputField> focus() const;
    void setFocus(Ref<InputField> field);

    void frame();

private:
    struct Report {
        int id = 0;
        Float2 position;
        TouchPhase phase = TouchPhase::began;
        bool is_mouse = false;
    };
    // A finger and what it has pressed.
    struct Press {
        Pointer pointer;
        Ref<Node> hit;   // the graphic under it
        Ref<Node> node;  // what answers
        Ref<ScrollView> inside, scrolls;
        bool decided = false;  // whether a scroll view takes it
    };
    // The last click, and the latest of the quick taps on its place since.
    struct Click {
        Ref<Node> node;
        Float2 position;
        double time = -1, last_tap = -1;
    };

    void takeReports();
    void takeReport(const Report& report);
    void press(const Touch& touch);
    void drag(Press& press, Float2 position);
    void release(Press press, bool cancelled);
    void decide(Press& press);
    bool followsClick(Float2 position) const;

    friend const std::vector<Touch>& touches();
    friend const Mouse& mouse();
    friend const Pointer& pointer();

    std::deque<Report> _reports;
    std::vector<std::string> _typed;
    std::optional<std::string> _composed;  // if it has changed
    std::vector<Touch> _touches;
    std::vector<Press> _presses;
    Click _last_click;
    Mouse _mouse;
    Pointer _pointer;  // of the event that is being told
    Ref<InputField> _focus;
};

// Of the running loop.
Input& input();

// The node or its nearest parent that answers pointer events; none when there is none.
Ref<Node> answering(Ref<Node> node);

}  // namespace tarnhold::engine

#pragma once

#include <string>

#include "core/base/Ptr.h"

namespace tarnhold::engine {

enum class KeyboardKind : int { plain, ascii, numbers, web, phone, name, mail };

struct KeyboardRequest {
    std::string text;  // what it starts with
    int limit = 0;     // UTF-16 units; 0: none
    KeyboardKind kind = KeyboardKind::plain;
    bool several_lines = false;
    bool secret = false;
    std::string placeholder;
};

// The keyboard of a phone. Here it is a line at the foot of the screen, which the machine's own keyboard writes into.
// The code that opened it looks at it until it is done.
class TouchKeyboard {
public:
    enum class Status { open, done, cancelled };

    static constexpr bool supported = true;
    // Closes the one that is open, which then counts as cancelled.
    static Shared<TouchKeyboard> open(const KeyboardRequest& request);
    static bool isOpen();
    void close() { end(Status::cancelled); }

    std::string text;
    Status status = Status::open;
    float height = 0;  // what it covers, in pixels from the foot of the screen

private:
    friend class KeyboardLine;
    void end(Status how);
};

}  // namespace tarnhold::engine

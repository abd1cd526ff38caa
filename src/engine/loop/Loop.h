#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/animation/Motion.h"
#include "engine/animation/Tween.h"
#include "engine/input/Input.h"
#include "engine/loop/Clocks.h"
#include "engine/loop/DelayedCalls.h"
#include "engine/loop/Routines.h"
#include "engine/objects/Scene.h"
#include "engine/sound/Sound.h"

namespace tarnhold::engine {

class Window;

// The frames of the process and all that lives in them. One at a time.
class Loop {
public:
    Loop();
    ~Loop();
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;
    static Loop& current();

    // Frames until quit(), at the device's frame rate.
    void run();
    void quit() { _running = false; }
    // Shows the picture from now on, and takes touches and keys. Without it the loop runs all the same.
    void openWindow(const std::string& title, int width = 0, int height = 0);
    // One frame of this many seconds, by hand.
    void step(double seconds) { step(seconds, seconds); }
    // In the background no frames run, and game time stands still.
    void setPaused(bool paused);

    Clocks clocks;
    Routines routines;
    DelayedCalls delayed_calls;
    Tweens tweens;
    Motions motions;
    Sound sound;
    Scene scene;
    Input input;

private:
    void step(double game_seconds, double real_seconds);
    void frame();
    void save();

    std::unique_ptr<Window> _window;
    bool _running = false;
    bool _paused = false;
    bool _inside = false;
};

// For classes with static state: takes it back when the loop ends, so that the next one starts anew.
void atWorldEnd(std::function<void()> reset);

}  // namespace tarnhold::engine

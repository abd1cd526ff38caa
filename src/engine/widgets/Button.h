#pragma once

#include <optional>

#include "engine/widgets/Control.h"
#include "engine/widgets/Text.h"

namespace tarnhold::engine {

class Button : public Control {
public:
    static constexpr Float2 natural_size{130, 32};

    std::string label;  // what it starts with
    std::string key;    // or the words of this key
    Ref<Text> label_text;
    float press_scale = 0.94f;                             // of its size, under a finger
    std::string sound = "snd_ui_outgame.button_click_01";  // the group that a tap plays
    HandlerList<> clicks;

    // As if a person had tapped it.
    void click();
    // Its present scale stays when the finger leaves.
    void keepScale() { _rest_scale.reset(); }

    void onLoaded() override;
    void onDisabled() override;
    void pointerDown(const Pointer& pointer) override;
    void pointerUp(const Pointer& pointer) override;
    void pointerClick(const Pointer& pointer) override;

    using MakesParts = Button;
    FIELDS(Button, label, key, label_text, press_scale, sound)

private:
    void springBack();

    std::optional<Float3> _rest_scale;  // while it is pressed
};

class Toggle : public Control {
public:
    static constexpr Float2 natural_size{32, 32};

    Ref<Graphic> mark;  // seen while it is on
    HandlerList<bool> changed;

    bool isOn() const { return on; }
    void set(bool value);
    void setSilently(bool value);

    void onLoaded() override;
    void onEnabled() override { setSilently(on); }
    void pointerClick(const Pointer& pointer) override;

    using MakesParts = Toggle;
    FIELDS(Toggle, on, mark)

private:
    bool on = false;
};

// From left to right.
class Slider : public Control {
public:
    static constexpr Float2 natural_size{140, 20};

    Ref<Node> fill, handle;   // follow the value
    bool shows_only = false;  // a gauge: it has no handle and lets touches through
    HandlerList<float> changed;

    float minimum() const { return min; }
    float maximum() const { return max; }
    void setRange(float minimum, float maximum);  // keeps the value inside
    float get() const { return value; }
    void set(float number);  // clamped to the range
    void setSilently(float number);
    float share() const;  // 0 to 1
    void setShare(float share) { set(min + (max - min) * share); }

    void onLoaded() override;
    void onEnabled() override { show(); }
    void pointerDown(const Pointer& pointer) override;
    void pointerDrag(const Pointer& pointer) override;
    bool takesDrag(Float2 direction) const override;

    using MakesParts = Slider;
    FIELDS(Slider, min, max, value, whole_numbers, shows_only, fill, handle)

private:
    void follow(const Pointer& pointer);
    void show();

    float min = 0, max = 1, value = 0;
    float _before = 0;  // when the finger came
    bool whole_numbers = false;
};

}  // namespace tarnhold::engine

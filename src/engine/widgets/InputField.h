#pragma once

#include <functional>
#include <string>

#include "engine/widgets/Control.h"

namespace tarnhold::engine {

class Text;

// A line, or some, that a person writes. Limits and validators count UTF-16 units, as the servers do.
class InputField : public Control {
public:
    static constexpr Float2 natural_size{200, 28};

    std::string placeholder;      // shown while it is empty
    std::string placeholder_key;  // or the words of this key
    int limit = 0;                // 0: none
    bool read_only = false;
    bool several_lines = false;
    bool secret = false;  // shows dots
    // What a unit becomes that is about to stand behind the text; 0 refuses it.
    std::function<char16_t(const std::string& text, char16_t unit)> validator;
    Ref<Text> shown;

    HandlerList<const std::string&> changed, ended;

    const std::string& get() const { return text; }
    void set(const std::string& written);  // tells `changed` when it differs
    void setSilently(const std::string& written);
    // From now on the keyboard writes here.
    void select();
    // The same, with its text marked: the next letter takes the place of all of it. The first tap changes nothing about
    // that, since who wants to write taps; the second one puts the caret behind the text.
    void selectAll();
    bool selected() const;

    // For the keyboard.
    void write(const std::string& typed);
    void compose(const std::string& unfinished);  // shown behind the text, and no part of it yet
    void takeKeys();
    void endWriting();

    void onLoaded() override;
    void onEnabled() override { show(); }
    void onLateFrame() override;
    void pointerClick(const Pointer& pointer) override;

    using MakesParts = InputField;
    FIELDS(InputField, text, placeholder, placeholder_key, limit, read_only, several_lines, secret, shown)

private:
    std::string accepted(const std::string& before, const std::string& typed) const;
    void show();
    bool takeMark();

    std::string text, _composed;
    bool _caret = false, _marked = false, _newly_marked = false;
};

}  // namespace tarnhold::engine

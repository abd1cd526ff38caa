#pragma once

#include <functional>
#include <string>

#include "core/text/WhiteSpace.h"
#include "engine/Names.h"
#include "engine/objects/ComponentSingleton.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/TouchKeyboard.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

// Opens the touch keyboard and watches it for the field that asked.
class ScreenKeyboardManager : public ComponentSingleton<ScreenKeyboardManager>, public Resettable {
public:
    using TextCallback = std::function<void(const std::string&)>;

    static Ref<ScreenKeyboardManager> instance() { return Instance(); }

    // Nothing while a keyboard is open. The target is kept above the keyboard. When it is cancelled, `changed` gets the
    // first text back, and `done` doesn't come.
    static void Show(TextCallback done, const engine::KeyboardRequest& request, Ref<Node> target = {},
                     TextCallback changed = {});

    // Ends the writing as OK does, unless nothing was written.
    void accept();

    void onFrame() override;
    void reset() override;

private:
    struct Writing {
        Shared<engine::TouchKeyboard> keyboard;
        std::string begun_with, text;
        TextCallback done, changed;
        Ref<Node> target;
        Float2 target_position;
    };
    void lift();
    Writing finish();

    Writing _writing;
};

struct InputFieldValidator {
    // For InputField::validator: refuses the halves of surrogate pairs, what nobody sees, and what would be a box.
    // Spaces are of one kind.
    static char16_t normalValidate(const std::string& text, char16_t unit) {
        if ((unit >= 0xD800 && unit <= 0xDFFF) || isInvisible(unit)) return u'\0';
        if (isWhiteSpace(unit)) return unit == u'\n' ? unit : u' ';
        return engine::isDrawn(unit) ? unit : u'\0';
    }
};

}  // namespace tarnhold

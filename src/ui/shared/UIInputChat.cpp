/*
 * Asks for a line of text and passes it on once the guild's check accepts it; a refused text
 * leaves the window open.
 */
#include "ui/shared/UIInputChat.h"

#include "engine/widgets/InputField.h"
#include "ui/guild/home/UIGuild.h"

namespace tarnhold {

void UIInputChat::Show(Written written) {
    _written = std::move(written);
    input_field->set({});
    Show();
    input_field->select();
}

void UIInputChat::OnBtnConfirm() {
    std::string text = input_field->get();
    if (!UIGuild::instance()->CheckMessage(text, 1)) return;
    Hide();
    // The callback is taken out before it runs, so it may call Show with a new one.
    if (const Written written = std::exchange(_written, {})) written(text);
}

}  // namespace tarnhold

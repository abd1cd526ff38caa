/*
 * Reduces pointer events to pairs of pressed and released: _down lets a second press pass unheard,
 * and a release is told once, also when the button is disabled while held.
 */
#include "ui/framework/widgets/DButton.h"

namespace tarnhold {

void DButton::pointerDown(const engine::Pointer& pointer) {
    Button::pointerDown(pointer);
    if (pointer.interactable && usable() && !std::exchange(_down, true)) pressed();
}

void DButton::pointerUp(const engine::Pointer& pointer) {
    Button::pointerUp(pointer);
    letGo();
}

void DButton::onDisabled() {
    Button::onDisabled();
    letGo();
}

void DButton::letGo() {
    if (std::exchange(_down, false)) released();
}

}  // namespace tarnhold

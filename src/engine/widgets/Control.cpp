/*
 * Decides whether a control may be operated, shades its graphic to match and runs the operations
 * bound to it. The shade is worked out anew at every late frame, so other code can change
 * `interactable` directly and needn't ask for a redraw.
 */
#include "engine/widgets/Control.h"

#include "engine/loop/Guard.h"
#include "engine/objects/Node.h"
#include "engine/picture/Canvas.h"
#include "engine/widgets/Image.h"

namespace tarnhold::engine {
namespace {
constexpr Color pale{0.75f, 0.75f, 0.75f, 0.5f}, pressed_down{0.78f, 0.78f, 0.78f, 1};
}

bool Control::usable() const {
    if (!interactable || !active()) return false;
    // One active group with its flag off is enough to block the control, on its own node or on one
    // above.
    for (Ref<Node> at = node(); at; at = at->parent())
        for (const auto& component : at->ownComponents())
            if (component->type().role == Role::group && component->active() &&
                !static_cast<const CanvasGroup&>(*component).interactable)
                return false;
    return true;
}

void Control::onLateFrame() {
    showState();
}

// It may go while a finger is on it, or by its own click.
void Control::onDisabled() {
    _pressed = false;
    showState();
}

void Control::showState() {
    // Being off wins over being pressed. Groups above have no part in the shade.
    if (target) target->shade = !interactable ? pale : _pressed ? pressed_down : Color();
}

void Control::callPresses(const MessageValue& value) {
    // A copy, since an operation may change the list while it is walked.
    for (const Press& press : std::vector(presses)) {
        if (!press.target) continue;
        Component& component = *press.target;
        for (const Operation& button : component.type().buttons) {
            if (button.name != press.operation) continue;
            guard(component, press.operation,
                  [&] { button.call(component, button.takes_int ? MessageValue(press.number) : value); });
            break;
        }
    }
}

// A graphic that is already there comes back as it is, and the arguments go unused.
Ref<Graphic> Control::backing(const std::string& frame, Color color, float round) {
    if (const Ref<Graphic> there = node()->get<Graphic>()) return there;
    const Ref<Image> image = node()->add<Image>();
    image->dress(frame, color, round);
    return image;
}

}  // namespace tarnhold::engine

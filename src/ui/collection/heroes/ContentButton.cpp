/*
 * Shows the lock and greys a button's graphics while its content is closed, and leaves the button
 * able to take taps.
 */
#include "ui/collection/heroes/ContentButton.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/runes/UIRunePreview.h"

namespace tarnhold {

using namespace collection;

void ContentButton::setEnabled(bool enabled) {
    content_enabled = enabled;
    setShown(icon_lock, !enabled);
    // Inactive graphics count too, and the lock keeps its own colours.
    for (const auto& graphic : btn->node()->below<engine::Graphic>(Inactive::count))
        graphic->material = enabled || graphic.as<Image>() == icon_lock ? nullptr : Const::Material_Grayscale_Bright;
}

Ref<UIRuneNotice> ContentButton::notice() const {
    return btn->node()->below<UIRuneNotice>(Inactive::count).at(0);
}

}  // namespace tarnhold

/*
 * Switches the look and the input of whole parts of a screen, and turns server time into the
 * player's. The functions that walk down from a node count hidden nodes too, so that a part shown
 * later already has the right state. setUsable and setInteractable both grey the button through
 * setGray and differ in how they shut it.
 */
#include "ui/framework/base/ScreenTools.h"

#include <cmath>

#include "engine/picture/PresentationHandles.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/framework/widgets/DImage.h"
#include "ui/framework/widgets/Transitions.h"

namespace tarnhold {

void setGray(Ref<Node> node, bool gray) {
    for (const Ref<Image>& image : node->below<Image>(Inactive::count)) {
        // Taking the grey back leaves a null material, so a glow would lose one of its own; it is
        // only switched off and on.
        if (image->node()->get<UIAdditiveEffect>())
            image->setEnabled(!gray);
        else
            image->material = gray ? Const::Material_Grayscale : nullptr;
    }
    for (const Ref<Text>& text : node->below<Text>(Inactive::count))
        text->material = gray ? Const::Material_GrayscaleText : nullptr;
}

void setGrayEach(std::initializer_list<Ref<engine::Graphic>> graphics, bool gray) {
    for (const auto& graphic : graphics) {
        if (!graphic) continue;
        const auto& material = graphic.as<Text>() ? Const::Material_GrayscaleText : Const::Material_Grayscale;
        graphic->material = gray ? material : nullptr;
    }
}

void setUsable(Ref<Button> button, bool usable) {
    if (!button) return;
    button->setEnabled(usable);
    setGray(button->node(), !usable);
}

void setInteractable(Ref<Button> button, bool interactable) {
    if (!button) return;
    button->interactable = interactable;
    setGray(button->node(), !interactable);
}

void enableButtons(Ref<Node> node, bool enabled) {
    for (const Ref<Button>& button : node->below<Button>(Inactive::count)) button->setEnabled(enabled);
}

void lockAppearing(Ref<Node> node, bool locked) {
    for (const Ref<ShowAnimation>& slide : node->below<ShowAnimation>(Inactive::count)) slide->lock_appear = locked;
}

void setOnlyClick(Ref<Button> button, std::function<void()> action) {
    button->presses.clear();
    button->clicks.set({button.get(), 0, std::move(action)});
}

void onPress(Ref<Node> node, std::function<void()> down, std::function<void()> up) {
    const auto events = node->getOrAdd<engine::PointerEvents>();
    events->down.add(events, 0, [down](const auto&) { down(); });
    if (up) events->up.add(events, 0, [up](const auto&) { up(); });
}

// All time zones lie on quarters of an hour.
DateTime inLocalTime(DateTime utc) {
    // The two clocks are read one after the other, so the difference can be slightly off. For
    // 5.4999 hours, times 4 is 21.9996, rounded 22, and 22 times 900 seconds is 5 hours 30
    // minutes.
    const double hours_ahead = (DateTime::localNow() - DateTime::utcNow()).totalHours();
    return utc + TimeSpan::fromSeconds(std::round(hours_ahead * 4) * 900);
}

}  // namespace tarnhold

#include "ui/framework/base/UIBlurredBackground.h"

#include <cmath>

#include "engine/picture/Canvas.h"
#include "engine/picture/Picture.h"
#include "ui/framework/base/UIOverlay.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {
namespace {
constexpr int blur_reach = 3;
constexpr Color veil = Color::fromBytes(17, 16, 29, 216);  // that of the style "dim"
bool is_taking_snapshot = false;

// A snapshot doesn't any more once the game's window has changed its shape.
bool fits(const engine::Texture& picture, const engine::Rect& place) {
    const float shape = static_cast<float>(picture.width) / static_cast<float>(picture.height);
    return std::abs(shape * place.height() / place.width() - 1) < 0.02f;
}

// The veil over a screen that waits for the server, hints and toasts: they go before the window does.
std::vector<Ref<Canvas>> passingCanvases() {
    std::vector<Ref<Canvas>> passing = engine::sceneTop().below<Canvas>(Inactive::skip);
    std::erase_if(passing, [](const Ref<Canvas>& canvas) {
        const auto order = static_cast<TopOrder>(canvas->order);
        return !canvas->active() || canvas->layer != engine::Layer::TopLayer || order == TopOrder::boxes ||
               order == TopOrder::lifted_bar;
    });
    return passing;
}
}  // namespace

void UIBlurredBackground::SnapScreen() {
    const std::vector<Ref<Canvas>> passing = passingCanvases();
    for (const Ref<Canvas>& canvas : passing) canvas->setEnabled(false);
    sprite = nullptr;
    is_taking_snapshot = true;
    texture = engine::snapScreen(0.5f, blur_reach, node()->parent());
    is_taking_snapshot = false;
    for (const Ref<Canvas>& canvas : passing) canvas->setEnabled(true);
}

void UIBlurredBackground::SetDisable() {
    _keep = false;
    if (!node()->activeInScene()) texture = nullptr;
}

void UIBlurredBackground::onHidden() {
    if (!_keep) texture = nullptr;
}

void UIBlurredBackground::draw(engine::Brush& brush) {
    if (texture && fits(*texture, node()->rect())) Image::draw(brush);
    // Windows over windows dim the rest once, not each anew until it is black.
    if (is_taking_snapshot) return;
    brush.quad(nullptr, node()->rect(), {{0, 0}, {1, 1}}, {veil.r, veil.g, veil.b, veil.a * color.a});
}

// Screens are also enabled while the scene is set up.
void UIVeil::onEnabled() {
    if (UISingletonBase::singletons_initialized) SnapScreen();
}

}  // namespace tarnhold

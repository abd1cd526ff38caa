/*
 * Keeps a stack of covered screens, each with the textures its blurred backgrounds had when it was
 * pushed. Show_UI drops the screens that are gone, takes the last one left, puts its textures back
 * and then calls ComeBackTurnOn.
 */
#include "ui/framework/base/TurnOnManager.h"

#include <map>
#include <vector>

#include "engine/picture/Texture.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/base/UIBlurredBackground.h"

namespace tarnhold {
namespace {

struct CoveredScreen {
    Ref<UIBase> screen;
    // What lay behind it. When it comes back, the screen that covers it is still in the picture.
    std::vector<std::pair<Ref<UIBlurredBackground>, Shared<engine::Texture>>> snapshots;
};
std::vector<CoveredScreen> covered;

}  // namespace

void TurnOnManager::push(Ref<UIBase> screen) {
    CoveredScreen& entry = covered.emplace_back(screen);
    // Backgrounds of another screen nested below this one are left out.
    for (const auto& background : screen->node()->below<UIBlurredBackground>(Inactive::count))
        if (background->texture && background->node()->above<UIBase>() == screen)
            entry.snapshots.emplace_back(background, background->texture);
}

void TurnOnManager::Show_UI() {
    std::erase_if(covered, [](const CoveredScreen& entry) { return !entry.screen; });
    if (covered.empty()) return;
    // The entry leaves the stack before its screen comes back, so ComeBackTurnOn may push or clear
    // without touching it.
    const CoveredScreen entry = std::move(covered.back());
    covered.pop_back();
    for (const auto& [background, texture] : entry.snapshots)
        if (background) background->texture = texture;
    entry.screen->ComeBackTurnOn();
}

void TurnOnManager::StackClear() {
    covered.clear();
}

}  // namespace tarnhold

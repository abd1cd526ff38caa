#include "ui/framework/base/TurnOnManager.h"

#include <vector>

#include "ui/framework/base/UIBase.h"
#include "ui/framework/base/UIBlurredBackground.h"

namespace tarnhold {
namespace {
std::vector<Ref<UIBase>> covered;
}

void TurnOnManager::push(Ref<UIBase> screen) {
    covered.push_back(screen);
}

void TurnOnManager::Show_UI() {
    std::erase(covered, nullptr);
    if (covered.empty()) return;
    const Ref<UIBase> screen = covered.back();
    covered.pop_back();
    for (const auto& background : screen->node()->below<UIBlurredBackground>(Inactive::count))
        if (!background->texture && background->node()->above<UIBase>() == screen) background->SnapScreen();
    screen->ComeBackTurnOn();
}

void TurnOnManager::StackClear() {
    covered.clear();
}

}  // namespace tarnhold

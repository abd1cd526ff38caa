#include "ui/framework/popups/BackKeyManager.h"

#include "engine/device/Device.h"
#include "engine/widgets/TouchKeyboard.h"
#include "platform/StandInPanel.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/base/UIScreenLock.h"
#include "ui/framework/popups/UIPopupRoot.h"

namespace tarnhold {
namespace {

// In the order in which they are tried.
constexpr std::string_view ways_back[]{"OnBtnBackButton", "OnBackButton", "OnBtnBack", "OnBtnClose", "OnClose"};

const engine::Operation* wayBack(const UIBase& screen) {
    if (!screen.use_back_key || screen.isClosing()) return nullptr;
    // The name decides before the list does: OnBtnBackButton among the calls wins over OnClose
    // among the buttons.
    for (const std::string_view name : ways_back)
        for (const auto* list : {&screen.type().buttons, &screen.type().calls})
            for (const engine::Operation& operation : *list)
                if (operation.name == name) return &operation;
    return nullptr;
}

Ref<UIBase> screenInFront() {
    Ref<UIBase> front;
    // With >= the later of two screens of equal order wins.
    for (const Ref<UIBase>& screen : engine::sceneTop().below<UIBase>(Inactive::skip))
        if (wayBack(*screen) && (!front || screen->showOrder() >= front->showOrder())) front = screen;
    return front;
}

}  // namespace

void BackKeyManager::onFrame() {
    if (engine::keyPressed("Escape")) goBack();
}

void BackKeyManager::goBack() {
    if (const Ref<StandInPanel> asked = StandInPanel::shown()) return asked->OnBtnNo();
    if (const Ref<UIPopup> box = UIPopupRoot::newest()) return box->OnBackKey();
    if (UIScreenLock::blocks() || engine::TouchKeyboard::isOpen() || uiHost().isBackKeyForbidden()) return;
    // screenInFront gives only screens with a way back, so this is not null.
    if (const Ref<UIBase> screen = screenInFront()) return wayBack(*screen)->call(*screen, 0);
    if (!uiHost().closeSideMenu()) UIPopupRoot::SpawnQuitPopup();
}

}  // namespace tarnhold

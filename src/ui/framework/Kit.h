#pragma once

// What the .cpp of nearly every screen needs: widgets, texts, pictures, sounds, boxes, toasts and the lock. Views of
// cards and heroes, flying icons and keyboards have headers of their own.

#include "app/sound/SoundControl.h"
#include "core/constants/GameConst.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/scene/SceneObjectCache.h"
#include "engine/scene/SceneUtility.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/base/TurnOnManager.h"
#include "ui/framework/base/UIAnimation.h"
#include "ui/framework/base/UIBlurredBackground.h"
#include "ui/framework/base/UIScreenLock.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/framework/icons/Others_IconsData_Manager.h"
#include "ui/framework/icons/Others_UIData_Manager.h"
#include "ui/framework/popups/UIInform.h"
#include "ui/framework/popups/UIPopupRoot.h"
#include "ui/framework/widgets/DButton.h"
#include "ui/framework/widgets/DImage.h"
#include "ui/framework/widgets/DText.h"

namespace tarnhold {

using Icons = Others_IconsData_Manager;
using UIData = Others_UIData_Manager;

// The text of a key, formatted when there are arguments.
template <class... Args>
std::string uiText(std::string_view key, const Args&... arguments) {
    if constexpr (sizeof...(Args) == 0)
        return StringManager::FindUIString(key);
    else
        return StringManager::FormatUIString(key, arguments...);
}

// Shows or hides a node, or that of a component. None is no error.
inline void setShown(Ref<Node> node, bool shown) {
    if (node) node->setActive(shown);
}
inline void setShown(Ref<Component> component, bool shown) {
    if (component) component->node()->setActive(shown);
}

}  // namespace tarnhold

#pragma once

// What the .cpp of nearly every screen needs: widgets, texts, pictures, sounds, boxes, toasts and the lock. Views of
// cards and heroes, flying icons and keyboards have headers of their own.

#include <algorithm>
#include <initializer_list>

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
#include "ui/framework/icons/IconData.h"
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

// ---- texts

// The text of a key, formatted when there are arguments.
template <class... Args>
std::string uiText(std::string_view key, const Args&... arguments) {
    if constexpr (sizeof...(Args) == 0)
        return StringManager::FindUIString(key);
    else
        return StringManager::FormatUIString(key, arguments...);
}

// "12,480"
inline std::string grouped(FormatArgument number) {
    return numberText(number, "N0");
}
// "x3", "x1,000"
inline std::string times(FormatArgument count) {
    return "x" + grouped(count);
}
// "3h 20m left"
inline std::string timeLeft(TimeSpan span) {
    return uiText("TIME_STRING_REMAIN", StringManager::MakeTimeSpanString(span));
}

// ---- toasts, by the key of their text

template <class... Args>
void inform(std::string_view key, const Args&... arguments) {
    UIInform::Single(UIInform::Type_Info, uiText(key, arguments...));
}
template <class... Args>
void warn(std::string_view key, const Args&... arguments) {
    UIInform::Single(UIInform::Type_Warn, uiText(key, arguments...));
}

// ---- parts of a screen, besides setShown and showAll

// Only the part at this place.
void showOnly(const auto& parts, int place) {
    for (int at = 0; const auto& part : parts) setShown(part, at++ == place);
}
void hideEach(const auto&... parts) {
    (setShown(parts, false), ...);
}

// All tabs look alike, whatever file draws them.
inline void showTab(Ref<Image> board, bool chosen) {
    setSprite(board, chosen ? "tab:heather" : "tab:slate");
}
// The chosen one lies in front.
void showTabs(const auto& boards, int chosen) {
    for (int at = 0; const Ref<Image>& board : boards) {
        const bool on = at++ == chosen;
        showTab(board, on);
        on ? board->node()->moveLast() : board->node()->moveFirst();
    }
}

inline void setText(Ref<Text> label, std::string text) {
    if (label) label->text = std::move(text);
}
inline void showText(Ref<Text> label, std::string text) {
    setShown(label, true);
    setText(label, std::move(text));
}

// ---- other screens

template <class Screen>
void hideIfShown() {
    if (Screen::isShown()) Screen::instance()->Hide();
}
// They come back when the screen that covers them closes.
template <class... Screens>
void coverIfShown() {
    ((Screens::isShown() ? Screens::instance()->PushTurnOn() : void()), ...);
}

// ---- for conditions

inline bool isAnyOf(int value, std::initializer_list<int> values) {
    return std::ranges::find(values, value) != values.end();
}

}  // namespace tarnhold

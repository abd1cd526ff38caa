#pragma once

#include "engine/objects/Ref.h"

namespace tarnhold {

class UIBase;

// The screens that have made way for others, by PushTurnOn.
class TurnOnManager {
public:
    static void push(engine::Ref<UIBase> screen);
    // Brings the last one back that still exists.
    static void Show_UI();
    static void StackClear();
};

}  // namespace tarnhold

#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Says that the match runs with its debugging aids.
class UIBattleDebug : public UIWindow<UIBattleDebug> {};

}  // namespace tarnhold

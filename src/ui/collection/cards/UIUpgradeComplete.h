#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIUpgradeComplete : public UnbuiltScreen<UIUpgradeComplete> {};

}  // namespace tarnhold

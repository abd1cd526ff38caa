#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UILeagueMilestones : public UnbuiltScreen<UILeagueMilestones> {};

}  // namespace tarnhold

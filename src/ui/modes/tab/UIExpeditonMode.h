#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIExpeditonMode : public UnbuiltScreen<UIExpeditonMode> {};

}  // namespace tarnhold

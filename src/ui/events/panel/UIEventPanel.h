#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIEventPanel : public UnbuiltScreen<UIEventPanel> {};

}  // namespace tarnhold

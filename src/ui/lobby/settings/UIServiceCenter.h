#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIServiceCenter : public UnbuiltScreen<UIServiceCenter> {};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIOption2 : public UnbuiltScreen<UIOption2> {};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UINotice : public UnbuiltScreen<UINotice> {};

}  // namespace tarnhold

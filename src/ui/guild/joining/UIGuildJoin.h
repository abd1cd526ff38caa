#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIGuildJoin : public UnbuiltScreen<UIGuildJoin> {};

}  // namespace tarnhold

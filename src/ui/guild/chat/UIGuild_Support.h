#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIGuild_Support : public UnbuiltScreen<UIGuild_Support> {};

}  // namespace tarnhold

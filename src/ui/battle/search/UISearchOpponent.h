#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISearchOpponent : public UnbuiltScreen<UISearchOpponent> {};

}  // namespace tarnhold

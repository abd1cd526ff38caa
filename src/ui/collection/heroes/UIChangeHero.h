#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIChangeHero : public UnbuiltScreen<UIChangeHero> {};

}  // namespace tarnhold

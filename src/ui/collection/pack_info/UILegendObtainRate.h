#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UILegendObtainRate : public Component {
public:
};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISelectCardDeck : public UnbuiltScreen<UISelectCardDeck> {
public:
};

}  // namespace tarnhold

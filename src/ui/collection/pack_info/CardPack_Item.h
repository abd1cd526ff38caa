#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class CardPack_Item : public Component {
public:
    void Setup(int reward_type, int ref_id) { unbuilt("CardPack_Item::Setup"); }
};

}  // namespace tarnhold

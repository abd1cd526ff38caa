#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICashShop_CardPack_Banner : public Component {
public:
    void RefreshItem() { unbuilt("UICashShop_CardPack_Banner::RefreshItem"); }
};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICardPackInfo_Item : public Component {
public:
    void Setup(const std::string& count, const std::string& rarity, Shared<Sprite> icon) {
        unbuilt("UICardPackInfo_Item::Setup");
    }
};

}  // namespace tarnhold

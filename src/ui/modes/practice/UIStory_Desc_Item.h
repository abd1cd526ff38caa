#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RefHonorStoryMission;

class UIStory_Desc_Item : public Component {
public:
    void SetupForBanner(const Row<RefHonorStoryMission>& mission, int sub_seq) {
        unbuilt("UIStory_Desc_Item::SetupForBanner");
    }
};

}  // namespace tarnhold

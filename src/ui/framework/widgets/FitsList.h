#pragma once

#include "engine/Names.h"

namespace tarnhold {

// Takes off a window what its list leaves empty. What stands above the list moves down, what stands below it up.
class FitsList : public Component {
public:
    Ref<ScrollView> list;
    Ref<Node> window;
    float least = 120;  // that the list keeps, so that an empty one has room to say so

    void onLateFrame() override;

    FIELDS(FitsList, list, window, least)

private:
    void takeOff(float height);

    float _taken = 0;
};

}  // namespace tarnhold

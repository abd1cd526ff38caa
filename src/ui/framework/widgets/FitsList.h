#pragma once

#include "engine/Names.h"

namespace tarnhold {

// Shrinks a window by the room that its list leaves empty: what stands above the list moves down, what stands below
// it moves up.
class FitsList : public Component {
public:
    Ref<ScrollView> list;
    Ref<Node> window;
    float least = 120;  // the list's smallest height: an empty one says so in it

    void onLateFrame() override;

    FIELDS(FitsList, list, window, least)

private:
    void takeOff(float height);

    float _taken = 0;
};

}  // namespace tarnhold

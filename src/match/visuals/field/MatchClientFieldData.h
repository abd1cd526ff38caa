#pragma once

#include "match/visuals/Forward.h"

namespace tarnhold {

// The rectangles of the scene that a match is measured by.
class MatchClientFieldData : public Component {
public:
    Ref<Node> zoom_root;
    Ref<Node> logic_field;
    FIELDS(MatchClientFieldData, zoom_root, logic_field)

    static Ref<MatchClientFieldData> getSingleton() { return _instance; }
    void onCreated() override { _instance = this; }

private:
    static inline Ref<MatchClientFieldData> _instance;
};

}  // namespace tarnhold

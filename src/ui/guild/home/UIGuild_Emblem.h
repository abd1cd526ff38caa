#pragma once

#include "engine/Names.h"

namespace tarnhold {

// A guild's symbol on its ground. Its template is "guild_emblem".
class UIGuild_Emblem : public Component {
public:
    static constexpr int unchanged = -1;

    Ref<Image> img_emblem_bg, img_emblem;  // either may be none

    void Setup(int idx_bg, int idx_symbol);
    int index_bg() const { return _index_bg; }
    int index_symbol() const { return _index_symbol; }

    FIELDS(UIGuild_Emblem, img_emblem_bg, img_emblem)

private:
    int _index_bg = 0, _index_symbol = 0;
};

}  // namespace tarnhold

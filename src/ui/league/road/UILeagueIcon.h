#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UILeagueIcon : public Component {
public:
    void Setup(int league_id) { unbuilt("UILeagueIcon::Setup"); }
    void Clear() { unbuilt("UILeagueIcon::Clear"); }
};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICastleUpgrade : public UnbuiltScreen<UICastleUpgrade> {
public:
    void Show_CastleUpgrade() { unbuilt("UICastleUpgrade::Show_CastleUpgrade"); }
};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIRankUp : public UnbuiltScreen<UIRankUp> {
public:
    void InitLeaugeId() { unbuilt("UIRankUp::InitLeaugeId"); }
    void RankUpTest() { unbuilt("UIRankUp::RankUpTest"); }
};

}  // namespace tarnhold

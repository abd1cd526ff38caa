#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RewardDataSetForClient;

class UISeasonEnd : public UnbuiltScreen<UISeasonEnd> {
public:
    bool is_product = false;
    int cur_score = 0;
    using UIBase::Show;
    void Show(const Shared<RewardDataSetForClient>& reward_set) {
        unbuilt("UISeasonEnd::Show");
        is_product = false;
    }
    void ShowTest() { unbuilt("UISeasonEnd::ShowTest"); }
};

}  // namespace tarnhold

#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIProfile : public UnbuiltScreen<UIProfile> {
public:
    void SetMyInfo(int page) { unbuilt("UIProfile::SetMyInfo"); }
    void OnBtnClose() { unbuilt("UIProfile::OnBtnClose"); }
    void SetOtherInfo(const std::string& name, int score, int user_id, int page, std::int64_t match_id) {
        unbuilt("UIProfile::SetOtherInfo");
    }
};

}  // namespace tarnhold

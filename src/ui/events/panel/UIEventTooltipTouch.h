#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Explains a reward while a finger rests on it. It listens to the PointerEvents of its node.
class UIEventTooltipTouch : public Component {
public:
    static constexpr int purchase_points = -1;  // in place of a reward type

    void SetText(int reward_type, int ref_id);
    void SetText(const std::string& title, const std::string& desc);
    void OnClick_Down(Ref<Node> tr);
    void OnClick_Up();

    void onStart() override;

private:
    Shared<ITooltipData> tooltip_data;
};

}  // namespace tarnhold

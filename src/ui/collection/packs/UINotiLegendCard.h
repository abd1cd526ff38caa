#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIDeck_SlotRow_Item;

// Shows a newcomer, once a day, the legendary card that waits on the league road.
class UINotiLegendCard : public UIWindow<UINotiLegendCard> {
public:
    Ref<UIDeck_SlotRow_Item> item_target;
    Ref<Text> txt_desc;

    void InitUserData() override;
    // Shows it when it is due, as soon as no search or promotion is in the way.
    void Check_N_Show();
    void Setup(int ref_actor_id);
    // Not again before tomorrow.
    void SetLocal();

    void OnBtnClose() { Hide(); }
    void OnBtnMileStone();

    FIELDS(UINotiLegendCard, item_target, txt_desc)
    BUTTONS(UINotiLegendCard, OnBtnClose, OnBtnMileStone)

private:
    static constexpr int legend_card_id = 302, cond_max_point = 150;

    int cond_min_point = 40;
};

}  // namespace tarnhold

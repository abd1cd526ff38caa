#pragma once

#include "engine/loop/Routine.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// A tip that stops the match for a moment and points at up to three slots of the hand.
class UISingleModeTips : public UIBase {
public:
    static constexpr int deck_return_id = -10;  // in place of a slot: the return button

    Ref<Text> txt_text;
    std::array<Ref<Node>, 3> tr_arrow_slot;

    void Init();
    // Other negative slots show no arrow.
    void ShowText(const std::string& text, int slot1_id, int slot2_id, int slot3_id);
    void Show() override;
    void Hide() override;
    void onDisabled() override { release(); }
    bool is_show() const { return isOpen() && _show_state; }

    void OnBtnClose() { _show_state = false; }
    void OnReturnStart();
    void OnDeckSelected(int slot_contain_id);

    FIELDS(UISingleModeTips, txt_text, tr_arrow_slot)
    BUTTONS(UISingleModeTips, OnBtnClose)

private:
    void point(std::size_t arrow, int slot_id);
    Routine hideInTime();
    void release();

    float _tooltip_time = 0;
    double _next_hide_time = 0;  // in real time
    bool _show_state = false;
    std::optional<float> orgin_time_scale;  // while the match is stopped
    std::array<int, 3> slot_target_ids{};
    engine::RoutineHandle _hiding;
};

}  // namespace tarnhold

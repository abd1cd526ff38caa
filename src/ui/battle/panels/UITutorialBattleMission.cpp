/*
 * Runs one tutorial task from its banner to its end. SetupMission shows the banner at count 0, the
 * caller reports totals to OnCounting, and reaching the goal plays a sound and starts the hide
 * animation through the owner.
 */
#include "ui/battle/panels/UITutorialBattleMission.h"

#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UITutorialBattleMissionSlot::SetupMission(const std::string& title, int achive_count) {
    txt_mission->text = title;
    _achivable_count = achive_count;
    set_current_count(0);
}

void UITutorialBattleMissionSlot::OnCounting(int value) {
    // The value is the total so far, not a step, and repeating it does nothing.
    if (value == _current_count) return;
    set_current_count(value);
    if (!is_achive()) return;
    SoundControl::PlayUISound(Const::UISound_luckyspin_get_02);
    mission_owner->OnAchiveMission(this);
}

void UITutorialBattleMissionSlot::set_current_count(int value) {
    // The count stops at the goal: 7 of 5 is shown as 5 / 5.
    _current_count = std::min(value, _achivable_count);
    txt_mission_value->text = formatText("{0} / {1}", _current_count, _achivable_count);
}

Ref<UITutorialBattleMissionSlot> UITutorialBattleMission::SetupMission(int str_type, int str_id, int achive_count) {
    // A banner that is still up, perhaps halfway through hiding, has its animator reset so that it
    // starts afresh.
    if (node()->active()) node()->get<Animator>()->rebind();
    node()->setActive(true);
    mission_slot->mission_owner = this;
    mission_slot->SetupMission(StringManager::FindString(str_type, str_id), achive_count);
    SoundControl::PlayUISound(Const::UISound_UI_Confirmation_03);
    return mission_slot;
}

void UITutorialBattleMission::OnAchiveMission(Ref<UITutorialBattleMissionSlot>) {
    fire(node()->get<Animator>(), "hide");
}

}  // namespace tarnhold

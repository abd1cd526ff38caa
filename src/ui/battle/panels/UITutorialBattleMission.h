#pragma once

#include "engine/Names.h"

namespace tarnhold {

class UITutorialBattleMission;

// A task of the tutorial, and how often it has been done.
class UITutorialBattleMissionSlot : public Component {
public:
    Ref<Text> txt_mission, txt_mission_value;
    Ref<UITutorialBattleMission> mission_owner;

    void SetupMission(const std::string& title, int achive_count);
    void OnCounting(int value);

    int achivable_count() const { return _achivable_count; }
    int current_count() const { return _current_count; }
    bool is_achive() const { return _current_count >= _achivable_count; }

    FIELDS(UITutorialBattleMissionSlot, txt_mission, txt_mission_value)

private:
    void set_current_count(int value);

    int _achivable_count = 0, _current_count = 0;
};

// The banner of such a task. It leaves by itself when the task is done.
class UITutorialBattleMission : public Component {
public:
    Ref<UITutorialBattleMissionSlot> mission_slot;

    // The caller counts on the slot that this returns.
    Ref<UITutorialBattleMissionSlot> SetupMission(int str_type, int str_id, int achive_count);
    void OnAchiveMission(Ref<UITutorialBattleMissionSlot> slot);
    void OnHideComplete() { node()->setActive(false); }
    void ClearMissions() {}

    FIELDS(UITutorialBattleMission, mission_slot)
    CALLS(UITutorialBattleMission, OnHideComplete)
};

}  // namespace tarnhold

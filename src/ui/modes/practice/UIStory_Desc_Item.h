/*
 * Shows one story mission as a row with its number, condition, count and gauge. Both setup methods
 * end in show, which also records the state that current_state returns.
 */
#pragma once

#include "engine/Names.h"

namespace tarnhold {

struct RefHonorStoryMission;
struct UserHonorStoryMission;

// One mission of a hero's story.
class UIStory_Desc_Item : public Component {
public:
    enum class State : int { CLEAR, PROCEEDING, LOCK };

    Ref<Text> txt_chapter, txt_mission_desc, txt_clear_count;
    Ref<Node> txt_complete;
    Ref<Image> img_gauge, img_base;

    void Setup(const Row<RefHonorStoryMission>& mission, const Shared<UserHonorStoryMission>& user_mission,
               int chapter_number);
    // As just completed.
    void SetupForBanner(const Row<RefHonorStoryMission>& mission, int sub_seq);
    State current_state() const { return _current_state; }

    FIELDS(UIStory_Desc_Item, txt_chapter, txt_mission_desc, txt_clear_count, txt_complete, img_gauge, img_base)

private:
    void show(const RefHonorStoryMission& mission, int number, State state, int count);

    // LOCK until a mission is first shown; a setup without a mission leaves it unchanged.
    State _current_state = State::LOCK;
};

}  // namespace tarnhold

/*
 * Fills a folding list with the missions of a story and draws each one as locked, in progress or
 * cleared. The list's Setup takes pooled rows, hands each its mission with the player's progress,
 * and measures the finished content so that Show can unfold to that height; Setup therefore comes
 * before Show. A row can also be filled alone for a banner, where it counts as cleared.
 */
#include "ui/modes/practice/UIStory_Desc.h"

#include "refdata/lobby/RefHonor.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/practice/UIStory_Desc_Item.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

namespace {

// RefHonorStoryMission::sub_step_display_known
constexpr int condition_secret = 1, story_hidden = 2;

}  // namespace

// Progress is a single mission number that each row compares with its own: at 3, missions 1 and 2
// are cleared, 3 is in progress and 4 is locked.
void UIStory_Desc_Item::Setup(const Row<RefHonorStoryMission>& mission,
                              const Shared<UserHonorStoryMission>& user_mission, int chapter_number) {
    node()->setActive(mission && user_mission);
    if (!node()->active()) return;
    const int reached = user_mission->mission_no;
    show(*mission, chapter_number,
         reached < mission->no    ? State::LOCK
         : reached == mission->no ? State::PROCEEDING
                                  : State::CLEAR,
         user_mission->count);
}

void UIStory_Desc_Item::SetupForBanner(const Row<RefHonorStoryMission>& mission, int sub_seq) {
    node()->setActive(mission != nullptr);
    if (mission) show(*mission, sub_seq, State::CLEAR, 0);
}

void UIStory_Desc_Item::show(const RefHonorStoryMission& mission, int number, State state, int count) {
    _current_state = state;
    const bool locked = state == State::LOCK, cleared = state == State::CLEAR;
    const bool secret = !cleared && mission.sub_step_display_known == condition_secret;
    txt_chapter->text = formatText("{0}-{1}", mission.chapter, number);
    txt_mission_desc->text =
        secret ? "?" : StringManager::GetStoryMissionCondition(mission.ref_id, mission.type, mission.target_count);
    txt_mission_desc->align = secret ? engine::Align::middleCenter : engine::Align::middleLeft;
    txt_clear_count->text = locked ? "-/-" : formatText("{0}/{1}", count, mission.target_count);
    setShown(txt_mission_desc, !locked);
    setShown(txt_clear_count, !cleared);
    setShown(txt_complete, cleared);
    setGrayEach({txt_chapter, txt_mission_desc, txt_clear_count, img_base}, locked);
    // Dividing by the larger of target and count keeps the gauge within 1 and the divisor above 0:
    // 3 of 10 fills 0.3, while 12 of 10 fills 12/12.
    img_gauge->fill_amount =
        cleared               ? 1
        : locked || count < 1 ? 0
                              : static_cast<float>(count) / static_cast<float>(std::max(mission.target_count, count));
}

void UIStory_Desc::Setup(const Rows<RefHonorStoryMission>& missions,
                         const Shared<UserHonorStoryMission>& user_mission) {
    node()->setActive(false);
    setShown(item_source, false);
    _list_desc_item.hideFrom(0);
    // The first mission decides for the whole story; if it is hidden, the node stays off.
    if (missions.empty() || missions.front()->sub_step_display_known == story_hidden) return;
    for (int index = 0; index < std::ssize(missions); ++index)
        _list_desc_item.take(index, item_source, content_root)->Setup(missions[index], user_mission, index + 1);
    // The layout is rebuilt before its height is read, so that the new rows count in it.
    engine::rebuild(content_root);
    node()->get<UIArcodianEffect>()->or_height = content_root->size().y + 15;
}

void UIStory_Desc::Show() {
    node()->setActive(true);
    node()->get<UIArcodianEffect>()->Expand();
}

void UIStory_Desc::Hide() {
    node()->get<UIArcodianEffect>()->Collapse();
}

}  // namespace tarnhold

/*
 * Opens the window first and then fills its story item, if there is one.
 */
#include "ui/shared/UINotiBanner.h"

#include "ui/modes/practice/UIStory_Desc_Item.h"

namespace tarnhold {

void UINotiBanner::Show(const Row<RefHonorStoryMission>& mission, int sub_seq) {
    Show();
    if (story_item) story_item->SetupForBanner(mission, sub_seq);
}

}  // namespace tarnhold

/*
 * Declares a window with one story item, which is filled by the Show that takes a mission; its
 * button only hides it.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIStory_Desc_Item;
struct RefHonorStoryMission;

// Announces a story mission that is done.
class UINotiBanner : public UIWindow<UINotiBanner> {
public:
    // May be empty: the window then opens without mission details.
    Ref<UIStory_Desc_Item> story_item;

    using UIWindow::Show;
    void Show(const Row<RefHonorStoryMission>& mission, int sub_seq);
    void OnBtnClose() { Hide(); }

    FIELDS(UINotiBanner, story_item)
    BUTTONS(UINotiBanner, OnBtnClose)
};

}  // namespace tarnhold

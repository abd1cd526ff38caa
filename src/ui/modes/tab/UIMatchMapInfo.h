#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefMatchMap;

// A small picture of a map, at the button that has asked for it.
class UIMatchMapInfo : public UIWindow<UIMatchMapInfo> {
public:
    Ref<Image> icon_mini_map;
    Ref<Node> rt_root, tr_base;
    bool pick_check = false;  // the next touch closes it

    using UIBase::Show;
    void Show(int map_id, Ref<Node> target, bool follow);
    // Closes it, or shows it at a button that stands still.
    void toggle(int map_id, Ref<Node> target);
    void OnClose() { Hide(); }
    void OnTouchEvent(int type);
    void onFrame() override;
    Ref<Node> tr_target() const { return _target; }

    FIELDS(UIMatchMapInfo, icon_mini_map, rt_root, tr_base)
    BUTTONS(UIMatchMapInfo, OnClose)
    CALLS(UIMatchMapInfo, OnTouchEvent)

private:
    Row<RefMatchMap> ref_match_map;
    Ref<Node> _target;
    bool move = false;
};

}  // namespace tarnhold

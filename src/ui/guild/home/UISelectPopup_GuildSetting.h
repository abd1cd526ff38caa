#pragma once

#include <array>
#include <functional>
#include <map>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Picks who may join a new guild, or the league points that it asks for. It opens on the last choice.
class UISelectPopup_GuildSetting : public UIWindow<UISelectPopup_GuildSetting> {
public:
    static constexpr int Select_JoinType = 0, Select_LeaguePoint = 1;

    Ref<Text> txt_title;
    std::array<Ref<Node>, 2> tr_popup_type;  // by view type
    std::array<Ref<Node>, 3> tr_type_items;  // by recruitment type - 1
    Ref<Node> content_root_lp;
    Ref<Button> source_league_point;
    Ref<Image> img_select_bg, img_select_bg_point;

    using UIWindow::Show;
    void Show(int view_type, std::function<void(int)> on_confirm);

    void OnBtnPoint(int value);
    void OnBtnJoinType(int index);
    void OnBtnConfirm();
    void OnBtnClose() { Hide(); }

    FIELDS(UISelectPopup_GuildSetting, txt_title, tr_popup_type, tr_type_items, content_root_lp, source_league_point,
           img_select_bg, img_select_bg_point)
    BUTTONS(UISelectPopup_GuildSetting, OnBtnJoinType, OnBtnConfirm, OnBtnClose)

private:
    static constexpr int point_step = 100, most_points = 600;

    void Setup();
    void makePointButtons();
    void SetSelectedPoint(int value);
    void SetUnselectPoint(int value);

    std::function<void(int)> on_change_confirm_handler;
    std::map<int, Ref<Button>> point_buttons;
    int _view_type = Select_JoinType;
    int _current_value = -1, _prev_join_type = 0, _prev_point = 0;
};

}  // namespace tarnhold

/*
 * Offers either the join types or the league points and hands the pick to a callback. Show stores
 * the view type and the callback, and Setup brings up the matching board with its remembered value
 * selected. Each click updates both the current and the remembered value, but only OnBtnConfirm
 * reports it.
 */
#include "ui/guild/home/UISelectPopup_GuildSetting.h"

#include "ui/framework/Kit.h"

namespace tarnhold {

namespace {

void showChoiceBoard(Ref<Node> choice, bool selected) {
    constexpr int unselect_board = 0, select_board = 1;
    Icons::GetSelUnSelButtonBoard(selected ? select_board : unselect_board, into(choice->get<Image>()));
}

// One marker is moved between the choices, so marking a new one unmarks the old. It becomes the
// first child, ahead of the choice's own contents.
void markChoice(Ref<Image> marker, Ref<Node> choice) {
    marker->node()->setParent(choice);
    marker->node()->resetPlacement();
    marker->node()->moveFirst();
    setShown(marker, true);
}

}  // namespace

void UISelectPopup_GuildSetting::Show(int view_type, std::function<void(int)> on_confirm) {
    _view_type = view_type;
    on_change_confirm_handler = std::move(on_confirm);
    Setup();
    Show();
}

void UISelectPopup_GuildSetting::Setup() {
    for (const int type : {Select_JoinType, Select_LeaguePoint}) setShown(tr_popup_type[type], type == _view_type);
    if (_view_type == Select_LeaguePoint) {
        txt_title->text = uiText("GUILD_PAGE_CREATE_JOIN_TYPE_SET");
        // Made on the first visit to this board and reused later.
        if (point_buttons.empty()) makePointButtons();
        // Not OnBtnPoint, which would first unselect _current_value. That may still be -1 or a
        // join type such as 2, and at() throws for a key without a button.
        SetSelectedPoint(_prev_point);
    } else if (_view_type == Select_JoinType) {
        txt_title->text = uiText("GUILD_PAGE_CREATE_OPEN_TYPE_SET");
        OnBtnJoinType(_prev_join_type);
    }
}

void UISelectPopup_GuildSetting::makePointButtons() {
    // The end is included: 0, 100 and so on up to 600 make seven buttons.
    for (int value = 0; value <= most_points; value += point_step) {
        // Stored in the map first, because SetUnselectPoint looks the button up there.
        const Ref<Button> button = point_buttons[value] = SceneObjectCache::Make(source_league_point, content_root_lp);
        button->label_text->text = std::to_string(value);
        button->clicks.add<UISelectPopup_GuildSetting>(this, 0, [this, value] { OnBtnPoint(value); });
        SetUnselectPoint(value);
    }
}

void UISelectPopup_GuildSetting::SetSelectedPoint(int value) {
    _current_value = _prev_point = value;
    markChoice(img_select_bg_point, point_buttons.at(value)->node());
    showChoiceBoard(point_buttons.at(value)->node(), true);
}

void UISelectPopup_GuildSetting::SetUnselectPoint(int value) {
    showChoiceBoard(point_buttons.at(value)->node(), false);
}

void UISelectPopup_GuildSetting::OnBtnPoint(int value) {
    if (value == _current_value) return;
    // Must come before SetSelectedPoint, which overwrites the old value.
    SetUnselectPoint(_current_value);
    SetSelectedPoint(value);
}

void UISelectPopup_GuildSetting::OnBtnJoinType(int index) {
    _current_value = _prev_join_type = index;
    // Redraws every item, so the earlier choice need not be known.
    for (const Ref<Node>& item : tr_type_items) showChoiceBoard(item, item == tr_type_items.at(index));
    markChoice(img_select_bg, tr_type_items.at(index));
}

void UISelectPopup_GuildSetting::OnBtnConfirm() {
    // Recruitment types start at 1, so item 0 is reported as 1, while points go out unchanged: 300
    // stays 300.
    if (on_change_confirm_handler)
        on_change_confirm_handler(_view_type == Select_JoinType ? _current_value + 1 : _current_value);
    Hide();
}

}  // namespace tarnhold

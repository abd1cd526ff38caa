/*
 * Shows timed packages one after another, with the name and the time left of the current one.
 * UpdatePanelTime is the tick: when the turn is over, or nothing is chosen yet, it calls
 * ChangeInfo, which drops what can't be bought, steps the index and sets the timer for the next
 * turn.
 */
#include "ui/lobby/main/UIMenu_Item_Panel.h"

#include "refdata/shop/RefShop.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

// Entries that aren't league packages share the key -1, so the map holds one of them at most.
int UIMenu_Item_Panel::PanelInfo::panel_key() const {
    return isLeaguePackage() ? user_league_pack->league_ref_id : -1;
}

std::string UIMenu_Item_Panel::PanelInfo::package_name() const {
    return isLeaguePackage() ? StringManager::GetPacakgeName(panel_key()) : "";
}

TimeSpan UIMenu_Item_Panel::PanelInfo::remain_end_time() const {
    return isLeaguePackage() ? user_league_pack->remain_end_time() : TimeSpan();
}

bool UIMenu_Item_Panel::PanelInfo::CheckRemove() const {
    // An entry without a league package is removable, whatever its panel_type.
    if (!user_league_pack) return true;
    const auto design = RefDataManager::GetRefData<RefLeaguePackage>(user_league_pack->league_ref_id);
    // With a limit of 2, the second purchase ends the offer. A positive time to the begin means
    // that the sale hasn't started yet.
    return !design || user_league_pack->purchase_count >= design->purchase_limit ||
           user_league_pack->remain_begin_time() > TimeSpan() || user_league_pack->remain_end_time() < TimeSpan();
}

void UIMenu_Item_Panel::add(PanelInfo info) {
    _dic_info.set(info.panel_key(), makeShared<PanelInfo>(info));
}

void UIMenu_Item_Panel::RemovePanel(int package_key) {
    // Without a current entry, UpdatePanelTime picks another on its next call if the map still has
    // one.
    if (_dic_info.get(package_key) == _current_info) _current_info = nullptr;
    _dic_info.remove(package_key);
}

void UIMenu_Item_Panel::RemoveCircularItem() {
    // entries() returns a vector of its own, so the map can shrink during the loop.
    for (const auto& info : entries())
        if (info->panel_type == PanelType::Circular_Shop) RemovePanel(info->panel_key());
}

void UIMenu_Item_Panel::RemoveItem() {
    _dic_info.clear();
    _current_info = nullptr;
}

void UIMenu_Item_Panel::CheckRemove() {
    for (const auto& info : entries())
        if (info->CheckRemove()) RemovePanel(info->panel_key());
}

void UIMenu_Item_Panel::ChangeInfo() {
    CheckRemove();
    const auto left = entries();
    // Wraps round: with three entries, index 2 steps to 3 and falls back to 0.
    if (++_current_index >= std::ssize(left)) _current_index = 0;
    if (left.empty()) return;
    _current_info = left[_current_index];
    _next_update_time.setIn(_current_info->rotation_time());
    txt_package_name->text = _current_info->package_name();
}

void UIMenu_Item_Panel::UpdatePanelTime() {
    if ((!_current_info && is_show()) || _next_update_time.isDue()) ChangeInfo();
    if (_current_info) txt_package_end_time->text = StringManager::MakeTimeSpanString(_current_info->remain_end_time());
}

std::vector<Shared<UIMenu_Item_Panel::PanelInfo>> UIMenu_Item_Panel::entries() const {
    return rowsIn(_dic_info);
}

}  // namespace tarnhold

/*
 * Fills a scrolling list of countries and hands the tapped one to the screen that asked for it.
 * Show keeps the view type and the current code, builds the rows and then fills the list, whose
 * cells read their row from the popup by index. A tap on a cell comes back through OnSelect, which
 * closes the window and lets the view type decide who gets the country.
 */
#include "ui/shared/UISelectPopup.h"

#include "core/text/LowerCase.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefCountryName.h"
#include "ui/framework/Kit.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_Setting.h"
#include "ui/guild/joining/GuildPage_Make.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/shared/Answers.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {

void UISelectPopup::Show(int view_type, const std::string& code) {
    _view_type = view_type;
    _code = code;
    _countries = rowsWhere<RefCountryName>(
        [&](const auto& country) { return !country.is_area || view_type != Select_CC_Change; });
    // False sorts before true, so areas come first and countries after them, both by name whatever
    // the case.
    std::ranges::stable_sort(_countries, {}, [](const auto& country) {
        return std::pair(!country->is_area, lowerCase(country->GetName()));
    });
    Show();

    const auto marked = std::ranges::find(_countries, code, [](const auto& country) { return country->code; });
    list->totalCount = static_cast<int>(_countries.size());
    // Starts three rows above the marked one: row 10 starts at 7, row 2 at 0, and a code that is
    // not in the list at 0 too.
    list->RefillCells(marked == _countries.end() ? 0 : std::max(static_cast<int>(marked - _countries.begin()) - 3, 0));
}

void UISelectPopup::OnSelect(const Row<RefCountryName>& country) {
    Hide();
    if (_view_type == Select_CC_Guild_Set)
        UIGuild_Setting::isShown() ? UIGuild_Setting::instance()->SetCC(country)
                                   : engine::findAny<GuildPage_Make>()->SetCC(country);
    if (_view_type == Select_CC_Guild_Modify) UIGuild_Info::instance()->SetCC(country);
    if (_view_type == Select_CC_Change && country->code != _code) changeOwnCountry(country->code);
}

void UISelectPopup::changeOwnCountry(const std::string& code) {
    // The player's own profile is deleted before an open profile screen is set again, so that it
    // does not show the old country.
    const auto showInProfile = [] {
        ProfileManager::instance()->DeleteProfile(HttpClient::instance()->client_id());
        if (UIProfile::isShown()) UIProfile::instance()->SetMyInfo(0);
    };
    HttpClient::CountryCodeChange(code, underLock(this, {.then = showInProfile}));
}

void UISelectPopup_Item::ScrollCellIndex(int index) {
    const Ref<UISelectPopup> popup = UISelectPopup::instance();
    _country = popup->countries().at(static_cast<std::size_t>(index));
    txt_code->text = _country->is_area ? "" : _country->code;
    txt_name->text = _country->GetName();
    setShown(check, _country->code == popup->current_code());
}

void UISelectPopup_Item::OnBtnSelect() {
    UISelectPopup::instance()->OnSelect(_country);
}

}  // namespace tarnhold

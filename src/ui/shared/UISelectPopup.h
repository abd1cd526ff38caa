/*
 * Declares a window that lists countries and the cell that draws one of its rows. The window owns
 * the rows and the current code; cells reach both through its accessors, so the rows must be built
 * before the list asks for cells.
 */
#pragma once

#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefCountryName;

class UISelectPopup_Item : public Component {
public:
    Ref<Text> txt_code, txt_name;
    Ref<Node> check;

    void ScrollCellIndex(int index);
    void OnBtnSelect();

    FIELDS(UISelectPopup_Item, txt_code, txt_name, check)
    BUTTONS(UISelectPopup_Item, OnBtnSelect)
    CALLS(UISelectPopup_Item, ScrollCellIndex)

private:
    // Set by the last ScrollCellIndex, so a tap sends the row that the cell shows now.
    Row<RefCountryName> _country;
};

// Lets the player choose a country, for themselves or a guild.
class UISelectPopup : public UIWindow<UISelectPopup> {
public:
    static constexpr int Select_CC_Guild_Set = 0, Select_CC_Change = 2, Select_CC_Guild_Modify = 4;

    LoopOf<UISelectPopup_Item> list;

    using UIWindow::Show;
    void Show(int view_type, const std::string& code);
    void OnSelect(const Row<RefCountryName>& country);
    void OnBtnClose() { Hide(); }

    const std::vector<Row<RefCountryName>>& countries() const { return _countries; }
    const std::string& current_code() const { return _code; }

    FIELDS(UISelectPopup, list)
    BUTTONS(UISelectPopup, OnBtnClose)

private:
    void changeOwnCountry(const std::string& code);

    std::vector<Row<RefCountryName>> _countries;
    // The code to mark; choosing it again under Select_CC_Change sends nothing.
    std::string _code;
    int _view_type = Select_CC_Guild_Set;
};

}  // namespace tarnhold

/*
 * Declares the window for choosing a language and the row it is made of. Rows know nothing of the
 * settings: they report an id to the window, which closes and passes it on.
 */
#pragma once

#include <functional>
#include <string>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// One language. Setup must run on each use of a row, since it sets the id, the callback and the
// look anew.
class UISelectLanguage_Item : public Component {
public:
    static constexpr int unselect_board = 0, select_board = 1;

    Ref<Text> txt_name;
    Ref<Image> img_button;
    Ref<Node> check;

    void Setup(int id, const std::string& name, bool is_other, std::function<void(int)> callback);
    void OnBtnClick();

    FIELDS(UISelectLanguage_Item, txt_name, img_button, check)
    BUTTONS(UISelectLanguage_Item, OnBtnClick)

private:
    // What the callback receives: the id of the language, not the place in the list.
    int _id = 0;
    std::function<void(int)> _callback;
};

// The languages that the tables support.
class UISelectLanguage : public UIWindow<UISelectLanguage> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UISelectLanguage_Item> item_source;
    Ref<Node> item_root;
    Ref<Node> le_in_base;  // the window's height follows that of this view of the rows
    Ref<Node> window;

    void Show() override;
    void UpdateList();
    void ResizeRoot();
    void OnClick(int language);
    void OnBtnClose();

    FIELDS(UISelectLanguage, background, item_source, item_root, le_in_base, window)
    BUTTONS(UISelectLanguage, OnBtnClose)

private:
    // Cleared and filled again by UpdateList on each opening.
    PooledRows<UISelectLanguage_Item> item_list;
};

}  // namespace tarnhold

/*
 * Declares the profile editing window, its three pages and the tiles of the two lists. The window
 * drives the pages only through ShowPage and HidePage, and showIndex tells which one is open. A
 * tile holds its table row and hands itself to the page's callback when pressed. The page then
 * keeps the choice as pending until it is hidden; renaming has its own button and request instead.
 */
#pragma once

#include <array>
#include <functional>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefHonorNameTag;
struct RefHonorPlayerIcon;

// HidePage can reach a page that is already hidden or was never shown, so overrides must tolerate
// repeated calls.
class ProfileEidtPageBase : public Component {
public:
    virtual void ShowPage() { node()->setActive(true); }
    virtual void HidePage() { node()->setActive(false); }
};

class ProfileNameTagItem : public Component {
public:
    Ref<Image> img_nameTag;
    // Set by Setup. The page reads the tag's id from here both when it shows the tiles and when
    // one is pressed.
    Row<RefHonorNameTag> ref_name_tag;

    void Setup(const Row<RefHonorNameTag>& refHonorNameTag, std::function<void(ProfileNameTagItem&)> callback);
    // Needs Setup to have run: calling an empty std::function throws.
    void OnBtnClick() { _callback(*this); }

    FIELDS(ProfileNameTagItem, img_nameTag)
    BUTTONS(ProfileNameTagItem, OnBtnClick)

private:
    std::function<void(ProfileNameTagItem&)> _callback;
};

// The choice is sent when the page is left.
class ProfileEditPageNameTag : public ProfileEidtPageBase {
public:
    Ref<Image> img_current_nameTag;
    Ref<Text> txt_current_image_name, txt_user_name;
    Ref<Node> txt_selected, eff_outline, content_root;
    // Source for the tiles that makeTiles adds under content_root.
    Ref<ProfileNameTagItem> item_source;

    void ShowPage() override;
    void HidePage() override;
    void OnBtnClick(ProfileNameTagItem& item);

    FIELDS(ProfileEditPageNameTag, img_current_nameTag, txt_current_image_name, txt_user_name, txt_selected,
           eff_outline, content_root, item_source)

private:
    void makeTiles();

    // Filled once and kept while the page is hidden, so the callbacks stored in the tiles remain
    // bound to this page.
    PooledRows<ProfileNameTagItem> _list_tag_item;
    // The id last adopted and the id now chosen. HidePage sends a request only when they differ,
    // then makes them equal.
    int _current_name_tag = 0, _change_name_tag = 0;
};

class ProfileIconItem : public Component {
public:
    Ref<Image> img_icon;
    // Must be set before the page lists the tile, since possession is looked up by this row's id.
    Row<RefHonorPlayerIcon> ref_player_icon;

    void Setup(const Row<RefHonorPlayerIcon>& refHonorPlayerIcon, std::function<void(ProfileIconItem&)> callback);
    void OnBtnClick() { _callback(*this); }
    void updateNameTag() {}

    FIELDS(ProfileIconItem, img_icon)
    BUTTONS(ProfileIconItem, OnBtnClick)

private:
    std::function<void(ProfileIconItem&)> _callback;
};

// The choice is sent when the page is left.
class ProfileEditPageProfileIcon : public ProfileEidtPageBase {
public:
    Ref<Image> img_current_icon;
    Ref<Text> txt_current_icon_name;
    Ref<Node> content_root;
    Ref<ProfileIconItem> item_source;

    void ShowPage() override;
    void HidePage() override;
    void OnBtnClick(ProfileIconItem& icon_item);

    FIELDS(ProfileEditPageProfileIcon, img_current_icon, txt_current_icon_name, content_root, item_source)

private:
    // Shared by ShowPage and the tile press: sets the pending id and the preview together so that
    // they cannot drift apart.
    void choose(int icon_id);

    // Also filled once; later visits only show or hide the tiles by possession.
    PooledRows<ProfileIconItem> _list_icon_item;
    int _current_player_icon = 0, _change_player_icon = 0;
};

class ProfileEditPageRename : public ProfileEidtPageBase {
public:
    Ref<InputField> input_field;
    Ref<Button> btn_change, btn_change_cost;  // free, and for rubies
    Ref<Text> txt_change_cost, txt_free_change_count;

    void ShowPage() override;
    void HidePage() override;
    void OnValueChanged(const std::string& value);
    void OnBtnChangeName();

    FIELDS(ProfileEditPageRename, input_field, btn_change, btn_change_cost, txt_change_cost, txt_free_change_count)
    BUTTONS(ProfileEditPageRename, OnBtnChangeName)

private:
    // Acts on the current button only, and does nothing while there is none.
    void UpdateButtnMaterial(bool usable);
    // Static, so the success callback holds no pointer to the page.
    static void tellSuccess();
    void tellRefusal();

    Ref<Button> _current_button;  // none while the page is hidden
};

// Name tag, icon and name of the player.
class UIProfileEdit : public UIWindow<UIProfileEdit> {
public:
    // Runs parallel to tab_btns: one index picks both the page and its tab. An index outside 0 to
    // 2 makes at() throw in Setup.
    std::array<Ref<ProfileEidtPageBase>, 3> pageBases;
    std::array<Ref<Image>, 3> tab_btns;

    void Show() override;
    // Rebuilds the window for showIndex, which has to be set beforehand.
    void Setup();
    void OnBtnTab(int index);
    void OnBtnClose() { Hide(); }
    void onDisabled() override;

    FIELDS(UIProfileEdit, pageBases, tab_btns)
    BUTTONS(UIProfileEdit, OnBtnTab, OnBtnClose)

private:
    void hidePages();

    int showIndex = 0;
};

}  // namespace tarnhold

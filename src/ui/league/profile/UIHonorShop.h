/*
 * Declares the player icon window and its rows. The window holds the owned ids, the icon in use
 * and the pick, while a row keeps just its icon and reaches the rest through the window's
 * instance. A row's Setup therefore needs a window whose owned set and current icon are already
 * filled.
 */
#pragma once

#include <set>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct Profile;
struct Profile_IconList;
struct RefHonorPlayerIcon;

class UIHonorShop_Item : public Component {
public:
    Ref<Image> item_base, icon_honor;
    Ref<Button> btn_mounting_icon;

    void Setup(const Row<RefHonorPlayerIcon>& ref_icon, bool is_my);
    void OnBtnClick();

    FIELDS(UIHonorShop_Item, item_base, icon_honor, btn_mounting_icon)
    BUTTONS(UIHonorShop_Item, OnBtnClick)

private:
    // OnBtnClick reads its id, so a row needs an icon before it can be clicked.
    Row<RefHonorPlayerIcon> _ref_icon;
};

// All player icons, the owned ones first, of which the player may pick one.
class UIHonorShop : public UIWindow<UIHonorShop> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_title, txt_icon_title;
    Ref<Node> content_root, tr_select_frame;
    Ref<UIHonorShop_Item> item_source;
    // Equal to _current_player_icon until another icon is clicked; the difference is what
    // CheckChangePlayerIcon sends.
    int change_player_icon = 0;  // the picked one

    // By their show sequence.
    static Rows<RefHonorPlayerIcon> iconsInOrder();

    void InitUserData() override;
    void Show() override;
    // Another player's.
    void Show(const Shared<Profile>& user_profile);
    void UpdateOtherUserIcon(const Shared<Profile_IconList>& icon_list);

    bool CheckPossession(int icon_id) const { return _owned.contains(icon_id); }
    int current_player_icon() const { return _current_player_icon; }
    void SetSelectParent(Ref<Node> parent);

    void OnBtnConfirm();
    void OnBtnClose();
    void HideNLockAni() override;

    FIELDS(UIHonorShop, background, txt_title, txt_icon_title, content_root, tr_select_frame, item_source)
    BUTTONS(UIHonorShop, OnBtnConfirm, OnBtnClose)

private:
    // None stands for the player themselves.
    void Setup(const Shared<Profile>& profile);
    void open();
    void RefreshHonorIcon();
    void CheckChangePlayerIcon();

    PooledRows<UIHonorShop_Item> _list_honor_item;
    // Fill it before RefreshHonorIcon, which orders, counts and grays the icons by it.
    std::set<int> _owned;
    // Also decides whether the icon buttons can be used and whether HideNLockAni may send a
    // change.
    Shared<Profile> _cur_profile;
    int _current_player_icon = 0;
    bool check_change = false;  // under way
};

}  // namespace tarnhold

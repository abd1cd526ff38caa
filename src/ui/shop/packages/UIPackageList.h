#pragma once

#include "ui/shop/Forward.h"
#include "ui/shop/packages/SeasonPackage.h"

namespace tarnhold {

// The packages of the shop's season, by their groups.
class UIPackageList : public UIWindow<UIPackageList> {
public:
    enum ShowType : int { Crown_Package, Season_Package, Crown_Package_Dummy, Season_Package_Dummy, Default };
    using SeasonPackage = tarnhold::SeasonPackage;
    using Claimed = std::function<void(Ref<UIPopup>, RewardSet)>;

    Ref<UIBlurredBackground> background;
    Ref<Text> txt_remain_time, txt_title, txt_package_desc;
    Ref<UICashShop_SpecialPackageSlot> package_source;
    Ref<UICashshop_MultiPackageSlot> multy_package_source;
    Ref<Node> tr_content_root, rt_root, rt_pivot;
    Ref<ScrollView> sc_item_root;

    Ref<UICashShop_Item> buy_package_product;  // the slot that ProductReduction takes out

    void InitUserData() override;
    void SetupUserSeasonPackage();
    void RefreshUserSeasonPackage();
    bool show_season_package() const { return _show_season_package || isReviewed(); }
    // Whether the product shares its group with others.
    bool CheckGroupPackage(int product_id) const;
    Shared<SeasonPackage> GetSeasonPackage(int group_id) const { return _dic_season_package.get(group_id); }
    const OrderedMap<int, Shared<SeasonPackage>>& dic_season_package() const { return _dic_season_package; }

    using UIWindow::Show;
    void Show(int show_type);
    void SetupSeasonPackage();
    void SetupSeasonDummyPackage(int product_ref_id);
    Ref<UICashShop_Item> GetDummySlot(int product_id);
    std::vector<Ref<UICashShop_Item>>& GetItemList() { return _dic_package[_show_type]; }
    void RemoveItem(int show_type);
    void InActiveItem();
    void RefreshSnapShot() {}
    void onFrame() override;
    void OnBtnClose();

    // The callback gets the box that tells of it, and is left with the lock and the frozen account bar.
    void CallFreeSeasonPackage(int product_id, Claimed callback);
    void ProductReduction();
    void OnMoveComplete();

    FIELDS(UIPackageList, background, txt_remain_time, txt_title, txt_package_desc, package_source,
           multy_package_source, tr_content_root, rt_root, rt_pivot, sc_item_root)
    BUTTONS(UIPackageList, OnBtnClose)

private:
    static bool isReviewed();
    void showPackage(std::size_t place, const Shared<SeasonPackage>& package, bool is_dummy);
    void showTimeLeft();
    Routine shrinkBoughtSlot();

    int _show_type = Default;
    ScreenTimer _next_update_time;
    bool _show_season_package = false;  // something can still be bought
    float _layout_spacing = 0;
    OrderedMap<int, Shared<SeasonPackage>> _dic_season_package;
    std::map<int, std::vector<Ref<UICashShop_Item>>> _dic_package;  // by show type
};

}  // namespace tarnhold

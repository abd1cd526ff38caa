#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "ui/framework/Forward.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

// The offer of one kind of package, while there is one.
class UISC_PackageItem : public MainBattleShorCut {
public:
    enum class QuickMenuType : int {
        StepUpPackage = 1,
        BeginnerPackage,
        PaymentFirst,
        PaymentAcc,
        LegendStarterPackage,
        SeasonalPackage_Legend_StepUp
    };
    struct Offer {
        std::function<std::string()> name;
        std::function<TimeSpan()> time_left;  // none: it doesn't count down
        std::function<void()> open;
        bool has_gift = false;  // that waits to be claimed
    };

    int quick_menu_type = 0;  // QuickMenuType
    Ref<DText> txt_name;
    Ref<Text> txt_remain_time;
    Ref<Node> rt_noti;

    void Init();
    void Setup();
    void RefreshTime();
    void OnChangeLanguage();
    void OnBtnSelect() override;

    void onFrame() override;

    FIELDS(UISC_PackageItem, quick_menu_type, txt_name, txt_remain_time, rt_noti)
    BUTTONS(UISC_PackageItem, OnBtnSelect)

private:
    std::optional<Offer> _offer;
    ScreenTimer next_update_time;
};

// The battle tab's strip of offers. Its template is "shortcut_packages".
class UISC_Packages : public MainBattleShorCut {
public:
    std::vector<Ref<UISC_PackageItem>> arr_pakcage_items;

    void Refresh() override;
    void OnEndPacakgeItem(Ref<UISC_PackageItem>) {}
    void OnBtnSelect() override {}

    FIELDS(UISC_Packages, arr_pakcage_items)
};

}  // namespace tarnhold

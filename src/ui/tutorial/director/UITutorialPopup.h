#pragma once

#include "engine/widgets/ScrollView.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The pages that explain co-op and runes. The first close saves that they were read, and asks first if the last one
// hasn't been reached.
class UITutorialPopup : public UIWindow<UITutorialPopup> {
public:
    Ref<ScrollSnap> uiScrollSnap;
    Ref<ScrollView> uiScrollRect;
    Ref<Text> uiTitleText, uiPopupDesc, uiPageTitle;
    std::array<Ref<Button>, 2> uiPageButtons;  // previous, next
    Ref<Node> uiDotRoot;
    Ref<Image> uiDotImage;
    Ref<Node> uiCoopContentRoot, uiRuneContentRoot;  // a child for each page

    void InitSingleton() override;
    void InitUserData() override;
    // Only for the flags of co-op and runes.
    void ShowTutorialPopup(int type_flag, std::function<void()> hide_callback = {});

    void OnBtnLeft() { uiScrollSnap->ChangePage(_currentPageIndex - 1); }
    void OnBtnRight() { uiScrollSnap->ChangePage(_currentPageIndex + 1); }
    void OnBtnClose();

    FIELDS(UITutorialPopup, uiScrollSnap, uiScrollRect, uiTitleText, uiPopupDesc, uiPageTitle, uiPageButtons, uiDotRoot,
           uiDotImage, uiCoopContentRoot, uiRuneContentRoot)
    BUTTONS(UITutorialPopup, OnBtnLeft, OnBtnRight, OnBtnClose)

private:
    void Setup();
    void SetupPageInfo(int index);
    void saveFlag();
    void closeOrAsk();

    PooledRows<Image> _list_page_dost;
    std::function<void()> _hideCallback;
    int content_type_flag = 0, _currentPageIndex = 0;
    int _stringID = 0;  // of the first page
};

// A marker for scenes, without behaviour.
class UITutorial : public UISingleton<UITutorial> {};

}  // namespace tarnhold

/*
 * Shows the pages that explain runes or the expedition, and closes only once their tutorial flag
 * is set. ShowTutorialPopup picks the content, Setup makes a dot for each page, and SetupPageInfo
 * refreshes texts, dots and arrows whenever the scroll snap reports a page. Closing on the last
 * page saves the flag first; closing earlier asks, and a yes saves it too. Both ways return to
 * closeOrAsk after the answer.
 */
#include "ui/tutorial/director/UITutorialPopup.h"

#include "engine/widgets/ScrollView.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

void UITutorialPopup::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(uiDotImage, false);
    uiScrollSnap->onPageChange.add(Ref(this), 0, [this](int page) { SetupPageInfo(page); });
}

void UITutorialPopup::InitUserData() {
    HideNLockAni();
    setShown(uiCoopContentRoot, false);
    setShown(uiRuneContentRoot, false);
}

void UITutorialPopup::ShowTutorialPopup(int type_flag, std::function<void()> hide_callback) {
    using namespace GameConst::TutorialStepType;
    // Other flags have no pages here; their callback is neither kept nor called.
    if (type_flag != RuneTutorial && type_flag != PVETutorial) return;
    content_type_flag = type_flag;
    _hideCallback = std::move(hide_callback);
    Show();
    Setup();
}

void UITutorialPopup::Setup() {
    const bool runes = content_type_flag == GameConst::TutorialStepType::RuneTutorial;
    const Ref<Node> pages = runes ? uiRuneContentRoot : uiCoopContentRoot;
    setShown(uiRuneContentRoot, runes);
    setShown(uiCoopContentRoot, !runes);
    uiTitleText->text = uiText(runes ? "RUNE_TITLE" : "EXPEDITION_GAME_START_COOP");
    // The first page's text id, to which SetupPageInfo adds the index: the third page on runes
    // reads 803.
    _stringID = runes ? 801 : 701;
    uiScrollRect->content = pages;
    // Comes after the new content is set, so that the scroll snap connects to the pages now shown.
    uiScrollSnap->ReconnectScroll();

    _list_page_dost.clear();
    while (_list_page_dost.size() < pages->childCount()) _list_page_dost.add(uiDotImage, uiDotRoot);
    // Fills in the first page directly, without relying on ChangePage to report a change. The dots
    // must exist by now, as their number is the page count.
    SetupPageInfo(0);
    uiScrollSnap->ChangePage(0);
}

void UITutorialPopup::SetupPageInfo(int index) {
    constexpr int description_type = 1000, title_type = 1001;
    const int count = _list_page_dost.size();
    if (index >= count) return;
    _currentPageIndex = index;
    uiPageTitle->text = StringManager::FindString(title_type, _stringID + index);
    uiPopupDesc->text = StringManager::FindString(description_type, _stringID + index);
    for (int page = 0; page < count; ++page)
        _list_page_dost.at(page)->color = UIData::clr_shop_banner_dot_state[page == index ? 1 : 0];
    setShown(uiPageButtons[0], index > 0);
    setShown(uiPageButtons[1], index < count - 1);
}

void UITutorialPopup::OnBtnClose() {
    // With four dots, only index 3 counts as read to the end.
    const bool all_read = _currentPageIndex == _list_page_dost.size() - 1;
    if (all_read && UITutorial_TEST::isRemainTutorial(content_type_flag)) return saveFlag();
    closeOrAsk();
}

void UITutorialPopup::saveFlag() {
    UITutorial_TEST::instance()->SaveTutorialStepSequence(content_type_flag,
                                                          whileAlive(this, [this] { closeOrAsk(); }));
}

void UITutorialPopup::closeOrAsk() {
    if (!UITutorial_TEST::isRemainTutorial(content_type_flag)) {
        // Taken out of the field first, so that a second close can't call it again.
        if (const auto callback = std::exchange(_hideCallback, nullptr)) callback();
        return Hide();
    }
    // A yes leads through saveFlag back to this method, which then finds the flag set and hides
    // the window.
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("POPUP_CLOSE_TITLE"), uiText("TUTORIAL_POPUP_CLOSE_ALARM"),
                            whileAlive(this, [this] { saveFlag(); }));
}

}  // namespace tarnhold

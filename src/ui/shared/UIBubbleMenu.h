#pragma once

#include <functional>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// What drops from the account bar's menu button: a way to the screens that have no tab.
class UIBubbleMenu : public UIWindow<UIBubbleMenu> {
public:
    void Show() override;

    void OnBtnCards();
    void OnBtnHeroes();
    void OnBtnResearch();
    void OnBtnQuests();
    void OnBtnMail();
    void OnBtnNotice();
    void OnBtnEvents();
    void OnBtnRanking();
    void OnBtnOption();
    void OnBtnCoupon();
    void OnBtnCommunity();
    void OnBtnClose() { Hide(); }

    BUTTONS(UIBubbleMenu, OnBtnCards, OnBtnHeroes, OnBtnResearch, OnBtnQuests, OnBtnMail, OnBtnNotice, OnBtnEvents,
            OnBtnRanking, OnBtnOption, OnBtnCoupon, OnBtnCommunity, OnBtnClose)

private:
    void goTo(int tab);
    void openOverBattleTab(const std::function<void()>& open);
};

}  // namespace tarnhold

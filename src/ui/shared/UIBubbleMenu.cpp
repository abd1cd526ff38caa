/*
 * Carries out the entries of the drop-down menu, which closes as one is chosen. Some entries
 * switch the lobby tab first, through goTo or openOverBattleTab, and the others leave the current
 * tab as it is. Showing the menu also folds the submenu away and refreshes the attendance and
 * quest marks.
 */
#include "ui/shared/UIBubbleMenu.h"

#include "app/root/MainControl.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/collection/heroes/UIChangeHero.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "ui/lobby/settings/UIInputCoupon.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold {

void UIBubbleMenu::Show() {
    UIWindow::Show();
    UIMenu_Button_Submenu::instance()->HideSubmenu();
    UIMenu_Button_Attendance::instance()->CheckIcon();
    // The mark is worked out anew at each showing, from whether a quest has a reward waiting.
    UIMenu_Button_DailyQuest::instance()->ActiveNoti(userData().quest_manager()->has_rewardable());
}

void UIBubbleMenu::OnBtnCards() {
    goTo(LobbyTab::castle);
}

void UIBubbleMenu::OnBtnHeroes() {
    openOverBattleTab([] { UIChangeHero::instance()->Show(); });
}

void UIBubbleMenu::OnBtnResearch() {
    // The tab changes first, so that the skill tree opens over the castle tab.
    goTo(LobbyTab::castle);
    UIUserSkillTree::instance()->Show();
}

void UIBubbleMenu::OnBtnQuests() {
    // The quests open over the battle tab too, but without the PushTurnOn that openOverBattleTab
    // adds.
    goTo(LobbyTab::battle);
    UINewQuest::instance()->Show();
}

void UIBubbleMenu::OnBtnMail() {
    openOverBattleTab([] { UINewMail::instance()->Show(); });
}

void UIBubbleMenu::OnBtnNotice() {
    HideNLockAni();
    // No tab is changed here, so the event boards are closed explicitly before the notice opens.
    UIEventReward2::closeBoards();
    UINotice::instance()->Show();
    UIMenu_Button_NewNotice::instance()->SetupNoticeBanner();
}

void UIBubbleMenu::OnBtnEvents() {
    openOverBattleTab([] { UIEventPanel::instance()->Show(); });
}

void UIBubbleMenu::OnBtnRanking() {
    openOverBattleTab([] { UIRanking2::instance()->Show(0, 0); });
}

void UIBubbleMenu::OnBtnOption() {
    openOverBattleTab([] { UIOption2::instance()->Show(); });
}

void UIBubbleMenu::OnBtnCoupon() {
    HideNLockAni();
    UIEventReward2::closeBoards();
    UIInputCoupon::instance()->Show();
}

void UIBubbleMenu::OnBtnCommunity() {
    Hide();
    MainControl::OpenCommunity();
    UIMenu_Button_Discord::instance()->UpdateState();
}

void UIBubbleMenu::goTo(int tab) {
    HideNLockAni();
    UIMenu::instance()->OnBtnMenu(tab);
}

// These screens expect to have come from the battle tab, and bring it back when they close. It makes way only once they
// have taken their picture of it.
void UIBubbleMenu::openOverBattleTab(const std::function<void()>& open) {
    goTo(LobbyTab::battle);
    open();
    // Must stay after open(): made to give way earlier, the tab would be missing from the picture
    // that the new screen takes.
    UIMainBattle3::instance()->PushTurnOn();
}

}  // namespace tarnhold

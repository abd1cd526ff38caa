/*
 * Runs the adventure tab, whose buttons mostly just open another window's single instance. The one
 * piece of data it shows is the practice progress, which Setup reads anew on Show and on enabling.
 * The ways out of the tab release the lock on the appearing animation before they go on.
 */
#include "ui/modes/tab/UIExpeditonMode.h"

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/arena/UIBuyArenaTicket.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Join.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/SingleModeDataManager_Client.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

void UIExpeditonMode::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(tr_btn_arenamode, false);
}

void UIExpeditonMode::Show() {
    Setup();
    UIBase::Show();
}

void UIExpeditonMode::Hide() {
    // Released before the base class hides the window, so that a lock set earlier doesn't last
    // into the next opening.
    LockShowAnimation(false);
    UIBase::Hide();
}

void UIExpeditonMode::HideNLockAni() {
    LockShowAnimation(false);
    UIBase::HideNLockAni();
}

void UIExpeditonMode::Setup() {
    // Enabling can come before the user data exists. The text then keeps its former content until
    // a later Setup.
    if (!UserDataManager::is_instance_created() || !userData().game_data()) return;
    const auto practice = SingleModeDataManager_Client::instance();
    // Has to come before the two totals are read, or the text could show them as they were before
    // the update.
    practice->CheckAndUpdate();
    // With 12 points of 40 it reads 12/40, the 12 in size 18 and the rest in white.
    txt_practice_clear_count->text =
        formatText(clear_count_format, practice->total_cleard_acc_point(), practice->total_acc_point());
}

void UIExpeditonMode::LockShowAnimation(bool lock_ani) {
    lockAppearing(node(), lock_ani);
}

void UIExpeditonMode::OnBtnTrainningMode() {
    UIBotTrainingMatch::instance()->Show();
}

void UIExpeditonMode::OnBtnChallengeMode() {
    UIChallengeModeInfo::instance()->Show();
}

void UIExpeditonMode::OnBtnSingleMode() {
    UINewPracticeMode::instance()->Show();
}

void UIExpeditonMode::OnBtnArenaTicket() {
    UIBuyArenaTicket::instance()->Show();
}

void UIExpeditonMode::OnBtnMakePrivateMatch() {
    UIPrivateMatch::instance()->Show();
}

void UIExpeditonMode::OnBtnJoinPrivateMatch() {
    UIPrivateMatch_Join::instance()->Show();
}

void UIExpeditonMode::OnBtnBackToCastle() {
    // The menu changes the page from here, so the lock is released first and doesn't depend on
    // Hide being called.
    LockShowAnimation(false);
    UIMenu::instance()->OnBtnMenu(0);
}

}  // namespace tarnhold

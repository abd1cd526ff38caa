/*
 * Shows the loading steps and downloads, then hands the player over to the lobby. The step and the
 * download have separate gauges, both fed with a share where 1 is full. EnterToMain prepares what
 * comes next, hides this window and goes on to the tutorial match, to a match left earlier or to
 * the lobby's entrance.
 */
#include "ui/startup/UIStartup.h"

#include "app/root/MainControl.h"
#include "engine/device/Device.h"
#include "match/client/MatchClientFactory.h"
#include "net/tcp/RegionLatencyChecker.h"
#include "ui/collection/deck/CardBookMark.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

void UIStartup::Show() {
    UIWindow::Show();
    txt_version->text = engine::device().app_version;
    ClearProgressBar();
}

void UIStartup::showStep(const std::string& caption, float progress) {
    txt_step->text = caption;
    gauge_step->setShare(progress);
}

void UIStartup::DisplayProgressBar(const std::string& title, const std::string& description, float progress) {
    download->setActive(true);
    txt_download_title->text = engine::literal(title);
    txt_download_description->text = engine::literal(description);
    txt_download_percent->text = std::to_string(toInt32(progress * 100)) + "%";
    gauge_download->setShare(progress);
}

void UIStartup::ClearProgressBar() {
    // This call also activates the panel, so hiding it must come second. Blank texts keep the last
    // download's words from lingering.
    DisplayProgressBar({}, {}, 1);
    download->setActive(false);
}

void UIStartup::EnterToMain() {
    RegionLatencyChecker::instance()->onLoadComplete();
    CardItem::bookmark_contrroller = makeShared<CardBookMark>();
    SoundControl::PrepareUIOutgameSound();
    Hide();
    UITutorial_TEST::instance()->Show();

    const Ref<UIMain> lobby = UIMain::instance();
    // At the tutorial's start the lobby is started up but not shown, and the method ends here,
    // without menu selection, lobby music or entrance.
    if (UITutorial_TEST::instance()->is_start_step()) {
        MatchClientFactory::getSingleton()->createTutorialMatch();
        return lobby->Startup();
    }
    lobby->Startup();
    lobby->Show();
    UIMenu::instance()->SetSelectedBtnState(LobbyTab::battle);
    UIUnlockContents::instance()->LoadFirstFocusContents();
    SoundControl::PlayBGM_UI();
    // This notice does not end the method: a match left or the lobby's entrance still follows.
    if (userData().is_match_broken_off()) UIPopupRoot::SpawnOk(uiText("ERROR_MATCH_OVER"));
    // A match left goes before the entrance timeline, which is then not played.
    if (const auto match = userData().match_left()) {
        MatchClientFactory::getSingleton()->createMatchLeft(*match);
        return;
    }
    UIScreenLock::PlayEnterLobbyTimelineWithScreenLock(MainControl::instance()->timeline_start_main,
                                                       EnterReason::Login);
}

}  // namespace tarnhold

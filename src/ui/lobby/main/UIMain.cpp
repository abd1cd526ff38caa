/*
 * Brings up the lobby for a player who has logged in, shows and hides it, and drives its two
 * timers. Startup binds the screens to the player's data first and then asks the server about
 * changed seasons. Show arms the timers, onFrame polls them, and both ways of hiding stop them.
 * One timer leads to CheckTimeBasedContent, the other to the guild's card support, and each
 * handler sets its own timer anew.
 */
#include "ui/lobby/main/UIMain.h"

#include "app/bridges/AdJustManager.h"
#include "app/bridges/FacebookManager.h"
#include "app/bridges/InAppManager.h"
#include "app/root/MainControl.h"
#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "core/time/FrameTime.h"
#include "engine/animation/Timeline.h"
#include "engine/device/Device.h"
#include "net/wire/ApiRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UIBubbleMenu.h"
#include "ui/shared/UITutorialHandler.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

// The times of a last look go to the present moment, while the guild's chat times go back to a
// default DateTime and the tutorial's funnel steps to -1 rather than 0.
void resetPreferencesOfAccount() {
    using namespace Const;
    LocalPref::removePrivate(PrefID_LastLoginDate);
    for (const int id :
         {PrefID_Card_ObtainInfo, PrefID_FirstPlugView, PrefID_FirstDiscordView, PrefID_LuckySpinViewCount})
        LocalPref::setInt(id, 0);
    LocalPref::setString(PrefID_CardBookmarkList, {});
    for (const int id :
         {PrefID_LoginNotiLook, PrefID_ShopNotiLook, PrefID_NotiLegendCard, hash31("event_reward_attendance")})
        LocalPref::setDateTime(id, DateTime::localNow());
    for (const int id : {PrefID_PlayCountRankedMatch, PrefID_WinCountRankedMatch, PrefID_Record_DIsable_Value})
        LocalPref::setIntPrivate(id, 0);
    for (const int id : {PrefID_Funnel_Tutorial_Step, PrefID_Funnel_Tutorial_StepForce})
        LocalPref::setIntPrivate(id, -1);
    for (const int id : {PrefID_GuildLastChatTime, PrefID_GuildLastChatTime_Support})
        LocalPref::setDateTimePrivate(id, DateTime());
    LocalPref::setBoolPrivate(PrefID_Record_Disable_Option, false);
}

}  // namespace

// ---- entering

void UIMain::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(ui_background, false);
}

// User data is bound before the first page opens, since the pages read it. is_finish_startup()
// turns true once the requests are sent; it doesn't wait for their answers.
void UIMain::Startup() {
    _is_finish_startup = false;
    UISingletonFactory::forEach(&UISingletonBase::InitUserData);
    UIMenuPage::instance()->MoveToPage(LobbyTab::battle, true);
    UIAccount::instance()->Show();

    // The interval is held twice, as a float and as an IntFloat, so both have to change together.
    FrameTime::frame = 0;
    FrameTime::interval = 0.1f;
    FrameTime::interval_ifloat = IntFloat(0.1f);

    // One box, however much has arrived.
    InAppManager::Instance()->InAppInit([box = makeShared<Ref<UIPopup>>()] {
        // The lambda isn't mutable, so the box sits behind a shared pointer that it can write
        // through. While the Ref is set, a further arrival spawns no second box but still
        // refreshes the shop below.
        if (!*box) *box = UIPopupRoot::SpawnOk(uiText("SHOP_PURCHASE_ARRIVED"));
        shop::refreshPackageShortcut();
        UISC_Menu::refreshOnBattleTab(SCMenuType::Event);
        shop::refreshWhenShown();
    });
    AdJustManager::Instance()->Init();
    FacebookManager::Instance()->Init([] {});

    // These skip the tests of check(), so they go out even if the clock says that nothing has run
    // out. The battle pass is asked for at every startup, the other two only when flagged.
    if (userData().IsChangeSeason) SendChangeSeasonInfo();
    SendBattlePassChangeSeasonInfo();
    if (userData().IsChangeSeasonCoopPve) SendCoopPveChangeSeasonInfo();

    _is_finish_startup = true;
    engine::deviceSettings().multi_touch = false;
}

void UIMain::InitUserData() {
    const auto& intervals = userData().refresh_interval();
    // Without a row, or with an interval of 0 or less, this falls back to 180 seconds; a zero
    // would make the timer due again at once.
    _add_support_time = intervals && intervals->GuildSupportInfo() > 0 ? intervals->GuildSupportInfo() : 180;
    next_update_private_support.setIn(_add_support_time);
    HeroRuneSystem::InitializeRuneConfig();
}

void UIMain::OnTimeLineProcessing(bool playing) {
    // By the quarter of the day: night, morning, afternoon, evening.
    constexpr const char* greetings[]{"v_greeting_4", "v_greeting_1", "v_greeting_2", "v_greeting_3"};
    _timeline_processing = playing;
    // Hours 0 to 23 divided by 6 give 0 to 3, so the index stays within the array: 13 o'clock
    // gives 2, which is v_greeting_2. The voice waits for the end of the scene and needs the
    // hero's row.
    if (const auto hero = RefDataManager::GetRefData<RefActor>(userData().game_data()->hero); hero && !playing)
        SoundControl::PlayUnitVoice(*hero, greetings[DateTime::localNow().hour() / 6], node());
    UIMenu::instance()->SetFreezeMenu(playing);
}

// The flag decides only about the tutorial's director. The rest is reset either way, including the
// stored funnel steps.
void UIMain::ResetClient_Account(bool bResetTutorial) {
    if (bResetTutorial) {
        const auto director = UITutorial_TEST::instance();
        director->SetStep(0, 0);
        director->ClearTutorialUI();
        setShown(director, false);
    }
    UIUnlockContents::instance()->ResetUnlockState();
    UIMainBattle3::instance()->ResetClient();
    UITutorialHandler::ResetHandler();
    resetPreferencesOfAccount();
}

// ---- showing

void UIMain::Show() {
    setShown(MainControl::instance()->ui_main_background, true);
    setShown(MainControl::instance()->ui_search_opponent_background, false);
    UIWindow::Show();
    UIMenu::instance()->Show();
    showCurrentPage();

    _next_update_one_second.setIn(1);
    // The timer is off after stopTimers, so a return to the lobby updates the guild's support
    // after a second. It is still on when InitUserData has armed it and nothing has stopped it
    // since.
    if (next_update_private_support.isOn())
        next_update_private_support.setAt(_add_support_time);
    else
        next_update_private_support.setIn(1);
}

// Castle and adventure need nothing more here. A page of none falls back to the battle tab, opened
// through the menu.
void UIMain::showCurrentPage() {
    const int page = UIMenuPage::instance()->GetCurPage();
    switch (page) {
        case LobbyTab::castle:
        case LobbyTab::adventure:
            return;
        case LobbyTab::social:
            return UIMenuPage::instance()->social_page->showRootPage();
        case LobbyTab::battle:
            return UIMainBattle3::instance()->Show();
        default:
            return UIMenu::instance()->OnBtnMenu(page == LobbyTab::none ? LobbyTab::battle : page);
    }
}

void UIMain::Hide() {
    stopTimers();
    UIWindow::Hide();
    const Ref<MainControl> root = MainControl::instance();
    setShown(root->ui_main_background, false);
    setShown(root->ui_search_opponent_background, true);
    const bool is_first_match = UITutorial_TEST::instance()->is_start_step();
    if (const Ref<Timeline> scene = is_first_match ? root->timeline_tutorial_match_in : root->timeline_search_opponent)
        scene->play();
}

// Unlike Hide, this leaves the backgrounds as they are and plays no scene.
void UIMain::HideNLockAni() {
    stopTimers();
    UIWindow::HideNLockAni();
}

void UIMain::stopTimers() {
    _next_update_one_second.stop();
    next_update_private_support.stop();
}

// The battle tab can stay selected while its screen is hidden, hence the extra test for it.
bool UIMain::isAwayFrom(int tab) {
    return UIMenu::instance()->CurrentSelectedMenu() != tab || UIMenuPage::instance()->others_page->showsChildPage() ||
           UIBubbleMenu::isShown() || (tab == LobbyTab::battle && !UIMainBattle3::isShown());
}

void UIMain::ShowSnapBackground(bool shown) {
    if (!ui_background) return;
    // An inactive lobby takes no picture and leaves _init_bg false, so a later call can still take
    // it.
    if (!shown || _init_bg || !active()) return setShown(ui_background, shown);
    // Set before the routine runs, so a second call meanwhile doesn't start another capture.
    _init_bg = true;
    start(this, snapBackground());
}

Routine UIMain::snapBackground() {
    UIMenuPage::instance()->HideCurrentPage(LobbyTab::battle);
    // The page has just been hidden; the picture must wait until a frame has been drawn without
    // it.
    co_await EndOfFrame{};
    ui_background->SnapScreen();
    ui_background->SetDontDisable();
    // The player may have changed tabs during the wait, so the tab is looked up again.
    setShown(ui_background, UIMenu::instance()->CurrentSelectedMenu() != LobbyTab::battle);
}

// The key is taken by value because the routine outlives the call that started it.
Routine UIMain::TestShowProduct(std::string purchase_key) {
    while (!isOpen()) co_await NextFrame{};
    co_await Seconds{1};
    // is_product is already true while the season's request is under way, so this also waits for a
    // season's end that has yet to appear.
    while (UISeasonEnd::instance()->is_product || UISeasonEnd::isShown() || UILoginNotice::isShown())
        co_await Seconds{0.1};
    UINewCashShop::instance()->Find_N_ShowProduct(purchase_key);
}

// ---- while it is shown

void UIMain::onFrame() {
    if (_next_update_one_second.isDue()) CheckTimeBasedContent();
    if (next_update_private_support.isDue()) UpdateGuildCardSupport();
}

void UIMain::UpdateGuildCardSupport() {
    // Set before asking, so the rhythm doesn't depend on an answer.
    next_update_private_support.setIn(_add_support_time);
    const auto guild = userData().guild_data_manager_client();
    guild->call_back_update = [] { UIMenu_Button_Social::instance()->UpdateChatSucceeded(); };
    guild->RefreshSelect_Update_GuildData(GameConst::Guild::InfoBase::Index::Guild_Support_Data);
}

}  // namespace tarnhold

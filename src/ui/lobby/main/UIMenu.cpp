/*
 * Runs the bar of tabs at the foot of the lobby. A tap goes through OnBtnMenu, which clears away
 * what is open and then either returns the current tab to its own screen or moves buttons and
 * pages to another tab. _current_menu ties this together: it tells the two cases apart and picks
 * the button to deselect, so SetSelectedBtnState changes it last. Rewards that fly to the castle
 * tab borrow its button for a shake, and restoreSoon hands it back.
 */
#include "ui/lobby/main/UIMenu.h"

#include "app/root/MainControl.h"
#include "engine/animation/Timeline.h"
#include "engine/picture/Canvas.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/lobby/menu/UIMenu_Button_SingleMode.h"
#include "ui/lobby/settings/UISelectLanguage.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/tab/UIExpeditonMode.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/rewards/UserBuffManager_Client.h"

namespace tarnhold {
namespace {

// Indexed by tab number, so the order must follow LobbyTab. OnBtnMenu reads it after isTabOpen has
// refused numbers outside the range.
constexpr const char* tab_sounds[LobbyTab::count]{"snd_ui_outgame.button_tap_02", "snd_ui_outgame.button_tap_01",
                                                  "snd_ui_outgame.button_tap_04", "snd_ui_outgame.button_tap_03",
                                                  "snd_ui_outgame.button_tap_05"};

// Social and adventure depend on an unlock; another tab is open as long as its number is in range,
// so -1 and LobbyTab::count are refused.
bool isTabOpen(int menu) {
    if (menu == LobbyTab::social) return UIUnlockContents::instance()->IsUnlockContent(LockTargetContentType::Social);
    if (menu == LobbyTab::adventure)
        return UIUnlockContents::instance()->IsUnlockContent(LockTargetContentType::Single);
    return menu >= 0 && menu < LobbyTab::count;
}

}  // namespace

// ---- a tab

void UIMenu_Button::InitSingle() {
    setShown(img_base, false);
}

void UIMenu_Button::Init(bool selected, int index) {
    // Must be set before showState, which chooses the icon by it.
    _menu_index = index;
    showState(selected);
}

Ref<Animator> UIMenu_Button::animator() const {
    return node()->get<Animator>();
}

void UIMenu_Button::showState(bool selected) {
    setShown(txt_name, selected);
    setShown(img_base, selected);
    (selected ? Icons::GetMenuBtnEnable : Icons::GetMenuBtnDisable)(_menu_index, into(icon));
    // OnMoveIconComplete may have left the castle tab's animator off, so it is turned on before
    // the trigger is fired.
    if (animator()) animator()->setEnabled(true);
    fire(animator(), selected ? "select" : "deselect");
}

// ---- coming and going

void UIMenu::InitSingleton() {
    UIWindow::InitSingleton();
    for (const Ref<UIMenu_Button>& button : btns_menu_bottom) button->InitSingle();
    setShown(tr_buff_event_infinity_key, false);
    animator_btn_castle->setEnabled(false);
}

void UIMenu::Show() {
    if (show_locked) return;
    UIWindow::Show();
    for (int tab = 0; tab < LobbyTab::count; ++tab) btns_menu_bottom[tab]->Init(tab == _current_menu, tab);
    if (const auto& game = userData().game_data()) _revision = game->revision;
    CheckUnpackKeyBuff();
    if (active()) start(this, lockAppearingSoon());
}

Routine UIMenu::lockAppearingSoon() {
    co_await EndOfFrame{};
    LockAppear_BottomBtns(true);
}

// The callback waits for onDisabled. A menu that is already inactive won't be disabled again, so
// in that case the callback is run here at once.
void UIMenu::Hide(std::function<void()> callback) {
    _hide_callback = std::move(callback);
    if (!active()) onDisabled();
    Hide();
}

void UIMenu::onDisabled() {
    // The member is emptied before the call, so the callback runs once, and it may itself store a
    // new one through Hide.
    if (const auto callback = std::exchange(_hide_callback, {})) callback();
}

void UIMenu::onFrame() {
    if (_is_init_user_data && userData().game_data()) _revision = userData().game_data()->revision;
    if (_next_update_event_buff.isDue()) CheckUnpackKeyBuff();
}

// ---- changing tabs

void UIMenu::OnBtnMenu(int menu) {
    // Closes even when the tap is refused on the next line.
    hideIfShown<UISelectLanguage>();
    if (MainControl::instance()->timeline_start_main->playing() || !isTabOpen(menu)) return;
    SoundControl::PlayGroupSound(tab_sounds[menu], node());
    UIMenu_Button_Shop::instance()->putPackageNoticeAway();  // before the research closes and brings it
    UIMain::instance()->ShowSnapBackground(menu != LobbyTab::battle);

    // MoveToBattlePage also leads here, so the menu may be hidden or on its way out.
    if (!isOpen() || isClosing()) Show();
    if (UIScreenLock::isShown()) UIScreenLock::Hide();
    TurnOnManager::StackClear();
    UIEventReward2::closeBoards();
    if (UICoopInfo::isShown()) UICoopInfo::instance()->HideNLockAni();

    if (menu == _current_menu)
        returnToRoot(menu);
    else
        changeTab(menu);
}

void UIMenu::returnToRoot(int menu) {
    // Closes the screens over the tab, then the branches below bring back the tab's own screen
    // where it may have been closed. Castle has no branch: closing is all it needs here.
    UIMenuPage::instance()->HideCurrentPage(menu);
    if (menu == LobbyTab::shop && !UINewCashShop::isShown()) UINewCashShop::instance()->Show();
    if (menu == LobbyTab::social) UIMenuPage::instance()->social_page->showRootPage();
    if (menu == LobbyTab::battle && !UIMainBattle3::isShown()) UIMainBattle3::instance()->ComeBackTurnOn();
    if (menu == LobbyTab::adventure) setShown(UIExpeditonMode::instance(), true);
}

void UIMenu::changeTab(int menu) {
    const auto chat = UIGuild::instance()->pageChat;
    // Has to come before SetSelectedBtnState, which overwrites _current_menu and with it the
    // knowledge that the player is leaving the social tab.
    if (_current_menu == LobbyTab::social && chat && chat->node()->activeInScene()) chat->SetLastChatLocalTime();
    SetSelectedBtnState(menu);
    UIMenuPage::instance()->MoveToPage(menu, false);
    if (menu == LobbyTab::shop) UIMenu_Button_Shop::instance()->ActivePackageNoti(false);
    if (menu == LobbyTab::adventure) UIMenu_Button_SingleMode::instance()->putChallengeNotiAway();
    UIMenu_Button_SingleMode::instance()->RefreshBubbleFreeHero();
}

void UIMenu::SetSelectedBtnState(int menu) {
    if (menu == _current_menu) return;
    // Both lookups use at(), so a number outside the tabs is rejected before _current_menu can
    // take it.
    btns_menu_bottom.at(_current_menu)->Init(false, _current_menu);
    btns_menu_bottom.at(menu)->Init(true, menu);
    _current_menu = menu;
}

// Keeps the menu and the page holder on the same number. The buttons keep their look until the
// next Show, which draws them from _current_menu.
void UIMenu::SetCurrentSelectMenuForTutorial(int menu) {
    _current_menu = menu;
    UIMenuPage::instance()->SetCurPageForTutorial(menu);
}

// ---- flying rewards

void UIMenu::SetMoveIconCount(int count) {
    _move_icon_count = count;
    if (count >= 1)
        UIScreenLock::Show();
    else
        UIScreenLock::Hide();
}

// Counts one landing. After SetMoveIconCount(3) the count goes 2, 1, 0, and the third landing
// starts the restore. Reaching 0 here doesn't lift the screen lock; SetMoveIconCount(0) or a tap
// handled by OnBtnMenu does.
void UIMenu::OnMoveIconComplete() {
    --_move_icon_count;
    btns_menu_bottom[LobbyTab::castle]->animator()->setEnabled(false);
    animator_btn_castle->setEnabled(true);
    animator_btn_castle->play("Castle_Shake");
    play(ps_btn_castle);
    SoundControl::PlayGroupSound("snd_ui_outgame.button_card", node());
    if (_move_icon_count == 0) RestoreLayer();
}

// Icons also land while the menu is hidden.
void UIMenu::RestoreLayer() {
    start(engine::root(), restoreSoon());
}

Routine UIMenu::restoreSoon() {
    // Keeps the castle tab's own animator off for half a second after the last landing, while the
    // shake plays.
    co_await Seconds{0.5};
    SetMenuBtnsEnable(true);
    sortAt(engine::Layer::PuppetOverlay, 5);
    btns_menu_bottom[LobbyTab::castle]->animator()->setEnabled(true);
    move_sound_id = default_move_sound;
}

// ---- its look

void UIMenu::SetupCanvas(bool draw_back) {
    // Drawn back, the canvas gets a fixed place at order 0 of the default layer; otherwise it
    // gives up its own sorting.
    if (draw_back) return sortAt(engine::Layer::Default, 0);
    canvas_bottom->overrideSorting = false;
}

void UIMenu::SetupCanvasSkin() {
    sortAt(engine::Layer::UI, 2);
}

void UIMenu::sortAt(engine::Layer layer, int order) {
    // SetupCanvas(false) may have turned this off, and without it the layer and order below have
    // no effect.
    canvas_bottom->overrideSorting = true;
    canvas_bottom->layer = layer;
    canvas_bottom->order = order;
}

void UIMenu::SetMenuBtnsEnable(bool enabled) {
    for (const Ref<UIMenu_Button>& tab : btns_menu_bottom) tab->node()->get<Button>()->setEnabled(enabled);
}

void UIMenu::SetGrayScale(bool grayscale) {
    enableButtons(node(), !grayscale);
    setGray(node(), grayscale);
    if (!grayscale) UIMenu_Button_CastleBottom::instance()->RefreshCurrentSkin();
}

void UIMenu::CheckUnpackKeyBuff() {
    const Shared<UserBuffInfo> buff = _key_infinity_buff;
    if (!buff) return;
    // An active buff is measured to its end, a waiting one to its begin. With one second past that
    // point the value is negative: the mark is hidden, the buff refreshes its index, and the next
    // check reads the new phase.
    const bool has_changed =
        (buff->is_active ? buff->current_remain_end_time() : buff->current_remain_begin_time()) < TimeSpan();
    setShown(tr_buff_event_infinity_key, buff->is_active && !has_changed);
    if (has_changed) buff->RefreshCurrentIndex();
    _next_update_event_buff.setIn(1);
}

// It hangs from the foot of its parent.
float UIMenu::layout_height() const {
    // The resting offset plus the height, scaled by the mean of the aspect factor and 1. With an
    // offset of -20, a height of 220 and a factor of 0.8 this gives 200 * 1.8 / 2 = 180.
    const float screen_y_offset = node()->get<UIAnimation>()->end_position.y;
    return (screen_y_offset + node()->size().y) * (CorrectAspectRatio::GetAspectRatio().y + 1) / 2;
}

}  // namespace tarnhold

/*
 * Lets the player choose a name, and leads on to the package offers of the lobby. Show fills the
 * field and picks a phase, which decides the contents, the buttons and whether ruby is needed.
 * OnChangeNormal checks the name here first, then either keeps an unchanged one or sends the new
 * one to the server, whose answer goes to onRenamed or onRefused. A refusal leaves the window open
 * for another try, while the other outcomes end in close, which runs the callback given to Show.
 * The offers don't depend on the window being open: a routine waits for other windows to come and
 * go.
 */
#include "ui/tutorial/director/UIRename.h"

#include "app/bridges/AdJustManager.h"
#include "core/text/Text.h"
#include "core/text/WhiteSpace.h"
#include "engine/picture/Canvas.h"
#include "engine/widgets/InputField.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/RefConfig.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefBlackListManager.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/shared/Answers.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/player/UserGameData.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {
namespace {

void goOnToStarterPackage() {
    if (UITutorial_TEST::isRemainShowPackageStep()) UITutorial_TEST::instance()->StartShowStarterPackage();
}

void askForBeginnersPackage() {
    constexpr int package_id = 2010;
    const Row<RefCommonPackage> package = RefDataManager::GetRefData<RefCommonPackage>(package_id);
    // Without this row there is no sales limit to compare with below.
    if (!package) return;
    // Shows the first row that hasn't run out and was bought less often than the limit, then
    // returns, so one window opens at most. With a limit of 1, a row bought 0 times is offered and
    // one bought once isn't.
    for (const auto& row : rowsIn(userData().premidum_shop_manager()->ShopCommonPackage()))
        if (row->package_id == package_id && row->next_remain_time >= DateTime::utcNow() &&
            row->package_sales_count < package->sales_count)
            return UIEventPackage::instance()->ShowPackageConfirmBuy(row, package);
}

Routine offerBeginnersPackage() {
    // Waits for the board to appear before waiting for it to go; the second wait alone would pass
    // at once if the board wasn't open yet.
    co_await Until{UIEventReward2::isShown, 0.1};
    co_await Until{std::not_fn(UIEventReward2::isShown), 0.1};
    co_await Seconds{0.2};
    askForBeginnersPackage();
    // If no package was offered, no window is shown, and the starter package follows without a
    // pause.
    co_await Until{std::not_fn(UIEventPackage::isShown), 0.1};
    goOnToStarterPackage();
}

}  // namespace

void UIRename::InitSingleton() {
    UIWindow::InitSingleton();
    input_field->validator = InputFieldValidator::normalValidate;
}

void UIRename::Show(const std::string& init_name, bool bTutorial, std::function<void()> on_hidden) {
    input_field->limit = longestName();
    input_field->set(init_name);
    background->SnapScreen();
    // Undoes the lock of an earlier successful rename, which closes the window without unlocking
    // it.
    canvas_group->interactable = true;
    setShown(node(), true);
    input_field->selectAll();
    setPhase(bTutorial ? phase_tutorial : userData().game_data()->rename_count < 1 ? phase_common : phase_free);
    hide_callback = std::move(on_hidden);
}

void UIRename::setPhase(int phase) {
    _showPhase = phase;
    showOnly(phase_contents, phase);
    // Only this phase costs ruby. It swaps the plain button for the one with the price and is also
    // the only one that shows the cancel button.
    const bool paid = phase == phase_common;
    setShown(btn_change, !paid);
    setShown(btn_change_with_cash, paid);
    setShown(btn_cancle, paid);
    if (paid) txt_change_cost->text = numberText(renameCost());
}

void UIRename::OnChangeNormal() {
    // Trimmed before the checks, so that spaces at the ends count neither towards the length nor
    // as a change of name.
    const std::string new_name(trimmed(input_field->get()));
    if (!Check_n_Inform(new_name)) return;
    if (new_name == userData().game_data()->name) return keepName();
    if (_showPhase == phase_common && userData().game_data()->Cash() < renameCost()) {
        close();
        SoundControl::PlayUISound(nameHash("effect_deck"));
        UIPopupRoot::SpawnNotEnoughRuby();
        return;
    }
    // Locked until the answer, so that a second tap can't send another request; onRefused unlocks
    // it.
    canvas_group->interactable = false;
    HttpClient::RenameUser(new_name,
                           inBackground(this, {.refused = [this] { onRefused(); }, .then = [this] { onRenamed(); }}));
}

int UIRename::renameCost() {
    return RefCommonConfig::GetValueInt(GameConst::ConfigKey::rename_cost);
}

int UIRename::longestName() {
    constexpr int unless_configured = 16;
    const int configured = RefCommonConfig::GetValueInt(GameConst::ConfigKey::user_name_max_length);
    // A missing or negative setting would otherwise refuse every name, so 16 stands in for it.
    return configured > 0 ? configured : unless_configured;
}

bool UIRename::Check_n_Inform(const std::string& new_name) {
    // Counted in UTF-16 units, so an emoji outside the basic plane counts as two and meets the
    // minimum alone. The first fault found is the one reported, which gives an empty name its own
    // message although it is also too short.
    const int length = static_cast<int>(utf16Length(new_name));
    const char* const fault = length == 0                                        ? "ERROR_INPUT_NAME_EMPTY"
                              : length < 2 || length > longestName()             ? "NAMECARD_CHANGE_ALARM"
                              : RefBlackListManager::containsBlacklist(new_name) ? "ERROR_INPUT_NAME_SLANG"
                                                                                 : nullptr;
    if (fault) warn(fault);
    return !fault;
}

// In the tutorial the server hears that the given name is now a chosen one.
void UIRename::keepName() {
    if (UITutorial_TEST::isRemainNickNameChange())
        HttpClient::RenameUser(userData().game_data()->name, whileAlive(this, [](const MsgPackMessage&) {
                                   UIOption2::instance()->CheckEnableDeviceSocialBindable();
                               }));
    // Doesn't wait for the answer: the name stays the same whatever the server says.
    close();
}

void UIRename::onRenamed() {
    AdJustManager::Instance()->AJCreateNickname();
    userData().guild_data_manager_client()->RefreshSelect_Update_GuildData(
        GameConst::Guild::InfoBase::Index::Guild_Member);
    // The window stays open and locked beneath the message until this runs. Closing comes first,
    // so the callback from Show is called before the account and profile are refreshed.
    const auto finish = whileAlive(this, [this] {
        close();
        UIAccount::instance()->UpdateGameInfo();
        UIProfile::instance()->RefreshUserData();
    });
    UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("MENU_BUTTON_RENAME"), uiText("MENU_BUTTON_RENAME_SUCCESS"), finish,
                            finish);
}

void UIRename::onRefused() {
    const auto try_again = whileAlive(this, [this] {
        canvas_group->interactable = true;
        input_field->select();
    });
    UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("MENU_BUTTON_RENAME"), uiText("MENU_BUTTON_RENAME_FAIL"), try_again,
                            try_again);
}

void UIRename::close() {
    Hide();
    // Taken out of the field before the call, so it runs once, and a callback that shows this
    // window again can store a new one.
    if (const auto callback = std::exchange(hide_callback, nullptr)) callback();
}

void UIRename::CheckNShowBeginnerPackage() {
    constexpr int on_sale = 1;
    const auto& package = userData().premidum_shop_manager()->BeginnerPackage();
    // Started on UIMain, since the routine has to go on after this window is gone.
    if (package && package->status == on_sale)
        start(UIMain::instance(), offerBeginnersPackage());
    else
        goOnToStarterPackage();
}

}  // namespace tarnhold

/*
 * Offers the ways to pay for an arena run and sends the player to whichever step of the run is
 * due. Show first passes on to an unopened chest, the deck selection or the run, and only then
 * opens itself. buildOptions makes one option for each fee row and selects the first that can be
 * entered; a click moves the selection and the reward preview with it. Entering checks locks and
 * money before the request, and the deck selection follows the answer.
 */
#include "ui/modes/arena/UIBuyArenaTicket.h"

#include "core/codec/MsgPackMessage.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncData.h"
#include "refdata/modes/RefArena.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/arena/ArenaDeck.h"
#include "ui/modes/arena/UIArenaMain.h"
#include "ui/modes/arena/UIArenaReward.h"
#include "ui/modes/arena/UISelectArenaDeck.h"
#include "ui/modes/tab/UIExpeditonMode.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ArenaManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

void UIBuyArenaTicket_PriceItem::Setup(const Row<RefArenaFee>& fee, Callback callback) {
    OnDeSelected();
    _fee = fee;
    _callback = std::move(callback);
    // Grays out a locked option, though it can still be clicked to learn why it is locked.
    setGrayEach({img_base}, !enable());
    // Type 0 has no price or currency to show.
    if (fee->fee_type == 0) return;
    txt_price->text = numberText(fee->fee_value);
    Icons::GetPaymentIcon(fee->fee_type, 0, into(img_currency));
}

void UIBuyArenaTicket_PriceItem::OnBtnClick() {
    if (!enabled()) return;
    // The result is ignored on purpose of the flow: a locked option warns and is still selected,
    // and OnBtnEnterArena checks the lock again.
    warnsOfLock();
    _callback(this);
}

bool UIBuyArenaTicket_PriceItem::enable() const {
    // The league must be reached in each case. A fee of 0 also needs a free entry left today, and
    // without a run there is none to count.
    return userData().league()->cur_league_id() >= _fee->limit_league_id &&
           (_fee->fee_value != 0 || (arena::run() && arena::run()->daily_free_count >= 1));
}

bool UIBuyArenaTicket_PriceItem::warnsOfLock() const {
    if (enable()) return false;
    // The league is named first, so a player who lacks both the league and a free entry hears of
    // the league.
    if (userData().league()->cur_league_id() < _fee->limit_league_id)
        warn("UNLOCK_CONTENTS_NEED_LEAGUE", StringManager::GetLeagueName(_fee->limit_league_id));
    else
        warn("ARENA_FREE_TOMORROW");
    return true;
}

void UIBuyArenaTicket::InitSingleton() {
    UIWindow::InitSingleton();
    // Both are patterns that buildOptions copies, so they stay hidden themselves.
    setShown(priceItem_pay, false);
    setShown(priceItem_free, false);
    OnBtnHideInfoPopup();
}

void UIBuyArenaTicket::Show() {
    namespace Status = GameConst::ArenaMatch::Status;
    hideIfShown<UIExpeditonMode>();
    // Checked before the status, so a chest left unopened comes ahead of any other step.
    if (UIArenaReward::instance()->isWaiting()) return UIArenaReward::instance()->Show();
    // A player without a run is treated as not admitted yet and gets this screen.
    const int status = arena::run() ? arena::run()->status : Status::beforeAdmission;
    if (status == Status::selectDeck) return UISelectArenaDeck::instance()->Show();
    if (status == Status::main) return UIArenaMain::instance()->Show();
    UIBase::Show();
    OnBtnHideInfoPopup();
    buildOptions();
}

// A new day brings one.
void UIBuyArenaTicket::onFrame() {
    // buildOptions stores the count it was built with, so a change rebuilds once and not on every
    // frame. The rebuild also selects afresh.
    if (arena::run() && arena::run()->daily_free_count != _free_entries) buildOptions();
}

void UIBuyArenaTicket::buildOptions() {
    _free_entries = arena::run() ? arena::run()->daily_free_count : 0;
    // Dropped before the rows it points into are cleared.
    _selected_price = nullptr;
    _list_price_item.clear();
    for (const auto& [type, fee] : allRows<RefArenaFee>()) {
        const auto option = _list_price_item.add(fee->fee_value == 0 ? priceItem_free : priceItem_pay, root_price);
        option->Setup(fee, [this](Ref<UIBuyArenaTicket_PriceItem> item) { OnClickPriceButton(item); });
        if (!_selected_price && option->enable()) OnClickPriceButton(option);
        txt_lock->text = uiText("UNLOCK_CONTENTS_NEED_LEAGUE", StringManager::GetLeagueName(fee->limit_league_id));
    }
    setShown(tr_lock, !_selected_price);
    showReward();
}

void UIBuyArenaTicket::showReward() {
    // Previews the reward for the full ten victories, with fee type 0 while nothing is selected.
    root_reward->Setup(UIArenaMain::most_wins, _selected_price ? _selected_price->refArenaFee()->fee_type : 0);
}

bool UIBuyArenaTicket::isNeedPayment(const RefArenaFee& fee) {
    const UserGameData& purse = *userData().game_data();
    // Only rubies and gold are compared with the purse. Having exactly the fee is enough: 100 gold
    // pays a fee of 100.
    return (isRubies(fee.fee_type) && purse.Cash() < fee.fee_value) ||
           (isGold(fee.fee_type) && purse.gold < fee.fee_value);
}

void UIBuyArenaTicket::OnClickPriceButton(Ref<UIBuyArenaTicket_PriceItem> item) {
    // Every option is deselected first, so just one stays marked.
    for (const auto& option : _list_price_item) option->OnDeSelected();
    item->OnSelected();
    _selected_price = item;
    showReward();
}

void UIBuyArenaTicket::OnBtnEnterArena() {
    // With nothing selected, the first option serves only to give its warning; the last test below
    // then stops the entry.
    const auto option = _selected_price || _list_price_item.empty() ? _selected_price : _list_price_item.at(0);
    if (!option || option->warnsOfLock() || !_selected_price) return;
    const RefArenaFee& fee = *_selected_price->refArenaFee();
    if (isNeedPayment(fee)) {
        isGold(fee.fee_type) ? UIPopupRoot::SpawnnotEnoughGold() : UIPopupRoot::SpawnNotEnoughRuby();
        return;
    }
    HttpClient::Arena_Enter(fee.fee_type, underLockAndIndicator(this, {.then = [this] {
                                                                    // The screen stays open under the lock until the
                                                                    // answer arrives.
                                                                    Hide();
                                                                    UISelectArenaDeck::instance()->Show();
                                                                }}));
}

void UIBuyArenaTicket::OnBtnShowInfoPopup() {
    setShown(info_popup, true);
}

void UIBuyArenaTicket::OnBtnHideInfoPopup() {
    setShown(info_popup, false);
}

void UIBuyArenaTicket::OnBtnClose() {
    // Brings back the screen that Show hid.
    UIExpeditonMode::instance()->Show();
    Hide();
}

}  // namespace tarnhold

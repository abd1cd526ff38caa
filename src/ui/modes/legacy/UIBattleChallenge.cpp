/*
 * Runs a list of game modes whose rows stay locked until a value of the player's reaches a
 * threshold. InitSingleton sets up the rows, InitUserData gives them their lock conditions, and
 * Show refreshes the active ones. A change of lock state goes through set_contentLocked, which
 * redraws the row. A tap then either explains the lock or enters the mode.
 */
#include "ui/modes/legacy/UIBattleChallenge.h"

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/arena/UIBattleArena.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

void UIChallngeBattleItemBase::InitUI() {
    // The condition text is built from translated strings, so a new language needs it built again.
    txt_lock_condition->on_change_language.add(Ref(this), 0, [this] { OnChangeState(); });
}

void UIChallngeBattleItemBase::Refresh() {
    // An open row isn't checked again here, so it stays open.
    if (_locked) CheckAndRefreshLockState();
}

void UIChallngeBattleItemBase::OnSelect() {
    if (_locked) return ShowLockInfomToast();
    UIBattleChallenge::instance()->PushTurnOn();
    EnterBattleMain();
}

void UIChallngeBattleItemBase::SetContentLockCondition(ContentLockType type, int value) {
    content_lock_type = type;
    content_lock_value = value;
    CheckAndRefreshLockState();
}

void UIChallngeBattleItemBase::CheckAndRefreshLockState() {
    // Reaching the value is enough: with a need of 10, a player at 9 is locked and one at 10 is
    // not.
    set_contentLocked(playersValue() < content_lock_value);
}

int UIChallngeBattleItemBase::playersValue() const {
    switch (content_lock_type) {
        case ContentLockType::castle_level:
            return userData().game_data()->castle_level;
        case ContentLockType::league_point:
            return userData().league()->total_season_max_point;
        case ContentLockType::league:
            return userData().league()->total_season_max_league_ref_id;
        default:
            // With no condition, the default need of 0 gives 0 < 0, so the row is open.
            return 0;
    }
}

void UIChallngeBattleItemBase::OnChangeState() {
    setGray(node(), _locked);
    // Must follow the line above, which greys the whole row, so that the lock keeps its colours.
    setGray(root_lock, false);
    setShown(root_lock, _locked);
    txt_lock_condition->SetString(GetLockConditionString());
}

std::string UIChallngeBattleItemBase::GetLockConditionString() const {
    switch (content_lock_type) {
        case ContentLockType::castle_level:
            return uiText("UNLOCK_CONTENTS_NEED_LEVEL", content_lock_value);
        case ContentLockType::league_point:
            return uiText("UNLOCK_CONTENTS_NEED_CP", content_lock_value);
        case ContentLockType::league:
            return uiText("UNLOCK_CONTENTS_NEED_LEAGUE", StringManager::GetLeagueName(content_lock_value));
        default:
            return {};
    }
}

void UIChallngeBattleItemBase::ShowLockInfomToast() const {
    // Without a condition there is nothing to explain, so no toast appears.
    if (content_lock_type == ContentLockType::league_point)
        UIInform::LockCpNotification(UIInform::Type_Warn, uiText("UNLOCK_CONTENTS_NEED_CP_TOAST", content_lock_value));
    else if (content_lock_type != ContentLockType::Non)
        UIInform::Single(UIInform::Type_Warn, GetLockConditionString());
}

void UIChallngeBattleItemBase::set_contentLocked(bool locked) {
    _locked = locked;
    OnChangeState();
}

void UIChallngeBattleItemBase::set_ticket_count(int count) {
    _ticket_count = count;
    // An unmanaged row keeps the count but leaves the ticket widgets as they are.
    if (!is_ticket_managed()) return;
    setShown(rt_ticket_effect, count > 0);
    txt_ticket_count->text = formatText("{0} / {1}", count, _max_ticket_count);
}

void UIChallngeBattleItemBase::set_max_ticket_count(int count) {
    _max_ticket_count = count;
    setShown(root_ticket, count > 0);
}

void UIBattleChallengeItem_Coop::InitUserData(const RefDataItem*) {
    SetContentLockCondition(ContentLockType::league_point, modes::coopGate());
}

void UIBattleChallengeItem_Coop::EnterBattleMain() {
    UICoopInfo::instance()->Show();
}

void UIBattleChallengeItem_BattleArena::Refresh() {
    // Checked even when the row is open, unlike in the base Refresh.
    CheckAndRefreshLockState();
    // The maximum goes first, because set_ticket_count draws nothing while it is 0.
    set_max_ticket_count(user_max_ticket_count);
    set_ticket_count(user_ticket_count);
    set_need_buy_ticket(true);
}

void UIBattleChallengeItem_BattleArena::EnterBattleMain() {
    UIBattleArena::instance()->Show(arena_type);
}

void UIBattleChallengeItem_BattleArena::set_need_buy_ticket(bool needed) {
    setShown(rt_btn_buy_ticket_state, needed);
    setShown(rt_btn_normal_state, !needed);
    if (!needed) return;
    Icons::GetPaymentIcon(ref_payment_type, 0, into(icon_payment));
    payment_amount->text = numberText(ref_payment_amount);
}

void UIBattleChallenge::InitSingleton() {
    UIWindow::InitSingleton();
    for (const auto& entry : challenge_battles) entry->InitUI();
}

void UIBattleChallenge::InitUserData() {
    constexpr std::size_t rune_arena = 2;
    // Hidden before Show, which skips inactive rows when it refreshes.
    if (challenge_battles.size() > rune_arena) setShown(challenge_battles[rune_arena], false);
    panel->setHeight(service_arena_rune ? 650 : 512);
    for (const auto& entry : challenge_battles) entry->InitUserData(nullptr);
}

void UIBattleChallenge::Show() {
    UIBase::Show();
    background->SnapScreen();
    UIMenu::instance()->Hide();
    for (const auto& entry : challenge_battles)
        if (entry->node()->active()) entry->Refresh();
}

void UIBattleChallenge::OnBtnClose() {
    TurnOnManager::Show_UI();
    // Show hid the menu, so closing has to bring it back.
    UIMenu::instance()->Show();
    Hide();
}

}  // namespace tarnhold

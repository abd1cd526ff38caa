/*
 * Runs the mailbox: fetches the mails, sorts them into single ones and groups, lists those not yet
 * expired and claims rewards in one go. Every fetch ends in OnMailReceiveCallback, which rebuilds
 * dic_receiveds and dic_received_groups and then redraws the list if the window is shown. The list
 * draws from dic_receiveds through GetMailList, so the maps have to be built before Refresh.
 * Claiming all empties the list, shows the result if there is one and then fetches again.
 */
#include "ui/lobby/mail/UINewMail.h"

#include "core/base/StableSort.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UINewMailDetail.h"
#include "ui/lobby/mail/UINewMailItem.h"
#include "ui/lobby/mail/UINewMailResultBatchClaim.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/lobby/settings/UIServiceCenter.h"
#include "ui/shared/Answers.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

void refreshMailBadges() {
    UISC_Menu::refreshOnBattleTab(SCMenuType::Mail);
    UIMenu_Button_Mail::instance()->UpdateState();
}

}  // namespace

// One claimable part is enough; a group without parts gives false.
bool MailGroupItem::batch_claimable() const {
    return std::ranges::any_of(grouped_lists, [](const Shared<UserMail>& part) { return part->batch_claimable(); });
}

// ---- the screen

void UINewMail::InitSingleton() {
    UIWindow::InitSingleton();
    part_list->InitUI();
    part_receip_result->InitUI();
    setShown(indicator, false);
}

void UINewMail::InitUserData() {
    ClearPrebuildMailGroups();
    part_list->ClearItems();
    ForceCheckAndUpdateMail();
}

void UINewMail::Show() {
    UIWindow::Show();
    background->SnapScreen();
    StartUserMailPull();
}

void UINewMail::Hide() {
    if (!isOpen() || isClosing()) return;
    hideIfShown<UIMail_KelmoraHelp>();
    refreshMailBadges();
    TurnOnManager::Show_UI();
    UIWindow::Hide();
}

void UINewMail::OnBtnBack() {
    if (!UIScreenLock::isShown()) OnBtnClose();
}

void UINewMail::OnBtnClose() {
    if (indicator->active()) return;
    // An open result takes the press for itself, and the mailbox stays open behind it.
    if (part_receip_result->node()->active()) return part_receip_result->OnBtnClose();
    Hide();
}

// ---- fetching

void UINewMail::StartUserMailPull() {
    ShowIndicatorWithLock();
    UserMailManager::instance()->getMails(OnMailReceiveCallback, true, false);
}

void UINewMail::ShowIndicatorWithLock() {
    setShown(instance()->indicator, true);
    UIScreenLock::Show();
}

void UINewMail::ForceCheckAndUpdateMail() {
    // Goes without the indicator and the lock, as InitUserData calls this when the window may not
    // be shown.
    UserMailManager::instance()->getMails(OnMailReceiveCallback, false, false);
}

void UINewMail::OnMailReceiveCallback(bool ok) {
    setShown(instance()->indicator, false);
    // The indicator is already off, so a failed fetch doesn't keep OnBtnClose blocked; the groups
    // are left as they were.
    if (!ok) return;
    instance()->buildGroups();
    if (isShown()) instance()->part_list->Refresh();
    refreshMailBadges();
}

void UINewMail::buildGroups() {
    ClearPrebuildMailGroups();
    for (const Shared<UserMail>& mail : UserMailManager::instance()->mail_list()) {
        // A mail with slot 0 ends the list, and nothing after it is taken.
        if (mail->slot_id == 0) break;
        const bool is_first_part = mail->idx_cur == 1;
        // dic_receiveds holds what may become a row: mails of group 0, and of a group only part 1.
        // The other parts are found through dic_received_groups alone.
        if (is_first_part || mail->group_id == 0) dic_receiveds.set(mail->slot_id, mail);
        if (mail->group_id <= 0) continue;

        Shared<MailGroupItem>& group = dic_received_groups[mail->group_id];
        if (!group) group = makeShared<MailGroupItem>();
        group->group_id = mail->group_id;
        // Part 1 goes to the front and the others follow in the order they come: parts arriving as
        // 3, 1, 2 end as 1, 3, 2.
        group->grouped_lists.insert(is_first_part ? group->grouped_lists.begin() : group->grouped_lists.end(), mail);
    }
}

void UINewMail::ClearPrebuildMailGroups() {
    instance()->dic_received_groups.clear();
    instance()->dic_receiveds.clear();
}

std::vector<Shared<UserMail>> UINewMail::GetMailList() {
    auto mails = rowsIn(instance()->dic_receiveds);
    stableSort(mails, UserMailManager::compare_mail);
    return mails;
}

bool UINewMail::IsGuildNotifyMail(int type) {
    // Relies on the numbers of the guild types lying in one run from Guild_Invite to
    // Guild_Join_Deny, both included.
    return type >= Const::MailType_Guild_Invite && type <= Const::MailType_Guild_Join_Deny;
}

// For a mail of another type on_ready is never called, so the caller can't wait for it. A guild
// notice without guild_id asks for guild 0.
void UINewMail::SetupGuildProcess(const Shared<UserMail>& mail, GuildMailCallback on_ready) {
    if (!IsGuildNotifyMail(mail->type)) return;
    userData().guild_data_manager_client()->GetGuildData(
        mailNumber(*mail, "guild_id").value_or(0),
        [mail, on_ready](const Shared<GuildDataManager>& guild) { on_ready(mail, guild); });
}

// ---- for its parts

void UINewMail::OnExpiredItem(Ref<UINewMailItem> row) {
    part_list->OnExpiredItem(row);
    // The slot is read after the list has handled the row, so the row must still hold its mail
    // then.
    dic_receiveds.remove(row->slot_idx());
    refreshMailBadges();
}

void UINewMail::OnSelectMail(Ref<UINewMailItem> row) {
    UINewMailDetail::instance()->ShowDetailPage(row);
}

bool UINewMail::SetupResultBatchClaim(const RewardDataSetForClient& rewards,
                                      const std::vector<Shared<UserMail>>& claimed) {
    part_receip_result->SetupResult(rewards, claimed);
    return part_receip_result->is_rewarde_exist();
}

void UINewMail::ShowBatchResult(std::function<void()> end_callback) {
    start(this, part_receip_result->StartShow(std::move(end_callback)));
}

// ---- the list

void UINewMailList::InitUI() {
    setShown(source, false);
}

void UINewMailList::Refresh() {
    ClearItems();
    // GetMailList doesn't look at the expiry, so it is checked here, in UTC.
    for (const Shared<UserMail>& mail : UINewMail::GetMailList())
        if (mail->expired_time > DateTime::utcNow()) list_mail_items.add(source, main_scroll->content)->Setup(mail);
    setShown(empty_mail, list_mail_items.empty());
    RefreshButtonState();
}

void UINewMailList::ClearItems() {
    list_mail_items.clear();
    list_mail_remove_targets.clear();
    setShown(empty_mail, false);
    set_enable_claim(false);
}

void UINewMailList::ClearExpireds() {
    if (list_mail_remove_targets.empty()) return;
    // The targets are emptied before the rows go, so that the list of targets keeps no row that
    // has been removed.
    for (const Ref<UINewMailItem>& row : std::exchange(list_mail_remove_targets, {})) list_mail_items.remove(row);
    setShown(empty_mail, list_mail_items.empty());
    RefreshButtonState();
}

void UINewMailList::RefreshButtonState() {
    // False without rows, so an empty list also turns the button off.
    set_enable_claim(
        std::ranges::any_of(list_mail_items, [](Ref<UINewMailItem> row) { return row->batch_claimable(); }));
}

void UINewMailList::set_enable_claim(bool enabled) {
    btn_claim_all->setEnabled(enabled);
    setGray(btn_claim_all->node(), !enabled);
}

Ref<UINewMailItem> UINewMailList::FindMailItem(int slot_id) const {
    for (const Ref<UINewMailItem>& row : list_mail_items)
        if (row->slot_idx() == slot_id) return row;
    return {};
}

void UINewMailList::OnBtnClaimAll() {
    // A copy, so that the filter leaves the manager's list alone. It takes in group parts that
    // have no row of their own, and keeps the mails alive until the answer comes.
    auto claimed = UserMailManager::instance()->mail_list();
    std::erase_if(claimed, [](const Shared<UserMail>& mail) { return !mail->batch_claimable(); });
    HttpClient::Mail_Claim_All(underLock(
        this, {.then = [this, claimed](const MsgPackMessage& answer) { showClaimed(rewardsOf(answer), claimed); }}));
}

void UINewMailList::showClaimed(const Shared<RewardDataSetForClient>& rewards,
                                const std::vector<Shared<UserMail>>& claimed) {
    // The account bar shows what has come once the player has seen it, or once the mailbox is taken away.
    const auto money = std::make_shared<UIAccount::Unseen>();
    ClearItems();
    const Ref<UINewMail> mailbox = UINewMail::instance();
    // With nothing to show, ClaimAllPostJob runs at once; otherwise the result gets it as its end
    // callback. An answer without rewards counts as an empty set.
    if (!mailbox->SetupResultBatchClaim(rewards ? *rewards : RewardDataSetForClient(), claimed))
        return ClaimAllPostJob();
    mailbox->ShowBatchResult(whileAlive(this, [this, money] { ClaimAllPostJob(); }));
}

// Rows and groups still hold mails from before the claim, so both are emptied and fetched anew;
// OnMailReceiveCallback fills them again.
void UINewMailList::ClaimAllPostJob() {
    ClearItems();
    UINewMail::ClearPrebuildMailGroups();
    UINewMail::ShowIndicatorWithLock();
    UserMailManager::instance()->getMails(UINewMail::OnMailReceiveCallback, true, true);
}

}  // namespace tarnhold

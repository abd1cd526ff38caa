/*
 * Shows one mail on its own page, with a tile for each reward, and lets the player claim or delete
 * it. ShowDetailPage fills the page from a row, and SetupContainItems picks the mail that claim,
 * deletion and expiry act on. A claim runs from OnBtnClaim through the ClaimedItem routine, which
 * presents the rewards and then deletes the mail; onClaimedMailDeleted closes the page or sets it
 * up again for a player icon. Throughout that path in_claim keeps the close button and the expiry
 * check from hiding the page.
 */
#include "ui/lobby/mail/UINewMailDetail.h"

#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/mail/UINewMailItem.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/shared/AccountLayer.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIItem.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/mail/UserMailManager.h"

namespace tarnhold {

void UINewMailDetail::InitSingleton() {
    UIWindow::InitSingleton();
    liftAccountBar(false);
    setShown(item_source, false);
}

void UINewMailDetail::Show() {
    throw Error("Show is invalid!! Call by ShowDetailPage with UINewMailItem");
}

// Calls UIWindow::Show because this class's own Show throws. SetupContainItems must come before
// refreshKeepTime, which reads the mail it picks; if that mail has expired, the page hides again
// at once.
void UINewMailDetail::ShowDetailPage(Ref<UINewMailItem> row) {
    liftAccountBar(false);
    UIWindow::Show();
    background->SnapScreen();
    in_claim = false;

    const UserMail& mail = *row->user_mail();
    txt_title->text = row->mail_title();
    txt_body->text = mailBody(mail, row->guild_data());
    txt_receive_date->text = mailReceiveDate(mail);
    SetupContainItems(row->user_mail());
    refreshKeepTime();
}

// A player icon gives way to the first other reward: with an icon in slot 7 leading and gold in
// slot 8, the target moves to slot 8 and divide_claim_target_slot_id becomes 7. An icon without a
// group stays the target and leaves that id at 0.
void UINewMailDetail::SetupContainItems(const Shared<UserMail>& mail) {
    using namespace GameConst::RewardType;
    const auto group = UINewMail::TryGetMailGroup(mail->group_id);
    reward_pocess_target_mail = mail;
    divide_claim_target_slot_id = 0;
    builded_contains.clear();
    // The conditional yields a temporary vector that lives through the loop, so a single mail is
    // handled like a group of one.
    for (const Shared<UserMail>& part : group ? group->grouped_lists : std::vector{mail}) {
        if (part->reward_type == none) continue;
        builded_contains.add(item_source, contain_scroll->content)
            ->Setup(part->reward_type, part->reward_id, part->reward_amount);
        if (part->reward_type == honor_player_icon && group) divide_claim_target_slot_id = part->slot_id;
        if (part->reward_type != honor_player_icon && reward_pocess_target_mail->reward_type == honor_player_icon)
            reward_pocess_target_mail = part;
    }
    setShown(contain_scroll, !builded_contains.empty());
    setShown(btn_claim, !builded_contains.empty());
    setShown(btn_remove, builded_contains.empty());
}

void UINewMailDetail::onFrame() {
    if (!in_claim && next_update_time.isDue()) refreshKeepTime();
}

void UINewMailDetail::refreshKeepTime() {
    if (reward_pocess_target_mail->expired_time <= DateTime::utcNow()) return Hide();
    txt_remain_keep_time->text = mailKeepTime(*reward_pocess_target_mail);
    next_update_time.setIn(1);
}

void UINewMailDetail::liftAccountBar(bool lifted) {
    node()->get<AccountCanvasLayer>()->setEnabled(lifted);
}

std::string UINewMailDetail::getStrReward(int reward_type, int amount, int reward_id) {
    return mailRewardText(reward_type, amount, reward_id);
}

// ---- buttons

void UINewMailDetail::OnBtnClose() {
    if (in_claim) return;
    Hide();
    TurnOnManager::Show_UI();
}

void UINewMailDetail::OnBtnDelete() {
    UIScreenLock::Show();
    UserMailManager::instance()->deleteMail(reward_pocess_target_mail, whileAlive(this, [this](bool) {
                                                UIScreenLock::Hide();
                                                UINewMail::OnMailReceiveCallback(true);
                                                Hide();
                                            }));
}

void UINewMailDetail::OnBtnClaim() {
    // A second tap finds in_claim set and does nothing. A refusal clears it here; after a success
    // it stays set until onClaimedMailDeleted.
    if (std::exchange(in_claim, true)) return;
    const auto present = [this](const MsgPackMessage& answer) { start(this, ClaimedItem(rewardsOf(answer))); };
    UserMailManager::instance()->claimMail(
        reward_pocess_target_mail,
        underLock(this, {.refused = tellFailureAnd([this] { in_claim = false; }), .then = present}));
}

// ---- after a claim

Routine UINewMailDetail::ClaimedItem(Shared<RewardDataSetForClient> rewards) {
    using namespace GameConst::RewardType;
    const bool claims_icon = reward_pocess_target_mail->reward_type == honor_player_icon;
    std::vector<UIRewardRoot::MoveInfo> flights = flightsOf(builded_contains);
    std::ranges::stable_sort(flights, {}, &UIRewardRoot::MoveInfo::reward_type);
    UIRewardRoot::expect(flights);
    // Being a local of the coroutine, this lives until the routine ends and so spans both the
    // flights and the packs.
    const UIAccount::Unseen in_packs;

    std::vector<int> packs;
    std::vector<UIRewardRoot::MoveInfo> flying;
    // Packs open after the flights, once per type: two tiles of one pack type add one entry to
    // packs and none to flying. An icon that waits for its own claim is left out as well.
    for (UIRewardRoot::MoveInfo& flight : flights) {
        const int type = flight.reward_type;
        if (opensAsPack(type) && std::ranges::count(packs, type) == 0) packs.push_back(type);
        if (opensAsPack(type) || (type == honor_player_icon && !claims_icon)) continue;
        // Waits until the card's page is closed, so nothing flies before the last new card has
        // been introduced.
        if (type == card || type == card_by_league) co_await introduceIfNew(flight.ref_id, flight.amount);
        flying.push_back(std::move(flight));
    }
    liftAccountBar(std::ranges::any_of(flying, isMoney, &UIRewardRoot::MoveInfo::reward_type));
    co_await UIRewardRoot::fly(std::move(flying), true);
    liftAccountBar(false);
    co_await UIRewardRoot::openPacks(packs, rewards);

    UIScreenLock::Show();
    UserMailManager::instance()->deleteMail(reward_pocess_target_mail,
                                            whileAlive(this, [this](bool) { onClaimedMailDeleted(); }));
}

Routine UINewMailDetail::introduceIfNew(int card_id, int amount) {
    const Shared<CardItem> owned = userData().FindCard(card_id);
    if (!owned || !owned->is_newalival()) co_return;
    owned->card_state = 0;
    userData().card_summery()->Update();

    // The page gets a fresh CardItem carrying the rewarded amount, not the owned one.
    UINewCardInfo::instance()->Show(makeShared<CardItem>(card_id, 1, amount), {});
    while (UINewCardInfo::isShown()) co_await NextFrame{};
}

void UINewMailDetail::onClaimedMailDeleted() {
    in_claim = false;
    UINewMail::OnMailReceiveCallback(true);
    UIScreenLock::Hide();
    // The row is looked up after the mailbox has been told of the change. If it is found, the page
    // stays open for another claim.
    if (const auto icon_row = UINewMail::instance()->part_list->FindMailItem(divide_claim_target_slot_id))
        SetupContainItems(icon_row->user_mail());
    else
        Hide();
}

}  // namespace tarnhold

/*
 * Lists the gifts in user data that can still be taken, one row each, and claims a gift when its
 * button is pressed. A row writes its texts once in Setup, while the time left and the lock are
 * redrawn in UpdateCreationTime. After a claim, the guild messages are refreshed first, and then
 * the gift window and the gift rows beside this one are set up again from them.
 */
#include "ui/guild/chat/UIGuild_Gift.h"

#include "refdata/shop/RefShop.h"
#include "ui/guild/chat/ChatTools.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"

namespace tarnhold {

namespace {

// The list, the remaining time and the lock all ask this one test, so they cannot disagree about a
// gift.
bool canTakeGift(const GuildMessageGift& gift) {
    return !gift.is_get_gift() && !gift.is_expired();
}

}  // namespace

void UIGuild_Gift::Show() {
    Setup();
    UIWindow::Show();
}

void UIGuild_Gift::Setup() {
    RemoveItemList();
    for (const auto& [key, message] : userData().guild_message_manager()->dic_guild_gift())
        if (canTakeGift(*guilds::messageAs<GuildMessageGift>(message)))
            _list_items.add(item_source, contents_root)->Setup(message);
    setShown(txt_empty, _list_items.empty());
}

void UIGuild_Gift::OnBtnClose() {
    RemoveItemList();
    Hide();
}

// ---- a gift

void UISocial_ChatItem_Gift::Setup(const Shared<GuildMessage>& message) {
    const auto gift = guilds::messageAs<GuildMessageGift>(message);
    // Null makes take refuse the row. A gift without purchase data must stop here, since the texts
    // below and the claim read that data.
    if (!take(gift && gift->ref_purchase_gift() ? message : nullptr)) return;
    const std::string buyer = engine::literal(gift->ack_user.user_name);
    txt_title->text = buyer;
    txt_message->text =
        uiText("GUILD_GIFT_DESC", buyer,
               StringManager::GetPackageNameToPurchase(RefPurchaseInfo::GetPurchaseInfo(gift->purchase_key)),
               StringManager::GetGuildGiftName(gift->ref_purchase_gift()->gift_id));
    btn_get_gift->setEnabled(true);
    UpdateCreationTime();
}

void UISocial_ChatItem_Gift::UpdateCreationTime() {
    UISocial_ChatItem_Base::UpdateCreationTime();
    const auto gift = guilds::messageAs<GuildMessageGift>(_message);
    // A gift that runs out between two calls loses its time and gains the lock without a new
    // Setup.
    txt_remain_time->text =
        canTakeGift(*gift) ? StringManager::MakeTimeSpanString(gift->expire_time - DateTime::utcNow()) : "";
    setShown(tr_lock, !canTakeGift(*gift));
}

void UISocial_ChatItem_Gift::OnBtnGetGift() {
    const auto gift = guilds::messageAs<GuildMessageGift>(_message);
    if (!gift) return;
    // The reward is captured before sending, so the answer is shown for the gift that was claimed
    // even if the row has another message by then.
    const auto showReward = [this, reward = gift->ref_purchase_gift()](const MsgPackMessage& answer) {
        guilds::flyReward(answer, reward->reward_type, reward->reward_ref_id, reward->reward_amount,
                          btn_get_gift->node());
        userData().refreshGuildMessage();
        if (UIGuild_Gift::isShown()) UIGuild_Gift::instance()->RefreshList();
        // Each active gift row takes its own message again, which redraws its lock and time;
        // inactive rows are skipped.
        for (const auto& row : owner()->node()->below<UISocial_ChatItem_Gift>(Inactive::skip))
            row->Setup(row->message());
    };
    // Off until the answer comes, so one gift is not claimed twice by a double press.
    btn_get_gift->setEnabled(false);
    HttpClient::Guild_Get_Purchase_Gift(
        gift->gift_sequence,
        inBackground(
            this, {.always = [this] { btn_get_gift->setEnabled(true); }, .refused = tellFailure, .then = showReward}));
}

}  // namespace tarnhold

/*
 * Gathers the cards that guild members have given the player and shows them with their donors in
 * one window. Notifications add to two tallies, one by card and one by donor. Showing turns the
 * tallies into items and empties them, so each gift is presented once.
 */
#include "ui/guild/chat/UIGuildSupportResult.h"

#include "refdata/battle/RefActor.h"
#include "ui/collection/cards/UICardItemBase.h"
#include "ui/guild/GuildKit.h"
#include "userdata/mail/UserNotifyManager.h"

namespace tarnhold {

void UIGuildSupportResult::InitUserData() {
    // The tallies are emptied before the callback is registered, so nothing gathered earlier mixes
    // with this user's gifts.
    _dic_registerRefID.clear();
    _dic_registerGuildMember.clear();
    userData().addUserNotifyCallback({this, 0, whileAlive(this, [this] { CheckNShowUserNotify(); })});
}

void UIGuildSupportResult::CheckNShowUserNotify() {
    AddNotifyMessage(userData().getUserNotifyMessage());
}

void UIGuildSupportResult::AddNotifyMessage(const std::vector<Shared<UserNotifyMessage>>& messages) {
    for (const auto& message : messages) {
        const auto gift = std::dynamic_pointer_cast<UserNotifyMessageResponse>(message);
        if (!gift || gift->type != GameConst::UserNotifyType::guild_cardsupport_response) continue;
        // A donor no longer found in the guild is not listed, but the cards still count below.
        // Keyed by user, so several gifts from one member give one entry.
        if (const auto donor = guilds::own().GetGuildMember(gift->response_user_id))
            _dic_registerGuildMember.set(donor->user_id, donor);
        // Gifts of the same card add up: 3 copies and then 2 are shown as one card with 5.
        _dic_registerRefID.set(gift->card_ref_id, _dic_registerRefID.get(gift->card_ref_id) + gift->response_count);
    }
}

void UIGuildSupportResult::ShowGuildSupportResult() {
    // Items of an earlier showing go first, or they would stand beside the new ones.
    RemoveItems();
    SetupRewardCard();
    SetupSupporterInfo();
    Show();
}

void UIGuildSupportResult::SetupRewardCard() {
    for (const auto& [card_id, copies] : _dic_registerRefID)
        if (const auto actor = RefDataManager::GetRefData<RefActor>(card_id))
            _list_card_item.add(uiCardItem, uiCardItemRoot)->Setup(actor, copies);
    _dic_registerRefID.clear();
}

void UIGuildSupportResult::SetupSupporterInfo() {
    for (const auto& [user_id, donor] : _dic_registerGuildMember)
        _list_supporter_item.add(uiSupporterItem, uiSupporterRoot)->Setup(*donor);
    _dic_registerGuildMember.clear();
}

void UIGuildSupportResult::RemoveItems() {
    _list_card_item.clear();
    _list_supporter_item.clear();
}

// What has come while it was shown waits for the next showing.
void UIGuildSupportResult::OnBtnClose() {
    Hide();
    RemoveItems();
}

void UIGuildSupportResult_Supporter::Setup(const GuildMember& guildMember) {
    RefHonorPlayerIcon::getIcon(guildMember.player_icon, into(uiUserIconImage));
    RefHonorNameTag::getNameTagSprite(guildMember.name_tag, into(uiUserNameTagImage));
    uiUserName->text = engine::literal(guildMember.name);
}

}  // namespace tarnhold

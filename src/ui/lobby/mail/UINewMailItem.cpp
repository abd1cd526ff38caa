/*
 * Fills one mailbox row with a mail's title, dates and leading reward, and keeps its remaining
 * time current. Setup stores the mail and its group first, because the steps after it read both.
 * Guild data and emoticon models arrive later through callbacks, which compare the mail they were
 * started for with _mail, since a row can be given another mail in the meantime. Once the mail has
 * expired, the row reports itself to UINewMail, which handles the removal.
 */
#include "ui/lobby/mail/UINewMailItem.h"

#include "assets/bundles/AssetBundleManager.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/pack_info/CardPack_Item.h"
#include "ui/framework/Kit.h"
#include "ui/framework/views/UIEmoticon.h"
#include "ui/lobby/mail/UINewMail.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

void UINewMailItem::Setup(const Shared<UserMail>& mail) {
    _mail = mail;
    _mail_group = UINewMail::TryGetMailGroup(mail->group_id);
    SetupBasic();
    SetupContainRoot();
    SetupContain();
}

void UINewMailItem::SetupBasic() {
    constexpr int letter = 0, gift = 3;
    // Cleared before mail_title is called, or a reused row would build its title with the guild of
    // its former mail.
    _guild_data = nullptr;
    Icons::GetMailTypeIcon(_mail->reward_amount != 0 ? gift : letter, into(img_icon));
    if (img_icon_addcitive_back) img_icon_addcitive_back->setEnabled(false);
    txt_title->OrginText(mail_title());
    txt_receive_date->text = mailReceiveDate(*_mail);
    RefreshRemainKeepTime();

    if (!UINewMail::IsGuildNotifyMail(_mail->type)) return;
    // The row comes back in SetupGuildContent, which also runs with no guild when the fetch fails,
    // so a failure does not leave it hidden.
    node()->setActive(false);  // until its guild is known
    UINewMail::SetupGuildProcess(_mail, whileAlive(this, [this](const auto& mail, const auto& guild) {
                                     if (mail == _mail) SetupGuildContent(mail, guild);
                                 }));
}

// The title is built again because mail_title reads _guild_data. Without a known guild, key 0 is
// used for the symbol and the background, and a background that isn't found falls back to a fixed
// sprite.
void UINewMailItem::SetupGuildContent(const Shared<UserMail>&, const Shared<GuildDataManager>& guild) {
    node()->setActive(true);
    _guild_data = guild;
    txt_title->OrginText(mail_title());
    const bool is_known = guild && guild->guild;
    Icons::GetGuildIconSymbol(is_known ? guild->guild->icon_key() : 0, into(img_icon));
    if (!img_icon_addcitive_back) return;
    const auto back = RefDataManager::GetRefData<RefGuildImage>(is_known ? guild->guild->back_key() : 0);
    img_icon_addcitive_back->setEnabled(true);
    setSprite(img_icon_addcitive_back, back ? back->image : "icon_guild_bg01");
}

void UINewMailItem::SetupContainRoot() {
    using namespace GameConst::RewardType;
    // The leading part has its own icon, so a group of three shows "+2"; a single mail gives 0 and
    // the counter is hidden.
    const int type = _mail->reward_type, further_parts = _mail_group ? _mail_group->total_count() - 1 : 0;
    setShown(root_first_item, type != none);
    setShown(root_addictive, further_parts > 0);
    txt_addictive_count->text = "+" + std::to_string(further_parts);

    // A row without the pack or emoticon node shows the plain icon instead, which SetupContain
    // fills after its switch.
    const bool shows_pack = cardPack_Item && (type == card_ticket || type == unpack_card_pack);
    const bool shows_emoticon = tr_emoticon_pivot && type == emoticon;
    setShown(cardPack_Item, shows_pack);
    setShown(tr_emoticon_pivot, shows_emoticon);
    setShown(first_item_icon, !shows_pack && !shows_emoticon);
    setShown(first_item_amount, !shows_emoticon);
}

// The amount starts as "x5" for 5, and currencies and coop tickets replace it with a plain "5".
// Cases that return have set their own icon or need none; the others, and types without a case, go
// on to the payment icon at the end.
void UINewMailItem::SetupContain() {
    using namespace GameConst::RewardType;
    // Removed before the type is looked at, so a model from the former mail goes whatever the new
    // reward is.
    _emoticon_reward.clear();
    const int type = _mail->reward_type, id = _mail->reward_id;
    const std::string amount = grouped(_mail->reward_amount);
    first_item_amount->text = "x" + amount;
    switch (type) {
        case none:
            return;
        case gold:
        case gold_by_league:
        case event_coin:
        case cash:
        case cash_by_league:
            first_item_amount->text = amount;
            Icons::GetPaymentIcon(type, type == event_coin ? id : 0, into(first_item_icon));
            return;
        case card:
        case card_by_league:
            if (const auto actor = RefDataManager::GetRefData<RefActor>(id))
                return setSprite(first_item_icon, actor->icon);
            Icons::GetLogo(into(first_item_icon));
            return;
        case honor_player_icon:
            first_item_amount->text = "";
            return RefHonorPlayerIcon::getIcon(id, into(first_item_icon));
        case coop_ticket:
            first_item_amount->text = amount;
            return setSprite(first_item_icon, "icon_Ticket");
        case emoticon:
            showEmoticon();
            break;
        case card_ticket:
        case unpack_card_pack:
            if (cardPack_Item) cardPack_Item->Setup(type, id);
    }
    // A pooled row must not keep the picture of another mail.
    Icons::GetPaymentIcon(type, id, into(first_item_icon));
}

void UINewMailItem::showEmoticon() {
    constexpr int in_a_list = 1;
    const auto info = EmoticonManager_Client::instance()->GetEmoticonInfo(_mail->reward_id);
    if (!info || !tr_emoticon_pivot) return;
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(
        info->data_name(), whileAlive(this, [this, mail = _mail](Ref<UIEmoticon> model) {
            // The model is dropped if the row has moved on to another mail. The check for an empty
            // pool covers two loads for the same mail, as after a repeated Setup: the first is
            // shown and the second ignored.
            if (!model || mail != _mail || !_emoticon_reward.empty()) return;
            const Ref<UIEmoticon> shown = _emoticon_reward.add(model, tr_emoticon_pivot);
            if (const auto place = shown->GetUITransform(in_a_list)) place->applyTo(*shown->node());
            shown->SetIdle();
        }));
}

void UINewMailItem::onFrame() {
    if (next_update_time.isDue()) RefreshRemainKeepTime();
}

void UINewMailItem::RefreshRemainKeepTime() {
    // The timer stops before the expiry check, so an expired row doesn't report itself again from
    // onFrame.
    next_update_time.stop();
    if (_mail->expired_time <= DateTime::utcNow()) return UINewMail::instance()->OnExpiredItem(this);
    txt_keep_remail->text = mailKeepTime(*_mail);
    next_update_time.setIn(1);
}

void UINewMailItem::OnBtnSelect() {
    UINewMail::instance()->OnSelectMail(this);
}

int UINewMailItem::slot_idx() const {
    return _mail->slot_id;
}

std::string UINewMailItem::mail_title() const {
    return mailTitle(*_mail, _guild_data);
}

// A group answers for all its parts, not just for the leading mail that the row shows.
bool UINewMailItem::batch_claimable() const {
    return _mail_group ? _mail_group->batch_claimable() : _mail->batch_claimable();
}

}  // namespace tarnhold

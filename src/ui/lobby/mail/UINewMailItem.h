/*
 * Declares a mailbox row that is pooled and set up again for other mails, so its fields describe
 * the mail of the latest Setup.
 */
#pragma once

#include <string>

#include "ui/framework/Forward.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/lobby/mail/MailTexts.h"

namespace tarnhold {

class CardPack_Item;
struct MailGroupItem;

// A row of the mailbox: one mail, with the first of its rewards.
class UINewMailItem : public Component {
public:
    // The background image may be missing from a row's layout, and so may tr_emoticon_pivot and
    // cardPack_Item; the code checks each before using it.
    Ref<Image> img_icon_addcitive_back, img_icon;
    Ref<TruncateText> txt_title;
    Ref<Text> txt_receive_date, txt_keep_remail;
    Ref<Node> root_addictive;  // counts the further parts
    Ref<Text> txt_addictive_count;
    Ref<Node> root_first_item, tr_emoticon_pivot;
    Ref<Image> first_item_icon;
    Ref<Text> first_item_amount;
    Ref<CardPack_Item> cardPack_Item;

    void Setup(const Shared<UserMail>& mail);
    void OnBtnSelect();

    const Shared<UserMail>& user_mail() const { return _mail; }
    // None for mails that aren't about a guild, while the guild is being fetched, and when the
    // fetch has failed.
    const Shared<GuildDataManager>& guild_data() const { return _guild_data; }
    int slot_idx() const;
    std::string mail_title() const;
    bool batch_claimable() const;

    void onFrame() override;

    FIELDS(UINewMailItem, img_icon_addcitive_back, img_icon, txt_title, txt_receive_date, txt_keep_remail,
           root_addictive, txt_addictive_count, root_first_item, tr_emoticon_pivot, first_item_icon, first_item_amount,
           cardPack_Item)
    BUTTONS(UINewMailItem, OnBtnSelect)

private:
    void SetupBasic();
    void SetupGuildContent(const Shared<UserMail>& mail, const Shared<GuildDataManager>& guild);
    void SetupContainRoot();
    void SetupContain();
    void showEmoticon();
    void RefreshRemainKeepTime();

    Shared<UserMail> _mail;
    // None for a mail that came in one part.
    Shared<MailGroupItem> _mail_group;
    Shared<GuildDataManager> _guild_data;
    // Holds one model at most, as showEmoticon adds one only when this is empty.
    PooledRows<UIEmoticon> _emoticon_reward;
    ScreenTimer next_update_time;
};

}  // namespace tarnhold

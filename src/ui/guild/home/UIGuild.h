/*
 * Declares the guild screen, a singleton window with a header, a support box and tabbed pages, and
 * the popup that shows and edits its notice. The screen holds the guild's data and hands them to
 * the popup when it opens; pages read them through guildData. Those data can be null until a fetch
 * has answered, so whoever uses them has to check. Tabs and pages are matched by index alone.
 */
#pragma once

#include <string>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class GuildDataManager;
class UIGuildPage_Chat;
class UIGuildPage_Member;
class UIGuild_Emblem;
class UIPageBase;

// Shows the guild's slogan and description, and lets who may change them.
class UIGuild_NoticePopup : public Component {
public:
    // if_title holds the guild's slogan and if_desc its description.
    Ref<InputField> if_title, if_desc;
    Ref<CanvasGroup> canvas_group_editable;
    Ref<Node> tr_in_base;
    Ref<Button> btn_modify_title, btn_modify_desc, btn_confirm, btn_cancel, btn_save;

    void ShowNoticePopup(const Shared<GuildDataManager>& guild_data);

    void OnBtnModifyTitle();
    void OnBtnModifyDesc();
    void OnTitleChange(const std::string& text);
    void OnDescChange(const std::string& text);
    void OnBtnSave();
    void OnBtnCancelEdit();
    void OnBtnClose() { node()->setActive(false); }

    FIELDS(UIGuild_NoticePopup, if_title, if_desc, canvas_group_editable, tr_in_base, btn_modify_title, btn_modify_desc,
           btn_confirm, btn_cancel, btn_save)
    BUTTONS(UIGuild_NoticePopup, OnBtnModifyTitle, OnBtnModifyDesc, OnBtnSave, OnBtnCancelEdit, OnBtnClose)

private:
    // The limit of the title is fixed here, while that of the description comes from the guild
    // config.
    static constexpr int title_limit = 30;

    void Setup();
    void SetEditMode(bool editable);

    // Set by ShowNoticePopup before anything else; Setup and OnBtnSave use it without a check, so
    // the popup must not be opened in another way.
    Shared<GuildDataManager> _guild_data;
};

// The social tab of a guild's member: a header, the support box, and the pages of chat, members and battles.
class UIGuild : public UIWindow<UIGuild> {
public:
    // Positions in pageBases, btn_tabs and txt_tabs alike, so the three lists need the same order
    // and a page for each tab.
    static constexpr int tab_index_chat = 0, tab_index_member = 1, tab_index_match = 2;
    // How long the support box has to be held before the info on its card pack opens.
    static constexpr double cardpack_info_open_delay = 0.3;

    Ref<UIGuild_Emblem> ui_guild_emblem;
    Ref<Node> rt_name_layout;
    Ref<Text> txt_guild_name, txt_connect_count, txt_notice, txt_guild_point;
    float flowTextSize = 0;  // the width of the name's mask while the name scrolls

    Ref<Node> support_ranked_match, eff_support_box;
    Ref<Slider> slider_support_box;
    Ref<Image> img_support_box;
    Ref<Text> txt_support_box_count, txt_support_box_time;
    Ref<Button> btn_get_support_box, btn_gift;

    // InitSingleton and InitUserData are passed on to each page in this list; a page that is left
    // out gets neither.
    std::vector<Ref<UIPageBase>> pageBases;
    // Chat rows find their page through this reference, in UISocial_ChatItem_Base::owner.
    Ref<UIGuildPage_Chat> pageChat;
    Ref<UIGuild_NoticePopup> popup_notice;
    std::vector<Ref<Image>> btn_tabs;
    std::vector<Ref<Text>> txt_tabs;
    // The page that opens when none is reserved; openReservedPage puts it back after each use of a
    // reservation.
    int _startPgae = tab_index_chat;

    // Guilds have neither levels nor attendance: these stay hidden.
    Ref<Node> trGuildLevelRoot, trGuildExpRoot, tr_source_root;
    Ref<Image> img_exp_ratio;
    Ref<Text> txt_guild_level, txt_guild_exp;
    Ref<Button> btn_attendance, btn_notice_modify;

    void InitSingleton() override;
    void InitUserData() override;
    // Nothing for a player without a guild.
    void Show() override;
    void ComeBackTurnOn() override;
    // For the next Show: 0 is the battle page, all else the chat.
    void ReserveOpenPageBattle(int reserve_type);

    // ---- after founding
    void PresetForMake(int symbole, int bg, const std::string& guild_name);
    // Shows the new guild from the data given, without a fetch if they are fresh and the player
    // already counts as its member.
    void SetupByMakeGuild(const Shared<GuildDataManager>& guild_data);

    // Redraws the header from the data at hand and fetches nothing; it does nothing while there
    // are none.
    void RefreshGuildInfo();
    // Fetches the guild anew; -1 keeps the page.
    void RefreshGuildInfo(int setPageIndex);
    void RefreshPage();
    bool CheckMessage(std::string& check_message, int min_count) const;

    const Shared<GuildDataManager>& guildData() const { return _guild_data; }
    // Looks the page up on each call, through the node of the member tab's entry in pageBases.
    Ref<UIGuildPage_Member> guild_page_member() const;

    void OnBtnTab(int index);
    void OnBtnNotice();
    void OnBtnGuildInfo();
    void OnBtnManagerment();
    void OnBtnGift();
    void OnBtnGiftList();
    void OnBtnGetSupportBox();
    void OnPointDownSupportRewardInfo();
    void OnPointUpSupportRewardInfo();
    // Does no harm when the notice is already closed, as it only sets the popup inactive.
    void OnBtnBack() { popup_notice->OnBtnClose(); }
    void onFrame() override;

    FIELDS(UIGuild, ui_guild_emblem, rt_name_layout, txt_guild_name, txt_connect_count, txt_notice, txt_guild_point,
           flowTextSize, support_ranked_match, eff_support_box, slider_support_box, img_support_box,
           txt_support_box_count, txt_support_box_time, btn_get_support_box, btn_gift, pageBases, pageChat,
           popup_notice, btn_tabs, txt_tabs, _startPgae, trGuildLevelRoot, trGuildExpRoot, tr_source_root,
           img_exp_ratio, txt_guild_level, txt_guild_exp, btn_attendance, btn_notice_modify)
    BUTTONS(UIGuild, OnBtnTab, OnBtnNotice, OnBtnGuildInfo, OnBtnManagerment, OnBtnGift, OnBtnGiftList,
            OnBtnGetSupportBox)
    CALLS(UIGuild, OnBtnBack)

private:
    void openReservedPage();
    void RefreshTabSelectState();
    void Setup();
    void SetupGuildInfo(const Shared<GuildDataManager>& guild_data);
    void showName(const std::string& name);
    void RefreshBattleSupportBox();
    void RefreshResetTime();
    void showSupportPackInfo();

    Shared<GuildDataManager> _guild_data;
    // The reserved index is kept apart from the current one, so a reservation made while the
    // screen is open doesn't move the player to another page.
    int curPageIndex = tab_index_chat, reserveOpenPageIndex = tab_index_chat;
    // The revision that the header shows, compared by onFrame with that of the data.
    int _guild_data_revision = -1;
    // True from the request for the guild until its answer; Setup does nothing meanwhile.
    bool is_loading = false;
    // Both are polled by onFrame: the first renews the time until the box resets, the second
    // measures how long the box is held.
    ScreenTimer _next_refresh_time, card_pack_info_to_open_time;
};

}  // namespace tarnhold

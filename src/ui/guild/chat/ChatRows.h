/*
 * Row views for a guild chat list, with some older or unshown views at the end. In the rows
 * proper, ScrollCellIndex receives an index, looks up the message through the base's GetMessage
 * and passes it to the row's own Setup, which fills the widgets. Rows hold no list of their own,
 * so what they show depends on the index they were last given. Rows led by text also report the
 * height of that text through GetTextY. The hidden row is the exception: it looks up no message
 * and switches itself off.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Text.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/guild/chat/UISocial_ChatItem_Base.h"

namespace tarnhold {

// Forward declarations are enough, because this header uses these types only through Ref, Shared
// and const references.
class UIEmotion_Item;
class UILeagueIcon;
struct GuildMessageWaitingRoom;
struct GuildMessage_WaitingRoomMemberInfo;
struct UserGameData;

class UISocial_ChatItem_Conversation : public UISocial_ChatItem_Base {
public:
    Ref<Text> txt_name, txt_chat;
    Ref<Image> icon_honor;
    Ref<UILeagueIcon> icon_league;
    bool other = false;  // the template is that of other members' lines

    // The list knows only positions, so the index is turned into a message again on each call; a
    // reused row is refilled whole by Setup.
    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    // Declaring Setup here would hide the base's overloads of that name; the using line above
    // keeps them callable on this class.
    void Setup(const Shared<GuildMessage>& message);
    // Measured from the text as it stands, so ask for it after the text is set; before that it
    // answers for the earlier content.
    float GetTextY() override { return txt_chat->preferredHeight(); }
    void OnBtnBubble() { OnBtnSubMenu(rt_root); }

    // These lists repeat the members by name, so renaming a field or a handler means changing it
    // here too.
    FIELDS(UISocial_ChatItem_Conversation, txt_name, txt_chat, icon_honor, icon_league, other)
    BUTTONS(UISocial_ChatItem_Conversation, OnBtnProfile, OnBtnBubble)
    CALLS(UISocial_ChatItem_Conversation, ScrollCellIndex)
};

// With no text to measure, this row leaves GetTextY as the base has it, unlike the conversation
// and notice rows.
class UISocial_ChatItem_Emoticon : public UISocial_ChatItem_Base {
public:
    Ref<Text> txt_name;
    Ref<Image> icon_honor;
    Ref<UILeagueIcon> icon_league;
    Ref<UIEmotion_Item> emoticon_item;

    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    void Setup(const Shared<GuildMessage>& message);

    FIELDS(UISocial_ChatItem_Emoticon, txt_name, icon_honor, icon_league, emoticon_item)
    BUTTONS(UISocial_ChatItem_Emoticon, OnBtnProfile)
    CALLS(UISocial_ChatItem_Emoticon, ScrollCellIndex)
};

// A member has come, gone, or changed grade.
class UISocial_ChatItem_Notice : public UISocial_ChatItem_Base {
public:
    Ref<Text> txt_notice;
    Ref<Image> img_base, img_new_effect;

    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    // One template serves several kinds: the page picks item_notice for joining, promotion,
    // demotion, a refused request and leaving. A Quit message gets item_user_out instead.
    void Setup(const Shared<GuildMessage>& message);
    float GetTextY() override { return txt_notice->preferredHeight(); }

    FIELDS(UISocial_ChatItem_Notice, txt_notice, img_base, img_new_effect)
    CALLS(UISocial_ChatItem_Notice, ScrollCellIndex)
};

class UISocial_ChatItem_JoinRequest : public UISocial_ChatItem_Base {
public:
    Ref<Text> txt_request_user_name;
    Ref<Image> icon_honor, icon_league;
    std::vector<Ref<Button>> arr_btn;

    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    // The page picks item_join_request only while the player may accept members, and refills the
    // list when the player's grade changes, so these rows come and go with that right.
    void Setup(const Shared<GuildMessage>& message);
    void EnableBtn(bool enable);
    // The choice arrives as a number with the press, so one handler can serve more than one button
    // of arr_btn.
    void OnBtnConfirm(int accept);

    FIELDS(UISocial_ChatItem_JoinRequest, txt_request_user_name, icon_honor, icon_league, arr_btn)
    BUTTONS(UISocial_ChatItem_JoinRequest, OnBtnProfile, OnBtnConfirm)
    CALLS(UISocial_ChatItem_JoinRequest, ScrollCellIndex)

private:
    int _slot_id = 0;
};

// A member looks for an opponent, or for a companion in co-op.
class UISocial_ChatItem_GuildshipMatch : public UISocial_ChatItem_Base {
public:
    Ref<Image> icon_league, icon_honor, icon_hero, icon_map, icon_match;
    Ref<Text> cp_value, txt_title, txt_tag_title, txt_message, txt_map_name, txt_btn_title;
    Ref<Button> btn_confirm;
    Ref<UICardHeroEdge> ui_hero_edge;

    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    // The page picks item_guildship_match only for a call whose status is create or start; a
    // cancelled or closed one gets the hidden row.
    void Setup(const Shared<GuildMessage>& message);
    void SetGrayScale(bool grayscale);
    void OnBtnConfirm();

    FIELDS(UISocial_ChatItem_GuildshipMatch, icon_league, icon_honor, icon_hero, icon_map, icon_match, cp_value,
           txt_title, txt_tag_title, txt_message, txt_map_name, txt_btn_title, btn_confirm, ui_hero_edge)
    BUTTONS(UISocial_ChatItem_GuildshipMatch, OnBtnProfile, OnBtnConfirm)
    CALLS(UISocial_ChatItem_GuildshipMatch, ScrollCellIndex)
};

// Stands for a message that must not be seen. The index still has its row, so the positions of the
// other messages do not shift, but the node is off. The page's refill looks for active rows when
// it decides on its empty text, so a list of nothing but hidden rows counts as empty.
class UISocial_ChatItem_Hide : public UISocial_ChatItem_Base {
public:
    void ScrollCellIndex(int index) { node()->setActive(false); }

    CALLS(UISocial_ChatItem_Hide, ScrollCellIndex)
};

// ---- views that no screen shows

// A seat of a waiting room.
class UISocial_ChatItem_WaitingRoom_User : public Component {
public:
    Ref<Text> txt_user_name;
    Ref<Image> icon_honor, icon_hero, img_title_base;
    Ref<UICardHeroEdge> hero_edge;
    Ref<Node> tr_root, tr_host;
    // Neither this nor is_my is named in FIELDS, unlike the flag other of the conversation row, so
    // both start from the defaults given here.
    int member_id = 0;
    bool is_my = false;

    void Setup(const GuildMessage_WaitingRoomMemberInfo& member_info);
    void LeaveWaitingRoom();

    FIELDS(UISocial_ChatItem_WaitingRoom_User, txt_user_name, icon_honor, icon_hero, img_title_base, hero_edge, tr_root,
           tr_host)
};

// Where a team of three gathers.
class UISocial_ChatItem_WaitingRoom : public UISocial_ChatItem_Base {
public:
    Ref<Image> img_icon_league, img_icon_profile;
    Ref<Text> txt_title;
    Ref<Node> rt_title_root;
    Ref<Button> btn_join;
    std::vector<Ref<UISocial_ChatItem_WaitingRoom_User>> arr_ui_match_members;

    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    void Setup(const Shared<GuildMessage>& message);
    void UpdateConnectedBanner(const Shared<GuildMessageWaitingRoom>& room);
    void UpdateDisConnectedBanner(const Shared<GuildMessageWaitingRoom>& room);
    Ref<UISocial_ChatItem_WaitingRoom_User> GetMemberSlot(int member_id) const;
    void UpdateBtnState(bool gray_scale);
    void OnBtnEnterRoom() {}
    void LeaveWaitingRoom() {}

    FIELDS(UISocial_ChatItem_WaitingRoom, img_icon_league, img_icon_profile, txt_title, rt_title_root, btn_join,
           arr_ui_match_members)
    BUTTONS(UISocial_ChatItem_WaitingRoom, OnBtnEnterRoom)
    CALLS(UISocial_ChatItem_WaitingRoom, ScrollCellIndex)

private:
    void SetupTitle(const GuildMessageWaitingRoom& room);
    void PlayAnimation() { greet("idle"); }
};

// A line of the chat before there were guilds.
class UISocialChat_Item : public Component {
public:
    Ref<Text> txt_name, txt_inside_speech, txt_view_speech;
    Ref<Image> img_league;

    void Setup(const UserGameData& user_data, const std::string& speech);
    void OnBtnReplay();
    void OnBtnInfo();

    FIELDS(UISocialChat_Item, txt_name, txt_inside_speech, txt_view_speech, img_league)
    BUTTONS(UISocialChat_Item, OnBtnReplay, OnBtnInfo)

private:
    Routine showMeasured();
};

class UISocial_InviteFriend : public UIWindow<UISocial_InviteFriend> {
public:
    Ref<Node> root_invate_source, root_item;

    void OnBtnShowInvitableFriends() {}
    void OnBtnClose() { Hide(); }

    FIELDS(UISocial_InviteFriend, root_invate_source, root_item)
    BUTTONS(UISocial_InviteFriend, OnBtnShowInvitableFriends, OnBtnClose)
};

}  // namespace tarnhold

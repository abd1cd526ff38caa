/*
 * Declares a list of one guild's members: the window that owns the ranked list, the row for one
 * member, and a cell that can hold a row. The window has to be opened with guild data first, since
 * its rows ask it for their contents.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class GuildDataManager;
struct GuildMember;
struct GuildMemberStatistics;

// A member with their place in the list.
class UIGuild_Info_UserItem : public Component {
public:
    Ref<Text> txt_rank, txt_player_name, txt_support_count, txt_league_point, txt_authority;
    Ref<Image> league_icon, icon_honor, icon_winpoint;
    Ref<Node> rt_out_base, tr_connect_state;

    void ScrollCellIndex(int index);
    void Setup(const Shared<GuildMember>& member, const Shared<GuildMemberStatistics>& member_statistics, int rank);
    void RefreshOutBaseSize() {}
    void OnBtnProfile();

    FIELDS(UIGuild_Info_UserItem, txt_rank, txt_player_name, txt_support_count, txt_league_point, txt_authority,
           league_icon, icon_honor, icon_winpoint, rt_out_base, tr_connect_state)
    BUTTONS(UIGuild_Info_UserItem, OnBtnProfile)
    CALLS(UIGuild_Info_UserItem, ScrollCellIndex)

private:
    // Kept from Setup so that the profile button knows whom to open.
    Shared<GuildMember> _member;
    bool _first_item = false;
};

// A cell that holds such a row for a while.
class UIGuild_Info_Item_Owner : public Component {
public:
    Ref<Component> layout_element;
    Ref<Node> tr_item;
    Ref<UIGuild_Info_UserItem> item;

    void ScrollCellIndex(int idx) {}
    void OnDeleteBySceneObjectCache();

    CALLS(UIGuild_Info_Item_Owner, ScrollCellIndex, OnDeleteBySceneObjectCache)
};

// The members of any guild.
class UIGuild_Members : public UIWindow<UIGuild_Members> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_user_count, txt_sort_type;
    LoopOf<UIGuild_Info_UserItem> lsr_members;

    using UIWindow::Show;
    // The using declaration above keeps the plain Show() visible, which this overload would
    // otherwise hide and which it calls itself.
    void Show(const Shared<GuildDataManager>& guild_data);
    Shared<GuildMember> GetGuildMember(int index) const;
    Shared<GuildMemberStatistics> GetMemberStatistics(int user_id) const;
    void OnBtnSort() {}
    void OnBtnClose() { Hide(); }

    FIELDS(UIGuild_Members, background, txt_user_count, txt_sort_type, lsr_members)
    BUTTONS(UIGuild_Members, OnBtnClose)

private:
    // Reads _guild_data unchecked, so Show has to store it first.
    void Setup();

    // Held while the window is in use, as rows look up statistics in it.
    Shared<GuildDataManager> _guild_data;
    // In ranked order: the position plus one is the rank shown.
    std::vector<Shared<GuildMember>> _list_guild_member;
};

}  // namespace tarnhold

/*
 * Declares the window for the player's own guild and the row that it lists people with. One row
 * class serves both members and join requests, so it keeps a handle for each kind. The window
 * holds the members in a vector of its own, along with the current tab and sort order, which its
 * button handlers take as plain numbers. The FIELDS, BUTTONS and CALLS lists name the members a
 * second time, so a rename has to be made there too.
 */
#pragma once

#include <map>

#include "ui/guild/home/GuildSheet.h"

namespace tarnhold {

// Used here only inside Ref and Shared, so a declaration is enough; a source file that reaches
// into these types needs their own headers.
class UIGuild_Emblem;
struct GuildMember;
struct GuildMemberStatistics;
struct GuildMessageJoinRequest;

// A member, or somebody who asks to become one. What can be done about them is done on their profile.
class UIGuild_Members_Item : public Component {
public:
    Ref<Image> img_user_icon_base, img_user_icon, img_league_icon, img_point_icon, img_grade_icon;
    Ref<Text> txt_user_name, txt_user_grade, txt_league_point, txt_weekly_contribution, txt_connect_time;

    void ScrollCellIndex(int index);
    // Passing none hides the row.
    void Setup(const Shared<GuildMember>& member_data);
    // Both overloads accept an empty handle, so a bare nullptr is ambiguous and the caller has to
    // pass a typed one.
    void Setup(const Shared<GuildMessageJoinRequest>& join_req);
    // Refers to the row's own handle; copy it if the request must outlast the next change to the
    // row.
    const Shared<GuildMessageJoinRequest>& guild_join_reqeuset() const { return _msg_join_req; }
    void OnBtnProfile();

    FIELDS(UIGuild_Members_Item, img_user_icon_base, img_user_icon, img_league_icon, img_point_icon, img_grade_icon,
           txt_user_name, txt_user_grade, txt_league_point, txt_weekly_contribution, txt_connect_time)
    BUTTONS(UIGuild_Members_Item, OnBtnProfile)
    CALLS(UIGuild_Members_Item, ScrollCellIndex)

private:
    // Takes plain values, so it depends on neither kind of record.
    void showPerson(const std::string& name, int icon, int grade, int league_id);

    Shared<GuildMember> _member_data;
    Shared<GuildMessageJoinRequest> _msg_join_req;
};

// The player's own guild: its facts and members, and the ways to change or leave it.
class UIGuild_Management : public GuildSheet<UIGuild_Management> {
public:
    // Values for member_sort_type, which starts at grade.
    static constexpr int member_soort_type_grade = 0, member_soort_type_cp = 1, member_soort_type_castle_lv = 2,
                         member_soort_type_last_login = 3, member_soort_type_weekly_support = 4;

    std::vector<Ref<Image>> tr_tab;
    std::vector<Ref<Node>> tr_info_root;
    Ref<UIGuild_Emblem> ui_guild_emblem;
    Ref<Button> btn_quit, btn_modify_info, btn_join_req;
    Ref<Text> txt_btn_quit, txt_user_count_2;
    LoopOf<UIGuild_Members_Item> lsr_members;
    Ref<UIGuild_Members_Item> my_member_info;
    Ref<DText> txt_sort_by;
    Ref<Node> rt_sort_button_group;

    void InitUserData() override;
    void ComeBackTurnOn() override;
    void Show_Info(int guild_id, std::function<void()> complete_action);
    void Setup_Info(const Shared<GuildDataManager>& guild_data);
    void RefreshInfom();
    void Setup_Members();
    Shared<GuildMember> GetGuildMember(int index) const;
    Shared<GuildMemberStatistics> GetMemberStatistics(int user_id) const;

    void OnBtnTab(int index);
    void OnBtnMemberSortMenu();
    void OnBtnMemberSort(int sort_type);
    void OnBtnModify();
    void OnBtnJoinUserReq();
    void OnBtnGuildQuit();
    void CallChangeSetting();

    FIELDS(UIGuild_Management, tr_tab, tr_info_root, ui_guild_emblem, btn_quit, btn_modify_info, btn_join_req,
           txt_btn_quit, txt_user_count_2, lsr_members, my_member_info, txt_sort_by, rt_sort_button_group)
    BUTTONS(UIGuild_Management, OnBtnTab, OnBtnMemberSortMenu, OnBtnMemberSort, OnBtnModify, OnBtnJoinUserReq,
            OnBtnGuildQuit, CallChangeSetting)

private:
    static constexpr int tab_members = 1;

    void onNews() override;
    void showCurrentTab();
    void RefreshSettingBtn();
    void SortMember();
    void ChangeSortingTitle();
    void Call_Quit();
    void onLeft(const std::string& guild_name);

    // Shared handles keep the listed members alive even when the guild data they came from is
    // replaced.
    std::vector<Shared<GuildMember>> _list_view_member;
    std::map<int, int> _shown_grades;  // by member
    // No tab is chosen at first: -1 is no valid index into tr_tab or tr_info_root, so a tab must
    // be set before either is read by it.
    int _cur_tab = -1, member_sort_type = member_soort_type_grade;
    bool _is_dissolution = false;
};

}  // namespace tarnhold

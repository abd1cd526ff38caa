/*
 * Declares a scrolling page of guild members together with the row that repeats in it. The guild
 * data, the player's own member record, the member list and the management switch are public
 * members of the page, so that rows can read this shared state instead of holding copies. A row
 * keeps only its member and its place in the scroller. The popup methods of the page take a whole
 * member record, while the Call methods need just a user id.
 */
#pragma once

#include <vector>

#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

class GuildDataManager;
class UILeagueIcon;
// A declaration is enough for a return type, but code that defines or calls awaitRoleChange needs
// the full type.
struct AnswerSteps;
struct GuildMember;

// A member on the guild's own page. While the page manages, it makes room for the buttons that change grades.
class GuildPage_MemberItem : public Component {
public:
    Ref<Node> rectTransform, trManagementRoot;
    Ref<Image> img_profile_icon, img_grade_icon, img_name_tag;
    Ref<UILeagueIcon> icon_league;
    Ref<Text> txt_user_name, txt_user_grade, txt_league_point, txt_weekly_contribution, txt_accumulate_contribution,
        txt_connect_time;
    Ref<Button> btn_advancement, btn_demote, btn_exile;

    void ScrollCellIndex(int index);
    void IndexedInvalidate();
    void SetMyItem(const Shared<GuildMember>& member);
    void UpdateState();
    const Shared<GuildMember>& member_data() const { return _member; }
    bool IsMyItem() const;

    void OnBtnProfile();
    void OnBtnAdvancement();
    void OnBtnDemote();

    FIELDS(GuildPage_MemberItem, rectTransform, trManagementRoot, img_profile_icon, img_grade_icon, img_name_tag,
           icon_league, txt_user_name, txt_user_grade, txt_league_point, txt_weekly_contribution,
           txt_accumulate_contribution, txt_connect_time, btn_advancement, btn_demote, btn_exile)
    BUTTONS(GuildPage_MemberItem, OnBtnProfile, OnBtnAdvancement, OnBtnDemote)
    CALLS(GuildPage_MemberItem, ScrollCellIndex)

private:
    // Both sizes share the height of 80.28, so the pitch of the rows is the same in either mode.
    // The narrow one frees 347.69 - 241.26 = 106.43 of width.
    static constexpr Float2 wide_size{347.69f, 80.28f}, narrow_size{241.26f, 80.28f};

    void Setup();
    void refreshButtons();

    // member_data() hands this out by reference, so a caller who wants to keep the member must
    // copy the pointer: the reference follows whatever the row holds next.
    Shared<GuildMember> _member;
    int scroll_index = 0;
};

// The members of the player's guild, and the changes of their grades.
class UIGuildPage_Member : public UIPageBase {
public:
    LoopOf<GuildPage_MemberItem> scrollRect;
    Ref<GuildPage_MemberItem> myInfoItem;
    Ref<Node> trLoding;
    Ref<Button> btn_management;
    Ref<Text> txt_member_count;

    // For the rows.
    Shared<GuildDataManager> guildData;
    Shared<GuildMember> myMemberData;
    std::vector<Shared<GuildMember>> guildMemberList;
    bool showManagement = false;

    void InitUserData() override;
    void Show() override;
    void RefreshPage() override;
    void OnBtnShowManagement();

    void SpawnPopupAdvancement(const Shared<GuildMember>& member_data);
    // The lowest grade is banished.
    void SpawnPopupUserDemote(const Shared<GuildMember>& member_data);
    void CallAdvancement(int user_id);
    void CallUserDemote(int user_id);
    void CallUserBan(int user_id);

    FIELDS(UIGuildPage_Member, scrollRect, myInfoItem, trLoding, btn_management, txt_member_count)
    BUTTONS(UIGuildPage_Member, OnBtnShowManagement)

private:
    void showMembers(bool from_top);
    void Prepare();
    void UpdateButtonState();
    AnswerSteps awaitRoleChange();
    void UpdatGuildData(int grade_before);
};

}  // namespace tarnhold

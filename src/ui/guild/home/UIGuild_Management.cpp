/*
 * Presents a guild on an information tab and a member tab, lets the player leave or dissolve their
 * own, and fills the rows that this window shares with the join requests. Show_Info loads the
 * guild into _view_guild_data, which both tabs read. For the member tab, Setup_Members gathers the
 * list, SortMember orders it and refills the scroller, and each cell then fetches its member by
 * index through GetGuildMember. The grades last shown are kept, so that news rebuilds the list
 * only when members or grades differ.
 */
#include "ui/guild/home/UIGuild_Management.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "userdata/guild/chat/GuildMessage.h"

namespace tarnhold {
namespace {

// Two of these maps are equal only if the same users hold the same grades: {7: 1, 9: 3} differs
// from {7: 1, 9: 2} and from {7: 1}. Points play no part.
std::map<int, int> gradesOf(const GuildDataManager& guild) {
    std::map<int, int> grades;
    for (const auto& member : guilds::membersOf(guild)) grades.emplace(member->user_id, member->grade);
    return grades;
}

}  // namespace

void UIGuild_Management::InitUserData() {
    _view_guild_data = nullptr;
    OnBtnTab(0);
    member_sort_type = member_soort_type_grade;
    ChangeSortingTitle();
    // The title is a finished text, so a change of language has to build it again.
    txt_sort_by->on_change_language.add<UIGuild_Management>(this, 0, [this] { ChangeSortingTitle(); });
}

void UIGuild_Management::Show_Info(int guild_id, std::function<void()> complete_action) {
    load(guild_id, std::move(complete_action),
         [this](const Shared<GuildDataManager>& guild_data) { Setup_Info(guild_data); });
}

void UIGuild_Management::Setup_Info(const Shared<GuildDataManager>& guild_data) {
    setShown(rt_sort_button_group, false);
    if (!open(guild_data)) return;
    // Called directly, because OnBtnTab does nothing when the tab is already the current one.
    showCurrentTab();
    RefreshInfom();
    if (_cur_tab == tab_members) Setup_Members();
}

// From a profile, on which the member may have been promoted or banished.
void UIGuild_Management::ComeBackTurnOn() {
    GuildSheet::ComeBackTurnOn();
    // onLeft empties the guild data, and RefreshInfom would then read through a null pointer.
    if (!_view_guild_data || _cur_tab != tab_members) return;
    RefreshInfom();
    Setup_Members();
}

void UIGuild_Management::onNews() {
    RefreshInfom();
    // A rebuild refills the scroller, so news that only moves points does not cause one.
    if (_cur_tab == tab_members && _shown_grades != gradesOf(*_view_guild_data)) Setup_Members();
}

void UIGuild_Management::OnBtnTab(int index) {
    // The new index is stored in the same step as the test, so showCurrentTab below already sees
    // it.
    if (std::exchange(_cur_tab, index) == index) return;
    showCurrentTab();
    if (index == tab_members) Setup_Members();
}

void UIGuild_Management::showCurrentTab() {
    showOnly(tr_info_root, _cur_tab);
    showTabs(tr_tab, _cur_tab);
}

// ---- the information tab

void UIGuild_Management::RefreshInfom() {
    showFacts();
    ui_guild_emblem->Setup(_view_guild_data->guild->background, _view_guild_data->guild->icon);
    // The introduction is only read here; OnBtnModify opens UIGuild_Info to edit it.
    if_introduce->interactable = false;
    RefreshSettingBtn();
}

void UIGuild_Management::RefreshSettingBtn() {
    const bool is_head = am_i_representation();
    // A head can dissolve the guild only as its last member: with a count of 1 the button works,
    // with 2 it is greyed.
    _is_dissolution = is_head && guilds::own().guild->member_cur_count < 2;
    txt_btn_quit->text = uiText(is_head ? "GUILD_INFO_DISSOLUTION" : "GUILD_INFO_WITHDRAW");
    // The button is greyed but interactable is left alone, so that a press still reaches the
    // warning in OnBtnGuildQuit.
    setGray(btn_quit->node(), is_head && !_is_dissolution);
    setShown(btn_modify_info, guilds::may(guilds::Authority::auth_guild_config));
    setShown(btn_join_req, guilds::may(guilds::Authority::auth_accept_join));
}

void UIGuild_Management::OnBtnModify() {
    UIGuild_Info::instance()->Show(_view_guild_data->guild->guild_id, {}, true);
}

void UIGuild_Management::OnBtnJoinUserReq() {
    UIGuild_JoinRequest::instance()->Show();
}

void UIGuild_Management::CallChangeSetting() {
    const auto showSaved = [this] {
        _change_state = false;
        guilds::client().UpdateMyGuildInfo();
        OnBtnClose();
        UIGuild::instance()->RefreshGuildInfo();
    };
    const GuildDataManager& data = *_view_guild_data;
    // The introduction, the recruitment type and the point minimum come from the sheet. Emblem,
    // slogan and country are sent back as loaded, because the request carries them all.
    HttpClient::Guild_Set_Desc_N_Setting(data.guild->icon, data.guild->background, data.guild_desc->slogan,
                                         if_introduce->get(), _guild_type_index, _join_league_point,
                                         data.guild_desc->cc, underLock(this, {.then = showSaved}));
}

// ---- leaving

void UIGuild_Management::OnBtnGuildQuit() {
    // Members may have come or gone since the last drawing, so _is_dissolution is worked out again
    // before it picks the warning or the popup's text.
    RefreshSettingBtn();
    if (am_i_representation() && !_is_dissolution) return warn("GUILD_ALARM_WITHDRAW_FAIL");
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo,
                            uiText(_is_dissolution ? "GUILD_INFO_DISSOLUTION" : "GUILD_INFO_WITHDRAW"),
                            uiText(_is_dissolution ? "GUILD_DISSOLUION_DESC" : "GUILD_WITHDRAW_DESC"),
                            whileAlive(this, [this] { Call_Quit(); }));
}

void UIGuild_Management::Call_Quit() {
    // The name is copied before the request, because onLeft clears the player's guild before it
    // shows the name in the notice.
    const std::string name = guilds::own().guild ? guilds::own().guild->name : "";
    HttpClient::Guild_Leave_Quit(underIndicator(this, {.then = [this, name] { onLeft(name); }}));
}

void UIGuild_Management::onLeft(const std::string& guild_name) {
    // The guild state is cleared before the screens change, so that the windows opened below find
    // a player without a guild.
    guilds::client().Quit_Guild();
    guilds::own().LeaveGuild();
    _view_guild_data = nullptr;
    UIMenu_Button_Social::instance()->UpdateLastChatValue();
    UIMenu::instance()->OnBtnMenu(LobbyTab::social);
    warn(_is_dissolution ? "GUILD_ALARM_DISSOLUTION_SUCCESS" : "GUILD_ALARM_WITHDRAW", engine::literal(guild_name));
    UIGuild::instance()->Hide();
    UIGuildJoin::instance()->Show();
    UIMenuPage::instance()->social_page->InitUserData();
    UIAccount::instance()->UpdateGameInfo();
    OnBtnClose();
}

// ---- the member tab

void UIGuild_Management::Setup_Members() {
    txt_user_count_2->text = txt_user_count->text;
    _list_view_member = guilds::membersOf(*_view_guild_data);
    _shown_grades = gradesOf(*_view_guild_data);
    my_member_info->Setup(_view_guild_data->GetGuildMember(userData().game_data()->user_id));
    // The count must be set before SortMember, which uses it for the height of the list and then
    // refills the cells.
    lsr_members->totalCount = static_cast<int>(_list_view_member.size());
    SortMember();
}

// Only points have an order of their own: a member's row tells nothing of their castle or visits.
void UIGuild_Management::SortMember() {
    // Members go by grade, then by points from high to low, then by user id so that ties keep a
    // fixed order. Grade 1 with 300, grade 1 with 500 and grade 2 with 900 come out as 500, 300,
    // 900; sorted by points, as 900, 500, 300. Points are widened before the minus, as the lowest
    // int has no positive counterpart.
    std::ranges::sort(_list_view_member, {}, [this](const Shared<GuildMember>& member) {
        return std::tuple(member_sort_type == member_soort_type_cp ? 0 : member->grade, -std::int64_t{member->point},
                          member->user_id);
    });
    // The list scrolls only if it is higher than its viewport. Each row counts with its spacing,
    // less the one after the last row: 5 rows of 80 with a spacing of 10 need 90 * 5 - 10 = 440,
    // so a viewport of 440 stays still.
    const float pitch = lsr_members->source->size().y + lsr_members->spacing;
    lsr_members->vertical = lsr_members->viewport->size().y < pitch * lsr_members->totalCount - lsr_members->spacing;
    lsr_members->RefillCells();
}

void UIGuild_Management::OnBtnMemberSortMenu() {
    setShown(rt_sort_button_group, !rt_sort_button_group->active());
}

void UIGuild_Management::OnBtnMemberSort(int sort_type) {
    member_sort_type = sort_type;
    ChangeSortingTitle();
    SortMember();
    setShown(rt_sort_button_group, false);
}

void UIGuild_Management::ChangeSortingTitle() {
    // Text numbers run one ahead of the sort types, so type 1 asks for GUILD_INFO_MEMBER_SORT_02.
    // A type out of range keeps the old title.
    if (member_sort_type >= member_soort_type_grade && member_sort_type <= member_soort_type_weekly_support)
        txt_sort_by->SetString(uiText("GUILD_INFO_MEMBER_SORT_0" + std::to_string(member_sort_type + 1)));
}

Shared<GuildMember> UIGuild_Management::GetGuildMember(int index) const {
    // An index past the end gives nullptr, on which the row hides itself. Callers must pass 0 or
    // more.
    return index < std::ssize(_list_view_member) ? _list_view_member.at(index) : nullptr;
}

Shared<GuildMemberStatistics> UIGuild_Management::GetMemberStatistics(int user_id) const {
    return _view_guild_data ? _view_guild_data->GetMemberStatistics(user_id) : nullptr;
}

// ---- a row

void UIGuild_Members_Item::ScrollCellIndex(int index) {
    Setup(UIGuild_Management::instance()->GetGuildMember(index));
}

void UIGuild_Members_Item::Setup(const Shared<GuildMember>& member_data) {
    node()->setActive(member_data != nullptr);
    if (!member_data) return;
    // A row holds either a member or a request, never both. The pair is set before showPerson,
    // which looks at _member_data to choose what to show, and OnBtnProfile later tells the two
    // apart by _msg_join_req.
    _member_data = member_data;
    _msg_join_req = nullptr;
    showPerson(member_data->name, member_data->player_icon, member_data->grade, member_data->league_ref_id);
    if (img_user_icon_base) RefHonorNameTag::getNameTagSprite(member_data->name_tag, into(img_user_icon_base));
    txt_league_point->text = guilds::leaguePointText(*member_data);
    txt_weekly_contribution->text =
        guilds::contributionText(UIGuild_Management::instance()->GetMemberStatistics(member_data->user_id));
}

void UIGuild_Members_Item::Setup(const Shared<GuildMessageJoinRequest>& join_req) {
    node()->setActive(join_req != nullptr);
    if (!join_req) return;
    _member_data = nullptr;
    _msg_join_req = join_req;
    const GuildMessageUserInfo& applicant = join_req->ack_user;
    showPerson(applicant.user_name, applicant.user_icon, applicant.user_grade, applicant.user_league);
    txt_league_point->text = grouped(applicant.user_cp);
}

void UIGuild_Members_Item::showPerson(const std::string& name, int icon, int grade, int league_id) {
    RefHonorPlayerIcon::getIcon(icon, into(img_user_icon));
    guilds::showLeague(img_league_icon, league_id);
    txt_user_name->text = engine::literal(name);
    txt_user_grade->text = StringManager::GetGuildUserGrade(grade);
    // Grade, contribution and name tag are shown for members only, so a reused row must switch
    // them both on and off.
    setShown(txt_user_grade, _member_data != nullptr);
    setShown(txt_weekly_contribution->node()->parent(), _member_data != nullptr);
    setShown(img_user_icon_base, _member_data != nullptr);
    setShown(img_grade_icon, false);
    txt_connect_time->text = "-";
}

void UIGuild_Members_Item::OnBtnProfile() {
    // The row stands in more than one window, so it looks upwards for the one that holds it and
    // has that one make way for the profile.
    node()->above<UISingletonBase>()->PushTurnOn();
    const Ref<UIProfile> profile = UIProfile::instance();
    if (_msg_join_req) {
        profile->Show_from_GuildJoinReq(_msg_join_req);
        // The first 0 stands where a member's points would go.
        profile->SetOtherInfo(_msg_join_req->ack_user.user_name, 0, _msg_join_req->ack_user.user_id, 0, 0);
    } else if (guilds::isMe(_member_data->user_id)) {
        guilds::openProfile(_member_data->name, _member_data->point, _member_data->user_id);
    } else {
        profile->Show_from_GuildInfo(_member_data);
        profile->SetOtherInfo(_member_data->name, _member_data->point, _member_data->user_id, 0, 0);
    }
}

}  // namespace tarnhold

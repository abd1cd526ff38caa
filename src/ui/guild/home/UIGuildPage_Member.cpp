/*
 * Lists the guild's members by rank and lets those with the right promote, demote or banish them.
 * The page takes its data from UIGuild and builds the list, and each row picks its member from it
 * by index. A row's button leads back to the page, which asks in a popup, sends the request and
 * then has the guild's data updated. Rows read the list, the data and the management switch from
 * the page, so these have to be set before a row is filled.
 */
#include "ui/guild/home/UIGuildPage_Member.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"

namespace tarnhold {

namespace {

UIGuildPage_Member& memberPage() {
    // Rows reach their page through the singleton; the result is dereferenced unchecked, so rows
    // may only be used once UIGuild and its member page exist.
    return *UIGuild::instance()->guild_page_member();
}

void askAboutRole(const std::string& question, PopupAction yes) {
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("GUILD_PROMOTE_TITLE"), question, std::move(yes));
}

}  // namespace

void UIGuildPage_Member::InitUserData() {
    setShown(trLoding, false);
}

void UIGuildPage_Member::Show() {
    // Opening the tab starts outside management mode and at the top, whereas RefreshPage keeps
    // both the mode and the scroll position.
    showManagement = false;
    showMembers(true);
}

void UIGuildPage_Member::RefreshPage() {
    showMembers(false);
}

void UIGuildPage_Member::showMembers(bool from_top) {
    UIPageBase::Show();
    guildData = UIGuild::instance()->guildData();
    // The tab can be opened while the guild is still being fetched; UIGuild calls RefreshPage
    // again when the answer is in.
    if (!guildData) return;

    // Has to come before the scroll calls below, as they fill rows from guildMemberList.
    Prepare();
    const int count = static_cast<int>(guildMemberList.size());
    // The exchange stands first in the condition, so totalCount is updated in either case. If a
    // guild goes from 30 members to 29 with row 12 on top, the rows are filled anew from 12; with
    // an equal count the present rows are only refreshed.
    if (std::exchange(scrollRect->totalCount, count) != count || from_top)
        scrollRect->RefillCells(from_top ? 0 : scrollRect->firstRow());
    else
        scrollRect->RefreshCells();
    UpdateButtonState();
    txt_member_count->text =
        uiText("GUILD_INFO_MEMBERS", guildData->guild->member_cur_count, guildData->guild->member_max_count);
}

void UIGuildPage_Member::Prepare() {
    guildMemberList = guilds::rankedMembersOf(*guildData);
    myMemberData = guildData->GetGuildMember(userData().game_data()->user_id);
    if (myMemberData) myInfoItem->SetMyItem(myMemberData);
}

void UIGuildPage_Member::UpdateButtonState() {
    setShown(btn_management,
             guilds::may(guilds::Authority::auth_degrade) || guilds::may(guilds::Authority::auth_upgrade));
}

void UIGuildPage_Member::OnBtnShowManagement() {
    showManagement = !showManagement;
    // Rows change only their width and buttons here; their members stay as they are, so the list
    // needn't be filled again.
    for (const Ref<Node>& row : scrollRect->rows()) row->get<GuildPage_MemberItem>()->UpdateState();
}

// ---- changing grades

void UIGuildPage_Member::SpawnPopupAdvancement(const Shared<GuildMember>& member_data) {
    const std::string name = engine::literal(member_data->name);
    // Grades count downwards, so grade - 1 is the next one up. Above the deputy there is only the
    // head, and so that promotion is asked about as handing over the lead.
    askAboutRole(member_data->grade == guilds::Grade::vice_representation
                     ? uiText("GUILD_ROLE_DELEGATE", name)
                     : uiText("GUILD_ROLE_PROMOTE", name, StringManager::GetGuildUserGrade(member_data->grade - 1)),
                 whileAlive(this, [this, id = member_data->user_id] { CallAdvancement(id); }));
}

void UIGuildPage_Member::SpawnPopupUserDemote(const Shared<GuildMember>& member_data) {
    // The row's button passes its member on unchecked, so null and the player's own entry are
    // turned away here.
    if (!member_data || guilds::isMe(member_data->user_id)) return;
    const std::string name = engine::literal(member_data->name);
    // The popup's action keeps the id and not the member, so it still means the same user if the
    // list is rebuilt before the answer.
    const int id = member_data->user_id;
    // There is no grade below normal to name, so the next step down from it is leaving the guild.
    if (member_data->grade == guilds::Grade::normal)
        askAboutRole(uiText("GUILD_ROLE_BANISH", name), whileAlive(this, [this, id] { CallUserBan(id); }));
    else
        askAboutRole(uiText("GUILD_ROLE_DEMOTE", name, StringManager::GetGuildUserGrade(member_data->grade + 1)),
                     whileAlive(this, [this, id] { CallUserDemote(id); }));
}

void UIGuildPage_Member::CallAdvancement(int user_id) {
    // The flag is the direction: true raises the grade, and false in CallUserDemote lowers it.
    HttpClient::Guild_Member_UpdateRole(user_id, true, underLock(this, awaitRoleChange()));
}

void UIGuildPage_Member::CallUserDemote(int user_id) {
    HttpClient::Guild_Member_UpdateRole(user_id, false, underLock(this, awaitRoleChange()));
}

void UIGuildPage_Member::CallUserBan(int user_id) {
    HttpClient::Guild_Leave_Ban(user_id, underLock(this, awaitRoleChange()));
}

AnswerSteps UIGuildPage_Member::awaitRoleChange() {
    // The steps are built as an argument of the request, so the sign is up before the request goes
    // out, and the grade captured below is the player's from before the change.
    setShown(trLoding, true);
    return {.always = [this] { setShown(trLoding, false); },
            .then = [this, grade = guilds::myGrade()] { UpdatGuildData(grade); }};
}

void UIGuildPage_Member::UpdatGuildData(int grade_before) {
    UIMenu_Button_Social::instance()->RefreshChatUpdateTime(0);
    guilds::client().UpdateMyGuildInfo();
    // The rest matters only if the player's own grade has changed, as it can when the lead is
    // handed over.
    if (guilds::myGrade() == grade_before) return;
    UpdateButtonState();
    // OnBtnShowManagement is a toggle, so it may be called only while the mode is on; otherwise it
    // would turn it on.
    if (showManagement) OnBtnShowManagement();
}

// ---- a row

void GuildPage_MemberItem::ScrollCellIndex(int index) {
    // The index is kept so that IndexedInvalidate can later fill the same row from a changed list.
    scroll_index = index;
    IndexedInvalidate();
}

void GuildPage_MemberItem::IndexedInvalidate() {
    const auto& members = memberPage().guildMemberList;
    // The list may have become shorter since the row got its index; the row then keeps its former
    // member.
    if (scroll_index >= std::ssize(members)) return;
    _member = members.at(scroll_index);
    Setup();
    refreshButtons();
}

void GuildPage_MemberItem::SetMyItem(const Shared<GuildMember>& member) {
    // The player's own item stands outside the list: it has no index, and its management buttons
    // are not refreshed.
    _member = member;
    Setup();
}

bool GuildPage_MemberItem::IsMyItem() const {
    return _member && guilds::isMe(_member->user_id);
}

void GuildPage_MemberItem::Setup() {
    RefHonorPlayerIcon::getIcon(_member->player_icon, into(img_profile_icon));
    // The parts that are checked may be missing from a layout, since list rows and the player's
    // own item share this class.
    if (icon_league) icon_league->Setup(_member->league_ref_id);
    if (img_name_tag) RefHonorNameTag::getNameTagSprite(_member->name_tag, into(img_name_tag));
    txt_user_name->text = engine::literal(_member->name);
    txt_user_grade->text = StringManager::GetGuildUserGrade(_member->grade);
    txt_weekly_contribution->text =
        guilds::contributionText(memberPage().guildData->GetMemberStatistics(_member->user_id));
    txt_league_point->text = guilds::leaguePointText(*_member);
    if (txt_accumulate_contribution) setShown(txt_accumulate_contribution->node()->parent(), false);
    setShown(img_grade_icon, false);
    setShown(txt_connect_time, false);
    UpdateState();
}

void GuildPage_MemberItem::refreshButtons() {
    // A smaller grade is a higher one, so is_above means that the player outranks the member;
    // equals can't promote or demote each other.
    const bool may_demote = guilds::may(guilds::Authority::auth_degrade), is_above = guilds::myGrade() < _member->grade,
               is_lowest = _member->grade == guilds::Grade::normal;
    btn_advancement->interactable = guilds::may(guilds::Authority::auth_upgrade) && is_above;
    btn_demote->interactable = may_demote && !is_lowest && is_above;
    // Demoting and banishing exclude each other: one needs a grade above the lowest, the other the
    // lowest.
    btn_exile->interactable = may_demote && is_lowest;
}

void GuildPage_MemberItem::UpdateState() {
    // A row without a management part keeps its wide size even while the mode is on.
    const bool manages = trManagementRoot && memberPage().showManagement;
    rectTransform->setSize(manages ? narrow_size : wide_size);
    // The player's own row becomes narrow along with the others but shows no buttons.
    setShown(trManagementRoot, manages && !IsMyItem());
}

void GuildPage_MemberItem::OnBtnProfile() {
    if (_member) guilds::openProfile(_member->name, _member->point, _member->user_id);
}

void GuildPage_MemberItem::OnBtnAdvancement() {
    if (_member && !IsMyItem()) memberPage().SpawnPopupAdvancement(_member);
}

void GuildPage_MemberItem::OnBtnDemote() {
    memberPage().SpawnPopupUserDemote(_member);
}

}  // namespace tarnhold

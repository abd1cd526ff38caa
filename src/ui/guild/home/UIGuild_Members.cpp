/*
 * Lists the members of a guild by rank and draws their rows. Show keeps the guild data, Setup
 * ranks the members into a vector, and each row then reaches back through the window's singleton
 * for its member by index and the statistics by user id.
 */
#include "ui/guild/home/UIGuild_Members.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild_Info.h"

namespace tarnhold {

// Without guild data it returns before anything changes, so a window that is already open keeps
// its list.
void UIGuild_Members::Show(const Shared<GuildDataManager>& guild_data) {
    if (!guild_data) return;
    background->SnapScreen();
    _guild_data = guild_data;
    Show();
    Setup();
}

void UIGuild_Members::Setup() {
    txt_user_count->text =
        uiText("GUILD_INFO_MEMBERS", _guild_data->guild->member_cur_count, _guild_data->guild->member_max_count);
    _list_guild_member = guilds::rankedMembersOf(*_guild_data);
    // The vector and the count have to be in place before RefillCells, because the rows look up
    // their members by index.
    lsr_members->totalCount = static_cast<int>(_list_guild_member.size());
    lsr_members->RefillCells();
}

// An index past the end gives null, which hides the row: of 30 members, index 29 is the last.
Shared<GuildMember> UIGuild_Members::GetGuildMember(int index) const {
    return index < std::ssize(_list_guild_member) ? _list_guild_member.at(index) : nullptr;
}

Shared<GuildMemberStatistics> UIGuild_Members::GetMemberStatistics(int user_id) const {
    return _guild_data->GetMemberStatistics(user_id);
}

// ---- its rows

void UIGuild_Info_UserItem::ScrollCellIndex(int index) {
    const Ref<UIGuild_Members> list = UIGuild_Members::instance();
    const auto member = list->GetGuildMember(index);
    // Indexes start at 0 and ranks at 1, so cell 0 shows rank 1.
    Setup(member, member ? list->GetMemberStatistics(member->user_id) : nullptr, index + 1);
}

void UIGuild_Info_UserItem::Setup(const Shared<GuildMember>& member,
                                  const Shared<GuildMemberStatistics>& member_statistics, int rank) {
    _member = member;
    // A user id of 0 counts as no member, just like null.
    node()->setActive(member && member->user_id != 0);
    if (!node()->active()) return;

    _first_item = rank == 1;
    txt_rank->text = std::to_string(rank);
    txt_player_name->text = engine::literal(member->name);
    // A member without statistics shows a support count of 0.
    txt_support_count->text = uiText("GUILD_INFO_HELP", member_statistics ? member_statistics->cardsupport_point : 0);
    txt_authority->text = StringManager::GetGuildUserGrade(member->grade);
    guilds::showLeague(league_icon, member->league_ref_id);
    txt_league_point->text = grouped(member->point);
    txt_league_point->color = Color::fromBytes(120, 203, 255);
    Icons::GetPointIcon(into(icon_winpoint));
    RefHonorPlayerIcon::getIcon(member->player_icon, into(icon_honor));
}

void UIGuild_Info_UserItem::OnBtnProfile() {
    if (!_member) return;
    UIGuild_Info::instance()->PushTurnOn();
    guilds::openProfile(_member->name, _member->point, _member->user_id);
}

void UIGuild_Info_Item_Owner::OnDeleteBySceneObjectCache() {
    // Takes the node out of tr_item before hiding it, so the cell no longer refers to it
    // afterwards.
    setShown(std::exchange(tr_item, {}), false);
}

}  // namespace tarnhold

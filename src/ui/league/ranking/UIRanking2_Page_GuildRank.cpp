/*
 * Shows guilds by points in a scroll list that reuses its cells. Answers are appended to
 * _list_guild_ranker; the list then calls ScrollCellIndex on a cell, which asks the page above it
 * to fill it from that vector. A drag to the end requests the next rows through the same path,
 * with the base class keeping requests apart.
 */
#include "ui/league/ranking/UIRanking2_Page_GuildRank.h"

#include "refdata/lobby/RefGuild.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/ranking/UIRanking2.h"
#include "userdata/guild/GuildRows.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {

void UIRanking2_GuildRank_Item::ScrollCellIndex(int index) {
    // The cell doesn't hold the data and finds its page among the nodes above it.
    node()->above<UIRanking2_Page_GuildRank>()->SetupRankerItem(*this, index);
}

void UIRanking2_GuildRank_Item::Setup(const Shared<GuildRanker>& ranker) {
    if (!ranker) return node()->setActive(false);
    _guild_id = ranker->guild_id;
    showRank(ranker->rank);
    txt_guild_name->text = league::literal(ranker->name);
    txt_guild_point->text = grouped(ranker->point);
    Icons::GetGuildIconSymbol(RefGuildImage::GetKey_Guild_Back(ranker->background), into(img_guild_ground));
    Icons::GetGuildIconSymbol(RefGuildImage::GetKey_Guild_Symbol(ranker->icon), into(img_guild_symbol));
}

void UIRanking2_GuildRank_Item::OnBtnGuildInfo() {
    // An id of -1 means that the cell hasn't been given a guild yet.
    if (_guild_id != -1) UIGuild_Info::instance()->Show(_guild_id, nullptr, 0);
}

void UIRanking2_Page_GuildRank::InitSingleTon() {
    lsr_guild_ranker->scrolledByHand.add(Ref(this), 0, [this] { OnMoveScroll(); });
}

void UIRanking2_Page_GuildRank::ShowPage(int content_type) {
    PagedRanking::ShowPage(content_type);
    // Before the list is cleared, so a late answer can't add its rows to the new one.
    dropRequests();
    showRunningSeason();
    _list_guild_ranker.clear();
    // Empties the cells at once, while the first rows are still on their way.
    showRows(*lsr_guild_ranker, 0);
    Refresh_RankerData();
}

void UIRanking2_Page_GuildRank::SetupRankerItem(UIRanking2_GuildRank_Item& item, int index) const {
    // An index past the end leaves the cell untouched.
    if (index < std::ssize(_list_guild_ranker)) item.Setup(_list_guild_ranker.at(index));
}

void UIRanking2_Page_GuildRank::Refresh_RankerData() {
    constexpr int by_points = 100;
    // The rows held so far give the range: 0 to 20 at first, then 20 to 40. The count is also
    // captured for the answer, where it tells showRows which rows are old.
    const int held = static_cast<int>(_list_guild_ranker.size());
    HttpClient::Guild_Info_Ranking(held, held + UIRanking2::ranker_one_page_max_count, by_points, 0,
                                   awaiting([this, held](const MsgPackMessage& answer) {
                                       const auto more = rowsOfAnswer<GuildRanker>(answer, "ranking");
                                       _list_guild_ranker.insert(_list_guild_ranker.end(), more.begin(), more.end());
                                       // An empty answer leaves the list where the player has
                                       // scrolled it.
                                       if (!more.empty()) showRows(*lsr_guild_ranker, _list_guild_ranker.size(), held);
                                   }));
}

void UIRanking2_Page_GuildRank::OnMoveScroll() {
    if (wantsMore(*lsr_guild_ranker, static_cast<int>(_list_guild_ranker.size()))) Refresh_RankerData();
}

}  // namespace tarnhold

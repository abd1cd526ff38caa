/*
 * Shows the running season's player ranking or, in the same list, the hall of an earlier season.
 * showView resets what is on screen and RefreshData picks the source: the running ranking comes in
 * pages, the hall through two requests in a row and is then kept. Cells ask GetRanker for their
 * row, which reads the vector of the current view. The player's own line is filled apart from the
 * list.
 */
#include "ui/league/ranking/UIRanking2_Page_PlayerRank.h"

#include "net/wire/ApiRecords.h"
#include "refdata/text/RefCountryName.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/season/UISeasonEnd_CardItem.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/social/Ranker.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {

void UIRanking2_PlayerRank_Item::ScrollCellIndex(int index) {
    Setup(node()->above<UIRanking2_Page_PlayerRank>()->GetRanker(index));
}

void UIRanking2_PlayerRank_Item::Setup(const Shared<Ranker>& ranker) {
    _ranker = ranker;
    // Cells are reused, so one that was switched off for a missing ranker has to be switched on
    // again.
    node()->setActive(ranker != nullptr);
    if (!ranker) return;
    showRank(ranker->rank);
    // This image is optional in a cell. Its index counts from zero, like the ribbon's.
    if (img_base) Icons::GetNewRankingBase(ranker->rank - 1, into(img_base));
    league::showPlayer(img_icon_honor, ranker->player_icon, img_icon_base, ranker->name_tag);
    txt_user_name->text = league::literal(ranker->name);
    setShown(tr_guild_name_root, !ranker->guild_name.empty());
    txt_guild_name->text = league::literal(ranker->guild_name);
    txt_point->text = grouped(ranker->point);
    txt_local->text = RefCountryName::GetName(ranker->cc);
    txt_castle_level->text = numberText(ranker->castle_level);
    setShown(root_use_deck, !ranker->league_card.empty());
    UISeasonEnd_CardItem::showDeck(ranker->league_card, img_hero_icon, use_card_items);
}

void UIRanking2_PlayerRank_Item::OnBtnProfile() {
    if (_ranker) UIProfile::open(_ranker->user_id);
}

void UIRanking2_Page_PlayerRank::InitSingleTon() {
    // Lets the list ask which template a row needs before it makes the cell.
    lsr_ranerk->m_check_function = [this](int index) { return CheckItemIndex(index); };
    lsr_ranerk->scrolledByHand.add(Ref(this), 0, [this] { OnMoveScroll(); });
}

void UIRanking2_Page_PlayerRank::InitUserData() {
    dropRequests();
    // Matches no season, so the next look at the hall fetches it again.
    _hof_season = {-1, -1};
}

void UIRanking2_Page_PlayerRank::ShowPage(int content_type) {
    setShown(tr_btn_prev_season, true);
    PagedRanking::ShowPage(content_type);
    showView(view_season_index_current);
}

void UIRanking2_Page_PlayerRank::HidePage() {
    setShown(tr_btn_prev_season, false);
    PagedRanking::HidePage();
}

void UIRanking2_Page_PlayerRank::OnBtnSeasonRewardInfo() {
    UISeasonReward_Info::instance()->Show();
}

// Null past the end. Cell content and template choice both go through here, so they agree on the
// view.
Shared<Ranker> UIRanking2_Page_PlayerRank::GetRanker(int index) const {
    const auto& rankers = showsHall() ? _list_hof_rankers : _list_rankers;
    return index < std::ssize(rankers) ? rankers.at(index) : nullptr;
}

// Old requests are dropped first, and the view is set before anything asks showsHall. The own rank
// reads "-" until an answer or the hall supplies it. The hall's rows aren't cleared, since they
// may be shown again without a request.
void UIRanking2_Page_PlayerRank::showView(int view) {
    dropRequests();
    current_view_index = view;
    // The button names the view it leads to, and its image is mirrored to match.
    txt_btn_title->text = uiText(showsHall() ? "RANKING_NOW_BTN" : "RANKING_PREV_BTN");
    rt_prev_season->setScale({showsHall() ? -1.0f : 1.0f, 1, 1});
    _list_rankers.clear();
    showRows(*lsr_ranerk, 0);
    setShown(tr_empty, false);
    SetupMyRank(0);
    RefreshData();
}

void UIRanking2_Page_PlayerRank::RefreshData() {
    if (showsHall()) {
        // The hall is kept under the season that was running when it was fetched. If that was
        // number 3 and number 4 has begun, the pairs differ and it is fetched anew.
        _hof_season == currentSeason() ? Refresh_HofUI() : Refresh_HofData();
    } else {
        showRunningSeason();
        Refresh_RankerData();
    }
    SetupMyInfo();
}

void UIRanking2_Page_PlayerRank::Refresh_RankerData() {
    const int held = static_cast<int>(_list_rankers.size());
    HttpClient::RankingPoint(held, held + UIRanking2::ranker_one_page_max_count, GameConst::Ranking::Type::User::league,
                             0, awaiting([this, held](const MsgPackMessage& answer) {
                                 append(rowsOfAnswer<Ranker>(answer, "ranking"));
                                 if (std::ssize(_list_rankers) > held)
                                     showRows(*lsr_ranerk, _list_rankers.size(), held);
                                 // The answer carries the player's own rank as well, even when it
                                 // brings no rows.
                                 SetupMyRank(static_cast<int>(answer.getLong("rank")));
                             }));
}

// Carries a tie over the border between two answers. If the last row held has rank 19 with 500
// points and the new ones have 500, 500 and 480, the first two get rank 19 and the third keeps its
// own. The loop must run before the insert, while back() is still the last old row.
void UIRanking2_Page_PlayerRank::append(const std::vector<Shared<Ranker>>& more) {
    for (const auto& ranker : more) {
        if (_list_rankers.empty() || ranker->point != _list_rankers.back()->point) break;
        ranker->rank = _list_rankers.back()->rank;
    }
    _list_rankers.insert(_list_rankers.end(), more.begin(), more.end());
}

void UIRanking2_Page_PlayerRank::OnMoveScroll() {
    // The hall comes whole, so it has no further pages.
    if (!showsHall() && wantsMore(*lsr_ranerk, static_cast<int>(_list_rankers.size()))) Refresh_RankerData();
}

std::pair<int, int> UIRanking2_Page_PlayerRank::currentSeason() {
    return {userData().league()->cur_season_year, userData().league()->cur_season_seq};
}

void UIRanking2_Page_PlayerRank::Refresh_HofData() {
    // Seasons without rankers are dropped first. If none is left, the empty hall is drawn and
    // _hof_season stays as it was, so the next visit asks again.
    const auto chooseSeason = [this](const MsgPackMessage& answer) {
        auto seasons = rowsOfAnswer<SeasonHonorRank>(answer, "data_array");
        std::erase_if(seasons, [](const auto& season) { return season->array_ranker.empty(); });
        _list_hof_rankers.clear();
        _hof_info = nullptr;
        if (seasons.empty()) return Refresh_HofUI();
        // Year goes before number: season 1 of a year beats season 4 of the year before. The
        // vector can't be empty here, which max requires.
        _hof_info = std::ranges::max(
            seasons, {}, [](const auto& one) { return std::pair(one->season_seq.year, one->season_seq.seq); });
        fetchHall();
    };
    // On failure the hall is drawn with what is held already.
    HttpClient::SeasonHonorRank_GetOverview(awaiting(chooseSeason, [this] { Refresh_HofUI(); }));
}

// Needs _hof_info, so it runs only after a season has been chosen. The list was emptied before,
// and marking the season here is what lets later visits skip both requests.
void UIRanking2_Page_PlayerRank::fetchHall() {
    HttpClient::SeasonHonorRank_GetDetail(makeShared<SeasonSequence>(_hof_info->season_seq),
                                          awaiting([this](const MsgPackMessage& answer) {
                                              if (const auto hall = rowOfAnswer<SeasonHonorRank>(answer, "data"))
                                                  _list_hof_rankers = hall->array_ranker;
                                              _hof_season = currentSeason();
                                              Refresh_HofUI();
                                          }));
}

// Works from the kept data alone, so it serves a fresh answer, a failed request and a repeated
// visit alike. With no season the title is blank.
void UIRanking2_Page_PlayerRank::Refresh_HofUI() {
    SetupUITitle(_hof_info ? &_hof_info->season_seq : nullptr, "");
    showRows(*lsr_ranerk, _list_hof_rankers.size());
    setShown(tr_empty, _list_hof_rankers.empty());
    SetupMyRank(userData().league_record()->prev_season_rank);
}

Ref<Node> UIRanking2_Page_PlayerRank::CheckItemIndex(int index) const {
    const auto ranker = GetRanker(index);
    // The rank decides, not the index: with ranks 1, 2, 3, 3 the fourth row also gets the template
    // of the first three.
    return !ranker ? nullptr : ranker->rank > 3 ? item_basic_source : item_top_3_source;
}

void UIRanking2_Page_PlayerRank::SetupMyInfo() {
    const auto game = userData().game_data();
    const auto guilds = userData().guild_data_manager();
    const bool is_member = guilds->user_guild->IsGuildMember();
    txt_my_name->text = league::literal(game->name);
    txt_my_calste_level->text = numberText(game->castle_level);
    setShown(tr_guild_name_root, is_member);
    // The guild's data may be absent although the player is a member; the name is then blank.
    txt_my_guild_name->text = is_member && guilds->guild ? league::literal(guilds->guild->name) : "";
    // In the hall the points are the best of the previous season, to go with the rank that
    // Refresh_HofUI shows.
    txt_my_point->text = grouped(showsHall() ? userData().league_record()->prev_season_max_point : league::ownPoints());
    league::showPlayer(img_profile_icon, game->player_icon, img_icon_base, game->name_tag);
    Icons::GetNewRankingBase(4, into(img_base));
}

// Ranks start at 1, so 0 and below stand for no rank.
void UIRanking2_Page_PlayerRank::SetupMyRank(int rank) {
    txt_my_rank->text = rank < 1 ? "-" : numberText(rank);
}

}  // namespace tarnhold

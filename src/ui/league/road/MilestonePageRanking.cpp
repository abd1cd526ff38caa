/*
 * Builds the ranking page of the road, with one row for each band of ranks that earns a reward.
 * Setup() makes the rows first, because the last of them tells how many ranks have to be fetched.
 * The ranking then comes in pieces, and once it is complete each row gets the player at its last
 * rank. The gauge marker waits for the same moment.
 */
#include "ui/league/road/MilestonePageRanking.h"

#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "userdata/progress/MilestoneManager_Client.h"
#include "userdata/social/Ranker.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {

void MilestonePageRanking_Item::Setup(const Row<RefLeagueSeasonRankReward>& cur_rankReward,
                                      const Row<RefLeagueSeasonRankReward>& prev_rankReward, int& endRanking) {
    _cur_rankReward = cur_rankReward;
    // Each row overwrites the caller's number, so after the loop in Setup() it holds the end of
    // the last band.
    endRanking = rankEnd = cur_rankReward->rank_end;
    isHighRanker = !prev_rankReward;
    // After a band that ends at 10, one that ends at 50 reads "11-50". A single rank shows just
    // its number.
    txt_ranking->text =
        isHighRanker ? numberText(rankEnd) : formatText("{0}-{1}", prev_rankReward->rank_end + 1, rankEnd);
    if (isHighRanker) {
        // The icons count from 0, so rank 1 asks for index 0.
        Icons::GetRankingRibbon(rankEnd - 1, into(img_rankingIcon));
        Icons::GetMilestoneRankingItemBase(rankEnd - 1, into(img_base));
    }
    const auto top = RefLeague::GetLeagueID(RefLeague::champions_league_id);
    if (const auto pack = league::row<RefCardPack>(top->season_reward_id)) setSprite(img_reward, pack->icon);
    // Shows dashes until the ranking has come.
    SetupRanker(nullptr);
}

void MilestonePageRanking_Item::SetupRanker(const Shared<Ranker>& ranker) {
    _ranker = ranker;
    cut_line_point = ranker ? ranker->point : 0;
    // Both texts are optional in a row, hence the checks.
    if (txt_rankerName) txt_rankerName->text = ranker ? league::literal(ranker->name) : "-";
    // The player shown holds the last rank of the band, so his points are its lower limit and get
    // a "~". For a single rank they are the exact points.
    if (txt_cutLinePoint) txt_cutLinePoint->text = ranker ? grouped(ranker->point) + (isHighRanker ? "" : "~") : "-";
    showAll(std::array{img_profileIcon, img_proifleNameTag}, ranker != nullptr);
    if (ranker) league::showPlayer(img_profileIcon, ranker->player_icon, img_proifleNameTag, ranker->name_tag);
}

void MilestonePageRanking_Item::OnBtnProfile() {
    if (!_ranker) return;
    UILeagueMilestones::instance()->PushTurnOn();
    UIProfile::open(_ranker->user_id);
}

void MilestonePageRanking_Item::OnBtnShowSeasonReward() {
    UISeasonReward_Info::instance()->ShowTargetRanking(_cur_rankReward->reward_ref_id);
}

float MilestonePageRanking::CalcPageHeight(const MilestonePageInfo& pageInfo) const {
    // Assumes that three rows use the high template and the rest the normal one: 8 bands make 3
    // high and 5 normal rows. Setup() picks the template from the bands themselves, so the two
    // have to agree.
    constexpr int high_rows = 3;
    const int rows = static_cast<int>(allRows<RefLeagueSeasonRankReward>().size());
    const float height = source_highRankItem->node()->size().y * high_rows +
                         source_normalRankItem->node()->size().y * static_cast<float>(rows - high_rows);
    return heightOfRows(rt_root, 1, heightOfRows(tr_itemRoot, rows, height));
}

void MilestonePageRanking::Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) {
    MilestonePageBase::Setup(pageInfo, pageRoot);
    setShown(rt_tip, false);
    for (const auto& [id, band] : allRows<RefLeagueSeasonRankReward>()) {
        // Takes the band with the id one lower as the one before, so the ids must follow each
        // other without gaps.
        auto before = league::row<RefLeagueSeasonRankReward>(id - 1);
        // A band that ends just one rank after the one before covers a single rank. Ends of 1 and
        // 2 differ by 1, so the second is treated as a single rank; ends of 3 and 10 make a real
        // band.
        if (before && band->rank_end - before->rank_end < 2) before = nullptr;
        list_rank_item.add(before ? source_normalRankItem : source_highRankItem, tr_itemRoot)
            ->Setup(band, before, _endRankingNumber);
    }
    // Must follow the loop, which sets _endRankingNumber.
    SetupRankerInfo();
    engine::rebuild(rt_root);
}

float MilestonePageRanking::CalcGaugePosition(float pageHeight) const {
    const auto layout = rt_root->get<VerticalGroup>();
    const auto own = userData().league_rank();
    // Walks down from the top, measured from the foot of the page. With a height of 1000, a margin
    // of 20, rows of 100 and a spacing of 10, the middle of the first row is at 930 and that of
    // the second at 820. A rank past the last band ends at the foot.
    float upper_edge = node()->size().y - layout->margins.top;
    for (const auto& row : list_rank_item) {
        if ((own ? own->rank : 0) <= row->rankEnd) return pageHeight + upper_edge - row->node()->size().y / 2;
        upper_edge -= row->node()->size().y + layout->spacing.y;
    }
    return pageHeight;
}

void MilestonePageRanking::SetupGauge(float pageHeight) {
    engine::start(this, placeMarker(pageHeight));
}

void MilestonePageRanking::UpdateMilestoneStats() {
    // A second request during a running one would start at the same offset and add the same ranks
    // twice.
    if (!_get_ranker_info && !_asks) SetupRankerInfo();
}

void MilestonePageRanking::OnBtnShowRanking() {
    UIRanking2::instance()->Show(UIRanking2::page_index_player_ranking, 0);
    UILeagueMilestones::instance()->Hide();
}

void MilestonePageRanking::SetupRankerInfo() {
    _asks = true;
    // The number of rankers held is the offset of the next request. If 250 were needed at 100 a
    // page, the requests would run from 0 to 100, 100 to 200 and 200 to 250.
    const int held = static_cast<int>(list_rankers.size());
    const auto take = [this](const MsgPackMessage& answer) {
        const auto more = rowsOfAnswer<Ranker>(answer, "ranking");
        list_rankers.insert(list_rankers.end(), more.begin(), more.end());
        // An empty answer means the ranking is shorter than the bands. It ends the fetching, which
        // would otherwise go on without end.
        if (!more.empty() && std::ssize(list_rankers) < _endRankingNumber) return SetupRankerInfo();
        _get_ranker_info = true;
        UpdateRankerInfo();
    };
    HttpClient::RankingPoint(held, std::min(_endRankingNumber, held + UIRanking2::ranker_one_page_max_count),
                             GameConst::Ranking::Type::User::league, 0,
                             underIndicator(this, {.always = [this] { _asks = false; }, .then = take}));
}

// Runs only after the last piece, since removing rankers earlier would shift the offset that
// SetupRankerInfo() takes from the list.
void MilestonePageRanking::UpdateRankerInfo() {
    // The others get no reward for their rank.
    std::erase_if(list_rankers, [](const auto& one) { return one->league_id != RefLeague::champions_league_id; });
    // Relies on the list being in order of rank: a band that ends at 10 takes index 9. If fewer
    // than 10 are left, the row gets null and shows dashes.
    for (const auto& row : list_rank_item)
        row->SetupRanker(row->rankEnd <= std::ssize(list_rankers) ? list_rankers.at(row->rankEnd - 1) : nullptr);
}

// Looks once a frame, so after a failed request it goes on waiting until a later one succeeds. The
// height is passed by value and so outlasts the waits.
Routine MilestonePageRanking::placeMarker(float pageHeight) {
    while (!_get_ranker_info) co_await NextFrame{};
    MilestonePageBase::SetupGauge(pageHeight);
}

}  // namespace tarnhold

/*
 * Holds what rankings loaded in pages have in common: one request at a time, the screen's loading
 * indicator, and the refill of the list. A derived page wraps its answer handler in awaiting,
 * which ties it to the current view number; dropRequests raises that number, and late answers then
 * fall through.
 */
#include "ui/league/ranking/PagedRanking.h"

#include "net/wire/ApiRecords.h"
#include "ui/league/LeagueKit.h"

namespace tarnhold {

void RankedRow::showRank(int rank) {
    const bool is_top = rank <= 3;
    setShown(img_top_badge, is_top);
    setShown(txt_rank, !is_top);
    // Ribbons are counted from zero, so rank 1 asks for 0.
    if (is_top) Icons::GetRankingRibbon(rank - 1, into(img_top_badge));
    (is_top ? txt_top_rank : txt_rank)->text = numberText(rank);
}

void PagedRanking::HidePage() {
    dropRequests();
    UIRanking2_PageBase::HidePage();
}

AnswerCallback PagedRanking::awaiting(AnswerUse use, std::function<void()> failed) {
    setWaiting(true);
    return whileAlive(this, [this, use, failed, view = _view](const MsgPackMessage& answer) {
        // A stale answer leaves the waiting state alone, as it may already belong to a newer
        // request.
        if (view != _view) return;
        // Cleared before the handler runs, because a handler may send a follow-up request that
        // sets it again.
        setWaiting(false);
        if (answer.succeeded()) return use(answer);
        tellFailure(answer);
        if (failed) failed();
    });
}

void PagedRanking::dropRequests() {
    ++_view;
    // The indicator is shared by the pages, so a page without a request doesn't touch it.
    if (call_protocol) setWaiting(false);
}

bool PagedRanking::wantsMore(const LoopScrollRect& list, int held) const {
    return !call_protocol && held < UIRanking2::ranker_all_page_max_count &&
           (held == 0 ? list.verticalPosition() > 0 : list.verticalPosition() >= 1);
}

void PagedRanking::showRows(LoopScrollRect& list, std::size_t rows, int held_before) {
    list.totalCount = static_cast<int>(rows);
    // With 20 rows held before, the list restarts at row 15; a first page starts at 0.
    list.RefillCells(std::max(0, held_before - 5));
}

void PagedRanking::SetupUITitle(Ptr<const SeasonSequence> seq, const std::string& desc) {
    UIRanking2::instance()->SetupTopText(seq ? uiText("LEAGUE_SEASON_INFO", seq->year, seq->seq) : "", desc);
}

void PagedRanking::showRunningSeason() {
    // The player's own row is the first to know of a new season.
    const SeasonSequence running{GameConst::Season::Type::League, userData().league()->cur_season_year,
                                 userData().league()->cur_season_seq};
    SetupUITitle(&running,
                 uiText("LEAGUE_SEASON_REMAIN", StringManager::MakeTimeSpanString(userData().RemainNextSeasonTime())));
}

void PagedRanking::setWaiting(bool waiting) {
    call_protocol = waiting;
    UIRanking2::instance()->set_is_loading(waiting);
}

}  // namespace tarnhold

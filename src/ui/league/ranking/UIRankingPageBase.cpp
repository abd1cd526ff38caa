/*
 * Runs the request cycle of the older ranking pages and a map entry with its tooltip.
 * ReadyToRequest() marks a request as open, the callback parses the answer, and the next onFrame()
 * redraws and closes the cycle. A deadline in game time starts it again.
 */
#include "ui/league/ranking/UIRankingPageBase.h"

#include "refdata/battle/RefMatchMap.h"
#include "ui/league/LeagueKit.h"
#include "ui/modes/tab/UIMatchMapInfo.h"
#include "userdata/social/Ranker.h"

namespace tarnhold {

// False sorts before true, so rank 5 of the champions league comes before rank 1 of another.
bool UIRankingPageBase::CompareRanker(const Ranker& x, const Ranker& y) {
    const auto place = [](const Ranker& ranker) {
        return std::pair(ranker.league_id != RefLeague::champions_league_id, ranker.rank);
    };
    return place(x) < place(y);
}

void UIRankingPageBase::Callback_RankListRecived(const MsgPackMessage& ack) {
    _update_ranking = ParseMsg(ack);
    // No redraw follows an answer with nothing to show, so the request is closed here. Otherwise
    // _requested_page would stay set and block the next expiry.
    if (!_update_ranking) UpdateComplete();
}

void UIRankingPageBase::onFrame() {
    if (!_requested_page && _next_update_ranking != 0 && engine::now() >= _next_update_ranking) {
        ValidTimeOver();
        RequestUpdate(0);
    }
    if (!_update_ranking) return;
    UpdatePage();
    UpdateComplete();
}

void UIRankingPageBase::ReadyToRequest() {
    _update_ranking = false;
    _requested_page = true;
    // Drops the old deadline, so no further request starts by time until a new one is set.
    _next_update_ranking = 0;
}

void UIRankingPage_MapInfoItem::Setup(const Row<RefMatchMap>& ref_map, int league_id) {
    node()->setActive(true);
    _ref_match_map = ref_map;
    setSprite(img_map, ref_map->icon);
    txt_name->text = StringManager::GetMatchMapName(ref_map->id);
}

void UIRankingPage_MapInfoItem::OnBtnClick() {
    const auto tooltip = UIMatchMapInfo::instance();
    // A second click on the same button closes the tooltip; a click on another entry shows it
    // there.
    if (tooltip->isOpen() && tooltip->tr_target() == btn_info)
        tooltip->OnClose();
    else
        tooltip->Show(_ref_match_map->id, btn_info, true);
}

}  // namespace tarnhold

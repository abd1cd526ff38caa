/*
 * Shows a player's best results over all seasons and one card per listed hero with its wins.
 * SetupPage writes the bests, then walks the hero list, summing wins as it adds the cards.
 */
#include "ui/league/profile/UIProfilePage_Statistics.h"

#include "ui/league/LeagueKit.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "userdata/matches/MatchLogManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIProfilePage_Statistics::SetupPage(const Shared<Profile>& profile) {
    // Zero is shown as a dash, for the best wave as well as for the total wins.
    const auto orDash = [](std::int64_t count) { return count == 0 ? "-" : numberText(count); };
    const auto best = league::row<RefLeague>(profile->user_league->total_season_max_league_ref_id);
    txt_coop_best_wave->text = orDash(bestWave());
    txt_total_max_point->text = grouped(profile->TotalSeasonMaxPoint());
    txt_max_league_name->text = best ? best->name() : "-";

    int wins = 0;
    _list_hero_item.clear();
    for (const auto& hero : RefActor::GetHeroList(false, true, RefActor::unreleased_league)) {
        auto log = _is_myProfile ? userData().match_log_manager()->GetHeroMatchLog(hero->id) : nullptr;
        // Used for other players, and for the own page when the live data has no log for this
        // hero. A hero without either log is still listed but adds no wins.
        if (!log) log = UIProfile_CardInfo::rankedLogOf(*profile, hero->id);
        if (log) wins += log->wins;
        _list_hero_item.add(hero_item_source, tr_heroRoot)->SetupWhereHeroInfo(hero, log, 1);
    }
    txt_total_win_count->text = orDash(wins);
    scrollRect->content->setAnchoredPosition({});
}

std::int64_t UIProfilePage_Statistics::bestWave() const {
    // Without a record the result is 0, shown as a dash.
    if (_is_myProfile) return userData().getCoopBestRecord() ? userData().getCoopBestRecord()->best_wave : 0;
    std::int64_t best = 0;
    // Waves of 12, 30 and 7 give 30; an empty list leaves 0.
    for (const auto& record : _profile->list_coop_pve_record) best = std::max(best, record->best_wave);
    return best;
}

}  // namespace tarnhold

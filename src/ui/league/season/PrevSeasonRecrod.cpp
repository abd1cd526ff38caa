/*
 * Gathers a profile's flat season lists into one record per season. Up to six game rows set the
 * seasons, and the win and card rows are matched to them by year and sequence. The rows are
 * copied, so sorting leaves the profile as it was.
 */
#include "ui/league/season/PrevSeasonRecrod.h"

#include <ranges>

#include "ui/league/LeagueKit.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

std::vector<PrevSeasonRecrod> PrevSeasonRecrod::of(const Profile& profile) {
    std::vector<PrevSeasonRecrod> records;
    // The cut comes before the final sort, so the profile's own order decides which six remain.
    for (const UserSeasonRecordGame& game : profile.list_user_season_record_game | std::views::take(6)) {
        const auto isOfSeason = [&](const auto& row) {
            return row.season_year == game.season_year && row.season_seq == game.season_seq;
        };
        const auto before = profile.getPrevSeasonRecordGame(game.season_year, game.season_seq);
        PrevSeasonRecrod record{game, {}, {}, game.season_year, game.season_seq, before ? before->last_point : -1};
        std::ranges::copy_if(profile.list_user_season_record_win, std::back_inserter(record.list_user_win), isOfSeason);
        std::ranges::copy_if(profile.list_user_season_record_card, std::back_inserter(record.list_user_card),
                             isOfSeason);
        // Negated wins sort downwards and the hero ID settles ties: 5, 9 and 9 wins for heroes 3,
        // 8 and 2 give 2, 8, 3.
        std::ranges::sort(record.list_user_win, {},
                          [](const auto& row) { return std::pair(-row.win, row.hero_ref_id); });
        // A card without a row counts as tier 0.
        std::ranges::sort(record.list_user_card, {}, [](const auto& row) {
            const auto card = league::row<RefActor>(row.card_ref_id);
            return std::tuple(card ? card->tier : 0, -row.use_cnt, row.card_ref_id);
        });
        records.push_back(std::move(record));
    }
    std::ranges::stable_sort(records, {},
                             [](const auto& record) { return std::pair(record.season_year, record.season_seq); });
    return records;
}

bool PrevSeasonRecrod::isCurrentOf(const UserLeague& league) const {
    return season_year == league.cur_season_year && season_seq == league.cur_season_seq;
}

}  // namespace tarnhold

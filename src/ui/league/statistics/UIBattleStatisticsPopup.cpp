/*
 * Fills and shows one page of a team match, dealing the members of both sides to its slots
 * together with their recorded figures.
 */
#include "ui/league/statistics/UIBattleStatisticsPopup.h"

#include <numeric>

#include "match/sim/log/MatchLog.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/league/statistics/UIUserSlots.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void UIBattleStatisticsPopup_KillCount::Setup(const UserMatchLog4& match_log, int player_team_type) {
    dealMembers(match_log, player_team_type, player_team, opponent_team,
                [&](const auto& slot, const BattleLogMember& member) {
                    slot->Setup(member, match_log.getMatchLog()->GetTeamMemberByUserID(member.user_id()));
                });
}

void UIBattleStatisticsPopup_UsingMana::Setup(const UserMatchLog4& match_log, int player_team_type) {
    const auto record = match_log.getMatchLog();
    // The largest total among the members of both sides becomes the full length of each gauge, so
    // that bars compare across teams: with 500 as the largest, 250 fills half.
    int biggest_use_mana = 0;
    for (const auto& member : record->members) {
        // The kind of slot decides which counts make up a total. The first one is asked for every
        // member, so the slots of a page must be of one kind.
        const std::vector<int> parts = player_team[0]->partsOf(*member->summery);
        biggest_use_mana = std::max(biggest_use_mana, std::accumulate(parts.begin(), parts.end(), 0));
    }
    dealMembers(match_log, player_team_type, player_team, opponent_team,
                [&](const auto& slot, const BattleLogMember& member) {
                    slot->Setup(member, record->GetTeamMemberByUserID(member.user_id()), biggest_use_mana);
                });
}

void UIBattleStatisticsPopup::ShowPage(const UserMatchLog4& match_log, int player_team_type, int index) {
    constexpr const char* titles[] = {"STATISTICS_HERO_KILL_DEATH", "STATISTICS_USE_MANA", "STATISTICS_WHERE_USE_MANA"};
    // Pages and titles run in parallel; a number outside them leaves the popup as it is.
    if (index < 0 || index >= std::ssize(pages)) return;
    txt_title->text = uiText(titles[index]);
    pages[index]->Setup(match_log, player_team_type);
    showOnly(pages, index);
    background->SnapScreen();
    Show();
}

}  // namespace tarnhold

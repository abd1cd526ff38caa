/*
 * Loads a player's match log and lists the supported match types in a recycling scroll view.
 * LoadMatchLog empties the list and sends the query; the answer goes to list(), which filters it
 * and refills the cells. The scroll view then asks CheckItemIndex which template each index needs.
 */
#include "ui/league/profile/UIProfilePage_BattleLog.h"

#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/history/UserMatchLogManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIProfilePage_BattleLog::SetupPage(const Shared<Profile>& profile) {
    LoadMatchLog(profile->user_game_data->user_id, 0);
}

void UIProfilePage_BattleLog::LoadMatchLog(int user_id, std::int64_t match_id) {
    UINetworkLoading::instance()->Show();
    // Clearing the list turns the empty mark on, so the next line has to come after it to hide the
    // mark while the query runs.
    list({});
    setShown(tr_emptyLog, false);
    UserMatchLogManager::instance()->queryMatchLog(
        user_id, match_id, whileAlive(this, [this, asked = _profile](const UserMatchLogs& logs) {
            // Comes before the profile test, so that the loading display also closes for an answer
            // that is no longer wanted.
            UINetworkLoading::instance()->Hide();
            if (asked == _profile) list(logs);
        }));
}

Shared<UserMatchLog4> UIProfilePage_BattleLog::GetMatchLog(int index) const {
    // Only the upper end is tested; a negative index makes at() throw.
    return index < std::ssize(matchLogList) ? matchLogList.at(index) : nullptr;
}

Ref<Node> UIProfilePage_BattleLog::CheckItemIndex(int index) const {
    const auto log = GetMatchLog(index);
    return !log ? nullptr : BattleLogMember::isCoop(*log) ? source_co_op : source_1v1;
}

void UIProfilePage_BattleLog::list(const std::vector<Shared<UserMatchLog4>>& logs) {
    using namespace GameConst::MatchType;
    constexpr int listed[] = {ranked,           private_normal, private_casual, guildship_normal,
                              guildship_casual, co_op_pve,      guild_coop_pve};
    matchLogList = logs;
    // Match types outside the table are dropped here, so the count and the cell indices refer to
    // the filtered list.
    std::erase_if(matchLogList, [&](const auto& log) { return std::ranges::count(listed, log->match_type) == 0; });
    scrollRect->totalCount = static_cast<int>(matchLogList.size());
    scrollRect->m_check_function = [this](int index) { return CheckItemIndex(index); };
    scrollRect->RefillCells();
    setShown(tr_emptyLog, matchLogList.empty());
}

}  // namespace tarnhold

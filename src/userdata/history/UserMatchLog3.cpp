/*
 * Orders the rows of two-player matches and turns the flat player and opponent columns of a row
 * into a pair of members.
 */
#include "userdata/history/UserMatchLog3.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

std::vector<Shared<UserMatchLog3>> UserMatchLog3::CreateLogList(std::vector<Shared<UserMatchLog3>> logs) {
    std::ranges::stable_sort(logs, std::greater(), &UserMatchLog3::event_time);
    return logs;
}

const std::vector<UserMatchLog3::Member>& UserMatchLog3::getMembers(int client_id) const {
    // The first call fixes the order; later ones get the same pair whatever client_id they pass.
    if (!_members.empty()) return _members;
    _members = {
        {player_id, player_name, player_castle_level, player_point, player_point_delta, player_deck},
        {opponent_id, opponent_name, opponent_castle_level, opponent_point, opponent_point_delta, opponent_deck}};
    // Anyone but player_id sees the opponent first. In training the player's opponent gets the
    // soldier's name.
    if (client_id != player_id)
        std::ranges::reverse(_members);
    else if (match_type == GameConst::MatchType::training)
        _members.back().name = StringManager::GetName(Const::ActorID_Soldier);
    return _members;
}

}  // namespace tarnhold

// Where a match is fought. Only training, rooms and co-op name a map themselves.
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefSingleMode.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

// Modes with a map of their own are settled first, whatever map was asked for. After them a wanted
// map above 1 is taken as it is, and 1 or less means that one is drawn from a pool.
int GameServer::battlefield(int client_id, int match_type, int wanted, const MsgPackMessage& parameters) {
    namespace MatchType = GameConst::MatchType;
    constexpr int any_map = 1;
    const auto parameter = [&](const char* name) { return static_cast<int>(parameters.getLong(name)); };
    switch (match_type) {
        case MatchType::challenge:
            return setting<RefChallengeModeConfig>(GameConst::ChallengeMode::Config::map_ref_id);
        case MatchType::co_op_pve:
        case MatchType::guild_coop_pve:
            return setting<RefCoopPvEConfig>(GameConst::CoopPvE::Config::ingame_map_id);
        case MatchType::single_mode:
            // A stage that isn't in the tables gives no map here, so the choice goes on below with
            // the wanted map or the draw. A raid slot without an area does the same.
            if (auto* stage =
                    find<RefSingleMode>(RefSingleMode::MakeKey(parameter("chapter_id"), parameter("stage_id"))))
                return stage->map_id;
            break;
        case MatchType::guild_raid:
            if (auto* area = find<RefGuildMatchRaidMap>(parameter("raid_slot_id"))) return area->map_id;
            break;
    }
    if (wanted > any_map) return wanted;

    std::vector<int> maps;
    // The pool for 3v3 comes from the castle positions other than camps, not from a league.
    if (match_type == MatchType::team_3v3) {
        for (const auto& [key, castle] : rows<RefMatchCastlePos>())
            if (castle->role_type != Const::CastlePos_RoleType_Camp) maps.push_back(castle->map_id);
    } else {
        // A client without a player draws from the maps of league 1.
        const int league = player(client_id) ? player(client_id)->league() : 1;
        for (const auto& [key, row] : rows<RefLeagueMap>())
            if (row->league_id == league) maps.push_back(row->map_id);
    }
    return maps.at(luck.Next(static_cast<int>(maps.size())));
}

}  // namespace tarnhold::server

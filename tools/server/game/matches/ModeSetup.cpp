/*
 * Single mode copies the chapter and stage numbers straight from the request, while a raid hands
 * its slot number to raidSetupOf, which builds the object from the dealing.
 */
#include "server/game/matches/ModeSetup.h"

#include "core/constants/GameConst.h"

namespace tarnhold::server {

std::string modeSetupOf(Dealing& dealing, int match_type, const MsgPackMessage& parameters) {
    if (match_type == GameConst::MatchType::single_mode)
        return rowOf({{"chapter_id", parameters.getLong("chapter_id")}, {"stage_id", parameters.getLong("stage_id")}})
            .encode();
    if (match_type == GameConst::MatchType::guild_raid)
        return raidSetupOf(dealing, static_cast<int>(parameters.getLong("raid_slot_id"))).encode();
    return {};
}

}  // namespace tarnhold::server

#pragma once

#include "match/client/files/AIFileServices.h"

namespace tarnhold {

class MatchEndSecondAckMember;

// What a match reads of the player's data, settings and language, and what it writes back.
struct PlayerServices : AIFileServices {
    bool getBoolPrivate(std::string_view key, bool otherwise) const override;
    std::string GetName(int id) const override;
    std::string FindUIString(std::string_view key) const override;
    std::string FormatUIString(std::string_view key, float value) const override;
    int client_id() const override;
    Shared<BattleCardItem> selectedHeroCard() const override;
    std::optional<GuildRaidSetup> guildRaid(int raid_slot_id) const override;

    // In the first group of leagues.
    static bool isRookie();
    static void takeRewards(const MatchEndSecondAckMember& rewards);
};

}  // namespace tarnhold

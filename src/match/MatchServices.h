#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Ptr.h"
#include "match/ai/graph/LocalAIData.h"
#include "net/wire/MatchLink.h"

namespace tarnhold {

struct BattleAIDataFile;
struct BattleCardItem;
struct RefGuildMatchRaidSequence;

// A slot of the guild's raid, as it is now.
struct GuildRaidSetup {
    std::vector<Shared<BattleCardItem>> deck;  // the player's cards for it
    int boss_id = 0;
    Row<RefGuildMatchRaidSequence> CurrentSequence;
};

// What a match asks of the program around it. The defaults serve a match that runs on its own.
struct MatchServices {
    virtual ~MatchServices() = default;

    // an entry of the account's preferences
    virtual bool getBoolPrivate(std::string_view key, bool otherwise) const { return otherwise; }

    virtual std::string GetName(int id) const { return {}; }
    virtual std::string FindUIString(std::string_view key) const { return std::string(key); }
    virtual std::string FormatUIString(std::string_view key, float value) const { return std::string(key); }

    // the logged-in player
    virtual int client_id() const { return 0; }
    // the card of the hero that the player has chosen; none without one
    virtual Shared<BattleCardItem> selectedHeroCard() const { return {}; }
    // none when the guild has no such slot
    virtual std::optional<GuildRaidSetup> guildRaid(int raid_slot_id) const { return {}; }

    // The JSON text of a bot's graph or configuration, by the server's name or by its path in the package; an error
    // when there is none.
    virtual std::string loadAIFile(const BattleAIDataFile& file) const { throw Error("there are no AI files"); }
    virtual std::string loadLocalAIFile(const std::string& path) const { throw Error("there are no AI files"); }
    // none unless bots are to play by files of the package
    virtual std::optional<LocalAIData> localAIData() const { return {}; }
};

}  // namespace tarnhold

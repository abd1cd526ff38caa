#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Ptr.h"

namespace tarnhold {

class TcpMessage;
struct BattleCardItem;
struct RefGuildMatchRaidSequence;

// The link to the battle server.
struct MatchLink {
    virtual ~MatchLink() = default;
    virtual bool isConnected() const = 0;
    virtual void sendMsg(const Shared<TcpMessage>& message) = 0;
};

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
    // the card of the hero he has chosen; none without one
    virtual Shared<BattleCardItem> selectedHeroCard() const { return {}; }
    // none when the guild has no such slot
    virtual std::optional<GuildRaidSetup> guildRaid(int raid_slot_id) const { return {}; }
};

}  // namespace tarnhold

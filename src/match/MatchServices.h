#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/IntFloat.h"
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

// The guild raid that is played: its settings and the player's part of it.
struct GuildRaidSetup {
    std::vector<int> deck;  // ref ids of the player's raid cards
    int boss_id = 0;        // 0: the slot has none
    IntFloat battle_uer_refill_mana;
    IntFloat battle_start_user_mana;
    int guild_hunting_unit_level = 0;
    int guild_hunting_sequenced_boss_start_level = 0;
    int ingame_ai_spell_id = 0;
    float ingame_start_spell_time = 0;
    float ingame_ai_spell_interval = 0;
    float ingame_ai_spell_activate_delay = 0;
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
    virtual GuildRaidSetup guildRaid(int raid_slot_id) const { return {}; }
};

}  // namespace tarnhold

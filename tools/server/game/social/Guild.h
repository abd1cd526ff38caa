#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

#include "server/game/SyncRows.h"

namespace tarnhold::server {

struct Dealing;
struct GameCall;
struct Player;
class GameServer;

// The rows below "/guild". Those of a user have the user's id as their slot, and the user id 0 once they have ended.
// A refusal takes nothing back here: check first, then change.
struct Guild {
    SyncRows rows;
    int day = -1;  // of the matches that count for the support pack
    int banners = 0;
    std::int64_t last_event = 0;

    SyncRow& self() { return rows.row("/guild"); }
    int id() { return self().integer("guild_id"); }
    // none when the user has no row there, or it has ended
    SyncRow* rowOfUser(const std::string& path, int user_id);
    SyncRow* member(int user_id) { return rowOfUser("/guild/member", user_id); }
    std::vector<SyncRow*> members();
    // Ends all the user's rows at a path.
    void forget(const std::string& path, int user_id);

    // Clients tell the messages of a guild apart by their times alone.
    std::int64_t eventTime(std::int64_t now) { return last_event = std::max(now, last_event + 1); }
};

// Without members, emblem and settings.
Guild& makeGuild(GameServer& server, const std::string& name);
// Returns none for a player without one. Its member rows show the players as they are now.
Guild* guildOf(GameServer& server, Player& player);
Guild* findGuild(GameServer& server, int guild_id);
// Refuses who has none, or whose grade lacks this GameConst::Guild::MemberAuthority.
Guild& ownGuild(Dealing& dealing, int authority = 0);
// For what clients ask by themselves: the player isn't told of a refusal.
Guild& polledGuild(Dealing& dealing);
void tellGuildRows(GameCall& call, const Guild& guild, std::initializer_list<const char*> paths);
// All but the talk, of which clients ask for what they lack.
void tellGuildAgain(GameServer& server, Player& player, SyncData& tree);
// What everybody may know of it.
void tellGuildProfile(GameCall& call, const Guild& guild);

// ---- members

void addGuildMembers(GameServer& server);
void enterGuild(Dealing& dealing, Guild& guild, int grade);
// The request waits until a member answers it.
void applyTo(Dealing& applicant, Guild& guild);

// ---- the chat. The dealing's player is who speaks, or whose banner it is.

void addGuildChat(GameServer& server);
JsonObject userInfoOf(Player& player, Guild& guild);
void addChat(Dealing& dealing, Guild& guild, const char* type, JsonObject message);
// A banner changes by a later one with the same id.
struct Banner {
    int type = 0;
    int id = 0;  // 0: a new one
    std::string text = {};
    bool deleted = false;
};
// Answers its id.
int addBanner(Dealing& dealing, Guild& guild, const Banner& banner, const JsonObject& details);
// Tells what is behind the request's place in the chat.
void tellChat(GameCall& call, Guild& guild);
// The player gets it with the next poll for notifications.
void notifyOfGuild(Dealing& dealing, const JsonObject& event);

// ---- what members give each other

void addGuildSupport(GameServer& server);
// For today. Its goal is that of the members with whom the day began.
SyncRow& renewSupportPack(GameServer& server, Guild& guild);
// To a member who leaves: today's, if it is full and they haven't taken it. The text says why.
void mailSupportPack(Dealing& dealing, Guild& guild, const std::string& text);
// After a purchase in the store.
void giveGuildGift(Dealing& dealing, const std::string& purchase_key, float price);

// ---- the raid

void addGuildRaid(GameServer& server);
// What the player has earned and not taken, before it is forgotten. The text says why.
void mailRaidRewards(Dealing& dealing, Guild& guild, const std::string& text);

}  // namespace tarnhold::server

#pragma once

#include "core/time/FrameTime.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

// Of the one battle server.
inline constexpr int battle_server_id = 1;
inline constexpr const char *battle_region = "local", *battle_address = "127.0.0.1";

inline constexpr int frames_a_second = FrameTime::per_second;

// A PlayedMatch::Result.
int resultOf(const MatchRecord& match, int member_id);
// A number of the member's report at the end; 0 without one.
int reported(const MatchRecord::Member& member, std::string_view key);
// The cards that the member has taken into their hand.
std::vector<MatchLog_UnlockCard> unlocksOf(const MatchRecord::Member& member);

// Returns none once it is too long ago.
const FinishedMatch* findFinished(const GameServer& server, std::int64_t match_id);
// The user's row in the history of matches, as the banners of a guild carry it.
JsonObject sharedLogOf(const FinishedMatch& match, int user_id);

}  // namespace tarnhold::server

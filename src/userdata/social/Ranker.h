/*
 * Carries one player's line of a ranking as plain values, without the revision and dirty mark of a
 * UserDataBase row. FIELDS names every member, so a new one has to be added there as well.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/base/Fields.h"

namespace tarnhold {

// A line of a ranking of players.
struct Ranker {
    int league_id = 0;
    int rank = 0;
    int prev_season_rank = 0;
    int user_id = 0;
    int user_grade = 0;
    int castle_level = 0;
    std::int8_t name_font = 0;
    int name_tag = 0;
    std::string name;
    int point = 0;
    std::string guild_name;
    std::string cc;
    int player_icon = 0;
    std::vector<int> league_card;
    FIELDS(Ranker, league_id, rank, prev_season_rank, user_id, user_grade, castle_level, name_font, name_tag, name,
           point, guild_name, cc, player_icon, league_card)
};

}  // namespace tarnhold

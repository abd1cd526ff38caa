#pragma once

#include <vector>

#include "net/wire/ApiRecords.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct Profile;
struct UserLeague;

// What a profile knows of one season.
struct PrevSeasonRecrod {
    UserSeasonRecordGame user_game;
    std::vector<UserSeasonRecordWin> list_user_win;    // the most wins first
    std::vector<UserSeasonRecordCard> list_user_card;  // by tier, then the most used first
    int season_year = 0, season_seq = 0;
    int prev_season_last_point = -1;  // -1: the season before is unknown

    // The first six of a profile, from the earliest to the latest.
    static std::vector<PrevSeasonRecrod> of(const Profile& profile);
    bool isCurrentOf(const UserLeague& league) const;
};

}  // namespace tarnhold

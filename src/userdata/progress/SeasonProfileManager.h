#pragma once

#include <map>
#include <utility>
#include <vector>

#include "userdata/progress/SeasonInfoManager.h"

namespace tarnhold {

// The members of a season's snapshot.
namespace ProfileConst::SnapshotKey {
inline constexpr const char *common_rank = "common.rank", *league_point = "league.point", *league_id = "league.id",
                            *league_hero = "league.hero", *league_cardList = "league.cardList",
                            *challenge_time = "challenge.time", *challenge_hero = "challenge.hero",
                            *challenge_deckList = "challenge.deckList";
}

// In all of these, -1 stands for what the snapshot doesn't say.

struct ActorHero {
    int actor = -1;
    int edge = -1;
    FIELDS(ActorHero, actor, edge)
};

struct LeagueHero {
    int actor = -1;
    int edge = -1;
    int win = -1;
    FIELDS(LeagueHero, actor, edge, win)
};

struct LeagueCardList {
    int actor = -1;
    int use_count = -1;
    FIELDS(LeagueCardList, actor, use_count)
};

struct SnapShotData {
    virtual ~SnapShotData() = default;
};

struct SnapShotData_League : SnapShotData {
    int league_point = -1;
    int league_id = -1;
    int league_rank = -1;
    std::vector<LeagueHero> league_hero;
    std::vector<LeagueCardList> league_cardList;
};

struct SnapShotData_Challenge : SnapShotData {
    ActorHero challenge_hero;
    int challenge_rank = -1;
    int challenge_time = -1;
    std::vector<int> challenge_cardlist;
};

// Reads the snapshots of past seasons when a screen asks for one. Types are GameConst::Season::Type.
class SeasonProfileManager : public UserDataKeeper {
public:
    void ForgetAccount() override { dic_season_datas.clear(); }

    // Of the league or of the challenge; none without its row, or when that lacks the main things.
    Shared<SnapShotData> GetSnapShotData(int user_id, int slot, int type);

    Ptr<const RowMap<UserSeasonProfile>> GetUserSeasonProfile(int user_id) const;
    Shared<UserSeasonProfile> GetCurSeasonProfile(int user_id, int slot, int type) const;

    // What was read already. The first record stays, until its row changes.
    Shared<SnapShotData> GetDicSeasonData(int user_id, int slot, int type) const;
    void AddSeasonData(int user_id, int slot, int type, Shared<SnapShotData> record);
    void dropSeasonData(int user_id, int slot_id) { dic_season_datas.erase({user_id, slot_id}); }

private:
    std::map<std::pair<int, int>, Shared<SnapShotData>> dic_season_datas;  // by user and slot id
};

}  // namespace tarnhold

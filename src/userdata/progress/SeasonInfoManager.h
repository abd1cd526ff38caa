#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "net/wire/ApiRecords.h"
#include "userdata/social/Ranker.h"
#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The running season of one GameConst::Season::Type.
struct SeasonInfoForClient {
    SeasonSequence season_seq;
    std::int64_t remain_tick = 0;
    FIELDS(SeasonInfoForClient, season_seq, remain_tick)

    void Update(const SeasonInfoForClient& other) { *this = other; }
};

// How a past season has ended for a player.
struct UserSeasonProfile : SlotRow {
    int user_id = 0;
    int type = 0;
    int year = 0;
    int seq = 0;
    std::string snapshot;  // JSON, which SeasonProfileManager reads
    COLUMNS(UserSeasonProfile, user_id, slot_id, type, year, seq, snapshot)

    static int makeSlotId(int slot, int season_type) { return season_type * 100 + slot; }
};

struct UserSeasonCard {
    int hero_0 = 0;
    int card_0 = 0, card_1 = 0, card_2 = 0, card_3 = 0, card_4 = 0, card_5 = 0;
    FIELDS(UserSeasonCard, hero_0, card_0, card_1, card_2, card_3, card_4, card_5)
};

// The best players of a past season.
struct SeasonHonorRank {
    SeasonSequence season_seq;
    std::vector<Shared<Ranker>> array_ranker;
    FIELDS(SeasonHonorRank, season_seq, array_ranker)
};

class SeasonInfoManager : public SyncHandler {
public:
    SeasonInfoManager();
    void Reset() override;

    using SyncHandler::Update;
    void Update(const RowList<SeasonInfoForClient>& infos);
    // The first info of a type stays the stored one, and takes the values of later ones.
    void Update(const Shared<SeasonInfoForClient>& info);
    Shared<SeasonInfoForClient> get(int season_type) const { return season_info_map.get(season_type); }

    RowMap<SeasonInfoForClient> season_info_map;
    OrderedMap<int, RowMap<UserSeasonProfile>> dic_user_season_profile;  // by user and slot id

    const auto& dic_season_profile() const { return dic_user_season_profile; }

private:
    void UpdateUserSeasonProfile(const JsonTable& table);
};

}  // namespace tarnhold

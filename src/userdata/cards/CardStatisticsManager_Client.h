#pragma once

#include <functional>
#include <map>
#include <tuple>
#include <vector>

#include "core/base/Fields.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

class MsgPackMessage;
struct RefActor;

struct CardPickRate {
    int sequence_id = 0;  // the season
    int league_id = 0;
    int card_id = 0;
    std::int64_t use_cnt = 0;
    FIELDS(CardPickRate, sequence_id, league_id, card_id, use_cnt)
};

struct CardPickRateTotalInfo {
    std::vector<CardPickRate> total_pick_rate;
    FIELDS(CardPickRateTotalInfo, total_pick_rate)
};

// One card among those of its tier, in one league and season.
struct CardStatisticsData {
    static constexpr int DEFAULT_RATE_DATA = -999;         // nothing to compare with
    static constexpr int DEFAULT_RATE_RANKING_DATA = 999;  // not ranked

    int refID = 0;
    std::int64_t usedCount = 0;
    int increaseRate = DEFAULT_RATE_DATA;  // places that it has risen since the season before
    int ranking = DEFAULT_RATE_RANKING_DATA;

    Row<RefActor> refActor() const;
};

// Which cards are played most. Every load starts anew. Heroes are tier 0.
class CardStatisticsManager_Client : public UserDataKeeper {
public:
    using Cards = std::vector<Shared<CardStatisticsData>>;

    void Init();
    void LoadStatisticsData(std::function<void()> callback);
    void ClearSeasonData() { _seasons.clear(); }

    // Adds the cards to show, the most played first; false when they are too few to mean anything.
    bool GetStatisticsDataByparameter(Cards& list, int league_id, int tier) const;
    Shared<CardStatisticsData> GetStatisticsDataByRefID(int league_id, int tier, int card_id) const;
    bool isEmptyData() const { return completeLoad && _seasons.size() < 2; }

    bool completeLoad = false;
    int currentSeasonSeq = -1;
    int prevSeasonSeq = -1;
    int minUsedCount = 20;
    int minActorTypeCount = 5;
    int minHeroTypeCount = 1;

private:
    using Season = std::map<std::pair<int, int>, Cards>;  // by league and tier

    void onAnswer(const MsgPackMessage& answer);
    void add(const CardPickRate& pick);
    void compareSeasons();
    const Cards* currentCards(int league_id, int tier) const;
    Cards shownOf(const Cards& cards, int tier) const;
    int fewestShown(int tier) const { return tier == 0 ? minHeroTypeCount : minActorTypeCount; }

    std::map<int, Season> _seasons;
    std::function<void()> completeCallback;
};

}  // namespace tarnhold

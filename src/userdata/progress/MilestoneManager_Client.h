#pragma once

#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

struct RefMilestoneByLeague;

struct MilestoneReward {
    MilestoneReward(int type, int reward_ref_id, int amount)
        : ref_id(reward_ref_id), rewardType(type), rewardAmount(amount) {}
    bool is_hero_reward() const;

    int ref_id;
    int rewardType;
    int rewardAmount;
};

// What one milestone gives, or lets the player choose from.
struct MilestoneRewardInfo {
    explicit MilestoneRewardInfo(const RefMilestoneByLeague& milestone);

    int leaguePoint = 0;
    int rewardCount = 0;
    int rewardAmount = 0;  // of the first
    bool resetBySeason = false;
    std::vector<MilestoneReward> milestoneRewardList;
};

// A page of the league road: a league, the milestones before one, or the top.
struct MilestonePageInfo {
    static constexpr int milestone_page = -1, top_page = 999;

    int LeagueID = milestone_page;
    int minLeaguePoint = -1;
    int maxLeaguePoint = -1;
    std::vector<int> milestoneDatas = {};  // their points
};

// What the league road shows; made of the design tables at each login.
class MilestoneManager_Client : public UserDataKeeper {
public:
    using IdsByLeague = OrderedMap<int, std::vector<int>>;

    void Init();

    // Returns none where there is nothing; the lists are good until the next login.
    Shared<MilestoneRewardInfo> GetMilestoneRewardInfo(int league_point) const {
        return _dic_milestoneRewardInfo.get(league_point);
    }
    Ptr<const std::vector<int>> GetUnlockCardList(int league_id) const { return _dic_unlockCardList.find(league_id); }
    Ptr<const std::vector<int>> GetUnlockMapList(int league_id) const { return _dic_unlockMapList.find(league_id); }
    Shared<MilestonePageInfo> GetMilestonePageInfo(int league_point) const;

    const IdsByLeague& dic_unlockCardList() const { return _dic_unlockCardList; }
    const IdsByLeague& dic_unlockMapList() const { return _dic_unlockMapList; }
    const OrderedMap<int, Shared<MilestoneRewardInfo>>& dic_milestoneRewardInfo() const {
        return _dic_milestoneRewardInfo;
    }
    const std::vector<Shared<MilestonePageInfo>>& list_milestonePageInfo() const { return _list_milestonePageInfo; }
    // From here on a new season takes points away; -1: nowhere.
    int premiere_league_point() const { return _premiere_league_point; }

private:
    IdsByLeague _dic_unlockCardList, _dic_unlockMapList;
    OrderedMap<int, Shared<MilestoneRewardInfo>> _dic_milestoneRewardInfo;
    std::vector<Shared<MilestonePageInfo>> _list_milestonePageInfo;
    int _premiere_league_point = -1;
};

}  // namespace tarnhold

/*
 * Builds what the league road shows out of the design tables: rewards by points, cards and maps by
 * league, and the pages in their order. Init replaces every part, and the getters then only read,
 * so nothing here changes between two calls of it. No player data goes in; callers bring the
 * points or the league id.
 */
#include "userdata/progress/MilestoneManager_Client.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

int premiereLeaguePoint() {
    for (const auto& league : RefLeague::league_list)
        if (league->season_reset_compression_ratio != 0) return league->cutline_point;
    return -1;
}

MilestoneManager_Client::IdsByLeague cardsByLeague() {
    MilestoneManager_Client::IdsByLeague cards;
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->type != GameConst::RefActor::Type::hero && actor->isReleased())
            cards[actor->unlock_league_ref_id].push_back(actor->id);
    return cards;
}

// Each under the first league that plays on it.
MilestoneManager_Client::IdsByLeague mapsByLeague() {
    // The set spans all leagues. If the first league plays on maps A and B and the second on A, B
    // and C, the second lists only C. A league that brings no new map gets no entry at all.
    MilestoneManager_Client::IdsByLeague maps;
    OrderedSet<int> seen;
    for (const auto& [id, league] : allRows<RefLeague>()) {
        Rows<RefMatchMap> playable;
        league->pickPlayableMapList(GameConst::client_code_version, playable);
        for (const auto& map : playable)
            if (seen.add(map->GetKey())) maps[id].push_back(map->GetKey());
    }
    return maps;
}

// Walks leagues and milestones together in one pass, so both tables must be in ascending order of
// points. With cutlines 0, 300 and 600 and milestones at 100, 300 and 400, the pages are league 0
// to 300, milestones 100 and 300 after that league, and so on up to the top page.
std::vector<Shared<MilestonePageInfo>> pagesOfRoad() {
    constexpr int end_of_road = 9999;
    std::vector<Shared<MilestonePageInfo>> pages;
    const auto add = [&](MilestonePageInfo page) { pages.push_back(makeShared<MilestonePageInfo>(std::move(page))); };

    const auto& milestones = RefMilestoneByLeague::milestoneDatas;
    auto milestone = milestones.begin();
    int former_cutline = 0;
    for (const auto& league : RefLeague::league_list) {
        const int cutline = league->cutline_point;
        // The exchange hands over the former cutline as this page's lower end and keeps the new
        // one for the next round, whether or not the page is added.
        MilestonePageInfo before{MilestonePageInfo::milestone_page, std::exchange(former_cutline, cutline), cutline};
        // The iterator isn't reset, so each milestone lands on one page at most. One at 0 points
        // is passed over but still consumed.
        for (; milestone != milestones.end() && (*milestone)->league_point <= cutline; ++milestone)
            if ((*milestone)->league_point != 0) before.milestoneDatas.push_back((*milestone)->league_point);
        if (!before.milestoneDatas.empty()) add(std::move(before));
        const auto next = RefLeague::GetNextLeague(cutline);
        // The last league has no next one, so its page begins and ends at its own cutline.
        add({league->id, cutline, next ? next->cutline_point : cutline});
    }
    const auto champions = RefDataManager::GetRefData<RefLeague>(RefLeague::champions_league_id);
    add({MilestonePageInfo::top_page, champions ? champions->cutline_point : -1, champions ? end_of_road : -1});
    return pages;
}

}  // namespace

bool MilestoneReward::is_hero_reward() const {
    return rewardType == GameConst::RewardType::card && RefActor::IsHero(ref_id);
}

MilestoneRewardInfo::MilestoneRewardInfo(const RefMilestoneByLeague& milestone)
    : leaguePoint(milestone.league_point),
      milestoneRewardList{{milestone.reward_type_0, milestone.reward_ref_id_0, milestone.reward_amount_0},
                          {milestone.reward_type_1, milestone.reward_ref_id_1, milestone.reward_amount_1},
                          {milestone.reward_type_2, milestone.reward_ref_id_2, milestone.reward_amount_2}} {
    // Unused reward columns have type -1. With types 5, -1 and 7, two rewards remain and the
    // amount shown is that of type 5. If none remain, the count and amount stay 0 and the season
    // flag stays false.
    std::erase_if(milestoneRewardList, [](const MilestoneReward& reward) { return reward.rewardType == -1; });
    if (milestoneRewardList.empty()) return;
    rewardCount = static_cast<int>(milestoneRewardList.size());
    rewardAmount = milestoneRewardList.front().rewardAmount;
    resetBySeason = milestone.reset_by_season;
}

void MilestoneManager_Client::Init() {
    _dic_milestoneRewardInfo.clear();
    for (const auto& milestone : RefMilestoneByLeague::milestoneDatas)
        _dic_milestoneRewardInfo.set(milestone->league_point, makeShared<MilestoneRewardInfo>(*milestone));
    _premiere_league_point = premiereLeaguePoint();
    _dic_unlockCardList = cardsByLeague();
    _dic_unlockMapList = mapsByLeague();
    _list_milestonePageInfo = pagesOfRoad();
}

// The upper end is exclusive: on pages 0 to 300 and 300 to 600, 300 points belong to the second,
// although the milestone at 300 is listed on the first. League pages and the top page are never
// returned.
Shared<MilestonePageInfo> MilestoneManager_Client::GetMilestonePageInfo(int league_point) const {
    for (const auto& page : _list_milestonePageInfo)
        if (page->LeagueID == MilestonePageInfo::milestone_page && page->minLeaguePoint <= league_point &&
            league_point < page->maxLeaguePoint)
            return page;
    return nullptr;
}

}  // namespace tarnhold

#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/road/MilestonePageRoot.h"

namespace tarnhold {

class MilestonePageRoot;
struct MilestonePageInfo;
struct Ranker;
struct RefLeagueSeasonRankReward;

// A band of ranks, with the player who holds its last one.
class MilestonePageRanking_Item : public Component {
public:
    Ref<Text> txt_ranking, txt_rankerName, txt_cutLinePoint;
    Ref<Image> img_base, img_rankingIcon, img_reward, img_profileIcon, img_proifleNameTag;
    int rankEnd = 0, cut_line_point = 0;
    bool isHighRanker = false;

    // A single rank has no band before it.
    void Setup(const Row<RefLeagueSeasonRankReward>& cur_rankReward,
               const Row<RefLeagueSeasonRankReward>& prev_rankReward, int& endRanking);
    void SetupRanker(const Shared<Ranker>& ranker);
    void OnBtnProfile();
    void OnBtnShowSeasonReward();

    FIELDS(MilestonePageRanking_Item, txt_ranking, txt_rankerName, txt_cutLinePoint, img_base, img_rankingIcon,
           img_reward, img_profileIcon, img_proifleNameTag)
    BUTTONS(MilestonePageRanking_Item, OnBtnProfile, OnBtnShowSeasonReward)

private:
    Row<RefLeagueSeasonRankReward> _cur_rankReward;
    Shared<Ranker> _ranker;
};

// The top of the road: the ranks of the last league.
class MilestonePageRanking : public MilestonePageBase {
public:
    Ref<MilestonePageRanking_Item> source_highRankItem, source_normalRankItem;
    Ref<Node> rt_root, tr_itemRoot, rt_tip;

    float CalcPageHeight(const MilestonePageInfo& pageInfo) const override;
    void Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) override;
    // The middle of the row of the player's rank.
    float CalcGaugePosition(float pageHeight) const override;
    void SetupGauge(float pageHeight) override;
    // Asks again when the player comes back after a failure.
    void UpdateMilestoneStats() override;

    void OnBtnTip() { rt_tip->setActive(!rt_tip->active()); }
    void OnBtnShowRanking();

    FIELDS(MilestonePageRanking, source_highRankItem, source_normalRankItem, rt_root, tr_itemRoot, rt_tip)
    BUTTONS(MilestonePageRanking, OnBtnTip, OnBtnShowRanking)

private:
    // Fetches the next of those that the rows need.
    void SetupRankerInfo();
    void UpdateRankerInfo();
    Routine placeMarker(float pageHeight);

    std::vector<Shared<Ranker>> list_rankers;
    PooledRows<MilestonePageRanking_Item> list_rank_item;
    int _endRankingNumber = 0;
    bool _get_ranker_info = false;  // all have come
    bool _asks = false;
};

}  // namespace tarnhold

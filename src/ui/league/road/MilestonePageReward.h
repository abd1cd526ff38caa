/*
 * Declares the rows that offer rewards at single milestones of the league road, and the page that
 * holds them. The page has one template for item rows and one for hero rows, and keeps the rows
 * made from them in a single list under their common base. Each kind of row draws itself in its
 * own Refresh, so the page can redraw a row without knowing which kind it is.
 */
#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/road/MilestonePageRoot.h"

namespace tarnhold {

class MilestonePageRoot;
class MilestoneRewardItem;
struct MilestonePageInfo;
struct MilestoneReward;
struct MilestoneRewardInfo;
struct RewardDataSetForClient;

// The row of one milestone.
class MilestonePageRewardContainBase : public Component {
public:
    // Progress runs upwards from 0: not_reached is 0, claimable 1 and claimed 2. Only the value
    // for a missing milestone is below 0.
    enum State { no_milestone = -1, not_reached, claimable, claimed };

    Ref<Animator> animator;
    Ref<Text> txt_leaguePoint;
    Ref<Button> btn_reward_big;
    Ref<Node> eff_outline;
    // Starts at -1, so a row that was not set up differs from one at 0 points.
    int leaguePoint = -1;

    void Setup(int league_point);
    virtual void Refresh() = 0;
    int GetState() const;

    FIELDS(MilestonePageRewardContainBase, animator, txt_leaguePoint, btn_reward_big, eff_outline)

protected:
    // Returns none also for a milestone without rewards.
    Shared<MilestoneRewardInfo> rewardInfo() const;

    int state = no_milestone;  // as it is drawn
};

class MilestonePageRewardHero : public MilestonePageRewardContainBase {
public:
    Ref<Image> img_bg, hero_portrait, point_base, img_check;
    Ref<Text> txt_hero_desc, txt_hero_name;
    Ref<Node> eff_normal;
    std::vector<Ref<Node>> gray_scale_targets;

    void Refresh() override;
    void OnBtnGetReward();
    // A hero row shows no info, so the index is ignored.
    void ShowRewardInfo(int index) {}

    FIELDS(MilestonePageRewardHero, img_bg, hero_portrait, point_base, img_check, txt_hero_desc, txt_hero_name,
           eff_normal, gray_scale_targets)
    BUTTONS(MilestonePageRewardHero, OnBtnGetReward)

private:
    void SetupState(int new_state);
    void SetupReward();
    void SetGrayScale(bool grayscaled);
    void greetHero(const Shared<RewardDataSetForClient>& rewards);
};

// One reward, or a choice of up to three.
class MilestonePageRewardItem : public MilestonePageRewardContainBase {
public:
    // There are three places whatever the milestone offers, so valid indexes run from 0 to 2.
    std::array<Ref<MilestoneRewardItem>, 3> rewardItems;
    std::array<Ref<Node>, 3> img_check;
    Ref<Image> icon_middle, img_base;
    Ref<Node> tr_deco_root, eff_ring;

    void Refresh() override;
    // Takes only whether effects may show, unlike the hero row's method of this name, which is
    // handed the new state.
    virtual void SetupState(bool effect_enabled);

    // A tap on one of the icons, and on the rest of the row.
    void OnBtnGetRewardAt(int index);
    void OnBtnGetReward();
    void GetReward(int index);
    void ShowRewardInfo(int index);
    static bool isNewCard(int ref_id);

    FIELDS(MilestonePageRewardItem, rewardItems, img_check, icon_middle, img_base, tr_deco_root, eff_ring)
    BUTTONS(MilestonePageRewardItem, OnBtnGetReward, OnBtnGetRewardAt)

private:
    void SetupReward();
    void CallGetReward(int index, const MilestoneRewardInfo& info);
    void flyReward(const MilestoneReward& reward, Ref<Node> icon, Shared<RewardDataSetForClient> rewards);
};

// The milestones between two leagues, the lowest at the bottom.
class MilestonePageReward : public MilestonePageBase {
public:
    // Both are typed as the base row, so that sourceOf can return either.
    Ref<MilestonePageRewardContainBase> source_rewardItem, source_rewardHero;
    Ref<Node> rt_itemRoot;

    // Is called on the page's template before any page is made, so it must work from pageInfo and
    // the templates alone and not from what Setup stores.
    float CalcPageHeight(const MilestonePageInfo& pageInfo) const override;
    // The base version stores the owner and the page info and sets the node's height; without it
    // these stay unset.
    void Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) override;
    // Is called when a page that was already made is shown again, and when the player's points
    // have changed.
    void UpdateMilestoneStats() override;
    // Above the last row that the player has reached.
    float CalcGaugePosition(float pageHeight) const override;

    FIELDS(MilestonePageReward, source_rewardItem, source_rewardHero, rt_itemRoot)

private:
    Ref<MilestonePageRewardContainBase> sourceOf(int point) const;

    PooledRows<MilestonePageRewardContainBase> _list_rewardItem;
};

}  // namespace tarnhold

#pragma once

#include <optional>

#include "ui/framework/base/UISingleton.h"
#include "userdata/progress/MilestoneManager_Client.h"

namespace tarnhold {

// The picture and the amount of one reward of a milestone.
class MilestoneRewardView : public Component {
public:
    Ref<Image> img_base, img_hero, img_card, img_reward;
    Ref<Node> tr_hero, tr_card, tr_othersReward;
    Ref<Text> txt_count;

    static bool isCard(const MilestoneReward& reward);
    static bool isPack(const MilestoneReward& reward);
    Ref<Image> img_cur_reward() const { return _img_cur_reward; }

    FIELDS(MilestoneRewardView, img_base, img_hero, img_card, img_reward, tr_hero, tr_card, tr_othersReward, txt_count)

protected:
    void show(const MilestoneReward& reward);

private:
    Ref<Image> _img_cur_reward;
};

// On the road. While it is held, cards and chests tell what they are.
class MilestoneRewardItem : public MilestoneRewardView {
public:
    Ref<Node> ef_legend_outline;

    void Setup(const MilestoneReward& reward);
    void SetupGrayScale(bool grayScale);
    // The last press was for its tooltip.
    bool wasHeld() const;

    void OnPointerDown();
    void OnPointerUp();

    FIELDS(MilestoneRewardItem, ef_legend_outline)
    CALLS(MilestoneRewardItem, OnPointerDown, OnPointerUp)

private:
    std::optional<MilestoneReward> milestoneReward;
    double pick_time = 0;
};

}  // namespace tarnhold

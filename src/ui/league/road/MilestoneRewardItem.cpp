/*
 * Draws one reward with its amount, and explains cards and chests while they are pressed. Setup
 * stores the reward, lets show choose one of three pictures for it, and adds the outline for
 * legends. The press handlers read the stored reward, so Setup has to come before the first press.
 */
#include "ui/league/road/MilestoneRewardItem.h"

#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/road/UILeagueMilestones.h"

namespace tarnhold {

bool MilestoneRewardView::isCard(const MilestoneReward& reward) {
    return reward.rewardType == GameConst::RewardType::card ||
           reward.rewardType == GameConst::RewardType::card_by_league;
}

bool MilestoneRewardView::isPack(const MilestoneReward& reward) {
    return reward.rewardType == GameConst::RewardType::unpack_card_pack ||
           reward.rewardType == GameConst::RewardType::card_by_rarity;
}

void MilestoneRewardView::show(const MilestoneReward& reward) {
    const auto actor = isCard(reward) ? league::row<RefActor>(reward.ref_id) : nullptr;
    // A card whose ref_id has no actor row also goes to img_card, and gets the random hero icon
    // below.
    _img_cur_reward = !isCard(reward) ? img_reward : actor && league::isHero(*actor) ? img_hero : img_card;
    setShown(tr_hero, _img_cur_reward == img_hero);
    setShown(tr_card, _img_cur_reward == img_card);
    setShown(tr_othersReward, _img_cur_reward == img_reward);
    if (isCard(reward))
        setSprite(_img_cur_reward, actor ? actor->icon : random_hero_icon);
    else
        Icons::GetPaymentIcon(reward.rewardType, reward.ref_id, into(img_reward));
    txt_count->text = times(reward.rewardAmount);
    node()->setActive(true);
}

void MilestoneRewardItem::Setup(const MilestoneReward& reward) {
    milestoneReward = reward;
    show(reward);
    const auto actor = isCard(reward) ? league::row<RefActor>(reward.ref_id) : nullptr;
    setShown(ef_legend_outline, actor && actor->rarity == GameConst::RefActor::Rarity::legend);
}

void MilestoneRewardItem::SetupGrayScale(bool grayScale) {
    for (const auto& image : {img_hero, img_card, img_reward, img_base})
        image->material = grayScale ? Const::Material_Grayscale_Bright : nullptr;
    // The count has a gray material of its own; null takes the gray off again.
    txt_count->material = grayScale ? Const::Material_Grayscale : nullptr;
}

bool MilestoneRewardItem::wasHeld() const {
    // The time runs up to this call and not to the release, so ask as soon as the tap arrives. For
    // a press at 10.0 the answer is false at 10.2 and true at 10.4.
    return pick_time > 0 && engine::now() - pick_time > 0.3;
}

void MilestoneRewardItem::OnPointerDown() {
    // Narrower than isPack, which also accepts card_by_rarity; that type opens no pack info here.
    const bool is_chest = milestoneReward->rewardType == GameConst::RewardType::unpack_card_pack;
    if (isCard(*milestoneReward)) UIActorTooltip::instance()->Setup(milestoneReward->ref_id, node());
    if (is_chest) UINewCardPackInfo::instance()->Show(milestoneReward->ref_id, 0, img_reward->node());
    // 0 marks a reward without a tooltip, so wasHeld stays false however long it is pressed.
    pick_time = is_chest || isCard(*milestoneReward) ? engine::now() : 0;
    UILeagueMilestones::instance()->StopScroll();
}

void MilestoneRewardItem::OnPointerUp() {
    // Must mirror the choice made on the press. For a reward that is not a card, a pick_time above
    // 0 means that the chest's window was opened.
    if (isCard(*milestoneReward))
        UIActorTooltip::instance()->Hide();
    else if (pick_time > 0)
        UINewCardPackInfo::instance()->Hide();
}

}  // namespace tarnhold

/*
 * Builds the part of the road that lists milestones and lets the player claim their rewards. Each
 * milestone gets a hero row or an item row; sourceOf() makes that choice for the building, the
 * page height and the gauge alike, so the three agree. A row works out its state from the user's
 * data, and the state decides both its look and whether a press sends a claim. The answer to a
 * claim starts the reward display and turns the row to claimed.
 */
#include "ui/league/road/MilestonePageReward.h"

#include "refdata/shop/RefCardPack.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/road/MilestoneRewardItem.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/road/UISelectMilestone.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/cards/CardItem.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/MilestoneManager_Client.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

// Only the first reward counts. A milestone with no info or no rewards gives false and so gets an
// item row.
bool givesHero(int point) {
    const auto info = userData().getMilestoneRewardInfo(point);
    return info && !info->milestoneRewardList.empty() && info->milestoneRewardList.front().is_hero_reward();
}

}  // namespace

void MilestonePageRewardContainBase::Setup(int league_point) {
    // Stored before Refresh(), which looks up the reward and the state by this number.
    leaguePoint = league_point;
    txt_leaguePoint->text = grouped(league_point);
    Refresh();
}

int MilestonePageRewardContainBase::GetState() const {
    const auto info = rewardInfo();
    if (!info) return no_milestone;
    // Asked before the points, so a claimed milestone stays claimed whatever the points are now.
    if (userData().milestone_manager()->GetCompleteMilestone(leaguePoint)) return claimed;
    const auto own = userData().league();
    // Compares with the best points reached, of the season for milestones that reset with it and
    // of all time for the others. With a best of 1200, a milestone at 1000 can be claimed and one
    // at 1300 is not reached.
    const int best = info->resetBySeason ? own->cur_season_max_point_by_milestone() : own->total_season_max_point;
    return best < leaguePoint ? not_reached : claimable;
}

// Turns a milestone without rewards into null too, so callers need one check and may then read the
// first reward.
Shared<MilestoneRewardInfo> MilestonePageRewardContainBase::rewardInfo() const {
    const auto info = userData().getMilestoneRewardInfo(leaguePoint);
    return info && info->rewardCount > 0 ? info : nullptr;
}

void MilestonePageRewardHero::Refresh() {
    SetupState(GetState());
    SetupReward();
}

void MilestonePageRewardHero::OnBtnGetReward() {
    if (state != claimable || !rewardInfo()) return;
    const auto greet = [this](const MsgPackMessage& answer) { greetHero(rewardsOf(answer)); };
    // The 0 is the index of the reward. A hero row offers no choice and claims the first.
    HttpClient::CompleteMilestone_byLeague(leaguePoint, 0, underLock(this, {.then = greet}));
}

void MilestonePageRewardHero::SetupState(int new_state) {
    state = new_state;
    Icons::GetMilestoneRewradHeroItemPointBase(state, into(point_base));
    SetGrayScale(state == claimed);
    setShown(img_check, state == claimed);
    showAll(std::array{eff_normal, eff_outline}, state == claimable);
}

void MilestonePageRewardHero::SetupReward() {
    const auto info = rewardInfo();
    if (!info) return;
    const int hero = info->milestoneRewardList.front().ref_id;
    const auto skin = SkinManager_Client::instance()->GetCurrentSkinInfo(hero);
    txt_hero_name->text = StringManager::GetName(hero);
    txt_hero_desc->text = skin ? skin->str_skin_name() : "";
    const auto actor = league::row<RefActor>(hero);
    // Prefers the centered portrait and falls back to the ordinary picture of the hero if there is
    // none.
    const auto centered = IconData::GetSprite(actor->actor_data + "_Center");
    hero_portrait->sprite = centered ? centered : IconData::GetSprite(actor->image);
}

void MilestonePageRewardHero::SetGrayScale(bool grayscaled) {
    for (const Ref<Node>& part : gray_scale_targets) setGray(part, grayscaled);
    // Has to follow the loop, so that the check mark keeps its colour even if the loop has grayed
    // it.
    img_check->material = nullptr;
}

void MilestonePageRewardHero::greetHero(const Shared<RewardDataSetForClient>& rewards) {
    const MilestoneReward& reward = rewardInfo()->milestoneRewardList.front();
    const auto card = userData().FindCard(reward.ref_id);
    // The user's cards must already include the hero when the answer gets here; if not, the claim
    // ends in an error before anything is shown.
    if (!card) throw Error("Unknown Reward!!");
    UIRewardRoot::MoveInfo flight(reward.rewardType, reward.ref_id, reward.rewardAmount, hero_portrait->node());
    flight.takeGoldForCard(rewards);
    // Reads the type from flight, after takeGoldForCard() has had its turn, and not from the
    // reward as it was listed. Gold gets the reward display, and a card that is new gets its own
    // screen.
    if (isGold(flight.reward_type))
        UIRewardRoot::Show(std::move(flight), 1, false, {});
    else if (card->is_newalival())
        UINewCardInfo::instance()->Show(card, {});
    SetupState(claimed);
}

void MilestonePageRewardItem::Refresh() {
    SetupReward();
    // A plain redraw leaves the ring off; flyReward() turns it on.
    SetupState(false);
}

void MilestonePageRewardItem::SetupState(bool effect_enabled) {
    state = GetState();
    for (const auto& item : rewardItems) item->SetupGrayScale(state == claimed);
    // Marks the reward that was chosen at the claim; -1 stands for no choice.
    showOnly(img_check,
             state == claimed ? userData().milestone_manager()->GetCompleteMilestoneRewardSelection(leaguePoint) : -1);
    icon_middle->material = state == claimed ? Const::Material_Grayscale_Bright : nullptr;
    setShown(tr_deco_root, state == not_reached);
    setShown(eff_outline, state == claimable);
    setShown(eff_ring, effect_enabled);
    if (state == claimable) fire(animator, "enable");
    Icons::GetMilestoneRewradItemBase(state, into(img_base));
}

void MilestonePageRewardItem::OnBtnGetRewardAt(int index) {
    // A press that was held does not count as a claim.
    if (!rewardItems.at(index)->wasHeld()) OnBtnGetReward();
}

void MilestonePageRewardItem::OnBtnGetReward() {
    // The stored state dates from the last redraw, so it is worked out again before a claim is
    // offered.
    if (state != claimable || GetState() != claimable) return;
    // A single reward is claimed at once. With several the player picks first, and his choice is
    // dropped if this row is gone by then.
    if (rewardInfo()->rewardCount == 1) return GetReward(0);
    UISelectMilestone::instance()->Show(rewardInfo(), whileAlive(this, [this](int index) { GetReward(index); }));
}

void MilestonePageRewardItem::GetReward(int index) {
    // The info is looked up anew, as time may have passed while the player was choosing.
    if (const auto info = rewardInfo()) CallGetReward(index, *info);
}

void MilestonePageRewardItem::ShowRewardInfo(int index) {
    const MilestoneReward& reward = rewardInfo()->milestoneRewardList.at(index);
    // An id found in the pack table is not enough, since the reward must also be of the pack kind.
    // Other rewards open nothing here.
    if (const auto pack = league::row<RefCardPack>(reward.ref_id); pack && MilestoneRewardView::isPack(reward))
        UINewCardPackInfo::instance()->Show(pack->id, 0, rewardItems.at(index)->img_cur_reward()->node(), true);
}

bool MilestonePageRewardItem::isNewCard(int ref_id) {
    return UINewOpenCardPack::isNewCard(ref_id);
}

void MilestonePageRewardItem::SetupReward() {
    const auto info = rewardInfo();
    if (!info) return;
    // All are hidden first, so that a row set up again with fewer rewards shows none left over.
    showAll(rewardItems, false);
    setShown(icon_middle->node()->parent(), info->rewardCount > 1);
    // There must be at least as many items as rewards, or at() throws.
    for (int at = 0; const MilestoneReward& reward : info->milestoneRewardList) rewardItems.at(at++)->Setup(reward);
}

void MilestonePageRewardItem::CallGetReward(int index, const MilestoneRewardInfo& info) {
    // The reward is copied into the callback, because the info is only a reference and the answer
    // comes later.
    const auto fly = [this, index, reward = info.milestoneRewardList.at(index)](const MsgPackMessage& answer) {
        flyReward(reward, rewardItems.at(index)->img_cur_reward()->node(), rewardsOf(answer));
    };
    HttpClient::CompleteMilestone_byLeague(leaguePoint, index, underLock(this, {.then = fly}));
}

void MilestonePageRewardItem::flyReward(const MilestoneReward& reward, Ref<Node> icon,
                                        Shared<RewardDataSetForClient> rewards) {
    // Cards fly to the menu, which the road has put away.
    const bool is_card = MilestoneRewardView::isCard(reward);
    if (is_card) {
        SoundControl::PlayGroupSound("snd_ui_outgame.reward_card_01", node());
        UIScreenLock::Show();
        UIMenu::instance()->Show();
    }
    fire(animator, "get");
    // The ring is moved to the icon before SetupState(true) makes it visible.
    eff_ring->setWorldPosition(icon->worldPosition());
    SetupState(true);
    // Holds the ring itself and not the row, so the end of the flight does not need the row's
    // other members.
    const auto end = [is_card, ring = eff_ring] {
        setShown(ring, false);
        if (is_card && UILeagueMilestones::isShown()) UIMenu::instance()->Hide(UIScreenLock::Hide);
    };
    UIRewardRoot::Show({reward.rewardType, reward.ref_id, reward.rewardAmount, icon}, 1, false,
                       {.rewards = std::move(rewards), .end = end});
}

float MilestonePageReward::CalcPageHeight(const MilestonePageInfo& pageInfo) const {
    float rows = 0;
    // Hero and item rows differ in height, so each milestone adds the size of its own template.
    for (const int point : pageInfo.milestoneDatas) rows += sourceOf(point)->node()->size().y;
    return heightOfRows(rt_itemRoot, static_cast<int>(pageInfo.milestoneDatas.size()), rows);
}

void MilestonePageReward::Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) {
    MilestonePageBase::Setup(pageInfo, pageRoot);
    rt_itemRoot->setHeight(node()->size().y);
    for (const int point : pageInfo->milestoneDatas) {
        const auto row = _list_rewardItem.add(sourceOf(point), rt_itemRoot);
        row->Setup(point);
        // Each row goes in front of the earlier ones: points of 100, 200 and 300 end up as 300,
        // 200, 100, with the first milestone last.
        row->node()->moveFirst();
    }
    engine::rebuild(rt_itemRoot);
}

void MilestonePageReward::UpdateMilestoneStats() {
    // Sets up each row again with its own points, which renews the state without adding rows.
    for (const auto& row : _list_rewardItem) row->Setup(row->leaguePoint);
}

float MilestonePageReward::CalcGaugePosition(float pageHeight) const {
    const auto layout = rt_itemRoot->get<VerticalGroup>();
    // Starts above the bottom margin and adds a row and a gap for each milestone reached. With a
    // page height of 500, a margin of 10, rows of 80, a spacing of 5 and two reached, the gauge
    // stands at 500 + 10 + 170 = 680.
    float height = pageHeight + layout->margins.bottom;
    for (const int point : _pageInfo->milestoneDatas)
        if (point <= league::ownPoints()) height += sourceOf(point)->node()->size().y + layout->spacing.y;
    return height;
}

Ref<MilestonePageRewardContainBase> MilestonePageReward::sourceOf(int point) const {
    return givesHero(point) ? source_rewardHero : source_rewardItem;
}

}  // namespace tarnhold

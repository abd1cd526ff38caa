/*
 * Draws one row of the quest list and passes a tap on its reward to the window. Rows are reused
 * for other quests, so setup resets what the last one left before it fills in the new one. The
 * description and the progress bar are static helpers, which the window also uses for its summary.
 * For a gauge that should be seen filling, prepareProductGauge sets the old value and
 * startProductGauge runs it up to the current one.
 */
#include "ui/lobby/quests/UINewQuest_Item.h"

#include "refdata/lobby/RefQuest.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "userdata/quests/QuestManager.h"
#include "userdata/quests/QuestManager_Client.h"

namespace tarnhold {

// Null is allowed and hides the row. The other methods that read _quest without a check need a row
// with a quest.
void UINewQuest_Item::setup(const Shared<UserQuest>& quest) {
    _quest = quest;
    update_func = {};
    next_update_time.setIn(0);
    call_get_reward = false;
    animator->rebind();
    node()->setActive(quest != nullptr);
    if (!quest) return;

    setShown(tr_root[0], true);
    setShown(tr_root[1], QuestExtention::isRewarded(*quest));
    setShown(tr_vip, false);
    setShown(tr_new, false);
    const auto design = QuestExtention::getRefQuest(*quest);
    setSprite(img_quest, design ? design->icon : "");
    txt_desc->text = describe(*quest);
    showProgress(gauge, txt_count, quest->p_cur, quest->p_goal);

    Icons::GetPaymentIcon(quest->reward_type, quest->reward_ref_id, into(img_reward));
    txt_amount->text = grouped(quest->reward_amount);
    refreshRewardRoot(QuestExtention::isComplete(*quest));
}

std::string UINewQuest_Item::describe(const UserQuest& quest) {
    constexpr int names_a_card = 2, any_card_of_his = -1;
    const std::string pattern = StringManager::GetNewQuestDesc(quest.ref_id);
    const auto design = QuestExtention::getRefQuest(quest);
    if (!design || design->cli_type != names_a_card) return StringManager::format(pattern, {quest.p_goal});
    // With -1 a card of the player's is picked at random, so the same quest may name another card
    // each time it is drawn. Other values name the card itself.
    const int card = design->cond2 == any_card_of_his ? QuestManager_Client::getRandomMyUnitCard() : design->cond2;
    return StringManager::format(pattern, {quest.p_goal, StringManager::GetName(card)});
}

// A goal of 0 hides the bar and blanks the label. Otherwise 1500 of 2000 reads as "1,500/2,000".
// The range is set before the value, which is measured against it.
void UINewQuest_Item::showProgress(Ref<Slider> bar, Ref<Text> label, float value, int goal) {
    setShown(bar, goal != 0);
    bar->setRange(0, goal);
    bar->set(value);
    label->text = goal != 0 ? formatText("{0:N0}/{1:N0}", toInt32(value), goal) : "";
}

// The caller says whether the goal counts as reached, so the ready look can be held back while the
// gauge still runs.
void UINewQuest_Item::refreshRewardRoot(bool has_reached_goal) {
    const bool is_ready = has_reached_goal && _quest->status == GameConst::NewQuest::Status::complete;
    setShown(tr_reward_effect, is_ready);
    setShown(tr_reward_base[0], !is_ready);
    setShown(tr_reward_base[1], is_ready);
    if (is_ready) fire(animator, "complete");
}

void UINewQuest_Item::activeItemAni() {
    fire(animator, "active");
}

void UINewQuest_Item::prepareProductGauge(int old_value) {
    showProgress(gauge, txt_count, old_value, _quest->p_goal);
    // setup may already have fired this trigger. Left set, it would play the completion before the
    // gauge is full.
    animator->resetTrigger("complete");
    refreshRewardRoot(false);
}

// Starts from what the bar shows now, so prepareProductGauge has to come first. The reward turns
// ready at the end, provided the quest's status allows it.
void UINewQuest_Item::startProductGauge() {
    engine::tween<float>(
        node(), gauge->get(), _quest->p_cur, 1, engine::Ease::linear,
        [this](float value) { showProgress(gauge, txt_count, value, _quest->p_goal); },
        [this] { refreshRewardRoot(true); });
}

void UINewQuest_Item::OnBtnComplete() {
    if (!_quest || _quest->status != GameConst::NewQuest::Status::complete) return;
    // Each row has its own flag against double taps. It stays set until setup runs again.
    if (!std::exchange(call_get_reward, true)) UINewQuest::instance()->callGetQuestReward(_quest, img_reward);
}

void UINewQuest_Item::onFrame() {
    if (!update_func || !next_update_time.isDue()) return;
    // Set again before the call, so that update_func can still choose another time.
    next_update_time.setIn(1);
    update_func();
}

}  // namespace tarnhold

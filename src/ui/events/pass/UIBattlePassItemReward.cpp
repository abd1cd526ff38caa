/*
 * Draws a reward cell and answers its taps. The base setup stores the reward, chooses between
 * emoticon, pile and single picture, and wires the press handlers; the derived setups call it
 * first and then settle through refreshRewardState whether the reward can be claimed. The button
 * handlers rely on that flag and on the lock's visibility. A claim goes out through UIBattlePass2,
 * and its answer leads to letFly, after which the counts, the row or the whole page are refreshed.
 */
#include "ui/events/pass/UIBattlePassItemReward.h"

#include "assets/bundles/AssetBundleManager.h"
#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/events/pass/UIBattlePassItemOwner.h"
#include "ui/events/pass/UIBattlePassPageReward.h"
#include "ui/framework/views/UIEmoticon.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

void UIBattlePassRewardBase::setup(const Shared<BattlePassRewardInfo>& s_reward_info,
                                   Ref<UIBattlePassItemOwnerBase> s_owner_item) {
    _reward_info = s_reward_info;
    // Without a reward the cell is hidden and keeps its previous owner, texts and pictures.
    if (!_reward_info) return node()->setActive(false);
    _owner_item = s_owner_item;
    // A cell that is filled again must not inherit the flag of an earlier long press, or it would
    // ignore a tap.
    _show_cardpack_tooltip = false;
    setupReward();
    setText(txt_reward_name, rewardName());
    btn_get_reward->pressed.set({this, 0, [this] { onPressed(); }});
    btn_get_reward->released.set({this, 0, [this] { onReleased(); }});
}

// Currencies show only their amount, so 300 gold reads "x300". Other rewards show their name and
// add the amount from 2 upwards: 3 pieces end in " x3", a single one has the name alone.
std::string UIBattlePassRewardBase::rewardName() const {
    using namespace GameConst::RewardType;
    const int type = _reward_info->reward_type, value = _reward_info->reward_value;
    if (type == gold || type == cash || type == coop_ticket) return "x" + grouped(value);
    if (type == closing_reward) return uiText("BATTLEPASS_TUTORIAL_LAST_REWARD");
    return StringManager::GetRewardString(type, _reward_info->reward_ref_id) +
           (value > 1 ? formatText(" x{0}", value) : "");
}

void UIBattlePassRewardBase::setupReward() {
    const int type = _reward_info->reward_type;
    const bool is_emoticon = type == events::Reward::emoticon;
    // A pile needs at least two packs and a cell that has the node for it; a single pack, or a
    // cell without that node, falls back to img_reward.
    const bool is_pile =
        type == events::Reward::unpack_card_pack && _reward_info->reward_value >= 2 && tr_many_reward_root;
    // Emptied whatever the new type is, so that the model of the cell's last reward doesn't stay
    // beside the new picture.
    _emoticon_reward.clear();
    setShown(tr_emoticon_pivot, is_emoticon);
    setShown(tr_many_reward_root, is_pile);
    setShown(img_reward, !is_emoticon && !is_pile);

    if (is_emoticon) return showEmoticon();
    // The closing reward is a marker and not a real reward type, so it returns before any icon is
    // looked up by type.
    if (type == closing_reward) return setSprite(img_reward, "icon_win");
    setDefaultRewardImage(type);
    if (is_pile)
        for (const Ref<Image>& image : arr_img_reward)
            Icons::GetPaymentIcon(type, _reward_info->reward_ref_id, into(image));
}

void UIBattlePassRewardBase::setDefaultRewardImage(int reward_type) {
    Icons::GetPaymentIcon(reward_type, _reward_info->reward_ref_id, into(img_reward));
}

void UIBattlePassRewardBase::showEmoticon() {
    constexpr int on_the_pass = 4;
    const auto info = EmoticonManager_Client::instance()->GetEmoticonInfo(_reward_info->reward_ref_id);
    if (!info || !tr_emoticon_pivot) return;
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(
        info->data_name(), whileAlive(this, [this, reward = _reward_info](Ref<UIEmoticon> model) {
            // The cell may have been given another reward while the model was loading. The
            // pointers are compared, not the contents, so a late model for an earlier setup is
            // dropped even if the rewards look alike.
            if (!model || reward != _reward_info) return;
            const Ref<UIEmoticon> shown = _emoticon_reward.add(model, tr_emoticon_pivot);
            // Without a placement for this screen the model keeps the one it came with.
            if (const auto place = shown->GetUITransform(on_the_pass)) place->applyTo(*shown->node());
            shown->SetIdle();
        }));
}

// The base setup doesn't call this, so a derived setup has to, or _active_reward would still
// describe the previous reward. The trigger is reset first, so that an activation still pending
// can't play on a reward that is no longer claimable.
void UIBattlePassRewardBase::refreshRewardState(bool active) {
    _active_reward = active;
    animator_active_reward->resetTrigger("activate");
    setShown(tr_effect_active_reward, active);
    if (active) fire(animator_active_reward, "activate");
}

void UIBattlePassRewardBase::setTrigger(std::string_view trigger) {
    const Ref<Animator> animator = node()->get<Animator>();
    if (!animator) return;
    // A trigger stays set until the animator uses it. Without the reset, a disappear followed
    // closely by an appear would leave both waiting, and the cell could end in the wrong state.
    for (const char* other : {"appear", "appear2", "disappear", "disappear2"}) animator->resetTrigger(other);
    animator->setTrigger(trigger);
}

// The flight starts at the node of img_reward even when an emoticon or a pile is shown in its
// place, so that image must exist in each cell that can be claimed.
void UIBattlePassRewardBase::letFly(const MsgPackMessage& answer, std::function<void()> end) const {
    UIRewardRoot::Show(
        {_reward_info->reward_type, _reward_info->reward_ref_id, _reward_info->reward_value, img_reward->node()}, 1,
        true, {.rewards = rewardsOf(answer), .end = std::move(end)});
}

void UIBattlePassRewardBase::onPressed() {
    if (_reward_info->reward_type == events::Reward::unpack_card_pack) engine::after(this, 0.3, "showPackTooltip");
}

void UIBattlePassRewardBase::showPackTooltip() {
    _show_cardpack_tooltip = true;
    events::showPackContents(events::Reward::unpack_card_pack, _reward_info->reward_ref_id, 1, btn_get_reward->node());
}

// The tooltip is remembered a little longer, so that the end of a long press claims nothing.
void UIBattlePassRewardBase::onReleased() {
    // A press of 0.1 s is cancelled before the tooltip opens. After one of 1 s the tooltip closes,
    // but the flag stays up for another 0.2 s, in which OnBtnGetReward ignores the tap.
    events::hidePackContents();
    engine::cancel(this, "showPackTooltip");
    engine::after(this, 0.2, "forgetPackTooltip");
}

// ---- the rewards of a step

bool UIBattlePassItemReward::isPremium() const {
    return reward_info()->set_type == BattlePassRewardInfo::set_type_premium;
}

void UIBattlePassItemReward::setup(const Shared<BattlePassRewardInfo>& s_reward_info,
                                   Ref<UIBattlePassItemOwnerBase> s_owner_item) {
    UIBattlePassRewardBase::setup(s_reward_info, s_owner_item);
    if (!s_reward_info) return;
    const BattlePassRewardInfo& reward = *s_reward_info;
    setShown(tr_complete, reward.isRewarded());
    setShown(tr_info, reward.isHighlight());
    // Two causes share one lock: the step isn't open yet, or the reward is premium and the player
    // has no premium pass.
    setShown(tr_lock, !s_owner_item->is_avaliable_step() || (isPremium() && !events::hasPremium()));
    refreshRewardState(!reward.isRewarded() && userData().getBattlePassStepRewardState(reward.slot_id, isPremium()));
    // Reads _active_reward, so it has to come after refreshRewardState.
    if (ima_base) setSprite(ima_base, _active_reward ? "Btn_get" : isPremium() ? "Btn_Burn" : "Btn_Free");
}

// The order matters: a claimable reward is tried first, then a premium one without the pass opens
// the shop. The toast about missing points is left for an unlocked reward not yet received, so a
// tap on a received free reward does nothing.
void UIBattlePassItemReward::OnBtnGetReward() {
    if (_show_cardpack_tooltip || UIBattlePass2::instance()->call_get_reward()) return;
    if (_active_reward) return claim();
    if (isPremium() && !events::hasPremium()) return UIBattlePassBuy::instance()->Show();
    if (!tr_lock->active() && !reward_info()->isRewarded()) warn("BATTLEPASS_TOAST_NEED_POINT");
}

void UIBattlePassItemReward::claim() {
    namespace Track = GameConst::BattlePass::StepReward::BitMask;
    // A reward can be earned by points and still be locked because its step isn't open yet, so
    // being active isn't enough to claim it.
    if (tr_lock->active()) return warn("BATTLE_PASS_DAILY_LIMIT_TOAST");
    // Steps are collected in order. An emoticon still plays when tapped too early, along with the
    // toast.
    if (!reward_info()->isPrevSlotRewarded()) {
        for (const Ref<UIEmoticon>& emoticon : _emoticon_reward) emoticon->PlayEmoticon();
        return warn("BATTLEPASS_TOAST_NEED_BEFORE");
    }
    const int step = reward_info()->slot_id;
    // The call takes a first and a last step; passing the same one twice claims a single step, and
    // the mask limits it to this cell's track.
    UIBattlePass2::instance()->callGetStepReward(
        step, step, isPremium() ? Track::secret_mission : Track::basic_mission,
        whileAlive(this, [this](const MsgPackMessage& answer) { getRewardComplete(answer); }));
}

void UIBattlePassItemReward::getRewardComplete(const MsgPackMessage& result_ack) {
    UIBattlePass2::instance()->page_reward->productGetReward(this, result_ack);
}

void UIBattlePassItemReward::OnBtnToolTip() {
    UIBattlePass2::instance()->page_reward->changeToolTipState(rt_info_icon);
}

// ---- the reward beyond the last step

void UIBattlePassItemRewardBonus::setup(const Shared<BattlePassRewardInfo>& s_reward_info,
                                        Ref<UIBattlePassItemOwnerBase> s_owner_item) {
    UIBattlePassRewardBase::setup(s_reward_info, s_owner_item);
    if (s_reward_info) refreshCounts();
}

void UIBattlePassItemRewardBonus::setDefaultRewardImage(int reward_type) {
    const bool is_gold = isGold(reward_type);
    is_gold ? setSprite(img_reward, "icon_goods_coinel02") : UIBattlePassRewardBase::setDefaultRewardImage(reward_type);
}

void UIBattlePassItemRewardBonus::refreshRewardState(bool active) {
    UIBattlePassRewardBase::refreshRewardState(active);
    // Locked until the last step is open: with 30 steps, an available_step of 29 locks it and 30
    // frees it. Premium makes no difference here.
    setShown(tr_lock, events::pass().available_step < userData().battlepass_manager_client()->getUserRewardStepCount());
    setShown(ps_effect_particles, active);
}

void UIBattlePassItemRewardBonus::refreshCounts() {
    const int limit = events::passSetting("battle_pass_extra_reward_limit");
    // Never below zero: with a limit of 10, 4 claims leave 6, while 10 or more leave 0 and switch
    // the text to the one for the maximum.
    const int left = std::max(limit - events::pass().extra_reward_count, 0);
    const int possible = events::waitingExtraRewards();
    txt_reward_count->text = std::to_string(possible);
    setShown(txt_reward_count->node()->parent(), possible > 0);
    txt_reward_limit_count->text =
        left > 0 ? uiText("BATTLEPASS_BONUS_GOLD_LIMIT", left, limit) : uiText("BATTLEPASS_BONUS_GOLD_MAX_TOAST");
    refreshRewardState(possible > 0);
}

// Locked cells stay silent. The limit is checked before the points, so a player who has used it up
// isn't told to earn more, and waiting step rewards must be collected before the bonus.
void UIBattlePassItemRewardBonus::OnBtnGetExtraReward() {
    if (tr_lock->active()) return;
    if (events::pass().extra_reward_count >= events::passSetting("battle_pass_extra_reward_limit"))
        return warn("BATTLEPASS_BONUS_GOLD_MAX_TOAST");
    if (!_active_reward) return warn("BATTLEPASS_TOAST_NEED_POINT");
    if (userData().getBattlePassWaitingRewardCount() > 0) return warn("BATTLEPASS_TOAST_NEED_BEFORE");
    UIBattlePass2::instance()->callGetExtraPointReward(
        whileAlive(this, [this](const MsgPackMessage& answer) { productGetExtraReward(answer); }));
}

void UIBattlePassItemRewardBonus::productGetExtraReward(const MsgPackMessage& ack) {
    // The counts are refreshed at once, so that the button is up to date while the reward is still
    // flying, and again when the flight ends.
    letFly(ack, whileAlive(this, [this] { refreshCounts(); }));
    refreshCounts();
}

}  // namespace tarnhold

/*
 * Shows what the present co-op wave pays in mana and gold, counts down to the next wave and flies
 * icons from the wave's pay to the totals. setup has to come first: it binds the room, held weakly
 * so that the panel doesn't keep it alive, and the league that the amounts depend on. The flights
 * are coroutines whose icons call back by name on arrival. Gold then steps the sum along a queue
 * of prepared readings, while mana is handed on to UIPlayerStatus2, whose counter stays locked
 * until then.
 */
#include "ui/battle/status/UIMatchStatus_CoopReward.h"

#include "core/time/FrameTime.h"
#include "core/util/Util.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "refdata/modes/RefMatchReward.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/status/UIPlayerStatus2.h"

namespace tarnhold {

void UIMatchStatus_CoopReward::setup(const Shared<LogicMatchRoom>& room) {
    _match_room_coop = std::dynamic_pointer_cast<LogicMatchRoom_Coop_Pve_Re>(room);
    const LogicMatchRoomCreateInfo& info = room->getCreateInfo();
    _league_id = room->getBrain(info.getMemberIDFromClientID(info.getClientID())).getUserData()->league_id;
    _acc_reward_gold = 0;
    // With -1 the first reading counts as a change even when the bonus is 0.
    _prev_add_mana = -1;
    _queue_target_gold.clear();
    _next_update_time = engine::now();
    setShown(txt_remain_wave_time, true);
    node()->setActive(true);
}

void UIMatchStatus_CoopReward::onFrame() {
    const auto room = _match_room_coop.lock();
    if (!room) return;
    if (takeRevision(_prev_add_mana, room->getRewardBonusMana()) && !NumberCount::of(txt_reward_mana)->counting())
        txt_reward_mana->text = std::to_string(_prev_add_mana);
    if (txt_remain_wave_time && takeTurn(_next_update_time, 0.1)) {
        // Clamped so that a wave already due reads as zero and not as a negative time.
        const int frames = std::max(room->getNextWaveRemainFrame(), 0);
        txt_remain_wave_time->text = minutesAndSeconds(frames / FrameTime::per_second);
    }
}

void UIMatchStatus_CoopReward::_refreshRewardGold(int wave) {
    const float gold = goldOfWave(wave), first = goldOfWave(1);
    // The share compares the wave with the first one: 300 gold against 200 gives 100 / 200 + 1 =
    // 1.5. A wave without gold reads as 1.
    const float share = gold == 0 ? 1 : (gold - first) / first + 1;
    txt_reward_gold->text = grouped(toInt32(std::floor(gold)));
    txt_reward_gold_precent->text = "(" + numberText(share, "#%") + ")";
}

void UIMatchStatus_CoopReward::_refreshRewardAccGold() {
    const auto room = _match_room_coop.lock();
    const float gold = room ? goldOfWave(room->getWaveSequence() - 1) : 0;
    if (_acc_reward_gold + gold == _acc_reward_gold) return;

    const int icons = std::min(move_gold_max_count, toInt32(gold));
    for (int i = 1; i <= icons; ++i) {
        // With 25 gold and ten icons each is worth 2.5, so from 0 the readings are 2, 5, 7, 10 and
        // so on. The last icon takes the whole gold, so that no rounding in the division leaves
        // the sum short.
        const float arrived = i == icons ? gold : gold / static_cast<float>(icons) * static_cast<float>(i);
        _queue_target_gold.push_back(toInt32(std::floor(_acc_reward_gold + arrived)));
    }
    start(this, fly({img_wave_reward_gold->node(), img_acc_reward_gold->node(), node(), "completeMoveRewardGold"},
                    icons, {0, 0}, {0, 0.3f}));
    _acc_reward_gold += gold;
}

void UIMatchStatus_CoopReward::moveManaProduct(int move_count) {
    // Stored before the early return, so that onFrame doesn't take the same amount for a new one.
    _prev_add_mana = move_count;
    if (move_count < 1 || !active()) return;  // nothing would arrive to release the counter
    const auto status = UIPlayerStatus2::instance();
    status->setLockUpdateMana(true);
    start(this, fly({img_wave_reward_mana->node(), status->img_mana_coop->node(), node(), "completeMoveRewardMana"},
                    std::min(move_count, move_mana_max_count), {0.3f, 0}, {0.8f, 0}));
}

void UIMatchStatus_CoopReward::onActiveEffectBase() {
    setShown(animator_effect_base, true);
    fire(animator_effect_base, "active");
}

float UIMatchStatus_CoopReward::goldOfWave(int wave) const {
    return RefMatchRewardByDaily::getCooPRewardAmountFromWaveID(_league_id, wave);
}

// The parameter is taken by value because the coroutine goes on after its caller has returned.
Routine UIMatchStatus_CoopReward::fly(UIMoveToObj::MovetoParam param, int count, Float2 least_gravity,
                                      Float2 most_gravity) {
    for (int i = 0; i < count; ++i) {
        param.gravity_x = Util::RangeRandom(least_gravity.x, most_gravity.x);
        param.gravity_y = Util::RangeRandom(least_gravity.y, most_gravity.y);
        param.CreateMoveFader()->StartMove();
        co_await NextFrame{};
    }
}

void UIMatchStatus_CoopReward::completeMoveRewardGold() {
    // An icon may still be in the air when setup empties the queue for another match.
    if (_queue_target_gold.empty()) return;
    txt_acc_reward_gold->text = grouped(_queue_target_gold.front());
    _queue_target_gold.pop_front();
    onActiveEffectBase();
}

void UIMatchStatus_CoopReward::completeMoveRewardMana() {
    UIPlayerStatus2::instance()->completeMoveRewardMana();
}

}  // namespace tarnhold

#pragma once

#include <deque>
#include "match/Forward.h"
#include "ui/framework/Forward.h"
#include "ui/framework/widgets/UIMoveToObj.h"

namespace tarnhold {

class LogicMatchRoom_Coop_Pve_Re;

// The mana and gold of the present co-op wave, and the time that it has left.
class UIMatchStatus_CoopReward : public Component {
public:
    Ref<Image> img_wave_reward_mana, img_wave_reward_gold, img_acc_reward_gold;
    Ref<Text> txt_reward_mana, txt_reward_gold, txt_reward_gold_precent, txt_acc_reward_gold;
    Ref<Text> txt_remain_wave_time;      // may be none,
    Ref<Animator> animator_effect_base;  // as may this
    int move_gold_max_count = 10, move_mana_max_count = 10;

    void setup(const Shared<LogicMatchRoom>& room);
    void onFrame() override;
    void _refreshRewardGold(int wave);
    // Lets the gold of the wave before fly to the sum.
    void _refreshRewardAccGold();
    void moveManaProduct(int move_count);
    void onActiveEffectBase();

    FIELDS(UIMatchStatus_CoopReward, img_wave_reward_mana, img_wave_reward_gold, img_acc_reward_gold, txt_reward_mana,
           txt_reward_gold, txt_reward_gold_precent, txt_acc_reward_gold, txt_remain_wave_time, animator_effect_base,
           move_gold_max_count, move_mana_max_count)
    CALLS(UIMatchStatus_CoopReward, completeMoveRewardGold, completeMoveRewardMana)

private:
    float goldOfWave(int wave) const;
    // One icon a frame, each bent by chance between the two gravities.
    Routine fly(UIMoveToObj::MovetoParam param, int count, Float2 least_gravity, Float2 most_gravity);
    void completeMoveRewardGold();
    void completeMoveRewardMana();

    std::weak_ptr<LogicMatchRoom_Coop_Pve_Re> _match_room_coop;
    int _league_id = 0;
    float _acc_reward_gold = 0;
    int _prev_add_mana = -1;
    std::deque<int> _queue_target_gold;  // what the sum reads as each icon arrives
    double _next_update_time = 0;
};

}  // namespace tarnhold

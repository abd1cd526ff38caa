#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"

namespace tarnhold {

// The wave of a co-op match, how near the next one is, and what the waves have earned.
class UIMatchStatus_ModeWave : public Component {
public:
    Ref<Node> tr_back_frame, root_reward_info;                                  // may be none,
    Ref<Text> txt_wave_seq, txt_acc_reward_amount, txt_next_rewardable_amount;  // as may these
    Ref<Animator> animator_wave;
    Ref<Slider> sl_mask;

    void setup(Ref<MatchClient> match_client);
    void onFrame() override;
    void refreshWaveSeq();
    void OnAnimationProcess(int index);
    void SetPoints(int reserved_point, int acc_point);
    void ResetWavePoints();
    int wave() const { return _wave_revision; }

    FIELDS(UIMatchStatus_ModeWave, tr_back_frame, root_reward_info, txt_wave_seq, txt_acc_reward_amount,
           txt_next_rewardable_amount, animator_wave, sl_mask)
    CALLS(UIMatchStatus_ModeWave, OnAnimationProcess, _delayUpdateCoop)

private:
    void _update_Coop();
    void announceWave();
    void _delayUpdateCoop();
    void showWave(const std::string& text);

    Ref<MatchClient> _match_client;
    double _next_update_time = 0;
    int _wave_revision = -1;
    int _coop_skip_seq = -1;  // by how many waves the last change has gone on
    int reserved_reward_point = 0, current_acc_point = 0;
};

}  // namespace tarnhold

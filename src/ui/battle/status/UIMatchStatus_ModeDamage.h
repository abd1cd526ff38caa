#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"

namespace tarnhold {

struct IManaSupportLimitedRoom;

// The damage that the player has dealt in a raid, and how long their income lasts.
class UIMatchStatus_ModeDamage : public Component {
public:
    Ref<Text> txt_acc_attack_point, txt_remain_mana_support_time;
    Ref<Node> root_mana_support_view, rt_new_high_score_achieve;

    void setup(Ref<MatchClient> match_client);
    void onFrame() override;

    FIELDS(UIMatchStatus_ModeDamage, txt_acc_attack_point, txt_remain_mana_support_time, root_mana_support_view,
           rt_new_high_score_achieve)

private:
    Ref<MatchClient> _match_client;
    Shared<MatchLog_Summery> target_summery;
    Ptr<IManaSupportLimitedRoom> limitatate_room;
    double next_update_time = 0;
};

}  // namespace tarnhold

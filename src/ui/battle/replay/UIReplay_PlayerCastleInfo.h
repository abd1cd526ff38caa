#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"

namespace tarnhold {

// The castle that the players of a recorded co-op match defend.
class UIReplay_PlayerCastleInfo : public Component {
public:
    Ref<Text> txt_hp_rate;
    Ref<Slider> slider_hp_gauge;
    Ref<Animator> animator_hit_castle;  // may be none

    virtual void prepareInfo(const LogicMatchBrain& brain);
    void onFrame() override;
    void hitCastle();

    FIELDS(UIReplay_PlayerCastleInfo, txt_hp_rate, slider_hp_gauge, animator_hit_castle)

private:
    Ptr<LogicTownHall> _owner_townhall;
    int _revision = -1;
};

}  // namespace tarnhold

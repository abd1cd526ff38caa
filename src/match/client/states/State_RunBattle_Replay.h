#pragma once

#include "match/client/states/MatchClientStateBehaviourBase.h"

namespace tarnhold {

// Runs a recorded match, a frame at each fixed step.
class State_RunBattle_Replay : public FlowState<StateType::run_battle_replay> {
public:
    void onEnter(State, Event) override { getClient().start(); }
    void updateFixed() override {
        stepBattle();
        if (hasEnded()) changeState(createParam().get(Param::end_battle_state_type));
    }
    void update() override { updateBattle(); }
};

}  // namespace tarnhold

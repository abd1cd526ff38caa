#pragma once

#include "core/base/FiniteStateMachine.h"
#include "match/client/Forward.h"
#include "match/sim/LogicEventBridge.h"

namespace tarnhold {

namespace InputStateType {
inline constexpr int wait_touch = 1, pinch_zoom = 2, scroll_field = 3, tutorial_locked = 4,
                     use_hero_skill_by_targeting = 5, use_hero_skill = 6, drag_deploy_card = 7, drag_deploy_hero = 8,
                     check_drag_deploy = 9, field_repeatable_deploy = 10, field_single_deploy = 11, noop = 12;
}

// Decides what a touch means. It waits in wait_touch, and every gesture leads back there.
class MatchClientInputFSM : public HWModule::FSM::FiniteStateMachine<LogicEvent> {
public:
    static Shared<MatchClientInputFSM> create(MatchClient& match_client);
    explicit MatchClientInputFSM(MatchClient& match_client) : _match_client(match_client) {}

    void start() override;
    // Ends the present gesture at once; no touch counts until the next start.
    void stop();
    // The zoom has gone to a target by itself: for so many seconds it doesn't spring back.
    void SetEffectZoomTime(float seconds);

    template <class... T>
    void createStates() {
        (createState<T>(), ...);
    }
    MatchClient& getMatchClient() const { return _match_client; }

private:
    template <class T>
    void createState() {
        auto state = std::make_unique<T>();
        state->init(_match_client);
        registerState(std::move(state));
    }

    MatchClient& _match_client;
};

}  // namespace tarnhold

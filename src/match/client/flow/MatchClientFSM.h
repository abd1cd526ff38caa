#pragma once

#include <functional>
#include <vector>

#include "core/base/FiniteStateMachine.h"
#include "match/client/MatchClientConst.h"
#include "match/sim/LogicEventBridge.h"

namespace tarnhold {

// The flow of one match. All kinds of match share its states and differ in the way that they take:
//
//     searched   1 2 3 4 5 6 7 10 11 12 8 9 20 30 40 32 41 101     a lost link: 20 14 15 16 20
//     a room     70.. 3 6 7 10 11 12 72 9 20 ...
//     come back  1 3 6 7 10 11 12 15 16 8 20 ...     after the program was ended in a match
//     replay     54 11 12 55 21 50 40 41 101
//     watched    90 91 92 12 93 22 94 40 41 101
//     preview    53 11 12 24 61
//
// Every failure leads to StateType::error, with its code.
class MatchClientFSM : public HWModule::FSM::FiniteStateMachine<LogicEvent> {
public:
    static Shared<MatchClientFSM> create(MatchClient& match_client);
    explicit MatchClientFSM(MatchClient& match_client) : _match_client(match_client) {}

    void run() override;
    void changeState(int type, Shared<LogicEvent> param = {}) override;
    template <class T>
    void changeStateWith(int type, T value) {
        changeState(type, makeShared<LogicEventT<T>>(std::move(value)));
    }
    // The client is being deleted: no callback acts any more.
    void end();

    // Makes a callback of the current state. It does nothing once the state is left or a way out is chosen, and may
    // outlive the client. Called while the state is still being entered, it runs right afterwards, when it can lead on.
    template <class F>
    auto whileCurrent(F callback) const {
        return [weak_visit = std::weak_ptr(_visit), callback](const auto&... arguments) {
            const auto visit = weak_visit.lock();
            if (!visit || visit->leaving) return;
            if (visit->entering)
                visit->early_calls.push_back([=] { callback(arguments...); });
            else
                callback(arguments...);
        };
    }

    template <class T>
    void createState() {
        auto state = std::make_unique<T>();
        state->init(_match_client);
        registerState(std::move(state));
    }
    template <class... T>
    void createStates() {
        (createState<T>(), ...);
    }
    MatchClient& getMatchClient() const { return _match_client; }

protected:
    void EnterState(Ptr<State> state, Ptr<State> prev_state, Shared<LogicEvent> param) override;
    void ExitState(Ptr<State> state, Ptr<State> next_state) override;

private:
    // One stay in a state.
    struct Visit {
        bool entering = true;
        bool leaving = false;
        std::vector<std::function<void()>> early_calls;
    };

    void buildStates();

    MatchClient& _match_client;
    std::shared_ptr<Visit> _visit;
};

}  // namespace tarnhold

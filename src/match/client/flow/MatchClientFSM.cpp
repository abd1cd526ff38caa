/*
 * Moves a match through its states and ties callbacks to one stay in a state. Each entry makes a
 * new Visit, to which whileCurrent's callbacks hold only a weak reference. Leaving the state or
 * ending the flow drops it, so late answers do nothing.
 */
#include "match/client/flow/MatchClientFSM.h"

#include "core/constants/NetConst.h"
#include "match/client/states/MatchClientStateBehaviourBase.h"
#include "match/client/states/States.h"

namespace tarnhold {

Shared<MatchClientFSM> MatchClientFSM::create(MatchClient& match_client) {
    auto fsm = makeShared<MatchClientFSM>(match_client);
    fsm->buildStates();
    return fsm;
}

void MatchClientFSM::buildStates() {
    createSearchStates(*this);
    createPreparationStates(*this);
    createBattleStates(*this);
    createReconnectStates(*this);
    createReplayStates(*this);
    createPreviewStates(*this);
    createRoomStates(*this);
    createWatchStates(*this);
}

void MatchClientFSM::run() {
    if (guarded("match flow", [this] { FiniteStateMachine::run(); })) return;
    // A crash during entry leaves this set, and changeState would then not mark the visit as
    // leaving.
    if (_visit) _visit->entering = false;
    changeStateWith<int>(StateType::error, NetConst::ErrorCode::MATCH_INTERNAL_CRASH);
}

void MatchClientFSM::changeState(int type, Shared<LogicEvent> param) {
    // Asking for the state that is already current is no way out, so its callbacks stay live.
    if (_visit && !_visit->entering) _visit->leaving = getState(type) != getCurrentState();
    FiniteStateMachine::changeState(type, std::move(param));
}

void MatchClientFSM::end() {
    _visit = nullptr;
    for (int type = 0; type <= StateType::error_goback_to_castle; ++type)
        if (const Ptr<State> state = getState(type))
            static_cast<MatchClientStateBehaviourBase&>(*state).onClientDeleted();
}

void MatchClientFSM::EnterState(Ptr<State> state, Ptr<State> prev_state, Shared<LogicEvent> param) {
    const auto visit = _visit = std::make_shared<Visit>();
    FiniteStateMachine::EnterState(state, prev_state, std::move(param));
    visit->entering = false;
    // An early call may itself change the state or end the flow, so the visit is checked again
    // before each one.
    for (const auto& call : std::exchange(visit->early_calls, {}))
        if (visit == _visit && !visit->leaving) call();
}

void MatchClientFSM::ExitState(Ptr<State> state, Ptr<State> next_state) {
    _visit = nullptr;
    FiniteStateMachine::ExitState(state, next_state);
}

}  // namespace tarnhold

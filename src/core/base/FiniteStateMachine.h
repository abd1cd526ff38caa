#pragma once

#include <memory>
#include <string>
#include <typeinfo>
#include <utility>

#include "core/base/Log.h"
#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"

namespace tarnhold::HWModule::FSM {

template <class T>
class FiniteStateMachine;

// One state. A change asked for inside onEnter or onExit is dropped: a state that moves on at once
// asks in its first update.
template <class T>
class StateBehaviour {
public:
    virtual ~StateBehaviour() = default;
    virtual int getType() const = 0;
    virtual std::string getName() const { return classNameOf(typeid(*this)); }

    virtual void start() {}
    virtual void onEnter(Ptr<StateBehaviour> prev_state, Shared<T> param) {}
    virtual void update() {}
    virtual void updateFixed() {}  // called by owners that have a fixed step
    virtual void onExit(Ptr<StateBehaviour> next_state) {}

    virtual void setOwner(Ptr<FiniteStateMachine<T>> owner) { _owner = owner; }
    Ptr<FiniteStateMachine<T>> getOwner() const { return _owner; }
    virtual bool isActive() const { return _owner->getCurrentState().get() == this; }

private:
    Ptr<FiniteStateMachine<T>> _owner;
};

// States under integer ids. changeState only notes the wish; the owner's next run fulfils the last one.
// T is what a state may be handed when it is entered.
template <class T>
class FiniteStateMachine {
public:
    using State = StateBehaviour<T>;

    FiniteStateMachine() = default;
    FiniteStateMachine(const FiniteStateMachine&) = delete;
    FiniteStateMachine& operator=(const FiniteStateMachine&) = delete;
    virtual ~FiniteStateMachine() = default;

    virtual void init() {
        _states.clear();
        _cur_state = _next_state = nullptr;
        _next_state_param = nullptr;
        _change_state_locked = false;
    }

    virtual void registerState(std::unique_ptr<State> state) {
        state->setOwner(this);
        const int type = state->getType();
        _states.add(type, std::move(state));
    }

    virtual void start() {
        for (auto& [type, state] : _states) state->start();
    }

    virtual void changeState(int type, Shared<T> param = {}) {
        if (_change_state_locked) return;
        _next_state = getState(type);
        _next_state_param = std::move(param);
    }

    virtual void run() {
        if (_cur_state != _next_state) {
            const Ptr<State> prev = _cur_state;
            if (prev) leave(prev);
            _cur_state = _next_state;
            if (_cur_state) EnterState(_cur_state, prev, std::exchange(_next_state_param, {}));
        }
        if (_cur_state) _cur_state->update();
    }

    virtual Ptr<State> getState(int type) const {
        const auto* found = _states.find(type);
        return found ? found->get() : nullptr;
    }
    virtual Ptr<State> getCurrentState() const { return _cur_state; }

protected:
    virtual void EnterState(Ptr<State> state, Ptr<State> prev_state, Shared<T> param) {
        const Locked locked{_change_state_locked};
        state->onEnter(prev_state, std::move(param));
    }
    virtual void ExitState(Ptr<State> state, Ptr<State> next_state) {
        const Locked locked{_change_state_locked};
        state->onExit(next_state);
    }

private:
    // Also released when the state's hook throws: the owner then asks for its error state.
    struct Locked {
        bool& flag;
        explicit Locked(bool& flag_) : flag(flag_) { flag = true; }
        ~Locked() { flag = false; }
    };

    // A state that fails to leave is left all the same, or it would fail again at every run.
    void leave(Ptr<State> state) {
        try {
            ExitState(state, _next_state);
        } catch (...) {
            _cur_state = nullptr;
            throw;
        }
    }

    OrderedMap<int, std::unique_ptr<State>> _states;
    Ptr<State> _cur_state;
    Ptr<State> _next_state;
    Shared<T> _next_state_param;
    bool _change_state_locked = false;
};

}  // namespace tarnhold::HWModule::FSM

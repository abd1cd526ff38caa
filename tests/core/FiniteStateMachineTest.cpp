/*
 * Checks when the state machine changes state and which hooks it calls. changeState only records a
 * wish; the next run() carries it out by calling onExit on the old state and onEnter on the new
 * one, then updates the current state. The sample states write each call into one string, so the
 * tests compare whole sequences, and a replaceable hook lets a test misbehave inside a transition.
 */
#include "core/base/FiniteStateMachine.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

using Machine = HWModule::FSM::FiniteStateMachine<std::string>;
using Behaviour = HWModule::FSM::StateBehaviour<std::string>;

// Writes down what happens to the states, each named by its id.
struct FiniteStateMachineTest : testing::Test {
    struct State : Behaviour {
        State(int type, std::string& seen) : _type(type), _seen(seen) {}
        int getType() const override { return _type; }
        void onEnter(Ptr<Behaviour> prev, Shared<std::string> param) override {
            note("enter", prev);
            if (param) _seen += *param + " ";
            // The hook comes after the note, so a call is on record even if its hook throws.
            hook();
        }
        void onExit(Ptr<Behaviour> next) override {
            note("exit", next);
            hook();
        }
        void update() override { _seen += "update" + std::to_string(_type) + " "; }
        void note(std::string what, Ptr<Behaviour> other) {
            _seen += what + std::to_string(_type) + "(" + (other ? std::to_string(other->getType()) : "") + ") ";
        }

        std::function<void()> hook = [] {};
        int _type;
        std::string& _seen;
    };

    FiniteStateMachineTest() {
        machine.init();
        for (int type : {1, 2, 3}) machine.registerState(std::make_unique<State>(type, seen));
        machine.start();
    }
    std::string run() {
        seen.clear();
        machine.run();
        return seen;
    }
    // Works for registered ids alone, as the result of getState is dereferenced. The cast holds
    // because the fixture registers nothing but State.
    State& state(int type) { return static_cast<State&>(*machine.getState(type)); }

    // Declared before the machine and so destroyed after it: the states keep a reference to this
    // string.
    std::string seen;
    Machine machine;
};

TEST_F(FiniteStateMachineTest, FulfilsTheLastWishAtTheNextRun) {
    EXPECT_EQ(run(), "");
    machine.changeState(2);
    // The later wish replaces the earlier one, so state 2 is never entered, and until run() there
    // is no current state.
    machine.changeState(1, makeShared<std::string>("param"));
    EXPECT_FALSE(machine.getCurrentState());
    EXPECT_EQ(run(), "enter1() param update1 ");
    EXPECT_TRUE(state(1).isActive());
    // Asking for the state that is already active neither leaves nor enters it again.
    machine.changeState(1);
    EXPECT_EQ(run(), "update1 ");
    machine.changeState(2);
    EXPECT_EQ(run(), "exit1(2) enter2(1) update2 ");
}

TEST_F(FiniteStateMachineTest, IsIdleInAnUnknownState) {
    machine.changeState(1);
    run();
    // An unregistered id still ends the old state, whose onExit gets no successor. After that a
    // run does nothing until a known state is asked for.
    machine.changeState(99);
    EXPECT_EQ(run(), "exit1() ");
    EXPECT_FALSE(machine.getCurrentState());
    EXPECT_EQ(run(), "");
    machine.changeState(3);
    EXPECT_EQ(run(), "enter3() update3 ");
}

TEST_F(FiniteStateMachineTest, DropsWishesOfHooks) {
    machine.changeState(1);
    run();
    // Both hooks of the change from 1 to 2 ask for 3, and the second run shows that neither wish
    // was kept.
    state(1).hook = state(2).hook = [&] { machine.changeState(3); };
    machine.changeState(2);
    EXPECT_EQ(run(), "exit1(2) enter2(1) update2 ");
    EXPECT_EQ(run(), "update2 ");
}

TEST_F(FiniteStateMachineTest, GoesToTheErrorStateAfterAFailingHook) {
    // In the first round leaving state 1 fails, in the second entering state 2. Either way run()
    // passes the error on, and the machine must still obey the next wish.
    for (int failing : {1, 2}) {
        machine.changeState(1);
        run();
        state(failing).hook = [] { throw Error("broken"); };
        machine.changeState(2);
        EXPECT_THROW(machine.run(), Error);
        machine.changeState(3);
        // Leaving state 2 would run its hook again, so the failing one has to go before the next
        // run.
        state(2).hook = [] {};
        run();
        EXPECT_TRUE(state(3).isActive()) << failing;
        state(failing).hook = [] {};
    }
}

TEST_F(FiniteStateMachineTest, KnowsItsStates) {
    EXPECT_THROW(machine.registerState(std::make_unique<State>(1, seen)), KeyError);
    // The name is that of the class alone, without the fixture it is nested in.
    EXPECT_EQ(state(1).getName(), "State");
}

}  // namespace
}  // namespace tarnhold

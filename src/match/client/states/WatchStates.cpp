// A match that others play right now, followed a little behind them.

#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "core/services/AsyncJobManager.h"
#include "engine/loop/Clocks.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "match/client/states/State_CreateLogicMatchRoom.h"
#include "match/client/states/States.h"
#include "match/field/LogicField.h"
#include "match/field/nav/NavMesh2D_Builder.h"
#include "match/field/nav/native/HWNative.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"

namespace tarnhold {
namespace {

// The cast is to a reference, so a room whose sync worker is of another kind throws std::bad_cast
// here instead of yielding null.
LogicMatchRoomSyncWorker_Watch& watchWorkerOf(const LogicMatchRoom& room) {
    return dynamic_cast<LogicMatchRoomSyncWorker_Watch&>(room.getSyncWorker());
}

// Base of the watch states that talk to the watch context. The context travels in the create
// parameters, so what one state fetches is there for the next one without being passed along.
class WatchState : public MatchClientStateBehaviourBase {
protected:
    // The parameter is dereferenced without a test, so it must be set before a state that uses it
    // is entered.
    LogicBattleWatchContext& context() const { return *createParam().get(Param::battlewatch_context); }

    // For a request of the context: any result but 1 is an error of the flow.
    LogicBattleWatchContext::Callback whenFetched(std::function<void()> next) const {
        // An empty next is allowed: a good result then has no further effect here, while a bad one
        // still ends in fail().
        return whileCurrent([this, next](int result) {
            if (result != NetConst::Result_OK) return fail(result);
            if (next) next();
        });
    }
};

// ---- up to the present

class State_BattleWatch_Enter : public FlowState<StateType::battlewatch_enter, WatchState> {
    // Opening animation, start info and records run strictly one after another, each begun from
    // the callback of the one before.
    void onEnter(State, Event) override {
        matchScreens().StartOpenAnimation_NewMatchClient(&getClient(), whileCurrent([this] { fetchStart(); }));
    }

    void fetchStart() const {
        context().getStartInfo(whenFetched([this] { fetchRecords(); }));
    }

    // The records must be there before the room is made, since the wind-up dispatches them right
    // after starting the game. The start ack goes along as the event, which
    // State_CreateLogicMatchRoom::onEnter reads as a Packet.
    void fetchRecords() const {
        context().getRecord(whenFetched(
            [this] { changeState(StateType::battlewatch_create_logic_match_room, context().getMatchStartAck()); }));
    }
};

// Builds the room just as the base state does and changes only where it goes: to the wind-up, not
// straight to the client field.
class State_BattleWatch_CreateLogicMatchRoom
    : public FlowState<StateType::battlewatch_create_logic_match_room, State_CreateLogicMatchRoom> {
    void changeToNextState(Shared<LogicMatchRoom> logic_match_room) override {
        changeState(StateType::battlewatch_windup_logic_match_room, std::move(logic_match_room));
    }
};

// Nobody else touches the room until the job is complete.
class State_BattleWatch_WindUpLogicMatchRoom : public FlowState<StateType::battlewatch_windup_logic_match_room> {
    // Both the job and lead_on hold the shared room, so it outlives this state if need be, and the
    // reference to its native context stays valid until the job has completed.
    void onEnter(State, Event event) override {
        const auto watched = LogicEvent::getValue<Shared<LogicMatchRoom>>(event);
        const auto lead_on = whileCurrent([this, watched](bool success) {
            if (!success) return fail(NetConst::ErrorCode::MATCH_INTERNAL_CRASH);
            changeState(StateType::create_client_field, watched);
        });
        int& native_context = watched->getField().getNavMeshBuildParam().nativeContextID;
        // The room's nav mesh must use the native context of the thread that steps it. It is
        // switched before the job starts and set back before lead_on runs, so the main thread
        // finds its own context again even after a failed job.
        native_context = HWNative::context::async_job_2;
        AsyncJob_Bare::StartJob2(
            [watched](AsyncJob_Bare& job) {
                windUp(*watched);
                // Reached only when windUp has returned normally. Without success the flow fails
                // with MATCH_INTERNAL_CRASH and the room is not handed on.
                job.is_success = true;
            },
            [&native_context, lead_on](AsyncJob_Bare& job) {
                native_context = HWNative::context::main_thread;
                lead_on(job.IsSuccess());
            });
    }

    // Plays the room forward without showing it. The game is started first, then the fetched
    // records are given to the worker, then the room steps until it leaves the start status or the
    // worker has no further frame to offer.
    static void windUp(LogicMatchRoom& watched) {
        watched.startGame();
        LogicMatchRoomSyncWorker_Watch& worker = watchWorkerOf(watched);
        worker.dispatchBattleWatchRecords();
        while (watched.getMatchStatus() == LogicMatchConst::RoomStatus::start && worker.canAdvanceFrame())
            watched.doStep();
    }
};

// ---- following

class WatchRun : public WatchState {
protected:
    // Keeps the room running on the records that have arrived. New ones are dispatched when the
    // context has synced further than the worker has reserved: with 300 reserved and 360 synced
    // they are handed over before the step.
    void updateFixed() override {
        LogicMatchRoomSyncWorker_Watch& worker = watchWorkerOf(room());
        if (worker.getReservedFrame() < context().getLastSyncedFrame()) worker.dispatchBattleWatchRecords();
        // The clock of a practice stage counts every step, also those in which the room only waits for records.
        if (hasEnded() || worker.canAdvanceFrame())
            stepBattle();
        else
            stepField();
        // An ended match stays in this state, still stepping, until the context holds the second
        // end ack.
        if (!hasEnded() || !context().getMatchEndSecondAck()) return;

        // Both acks must be stored before the change of state, because State_BattleWatch_EndBattle
        // reads the first one from the worker, not from the context.
        worker.setMatchEndFirstAck(context().getMatchEndFirstAck());
        worker.setMatchEndSecondAck(context().getMatchEndSecondAck());
        changeState(createParam().get(Param::end_battle_state_type));
    }

    void update() override { updateBattle(); }
};

// As a WatchRun it goes on stepping the room while the intro plays, so the match does not fall
// further behind in the meantime.
class State_BattleWatch_ShowMatchStartUI : public FlowState<StateType::battlewatch_show_match_start_ui, WatchRun> {
    void onEnter(State, Event) override { playIntro(thenChangeTo(createParam().get(Param::run_battle_state_type))); }
};

// Adds to WatchRun the polling for new records and a time scale that is adjusted to catch up.
class State_RunBattle_Watch : public FlowState<StateType::run_battle_watch, WatchRun> {
    static constexpr int least_gap_to_hurry = 20;
    static constexpr double query_interval = 1;

    void onEnter(State, Event) override {
        next_query_time = engine::realNow();
        // A room that went through windUp has already been started there, so the client is started
        // only for one still in the create status.
        if (room().getMatchStatus() == LogicMatchConst::RoomStatus::create) getClient().start();
    }

    void updateFixed() override {
        WatchRun::updateFixed();
        // With the match over there is nothing left to catch up with, so the scale returns to
        // normal.
        if (hasEnded()) return setCatchUpScale(1);
        rescaleTime(least_gap_to_hurry);
    }

    void update() override {
        WatchRun::update();
        // An empty time means that a request is under way, which keeps requests from overlapping.
        // The wait counts from the answer: asked at 10.0 and answered at 10.4, the next query is
        // due at 11.4.
        if (!next_query_time || engine::realNow() < *next_query_time) return;
        next_query_time.reset();
        if (context().getStatus() == GameConst::BattleWatch::RoomStatus::running)
            context().getRecord(whenFetched([this] { next_query_time = engine::realNow() + query_interval; }));
        else if (context().getStatus() == GameConst::BattleWatch::RoomStatus::end)
            context().getEnd(whenFetched(nullptr));
    }

    // A raised scale must not leak into the state that follows.
    void onExit(State) override { setCatchUpScale(1); }

    std::optional<double> next_query_time;  // real time
};

// Relies on WatchRun having stored the end acks in the sync worker before it changed state.
class State_BattleWatch_EndBattle : public FlowState<StateType::battlewatch_end_battle> {
    void update() override { changeState(StateType::match_end_first_ack, syncWorker().getMatchEndFirstAck()); }
};

}  // namespace

void createWatchStates(MatchClientFSM& fsm) {
    fsm.createStates<State_BattleWatch_Enter, State_BattleWatch_CreateLogicMatchRoom,
                     State_BattleWatch_WindUpLogicMatchRoom, State_BattleWatch_ShowMatchStartUI, State_RunBattle_Watch,
                     State_BattleWatch_EndBattle>();
}

}  // namespace tarnhold

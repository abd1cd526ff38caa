// A finished match, played again from its log.

#include "app/sound/SoundControl.h"
#include "engine/loop/Clocks.h"
#include "match/client/states/State_RunBattle_Replay.h"
#include "match/client/states/States.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/visuals/field/MatchClientField.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {
namespace {

// ---- from a battle log

class State_StartReplay : public FlowState<StateType::start_replay> {
    // The log makes the start message itself, so no server is asked. The state goes straight to
    // create_logic_match_room, without the prepare_ai_config step that a live match takes after
    // its MatchStart.
    void update() override {
        const Packet match_start = createParam().get(Param::match_log_for_replay)->makeMatchStartAck();
        changeState(StateType::create_logic_match_room, match_start);
    }
};

class State_OpenReplay : public FlowState<StateType::show_match_start_ui_replay> {
    void onEnter(State, Event) override {
        getClient().getField()->updateFixed();  // the intro needs the castles
        matchScreens().Hide(MatchScreens::Screen::UIMain);
        playIntro(whileCurrent([this] {
            matchScreens().Hide(MatchScreens::Screen::UIBattle);
            changeState(createParam().get(Param::run_battle_state_type));
        }));
    }
};

// ---- from the result of the match just played

class State_OpenReplayUIFromMatchOver : public FlowState<StateType::open_replay_ui_from_match_over> {
    void onEnter(State, Event) override {
        // Cleared on each entry: a flag left true by an earlier stay would let update delete the
        // old match before the fade has covered it.
        _is_covered = false;
        matchScreens().FadeIn(whileCurrent([this] { _is_covered = true; }));
    }

    // Waits frame by frame until the fade's callback has raised the flag, then does the whole
    // change in one call, behind the cover.
    void update() override {
        if (!_is_covered) return;
        matchScreens().Hide(MatchScreens::Screen::UINewMatchOver);
        // Without an old client there is nothing to delete, but the sounds are prepared all the
        // same.
        if (const auto old_client = createParam().get(Param::old_match_client)) old_client->delete_();
        // They went with it.
        SoundControl::PrepareUIIngameSound();
        SoundControl::PrepareCommonBattleSound();
        matchScreens().FadeOut();

        const Packet match_start = createParam().get(Param::match_log_for_replay)->makeMatchStartAck();
        changeState(StateType::create_logic_match_room, match_start);
    }

    bool _is_covered = false;
};

class State_ShowMatchStartUIReplayFromMatchOver
    : public FlowState<StateType::show_match_start_ui_replay_from_match_over, IntroState> {
    // The next state is read from the parameters on entry, not when the intro ends as in
    // State_OpenReplay.
    void onEnter(State, Event) override { playIntro(thenChangeTo(createParam().get(Param::run_battle_state_type))); }
};

// ---- the end

class State_ReplayMatchEnd : public FlowState<StateType::replay_match_end> {
    static constexpr int speed_layer = 1;

    // Puts this layer back to normal speed, so that a scale still set on it does not run on into
    // the end of the match.
    void onEnter(State, Event) override { TimeScaleControl::setScale(speed_layer, 1); }
    // No server sends the end of a replay; the message comes from the sync worker and travels on
    // as the event of the next state.
    void update() override { changeState(StateType::match_end_first_ack, syncWorker().getMatchEndFirstAck()); }
};

}  // namespace

void createReplayStates(MatchClientFSM& fsm) {
    fsm.createStates<State_StartReplay, State_OpenReplay, State_OpenReplayUIFromMatchOver,
                     State_ShowMatchStartUIReplayFromMatchOver, State_RunBattle_Replay, State_ReplayMatchEnd>();
}

}  // namespace tarnhold

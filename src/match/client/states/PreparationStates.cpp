// From the start message to the first frame.

#include "core/constants/GameConst.h"
#include "engine/loop/Routine.h"
#include "match/client/files/AIDataFileManager.h"
#include "match/client/states/State_CreateLogicMatchRoom.h"
#include "match/client/states/States.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "net/wire/BattleRecords.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {
namespace {

// Fetches the files of the first bot. Without them all bots play by their built-in rules.
class State_PrepareAIConfig : public FlowState<StateType::prepare_ai_config> {
    // The start packet is captured by value, so it lives until the room is created from it,
    // however long the files take.
    void onEnter(State, Event event) override {
        const Packet match_start = LogicEvent::getValue<Packet>(event);
        const auto done =
            whileCurrent([this, match_start] { changeState(StateType::create_logic_match_room, match_start); });
        engine::start(&getClient(), prepare(match_start->getRecords<MatchStartMember>("array_member"), done));
    }

    // The members are taken by value because the routine outlives the call that started it. The
    // vector is a copy, but its elements are shared pointers, so clearing ai_config below changes
    // the records themselves.
    static engine::Routine prepare(std::vector<Shared<MatchStartMember>> members, MatchScreens::Done done) {
        co_await engine::EndOfFrame{};
        // Only the first member with an ai_config counts. If there is none, nothing is fetched and
        // the routine goes straight on to done.
        const auto bot = std::ranges::find_if(members, [](const auto& member) { return member->ai_config != nullptr; });
        if (bot != members.end()) {
            bool prepared = false;
            // The flag starts as false, so only a reported success keeps the configs. It is
            // captured by reference, which works because it lives in the routine's own frame
            // across the wait.
            co_await AIDataFileManager::instance()->prepareAIFiles((*bot)->ai_config, [&](bool ok) { prepared = ok; });
            if (!prepared)
                for (const auto& member : members) member->ai_config = nullptr;
        }
        // Reached with the files, without them and without a bot alike: a failed fetch never stops
        // the match.
        done();
    }
};

class State_CreateClientField : public FlowState<StateType::create_client_field> {
    // The room is only kept here. The first update hands it to the client and leaves the state.
    void onEnter(State, Event event) override {
        _logic_match_room = LogicEvent::getValue<Shared<LogicMatchRoom>>(event);
    }

    void update() override {
        // Binding comes before the change of state, because later states reach the room through
        // the client. The move leaves this state without a share in it.
        getClient().bindLogicMatchRoom(std::move(_logic_match_room));
        const int without_intro =
            getClient().isPreview() ? StateType::run_battle_replay_preview : StateType::run_battle_replay;
        changeState(createParam().get(Param::show_match_start_ui_state_type, without_intro));
    }

    Shared<LogicMatchRoom> _logic_match_room;
};

class State_ShowMatchStartUI : public FlowState<StateType::show_match_start_ui, IntroState> {
    void onEnter(State, Event) override {
        const bool is_new = room().getMatchStatus() == LogicMatchConst::RoomStatus::create;
        // This must run before the next state is chosen, since it overwrites the
        // run_battle_state_type that is read for a room already under way. Such a room also skips
        // ready_match.
        if (!is_new) becomeUsual();
        const int next = is_new ? StateType::ready_match : createParam().get(Param::run_battle_state_type);
        matchScreens().NewMatchClient_ShowMatchStartUI(&getClient(), thenBegin(next));
    }

    // A player who has come back into the match goes on like everybody.
    void becomeUsual() const {
        createParam().put(Param::run_battle_state_type, StateType::run_battle_tcp_networked);
        // With this off, State_Error would clean up without showing a box.
        createParam().put(Param::show_error_popup, true);
    }
};

class State_ReadyMatch : public FlowState<StateType::ready_match> {
    void onEnter(State, Event) override {
        // All handlers are in place before the request goes out, so neither a quick answer nor the
        // first frames can arrive unheard.
        reconnectOnDisconnect();
        takeConfirmedFrames();  // the first may come right behind the answer
        awaitSuccess(TcpMessageID::MatchReadyAck,
                     [this](const Packet&) { changeState(createParam().get(Param::run_battle_state_type)); });
        send(TcpMessageID::MatchReadyReq, {{"member_id", getClient().getPlayerMemberID()}});
        _notice.setIn(room().getConfig_NoResponseThreshold().toFloat());
    }

    // Another player's device may sleep. Who plays alone waits for nobody but the server.
    void update() override {
        if (!_notice.isDue()) return;
        // Stopped before the notice is shown, so that the following updates don't show it again.
        _notice.stop();
        const int worker = getClient().getCreateInfo().getSyncWorkerType();
        worker == LogicMatchConst::SyncWorkerType::singleplay ? matchScreens().Show_NoAnswer()
                                                              : matchScreens().Show_WaitReady();
    }
    // Runs on every way out, including a lost link or a failed answer, and also when the notice
    // never appeared.
    void onExit(State) override { matchScreens().Hide(MatchScreens::Screen::UIBattleNetError); }

    ScreenTimer _notice;
};

}  // namespace

void createPreparationStates(MatchClientFSM& fsm) {
    // State_CreateLogicMatchRoom has a header of its own. It is entered from State_PrepareAIConfig
    // with the server's packet, and from the preview start states with one they build.
    fsm.createStates<State_PrepareAIConfig, State_CreateLogicMatchRoom, State_CreateClientField, State_ShowMatchStartUI,
                     State_ReadyMatch>();
}

}  // namespace tarnhold

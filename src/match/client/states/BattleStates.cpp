// The battle over the link, its result, and the way out of an error.

#include "app/sound/SoundControl.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "engine/device/Device.h"
#include "engine/loop/Clocks.h"
#include "engine/loop/Loop.h"
#include "match/client/flow/PlayerServices.h"
#include "match/client/flow/TcpMapPacketExtention.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/client/states/MatchClientStateBehaviourBase.h"
#include "match/client/states/States.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "net/wire/SyncMessages.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/popups/UIPopupRoot.h"

namespace tarnhold {
namespace {

// Tells the player that the match stands still. The link itself notices much later that nobody answers. Behind the end,
// frames that still come in tell that only the others are awaited.
class StandstillNotice {
public:
    void update(const LogicMatchRoom& room, bool moves) {
        const int confirmed = room.getSyncWorker().getReservedFrame();
        if (moves) _still_for = 0;
        if (std::exchange(_confirmed, confirmed) != confirmed) _silent_for = 0;
        const double passed = std::min(engine::realDelta(), 0.1);  // the program may have slept
        _still_for += passed;
        _silent_for += passed;
        const double patience = room.getConfig_NoResponseThreshold().toFloat();
        const bool has_ended = room.getMatchStatus() == LogicMatchConst::RoomStatus::end;
        show(_still_for <= patience                 ? Text::none
             : has_ended && _silent_for <= patience ? Text::others
                                                    : Text::no_answer);
    }
    void end() {
        _still_for = 0;
        show(Text::none);
    }

private:
    enum class Text { none, no_answer, others };

    void show(Text text) {
        if (std::exchange(_shown, text) == text) return;
        if (text == Text::none) return matchScreens().Hide(MatchScreens::Screen::UIBattleNetError);
        text == Text::others ? matchScreens().Show_WaitReady() : matchScreens().Show_NoAnswer();
    }

    double _still_for = 0, _silent_for = 0;  // real seconds
    int _confirmed = 0;
    Text _shown = Text::none;
};

class State_RunBattle_TcpNetworked : public FlowState<StateType::run_battle_tcp_networked> {
    static constexpr int least_gap_to_hurry = 2;
    static constexpr int frames_between_summaries = 100;  // ten seconds

    void onEnter(State, Event) override {
        reconnectOnDisconnect();
        takeConfirmedFrames();
        link().setHandler(TcpMessageID::MatchStatus, [this](const Shared<TcpMessage>& message) {
            onMatchStatus(dynamic_cast<const MatchStatus&>(*message));
        });
        if (room().getMatchStatus() == LogicMatchConst::RoomStatus::create) getClient().start();
    }

    void updateFixed() override {
        stepBattle();
        // Who leaves doesn't come to the end, where the rest is told.
        if (room().getFrame() >= _next_summaries) {
            sendSummaries();
            _next_summaries = room().getFrame() + frames_between_summaries;
        }
        // Not over a link that was lost in this same frame: the report would wait for its answer for ever.
        if (hasEnded()) thenChangeTo(createParam().get(Param::end_battle_state_type))();
        rescaleTime(least_gap_to_hurry);
    }

    void update() override {
        updateBattle();
        const int frame = room().getFrame();
        const bool paused = engine::delta() == 0;  // by a screen, such as the tips of a practice stage
        _notice.update(room(), std::exchange(_last_frame, frame) != frame || frame == 0 || paused || hasEnded());
    }

    void onMatchStatus(const MatchStatus& message) {
        for (const MatchMemberStatus& status : message.member_status_list)
            if (status.member_id >= 0 && status.member_id < std::ssize(room().getBrains()))
                room().getBrain(status.member_id).updateMatchStatus(status.is_online, status.latency);
    }

    void onExit(State) override {
        setCatchUpScale(1);
        _notice.end();
        if (const auto& maker = getClient().getPlayEventMaker()) maker->stop();
    }

    int _last_frame = 0, _next_summaries = frames_between_summaries;
    StandstillNotice _notice;
};

// ---- the result

class State_RequestMatchEnd : public FlowState<StateType::request_match_end> {
    void onEnter(State, Event) override {
        engine::deviceSettings().multi_touch = false;
        reconnectOnDisconnect();  // and reports again
        awaitSuccess(TcpMessageID::MatchEndFirstAck, [this](const Packet& first_ack) {
            syncWorker().setMatchEndFirstAck(first_ack);
            changeState(StateType::match_end_first_ack, first_ack);
        });

        syncWorker().endMatch();  // the frames that the server hasn't heard of yet
        sendSummaries();
        const Packet report = packet(TcpMessageID::MatchEndReq, {});
        room().buildMatchEndReq(*report, getClient().getPlayerMemberID());
        link().sendMsg(report);
    }

    void update() override { _notice.update(room(), false); }
    void onExit(State) override { _notice.end(); }

    StandstillNotice _notice;
};

class State_MatchEndFirstAck : public FlowState<StateType::match_end_first_ack> {
    void onEnter(State, Event event) override {
        if (std::exchange(_is_told, true)) return;  // the answer comes again after a lost link
        const bool is_replay = createParam().get(Param::sync_worker_type) == LogicMatchConst::SyncWorkerType::replay;
        matchScreens().ApplyEndResult(LogicEvent::getValue<Packet>(event), is_replay);
    }

    void update() override {
        const Packet& second_ack = syncWorker().getMatchEndSecondAck();
        if (!second_ack) return changeState(StateType::wait_match_end_second_ack);
        changeState(StateType::match_end_second_ack, second_ack);
    }

    bool _is_told = false;
};

class State_WaitMatchEndSecondAck : public FlowState<StateType::wait_match_end_second_ack> {
    void onEnter(State, Event) override {
        reconnectOnDisconnect();  // and hears both answers again
        awaitSuccess(TcpMessageID::MatchEndSecondAck, [this](const Packet& second_ack) {
            syncWorker().setMatchEndSecondAck(second_ack);
            changeState(StateType::match_end_second_ack, second_ack);
        });
    }

    // After a lost link the answer comes again, and earlier than this state.
    void onExit(State) override { link().removeHandler(TcpMessageID::MatchEndSecondAck); }
};

class State_MatchEndSecondAck : public FlowState<StateType::match_end_second_ack> {
    void onEnter(State, Event event) override {
        ignoreDisconnect();
        const Packet& second_ack = LogicEvent::getValue<Packet>(event);
        if (wasPlayedHere())
            PlayerServices::takeRewards(
                *TcpMapPacketExtention::getPlayerAck(*second_ack, getClient().getPlayerMemberID()));
        matchScreens().StartShow(second_ack);
    }

    void update() override { changeState(StateType::noop); }

    // A recorded result is old, or somebody else's.
    bool wasPlayedHere() const {
        const int type = createParam().get(Param::sync_worker_type);
        return type != LogicMatchConst::SyncWorkerType::replay && type != LogicMatchConst::SyncWorkerType::watch;
    }
};

// Until a screen deletes the client.
class State_Noop : public FlowState<StateType::noop> {
public:
    int getPrevStateType() const { return _prev_state_type; }

private:
    void onEnter(State prev_state, Event) override { _prev_state_type = prev_state ? prev_state->getType() : 0; }

    int _prev_state_type = 0;
};

// ---- errors

class State_Error : public FlowState<StateType::error> {
    void onEnter(State prev_state, Event event) override {
        engine::deviceSettings().multi_touch = false;
        if (getClient().getTcpClient()) link().disconnect();
        _error_state = prev_state ? prev_state->getType() : 0;
        _error_code = LogicEvent::getValue<int>(event);

        const MatchScreens::Done clean_up = whileCurrent([this] { cleanUp(); });
        if (!createParam().get(Param::show_error_popup, true)) return clean_up();
        if (createParam().get(Param::match_type) == GameConst::MatchType::tutorial)
            return showPopup("ERROR_CLIENT_SESSION_INVALID", [] { engine::Loop::current().quit(); });
        // The match goes on. The lobby says that the player must log in again, which leads back into it.
        if (_error_code == NetConst::ErrorCode::CLIENT_SESSION_INVALID) return clean_up();
        // Here, too: the link may be back by the time the box is closed, and from the lobby nothing leads into it.
        if (_error_code == NetConst::ErrorCode::MATCH_RECONNECT_MAX_TRY_COUNT || mayHaveBegun())
            return showPopup([] { matchScreens().logInAgain(); });
        showPopup(clean_up);
    }

    // The link was lost when the match was about to begin, which it does as the last player enters. In a room, the
    // guest may not even have come.
    bool mayHaveBegun() const {
        return (_error_state == StateType::enter_room || _error_state == StateType::wait_match_start) &&
               _error_code == NetConst::ErrorCode::TCP_DISCONNECTED &&
               createParam().get(Param::start_state_type) == StateType::open_search_ui;
    }

    std::string_view reason() const {
        using namespace NetConst::ErrorCode;
        switch (_error_code) {
            case INVALID_ROOM_ID:
            case ROOM_ENTER_FAIL:
                if (_error_state == StateType::enter_room) return "ERROR_MATCH_TOO_LATE";
                break;
            case MATCH_ENTER_TIMEOUT:
                return "ERROR_MATCH_NOBODY_CAME";
            case MATCH_USER_CANCEL:
                return "ERROR_MATCH_ROOM_CLOSED";
            case MATCH_USER_DENY_FRIENDSHIP_MATCH:
                return "ERROR_MATCH_DECLINED";
            case MATCH_RECONNECT_FAIL:
                return "ERROR_MATCH_OVER";
            case MATCH_RECONNECT_MAX_TRY_COUNT:
            case TCP_DISCONNECTED:
            case TCP_CONNECT_FAIL:
                return "INFO_INTERNET_CONNECTION_ERROR";
        }
        return isWithoutAnswer(_error_code) ? "INFO_INTERNET_CONNECTION_ERROR" : "ERROR_MATCH_COMMON_DESC";
    }

    void showPopup(const MatchScreens::Done& action) const { showPopup(reason(), action); }
    void showPopup(std::string_view text_key, const MatchScreens::Done& action) const {
        UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, StringManager::FindUIString("ERROR_MATCH_COMMON_TITLE"),
                                StringManager::FormatUIString(text_key, _error_state, _error_code), action, action);
    }

    void cleanUp() const {
        const int next = createParam().get(Param::error_cleanup_type, StateType::error_goback_to_castle);
        if (next == -1) return getClient().deleteAtNextFrame();
        changeState(next);
    }

    int _error_state = 0;
    int _error_code = 0;
};

class State_Error_GoBackToCastle : public FlowState<StateType::error_goback_to_castle> {
    void onEnter(State, Event) override {
        engine::deviceSettings().multi_touch = false;
        if (!matchScreens().isHeldByMatchOver(&getClient())) getClient().deleteAtNextFrame();
        matchScreens().StartGoBackCastleAnimation(true, 0);
        matchScreens().Show(MatchScreens::Screen::UIAccount);
        SoundControl::PlayBGM_UI();
    }
};

}  // namespace

void createBattleStates(MatchClientFSM& fsm) {
    fsm.createStates<State_RunBattle_TcpNetworked, State_RequestMatchEnd, State_MatchEndFirstAck,
                     State_WaitMatchEndSecondAck, State_MatchEndSecondAck, State_Noop, State_Error,
                     State_Error_GoBackToCastle>();
}

}  // namespace tarnhold

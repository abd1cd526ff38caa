// Rooms that one player opens and another joins: private ones, a guild's friendly matches and its co-op matches.

#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "match/client/states/MatchClientStateBehaviourBase.h"
#include "match/client/states/States.h"
#include "net/api/HttpClient.h"

namespace tarnhold {
namespace {

using Room = MatchScreens::Room;

// Asks the game server for a room; its answer names the battle server. A refusal ends the client before the error
// state is entered, so the room's screen alone tells of it.
class RoomRequest : public MatchClientStateBehaviourBase {
protected:
    // Makes the callback for an opened room. The room kind is bound into it, so that the screen
    // knows which of its rooms the success or the error belongs to.
    AnswerCallback whenCreated(Room room) const {
        return whileCurrent([this, room](const MsgPackMessage& answer) {
            if (answer.failed()) {
                refuse(answer);
                return matchScreens().onCreateRoomFail(room, answer.error_code());
            }
            // Kept because the screen needs the server id as well, and connectTo stores only the
            // match id in the creation parameters.
            const MatchParams place = connectTo(answer);
            // The code that the other player joins with. It is stored before the screen is told,
            // since the call below reads it back from the parameters.
            createParam().put(Param::match_code, answer.get("match_code").get<std::string>(""));
            matchScreens().onCreateRoomSuccess(room, &getClient(), createParam().get(Param::match_code),
                                               place.get(Param::match_id), place.get(Param::server_id));
        });
    }

    // Makes the callback for a joined room. Unlike the opener, the joining player has sent neither
    // match type nor map, so both are taken from the answer.
    AnswerCallback whenJoined(Room room) const {
        return whileCurrent([this, room](const MsgPackMessage& answer) {
            if (answer.failed()) {
                refuse(answer);
                matchScreens().onJoinRoomFail(room, answer.error_code());
                // A guild's friendly match reports its refusal twice: to the room's screen and to
                // the callback of the match starter. The other kinds tell the screen only.
                if (room == Room::guildship) matchScreens().MatchStarterCallback(answer.error_code());
                return;
            }
            // Both must be stored before the connection is made: State_EnterRoom sends map_id from
            // these parameters, and the match type later decides how the logic room is built.
            createParam().put(Param::match_type, static_cast<int>(answer.getLong("match_type")));
            createParam().put(Param::map_id, static_cast<int>(answer.getLong("map_id")));
            connectTo(answer);
        });
    }

    // The co-op requests need request_match_dyn_param to be set in the creation parameters, as the
    // deck id is read out of it without a test.
    int deckID() const {
        return static_cast<int>(createParam().get(Param::request_match_dyn_param)->getLong(NetConst::Message_DeckID));
    }

private:
    // Hands the address on as the event of connect_to_battle_server. That state looks at the match
    // id in it: with 57 it goes on to enter_room, with 0 it would log in for a search instead. The
    // same id is stored in the creation parameters, where the building of the logic room looks for
    // it.
    MatchParams connectTo(const MsgPackMessage& answer) const {
        const MatchParams place = connectParamOf(answer);
        createParam().put(Param::match_id, place.get(Param::match_id));
        changeState(StateType::connect_to_battle_server, place);
        return place;
    }

    // The client is deleted at the next frame and not here, because the callers still go on to
    // tell the screen after this returns.
    void refuse(const MsgPackMessage& answer) const {
        fail(answer.error_code());
        getClient().deleteAtNextFrame();
    }
};

// ---- opening

class State_PrivateMatch_RequestCreateRoom : public FlowState<StateType::privatematch_request_createroom, RoomRequest> {
    // The opener chooses type and map, and both go out with the request; the player who joins gets
    // them back from the server.
    void onEnter(State, Event) override {
        HttpClient::PrivateMatch_CreateRoom(createParam().get(Param::match_type), createParam().get(Param::map_id),
                                            GameConst::client_code_version, whenCreated(Room::private_match));
    }
};

class State_GuildshipMatch_RequestCreateRoom
    : public FlowState<StateType::guildshipmatch_request_createroom, RoomRequest> {
    void onEnter(State, Event) override {
        const MatchParams& param = createParam();
        const auto chat = matchScreens().chatCursor();
        HttpClient::GuildshipMatch_CreateRoom(chat.last_chat_slot_id, chat.last_event_time,
                                              param.get(Param::guild_message), param.get(Param::match_type),
                                              param.get(Param::map_id), param.get(Param::hero_ref_id),
                                              GameConst::client_code_version, whenCreated(Room::guildship));
    }
};

// Differs from the friendly match in what it sends: a deck id stands where the other request has
// the map id.
class State_GuildshipCoop_RequestCreateRoom
    : public FlowState<StateType::guildshipcoop_request_createroom, RoomRequest> {
    void onEnter(State, Event) override {
        const MatchParams& param = createParam();
        const auto chat = matchScreens().chatCursor();
        HttpClient::GuildCoopPvEMatch_CreateRoom(
            chat.last_chat_slot_id, chat.last_event_time, param.get(Param::guild_message), param.get(Param::match_type),
            deckID(), param.get(Param::hero_ref_id), GameConst::client_code_version, whenCreated(Room::guild_coop));
    }
};

// ---- joining

class State_PrivateMatch_RequestJoinRoom : public FlowState<StateType::privatematch_request_joinroom, RoomRequest> {
    // The match code alone names the room. It has to be in the creation parameters before this
    // state is entered.
    void onEnter(State, Event) override {
        HttpClient::PrivateMatch_JoinRoom(createParam().get(Param::match_code), GameConst::client_code_version,
                                          whenJoined(Room::private_match));
    }
};

class State_GuildshipMatch_RequestJoinRoom : public FlowState<StateType::guildshipmatch_request_joinroom, RoomRequest> {
    void onEnter(State, Event) override {
        HttpClient::GuildshipMatch_JoinRoom(createParam().get(Param::match_code), GameConst::client_code_version,
                                            whenJoined(Room::guildship));
    }
};

// The one join request that carries a deck id: each of the two co-op players brings their own.
class State_GuildshipCoop_RequestJoinRoom : public FlowState<StateType::guildshipcoop_request_joinroom, RoomRequest> {
    void onEnter(State, Event) override {
        HttpClient::GuildCoopPvEMatch_JoinRoom(createParam().get(Param::match_code), deckID(),
                                               GameConst::client_code_version, whenJoined(Room::guild_coop));
    }
};

// ---- cancelling

// The server closes the room's links; the client ends whatever it answers.
class RoomCancel : public MatchClientStateBehaviourBase {
protected:
    // Called as an argument of the cancel request, so its first two steps are done before the
    // request goes out. By then neither a closing link nor a MatchCancelled notice, whose handler
    // State_ConnectToBattleServer has set, can turn the player's own cancel into an error.
    AnswerCallback whenCancelled() const {
        ignoreDisconnect();
        // There is no link yet if the room is cancelled before connect_to_battle_server has made
        // one.
        if (getClient().getTcpClient()) link().removeHandler(TcpMessageID::MatchCancelled);
        // The answer is not looked at, so a failed cancel ends the client too. The state goes to
        // noop first, as the client still lives until the next frame.
        return whileCurrent([this](const MsgPackMessage&) {
            changeState(StateType::noop);
            getClient().deleteAtNextFrame();
        });
    }
};

class State_PrivateMatch_CancelCreateRoom : public FlowState<StateType::privatematch_cancel_createroom, RoomCancel> {
    void onEnter(State, Event event) override {
        // The event must carry MatchParams with the server id and the match id. They are the two
        // values that onCreateRoomSuccess was given; the server id is not kept in the creation
        // parameters by the room states.
        const MatchParams& param = LogicEvent::getValue<MatchParams>(event);
        HttpClient::PrivateMatch_CancelRoom(param.get(Param::server_id), param.get(Param::match_id), whenCancelled());
    }
};

// The server knows the player's room, of either kind.
class GuildRoomCancel : public RoomCancel {
    void onEnter(State, Event) override {
        const auto chat = matchScreens().chatCursor();
        HttpClient::GuildshipMatch_CancelRoom(chat.last_chat_slot_id, chat.last_event_time, whenCancelled());
    }
};

// Empty on purpose: the two states differ in their StateType only, and GuildRoomCancel does the
// work for both.
class State_GuildshipMatch_CancelCreateRoom
    : public FlowState<StateType::guildshipmatch_cancel_createroom, GuildRoomCancel> {};
class State_GuildshipCoop_CancelCreateRoom
    : public FlowState<StateType::guildshipcoop_cancel_createroom, GuildRoomCancel> {};

// ---- starting

// The search screen opens only now, to play the intro.
class RoomIntro : public IntroState {
protected:
    // Two steps in a row: the intro is asked for only when the opening animation has called back,
    // and ready_match is begun from the end of the intro.
    void openAndPlayIntro() const {
        matchScreens().StartOpenAnimation_NewMatchClient(&getClient(), whileCurrent([this] {
            matchScreens().NewMatchClient_ShowMatchStartUI(&getClient(), thenBegin(StateType::ready_match));
        }));
    }
};

class State_PrivateMatch_ShowMatchStart : public FlowState<StateType::privatematch_show_match_start, RoomIntro> {
    void onEnter(State, Event) override {
        // The room's screen is told before the search screen starts to open over it.
        matchScreens().onMatchStarted();
        openAndPlayIntro();
    }
};

class State_GuildshipMatch_CoopMatchStart : public FlowState<StateType::guildshipmatch_coop_match_start, RoomIntro> {
    void onEnter(State, Event) override {
        // The co-op room has its own info screen, which has to go before the search screen opens.
        matchScreens().Hide(MatchScreens::Screen::UICoopInfo);
        openAndPlayIntro();
    }
};

}  // namespace

// A state that is missing from these lists is not made for the machine, so a new room state has to
// be added here too.
void createRoomStates(MatchClientFSM& fsm) {
    fsm.createStates<State_PrivateMatch_RequestCreateRoom, State_PrivateMatch_RequestJoinRoom,
                     State_PrivateMatch_ShowMatchStart, State_PrivateMatch_CancelCreateRoom>();
    fsm.createStates<State_GuildshipMatch_RequestCreateRoom, State_GuildshipMatch_RequestJoinRoom,
                     State_GuildshipMatch_CancelCreateRoom>();
    fsm.createStates<State_GuildshipCoop_RequestCreateRoom, State_GuildshipCoop_RequestJoinRoom,
                     State_GuildshipCoop_CancelCreateRoom, State_GuildshipMatch_CoopMatchStart>();
}

}  // namespace tarnhold

#pragma once

#include "core/constants/MatchConst.h"
#include "engine/objects/Component.h"
#include "match/client/MatchClientConst.h"
#include "match/sim/LogicEventBridge.h"

namespace tarnhold {

// One match on the screen, from the search for an opponent to its result: the flow, the link to the battle server,
// the simulated room, the field that shows it and the player's input. MatchClientFactory makes it.
class MatchClient : public engine::Component {
public:
    // The match type that a screen is about to create a client for.
    static inline int prepare_match_type = 0;

    MatchClient();
    ~MatchClient() override;

    // ---- life
    void init(MatchParams create_param, Shared<MatchClientFogCache> fog_cache);
    // Builds the field, still hidden.
    void bindLogicMatchRoom(Shared<LogicMatchRoom> room);
    void start();
    // Destroys the client with its link and field. A second call does nothing.
    void delete_();
    // The same from inside a state.
    void deleteAtNextFrame() { _will_delete_next_update = true; }

    // ---- for screens
    // The cancel button of the search.
    void cancelMatch();
    // Back to the lobby, for spectators.
    void stopWatching();
    // That of a room's host, with what onCreateRoomSuccess has told; one of the three StateType::..._cancel_createroom.
    void cancelRoom(int state_type, int server_id, std::int64_t match_id);
    // A LogicEventConst::Brain event of every brain.
    void registerUIEvent(int type, const LogicEventHandler& callback);
    void OnFadeIn_Coop(const Shared<LogicEvent>& event);
    void OnFadeOut_Coop(const Shared<LogicEvent>& event);

    // ---- parts; none until they are made
    MatchParams& getCreateParam() { return _create_param; }
    const MatchParams& getCreateParam() const { return _create_param; }
    MatchClientFSM& getFSM() const { return *_fsm; }
    int getStateType() const;  // 0 before the first frame
    const Shared<MatchTcpClient>& getTcpClient() const { return _tcp_client; }
    void setTcpClient(Shared<MatchTcpClient> client) { _tcp_client = std::move(client); }
    const Shared<LogicMatchRoom>& getLogicMatchRoom() const { return _logic_match_room; }
    // none when the room is of another class
    template <class T>
    Ptr<T> getLogicMatchRoom() const {
        return dynamic_cast<T*>(_logic_match_room.get());
    }
    engine::Ref<MatchClientField> getField() const { return _field; }
    const Shared<MatchClientActorFactory>& getActorFactory() const { return _actor_factory; }
    const Shared<MatchClientFogCache>& getFogCache() const { return _fog_cache; }
    const Shared<MatchClientInputModule>& getInputModule() const { return _input_module; }
    const Shared<MatchClientCardHelper>& getCardHelper() const { return _card_helper; }
    // none in replays, previews and watched matches
    const Shared<MatchClient_PlayEventMaker>& getPlayEventMaker() const { return _play_event_maker; }

    // ---- once the room is bound
    const LogicMatchRoomCreateInfo& getCreateInfo() const;
    Const::MatchType getMatchType() const;
    bool isPreview() const;
    int getPlayerMemberID() const;  // -1 for a client that is no member
    Const::TeamType getPlayerTeamType() const;
    Const::TeamType getOpponentTeamType() const;
    LogicMatchBrain& getPlayerBrain() const;
    // The player's castle is always below: for team 1 the field is turned by half a turn.
    bool isMirror() const { return _is_mirror; }

    void onFixedStep() override;
    void onFrame() override;
    void onDestroyed() override;

private:
    void createField();
    void onCustomPlayEvent(const Shared<LogicEvent>& event);
    void processCustomEventCameraWork(const PlayEvent& event);
    bool returnsToLobbyUnseen() const;
    void release();
    void deleteTcpClient();
    void deleteField();

    MatchParams _create_param;
    Shared<MatchClientFogCache> _fog_cache;
    Shared<MatchTcpClient> _tcp_client;
    Shared<LogicMatchRoom> _logic_match_room;
    Shared<MatchClientFSM> _fsm;
    Shared<MatchClientActorFactory> _actor_factory;
    Shared<MatchClientInputModule> _input_module;
    Shared<MatchClientCardHelper> _card_helper;
    Shared<MatchClient_PlayEventMaker> _play_event_maker;
    Shared<MatchClient_EventRecorder> _event_recorder;
    engine::Ref<MatchClientField> _field;
    bool _is_mirror = false;
    bool _will_delete_next_update = false;
    bool _deleted = false;
};

}  // namespace tarnhold

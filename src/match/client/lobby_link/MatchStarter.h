/*
 * Declares the component that brings a player into a match, and the listener that follows it. One
 * instance holds the state of one start at a time, and a new start takes over the listener and
 * fields of the last. Each public Start method fills the fields its path needs, then either sends
 * an HTTP request, connects, or waits on an open link. Private handlers carry it on until the
 * callback reports the result.
 */
#pragma once

#include <string>

#include "core/codec/MsgPackMessage.h"
#include "core/constants/MatchConst.h"
#include "engine/loop/Routine.h"
#include "engine/objects/Component.h"
#include "net/api/RequestBuilder.h"

namespace tarnhold {

class TcpMapPacket;

// Hears how a start goes on. It must live until the start has ended.
class MatchStarterListener {
public:
    virtual ~MatchStarterListener() = default;
    // Comes once the server has granted a StartMatch request, before the link is opened;
    // StartTeamMatch calls it at once.
    virtual void RequestMatchAck() {}
    virtual void OnConnectedToBattleServer() {}
    // Receives one of the Step_ values below. Numbers can be left out, so don't expect each to
    // follow the last.
    virtual void OnChangeStep(int step) {}
    // 1: the match has started, or the room is there; else an error code.
    virtual void MatchStarterCallback(int result) = 0;
    // Tells whether TryCancel would work now, for instance to show or hide a button.
    virtual void MatchCancelable(bool cancelable) {}
};

// Takes a player from a request to the start message of the match over the lobby's link, without a match client.
class MatchStarter : public engine::Component {
public:
    using Listener = Ptr<MatchStarterListener>;

    // A search that finds its match on the same server goes 1, 2, 3, 4, 6, 7, 8; a move to another
    // server adds 5 after 4. When the match is known from the request, it goes 1, 2, 6, 7, 8.
    static constexpr int Step_RequestMatch = 1, Step_ConnectToServer = 2, Step_WaitMatch = 3, Step_MatchedNotify = 4,
                         Step_RedirectToServer = 5, Step_TryEnterRoom = 6, Step_WaitMatchStart = 7,
                         Step_MatchStarted = 8, Step_PrepareAIData = 9;

    // Once the lobby's link is there.
    static void InitSingleton(engine::Ref<engine::Node> node);
    static engine::Ref<MatchStarter> instance() { return _instance; }

    // dynm_params may be null, in which case an empty message is sent.
    void StartMatch(Const::MatchType match_type, int map_id, int hero, int bot_hero, int bot_id, int bot_difficulty,
                    Listener listener, Shared<MsgPackMessage> dynm_params);
    // Waits on the link of a waiting room for its match.
    void StartTeamMatch(Const::MatchType match_type, int hero, int estimate_time, Listener listener);
    void Start_FriendshipRequest(int friend_user_id, std::string friend_firebase_token, int hero, int map_id,
                                 std::string request_msg, std::string noti_title, std::string noti_message,
                                 std::string noti_sound, std::string noti_icon, std::string noti_data,
                                 Listener listener);
    // Sends no HTTP request, so the match id and address must be valid when passed in.
    void Start_FriendshipConfirm(std::int64_t match_id, int hero, int map_id, std::string server_addr, int server_port,
                                 Listener listener);
    // These three end with the room's address; Start_PrivateMatch_EnterRoom goes there.
    void Start_PrivateMatch_CreateRoom(Const::MatchType match_type, int map_id, int hero_id, Listener listener);
    void Start_PrivateMatch_JoinRoom(std::string match_code, int hero, Listener listener);
    void Start_GuildShip_Join(std::string match_code, int hero, Listener listener);
    void Start_PrivateMatch_EnterRoom(Listener listener);
    // Goes on to the room by itself once the answer is there, without
    // Start_PrivateMatch_EnterRoom.
    void Start_GuildShipRequest(int lastset_slot_id, DateTime lastset_event_time, std::string message,
                                Const::MatchType match_type, int map_id, int hero_id, Listener listener);

    // What a player is told when the server has cancelled the room for that reason.
    static int errorOfCancel(int end_reason);

    void TryCancel();
    // Reports the result even when no start is active, as the return from a pause needs, but
    // leaves the link open.
    void EndStartMatch(int result);
    void SetEstimateTime(int estimate_time) { _estimate_time = estimate_time; }
    void SetStep(int step);
    void SetCancelable(bool cancelable);

    Const::MatchType match_type() const { return _match_type; }
    std::int64_t match_id() const { return _match_id; }
    const std::string& match_code() const { return _match_code; }
    int map_id() const { return _map_id; }
    int hero() const { return _hero; }
    int server_id() const { return _server_id; }
    const std::string& server_addr() const { return _server_addr; }
    int server_port() const { return _server_port; }
    int client_code_version() const;
    int step() const { return _step; }
    int estimate_time() const { return _estimate_time; }  // seconds; -1: not known yet
    bool is_active() const { return _is_active; }
    // Set just before Step_MatchStarted is reported. It is not cleared by a new start, so until
    // then it may hold the previous match's message.
    const Shared<TcpMapPacket>& match_start() const { return _match_start; }

    void onFrame() override;
    void onPause(bool paused) override;

private:
    using Packet = Shared<TcpMapPacket>;

    void Init();
    void listen(int msg_id, void (MatchStarter::*handler)(const Packet&));
    void activate(Listener listener);
    void begin(Const::MatchType match_type, int map_id, int hero, Listener listener);
    void beginRequest(Const::MatchType match_type, int map_id, int hero, Listener listener);
    AnswerCallback whenGranted(AnswerCallback next);
    void takeRoom(const MsgPackMessage& answer);
    // The completion decides the path: OnConnected logs in to wait for a match,
    // OnConnected_Redirect enters the room of _match_id.
    void connect(void (MatchStarter::*completion)(int));
    void giveUp(int result);
    bool endsWithFailure(const TcpMapPacket& message);

    void OnConnected(int result);
    void OnLoginAck(const Packet& ack);
    void OnMatchedNotify(const Packet& notice);
    void OnConnected_Redirect(int result);
    engine::Routine enterRoomSoon();
    void enterRoom();
    void OnEnterRoomAck(const Packet& ack);
    void OnMatchStart(const Packet& message);
    void OnMatchCancelled(const Packet& notice);
    void OnQuickMatchCancelled(const Packet& notice);
    void OnCompletedMatchInfo(const Packet& notice);
    // A link lost without an active start leaves no mark; otherwise onFrame ends the start.
    void OnDisconnected() { _tcp_disconnected = _is_active; }

    static inline engine::Ref<MatchStarter> _instance;

    Listener _listener;
    Const::MatchType _match_type{};
    // 0 in a granted answer means that the match has yet to be searched for.
    std::int64_t _match_id = 0;
    std::string _match_code;
    int _server_id = 0;
    std::string _server_addr;
    int _server_port = 0;
    int _refdata_revision = 0;
    int _map_id = 0, _hero = 0;
    int _bot_hero = 0, _bot_id = 0, _bot_difficulty = 0;
    int _estimate_time = 0;
    int _step = 0;
    Shared<TcpMapPacket> _match_start;
    bool _is_active = false;
    bool _cancelable = false;
    bool _tcp_disconnected = false;
    // Set when a pause breaks off a start, and used up when the app returns.
    bool _cancel_at_next_app_active = false;
};

}  // namespace tarnhold

/*
 * Carries a player's start from the HTTP request through the TCP link to the match's start
 * message. A granted request yields a battle server address; the start then either logs in and
 * waits to be matched, or goes straight to a known room. Server messages drive the later steps
 * through the handlers set in Init, and EndStartMatch reports the end. _is_active marks a start
 * under way: HTTP answers, cancel notices and lost links are ignored without it.
 */
#include "match/client/lobby_link/MatchStarter.h"

#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "engine/objects/Node.h"
#include "match/client/MatchClientFactory.h"
#include "net/api/HttpClient.h"
#include "net/tcp/TcpClient.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

void MatchStarter::InitSingleton(engine::Ref<engine::Node> node) {
    _instance = node->add<MatchStarter>();
    _instance->Init();
}

void MatchStarter::Init() {
    listen(TcpMessageID::LoginAck, &MatchStarter::OnLoginAck);
    listen(TcpMessageID::MatchedNotify, &MatchStarter::OnMatchedNotify);
    listen(TcpMessageID::EnterRoomAck, &MatchStarter::OnEnterRoomAck);
    listen(TcpMessageID::MatchStart, &MatchStarter::OnMatchStart);
    listen(TcpMessageID::MatchCancelled, &MatchStarter::OnMatchCancelled);
    listen(TcpMessageID::QuickMatchMakingExpired, &MatchStarter::OnQuickMatchCancelled);
    listen(TcpMessageID::WaitingRoomForceLeaveInfo, &MatchStarter::OnQuickMatchCancelled);
    listen(TcpMessageID::WaitingRoomCompleteMatchInfo, &MatchStarter::OnCompletedMatchInfo);
    TcpClient::instance()->AddDisconnectHandler({this, 0, [self = engine::Ref(this)] {
                                                     if (self) self->OnDisconnected();
                                                 }});
}

void MatchStarter::listen(int msg_id, void (MatchStarter::*handler)(const Packet&)) {
    // The handler may outlive this component, so it holds a Ref and checks it before the call.
    const auto hear = [self = engine::Ref(this), handler](const Shared<TcpMessage>& message) {
        if (self) (*self.*handler)(std::dynamic_pointer_cast<TcpMapPacket>(message));
    };
    TcpClient::instance()->AddHandler(msg_id, {this, msg_id, hear});
}

int MatchStarter::client_code_version() const {
    // The version follows the current match type, so the starts set the type before they ask for
    // it. A join by code asks while the type is still unknown, as takeRoom sets it only from the
    // answer.
    return MatchClientFactory::getClientCodeVersion(_match_type);
}

// ---- the ways in

void MatchStarter::StartMatch(Const::MatchType match_type, int map_id, int hero, int bot_hero, int bot_id,
                              int bot_difficulty, Listener listener, Shared<MsgPackMessage> dynm_params) {
    beginRequest(match_type, map_id, hero, listener);
    _bot_hero = bot_hero;
    _bot_id = bot_id;
    _bot_difficulty = bot_difficulty;
    _estimate_time = -1;
    if (!dynm_params) dynm_params = makeShared<MsgPackMessage>();
    HttpClient::RequestMatch(
        match_type, std::move(dynm_params), client_code_version(), whenGranted([this](const MsgPackMessage& answer) {
            // Half of the server's estimate is kept, in whole numbers: 45 becomes 22.
            _estimate_time = static_cast<int>(answer.getLong("estimate_time")) / 2;
            _listener->RequestMatchAck();
            // whenGranted has just stored the match id. With 0 the match has yet to be found, so
            // the player logs in and waits for OnMatchedNotify; with any other id the room exists
            // and is entered directly.
            connect(_match_id == 0 ? &MatchStarter::OnConnected : &MatchStarter::OnConnected_Redirect);
        }));
}

void MatchStarter::StartTeamMatch(Const::MatchType match_type, int hero, int estimate_time, Listener listener) {
    // No request is sent: the map id stays as it was, and the start begins at Step_WaitMatch.
    // OnCompletedMatchInfo later brings the address of the match.
    begin(match_type, _map_id, hero, listener);
    _bot_hero = GameConst::Hero::random_hero_ref_id;
    _bot_id = _bot_difficulty = 0;
    _estimate_time = estimate_time;
    SetStep(Step_WaitMatch);
    SetCancelable(true);
    _listener->RequestMatchAck();
}

void MatchStarter::Start_FriendshipRequest(int friend_user_id, std::string friend_firebase_token, int hero, int map_id,
                                           std::string request_msg, std::string noti_title, std::string noti_message,
                                           std::string noti_sound, std::string noti_icon, std::string noti_data,
                                           Listener listener) {
    beginRequest(GameConst::MatchType::friendship, map_id, hero, listener);
    HttpClient::Friend_InviteFriendshipMatch(map_id, friend_user_id, friend_firebase_token, hero, request_msg,
                                             noti_title, noti_message, noti_sound, noti_icon, noti_data,
                                             client_code_version(), whenGranted([this](const MsgPackMessage& answer) {
                                                 userData().PostProcess_InviteFriendshipMatch(answer);
                                                 connect(&MatchStarter::OnConnected_Redirect);
                                             }));
}

void MatchStarter::Start_FriendshipConfirm(std::int64_t match_id, int hero, int map_id, std::string server_addr,
                                           int server_port, Listener listener) {
    beginRequest(GameConst::MatchType::friendship, map_id, hero, listener);
    // The caller already knows the match and its server, so the fields that whenGranted would fill
    // are set by hand before connect() reads them.
    _match_id = match_id;
    _server_addr = std::move(server_addr);
    _server_port = server_port;
    SetStep(Step_ConnectToServer);
    connect(&MatchStarter::OnConnected_Redirect);
}

void MatchStarter::Start_PrivateMatch_CreateRoom(Const::MatchType match_type, int map_id, int hero_id,
                                                 Listener listener) {
    beginRequest(match_type, map_id, hero_id, listener);
    HttpClient::PrivateMatch_CreateRoom(match_type, map_id, client_code_version(),
                                        whenGranted([this](const MsgPackMessage& answer) {
                                            _match_code = answer.get("match_code").get<std::string>("");
                                            // Success here means only that the room exists. No
                                            // link is opened, and the start stays active with the
                                            // match id and address stored for
                                            // Start_PrivateMatch_EnterRoom.
                                            _listener->MatchStarterCallback(NetConst::Result_OK);
                                        }));
}

void MatchStarter::Start_PrivateMatch_JoinRoom(std::string match_code, int hero, Listener listener) {
    // Type and map are unknown until the answer arrives; takeRoom then replaces both.
    beginRequest(GameConst::MatchType::unknown, 0, hero, listener);
    _match_code = std::move(match_code);
    HttpClient::PrivateMatch_JoinRoom(_match_code, client_code_version(),
                                      whenGranted([this](const MsgPackMessage& answer) {
                                          takeRoom(answer);
                                          _listener->MatchStarterCallback(NetConst::Result_OK);
                                      }));
}

void MatchStarter::Start_GuildShip_Join(std::string match_code, int hero, Listener listener) {
    beginRequest(GameConst::MatchType::unknown, 0, hero, listener);
    _match_code = std::move(match_code);
    HttpClient::GuildshipMatch_JoinRoom(_match_code, client_code_version(),
                                        whenGranted([this](const MsgPackMessage& answer) {
                                            userData().SyncData(answer);
                                            takeRoom(answer);
                                            SetCancelable(true);
                                            _listener->MatchStarterCallback(NetConst::Result_OK);
                                        }));
}

void MatchStarter::Start_PrivateMatch_EnterRoom(Listener listener) {
    // Uses activate rather than begin, which would overwrite the type, map and hero that the
    // earlier create or join has stored.
    activate(listener);
    SetStep(Step_ConnectToServer);
    SetCancelable(false);
    connect(&MatchStarter::OnConnected_Redirect);
}

void MatchStarter::Start_GuildShipRequest(int lastset_slot_id, DateTime lastset_event_time, std::string message,
                                          Const::MatchType match_type, int map_id, int hero_id, Listener listener) {
    beginRequest(match_type, map_id, hero_id, listener);
    HttpClient::GuildshipMatch_CreateRoom(lastset_slot_id, lastset_event_time, std::move(message), match_type, map_id,
                                          hero_id, client_code_version(),
                                          whenGranted([this](const MsgPackMessage& answer) {
                                              userData().SyncData(answer);
                                              _match_code = answer.get("match_code").get<std::string>("");
                                              connect(&MatchStarter::OnConnected_Redirect);
                                          }));
}

void MatchStarter::activate(Listener listener) {
    _listener = listener;
    _is_active = true;
    // Clears what an earlier start left behind; otherwise its lost link or its pause could end the
    // new one.
    _tcp_disconnected = _cancel_at_next_app_active = false;
}

void MatchStarter::begin(Const::MatchType match_type, int map_id, int hero, Listener listener) {
    activate(listener);
    _match_type = match_type;
    _map_id = map_id;
    _hero = hero;
    _refdata_revision = RefDataManager::getCSRevision();
}

void MatchStarter::beginRequest(Const::MatchType match_type, int map_id, int hero, Listener listener) {
    // The listener must be set first, because SetStep and SetCancelable report to it.
    begin(match_type, map_id, hero, listener);
    SetStep(Step_RequestMatch);
    SetCancelable(false);
}

// Every answer of the game server names a battle server, and a match unless it has yet to be searched for.
AnswerCallback MatchStarter::whenGranted(AnswerCallback next) {
    // Wraps the part of a request that differs between the starts. An answer that comes after the
    // start has ended is dropped, and a failed one ends the start. Otherwise the match id and
    // address are stored before next runs, so next may call connect() at once.
    return [this, self = engine::Ref(this), next](const MsgPackMessage& answer) {
        if (!self || !_is_active) return;
        if (answer.failed()) return EndStartMatch(answer.error_code());
        _match_id = answer.getLong("match_id");
        _server_id = static_cast<int>(answer.getLong("server_id"));
        _server_addr = answer.get("server_addr").get<std::string>("");
        _server_port = static_cast<int>(answer.getLong("server_port"));
        SetStep(Step_ConnectToServer);
        next(answer);
    };
}

void MatchStarter::takeRoom(const MsgPackMessage& answer) {
    _match_type = Const::MatchType{static_cast<int>(answer.getLong("match_type"))};
    _map_id = static_cast<int>(answer.getLong("map_id"));
}

// ---- the battle server

void MatchStarter::connect(void (MatchStarter::*completion)(int)) {
    const auto http = HttpClient::instance();
    TcpClient::instance()->ConnectToServer(_server_addr, _server_port, http->client_id(), http->session_id(),
                                           [self = engine::Ref(this), completion](int result) {
                                               if (self) (*self.*completion)(result);
                                           });
}

// When this returns true the start has already ended and the listener knows, so the caller has
// only to return.
bool MatchStarter::endsWithFailure(const TcpMapPacket& message) {
    if (message.getResult() == NetConst::Result_OK) return false;
    EndStartMatch(message.getResult());
    return true;
}

void MatchStarter::OnConnected(int result) {
    if (result != NetConst::Result_OK) return EndStartMatch(result);
    // OnLoginAck takes over from here. The revision is the one read when the start began, not a
    // fresh one.
    TcpClient::instance()->LoginReq(_match_type, client_code_version(), _refdata_revision);
}

void MatchStarter::OnLoginAck(const Packet& ack) {
    if (endsWithFailure(*ack)) return;
    SetStep(Step_WaitMatch);
    _listener->OnConnectedToBattleServer();
    // Waiting for an opponent is the stretch in which TryCancel works; OnMatchedNotify closes it
    // again.
    SetCancelable(true);
}

void MatchStarter::OnMatchedNotify(const Packet& notice) {
    // Cancelling is closed off before anything else, so the player can't leave between being
    // matched and entering the room.
    SetCancelable(false);
    SetStep(Step_MatchedNotify);
    _match_id = notice->get<std::int64_t>("match_id");
    // If address and port are both those of the current link, the room is entered over it. If only
    // the port differs, say 9001 instead of 9000, the link is closed and a new one opened.
    if (notice->get<std::string>("server_addr") == _server_addr && notice->get<int>("port") == _server_port) {
        SetStep(Step_TryEnterRoom);
        return enterRoom();
    }
    _server_addr = notice->get<std::string>("server_addr");
    _server_port = notice->get<int>("port");
    SetStep(Step_RedirectToServer);
    TcpClient::instance()->Disconnect();
    connect(&MatchStarter::OnConnected_Redirect);
}

void MatchStarter::OnCompletedMatchInfo(const Packet& notice) {
    if (!_is_active) return;
    _server_addr = notice->get<std::string>("server_addr");
    // The port is called server_port in this message, but port in the one OnMatchedNotify reads.
    _server_port = notice->get<int>("server_port");
    _server_id = notice->get<int>("server_id");
    _match_id = notice->get<std::int64_t>("match_id");
    TcpClient::instance()->Disconnect();
    SetCancelable(false);
    connect(&MatchStarter::OnConnected_Redirect);
}

void MatchStarter::OnConnected_Redirect(int result) {
    if (result != NetConst::Result_OK) return EndStartMatch(result);
    SetStep(Step_TryEnterRoom);
    // The step is reported at once, while the request itself follows half a second later and uses
    // the fields as they stand then.
    engine::start(engine::root(), enterRoomSoon());
}

engine::Routine MatchStarter::enterRoomSoon() {
    co_await engine::Seconds{0.5};
    enterRoom();
}

void MatchStarter::enterRoom() {
    TcpClient::instance()->EnterRoomReq(_match_id, _hero, _map_id, _bot_hero, _bot_id, _bot_difficulty);
}

void MatchStarter::OnEnterRoomAck(const Packet& ack) {
    using namespace GameConst::MatchType;
    constexpr int rooms[] = {friendship, private_normal, private_casual, guildship_normal, guildship_casual};
    if (endsWithFailure(*ack)) return;
    // Starts that log in hear this from OnLoginAck. The types listed in rooms hear it here, once
    // the room has accepted the player.
    if (std::ranges::count(rooms, _match_type)) _listener->OnConnectedToBattleServer();
    SetStep(Step_WaitMatchStart);
}

void MatchStarter::OnMatchStart(const Packet& message) {
    if (endsWithFailure(*message)) return;
    // Stored before the step and the end are reported, so a listener can read match_start() from
    // either call.
    _match_start = message;
    // In training the member at index 1 is given the soldier's name from the string tables.
    if (_match_type == GameConst::MatchType::training)
        message->getRecords<MatchStartMember>("array_member").at(1)->user_data->name =
            StringManager::GetName(Const::ActorID_Soldier);
    SetStep(Step_MatchStarted);
    // Ending the start also clears _is_active, so a link lost from now on is no longer reported as
    // a failed start.
    EndStartMatch(NetConst::Result_OK);
}

// ---- the ways out

void MatchStarter::TryCancel() {
    // Does nothing while cancelling is closed, for example during the request or once a match is
    // found.
    if (_cancelable) giveUp(NetConst::ErrorCode::MATCH_USER_CANCEL);
}

int MatchStarter::errorOfCancel(int end_reason) {
    using namespace GameConst::MatchEndReason;
    using namespace NetConst::ErrorCode;
    // Reasons without an error of their own become MATCH_NOT_STARTED.
    return end_reason == wait_enter_timeout           ? MATCH_ENTER_TIMEOUT
           : end_reason == user_cancel                ? MATCH_USER_CANCEL
           : end_reason == user_deny_friendship_match ? MATCH_USER_DENY_FRIENDSHIP_MATCH
                                                      : MATCH_NOT_STARTED;
}

void MatchStarter::OnMatchCancelled(const Packet& notice) {
    if (_is_active) giveUp(errorOfCancel(notice->get<int>("end_reason")));
}

void MatchStarter::OnQuickMatchCancelled(const Packet& notice) {
    // The cause goes to the listener as it came, without the translation that OnMatchCancelled
    // makes.
    if (_listener && _is_active) giveUp(notice->get<int>("expire_cause"));
}

void MatchStarter::onFrame() {
    // OnDisconnected only leaves a mark, and the start ends here on the next frame. If giveUp
    // closes the link, the start has already ended by then, so the listener does not also hear
    // TCP_DISCONNECTED.
    if (std::exchange(_tcp_disconnected, false) && _is_active) EndStartMatch(NetConst::ErrorCode::TCP_DISCONNECTED);
}

// Nobody else waits for a challenge.
void MatchStarter::onPause(bool paused) {
    if (!paused) {
        // The exchange lets only the first return after such a pause report the cancel.
        if (std::exchange(_cancel_at_next_app_active, false))
            giveUp(NetConst::ErrorCode::MATCH_USER_CANCEL_BY_APP_PAUSE);
    } else if (_is_active && _match_type != GameConst::MatchType::challenge) {
        // Cleared before the link is closed, so OnDisconnected does not count this as a lost link.
        // The listener hears nothing until the app is back.
        _is_active = false;
        _cancel_at_next_app_active = true;
        TcpClient::instance()->Disconnect();
    }
}

void MatchStarter::giveUp(int result) {
    TcpClient::instance()->Disconnect();
    EndStartMatch(result);
}

void MatchStarter::EndStartMatch(int result) {
    // Both flags fall before the callback, so a listener may begin a new start from inside it
    // without having that start marked as ended.
    _is_active = _cancelable = false;
    if (_listener) _listener->MatchStarterCallback(result);
}

void MatchStarter::SetStep(int step) {
    // Stored before the listener is told, so step() already gives the new value during the call.
    // The listener may still be null if no start has been made.
    _step = step;
    if (_listener) _listener->OnChangeStep(step);
}

void MatchStarter::SetCancelable(bool cancelable) {
    _cancelable = cancelable;
    if (_listener) _listener->MatchCancelable(cancelable);
}

}  // namespace tarnhold

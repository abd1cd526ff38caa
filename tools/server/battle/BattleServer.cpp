/*
 * Accepts the game connections, brings players together into matches and drives the rooms in which
 * they play. A message arrives at onMessage(), which answers it, puts the sender into a queue or a
 * waiting room, or hands it to the room the connection belongs to. The clock does the rest: each
 * frame it forms matches from the queues, steps the rooms and drops the finished ones. No lock
 * guards the queues, rooms and connections, so calls from outside must not overlap with the
 * handlers of the io_context.
 */
#include "server/battle/BattleServer.h"

#include <algorithm>
#include <asio.hpp>
#include <chrono>
#include <utility>

#include "core/base/Log.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpMessageFactory.h"

namespace tarnhold::server {
namespace {

using asio::ip::tcp;

// Both the address to listen on and the one named in the notices. As a loopback address it takes
// connections from this machine only.
constexpr const char* own_address = "127.0.0.1";

void reply(BattleConnection& to, int id, int result) {
    TcpMapPacket packet;
    packet.setID(id);
    packet.put("result", result);
    to.send(packet);
}

}  // namespace

// The server holds the lasting reference and the handlers keep weak ones. An expired pointer tells
// a handler that the server is gone and that its captured this must not be touched.
struct BattleServer::Network {
    explicit Network(asio::io_context& thread, int port)
        : acceptor(thread, {asio::ip::make_address(own_address), static_cast<std::uint16_t>(port)}), clock(thread) {}

    tcp::acceptor acceptor;
    asio::steady_timer clock;
};

BattleServer::BattleServer(asio::io_context& thread, Players& players, Complaints& complaints, BattleSettings settings)
    : last_match_id(pingTime()),
      _network(std::make_shared<Network>(thread, settings.port)),
      _players(players),
      _complaints(complaints),
      _settings(settings) {
    TcpMessageFactory::Init();
    // Read back from the socket, because with port 0 in the settings the system picks a free one.
    _port = _network->acceptor.local_endpoint().port();
    // tick() counts from the last expiry, so the clock needs one before the first call. The first
    // frame then comes one frame length from now.
    _network->clock.expires_after({});
    accept();
    tick();
}

BattleServer::~BattleServer() {
    // Must come first: the aborted handlers of the acceptor and the clock may still run later, and
    // have to find the pointer expired.
    _network.reset();
    dropConnections();
}

// Starts from the first connection each time, because closing one has to erase it from the set, as
// onClosed() does, and that would invalidate an iterator.
void BattleServer::dropConnections() {
    while (!_connections.empty()) (*_connections.begin())->close();
}

void BattleServer::accept() {
    _network->acceptor.async_accept(
        [this, network = std::weak_ptr(_network)](std::error_code error, tcp::socket socket) {
            if (network.expired()) return;
            // Out of descriptors, most likely: asking again at once would fail at once.
            _accepts = !error;
            // No accept is pending now; the next frame sees the cleared flag and asks again.
            if (error) return;
            const auto client = std::make_shared<BattleConnection>(std::move(socket), *this, _complaints);
            _connections.insert(client);
            client->begin();
            accept();
        });
}

// Each 0.1 s of match time. It makes up for a late start, but not for a time in which the whole machine stood still.
void BattleServer::tick() {
    constexpr std::chrono::seconds standstill(1);
    const std::chrono::duration<double> frame(_settings.frame_seconds);
    const auto due = _network->clock.expiry() + std::chrono::duration_cast<std::chrono::nanoseconds>(frame);
    const auto now = std::chrono::steady_clock::now();
    // With frames of 0.1 s, a handler due at 10.0 s that gets here at 10.35 s sets the clock to
    // 10.1 s. That has passed, so frames follow at once until they have caught up. At 12.0 s it
    // would be 1.9 s behind, more than the standstill, and would count on from 12.0 s without the
    // missed frames.
    _network->clock.expires_at(now - due > standstill ? now : due);
    _network->clock.async_wait([this, network = std::weak_ptr(_network)](std::error_code) {
        if (network.expired()) return;
        ++_frame;
        // Setting the flag again in the same step keeps a second accept from being started beside
        // the new one.
        if (!std::exchange(_accepts, true)) accept();
        matchPlayers();
        // A room that fails ends alone; the clock must go on for the others.
        for (auto& [id, room] : _rooms)
            if (!guarded("battle room", [&] { room.step(); })) room.cancel(GameConst::MatchEndReason::ServerError);
        std::erase_if(_rooms, [](const auto& entry) { return entry.second.finished(); });
        tick();
    });
}

void BattleServer::onClosed(BattleConnection& connection) {
    // The containers below may hold the last references, so this one keeps the connection alive
    // until it is out of all of them.
    const auto self = connection.shared_from_this();
    if (connection.room) connection.room->leave(connection);
    stopWaiting(self);
    for (auto& [id, players] : _waiting_rooms) std::erase(players, self);
    _connections.erase(self);
}

void BattleServer::onMessage(BattleConnection& from, const Shared<TcpMessage>& message) {
    const auto* map = dynamic_cast<const TcpMapPacket*>(message.get());
    switch (const int id = message->getID()) {
        case TcpMessageID::HeartBeatReq:
            return from.send(HeartBeatAck());
        case TcpMessageID::PingReq:
            return from.send(*PingAck::answerTo(*message));
        case TcpMessageID::LoginReq:
            return onLogin(from, *map);
        case TcpMessageID::EnterRoomReq:
            return onEnterRoom(from, *map);
        case TcpMessageID::ReconnectReq:
            return onReconnect(from, *map);
        default:
            // These ids go to the waiting rooms even when the sender is in a match; only lower
            // ones reach the room.
            if (id >= TcpMessageID::WaitingRoomEnterReq) return onWaitingRoom(from, *map);
            if (from.room) return from.room->onMessage(from, message);
            from.complain("message " + std::to_string(id) + " outside a match");
    }
}

// ---- matchmaking

void BattleServer::stopWaiting(const std::shared_ptr<BattleConnection>& player) {
    for (auto& [match_type, queue] : _waiting)
        std::erase_if(queue, [&](const Waiting& w) { return w.player == player; });
}

void BattleServer::onLogin(BattleConnection& from, const TcpMapPacket& request) {
    from.client_id = request.get<int>("client_id");
    if (!_players.isLoggedIn(from.client_id, request.get<int>("session_id")))
        return reply(from, TcpMessageID::LoginAck, NetConst::ErrorCode::CLIENT_SESSION_INVALID);
    reply(from, TcpMessageID::LoginAck, NetConst::Result_OK);
    // Who logs in again loses the old place, whatever the match type, and queues at the end with a
    // new start of patience.
    stopWaiting(from.shared_from_this());
    _waiting[request.get<int>("match_type")].push_back({from.shared_from_this(), _frame});
}

// Players who wait for the same kind of match play together, until it is full or the first one's patience ends.
void BattleServer::matchPlayers() {
    for (auto& [match_type, queue] : _waiting) {
        const std::size_t places = BattleRoom::playersIn(match_type);
        while (queue.size() >= places ||
               (!queue.empty() && _frame - queue.front().since >= _settings.frames_until_ai)) {
            // With 6 places and 8 waiting, the first 6 go and 2 stay. With 3 waiting when the
            // first one's patience ends, all 3 go, and the room fills the rest with AIs.
            const auto end = queue.begin() + static_cast<std::ptrdiff_t>(std::min(places, queue.size()));
            std::vector<std::shared_ptr<BattleConnection>> players;
            std::transform(queue.begin(), end, std::back_inserter(players), [](const Waiting& w) { return w.player; });
            queue.erase(queue.begin(), end);

            TcpMapPacket notice;
            notice.setID(TcpMessageID::MatchedNotify);
            notice.put("match_id", openRoomFor(players, match_type));
            notice.put("server_addr", own_address);
            notice.put("port", publicPort());
            for (const auto& player : players) player->send(notice);
        }
    }
}

// The players of a team gather in a waiting room, until one of them begins the match.
void BattleServer::onWaitingRoom(BattleConnection& from, const TcpMapPacket& request) {
    // The id of each answer here is that of its request plus one.
    const int ack = request.getID() + 1;
    from.client_id = request.get<int>("user_id");
    if (!_players.isLoggedIn(from.client_id, request.get<int>("session_id")))
        return reply(from, ack, NetConst::ErrorCode::CLIENT_SESSION_INVALID);
    reply(from, ack, NetConst::Result_OK);

    const auto room_id = request.get<std::int64_t>("room_id");
    auto& players = _waiting_rooms[room_id];
    if (request.getID() == TcpMessageID::WaitingRoomEnterReq) players.push_back(from.shared_from_this());
    if (request.getID() == TcpMessageID::WaitingRoomLeaveReq) std::erase(players, from.shared_from_this());
    if (request.getID() != TcpMessageID::WaitingRoomStartMatchReq) return;
    // Empties the waiting room, so that its next players gather afresh. The notice goes to those
    // who had entered, which includes the sender only if they had too.
    const auto team = std::exchange(players, {});
    TcpMapPacket notice;
    notice.setID(TcpMessageID::WaitingRoomCompleteMatchInfo);
    notice.put("room_id", room_id);
    notice.put("server_addr", own_address);
    notice.put("server_port", port());
    notice.put("server_id", 1);
    notice.put("match_id", openRoomFor(team, GameConst::MatchType::team_3v3));
    for (const auto& player : team) player->send(notice);
}

std::int64_t BattleServer::openRoomFor(const std::vector<std::shared_ptr<BattleConnection>>& players, int match_type) {
    const std::int64_t match_id = openRoom(match_type, 0);
    for (const auto& player : players) room(match_id)->admit(player->client_id);
    // Only after everybody is admitted, since it gives the free places to AIs.
    room(match_id)->closeEntry(_settings.frames_until_ai);
    return match_id;
}

// ---- rooms

std::int64_t BattleServer::openRoom(int match_type, int map_id) {
    const std::int64_t match_id = ++last_match_id;
    _rooms.try_emplace(match_id, match_id, match_type, map_id, _players);
    return match_id;
}

void BattleServer::resume(std::string_view saved_room) {
    // It keeps the match id it was saved with, so its players can still find it by that id.
    BattleRoom room = BattleRoom::restored(saved_room, _players);
    _rooms.emplace(room.matchId(), std::move(room));
}

// The pointer holds until tick() erases the room as finished; null for an unknown id.
BattleRoom* BattleServer::room(std::int64_t match_id) {
    const auto found = _rooms.find(match_id);
    return found == _rooms.end() ? nullptr : &found->second;
}

void BattleServer::onEnterRoom(BattleConnection& from, const TcpMapPacket& request) {
    BattleRoom* match = room(request.get<std::int64_t>("match_id"));
    if (!match) return reply(from, TcpMessageID::EnterRoomAck, NetConst::ErrorCode::INVALID_ROOM_ID);
    match->enter(from, request);
}

void BattleServer::onReconnect(BattleConnection& from, const TcpMapPacket& request) {
    if (!_players.isLoggedIn(request.get<int>("client_id"), request.get<int>("session_id")))
        return reply(from, TcpMessageID::ReconnectAck, NetConst::ErrorCode::CLIENT_SESSION_INVALID);
    BattleRoom* match = room(request.get<std::int64_t>("match_id"));
    // Also the answer for a match whose room has finished and been erased.
    if (!match) return reply(from, TcpMessageID::ReconnectAck, NetConst::Result_Fail);
    match->reconnect(from, request);
}

}  // namespace tarnhold::server

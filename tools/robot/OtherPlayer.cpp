/*
 * Plays the part of a second client over a TCP link of its own, to the battle server that the
 * robot runs. Both ways in make a component, connect it and then either search for a ranked match
 * or enter a known room; a search ends in entering as well. From there the messages drive it: the
 * match's start is answered with a ready message, and onFrame() pumps the link and, if there is a
 * room, steps the simulation. Once that match is over, its result is reported to the server.
 */
#include "robot/OtherPlayer.h"

#include "match/client/MatchClientFactory.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncMessages.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold::robot {

// ---- into a match

Ref<OtherPlayer> OtherPlayer::seatPresent(Robot& robot, Manner manner, Account next) {
    // Read before the robot changes devices: afterwards HttpClient and the user data belong to the
    // next account.
    const Identity own{HttpClient::instance()->client_id(), HttpClient::instance()->session_id(),
                       userData().game_data()->hero};
    robot.takeAnotherDevice();
    robot.enterLobby(next);
    const Ref<OtherPlayer> other = Node::make("other player")->add<OtherPlayer>();
    other->_own = own;
    other->_manner = manner;
    const int port = robot.servers().battle().publicPort();
    other->connect(port, [=] { other->search(); });
    // LoginAck sets the flag, so on return the server has taken the login and the robot can begin
    // its own search.
    robot.waitFor("the other player's search", [&] { return other->_searches; }, 600);
    return other;
}

Ref<OtherPlayer> OtherPlayer::sendToRoom(Robot& robot, int client_id, int hero, Manner manner) {
    server::BattleServer& battle = robot.servers().battle();
    std::int64_t match_id = 0;
    robot.servers().run([&] {
        // If several rooms admit the player, the last one in the list counts. An id of 0 means
        // that none did, and fail() throws before anything connects.
        for (const auto& [id, room] : battle.rooms())
            if (battle.room(id) && battle.room(id)->admit(client_id)) match_id = id;
    });
    if (match_id == 0) robot.fail("no room waits");
    const Ref<OtherPlayer> other = Node::make("other player")->add<OtherPlayer>();
    // No session is needed here: only the login of a search sends it, and this player goes
    // straight to the room.
    other->_own = {client_id, 0, hero};
    other->_manner = manner;
    other->connect(battle.port(), [=] { other->enter(match_id); });
    return other;
}

void OtherPlayer::connect(int port, std::function<void()> once_connected) {
    // First a handler that does nothing for the message ids from 1 on, then the real ones over it,
    // so the later setHandler() calls must stay later. PingReq is left out and keeps whatever
    // handling the link has for it.
    for (int id = 1; id <= TcpMessageID::QuickMatchMakingExpired; ++id)
        if (id != TcpMessageID::PingReq) _link.setHandler(id, [](const Shared<TcpMessage>&) {});
    _link.setHandler(TcpMessageID::MatchStart, [this](const Shared<TcpMessage>& start) {
        onMatchStart(static_cast<const TcpMapPacket&>(*start));
    });
    // Nothing can be sent yet. onFrame() calls this when the link is up.
    _once_connected = std::move(once_connected);
    _link.connectToServer("127.0.0.1", port);
}

void OtherPlayer::search() {
    using namespace MatchClientConst;
    const MatchParams versions = MatchClientFactory::makeCreateParam(GameConst::MatchType::ranked);
    _link.setHandler(TcpMessageID::LoginAck, [this](const Shared<TcpMessage>&) { _searches = true; });
    _link.setHandler(TcpMessageID::MatchedNotify, [this](const Shared<TcpMessage>& found) {
        enter(static_cast<const TcpMapPacket&>(*found).get<std::int64_t>("match_id"));
    });
    say(TcpMessageID::LoginReq, {{"client_id", _own.client_id},
                                 {"session_id", _own.session_id},
                                 {"match_type", GameConst::MatchType::ranked},
                                 {"client_code_version", versions.get(Param::client_code_version)},
                                 {"refdata_revision", versions.get(Param::refdata_revision)}});
}

void OtherPlayer::enter(std::int64_t match_id) {
    _match_id = match_id;
    // Map and bot fields are 0, for this player only joins and asks for no bot.
    say(TcpMessageID::EnterRoomReq, {{"client_id", _own.client_id},
                                     {"match_id", match_id},
                                     {"map_id", 0},
                                     {"bot_hero_ref_id", 0},
                                     {"bot_id", 0},
                                     {"bot_difficulty", 0},
                                     {"hero_ref_id", _own.hero}});
}

void OtherPlayer::onMatchStart(const TcpMapPacket& start) {
    // Without the ready message the server hears nothing more from this player, though the link
    // stays open.
    if (_manner == Manner::asleep) return;
    // The server numbers the members; the ready message, the script and the final report all need
    // the number, so it is looked up first.
    for (const auto& member : start.getRecords<MatchStartMember>("array_member"))
        if (member->client_id == _own.client_id) _member_id = member->user_data->member_id;
    // The own room and its SyncAck handler exist before the server hears that this player is
    // ready.
    if (_manner == Manner::plays) startToPlay(start);
    say(TcpMessageID::MatchReadyReq, {{"member_id", _member_id}});
}

// ---- in it

void OtherPlayer::startToPlay(const TcpMapPacket& start) {
    balance::MatchMode mode;
    mode.prepare = [this](LogicMatchRoomCreateInfo& info) {
        info.setClientID(_own.client_id);
        info.setSyncWorkerType(LogicMatchConst::SyncWorkerType::pvp);
        // This pointer shares no ownership: it has an empty owner and merely points at _link. The
        // link outlives the room because _match is declared after it and so is destroyed before
        // it.
        info.setTcpClient(std::shared_ptr<MatchLink>(std::shared_ptr<void>(), &_link));
    };
    _match.emplace(_match_id, start.get<int>("map_id"), start.getRecords<MatchStartMember>("array_member"), mode);
    _hand.emplace(*room(), _member_id, _own.client_id);
    room()->startGame();
    _link.setHandler(TcpMessageID::SyncAck, [this](const Shared<TcpMessage>& confirmed) {
        room()->getSyncWorker().dispatchSyncAck(static_cast<const SyncAck&>(*confirmed));
    });
}

void OtherPlayer::onFrame() {
    _link.update();
    // The exchange empties the member before the call, so the step after connecting runs once
    // only.
    if (_once_connected && _link.isConnected()) std::exchange(_once_connected, nullptr)();
    if (room()) play();
}

void OtherPlayer::play() {
    const auto runs = [this] { return room()->getMatchStatus() == LogicMatchConst::RoomStatus::start; };
    // The script acts before each step, and several steps may run in one frame if the sync worker
    // allows them. The status is asked anew each time, as a step can end the match.
    while (runs() && room()->getSyncWorker().canAdvanceFrame()) {
        _hand->act();
        room()->doStep();
    }
    // The flag is only touched once the match has stopped running, so the first frame after that
    // sends the report and later ones return here.
    if (runs() || std::exchange(_has_reported, true)) return;
    const auto report = TcpMessageFactory::Pop<TcpMapPacket>(TcpMessageID::MatchEndReq);
    room()->buildMatchEndReq(*report, _member_id);
    _link.sendMsg(report);
}

// Needs the own room, so it is only for a player who plays, and after the match has started.
void OtherPlayer::surrender() {
    room()->getBrain(_member_id).getPlayEventMaker().sendSurrender();
}

void OtherPlayer::say(int id, std::initializer_list<std::pair<std::string_view, Value>> values) {
    const auto packet = TcpMessageFactory::Pop<TcpMapPacket>(id);
    for (const auto& [key, value] : values) packet->put(key, value);
    _link.sendMsg(packet);
}

}  // namespace tarnhold::robot

/*
 * Plays one client of a networked match over a real TCP link. Handlers queue what arrives, and
 * await takes it out again while it pumps the link, so nothing is received unless a test waits.
 * The calls follow the protocol: connect, login, enter and start, then command and follow, and at
 * last end; comeBack resumes a match over a new connection. Earlier steps store what later ones
 * send, such as match_id from enter and member_id from start.
 */
#pragma once

#include <gtest/gtest.h>

#include <limits>

#include "net/tcp/TcpClientBare.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "support/World.h"

namespace tarnhold::support {

// For frames_until_ai: the frames of a test are so short that a busy machine would part two players.
inline constexpr int endless_patience = std::numeric_limits<int>::max();

inline Shared<TcpMapPacket> request(int id, std::initializer_list<std::pair<std::string_view, Value>> values) {
    auto packet = TcpMessageFactory::Pop<TcpMapPacket>(id);
    for (const auto& [key, value] : values) packet->put(key, value);
    return packet;
}

// One player's side of a match, without the game behind it: what a link has received, by kind.
class Player {
public:
    Player(World& world, int client_id) : _world(world), client_id(client_id) {
        // The handlers capture this, so a Player must stay at its address. PingReq gets no handler
        // here, which keeps pings out of the queue. The upper bound has to be the highest id: a
        // message above it would not be queued.
        for (int id = 1; id <= TcpMessageID::QuickMatchMakingExpired; ++id)
            if (id != TcpMessageID::PingReq)
                link.setHandler(id, [this](const Shared<TcpMessage>& message) { received.push_back(message); });
        link.setDisconnectedHandler([this] { closed = true; });
    }

    void connect(int port) {
        link.connectToServer("127.0.0.1", port);
        // A failed ASSERT_TRUE leaves only this function; the caller carries on and fails at its
        // own expectations.
        ASSERT_TRUE(_world.waitFor([&] { return link.isConnected(); }));
    }
    // The next message of this kind, for which the others are passed over.
    template <class T = TcpMapPacket>
    Shared<T> await(int id) {
        Shared<T> found;
        _world.waitFor([&] {
            link.update();
            // Stops at the first hit, so what came after it stays for the next call, while what
            // came before is lost. With ids 5, 7, 7 queued, await(7) drops the 5, returns the
            // first 7 and leaves the second. Tests must therefore await messages in the order in
            // which they arrive.
            while (!found && !received.empty()) {
                // The cast is unchecked: T must be the class that the link creates for this id.
                if (received.front()->getID() == id) found = std::static_pointer_cast<T>(received.front());
                received.erase(received.begin());
            }
            // The queue is emptied before closed is looked at, so a message that came just before
            // the link broke is still found.
            return found != nullptr || closed;
        });
        // After a timeout or a closed link the caller gets an empty message, not null, and can
        // read from it without a check.
        return found ? found : makeShared<T>();
    }

    void login(int match_type) {
        link.sendMsg(request(TcpMessageID::LoginReq, {{"client_id", client_id},
                                                      {"session_id", 7},
                                                      {"match_type", match_type},
                                                      {"client_code_version", 33},
                                                      {"refdata_revision", 1}}));
        EXPECT_EQ(await(TcpMessageID::LoginAck)->getResult(), 1);
    }
    void enter() {
        // Waits for the other side to be matched first; the id is kept because comeBack has to
        // send it again.
        match_id = await(TcpMessageID::MatchedNotify)->get<std::int64_t>("match_id");
        link.sendMsg(request(TcpMessageID::EnterRoomReq, {{"client_id", client_id},
                                                          {"match_id", match_id},
                                                          {"map_id", 12},
                                                          {"hero_ref_id", 1000},
                                                          {"bot_hero_ref_id", 1001},
                                                          {"bot_id", 3},
                                                          {"bot_difficulty", 2}}));
        EXPECT_EQ(await(TcpMessageID::EnterRoomAck)->getResult(), 1);
    }
    void start() {
        const auto message = await(TcpMessageID::MatchStart);
        EXPECT_EQ(message->get<int>("map_id"), 12);
        members = message->getRecords<MatchStartMember>("array_member");
        // The index in array_member serves as the member id: for clients 11 and 12, client 12
        // becomes member 1. at() throws if this client is not in the list, instead of running past
        // its end.
        for (member_id = 0; members.at(member_id)->client_id != client_id;) ++member_id;
        link.sendMsg(request(TcpMessageID::MatchReadyReq, {{"member_id", member_id}}));
    }
    // Over a new link, with all that the player has missed.
    void comeBack(int port, int session_id, int from_frame = 0) {
        connect(port);
        // Has to be reset before the await below, which gives up as soon as closed is set. Unread
        // messages and the history go too, since the answer brings the confirmed commands anew and
        // they would otherwise count twice.
        closed = false;
        received.clear();
        history.clear();
        link.sendMsg(request(TcpMessageID::ReconnectReq, {{"client_id", client_id},
                                                          {"session_id", session_id},
                                                          {"refdata_revision", 1},
                                                          {"match_id", match_id},
                                                          {"member_id", member_id},
                                                          {"frame", from_frame}}));
        const auto back = await(TcpMessageID::ReconnectAck);
        EXPECT_EQ(back->getResult(), 1);
        frame = back->get<int>("frame");
        take(back->getRecords<SyncFrameMember>("member_sync_list"));
    }
    void command(int value, int as_member) {
        auto message = TcpMessageFactory::Pop<SyncReq>();
        // Sent as given, so that a test can also send a command under another member's id.
        message->member_id = as_member;
        // This class sets frame only in comeBack; until then it is 0 unless a test changes it.
        message->frame = frame;
        message->event_list = {PlayEvent::createReq(SyncConst::Event_Custom, {value})};
        link.sendMsg(message);
    }
    void end(int frame, int winner) {
        std::vector<MatchResultMember> results;
        // winner is an index into members, so -1 marks nobody as the winner. members is filled by
        // start, without which the list would be empty.
        for (std::size_t i = 0; i < members.size(); ++i)
            results.push_back({members[i]->client_id, static_cast<int>(i) == winner});
        auto message = request(TcpMessageID::MatchEndReq, {{"frame", frame}, {"member_id", member_id}});
        for (const auto key : {"end_reason", "tier2_upgrade_time", "tier3_upgrade_time", "kill_hero", "kill_mine"})
            message->put(key, 2);
        message->put("member_scores", Value::of(std::vector<std::int32_t>{10, 20}));
        message->put("result_members", Value::of(results));
        for (const auto key : {"fps_min", "fps_avg", "fps_max"}) message->put(key, 60);
        link.sendMsg(message);
    }

    // All confirmed commands as "member:value@frame".
    void take(const std::vector<Shared<SyncFrameMember>>& confirmed) {
        for (const auto& member : confirmed)
            for (const auto& at : member->frame_list)
                for (const auto& event : at->event_list)
                    history.push_back(std::to_string(member->member_id) + ":" + std::to_string(event->param_i) + "@" +
                                      std::to_string(at->frame));
    }
    // Follows the match until so many commands are confirmed.
    void follow(std::size_t commands) {
        // The number is the total since history was last cleared, not since the call: with 3
        // commands in history, follow(5) waits for two more. One SyncAck may bring several, and
        // going past the number fails the expectation below as well.
        for (int frames = 0; frames < 1000 && history.size() < commands && !closed; ++frames)
            take(await<SyncAck>(TcpMessageID::SyncAck)->members);
        EXPECT_EQ(history.size(), commands);
    }

private:
    World& _world;

public:
    const int client_id;
    TcpClientBare link;
    std::vector<Shared<TcpMessage>> received;
    bool closed = false;
    std::int64_t match_id = 0;
    int member_id = 0;
    std::vector<Shared<MatchStartMember>> members;
    int frame = 0;
    std::vector<std::string> history;
};

}  // namespace tarnhold::support

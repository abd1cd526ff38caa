/*
 * Checks the TCP link at the level of bytes and frames, against loopback servers whose handlers
 * play the peer. The fixture turns connection events and three kinds of message into one string,
 * while the servers gather what the client sends. Handlers of the servers run beside the test, so
 * what they share with it is atomic or under a lock. The link is pumped with update wherever a
 * test waits for something to be heard. One test goes below the link and drives a socket directly.
 */
#include <gtest/gtest.h>

#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <future>

#include "engine/network/IoThread.h"
#include "net/tcp/TcpClientBare.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpBatch.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "support/LoopbackServer.h"
#include "support/World.h"

namespace tarnhold {
namespace {

using support::LoopbackServer;
using namespace std::string_literals;

// Packs the message as a batch of one, which gives the exact bytes of its frame for comparing or
// for a server to send.
std::string frameOf(const TcpMessage& message) {
    TcpBatch batch;
    batch.add(message);
    return std::string(batch.bytes());
}

// A link that notes what it hears: "connected", "refused" and "closed", and messages by their id.
class TcpLink : public testing::Test {
protected:
    TcpLink() {
        // Comes first, since the link turns frames into messages by their id.
        TcpMessageFactory::Init();
        link.setConnectedHandler([this](bool connected) { heard += connected ? "connected " : "refused "; });
        link.setDisconnectedHandler([this] { heard += "closed "; });
        for (const int id : {TcpMessageID::LoginAck, TcpMessageID::MatchStart, TcpMessageID::PingAck})
            link.setHandler(id, [this](const Shared<TcpMessage>& m) { heard += std::to_string(m->getID()) + " "; });
    }
    // Waits for the last expected event but returns everything heard, so that an additional or
    // misplaced event shows up in the comparison.
    std::string after(int port, const std::string& end, const std::string& host = "127.0.0.1") {
        heard.clear();
        link.connectToServer(host, port);
        world.waitFor([&] {
            link.update();
            return heard.ends_with(end);
        });
        for (int i = 0; i < 5; ++i) world.step();  // nothing more may come
        return heard;
    }

    support::World world;
    support::LogLines log;
    TcpClientBare link;
    std::string heard;
};

TEST_F(TcpLink, TellsHowAConnectionBeginsAndEnds) {
    EXPECT_EQ(after(1, "closed "), "closed ");  // nobody listens there
    EXPECT_EQ(after(1, "refused ", "no such host"), "refused ");
    // Cut to 16 bits, 65537 would be port 1 and end in "closed " as above. "refused " shows that
    // the number is rejected as it is.
    EXPECT_EQ(after(65536 + 1, "refused "), "refused ");

    LoopbackServer closing([](int socket) {
        // An answer right before the end still counts, half a frame doesn't.
        LoopbackServer::write(socket, "\x08\x02\x81\xd2\xc8\x4d\xc8\x1d\x01\x0b\x0d");
    });
    EXPECT_EQ(after(closing.port(), "closed "), "connected 2 closed ");
    EXPECT_FALSE(link.isConnected());

    heard.clear();
    link.connectToServer("127.0.0.1", closing.port());
    // Given up at once, the attempt must end without a word, not even "refused ".
    link.disconnect();
    world.waitFor([frames = 0]() mutable { return ++frames > 30; });
    EXPECT_EQ(heard, "");
}

TEST_F(TcpLink, HearsOfEachWholeFrameWhereverThePeerCloses) {
    auto packet = TcpMapPacket::create(TcpMessageID::LoginAck);
    packet->put("text", std::string(130, 'x'));  // so that its length takes two bytes
    const std::string first = frameOf(PingAck()), stream = first + frameOf(*packet);
    // The server's handler reads this from its own thread. It moves on only after "closed " was
    // heard, when the handler has already sent its part.
    std::atomic<std::size_t> cut = 0;
    LoopbackServer server([&](int socket) { LoopbackServer::write(socket, stream.substr(0, cut)); });
    for (; cut <= stream.size(); ++cut) {
        // Below first.size() no frame is complete. From there on the ping answer (13) is, and only
        // the full stream completes the login answer (2) too.
        const std::string whole = cut == stream.size() ? "13 2 " : cut >= first.size() ? "13 " : "";
        ASSERT_EQ(after(server.port(), "closed "), "connected " + whole + "closed ") << cut;
    }
}

TEST_F(TcpLink, EndsAtTheFirstFrameThatIsWrong) {
    const std::string good = frameOf(PingAck());
    // The suffix s keeps the length of each literal; without it, "\x00" would turn into an empty
    // string.
    for (const std::string& bad : {"\x01\x63"s, "\x00"s, "\x03\x0d\xa1\x61"s, "\x03\x02\xdf\xff"s}) {
        LoopbackServer server([&](int socket) {
            // Both good frames before the bad one are delivered, the one behind it never is.
            LoopbackServer::write(socket, good + good + bad + good);
            // The server doesn't hang up by itself, so "closed " comes from the client rejecting
            // the frame.
            while (!LoopbackServer::read(socket).empty()) {
            }
        });
        EXPECT_EQ(after(server.port(), "closed "), "connected 13 13 closed ");
    }
}

TEST_F(TcpLink, AnswersPingsAndKeepsTheConnectionAlive) {
    std::mutex lock;
    std::string received;
    LoopbackServer server([&](int socket) {
        PingReq ping;
        ping.member_id = 2;
        ping.time = 1'700'000'000'123;
        LoopbackServer::write(socket, frameOf(ping));
        for (std::string more; !(more = LoopbackServer::read(socket)).empty();) {
            std::lock_guard guard(lock);
            received += more;
        }
    });
    const auto got = [&](const std::string& bytes) {
        return world.waitFor([&] {
            link.update();
            std::lock_guard guard(lock);
            // Compares everything received so far, so a single surplus byte fails too.
            return received == bytes;
        });
    };
    after(server.port(), "connected ");
    PingAck pong;
    pong.member_id = 2;
    pong.time = 1'700'000'000'123;
    // The answer has to return the member id and the time of the ping unchanged.
    const std::string answer = frameOf(pong);
    EXPECT_TRUE(got(answer));
    // After 4.5 of quiet nothing more may have been sent. Another 0.6 makes 5.1, and by then the
    // link has sent its sign of life unasked.
    world.run(4.5);
    link.update();
    EXPECT_TRUE(got(answer));
    world.run(0.6);
    EXPECT_TRUE(got(answer + "\x01\x04"));
}

TEST_F(TcpLink, GivenUpWhileTheNameIsLookedUpItNeverConnects) {
    std::atomic<int> connections = 0;
    LoopbackServer server([&](int) { ++connections; });
    std::promise<void> goOn;
    // Occupies the network thread, so that the lookup can't finish before Shutdown is called.
    // Without this the connection might win the race.
    asio::post(engine::ioThread(), [&] { goOn.get_future().wait(); });
    const auto socket = TcpSocket::create();
    socket->ConnectToServer(
        "127.0.0.1", server.port(),
        [&](const auto&, bool connected) { heard += connected ? "connected " : "refused "; },
        [&](const auto&) { heard += "closed "; });
    socket->Shutdown();
    goOn.set_value();
    world.waitFor([&] { return !heard.empty(); });
    world.waitFor([frames = 0]() mutable { return ++frames > 20; });
    // Unlike the link above, the bare socket does report an attempt that was given up, as a
    // refusal.
    EXPECT_EQ(heard, "refused ");
    EXPECT_EQ(connections, 0);
}

// Whatever is written while an earlier batch is on its way goes out later, in order.
TEST_F(TcpLink, LosesNothingToASlowReader) {
    // The texts average 49.5 characters, so they alone come to about 1.5 MB, far more than the
    // slow reader takes at first.
    constexpr int count = 30'000;
    std::string expected;
    std::atomic<std::size_t> size = 0;
    std::string received;
    LoopbackServer server([&](int socket) {
        // The size is stored after the bytes are appended. The test touches the string only once
        // the size is complete, so the two threads don't meet in it.
        for (std::string more; !(more = LoopbackServer::read(socket)).empty(); size = received.size()) {
            received += more;
            // Slow for the first 300,000 bytes only: the sender gets well ahead, and the rest
            // doesn't drag on.
            if (received.size() < 300'000) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    });
    after(server.port(), "connected ");
    for (int i = 0; i < count; ++i) {
        auto packet = TcpMapPacket::create(TcpMessageID::LoginReq);
        packet->put("number", i);
        packet->put("text", std::string(i % 100, 'x'));
        expected += frameOf(*packet);
        link.sendMsg(packet);
    }
    EXPECT_TRUE(world.waitFor([&] { return size == expected.size(); }));
    // EXPECT_EQ would print both strings, over a megabyte each, on a mismatch.
    EXPECT_TRUE(received == expected);
}

}  // namespace
}  // namespace tarnhold

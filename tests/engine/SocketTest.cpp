/*
 * Runs sockets against a server on the loopback address and checks pings, first with a scripted
 * answer and then with a measured one. Completion arrives through callbacks, so the tests let a
 * callback fulfil a promise and block on its future before they look at an error or at bytes. The
 * pings are polled instead, by stepping a world until they are done.
 */
#include <gtest/gtest.h>

#include <future>

#include "engine/network/Ping.h"
#include "engine/network/Socket.h"
#include "support/LoopbackServer.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

using support::LoopbackServer;

std::error_code connectTo(Socket& socket, int port) {
    // The callback holds a reference to this promise, so the function may not return before it has
    // run; the wait on the future sees to that.
    std::promise<std::error_code> result;
    socket.connect("127.0.0.1", port, 102400, [&](std::error_code error) { result.set_value(error); });
    return result.get_future().get();
}

struct Received {
    std::error_code error;
    std::string bytes;
};
Received receiveFrom(Socket& socket) {
    std::promise<Received> result;
    std::array<char, 64> buffer;
    socket.receive(buffer, [&](std::error_code error, std::size_t count) {
        result.set_value({error, std::string(buffer.data(), count)});
    });
    return result.get_future().get();
}

TEST(Sockets, SendReceiveAndHearTheEnd) {
    LoopbackServer echo([](int socket) { LoopbackServer::write(socket, LoopbackServer::read(socket)); });
    const auto socket = Socket::make();
    EXPECT_FALSE(connectTo(*socket, echo.port()));
    EXPECT_TRUE(socket->connected());
    std::promise<std::error_code> sent;
    socket->send(std::string_view("hello"), [&](std::error_code error) { sent.set_value(error); });
    EXPECT_FALSE(sent.get_future().get());
    EXPECT_EQ(receiveFrom(*socket).bytes, "hello");
    // The server's handler echoes once and returns. The end that follows is told as zero bytes
    // without an error.
    const Received end = receiveFrom(*socket);
    EXPECT_FALSE(end.error);
    EXPECT_EQ(end.bytes, "");
}

TEST(Sockets, EveryOperationCompletesOnceWhenClosed) {
    LoopbackServer silent([](int socket) { LoopbackServer::read(socket); });
    auto socket = Socket::make();
    EXPECT_FALSE(connectTo(*socket, silent.port()));
    std::promise<std::error_code> result;
    std::array<char, 64> buffer;
    socket->receive(buffer, [&](std::error_code error, std::size_t) { result.set_value(error); });
    // Neither the second close nor the lost reference may complete the receive again: a promise
    // throws when it is given a second value.
    socket->close();
    socket->close();
    socket.reset();
    EXPECT_TRUE(result.get_future().get());

    const auto closed = Socket::make();
    closed->close();
    EXPECT_TRUE(connectTo(*closed, silent.port()));
    EXPECT_TRUE(receiveFrom(*closed).error);
    EXPECT_TRUE(connectTo(*Socket::make(), 1));  // nobody listens there
}

TEST(Sockets, ResolveNames) {
    std::promise<std::vector<std::string>> found;
    Socket::resolve("127.0.0.1", [&](std::error_code, std::vector<std::string> all) { found.set_value(all); });
    EXPECT_EQ(found.get_future().get(), std::vector<std::string>{"127.0.0.1"});
    EXPECT_EQ(resolve("::1"), std::vector<std::string>{"::1"});
    EXPECT_TRUE(resolve("no such host").empty());
}

TEST(Pings, MeasureOrFollowTheirScript) {
    support::World world;
    setPingScript([](const std::string& address) { return address == "10.0.0.1" ? 40 : 0; });
    const Ping scripted("10.0.0.1");
    // Even a scripted answer is held back until the next step, so callers meet the same order as
    // with a real one.
    EXPECT_FALSE(scripted.done());
    world.step();
    EXPECT_TRUE(scripted.done());
    EXPECT_EQ(scripted.milliseconds(), 40);

    setPingScript(nullptr);
    const Ping real("127.0.0.1"), wrong("no address");
    ASSERT_TRUE(world.waitFor([&] { return real.done() && wrong.done(); }));
    EXPECT_GT(real.milliseconds(), 0);
    EXPECT_EQ(wrong.milliseconds(), 0);
}

}  // namespace
}  // namespace tarnhold::engine

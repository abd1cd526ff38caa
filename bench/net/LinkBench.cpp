/*
 * Sends bursts of commands to an echo server and waits until the whole burst is back, so a round
 * is one full trip of all its commands. The link pays for making, encoding, decoding and handing
 * out messages, the bare socket only for moving bytes; the difference between them is the price of
 * the client. Both count commands as items, which makes their rates comparable.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "net/tcp/TcpClientBare.h"
#include "net/wire/SyncMessages.h"
#include "net/wire/TcpBatch.h"
#include "net/wire/TcpMessageFactory.h"
#include "support/LoopbackServer.h"
#include "support/World.h"

// Commands of a match on their way to a server on this machine, which sends them back: through the link of a
// match, and as the same bytes through a bare socket. A burst of one shows the latency.

namespace tarnhold {
namespace {

using support::LoopbackServer;

Shared<TcpMessage> command() {
    auto message = TcpMessageFactory::Pop<SyncReq>();
    message->member_id = 1;
    message->frame = 1200;
    message->event_list = {PlayEvent::createReq(SyncConst::Event_SpawnActor, {3, IntVector2(1200, 3400)})};
    return message;
}

struct Echo : LoopbackServer {
    // Sends back what arrives in the pieces in which it was read, without regard to where messages
    // end, until a read comes back empty.
    Echo()
        : LoopbackServer([](int socket) {
              for (std::string bytes; !(bytes = read(socket)).empty();) write(socket, bytes);
          }) {}
};

void link(benchmark::State& state) {
    support::World world;
    TcpMessageFactory::Init();
    Echo server;
    TcpClientBare client;
    int received = 0;
    bool connected = false;
    // Both handlers are set before connecting, so that neither the result nor an answer can come
    // too early to be heard.
    client.setConnectedHandler([&](bool success) { connected = success; });
    client.setHandler(TcpMessageID::SyncReq, [&](const Shared<TcpMessage>&) { ++received; });
    client.connectToServer("127.0.0.1", server.port());
    world.waitFor([&] { return connected; });
    for (auto _ : state) {
        received = 0;
        // The handler counts the answers while update runs on this thread, so the round is over
        // only when as many came back as were sent.
        for (int i = 0; i < state.range(0); ++i) client.sendMsg(command());
        while (received < state.range(0)) client.update();
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void bareSocket(benchmark::State& state) {
    TcpMessageFactory::Init();
    TcpBatch batch;
    // Encoded once ahead of the loop, so no encoding is in the measured time.
    for (int i = 0; i < state.range(0); ++i) batch.add(*command());
    Echo server;
    const int socket = LoopbackServer::connect(server.port());
    for (auto _ : state) {
        LoopbackServer::write(socket, batch.bytes());
        // TCP keeps no message borders: the burst may come back in several pieces, whose sizes are
        // added up.
        for (std::size_t received = 0; received < batch.bytes().size();)
            received += LoopbackServer::read(socket).size();
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
    ::close(socket);
}

// Most of a round may be spent waiting for the server's thread, which only real time shows, not
// the CPU time of this one.
BENCHMARK(link)->Arg(1)->Arg(1000)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK(bareSocket)->Arg(1)->Arg(1000)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace tarnhold

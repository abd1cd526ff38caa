// The real client and the real servers, as processes.

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <optional>
#include <set>
#include <thread>

#include "core/base/Hash.h"
#include "core/codec/JsonObject.h"
#include "core/services/LocalPref.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "program/Process.h"
#include "support/InstalledGame.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

namespace files = engine::files;
using support::Process;

// Gives each test a folder of its own, in which the servers keep their state and each named client
// has its home. Processes that are started again within one test therefore find what the earlier
// ones left. The servers must have said "ready" before a client starts, because both are given the
// same servers.json and the servers choose their ports anew.
struct Program : testing::Test {
    Process startServers() const {
        return Process({built + "/tools/server/tarnhold_server", support::sourceFile("data"), support::builtContent(),
                        "--state", folder + "/state", "--any-ports", folder + "/servers.json"});
    }
    // One whose player has agreed to everything.
    Process startClient(const std::string& name) const {
        files::createFolder(folder + "/" + name + "/data");
        engine::setFolders({folder + "/" + name + "/data", {}, {}});
        engine::setStore(nullptr);
        engine::store().setInt("keyagreement", 1);
        LocalPref::InitSingleton(&engine::store(), [] { return std::string(); });
        LocalPref::setBool(hash31("intro_video"), true);
        // The client is a process of its own and shares no memory with this one, so it sees only
        // those settings that are on disk when it starts.
        engine::Loop::current().step(0);
        return Process({built + "/tarnhold", "--home", folder + "/" + name, "--servers", folder + "/servers.json"});
    }

    // Plays until all that was paid for is delivered, or until game and servers are killed in the lobby.
    int play(const std::string& name, std::optional<std::chrono::milliseconds> killed_after = {}) {
        Process servers = startServers();
        EXPECT_TRUE(servers.says("ready")) << servers.said;
        Process client = startClient(name);
        constexpr std::string_view entering = "entering the lobby as player ";
        EXPECT_TRUE(client.says(entering) && client.says("\n")) << client.said;
        const int user_id = std::atoi(client.said.substr(client.said.find(entering) + entering.size()).c_str());
        if (killed_after) {
            std::this_thread::sleep_for(*killed_after);
            // SIGKILL can't be caught, so neither of them gets a chance to save or to say goodbye.
            // end() also waits for the process, and the destructors then have nothing left to do.
            for (Process* killed : {&client, &servers}) killed->end(SIGKILL);
            return user_id;
        }
        // A receipt's file is gone once its purchase is delivered. This waits for 12,000 times 10
        // ms, two minutes, and then goes on; a purchase that is still missing shows in the rubies.
        for (int tries = 0; tries < 12'000 && !files::list(purchases(name)).empty(); ++tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        EXPECT_EQ(client.end(SIGINT), 0);
        // The state is read from the disk afterwards, so the servers have to be ended and waited
        // for first.
        EXPECT_EQ(servers.end(SIGTERM), 0);
        return user_id;
    }
    std::string purchases(const std::string& name) const { return folder + "/" + name + "/data/purchases"; }
    // Reads the servers' saved state, so it belongs after play(). The result is -1 for a player
    // who isn't in it.
    int rubiesOf(int user_id) const {
        const JsonArray players = JsonObject(files::read(folder + "/state/state.json").value()).getJsonArray("players");
        for (int i = 0; i < players.size(); ++i) {
            const JsonObject player = players.getJsonObject(i);
            if (player.getInteger("user_id") != user_id) continue;
            const JsonObject game = player.getJsonObject("rows").getJsonObject("/user/game").getJsonObject("0");
            return game.getJsonObject("cells").getInteger("cash_bought");
        }
        return -1;
    }

    support::World world;
    const std::string folder = world.folder;
    const std::string built = std::filesystem::path(support::builtPackage()).parent_path();
};

TEST_F(Program, ReachesTheLobbyAndAKilledServerStillKnowsItsPlayers) {
    // The third round starts "first" again. It must get its old number back, although the servers
    // were killed after both rounds before.
    for (const auto& [name, user_id] : {std::pair("first", 0), {"second", 1}, {"first", 0}}) {
        Process servers = startServers();
        ASSERT_TRUE(servers.says("ready")) << servers.said;
        Process client = startClient(name);
        ASSERT_TRUE(client.says("entering the lobby as player") && client.says("\n")) << client.said;
        // Being static, this is set in the first round only, and the later ones are compared with
        // it: "second" gets the next number. The 9 is the length of "as player", and stoi skips
        // the space behind it.
        static const int first_id = std::stoi(client.said.substr(client.said.find("as player") + 9));
        EXPECT_TRUE(client.says("as player " + std::to_string(first_id + user_id))) << client.said;
        servers.end(SIGKILL);
        // The client has lost its servers by now and must still end in good order.
        EXPECT_EQ(client.end(SIGINT), 0);
    }
}

TEST_F(Program, APurchaseIsDeliveredOnceWhereverGameAndServersAreKilled) {
    // What the store leaves after its yes.
    const auto pay = [&](const std::string& name, int pack) {
        const std::string product = "tarnhold.ruby." + std::to_string(pack);
        files::write(purchases(name) + "/" + product + ".receipt", "{\"orderId\":\"" + name + product + "\"}");
    };
    constexpr int packs = 4;
    // This player pays for all packs at once and is never disturbed, which gives the amount to
    // compare with.
    for (int pack = 1; pack <= packs; ++pack) pay("calm", pack);
    const int calm = play("calm");
    std::set<int> accounts;
    for (int pack = 1; pack <= packs; ++pack) {
        pay("killed", pack);
        // The four runs are killed 0, 12, 24 and 36 ms after the lobby is reached, to hit
        // different steps of the delivery.
        accounts.insert(play("killed", std::chrono::milliseconds(12 * (pack - 1))));
    }
    // Nobody disturbs this last run, so it has to deliver whatever the killed ones left over.
    const int killed = play("killed");
    EXPECT_EQ(accounts, std::set{killed});
    // Fewer rubies would mean a lost purchase, more one that was delivered twice. The next line
    // rules out that both are equal only because nothing came or no player was found.
    EXPECT_EQ(rubiesOf(killed), rubiesOf(calm));
    EXPECT_GT(rubiesOf(calm), 0);
}

TEST_F(Program, ADamagedStateStopsTheServersAndStays) {
    files::write(folder + "/state/state.json", "{\"clock_start\":");
    Process servers = startServers();
    EXPECT_TRUE(servers.says("state.json is damaged")) << servers.said;
    EXPECT_EQ(servers.end(), 1);
    // The damaged file keeps its bytes; a fresh state written over it would take the players' data
    // with it.
    EXPECT_EQ(files::read(folder + "/state/state.json"), "{\"clock_start\":");
}

TEST_F(Program, TheServersTellThatTheirPortsAreTaken) {
    const support::TakenPort port(5090);
    // Without --any-ports the servers want their usual ports, one of which is held until the test
    // ends.
    Process servers({built + "/tools/server/tarnhold_server", support::sourceFile("data"), support::builtContent()});
    EXPECT_TRUE(servers.says("Another program has one of the servers' ports")) << servers.said;
    EXPECT_EQ(servers.end(), 1);
}

TEST_F(Program, TellsInOneSentenceWhyItCantStart) {
    const struct {
        std::vector<std::string> options;
        const char* says;
    } cases[] = {{{"--colour"}, "There is no option \"--colour\""},
                 {{"--home"}, "--home needs a value"},
                 {{"--window", "big"}, "--window wants a size"},
                 {{"--home", folder, "--package", folder}, "The game's data isn't in"},
                 {{"--home", "/proc/none"}, "Nothing can be written in /proc/none"},
                 {{"--home", folder, "--servers", folder + "/none.json"}, "names no servers"}};
    // The words are copied, since the program's path has to go in front of them and the cases are
    // const.
    for (auto [words, says] : cases) {
        words.insert(words.begin(), built + "/tarnhold");
        Process client(words);
        EXPECT_TRUE(client.says(says)) << client.said;
        EXPECT_EQ(client.end(), 1);
    }
}

}  // namespace
}  // namespace tarnhold

// The real client and the real servers, as processes.

#include <gtest/gtest.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "core/base/Hash.h"
#include "core/services/LocalPref.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "support/InstalledGame.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

namespace files = engine::files;

class Process {
public:
    explicit Process(std::vector<std::string> words) {
        int ends[2];
        if (pipe(ends) != 0) throw Error("no pipe");
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        setenv("LSAN_OPTIONS", "detect_leaks=0", 1);  // the graphics driver leaks, and is gone before it can be named
        if ((_id = fork()) == 0) {
            dup2(ends[1], STDOUT_FILENO), dup2(ends[1], STDERR_FILENO);
            execv(arguments[0], arguments.data());
            _exit(127);
        }
        close(ends[1]);
        _output = ends[0];
    }
    ~Process() {
        if (_id > 0) end(SIGKILL);
        close(_output);
    }

    // False when it ends, or falls silent for two minutes, without having said so.
    bool says(std::string_view text) {
        for (pollfd wanted{_output, POLLIN, 0}; said.find(text) == said.npos;) {
            char bytes[512];
            const ssize_t count = poll(&wanted, 1, 120'000) > 0 ? read(_output, bytes, sizeof bytes) : 0;
            if (count <= 0) return false;
            said.append(bytes, static_cast<std::size_t>(count));
        }
        return true;
    }
    // Its exit code; -1 when a signal has ended it.
    int end(int signal = 0) {
        if (signal != 0) kill(_id, signal);
        int status = 0;
        waitpid(std::exchange(_id, 0), &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    std::string said;

private:
    pid_t _id;
    int _output;
};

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
        engine::Loop::current().step(0);
        return Process({built + "/tarnhold", "--home", folder + "/" + name, "--servers", folder + "/servers.json"});
    }

    support::World world;
    const std::string folder = world.folder;
    const std::string built = std::filesystem::path(support::builtPackage()).parent_path();
};

TEST_F(Program, ReachesTheLobbyAndAKilledServerStillKnowsItsPlayers) {
    for (const auto& [name, user_id] : {std::pair("first", 0), {"second", 1}, {"first", 0}}) {
        Process servers = startServers();
        ASSERT_TRUE(servers.says("ready")) << servers.said;
        Process client = startClient(name);
        ASSERT_TRUE(client.says("entering the lobby as player") && client.says("\n")) << client.said;
        static const int first_id = std::stoi(client.said.substr(client.said.find("as player") + 9));
        EXPECT_TRUE(client.says("as player " + std::to_string(first_id + user_id))) << client.said;
        servers.end(SIGKILL);
        EXPECT_EQ(client.end(SIGINT), 0);
    }
}

TEST_F(Program, ADamagedStateStopsTheServersAndStays) {
    files::write(folder + "/state/state.json", "{\"clock_start\":");
    Process servers = startServers();
    EXPECT_TRUE(servers.says("state.json is damaged")) << servers.said;
    EXPECT_EQ(servers.end(), 1);
    EXPECT_EQ(files::read(folder + "/state/state.json"), "{\"clock_start\":");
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
    for (auto [words, says] : cases) {
        words.insert(words.begin(), built + "/tarnhold");
        Process client(words);
        EXPECT_TRUE(client.says(says)) << client.said;
        EXPECT_EQ(client.end(), 1);
    }
}

}  // namespace
}  // namespace tarnhold

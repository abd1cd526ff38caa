// ./run itself, with other programs in the places of the game and its servers.

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/storage/Files.h"
#include "program/Process.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

namespace files = engine::files;
namespace fs = std::filesystem;
using support::Process;
using support::TakenPort;

struct Run : testing::Test {
    Run() {
        put("run", files::read(support::sourceFile("run")).value());
        put("cmake/setup.sh", "install_missing() { :; }\nbuild() { :; }\n");
        put("build/release/tarnhold", "#!/bin/bash\necho \"plays $*.\"\neval \"$PLAY\"\n");
        put("build/release/tools/server/tarnhold_server",
            "#!/bin/bash\necho \"servers $*.\" >&2\nsleep 0.2\ntouch \"$0.ready\"\necho ready\n"
            "trap 'echo servers end >&2; exit' TERM\n"
            "for i in {1..600}; do sleep 0.05; done\n");
        serversRun(false);
    }
    void put(const std::string& path, const std::string& text) {
        files::write(world.folder + "/" + path, text);
        fs::permissions(world.folder + "/" + path, fs::perms::owner_all);
    }
    // Only the exit code of pgrep counts: an empty script ends with 0, which means that servers
    // were found, and 1 means none.
    void serversRun(bool running) { put("bin/pgrep", running ? "#!/bin/sh\n" : "#!/bin/sh\nexit 1\n"); }
    // play: what the game does.
    Process run(const std::string& play, std::vector<std::string> options) {
        // The folder's bin comes first in PATH, so its pgrep is taken before the system's. Going
        // through env sets these variables for the script alone and leaves the test's own as they
        // are.
        std::vector<std::string> words{"/usr/bin/env",        "PATH=" + world.folder + "/bin:" + std::getenv("PATH"),
                                       "DISPLAY=:9",          "PLAY=" + play,
                                       "XDG_DATA_HOME=/data", world.folder + "/run"};
        words.insert(words.end(), options.begin(), options.end());
        return Process(words);
    }

    support::World world;
};

TEST_F(Run, HandsItsOptionsOnAndEndsWithTheGameAndItsCode) {
    Process run = this->run("exit 3", {"--home", "reed", "--skip-tutorial", "--window", "400x700"});
    // The script sorts the options: --skip-tutorial goes to the servers, and the rest to the game.
    EXPECT_TRUE(run.says("--state /data/tarnhold-server --skip-tutorial.")) << run.said;
    EXPECT_TRUE(run.says("plays --home reed --window 400x700.")) << run.said;
    EXPECT_TRUE(run.says("servers end")) << run.said;
    EXPECT_EQ(run.end(), 3);
}

TEST_F(Run, WhateverEndsItEndsGameAndServers) {
    for (const auto& [signal, status] : {std::pair(SIGINT, 130), {SIGTERM, 130}, {SIGHUP, 130}, {SIGKILL, -1}}) {
        // The trap is set before "begun" is printed, so the signal can't come too early. The
        // sleeps are short because a shell runs its trap only after the current command has ended.
        Process run =
            this->run("trap 'echo game ends; exit' TERM; echo begun; for i in {1..600}; do sleep 0.05; done", {});
        ASSERT_TRUE(run.says("begun")) << run.said;
        // The script can't react to SIGKILL, and -1 is how end() tells of a death by signal. Game
        // and servers must end even then; they still hold the output, so their last words can be
        // read afterwards.
        EXPECT_EQ(run.end(signal), status);
        EXPECT_TRUE(run.says("servers end") && run.says("game ends")) << run.said;
    }
}

TEST_F(Run, OfTwoThatStartAtOnceOneBringsTheServers) {
    const TakenPort port(5070);
    // The servers are found only once their .ready file exists, 0.2 seconds after they start. In
    // that gap the second script can't see them yet and must not bring its own.
    put("bin/pgrep", "#!/bin/sh\ntest -e " + world.folder + "/build/release/tools/server/tarnhold_server.ready\n");
    Process first = run("sleep 0.5", {}), second = run("sleep 0.5", {});
    int starts = 0;
    for (Process* each : {&first, &second}) {
        EXPECT_TRUE(each->says("plays")) << each->said;
        // The servers print their options into the output of the script that started them, so
        // "--state" shows which one it was.
        starts += each->said.find("--state") != std::string::npos;
    }
    EXPECT_EQ(starts, 1);
}

TEST_F(Run, NeverJoinsAnotherUsersServers) {
    const TakenPort port(5070);
    // A search limited to this user's ID finds nothing, while any other search finds servers. The
    // script must then start its own, though the port is taken.
    put("bin/pgrep", "#!/bin/sh\ncase \"$*\" in *\"-u $(id -u) \"*) exit 1; esac\n");  // only theirs run
    Process run = this->run("", {});
    EXPECT_TRUE(run.says("--state")) << run.said;
}

TEST_F(Run, TellsInOneSentenceWhatItCantDo) {
    const TakenPort servers(5070);
    const struct {
        std::vector<std::string> options;
        bool servers_run;
        const char* says;
    } cases[] = {{{"--colour"}, false, "There is no option \"--colour\"; ./run --help lists them.\n"},
                 {{"--home"}, false, "--home needs a value behind it.\n"},
                 {{"--servers", "x.json", "--state", "s"}, false, "--servers names other servers, which --state can't"},
                 {{"--skip-tutorial"}, true, "The servers run already, so --skip-tutorial can't change them"}};
    for (const auto& [options, servers_run, says] : cases) {
        serversRun(servers_run);
        Process run = this->run("", options);
        EXPECT_TRUE(run.says(says)) << run.said;
        EXPECT_EQ(run.end(), 2);
        EXPECT_EQ(run.said.find("plays"), std::string::npos) << run.said;
    }
    // The last case above has left pgrep saying that servers run, so this player joins them and
    // starts none.
    Process second_player = run("exit 0", {"--home", "reed"});
    EXPECT_TRUE(second_player.says("plays --home reed.")) << second_player.said;
    EXPECT_EQ(second_player.end(), 0);
    EXPECT_EQ(second_player.said.find("servers"), std::string::npos) << second_player.said;
}

// Otherwise each start would build everything again.
TEST(Precompile, TellsWhatItHasReadAlsoInAFolderWithASpace) {
    const support::World world;
    // Make splits a list of files at spaces, so the written path must have a backslash before its
    // space.
    const std::string folder = world.folder + "/my games", written = world.folder + "/my\\ games";
    files::write(folder + "/std.h", "int one;\n");
    fs::create_directory(folder + "/build");
    Process precompile({"/usr/bin/env", "-C", folder + "/build", support::sourceFile("cmake/precompile.sh"), "std.pch",
                        "clang++-19", "-x", "c++-header", "../std.h"});
    EXPECT_EQ(precompile.end(), 0);
    EXPECT_EQ(files::read(folder + "/build/std.pch.d"), written + "/build/std.pch: " + written + "/build/../std.h\n");
}

}  // namespace
}  // namespace tarnhold

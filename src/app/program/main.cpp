#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "core/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/network/Ping.h"
#include "engine/storage/Files.h"
#include "ui/Game.h"

using namespace tarnhold;

int main(int count, char** arguments) {
    try {
        const std::string home = count > 1 ? arguments[1] : std::string(std::getenv("HOME")) + "/.local/share/tarnhold";
        const auto program = std::filesystem::read_symlink("/proc/self/exe");
        engine::setFolders({home + "/data", home + "/cache", program.parent_path() / "package"});
        engine::setReachability(engine::Reachability::local);
        engine::Loop loop;
        loop.openWindow("Tarnhold");
        startGame();
        loop.run();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", messageOf(error).c_str());
        return 1;
    }
}

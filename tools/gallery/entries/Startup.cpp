#include "gallery/Gallery.h"
#include "ui/startup/UIStartup.h"

namespace tarnhold::gallery {

void addStartup(Entries& entries) {
    entries.addBeforeLobby("UIStartup", [](Robot& robot) {
        robot.network().next(robot::WatchedNetwork::Mishap::stalls);
        robot.launch();
        robot.waitFor("the login", [&] { return robot.network().isStalled(); });
    });
}

}  // namespace tarnhold::gallery

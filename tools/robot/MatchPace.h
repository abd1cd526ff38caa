#pragma once

#include <utility>

#include "robot/Robot.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"

namespace tarnhold::robot {

// While it lives, the battle server takes so many seconds for 0.1 s of a match.
class MatchPace {
public:
    MatchPace(Robot& robot, double frame_seconds) : _servers(robot.servers()), _usual(change(frame_seconds)) {}
    ~MatchPace() { change(_usual); }
    MatchPace(const MatchPace&) = delete;

private:
    double change(double frame_seconds) {
        _servers.run([&] { std::swap(_servers.battle().settings().frame_seconds, frame_seconds); });
        return frame_seconds;
    }

    server::LocalServers& _servers;
    const double _usual;
};

}  // namespace tarnhold::robot

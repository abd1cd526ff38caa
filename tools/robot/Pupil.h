#pragma once

#include "robot/Robot.h"

namespace tarnhold::robot {

// A new player who knows nothing but what the tutorial shows: they read on, tap into the opening of the lock, and
// drag the way that the finger goes.
class Pupil {
public:
    explicit Pupil(Robot& robot) : _robot(robot) {}

    // Through agreements and intro, where they come, to the end of the start-up.
    void arrive();
    // Until the director stands at this step or beyond, and has had the time to show it.
    void followUntil(int main_step, int sub_step);
    void followUntil(const std::string& what, const std::function<bool()>& holds);
    // One step: what the tutor, the lock or the finger ask for now.
    void doAsShown();
    void tapAt(Float2 pixel);

private:
    void dragAsShown();

    Robot& _robot;
};

}  // namespace tarnhold::robot

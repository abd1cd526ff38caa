#pragma once

#include <map>
#include <set>

#include "core/math/PrivateRandom.h"
#include "robot/Robot.h"

namespace tarnhold::monkey {

struct Settings {
    int seed = 1;
    int actions = 2000;
    robot::Account account = robot::Account::advanced;
    bool faults = false;  // requests fail, stall and lose their answers; sessions end; the battle link is cut
    std::string folder = "build/monkey";  // for the pictures of what goes wrong
};

// The last actions, in memory that outlasts a crash.
struct Trail {
    static constexpr int kept = 14;

    void add(std::string_view action);
    std::string text() const;

    int count = 0;
    char actions[kept][200]{};
};

// A restless player. He prefers what he has touched least, so that he gets around.
class Monkey {
public:
    Monkey(Settings settings, Trail& trail);

    void play();

    robot::Robot& robot() { return _robot; }
    const std::vector<std::string>& faults() const { return _faults; }
    const std::set<std::string>& screens() const { return _screens; }
    // Hears of each fault at once, with the actions that led to it.
    std::function<void(const std::string& report)> on_fault;

private:
    void act();
    void tap(int times);
    void drag();
    void type();
    void pause();
    void jumpClock();
    void causeMishap();
    void touch(Float2 point);
    void pass(int frames);

    Ref<Node> chooseTarget();
    Float2 anyPoint();
    bool chance(int percent) { return _random.Next(100) < percent; }

    void look();
    void checkStuck();
    void checkBalances();
    void checkGrowth();
    void report(const std::string& fault);

    const Settings _settings;
    Trail& _trail;
    PrivateRandom _random;
    robot::Robot _robot;
    std::map<std::string, int> _touched;  // by path
    std::set<std::string> _screens, _known;
    std::vector<std::string> _faults;
    double _seconds_without_target = 0;
    int _session_of_lost_answer = 0;  // only a login brings what such an answer held
    std::vector<std::size_t> _nodes, _megabytes;
};

}  // namespace tarnhold::monkey

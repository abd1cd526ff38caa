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

// A restless player. It prefers what it has touched least, so that it gets around.
class Monkey {
public:
    Monkey(Settings settings, Trail& trail);

    void play();

    robot::Robot& robot() { return _robot; }
    const std::vector<std::string>& faults() const { return _faults; }
    const std::set<std::string>& screens() const { return _screens; }
    std::set<std::string> missedScreens() const;  // those that a player can open
    // Hears of each fault at once, with the actions that led to it.
    std::function<void(const std::string& report)> on_fault;

private:
    void act();
    void tap(int times);
    void hold();
    void drag();
    void obeyTutor();
    void type();
    void pause();
    void jumpClock();
    void meetFortune();
    void beatBot();
    void startAnew();
    void restart();
    void causeMishap();
    void touch(Float2 point);
    void pass(int frames);

    // What can be tapped now, and where.
    struct Target {
        std::string path;
        Float2 point;
    };
    std::optional<Target> chooseTarget();
    Float2 anyPoint();
    bool chance(int percent) { return _random.Next(100) < percent; }

    bool isIdle();
    void noteScreens();
    void look();
    void checkStuck();
    void checkBalances();
    void checkGrowth();
    void report(const std::string& fault);

    const Settings _settings;
    Trail& _trail;
    PrivateRandom _random;
    robot::Robot _robot;
    robot::Account _account = _settings.account;
    std::map<std::string, int> _touched;  // by path
    std::set<std::string> _screens, _known;
    std::vector<std::string> _faults;
    double _seconds_without_target = 0;
    std::vector<std::size_t> _nodes, _megabytes;
};

}  // namespace tarnhold::monkey

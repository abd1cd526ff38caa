#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/math/Vector2.h"
#include "match/Forward.h"

namespace tarnhold::balance {

// Watches a match of any mode for what must never happen: an army that stands about, books that don't balance, wounds
// that close by themselves.
class Referee {
public:
    explicit Referee(const LogicMatchRoom& room) : _room(room) {}

    // To be called after each frame.
    void look();
    // One sentence each, with the frame. The same fault of the same card or member is told once.
    const std::vector<std::string>& faults() const { return _faults; }

private:
    struct Watched {
        int team = 0;
        IntFloat hp, hp_max;
        bool was_built = false;
        Shared<int> heals, wounds;  // so far
        int heals_before = 0, wounds_before = 0;
        Vector2 place;
        int place_since = 0;
    };

    struct Sum {
        double at_start;
        int wrong_for = 0;  // frames
    };

    void lookAt(const LogicActor& actor);
    void checkHitPoints(const LogicActor& actor, Watched& watched);
    void checkIdling(const LogicActor& actor, Watched& watched);
    bool reachesAnEnemy(const LogicActor& actor) const;
    bool isInQueue(const LogicActor& actor) const;
    void checkBooks(const LogicMatchBrain& brain);
    // The difference between what is booked and what is there stays as it was at the start, except while a command
    // takes effect.
    void checkSum(const LogicMatchBrain& brain, const char* what, double difference);
    void report(const std::string& who, const std::string& fault, const std::string& details);

    const LogicMatchRoom& _room;
    std::map<int, Watched> _actors;                    // by id: some change sides
    std::map<std::pair<int, std::string>, Sum> _sums;  // by member
    std::set<std::string> _told;
    std::vector<std::string> _faults;
};

}  // namespace tarnhold::balance

#pragma once

#include <array>
#include <string>

#include "core/base/OrderedMap.h"
#include "match/Forward.h"

namespace tarnhold::battle {

// Tells a battle as a spectator sees it: every few seconds how both sides stand, what they played and what fell.
class Narrator {
public:
    explicit Narrator(const LogicMatchRoom& room) : _room(room) {}

    void tellStart() const;
    // Call it behind each frame.
    void follow();
    void tellEnd() const;

private:
    using Counts = OrderedMap<int, int>;  // by card

    void tellSide(int member_id);
    // "2 Pikemen, Mine" for what was counted since the last time
    static std::string news(const Counts& now, Counts& told);
    Counts played(int member_id) const;
    Counts killed(int member_id) const;

    const LogicMatchRoom& _room;
    std::array<Counts, 2> _told_played, _told_killed;
};

std::string nameOf(int card);

}  // namespace tarnhold::battle

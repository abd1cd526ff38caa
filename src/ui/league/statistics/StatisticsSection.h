#pragma once

#include <array>
#include <span>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/logs/BattleLogMember.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

struct UserMatchLog4;

// One minute of both sides.
struct GraphValues {
    int minites = 0;  // from 1
    int myValue = 0, opponentValue = 0;

    int maxVal() const { return std::max(myValue, opponentValue); }
    float GetMyRatio(float most) const { return most <= 0 ? 0 : static_cast<float>(myValue) / most; }
    float GetOpponentRatio(float most) const { return most <= 0 ? 0 : static_cast<float>(opponentValue) / most; }
};

// A section of a match's statistics whose head compares two totals.
class StatisticsSection : public Component {
public:
    Ref<Text> txt_statisticTitle, txt_my_value, txt_opponent_value;
    Ref<Image> gauge_my, gauge_opponent;

    FIELDS(StatisticsSection, txt_statisticTitle, txt_my_value, txt_opponent_value, gauge_my, gauge_opponent)

protected:
    // The last is what they read when both are 0.
    void showTotals(const std::string& title, int mine, int theirs, const char* nothing);
    static float highestOf(std::span<const GraphValues> values);
};

// Hands each member of a match to the next free place of their side. Those without one are left out.
template <class Places>
void dealMembers(const UserMatchLog4& log, int own_team, Places& own, Places& others, const auto& fill) {
    std::array<std::size_t, 2> taken{};
    for (const BattleLogMember member : log.getMembers()) {
        const bool is_own = member.number("team_type") == own_team;
        Places& side = is_own ? own : others;
        if (std::size_t& next = taken[is_own ? 0 : 1]; next < side.size()) fill(side[next++], member);
    }
}

}  // namespace tarnhold

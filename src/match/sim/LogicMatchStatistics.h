#pragma once

#include <array>
#include <utility>
#include <vector>

#include "core/base/Ptr.h"
#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

// What one brain did in combat; the best player of a team is chosen by it.
class LogicMatchStatistics {
public:
    static constexpr int value_type_add_damage_amount = 0, value_type_add_buff_damage = 1, value_type_add_defence = 2,
                         value_type_add_heal_amount = 3, value_type_add_buff_defence = 4, value_type_add_kill_hero = 5,
                         value_type_end = 6;

    void Setup(Ptr<LogicMatchBrain> owner);

    void AddValue(int type, IntFloat value);
    void AddDamage(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddBuffDamage(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddDefence(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddHealAmount(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddBuffDefence(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddKillHero(const LogicActor& give_actor, const LogicActor& receive_actor);

    IntFloat total_attack_score() const { return getTotalValue(0); }
    IntFloat total_defence_score() const { return getTotalValue(1); }
    // 0 attack, 1 defence, 2 hero kills; -1 for anything else
    IntFloat getTotalValue(int category) const;

    static void SetMatchRank(const std::vector<Ptr<LogicMatchBrain>>& team_brains);
    // The category in which somebody stands out, and who. Draws from a generator of its own.
    static std::pair<int, Ptr<LogicMatchBrain>> getTeamBestPlayer(const LogicMatchRoom& room,
                                                                  const std::vector<Ptr<LogicMatchBrain>>& team_brains);

    std::array<IntFloat, value_type_end> arr_check_value{};
    std::array<int, 3> arr_ranks{1, 1, 1};  // by category

private:
    Ptr<LogicMatchBrain> _owner;
};

}  // namespace tarnhold

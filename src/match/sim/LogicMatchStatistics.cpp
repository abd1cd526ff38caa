/*
 * Collects the combat totals of one brain, then turns the totals of a team into ranks and one best
 * player. The Add methods look at whose actors are involved and feed AddValue, which fills a
 * single array; getTotalValue folds that array into three categories. SetMatchRank compares those
 * totals and writes the ranks into the statistics of the brains, where getTeamBestPlayer reads
 * them. Ranks only count up from the 1 that Setup gives, so a team is to be ranked once per Setup.
 */
#include "match/sim/LogicMatchStatistics.h"

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/math/PrivateRandom.h"
#include "match/actors/core/LogicActor.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

void LogicMatchStatistics::Setup(Ptr<LogicMatchBrain> owner) {
    _owner = owner;
    arr_check_value = {};
    arr_ranks = {1, 1, 1};
}

void LogicMatchStatistics::AddValue(int type, IntFloat value) {
    // A type outside the table is dropped without notice, which keeps the index in range.
    if (type >= 0 && type < value_type_end) arr_check_value[type] += value;
}

void LogicMatchStatistics::AddDamage(IntFloat value, const LogicActor& give_actor, const LogicActor&) {
    if (!give_actor.isNotOwner()) AddValue(value_type_add_damage_amount, value);
}

void LogicMatchStatistics::AddBuffDamage(IntFloat value, const LogicActor&, const LogicActor& receive_actor) {
    // Minions count as receivers even when isNotOwner() holds for them; the other checks make no
    // such exception.
    if (!receive_actor.isNotOwner() || receive_actor.isMinion()) AddValue(value_type_add_buff_damage, value);
}

void LogicMatchStatistics::AddDefence(IntFloat value, const LogicActor&, const LogicActor& receive_actor) {
    if (!receive_actor.isNotOwner()) AddValue(value_type_add_defence, value);
}

void LogicMatchStatistics::AddHealAmount(IntFloat value, const LogicActor&, const LogicActor& receive_actor) {
    // Healing counts only when it goes to others: a receiver that belongs to this very brain is
    // left out, so self-healing can't raise the defence total.
    const bool own_actor = !receive_actor.isNotOwner() && receive_actor.getOwnerBrain() == _owner;
    if (!own_actor) AddValue(value_type_add_heal_amount, value);
}

void LogicMatchStatistics::AddBuffDefence(IntFloat value, const LogicActor&, const LogicActor&) {
    AddValue(value_type_add_buff_defence, value);
}

void LogicMatchStatistics::AddKillHero(const LogicActor& give_actor, const LogicActor&) {
    if (!give_actor.isNotOwner()) AddValue(value_type_add_kill_hero, IntFloat::one);
}

IntFloat LogicMatchStatistics::getTotalValue(int category) const {
    const auto& v = arr_check_value;
    switch (category) {
        case Const::Mode3vs3_Mvp_Type_Attack:
            return v[value_type_add_damage_amount] + v[value_type_add_buff_damage];
        case Const::Mode3vs3_Mvp_Type_Defence:
            return v[value_type_add_defence] + v[value_type_add_heal_amount] + v[value_type_add_buff_defence];
        case Const::Mode3vs3_Mvp_Type_KillHero:
            return v[value_type_add_kill_hero];
    }
    return IntFloat::minus_one;
}

// Each pair is compared once and the lower total drops by one rank, so a rank is 1 plus the number
// of members with a higher total. Totals of 50, 50 and 20 give the ranks 1, 1 and 3.
void LogicMatchStatistics::SetMatchRank(const std::vector<Ptr<LogicMatchBrain>>& team_brains) {
    for (std::size_t i = 0; i < team_brains.size(); ++i) {
        for (std::size_t j = i + 1; j < team_brains.size(); ++j) {
            if (team_brains[i] == team_brains[j]) continue;
            LogicMatchStatistics& a = team_brains[i]->getMatchStatistics();
            LogicMatchStatistics& b = team_brains[j]->getMatchStatistics();
            for (int k = 0; k < Const::Mode3vs3_Mvp_Type_End; ++k) {
                if (a.getTotalValue(k) < b.getTotalValue(k)) ++a.arr_ranks[k];
                if (b.getTotalValue(k) < a.getTotalValue(k)) ++b.arr_ranks[k];
            }
        }
    }
}

std::pair<int, Ptr<LogicMatchBrain>> LogicMatchStatistics::getTeamBestPlayer(
    const LogicMatchRoom& room, const std::vector<Ptr<LogicMatchBrain>>& team_brains) {
    // The seed is the match ID cut to 32 bits: the same match with the same ranks gives the same
    // answer, as long as the number and order of the draws below stay as they are.
    PrivateRandom random(static_cast<std::int32_t>(room.getMatchID()));
    if (team_brains.size() < 2) {
        logWarning("best player check member count error");
        // A lone member is returned with category 0 and without ranking; for an empty list at()
        // throws std::out_of_range.
        return {0, team_brains.at(0)};
    }
    SetMatchRank(team_brains);

    // The best of a category; ties are drawn, but nobody wins a tie for the most hero kills.
    auto bestOf = [&](int category) {
        Ptr<LogicMatchBrain> best = team_brains[0];
        int best_rank = best->getMatchStatistics().arr_ranks[category];
        // A null best ends the loop. It arises only from a tie at rank 1, which no later member
        // can beat; with ranks 2, 2, 1 the first tie is ignored and the third member wins.
        for (std::size_t i = 1; i < team_brains.size() && best; ++i) {
            const int rank = team_brains[i]->getMatchStatistics().arr_ranks[category];
            if (rank < best_rank) {
                best = team_brains[i];
                best_rank = rank;
            } else if (rank == best_rank) {
                if (category == Const::Mode3vs3_Mvp_Type_KillHero) {
                    if (best_rank == 1) best = nullptr;
                } else if (random.Next(2) == 1) {
                    best = team_brains[i];
                }
            }
        }
        return best;
    };
    std::vector<std::pair<int, Ptr<LogicMatchBrain>>> candidates;
    for (int k = 0; k < Const::Mode3vs3_Mvp_Type_End; ++k)
        if (const auto best = bestOf(k)) candidates.emplace_back(k, best);

    // Somebody who is best in two categories is in the list twice and so has twice the chance. The
    // category that is drawn goes back together with the player.
    if (!candidates.empty()) return candidates[random.Next(static_cast<int>(candidates.size()))];
    return {0, team_brains[random.Next(static_cast<int>(team_brains.size()))]};
}

}  // namespace tarnhold

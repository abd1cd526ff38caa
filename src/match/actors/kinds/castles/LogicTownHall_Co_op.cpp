/*
 * Gives co-op castles their ranges from the mode's settings and makes the players' castles act as
 * one. A hit or a heal on one castle is passed to all castles of the team, with a flag that marks
 * the passed-on call so that it isn't passed on again.
 */
#include "match/actors/kinds/castles/LogicTownHall_Co_op.h"

#include "core/constants/Const.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

namespace Config = GameConst::CoopPvE::Config;

void LogicTownHall_Co_op_Base::init() {
    LogicTownHall::init();
    _townhall_sightrange = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Chellenge_Castle_SightRange);
    // The sight range serves as spawn range too, unless a subclass sets its own after this init,
    // as LogicTownHall_Co_op does.
    _townhall_unit_spawn_range = _townhall_sightrange;
    _townhall_domination_range = RefCoopPvEConfig::GetValueIntFloat(Config::ingame_domination_range);
}

void LogicTownHall_Co_op::init() {
    LogicTownHall_Co_op_Base::init();
    _townhall_unit_spawn_range = RefCoopPvEConfig::GetValueIntFloat(Config::ingame_unit_spawn_range);
}

void LogicTownHall_Co_op::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicTownHall_Co_op_Base::spawn(position, cell_position, field);
    revealField();
}

template <class F>
void LogicTownHall_Co_op::eachTeamCastle(F&& call) const {
    const auto& actors = _field->getActorList(_team_type);
    // An index stays usable if the call makes the list grow, where an iterator might not.
    for (std::size_t i = 0; i < actors.size(); ++i)
        if (actors[i]->getRefId() == Const::ActorID_TownHall) call(*actors[i]);
}

// Of the two members that share it, each stands for a half.
IntFloat LogicTownHall_Co_op::getTeamHpMax() const {
    IntFloat sum;
    for (const auto& brain : _match_room->getBrains(_team_type)) {
        const Ptr<LogicTownHall> castle = brain->getTownHallActor();
        // A member without a castle counts with this castle's maximum. Maximums of 1000 and 1400
        // give 2400, and half of it is 1200.
        sum += castle ? castle->getHpMax() : getHpMax();
    }
    return sum * IntFloat::half;
}

IntFloat LogicTownHall_Co_op::getTeamPredictedDamage() const {
    IntFloat sum;
    eachTeamCastle([&](const LogicActor& castle) { sum += castle.getPredictedDamage(); });
    return sum;
}

bool LogicTownHall_Co_op::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type,
                                    bool is_dispersion) {
    // A passed-on hit ends here, in the base. Without this branch the castles would pass it to
    // each other endlessly.
    if (is_dispersion) return LogicTownHall_Co_op_Base::AddDamage(attacker, damage, damage_type, true);
    bool is_dead = false;
    eachTeamCastle([&](LogicActor& castle) {
        const bool is_this_dead = castle.AddDamage(attacker, damage, damage_type, true);
        // Every castle takes the hit, but the caller hears only about the one it struck.
        if (&castle == this) is_dead = is_this_dead;
    });
    return is_dead;
}

void LogicTownHall_Co_op::Heal(IntFloat heal_power, bool team_heal) {
    // Also checked in the passed-on calls, so a fallen castle isn't healed along with the others.
    if (isDead()) return;
    if (team_heal) return LogicTownHall_Co_op_Base::Heal(heal_power, true);
    eachTeamCastle([&](LogicActor& castle) { castle.Heal(heal_power, true); });
}

}  // namespace tarnhold

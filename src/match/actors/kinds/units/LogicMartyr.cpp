/*
 * Replaces the return command with a countdown on the spot that ends in the unit's own death. Any
 * death, by this countdown or by an attacker, goes through startDead, which heals friends in range
 * by a share of the martyr's maximum hit points.
 */
#include "match/actors/kinds/units/LogicMartyr.h"

#include "core/base/ObjectCache.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// The budget of frames doesn't matter.
void LogicMartyr::StartCommand_Return(int) {
    cancelState();
    LogicActorCommand command(Const::CommandType::Return);
    // Its own position is the target, so the command leads nowhere.
    command.setTargetPosition(getCurrentPos());
    setCommand(std::move(command), &LogicMartyr::UpdateCommand_Return);
}

void LogicMartyr::UpdateCommand_Return() {
    // A count of 3 lets two updates pass and ends on the third; 1 or less ends on the first.
    if (--return_remain_frame > 0) return;
    // No damage was dealt on this path, so the hit points are emptied by hand before the death
    // starts.
    _hp = {};
    startDead(*this);
}

void LogicMartyr::startDead(LogicActor& attacker) {
    LogicCharacter::startDead(attacker);
    raise(LogicEventConst::Actor::start_special_event);

    constexpr int hit_type = 3, hit_mass = 99;
    constexpr std::size_t hit_max = 99;
    const IntFloat heal = battle_param->hp_max * _ref_base_power->param1;
    const auto friends = ListCache<LogicRangeHitData>::Pop();  // the enemies of its enemies
    _field->pickRangeHitActors(getCurrentPos(), _ref_base_power->param2, hit_type, hit_mass, getOpponentTeamType(),
                               true, true, *friends);
    // The cut comes before the checks below, so those who are skipped still use up places.
    if (friends->size() > hit_max) friends->resize(hit_max);
    for (const LogicRangeHitData& hit : *friends) {
        LogicActor& actor = *hit.actor;
        // The ratio only decides who is healed; the amount is the same for near and far.
        if (!actor.canPick() || &actor == this || hit.damage_ratio <= IntFloat::zero) continue;
        actor.Heal(heal, false);
        _owner_brain->AddStatistics_HealAmount(heal, *this, actor);
        actor.AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_Heal, 10, {}, {});
    }
}

}  // namespace tarnhold

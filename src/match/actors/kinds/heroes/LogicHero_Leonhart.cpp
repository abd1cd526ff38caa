/*
 * Runs a skill that is a command and an aura at once. Casting replaces what he was doing with a
 * skill command and creates an aura field, which hands back the actors to affect and reports its
 * end. The two run on separate clocks: the command gives way to an attack-move at
 * next_attackable_frame, while the aura has its own duration.
 */
#include "match/actors/kinds/heroes/LogicHero_Leonhart.h"

#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/RuntimeRuneOption.h"

namespace tarnhold {

void LogicHero_Leonhart::UseActiveSkill(Vector2 position) {
    LogicHero::UseActiveSkill(position);
    StartCommand_Skill(position);
}

void LogicHero_Leonhart::StartCommand_Skill(Vector2 position) {
    // The old movement and state are cleared before the new command is set, as clearing them later
    // could take the skill command with them.
    stop();
    cancelState();
    LogicActorCommand command(Const::CommandType::Skill);
    command.setTargetPosition(position);
    setCommand(std::move(command), &LogicHero_Leonhart::UpdateCommand_Skill);

    IntFloat radius = skillParam(idx_skill_param_effecting_range);
    // The rune's first value is added, not multiplied: a radius of 3 with a value of 1 gives 4.
    if (_rune_option) radius += _rune_option->AppliableValue1();
    const int duration = timer().timeToFrameRound(skillParam(idx_skill_param_keep_duration).toFloat());
    _field->getAuraFieldManager().CreateAuraField(*this, LogicAuraField::AuraType::Normal, duration, radius,
                                                  _team_type);
    // This frame also ends the hold, because UpdateCommand_Skill waits for it.
    next_attackable_frame = timer().futureFrame(skillParam(idx_skill_param_hold_duration).toFloat());
}

void LogicHero_Leonhart::UpdateCommand_Skill() {
    if (currentFrame() >= next_attackable_frame) startCommandAttackMove();
}

// Renewed each frame, so that it lasts a moment longer than the aura.
void LogicHero_Leonhart::ApplyAuraEffect(LogicAuraField&, const std::vector<LogicActor*>& affectable_list) {
    constexpr int frames = 3;
    const IntFloat damage_ratio = skillParam(idx_skill_param_damage_ratio);
    for (LogicActor* actor : affectable_list) {
        if (actor->isBuilding() || actor->isImmune()) continue;
        actor->AddBuffEffect(_team_type, _id, aura_buff_id, Const::BuffType_Damage, frames, damage_ratio, {});
        if (_rune_option)
            actor->AddBuffEffect(_team_type, _id, aura_buff_id, Const::BuffType_MoveSpeed, frames,
                                 _rune_option->AppliableValue2(), {});
    }
}

void LogicHero_Leonhart::OnAuraEnd(LogicAuraField&) {
    raise(LogicEventConst::Actor::hero_end_active_skill);
}

}  // namespace tarnhold

/*
 * Gives the hero an aura that changes the attack and movement speed of those in it, and blows that
 * can be critical and grow with a combo. Using the skill only creates the aura; the buffs and the
 * closing event come from its callbacks. The combo needs a rune: startAttack() resets it for a new
 * target, startMeleeAttack() counts it up, and calcAttackPower() turns the count into power.
 */
#include "match/actors/kinds/heroes/LogicHero_Elaine.h"

#include "match/StateHash.h"
#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// The aura

void LogicHero_Elaine::UseActiveSkill(Vector2 position) {
    LogicHero::UseActiveSkill(position);
    const int duration = timer().timeToFrameRound(skillParam(idx_skill_param_keep_duration).toFloat());
    // The aura is tied to the hero, not to the given position, which only the base receives.
    _field->getAuraFieldManager().CreateAuraField(*this, LogicAuraField::AuraType::Normal, duration,
                                                  skillParam(idx_skill_param_effecting_range), _team_type);
}

// Renewed each frame, so that it lasts a moment longer than the aura.
void LogicHero_Elaine::ApplyAuraEffect(LogicAuraField&, const std::vector<LogicActor*>& affectable_list) {
    constexpr int frames = 3;
    const IntFloat attack_speed = skillParam(idx_skill_param_attack_speed);
    const IntFloat move_speed = skillParam(idx_skill_param_move_speed);
    for (LogicActor* actor : affectable_list) {
        if (actor->isBuilding()) continue;
        // Both buffs carry the same id and differ only in their type.
        actor->AddBuffEffect(_team_type, _id, aura_buff_id, Const::BuffType_AttackSpeed, frames, attack_speed, {});
        actor->AddBuffEffect(_team_type, _id, aura_buff_id, Const::BuffType_MoveSpeed, frames, move_speed, {});
    }
}

void LogicHero_Elaine::OnAuraEnd(LogicAuraField&) {
    raise(LogicEventConst::Actor::hero_end_active_skill);
}

// Critical hits and the combo

void LogicHero_Elaine::PresetRuneOption(Ptr<const RuntimeRuneOption> option) {
    LogicHero::PresetRuneOption(option);
    // -1 means that there is no rune, and the count then stays there. 0 means a combo that hasn't
    // begun.
    combo_rune_runtime_count = option ? 0 : -1;
    if (option) combo_rune_max_bound = option->AppliableValue2().toInt();
}

IntFloat LogicHero_Elaine::calcAttackPower(LogicActor&) {
    IntFloat power = battle_param->attack_power;
    // Each call draws a random number, so asking twice for one blow can give two answers and
    // shifts later draws.
    if (_random.BoolRandom(_ref_base_power->param1.toFloat())) power *= IntFloat::two;
    // A count of 1 or more implies a rune. With a power of 100, a critical hit, a sum of 0.1 and a
    // count of 3, the result is 200 * 1.3 = 260.
    if (combo_rune_runtime_count >= 1)
        power *= IntFloat(_rune_option->sum_param1 * static_cast<float>(combo_rune_runtime_count) + 1.0f);
    return power;
}

int LogicHero_Elaine::startAttack(LogicActor& target) {
    // Attacking the same target again keeps the count; any other starts from 0.
    if (_rune_option && last_attack_target != Ptr(&target)) {
        combo_rune_runtime_count = 0;
        last_attack_target = &target;
    }
    return LogicHero::startAttack(target);
}

// The blow itself doesn't count yet.
void LogicHero_Elaine::startMeleeAttack() {
    LogicHero::startMeleeAttack();
    if (combo_rune_runtime_count < 0) return;
    // With a bound of 3, the first blow raises no notice, the second reports 2, and the third and
    // later ones report the maximum, where the count stays.
    if (++combo_rune_runtime_count >= combo_rune_max_bound) {
        combo_rune_runtime_count = combo_rune_max_bound;
        noticeRune("RUNE_SKILL_COMBE_COUNT_MAX");
    } else if (combo_rune_runtime_count >= 2) {
        noticeRune("RUNE_SKILL_COMBE_COUNT", static_cast<float>(combo_rune_runtime_count));
    }
}

void LogicHero_Elaine::dropLinks() {
    LogicHero::dropLinks();
    // With no target remembered, the next attack starts the combo afresh, even on the same actor.
    last_attack_target = nullptr;
}

void LogicHero_Elaine::hashState(StateHash& hash) const {
    LogicHero::hashState(hash);
    hash.add(combo_rune_runtime_count);
}

}  // namespace tarnhold

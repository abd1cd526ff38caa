#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"
#include "match/sim/LogicEventBridge.h"

namespace tarnhold {

struct LogicBatDashEvent : LogicEvent {
    float durationTime = 0;  // seconds
    Vector2 targetPostion;
};

// Flies, dives onto targets on the ground, fights there, and takes off again after a rest.
class LogicBat : public LogicCharacter {
public:
    static constexpr auto bat_buff_id = GameConst::BuffID::makeID("bat.fly.buff");

    // Slows the bat while it takes off.
    class BatBuffEffect : public LogicBuffEffect {
    protected:
        void EndBuffEffect() override;
    };

    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
    // Another command ends a dash, too: the bat can be hit again.
    void cancelState() override;
    // The take-off is over.
    void endFly() { _is_flying = false; }

    void hashState(StateHash& hash) const override;

protected:
    int startAttack(LogicActor& target) override;
    int AttackMoveCommand_SetAttackTarget(LogicActor& actor, int pass) override;
    int Follow_AttackTarget(int pass) override;
    int UpdateCommand_AttackMove_Sub_TargetIsNull() override;
    int UpdateCommand_AttackMove_Sub_TargetIsAlive() override;

private:
    int AttackMoveCommand_SetTargetInAir(LogicActor& target);
    int AttackMoveCommand_SetTargetOnGround(LogicActor& target);
    // for a target that flies while the bat doesn't, or the other way round
    int UpdateCommand_AttackMove_Sub_TargetIsAlive(int check_attackable_distance);
    int halt();
    int approach();
    int attackWhenReady(LogicActor& target);

    bool inDashRange(Vector2 position) const;
    void StartCommand_Dash(LogicActor& target);
    void UpdateCommand_Dash();
    void land();
    void endDash();
    void StartCommand_Fly();
    void flyWhenRested();
    void changeLayer(bool is_air_unit);

    int _next_dash_frame = 0;    // when the running dash lands
    int _last_attack_frame = 0;  // of the last attack's first hit
    bool _is_landing = false;    // dashing
    bool _is_flying = false;     // taking off
    Vector2 _dash_position;
};

}  // namespace tarnhold

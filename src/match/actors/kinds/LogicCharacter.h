#pragma once

#include <vector>

#include "match/actors/core/LogicActor.h"

namespace tarnhold {

class LogicBush;
class LogicFieldBushManager;

// Every actor that walks or flies: units, heroes, bosses.
class LogicCharacter : public LogicActor {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void despawn() override;

    bool canPick() const override;
    bool isInBush() const override { return _is_in_bush; }
    bool canReturn() const override;
    bool canCancelReturn() const override;
    bool canGather() const override;
    bool isReturning() const override;
    void updateFogRevealData() override;
    void startDead(LogicActor& attacker) override;
    // The co-op rules take the character off the field.
    void ForceErase() override;

    // Commands of the owner's hero skills, with a budget of frames

    void startCommandAttackMove() override;
    virtual void StartCommand_Return(int remain_frame);
    virtual void CancelCommand_Return();
    virtual void startCommand_Gather(Vector2 target_pos, int remain_frame);

    // Commands inside a castle

    void startCommand_InCastle_IdleMove();
    void startCommand_InCastle_ForceMove(Vector2 target_pos);
    void StartCommand_InCastle_ShowAttackAnimation();
    int getCastleSlotIndex() const { return _castle_slot_index; }
    void setCastleSlotIndex(int index) { _castle_slot_index = index; }
    Vector2 getCastleSlotPosition() const { return _castle_slot_position; }
    void setCastleSlotPosition(Vector2 position) { _castle_slot_position = position; }

    Ptr<LogicTownHall> getCurrentReturnTownHall() const { return _current_return_townhall; }
    float getDeployEffectHeight() const { return deploy_effect_height; }
    bool getAttackEffectRotate() const { return attack_effect_rotate; }

    void RVO_PostProcess() override;
    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void onDeployStart() override;
    void onDeployEnd() override;
    void createFogRevealData() override;
    Vector2 buildPreferredVelocity() override;

    // Attack-move: walk towards the enemy and fight what comes in sight. The parts answer trace codes.

    void UpdateCommand_AttackMove();
    virtual Vector2 AttackMove_SelectDestination();
    virtual void OnAttackMove_ReachToDestination();
    virtual int UpdateCommand_AttackMove_Sub_Attacking();
    virtual int UpdateCommand_AttackMove_Sub_TargetIsNull();
    virtual int UpdateCommand_AttackMove_Sub_TargetIsDead();
    virtual int UpdateCommand_AttackMove_Sub_TargetIsAlive();
    virtual int AttackMoveCommand_SetAttackTarget(LogicActor& actor, int pass);
    virtual int Follow_AttackTarget(int pass);
    // Goes after a target that it can't attack from here.
    int pursueTarget(int distance);
    virtual bool HaveToChangeTargetToLasterAttacker();
    // whether nothing stands between a large melee unit and its target
    virtual bool CheckBigSizeMeleeAttackCollision(const LogicActor& target) const;
    // The point of the target's outline that the character goes for.
    void updateAttackPosition();
    void moveToAttackPosition();
    Ptr<LogicActor> searchTarget();

    // Return to a castle

    virtual Vector2 Return_SelectDestination();
    virtual void UpdateCommand_Return();
    virtual void EndCommand_Return();
    virtual void startReturnDisappear();

    // Gather

    virtual void updateCommand_Gather();
    virtual void endCommandGather();

    // Inside a castle

    void updateCommand_InCastle_IdleMove();
    void updateCommand_InCastle_ForceMove();
    void updateCommand_InCastle_ShowAttackAnimation();
    virtual void ShowAttackAnimation_InCastle() {}
    Vector2 Generate_InCastle_IdleMove_Position() const;

    virtual void processCoopDeleteActor();
    virtual void processCoopForceReturn();

    // A card of the owner's that is in no slot; none when there is no such actor.
    Shared<LogicMatchCard> makeCompanionCard(int ref_id, int level = 1) const;
    // Puts an actor of the card on walkable ground near a position, if there is any; it needs no population.
    Ptr<LogicActor> spawnCompanion(const Shared<LogicMatchCard>& card, Vector2 position);

    // whether the destination is within the radius and some more
    bool ReachToDestination(IntFloat extra) const;
    bool isPathExpired() const;
    void releaseTarget(const char* where);

    float deploy_effect_height = 0;  // for views
    bool _is_in_bush = false;        // never true for air units
    IntFloat _bush_sight_range;
    Ptr<LogicFieldBushManager> _bush_manager;
    std::vector<LogicBush*> _occupied_bush_list;
    int return_remain_frame = 0;
    Ptr<LogicTownHall> _current_return_townhall;
    int next_idle_move_frame = 0;  // 0: none is scheduled
    int incastle_show_attack_animation_end_frame = 0;
    int _castle_slot_index = 0;
    Vector2 _castle_slot_position;
    int gather_stress_frame = 0;  // how long it may loiter near the point
    IntFloat gather_stress_radius;
    int gather_remain_frame = 0;
    bool attack_effect_rotate = true;  // for views

private:
    bool canObey() const;
    bool isAtReturnTownHall() const;
    bool isNearInCastle() const;
    void scheduleIdleMove();
    void processBush();
};

}  // namespace tarnhold

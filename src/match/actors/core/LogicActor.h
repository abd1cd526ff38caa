#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/actors/core/LogicActorCommand.h"
#include "match/actors/core/LogicActorSoftLink.h"
#include "match/actors/core/LogicBuffManager.h"
#include "match/actors/core/LogicMatchActorParam.h"
#include "match/field/nav/NavMesh2D_Agent.h"

namespace tarnhold {

class LogicDelayedProjectileData;
class LogicMatchFog_Reveal;
class LogicMatchFog_Team;
class LogicPickActorDataList;

// Damage that lands when its frames are over.
struct LogicDelayedDamage {
    Ptr<LogicActor> attacker;
    IntFloat damage;
    int remain_frame;
    Const::DamageType damage_type;
};

// The base of everything on the battlefield: castles, buildings, units, heroes, spells, artifacts.
class LogicActor : public NavMesh2D_Agent {
public:
    // Handlers are operations of the actor itself; a kind's override is the one that runs.
    using CommandHandle = void (LogicActor::*)();
    using StateHandle = void (LogicActor::*)();

    LogicActor();
    ~LogicActor() override;

    // Life cycle: create, spawn, one step a frame, despawn. After that it lasts while a Ptr holds it.

    virtual void create(const Shared<LogicMatchCard>& card, Const::TeamType team_type, int id);
    virtual void spawn(Vector2 position, IntVector2 cell_position, LogicField& field);
    virtual void doStep();
    void despawn() override;

    // Tells the plain Ptr to refuse this class and its kinds.
    using LinksAreCounted = void;

    // Identity

    virtual std::string getActorData() const;
    int getID() const { return _id; }  // 0: none
    Const::TeamType getTeamType() const { return _team_type; }
    Const::TeamType getOpponentTeamType() const;
    int getRefId() const;
    const RefActor& getRefData() const { return *_ref_data; }
    const Row<RefActorBasePower>& getRefBasePower() const { return _ref_base_power; }
    IntFloat getRefBasePowerParam(int index) const;
    Const::ActorType getActorType() const;
    int getAttackType() const { return _attack_type; }
    bool isBuilding() const { return getActorType() == Const::ActorType_Building; }
    bool isCharacter() const { return getActorType() == Const::ActorType_Character; }
    bool isHero() const { return getActorType() == Const::ActorType_Hero; }
    bool isSpell() const { return getActorType() == Const::ActorType_Spell; }
    bool isObstacleActor() const { return getActorType() == Const::ActorType_Obstacle; }
    bool isArtifact() const { return getActorType() == Const::ActorType_Artifact; }
    bool isNotOwner() const;
    bool isMinion() const;
    bool canTeamKill() const;
    bool isNonePopulation() const { return _no_population; }
    void setNonePopulation(bool b) { _no_population = b; }

    // Surroundings

    LogicMatchRoom& getMatchRoom() const { return *_match_room; }
    Ptr<LogicField> getField() const { return _field; }  // none before the spawn
    Ptr<LogicMatchBrain> getOwnerBrain() const { return _owner_brain; }
    const Shared<LogicMatchCard>& getMatchCard() const { return _match_card; }
    LogicEventBridge& getEventBridge() const { return *_event_bridge; }
    bool isPlayerBrain() const;
    virtual int GetCurrentTier() const;
    Vector2 opponentTeamDirection() const;

    // State

    int getRevision() const { return _revision; }
    void addRevision() { ++_revision; }
    Const::ActorState getActorState() const { return _actor_state; }
    int getStateEndFrame() const { return state_end_frame; }
    Vector2 getPosition() const { return getCurrentPos(); }
    IntVector2 getCellPosition() const { return _cell_position; }
    Vector2 getLookDir() const { return _look_dir; }
    void SetLookDir(Vector2 look_pos);
    int getSpawnFrame() const { return _spawn_frame; }
    bool isDeploying() const;
    int getDeployEndFrame() const { return deploy_end_frame; }
    bool isStunned() const { return _is_stunned; }
    bool isInvisible() const { return _is_invisible; }
    bool isDespawn() const { return _actor_state == Const::ActorState_Despawn || isForceDespawn(); }
    bool isForceDespawn() const { return _actor_state == Const::ActorState_Dead || isStateForceDespawn(); }
    bool isStateDisappear() const { return _actor_state == Const::ActorState_Disappear; }
    bool isStateForceDespawn() const { return _actor_state == Const::ActorState_Force_Despawn; }
    virtual bool isInBush() const { return false; }
    virtual bool isInCastle() const { return false; }
    virtual bool canReturn() const { return false; }
    virtual bool canCancelReturn() const { return false; }
    virtual bool canGather() const { return false; }
    virtual bool isReturning() const;
    virtual void changeTeamType(Const::TeamType target_team_type) {}
    virtual void ForceErase() {}

    // Commands

    Ptr<const LogicActorCommand> getCurrentCommand() const { return _has_command ? &_cur_command : nullptr; }
    virtual void startCommandAttackMove() {}
    void cancelCommand();
    virtual void cancelState();
    void stopCommandNState();
    void RushToTargetTutorial(Vector2 target_pos);
    // stuns the actor for some frames
    void setPause(int pause_frame);

    // Hit points and damage

    IntFloat getHp() const { return _hp; }
    void setHP(IntFloat hp);
    IntFloat getHpMax() const { return battle_param->hp_max; }
    virtual IntFloat getTeamHpMax() const { return getHpMax(); }
    IntFloat getHpRatio() const;
    IntFloat getShield() const { return _shield; }
    IntFloat getShieldMax() const { return _shield_max; }
    float getShieldRatio() const;
    bool isImmune() const { return GetBuffParam_Ori(Const::BuffType_Damage_Immune) > IntFloat::zero; }
    bool isReflectDamage() const { return GetBuffParam_Ori(Const::BuffType_Reflect_Damage) > IntFloat::zero; }
    virtual IntFloat getReflectPower() const { return {}; }
    // Damage on its way counts: an actor that it will kill is already dead to others that look for a target.
    virtual bool isDead() const;

    // Answers whether the actor is dead now.
    virtual bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion);
    void ReserveDamage(LogicActor& attacker, IntFloat damage, int remain_frame, Const::DamageType damage_type);
    virtual void addPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type);
    virtual void subtractPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type);
    void forgetPredictedDamage();
    IntFloat getPredictedDamage() const { return _predicted_damage; }
    virtual IntFloat getTeamPredictedDamage() const { return getPredictedDamage(); }
    virtual void Heal(IntFloat heal_power, bool team_heal);
    void resetHpFromHpRatio();
    virtual void startDead(LogicActor& attacker);

    // Strength

    IntFloat _hp_max() const { return battle_param->hp_max; }
    IntFloat _attack_power() const { return battle_param->attack_power; }
    IntFloat _attack_speed() const { return battle_param->attack_speed; }
    virtual IntFloat getAttackPower() const { return battle_param->attack_power; }
    IntFloat getAttackDistance() const { return _attack_range; }  // 0: melee
    IntFloat getMaxAttackRange() const;
    IntFloat getNonAttackRange() const;
    IntFloat getAttackDuration() const { return _attack_duration; }
    IntFloat getAttackCoolTime() const { return _attack_cool_time; }
    virtual IntFloat getSightRange() const { return _sight_range; }
    virtual IntFloat getDominationRange() const;
    virtual IntFloat getUnitSpawnRange() const;
    const std::vector<IntFloat>& getHitDelayTimes() const { return _hit_delay_times; }
    // 0 for a hit that the row doesn't have
    virtual IntFloat getHitDelayTime(int index) const;
    virtual IntFloat getProjectileSpeed() const;
    virtual void RecalcStats();
    // the owner's castle reached a new tier
    virtual void OnTownHallUpgraded();

    // Buffs

    // Returns none when the actor already carries this buff as another class than T.
    template <class T = LogicBuffEffect>
    Shared<T> AddBuffEffect(Const::TeamType attacker_team_type, int attacker_id, Const::BuffID id, Const::BuffType type,
                            int duration, IntFloat param1, IntFloat param2) {
        beforeAddBuffEffect(attacker_team_type, attacker_id, type);
        return _buff_manager.Add<T>(attacker_team_type, attacker_id, id, type, duration, param1, param2);
    }
    void RemoveBuffEffect(Const::BuffID id, Const::BuffType type) { _buff_manager.remove(id, type); }
    bool hasBuff(Const::BuffID id, Const::BuffType type) const { return _buff_manager.hasBuff(id, type); }
    int GetBuffCounts(Const::BuffType type) const { return _buff_manager.GetBuffCounts(type); }
    IntFloat GetBuffParam(Const::BuffType type) const { return IntFloat::one + _buff_manager[type]; }
    IntFloat GetBuffParam_Sub(Const::BuffType type) const { return IntFloat::one - _buff_manager[type]; }
    IntFloat GetBuffParam_Ori(Const::BuffType type) const { return _buff_manager[type]; }
    LogicBuffManager& getBuffManager() { return _buff_manager; }
    const LogicBuffManager& getBuffManager() const { return _buff_manager; }
    // Applies new buffs at once and keeps the ratio of hit points.
    void ForceStartBuffUpdate();

    // Targets and attacks

    virtual bool canPick() const;
    bool canAttackAirUnit() const { return _can_attack_air_unit; }
    bool canAttackGroundUnit() const { return _can_attack_ground_unit; }
    virtual bool CanAttack(const LogicActor& target) const;
    Ptr<LogicActor> getAttackTarget() const { return _attack_target; }
    void releaseAttackTarget();
    Ptr<LogicActor> FindNearestActor(const std::vector<LogicActor*>& actor_list) const;
    virtual IntFloat calcAttackPower(LogicActor& target);
    // called on the attacker when it breaks an actor's shield
    virtual void brokenTargetShield() {}
    // called on the attacker after its damage was applied
    virtual void HpGain(IntFloat damage) {}
    virtual void killActor(LogicActor& kill_target) {}
    void RevealForAttack(float duration);

    // Shapes. Ranges and distances are in grid cells.

    bool InCircle(Vector2 center, IntFloat circle_radius, IntFloat& distance) const;
    bool InCircle(Vector2 center, IntFloat circle_radius) const;
    bool OverlapCircle(Vector2 center, IntFloat circle_radius, IntFloat& distance) const;
    bool OverlapBox(Vector2 center, IntFloat angle, Vector2 extent, IntFloat& distance) const;
    bool ContainsPt(Vector2 point) const { return ContainsPt(point, _radius); }
    bool ContainsPt(Vector2 point, IntFloat check_radius) const;
    IntFloat SqrDistanceTo(const LogicActor& actor) const;  // not squared
    IntFloat CalcSqrRadius(IntFloat add_radius) const;
    // whether an actor can walk straight from start to end
    bool CheckCollsionLine(Vector2 start, Vector2 end) const;

    // The point of the actor's outline that is nearest to a source.
    virtual Vector2 GetClosestOutline(Vector2 source, bool steppable_only) const;
    Vector2 GetClosestOutline(Vector2 source, IntFloat circle_radius, bool steppable_only) const;
    Vector2 GetClosestOutline_With_Raycast(Vector2 source, IntFloat circle_radius) const;

    // Fog

    // whether a ground actor's sight stops at obstacles
    virtual bool isCheckVisible() const { return !_is_air_unit; }
    virtual bool isFogRevealed(Const::TeamType observer_team_type) const;
    // as the local player sees it
    virtual bool isFogRevealed() const;
    virtual void updateFogRevealData();
    // The room hears once when the local player sees this actor.
    virtual void InformWhenRevealed() { _inform_when_revealed = true; }

    // Called by the actor's auras

    virtual void ApplyAuraEffect(LogicAuraField& aura_field, const std::vector<LogicActor*>& affectable_list) {}
    virtual void DoStepAuraEffect(LogicAuraField& aura_field) {}
    virtual void OnAuraEnd(LogicAuraField& aura_field) {}

    void hashState(StateHash& hash) const override;

protected:
    // Steps of a life, for kinds to extend

    virtual void init();
    virtual bool ProcessDeploy();  // whether the actor is still deploying
    virtual void onDeployStart() {}
    virtual void onDeployEnd() {}
    virtual void ProcessReservedCommand() {}
    virtual void ProcessDelayedAbility() {}
    virtual void ProcessEtc();
    virtual void Reveal_at_Despawn();
    // In every frame after it has left the field: lets go of all that may lead back to it or on to others who have
    // left, or the fallen would keep each other for ever.
    virtual void dropLinks();
    virtual void createFogRevealData() {}
    void registerFogRevealData();
    void unregisterFogRevealData();
    virtual std::unique_ptr<LogicMatchActorParam> CreateBattleParam();
    virtual void beforeAddBuffEffect(Const::TeamType attacker_team_type, int attacker_id, Const::BuffType type) {}

    // Damage and death

    void addHp(IntFloat amount);
    virtual void decreaseHp(IntFloat damage, LogicActor& attacker);
    virtual void onBrokenShield();
    virtual bool checkRevealForAttack(const LogicActor& attacker) const { return &attacker != this; }
    virtual void invokeAddDamage(Const::DamageType damage_type, Const::ActorType attacker_type);
    void record_AddDamage(IntFloat damage);
    // what the damage will be worth when it arrives
    IntFloat predictedDamageOf(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) const;
    // Ends what the actor does and has, and takes it out of the avoidance world.
    void stopForDeath();
    // Whether the attacker turns its victims to stone; then this one has begun to.
    bool selectDeadEvent(const LogicActor& attacker);
    virtual void processPetrificacation();
    void startDisappear_Petrificacation(float time);
    virtual void processDead();
    virtual void startDisappear();
    virtual void processDisappear();

    // Targets and attacks

    struct EnemySearch {
        IntFloat range;  // in cells around the actor
        bool air, ground;
    };

    Ptr<LogicActor> FindAttackableActor(IntFloat range, bool can_attack_air_unit, bool can_attack_ground_unit);
    Ptr<LogicActor> SetTargetOpponentTownhall() const;
    virtual Ptr<LogicActor> ChooseAttackableActor(const EnemySearch& search);
    // All that a search finds, until the next one on the field.
    LogicPickActorDataList& pickEnemies(const EnemySearch& search) const;
    bool canChooseAttackableActor(Ptr<LogicActor> target);
    // The first of some choices that it accepts; else, of all picks that it accepts, the least preferred.
    Ptr<LogicActor> chooseFirst(std::initializer_list<Ptr<LogicActor>> choices, LogicPickActorDataList& actor_list);
    // the preferred first
    void sortAttackableActors(LogicPickActorDataList& actor_list) const;
    bool canSee(const LogicActor& target) const;
    // 0 in range, 1 too near, -1 out of range; remembers the point of the target's outline
    virtual int CheckAttackableDistance(const LogicActor& target);
    // the same for a range of its own; 0: melee
    int checkDistance(const LogicActor& target, IntFloat range, bool steppable_only);
    // Answers the frames that the attack takes.
    virtual int startAttack(LogicActor& target);
    virtual bool isMeleeAgainst(const LogicActor& target) const;
    virtual void startMeleeAttack();
    virtual void startRangeAttack();
    virtual void ReserveAbility(int remain_frame) {}
    virtual LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay);
    virtual void processAttack();

    // Installing commands and states

    int currentFrame() const;
    const LogicTimer& timer() const { return *_frame_timer; }
    template <class Kind>
    void setCommand(LogicActorCommand command, void (Kind::*handle)()) {
        _cur_command = std::move(command);
        _has_command = true;
        cur_command_handle = static_cast<CommandHandle>(handle);
    }
    template <class Kind>
    void setState(Const::ActorState state, int end_frame, void (Kind::*handle)()) {
        _actor_state = state;
        setStateHandle(end_frame, handle);
    }
    template <class Kind>
    void setStateHandle(int end_frame, void (Kind::*handle)()) {
        state_end_frame = end_frame;
        cur_state_handle = static_cast<StateHandle>(handle);
    }
    void raise(int event) const;
    // One line of the trace that finds where two clients part ways.
    void traceReleasedTarget(const char* where) const;

    Row<RefActor> _ref_data;
    Row<RefActorBasePower> _ref_base_power;
    LogicActorCommand _cur_command;
    bool _has_command = false;
    int _revision = 0;
    Const::TeamType _team_type{};
    int _id = 0;
    Const::ActorState _actor_state = Const::ActorState_Normal;
    Ptr<LogicMatchRoom> _match_room;
    Ptr<LogicField> _field;
    Ptr<LogicMatchBrain> _owner_brain;
    IntFloat _hp;
    IntFloat _shield;  // absorbs damage before the hit points
    int _attack_type = 0;
    std::unique_ptr<LogicMatchActorParam> battle_param;
    IntFloat _shield_max;
    IntFloat _attack_range;
    IntFloat _sight_range;
    std::vector<LogicDelayedDamage> _reserved_damage_list;
    StateHandle cur_state_handle = nullptr;
    int state_end_frame = 0;
    CommandHandle cur_command_handle = nullptr;
    Ptr<LogicActor> _attack_target;
    Vector2 _attack_pos;  // on the target's outline
    LogicActorSoftLink _last_attacked_actor_link;
    int attack_target_stress = 0;  // at its maximum a character looks for a target again
    int attack_target_stress_max = 6;
    int next_attackable_frame = 0;
    bool _can_attack_air_unit = false;
    bool _can_attack_ground_unit = false;
    Vector2 _look_dir;
    bool _no_population = false;
    IntFloat _predicted_damage;    // on its way to this actor
    int _predicted_hit_count = 0;  // in so many parts
    bool _inform_when_revealed = false;
    LogicBuffManager _buff_manager;
    int deploy_start_frame = 0;
    int deploy_end_frame = 0;  // 0 once it has ended
    std::vector<IntFloat> _hit_delay_times;
    IntFloat _attack_duration;
    IntFloat _attack_cool_time;
    Shared<LogicMatchCard> _match_card;
    IntVector2 _cell_position;
    bool _is_stunned = false;
    bool _is_invisible = false;
    Shared<LogicBuffEffect> _buff_provocation;
    Ptr<LogicDominationData> _domination_data;
    Ptr<LogicMatchFog> _match_fog;
    Ptr<LogicMatchFog_Team> _match_fog_team;  // none for neutral actors
    Ptr<const LogicTimer> _frame_timer;
    std::unique_ptr<LogicMatchFog_Reveal> _fog_reveal_data;        // for the own team
    std::unique_ptr<LogicMatchFog_Reveal> _fog_reveal_data_sight;  // for the opponent
    std::unique_ptr<LogicEventBridge> _event_bridge;
    int _spawn_frame = 0;

private:
    friend class ActorAnchor;
    friend class LogicActorFactory;

    void ProcessBuffEffect();
    void ProcessDelayedDamage();
    void ProcessCommand();
    void UpdateCommand();
    void ProcessState();

    IntFloat CalcDamageBonus(const LogicActor& attacker, Const::DamageType damage_type) const;
    IntFloat CalcDamageDecreaseRate(const LogicActor& attacker, Const::DamageType damage_type) const;
    Ptr<LogicActor> retaliate(Ptr<LogicActor> candidate);
    void recordStatistics(LogicActor& attacker, IntFloat damage, IntFloat dealt);
    void SetStatistics_AttackBuff(IntFloat damage);
    void SetStatistics_DefenceBuff(IntFloat damage_gap);

    Vector2 outlinePoint(Vector2 source, IntFloat circle_radius) const;
    Vector2 GetClosestOutline_Steppable(Vector2 closest) const;
    Vector2 GetClosestOutline_Steppable_With_Raycast(Vector2 source, Vector2 closest) const;

    ActorAnchor::Owner _anchor{*this};
    bool _has_left = false;  // the field
};

}  // namespace tarnhold

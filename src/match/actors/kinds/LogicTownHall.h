#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicDefenseTower.h"

namespace tarnhold {

// The castle: it carries its player's tier, and its fall ends the match.
class LogicTownHall : public LogicDefenseTower {
public:
    // how far from the castle's rectangle attackers stand
    static constexpr IntFloat outline_offset = IntFloat::fromInt(10);

    void doStep() override;

    virtual bool isUpgrading() const { return _upgrade_remain_frame > 0; }
    virtual int getUpgradeRemainFrame() const { return _upgrade_remain_frame; }
    virtual float getUpgradeRatio() const;
    int getUpgradeTier() const { return _upgrade_tier; }
    virtual void startCommandUpgrade(int frames, int tier);
    void SetUpgradeTime(float seconds);
    void SetTierForce(int tier);
    virtual void StartSuddenDeathMode();
    virtual Vector2 getEnterancePosition() const;

    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
    bool CanAttack(const LogicActor& target) const override;
    virtual bool CanAttackCustom(const LogicActor& target) const;
    using LogicActor::GetClosestOutline;
    Vector2 GetClosestOutline(Vector2 source, bool steppable_only) const override;
    void startDead(LogicActor& attacker) override;

    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    std::unique_ptr<LogicMatchActorParam> CreateBattleParam() override;
    // The ruin stays.
    void startDisappear() override;
    void processDisappear() override {}

    virtual void updateCommandUpgrade();
    virtual void ApplySuddenDeathModeDamage();
    // Lifts the fog of the castle's team from the whole field.
    void revealField();

    int _upgrade_remain_frame = 0;
    int _upgrade_time_frame = 1;
    int _upgrade_tier = 1;
    bool _sudden_death_mode = false;
    int _remain_sudden_death_mode_damage_frame = 0;
    IntFloat _sudden_death_mode_damage;
};

// The player's castle in challenges and guild raids: its ranges come from the mode's configuration.
class LogicTownHall_ChallengePlayer : public LogicTownHall {
public:
    IntFloat getSightRange() const override { return _townhall_sightrange; }
    IntFloat getDominationRange() const override { return _challenge_domination_range; }
    IntFloat getUnitSpawnRange() const override { return _challenge_unit_spawn_range; }

protected:
    void init() override;

    IntFloat _townhall_sightrange;
    IntFloat _challenge_domination_range;
    IntFloat _challenge_unit_spawn_range;
};

// The castle on the other side: nothing harms it.
class LogicTownHall_Orc : public LogicTownHall_ChallengePlayer {
public:
    std::string getActorData() const override { return "TownHall_Orc"; }
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
};

}  // namespace tarnhold

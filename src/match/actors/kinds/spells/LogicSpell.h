#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

// What a spell card puts on the field: nobody can aim at it or hurt it. It uncovers its surroundings, takes
// effect, and vanishes.
class LogicSpell : public LogicActor {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;

    bool canPick() const override { return false; }
    bool isCheckVisible() const override { return false; }
    bool isDead() const override { return false; }
    // not even what its victims throw back
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override {
        return false;
    }
    void OnTownHallUpgraded() override {}
    void hashState(StateHash& hash) const override;
    // how much longer the player's abilities make a lasting spell
    virtual IntFloat getBuff_SpellDuration() const;

protected:
    void init() override;
    std::unique_ptr<LogicMatchActorParam> CreateBattleParam() override;
    void startDisappear() override;

    // Steps of the spawn
    virtual void _calcFrameValue() {}
    virtual void setFogInstanceData();
    void revealArea(IntFloat seconds);

    virtual void UpdateCommand_Spell();

    // What the spell does to all in its range
    virtual void rangeHitTargets();
    virtual Const::TeamType hitTargetTeamType() const { return _team_type; }  // whose enemies are hit
    virtual void hitTarget(const LogicRangeHitData& hit_data);

    int _hit_remain_frame = 0;
    int _spell_remain_frame = 0;
};

}  // namespace tarnhold

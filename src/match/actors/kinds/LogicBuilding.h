#pragma once

#include <vector>

#include "core/constants/ActorConst.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

struct LogicDominationCell;

// Every actor that stands on the grid's cells. It is placed with a part of its hit points and gains the
// rest while it is built.
class LogicBuilding : public LogicActor {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void doStep() override;

    bool isActivating() const { return _remain_activate_frame > 0; }
    int getRemainActivateFrame() const { return _remain_activate_frame; }
    float getRemainActivateRatio() const;
    virtual IntFloat GetBuildingTime() const = 0;  // in seconds
    // the walkable cells around it
    const std::vector<Ptr<LogicDominationCell>>& getStepableCellList() const { return _stepable_cell_list; }
    // whether the local player has seen it
    bool isRenderState() const { return _render_state; }
    void setRenderFog(bool flag) { _render_state = flag; }

    // Both end the construction at once; the first one also gives one frame's hit points.
    void completeBuild();
    void setCompleteActivateFrame();
    // A buff has changed the range in which units are deployed around it.
    void OnRefreshSpawnRangeDebuffTime() { _remain_update_spawn_ragne_debuff = 1; }

    IntFloat getDominationRange() const override;
    IntFloat getUnitSpawnRange() const override;
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
    using LogicActor::isFogRevealed;
    bool isFogRevealed(Const::TeamType observer_team_type) const override;
    bool isFogRevealed() const override;
    void updateFogRevealData() override;
    void startDead(LogicActor& attacker) override;
    void ForceErase() override;

    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void Reveal_at_Despawn() override;
    Shared<NavMesh2D_Obstacle> createObstacle() override;
    void createFogRevealData() override;
    void processPetrificacation() override;

    virtual void startActivate();
    virtual void initStartupHp();
    virtual void doStep_Activate();
    virtual void OnBuildingActivated();
    virtual void doStep_SelfDestruction();
    virtual void RemoveArtifactEffect() {}
    virtual void OnUpdateSpawnRangeDebuff();
    virtual void updateForRevealData_InActivating();
    virtual void updateForRevealData_Activated();
    void updateDominationFog();
    virtual void processCoopForceReturn();
    virtual void EndCommand_Return();
    // Stops the building, puts it into the dead state and tells the room.
    void enterDead(LogicActor& attacker);

    int _remain_activate_frame = 0;
    int _start_activate_frame = 0;
    IntFloat _hp_activate_frame;           // gained a frame
    int _self_destruction_next_frame = 0;  // 0: it lasts
    IntFloat _self_destruction_damage;
    std::vector<Ptr<LogicDominationCell>> _stepable_cell_list;
    bool _need_update_fog_reveal_data = true;
    mutable bool _render_state = false;
    int _remain_update_spawn_ragne_debuff = -1;  // -1: idle

private:
    void completeActivation();
    void setRevealBounds(IntFloat sight, IntFloat domination, IntFloat unit_spawn);
    bool rememberSeen(bool is_revealed) const;
};

}  // namespace tarnhold

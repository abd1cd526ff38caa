#pragma once

#include <vector>

#include "core/base/Ptr.h"
#include "core/constants/MatchConst.h"
#include "core/math/Vector2.h"
#include "match/actors/core/LogicActorSoftLink.h"

namespace tarnhold {

class LogicAuraFieldManager;

// A circle that belongs to an actor and hands it, each frame, the actors of one team that stand inside.
class LogicAuraField {
public:
    enum class AuraType {
        Normal = 0,      // without actors on their way back to a castle
        Add_Return = 1,  // with them
    };
    static constexpr Const::TeamType both_teams{-1};

    virtual ~LogicAuraField() = default;

    void Setup(LogicAuraFieldManager& manager, int id, LogicActor& owner, AuraType aura_type, int duration,
               IntFloat radius, Const::TeamType effectable_team_type);
    void doStep();

    int getId() const { return _id; }
    Ptr<LogicActor> getOwner();
    Vector2 getPosition() const { return _position; }
    AuraType getType() const { return _aura_type; }
    IntFloat getRadius() const { return _radius; }
    bool getAttachedOwner() const { return _attached_to_owner; }
    Const::TeamType getEffectableTeamType() const { return _effectable_team_type; }
    bool getOwnerWillUpdate() const { return _owner_will_update; }
    IntFloat getTimeRatio() const { return _time_ratio; }

    // Appends the actors that the aura affects.
    void PickAffectableActors(std::vector<LogicActor*>& affectable_list) const;

    virtual void hashState(StateHash& hash) const;

protected:
    virtual void start() {}
    virtual void doStepInternal() {}

    Ptr<LogicAuraFieldManager> _manager;
    int _id = 0;
    Ptr<LogicField> _field;
    LogicActorSoftLink _owner_link;
    AuraType _aura_type = AuraType::Normal;
    int _remain_frame = 0;
    int _duration = 0;
    IntFloat _time_ratio;
    Vector2 _position;
    IntFloat _radius;  // in grid cells
    bool _delete_when_owner_dead = true;
    bool _attached_to_owner = true;
    Const::TeamType _effectable_team_type{0};
    bool _owner_will_update = false;

private:
    void PickAffectableActors(Const::TeamType team_type, std::vector<LogicActor*>& affectable_list) const;
    void ApplyAuraEffect();
    void DoStepByOwner();

    int _owner_cache_frame = -1;
    Ptr<LogicActor> _owner_cache;
};

}  // namespace tarnhold

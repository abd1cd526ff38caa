#pragma once

#include "core/base/OrderedMap.h"
#include "core/constants/ActorConst.h"
#include "match/actors/kinds/artifacts/LogicUpgradeTypeActor.h"

namespace tarnhold {

// Heals its side's finished buildings, once a second.
class LogicBlessOfForest : public LogicUpgradeTypeActor {
public:
    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    bool doStepLogic() override;

    virtual bool isAffectable(const LogicActor& actor) const;
    void updateAffectedList();
    const OrderedMap<int, LogicActorSoftLink>& affectedList() const { return _affected_list; }

private:
    void healAffectedList();
    void removeAffectedActorAll();

    int _next_refresh_frame = 0;
    OrderedMap<int, LogicActorSoftLink> _affected_list;  // by actor id
};

// Does the same, and hardens all buildings that stand when it appears.
class LogicMiracleHammer : public LogicBlessOfForest {
public:
    static constexpr auto decrease_spell = GameConst::BuffID::makeID("decrease.spell");
    static constexpr auto decrease_ma = GameConst::BuffID::makeID("decrease.ma");
    static constexpr auto decrease_lda = GameConst::BuffID::makeID("decrease.lda");

    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;

protected:
    // Those under construction too; they are healed once they are complete.
    bool isAffectable(const LogicActor& actor) const override;
};

}  // namespace tarnhold

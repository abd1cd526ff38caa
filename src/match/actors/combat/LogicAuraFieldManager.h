#pragma once

#include <memory>
#include <vector>

#include "core/constants/MatchConst.h"
#include "match/actors/combat/LogicAuraField.h"

namespace tarnhold {

// The auras of one field.
class LogicAuraFieldManager {
public:
    static std::unique_ptr<LogicAuraFieldManager> create(LogicField& field);
    void init(LogicField& field);
    void reset();

    template <class T = LogicAuraField>
    Shared<T> CreateAuraField(LogicActor& owner, LogicAuraField::AuraType aura_type, int duration, IntFloat radius,
                              Const::TeamType effectable_team_type) {
        Shared<T> aura = makeShared<T>();
        aura->Setup(*this, _aura_id, owner, aura_type, duration, radius, effectable_team_type);
        _aura_list.push_back(aura);
        ++_aura_id;
        return aura;
    }
    // Ends an aura: its owner hears of it at once, the list loses it at the next step.
    void unregister(LogicAuraField& aura);
    void doStep();

    LogicField& getField() const { return *_field; }

    void hashState(StateHash& hash) const;

private:
    bool hasEnded(const LogicAuraField& aura) const;

    std::vector<Shared<LogicAuraField>> _aura_list;
    std::vector<LogicAuraField*> _del_list;
    int _aura_id = 1;
    Ptr<LogicField> _field;
};

}  // namespace tarnhold

#pragma once

#include "core/base/Ptr.h"
#include "core/constants/MatchConst.h"
#include "match/Forward.h"

namespace tarnhold {

// A link by team and id, looked up in the field each time: an actor that left the field is not found.
class LogicActorSoftLink {
public:
    int id = 0;  // 0: empty
    Const::TeamType team_type = GameConst::TeamType::none;

    LogicActorSoftLink() = default;
    explicit LogicActorSoftLink(Ptr<const LogicActor> actor) { setup(actor); }

    void setup(Ptr<const LogicActor> actor);
    void reset() { *this = {}; }
    Ptr<LogicActor> getActor(const LogicField& field) const;

    explicit operator bool() const { return id != 0; }
    friend bool operator==(const LogicActorSoftLink&, const LogicActorSoftLink&) = default;
};

}  // namespace tarnhold

#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/constants/MatchConst.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

// Makes every actor of a match, by the class that its row names, and owns them: an actor that left the
// field stays valid while a Ptr holds it, at most until the match is dropped.
class LogicActorFactory {
public:
    using fnCreateActor = std::unique_ptr<LogicActor> (*)(Const::TeamType team_type);

    static std::unique_ptr<LogicActorFactory> create();
    virtual ~LogicActorFactory() = default;
    virtual void init();

    // The last registration of a name wins. Game modes replace the castle's.
    void register_(std::string_view name, fnCreateActor creator);
    template <class T>
    static std::unique_ptr<LogicActor> make(Const::TeamType) {
        return std::make_unique<T>();
    }

    // An actor bound to its card; the caller puts it on the field.
    LogicActor& createActor(const Shared<LogicMatchCard>& card, Const::TeamType team_type, int id);
    // Takes back one that never came on the field; the others come back when they leave it.
    void removeActor(LogicActor& actor);
    // Frees those that have left and that nobody holds. Only between two frames, when no actor is at work.
    void freeFallenActors();

protected:
    virtual void buildClassMap();

private:
    LogicActor& allocActor(const LogicMatchCard& card, Const::TeamType team_type);

    OrderedMap<std::string, fnCreateActor> _actor_class_map;
    std::vector<std::unique_ptr<LogicActor>> _actors;
};

}  // namespace tarnhold

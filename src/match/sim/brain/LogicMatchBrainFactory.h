#pragma once

#include <memory>

#include "core/base/OrderedMap.h"
#include "match/Forward.h"

namespace tarnhold {

// Brains by class: a room asks for the class it wants, and a mode may register others.
class LogicMatchBrainFactory {
public:
    using Creator = std::unique_ptr<LogicMatchBrain> (*)(LogicMatchRoom& room, const Shared<MatchStartMember>& member);
    using ClassKey = const void*;

    LogicMatchBrainFactory();
    virtual ~LogicMatchBrainFactory() = default;

    template <class T>
    static ClassKey keyOf() {
        static constexpr char key = 0;
        return &key;
    }

    template <class T>
    void register_() {
        register_(keyOf<T>(), [](LogicMatchRoom& room, const Shared<MatchStartMember>& member) {
            auto brain = std::make_unique<T>();
            brain->init(room, member);
            return std::unique_ptr<LogicMatchBrain>(std::move(brain));
        });
    }
    // An error for a class that is there already.
    void register_(ClassKey brain_class, Creator creator) { _class_map.add(brain_class, creator); }

    // A ready brain; none for a class that wasn't registered.
    template <class T>
    std::unique_ptr<LogicMatchBrain> createBrain(LogicMatchRoom& room, const Shared<MatchStartMember>& member) const {
        const Creator* creator = _class_map.find(keyOf<T>());
        return creator ? (*creator)(room, member) : nullptr;
    }

private:
    OrderedMap<ClassKey, Creator> _class_map;
};

}  // namespace tarnhold

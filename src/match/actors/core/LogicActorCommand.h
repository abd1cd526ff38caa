#pragma once

#include <string>
#include <utility>

#include "core/base/Ptr.h"
#include "core/constants/ActorConst.h"
#include "core/math/Vector2.h"
#include "match/Forward.h"

namespace tarnhold {

// What an actor was told to do.
struct LogicActorCommand {
    Const::CommandType type{};
    int param = 0;
    std::string name;
    bool need_target = false;
    int target_type = Const::TargetType_None;
    Vector2 target_position;  // of an actor: where it stood when it became the target
    Ptr<LogicActor> target_actor;
    int process_step = 0;

    LogicActorCommand() = default;
    explicit LogicActorCommand(Const::CommandType type, int param = 0, std::string name = {}, bool need_target = false)
        : type(type), param(param), name(std::move(name)), need_target(need_target) {}

    void setTargetPosition(Vector2 position);
    void setTargetActor(LogicActor& actor);
    void setTarget(Ptr<LogicActor> actor, Vector2 position);
};

}  // namespace tarnhold

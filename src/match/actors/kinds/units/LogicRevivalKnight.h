#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Nobody pushes it aside while it rises.
class LogicRevivalKnight : public LogicCharacter {
public:
    static constexpr auto _buff_id = GameConst::BuffID::makeID("revival.knight.mass.buff");

    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
};

}  // namespace tarnhold

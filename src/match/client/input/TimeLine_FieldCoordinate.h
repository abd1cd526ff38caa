#pragma once

#include "core/constants/ActorConst.h"
#include "engine/objects/Node.h"

namespace tarnhold::RTS::TimeLine {

// Screen points, field positions and cells of the one-against-one grid, for authored sequences.
class TimeLine_FieldCoordinate {
public:
    // Over the scene's logic field.
    static TimeLine_FieldCoordinate create();
    explicit TimeLine_FieldCoordinate(engine::Ref<engine::Node> rt_field);

    Vector2 fieldFromScreen(Float2 pos) const;
    // Points beside the field give its nearest cell.
    IntVector2 cellFromScreen(Float2 pos) const;
    // The cell's corner, measured from the field's lower left one.
    Float2 fieldFromCell(IntVector2 cellpos) const;

private:
    static constexpr IntVector2 _grid_count{Const::GridCountX, Const::GridCountY};

    engine::Ref<engine::Node> _rt_field;
    Vector2 _field_size;
    Vector2 _field_begin;
    Vector2 _grid_size;
};

}  // namespace tarnhold::RTS::TimeLine

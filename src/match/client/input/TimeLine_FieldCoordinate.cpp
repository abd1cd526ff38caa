/*
 * Converts screen points to field positions and grid cells, and cells back to positions. Field
 * positions count from the node's middle, and the size is read once when the object is made.
 */
#include "match/client/input/TimeLine_FieldCoordinate.h"

#include "engine/picture/Screen.h"
#include "match/visuals/field/MatchClientFieldData.h"

namespace tarnhold::RTS::TimeLine {

TimeLine_FieldCoordinate TimeLine_FieldCoordinate::create() {
    return TimeLine_FieldCoordinate(MatchClientFieldData::getSingleton()->logic_field);
}

TimeLine_FieldCoordinate::TimeLine_FieldCoordinate(engine::Ref<engine::Node> rt_field)
    : _rt_field(rt_field),
      _field_size(rt_field->size()),
      _field_begin(-_field_size / IntFloat::two),
      _grid_size(_field_size.x / IntFloat::fromInt(_grid_count.x), _field_size.y / IntFloat::fromInt(_grid_count.y)) {}

Vector2 TimeLine_FieldCoordinate::fieldFromScreen(Float2 pos) const {
    return Vector2(engine::toLocal(_rt_field, pos));
}

IntVector2 TimeLine_FieldCoordinate::cellFromScreen(Float2 pos) const {
    const auto cell = [](IntFloat way, IntFloat size, int count) {
        // Both raw values share one scale, so their whole quotient is the cell: 7.5 over a size of
        // 2 gives 3. The clamp keeps points beside the field in the outer cells, and a zero size
        // gives cell 0.
        return size.value == 0 ? 0 : static_cast<int>(std::clamp<std::int64_t>(way.value / size.value, 0, count - 1));
    };
    const Vector2 way = fieldFromScreen(pos) - _field_begin;
    return {cell(way.x, _grid_size.x, _grid_count.x), cell(way.y, _grid_size.y, _grid_count.y)};
}

Float2 TimeLine_FieldCoordinate::fieldFromCell(IntVector2 cellpos) const {
    const auto corner = [](int cell, IntFloat size, IntFloat whole) {
        const IntFloat way = IntFloat::fromInt(cell) * size;
        // A cell past the last one lands one unit inside the far edge, a negative one on 0.
        return (way >= whole ? whole - IntFloat::one : std::max(way, IntFloat::zero)).toFloat();
    };
    return {corner(cellpos.x, _grid_size.x, _field_size.x), corner(cellpos.y, _grid_size.y, _field_size.y)};
}

}  // namespace tarnhold::RTS::TimeLine

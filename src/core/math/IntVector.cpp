/*
 * Writes the whole-number vectors as text and measures the distance between two cells.
 */
#include "core/math/IntVector.h"

#include <cmath>

#include "core/text/Format.h"

namespace tarnhold {

std::string IntVector2::ToString() const {
    return formatText("({0},{1})", x, y);
}

std::int32_t IntVector2::Distance(IntVector2 a, IntVector2 b) {
    const Float2 way = a.toVector2() - b.toVector2();
    // From (0,0) to (1,2) is 2.236, which gives 2.
    return toInt32(roundHalfEven(std::sqrt(way.sqrLength())));
}

std::string IntVector4::ToString() const {
    return formatText("{0},{1},{2},{3}", x, y, z, w);
}

}  // namespace tarnhold

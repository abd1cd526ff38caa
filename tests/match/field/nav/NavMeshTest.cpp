/*
 * Checks the navigation mesh, the rays cast over it and the paths found on it. Most tests scatter
 * buildings by a seed and compare the mesh's answers with plain distances or with samples along a
 * line, while PartedField has a fixed layout with known coordinates. A field made from a seed has
 * its mesh already; one made without needs build() first, and changes to its obstacles or
 * parameters count only from the next build.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/base/Error.h"
#include "match/field/nav/NavMesh2D_PathFinder.h"
#include "support/Allocations.h"
#include "support/NavField.h"

namespace tarnhold {
namespace {

using support::NavField;

double toDouble(IntFloat v) {
    return static_cast<double>(v);
}

// How far a position lies from the nearest building or the strip along the border.
double distanceToObstacles(const NavField& field, Vector2 pos) {
    const double x = toDouble(pos.x), y = toDouble(pos.y);
    // Starts with the distance to the border strip, which turns negative beyond it.
    double nearest = std::min(499 - std::abs(x), 899 - std::abs(y));
    for (const auto& obstacle : field.obstacles) {
        // Corners 0 and 2 are opposite ones, the lowest and the highest of the rectangle.
        const Vector2 low = obstacle->paths[0], high = obstacle->paths[2];
        // Zero while x lies within the building's width, otherwise the gap to the nearer side: for
        // a building from 0 to 10 and x = 13 it is 3. A position inside the building gets 0 on
        // both axes.
        const double dx = std::max({toDouble(low.x) - x, x - toDouble(high.x), 0.0});
        const double dy = std::max({toDouble(low.y) - y, y - toDouble(high.y), 0.0});
        nearest = std::min(nearest, std::hypot(dx, dy));
    }
    return nearest;
}

// Corners of the grown obstacles are cut off at the margin, so they reach out by 8.3 % more than it.
TEST(NavMesh, CoversExactlyWhatIsFarEnoughFromObstacles) {
    for (int seed = 0; seed < 1000; ++seed) {
        const NavField field(seed, seed % 50);
        // Takes another seed than the field, so that the probes don't repeat the numbers that
        // placed the buildings.
        PrivateRandom random(seed + 100000);
        for (int i = 0; i < 200; ++i) {
            const Vector2 pos = NavField::randomPosition(random);
            const double distance = distanceToObstacles(field, pos);
            // Skips the band where the answer depends on cut corners and rounding. A right angle
            // cut off at the margin has its new corners at margin / cos 22.5°, which is 1.083
            // times as far; rounding to whole units shifts a corner by up to 0.71.
            if (distance > NavField::margin - 0.8 && distance < NavField::margin * 1.083 + 0.8) continue;
            ASSERT_EQ(static_cast<bool>(field.mesh.PickTriangle(pos)), distance > NavField::margin)
                << "seed " << seed << " at " << toDouble(pos.x) << ", " << toDouble(pos.y);
        }
    }
}

TEST(NavMesh, RoundsObstaclesToWholeUnits) {
    NavField field;
    // Without an offset the building's own corners become points of the mesh, where the rounding
    // can be seen directly.
    field.param.obstacle_offset = 0;
    field.addBuilding(0, 0, 10, 10);
    field.obstacles[0]->paths[0].x = field.obstacles[0]->paths[3].x = IntFloat(2.5);
    field.obstacles[0]->paths[0].y = field.obstacles[0]->paths[1].y = IntFloat(3.5);
    field.build();
    const auto& points = field.mesh.points;
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4. Rounding up would give 3
    // and 4, cutting off 2 and 3.
    EXPECT_TRUE(
        std::any_of(points.begin(), points.end(), [](auto& p) { return p.position == Vector2::fromInts(2, 4); }));
}

TEST(NavMesh, NeedsItsGeometryContext) {
    NavField field;
    // Before the first build a mesh may still be asked: it is invalid and answers with section -1,
    // while building in context 0 throws.
    EXPECT_FALSE(field.mesh.isValid());
    EXPECT_EQ(field.mesh.PickTriangleSectionID({}), -1);
    field.param.nativeContextID = 0;
    EXPECT_THROW(field.build(), ArgumentError);
}

// A watched match is wound up on a worker, in another context, and goes on in the first one.
TEST(NavMesh, IsTheSameInEveryContext) {
    NavField field(7, 30);
    // Collects the raw corner values in the order of the triangles, so a mesh of the same shape
    // but in another order counts as different.
    const auto corners = [&] {
        std::vector<std::pair<std::int64_t, std::int64_t>> all;
        for (const NavMesh2D_Triangle& t : field.mesh.triangles)
            for (const NavMesh2D_Point* p : t.points) all.emplace_back(p->position.x.value, p->position.y.value);
        return all;
    };
    const auto before = corners();
    field.param.nativeContextID = HWNative::api::createContext();
    field.build();
    EXPECT_EQ(corners(), before);
    // Keeps the new context's number for the release while the field goes back to the first one;
    // the release comes only after the field has stopped using it.
    const int other = std::exchange(field.param.nativeContextID, HWNative::context::main_thread);
    field.build();
    EXPECT_EQ(corners(), before);
    HWNative::api::releaseContext(other);
}

// A wall parts the field; the building in the lower half stands on its own.
class PartedField : public testing::Test {
protected:
    // The wall covers the whole width from y = 0 to 40, the building y = -500 to -300. The mesh
    // keeps 13 units away from them, so it ends at -13 and 53 along the wall and begins again at
    // -287 above the building.
    PartedField() {
        field.addBuilding(-500, 0, 1000, 40);
        field.addBuilding(-100, -500, 200, 200);
        field.build();
    }
    NavField field;
    const Vector2 below = Vector2::fromInts(0, -200), above = Vector2::fromInts(0, 200);
};

TEST_F(PartedField, HasASectionForEachSide) {
    const int low = field.mesh.PickTriangleSectionID(below), high = field.mesh.PickTriangleSectionID(above);
    EXPECT_NE(low, high);
    // Lies behind the building, but there is a way around it, so the section is the same.
    EXPECT_EQ(field.mesh.PickTriangleSectionID(Vector2::fromInts(0, -700)), low);
    EXPECT_EQ(field.mesh.PickTriangleSectionID(Vector2::fromInts(0, 20)), -1);
}

TEST_F(PartedField, KnowsTheNearestWalkablePosition) {
    const int low = field.mesh.PickTriangleSectionID(below), high = field.mesh.PickTriangleSectionID(above);
    // Section -1 allows any section, another number only that one. From (50, 5) the lower side is
    // 18 away and the upper one 48, so only asking for the upper section leads to 53. When nothing
    // is found, the triangle stays null and closest is the position asked for.
    const struct {
        Vector2 pos;
        int section;
        bool found;
        Vector2 closest;
    } cases[] = {
        {below, -1, true, below},
        {Vector2::fromInts(0, -320), -1, true, Vector2::fromInts(0, -287)},    // in the building, near its upper side
        {Vector2::fromInts(50, 5), -1, true, Vector2::fromInts(50, -13)},      // in the wall
        {Vector2::fromInts(50, 5), high, true, Vector2::fromInts(50, 53)},     // to the farther side
        {Vector2::fromInts(50, -250), high, true, Vector2::fromInts(50, 53)},  // from far within another section
        {Vector2::fromInts(0, 850), low, false, Vector2::fromInts(0, 850)},    // more than 316 units away
        {Vector2::fromInts(0, 5000), -1, false, Vector2::fromInts(0, 5000)},
    };
    for (const auto& c : cases) {
        Ptr<NavMesh2D_Triangle> triangle;
        Vector2 closest;
        EXPECT_EQ(field.mesh.FindClosestSafePosition(c.pos, triangle, closest, c.section), c.found);
        EXPECT_EQ(static_cast<bool>(triangle), c.found);
        EXPECT_LT((closest - c.closest).magnitude(), IntFloat(0.05))
            << toDouble(closest.x) << ", " << toDouble(closest.y);
    }
}

TEST_F(PartedField, RaysEndAtWalls) {
    NavMesh2D_Raycaster ray;
    // The return value only says that the ray could start on the mesh. Whether it arrived has to
    // be asked separately, so a blocked ray still returns true.
    EXPECT_TRUE(ray.Raycast(field.mesh, below, above));
    EXPECT_FALSE(ray.IsReachToEnd());
    EXPECT_TRUE(ray.IsBlocked());
    EXPECT_LT((ray.HitPos() - Vector2::fromInts(0, -13)).magnitude(), IntFloat(0.05));
    EXPECT_FALSE(ray.Raycast(field.mesh, Vector2::fromInts(0, 20), above));
    EXPECT_TRUE(ray.Raycast(field.mesh, below, below + Vector2::fromInts(1, 0)));
    EXPECT_TRUE(ray.IsReachToEnd());
}

// Tries 65 places on the way; the very border counts as on the mesh.
bool isWalkable(NavField& field, Vector2 from, Vector2 to) {
    for (int i = 0; i <= 64; ++i) {
        const Vector2 pos = from + (to - from) * IntFloat::fromInt(i) / IntFloat::fromInt(64);
        Ptr<NavMesh2D_Triangle> triangle;
        Vector2 closest;
        // Asks for the nearest walkable position instead of a triangle, because a point on the
        // border may fall just outside of it by rounding.
        if (!field.mesh.FindClosestSafePosition(pos, triangle, closest)) return false;
        if ((closest - pos).magnitude() > IntFloat(0.05)) return false;
    }
    return true;
}

TEST(NavMesh, RaysReachWhatCanBeWalkedStraight) {
    int reached = 0, blocked = 0;
    for (int seed = 0; seed < 200; ++seed) {
        NavField field(seed, 20);
        PrivateRandom random(seed + 100000);
        NavMesh2D_Raycaster ray;
        for (int i = 0; i < 20; ++i) {
            const Vector2 from = NavField::randomPosition(random), to = NavField::randomPosition(random);
            // The random start may lie in an obstacle, and then there is no ray to judge.
            if (!ray.Raycast(field.mesh, from, to)) continue;
            EXPECT_TRUE(isWalkable(field, from, ray.HitPos())) << "seed " << seed;
            (ray.IsReachToEnd() ? reached : blocked) += 1;
            if (ray.IsBlocked()) {
                // A blocked ray must end at an obstacle or the border, no farther off than the cut
                // corners reach, and not at an edge between two triangles.
                EXPECT_LE(distanceToObstacles(field, ray.HitPos()), NavField::margin * 1.083 + 0.8);
            }
        }
    }
    // Both outcomes must come up often among the 4000 rays, or the checks above would prove
    // little.
    EXPECT_GT(reached, 300);
    EXPECT_GT(blocked, 300);
}

TEST(PathFinder, LeadsAroundObstaclesWithinASection) {
    int found = 0;
    // One finder serves all fields, so nothing of an earlier search may leak into the next.
    NavMesh2D_PathFinder finder;
    for (int seed = 0; seed < 300; ++seed) {
        NavField field(seed, 40);
        PrivateRandom random(seed + 100000);
        for (int i = 0; i < 10; ++i) {
            const Vector2 from = NavField::randomPosition(random), to = NavField::randomPosition(random);
            const int section = field.mesh.PickTriangleSectionID(from);
            if (section == -1 || field.mesh.PickTriangleSectionID(to) == -1) continue;
            auto node = finder.Search(field.mesh, from, to, 3);
            const bool connected = section == field.mesh.PickTriangleSectionID(to);
            // A path must exist exactly when both ends share a section and the search took at most
            // 500 steps; beyond that, failing is right even for connected places.
            ASSERT_EQ(static_cast<bool>(node), connected && finder.Step() <= 500) << "seed " << seed;
            if (!node) continue;
            ++found;
            EXPECT_EQ(node->position, from);
            EXPECT_EQ(finder.PathEnd()->position, to);
            // Each leg has to be walkable in a straight line. The loop stops at the node without a
            // child, which must be the end that the finder reports.
            for (; node->child; node = node->child)
                ASSERT_TRUE(isWalkable(field, node->position, node->child->position)) << "seed " << seed;
            EXPECT_EQ(node, finder.PathEnd());
        }
    }
    EXPECT_GT(found, 1000);
}

TEST_F(PartedField, PathsStartAndEndOnTheMesh) {
    NavMesh2D_PathFinder finder;
    auto start = finder.Search(field.mesh, Vector2::fromInts(0, -320), Vector2::fromInts(0, -100), 3);
    // The start lies in the building and is moved to its nearest walkable position, 13 units above
    // the upper side at -300.
    EXPECT_LT((start->position - Vector2::fromInts(0, -287)).magnitude(), IntFloat(0.05));

    // within a triangle there is nothing to search
    start = finder.Search(field.mesh, below, below + Vector2::fromInts(1, 0), 3);
    EXPECT_EQ(finder.Step(), 0);
    EXPECT_EQ(start->child, finder.PathEnd());

    EXPECT_FALSE(finder.Search(field.mesh, below, above, 3));
    EXPECT_EQ(finder.State(), NavMesh2D_PathFinder::SearchState::Fail);
    // The failed search also clears the start left over from the one before.
    EXPECT_FALSE(finder.PathStart());

    // Air units ignore the wall: the path is just the start and the end, between the same two
    // places that had no path on the ground.
    start = finder.SearchForAirUnit(field.mesh, below, above);
    EXPECT_EQ(start->child->position, above);
    EXPECT_FALSE(start->child->child);
}

TEST(NavMesh, RebuildsAndSearchesWithoutNewMemory) {
    NavField field(7, 30);
    NavMesh2D_PathFinder finder;
    const auto frame = [&] {
        field.build();
        return finder.Search(field.mesh, Vector2::fromInts(-400, -850), Vector2::fromInts(400, 850), 3);
    };
    // Two frames let the buffers grow to what this field needs; only from then on must building
    // and searching get by without an allocation.
    frame();
    frame();
    const long before = support::allocations();
    EXPECT_TRUE(frame());
    EXPECT_EQ(support::allocations(), before);
}

}  // namespace
}  // namespace tarnhold

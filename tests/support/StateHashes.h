#pragma once

#include "match/StateHash.h"
#include "match/field/nav/NavMesh2D_PathFinder.h"
#include "support/Crowd.h"
#include "support/FogField.h"
#include "support/NavField.h"

// Long seeded runs of the simulation's parts, each as one number. They are the same with every compiler, at every
// optimisation level and on every device, or clients would drift apart.
namespace tarnhold::support {

// The mesh and three paths on each of many random fields.
inline std::uint64_t navigationHash() {
    StateHash hash;
    NavMesh2D_PathFinder finder;
    for (int seed = 0; seed < 2000; ++seed) {
        NavField field(seed, seed % 40);
        for (const NavMesh2D_Triangle& t : field.mesh.triangles)
            hash.add(t.points[0]->position, t.points[1]->position, t.points[2]->position, t.section_id);
        PrivateRandom random(seed + 100000);
        for (int i = 0; i < 3; ++i) {
            const Vector2 from = NavField::randomPosition(random), to = NavField::randomPosition(random);
            for (auto node = finder.Search(field.mesh, from, to, 3); node; node = node->child)
                hash.add(node->position, node->cost);
            hash.add(finder.Step());
        }
    }
    return hash.value();
}

// Small crowds between buildings.
inline std::uint64_t avoidanceHash() {
    StateHash hash;
    for (int seed = 0; seed < 3000; ++seed) {
        Crowd crowd(seed, 5 + seed % 40, seed % 25);
        for (int i = 0; i < 6; ++i) crowd.step();
        crowd.addTo(hash);
    }
    return hash.value();
}

// Two teams that look around on random maps.
inline std::uint64_t fogHash() {
    StateHash hash;
    for (int seed = 0; seed < 3000; ++seed) {
        FogCrowd crowd(seed, seed % 40);
        for (int i = 0; i < 3; ++i) crowd.step();
        crowd.fog().hashState(hash);
    }
    return hash.value();
}

}  // namespace tarnhold::support

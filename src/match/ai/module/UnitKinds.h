#pragma once

#include <algorithm>
#include <array>
#include <numeric>

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"

// Armies are weighed in four kinds: on the ground or in the air, "weenies" (frail swarms) or sturdy units.
namespace tarnhold::ai {

namespace Kind {
inline constexpr int ground_weenie = 0, ground_not_weenie = 1, air_weenie = 2, air_not_weenie = 3, count = 4;
}

template <class T>
using ByKind = std::array<T, Kind::count>;

inline constexpr float sturdy_grade = 3, good_counter = 4;

constexpr bool isAir(int kind) {
    return kind >= Kind::air_weenie;
}
constexpr bool isWeenie(int kind) {
    return kind == Kind::ground_weenie || kind == Kind::air_weenie;
}
inline int kindOf(bool is_air_unit, const RefAiCardPick& pick) {
    return (is_air_unit ? Kind::air_weenie : Kind::ground_weenie) + (pick.hp_grade >= sturdy_grade);
}

// How well a card fights a kind; 0 for a number that is no kind.
inline float counterProduct(const RefAiCardPick& pick, int kind) {
    if (kind < 0 || kind >= Kind::count) return 0;
    return (isAir(kind) ? pick.anti_air : pick.anti_ground) *
           (isWeenie(kind) ? pick.anti_weenie : pick.anti_non_weenie);
}
inline bool counters(const RefAiCardPick& pick, int kind) {
    return counterProduct(pick, kind) >= good_counter;
}
// -1 when it counters none
inline int firstCounteredKind(const RefAiCardPick& pick, float least_product = good_counter) {
    for (int kind = 0; kind < Kind::count; ++kind)
        if (counterProduct(pick, kind) >= least_product) return kind;
    return -1;
}

// 0 for a card that bots don't judge
inline float tierWeight(const RefActor& card, int tier) {
    return card.ref_ai_card_pick ? card.ref_ai_card_pick->GetTierWeight(tier) : 0;
}

// The pressure that the defenders leave open.
inline ByKind<int> uncovered(ByKind<int> opponents, const ByKind<int>& defenders) {
    for (int kind = 0; kind < Kind::count; ++kind) opponents[kind] = std::max(0, opponents[kind] - defenders[kind]);
    return opponents;
}
inline int totalOf(const ByKind<int>& values) {
    return std::accumulate(values.begin(), values.end(), 0);
}

}  // namespace tarnhold::ai

/*
 * Answers questions about the player's runes from an index derived from the inventory: one rune
 * state per hero, one sorted list per type. Queries reach it through runeIndex(), which rebuilds
 * both maps when the inventory's revision differs from the one they were built from. The marks for
 * seen runes sit on the inventory rows, which the index shares, so a rebuild doesn't lose them.
 */
#include "userdata/growth/HeroRuneSystem.h"

#include <algorithm>
#include <tuple>

#include "refdata/battle/RefRune.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

struct RuneIndex : UserDataKeeper {
    // The maps keep their rows; only the revision is spoiled, so that the next query rebuilds
    // them.
    void Reset() override { build_revision = -1; }

    void BuildHeroRuneEquip(const RuneManager& inventory) {
        build_revision = inventory.revision();
        hero_rune_buildeds.clear();
        parts_runes.clear();
        for (const auto& [slot, rune] : inventory.dic_rune_inventory()) {
            // Has to come first: rune_type() and the sort below dereference ref_data().
            if (rune->rune_id == 0 || !rune->ref_data()) continue;
            parts_runes[rune->rune_type()].push_back(rune);
            if (rune->status == 0) continue;
            // The first worn rune of a hero makes the state, later ones join it. A hero without
            // runes gets no entry.
            Shared<RuneState>& state = hero_rune_buildeds[rune->status];
            if (!state) state = makeShared<RuneState>();
            state->AddEquip(Shared<const IRune>(rune));
        }
        for (auto& [type, runes] : parts_runes)
            std::ranges::stable_sort(runes, std::greater(), [](const auto& rune) {
                // Compared in descending order, so any hero id comes before 0, the unworn. The id
                // is negated to put lower ids first among equals: of two unworn runes of rarity 4
                // with ids 10 and 12, -10 is the greater and 10 leads.
                return std::tuple(rune->status, rune->ref_data()->rarity, -rune->rune_id);
            });
    }

    RowMap<RuneState> hero_rune_buildeds;                     // by hero
    OrderedMap<int, RowList<UserRuneInventory>> parts_runes;  // by type
    int build_revision = -1;
};

const RuneIndex& runeIndex() {
    RuneIndex& index = *userData().keeper<RuneIndex>();
    const RuneManager& inventory = *HeroRuneSystem::rune_manager();
    if (index.build_revision != inventory.revision()) index.BuildHeroRuneEquip(inventory);
    return index;
}

}  // namespace

bool HeroRuneSystem::IsContentLock() {
    return userData().castle_level() < require_castle_level;
}

Ptr<RuneManager> HeroRuneSystem::rune_manager() {
    return userData().rune_manager();
}

void HeroRuneSystem::RevisionUpdate() {
    // Makes the next query rebuild the index, for changes that no sync has announced.
    rune_manager()->UpdateRevision();
}

Shared<RuneState> HeroRuneSystem::FindRuneState(int hero_id) {
    return runeIndex().hero_rune_buildeds.get(hero_id);
}

Ptr<const HerorSetOptionBuildData> HeroRuneSystem::FindSet(int hero_id, int set_option_id) {
    const auto state = FindRuneState(hero_id);
    return state ? state->FindSetBuildData(set_option_id) : nullptr;
}

RowList<UserRuneInventory> HeroRuneSystem::PartRune(int rune_type) {
    return runeIndex().parts_runes.get(rune_type);
}

void HeroRuneSystem::InitializeRuneConfig() {
    for (const auto& [slot, rune] : rune_manager()->dic_rune_inventory()) rune->runtime = 1;
}

int HeroRuneSystem::NewAlivalCount(int rune_type) {
    int unseen = 0;
    // With three unseen runes of type 1 and two of type 2, type 0 gives 5 and type 2 gives 2.
    for (const auto& [type, runes] : runeIndex().parts_runes)
        if (rune_type < 1 || type == rune_type)
            for (const auto& rune : runes) unseen += rune->runtime == 0;
    return unseen;
}

// Those that the screen has listed: a rune that has arrived since stays new.
void HeroRuneSystem::ClearNewAlivalCounting(int rune_type) {
    // Goes to the keeper directly, because runeIndex() could rebuild here and take in the new
    // arrivals.
    for (const auto& rune : userData().keeper<RuneIndex>()->parts_runes.get(rune_type)) rune->runtime = 1;
}

}  // namespace tarnhold

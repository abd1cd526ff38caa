#pragma once

#include <vector>

#include "refdata/battle/RuneState.h"
#include "userdata/growth/RuneManager.h"

namespace tarnhold {

// The player's runes by hero and by type. Each query sees the inventory as it is.
namespace HeroRuneSystem {

inline constexpr int string_type_rune_set_option_name = 310, string_type_rune_set_option_format = 311,
                     string_type_rune_option_format = 301;
inline constexpr int require_castle_level = 3;

bool IsContentLock();
Ptr<RuneManager> rune_manager();
void RevisionUpdate();

// Returns none for a hero without runes. A state keeps its runes when the inventory changes.
Shared<RuneState> FindRuneState(int hero_id);
Ptr<const HerorSetOptionBuildData> FindSet(int hero_id, int set_option_id);
// The worn ones first, then the rarer ones.
RowList<UserRuneInventory> PartRune(int rune_type);

// From now on only runes that arrive count as new.
void InitializeRuneConfig();
// Of all types for a type below 1.
int NewAlivalCount(int rune_type);
void ClearNewAlivalCounting(int rune_type);

using tarnhold::GetSubOtpion;
using tarnhold::SubOptionIds;

// Of the runes that a member has brought to a match.
template <class Rune>
Shared<RuneState> BuildMatchRuneState(int hero_id, const std::vector<Shared<Rune>>& runes) {
    const auto state = makeShared<RuneState>();
    state->AddEquip(runes);
    return state;
}

}  // namespace HeroRuneSystem

}  // namespace tarnhold

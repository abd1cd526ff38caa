#pragma once

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold::support {

// What only the rules of a match write, for tests that begin where a match would take minutes to get.
struct BrainState : LogicMatchBrain {
    static IntFloat& mana(LogicMatchBrain& brain) { return brain.*&BrainState::_mana; }
    static IntFloat& manaMax(LogicMatchBrain& brain) { return brain.*&BrainState::_mana_max; }
    static int& builders(LogicMatchBrain& brain) { return brain.*&BrainState::_builder_remain; }
    static int& revision(LogicMatchBrain& brain) { return brain.*&BrainState::_revision; }
    static int actorsMade(LogicMatchBrain& brain) { return brain.*&BrainState::_last_actor_id; }
    static std::vector<Shared<BattleCardItem>>& deck(LogicMatchBrain& brain) { return brain.*&BrainState::_deck_list; }
};

}  // namespace tarnhold::support

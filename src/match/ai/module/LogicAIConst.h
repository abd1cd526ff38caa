/*
 * Gives the battle AI its shared numbers for tactics, commands and build orders, along with a few
 * sizes of deck and field. Each group counts on its own and all are plain ints, so the compiler
 * won't notice a mix-up: unlock_unit is 5 as a tactic, 3 as a command and 1 as a build order.
 */
#pragma once

#include "match/ai/graph/AIConst.h"

namespace tarnhold::LogicAIConst {

namespace AIState = AIConst::AIState;

// How much a tactic wants to act.
namespace Desirity {
// The values rise with the wish to act, so they can be compared by size.
inline constexpr int none = 0, low = 1, high = 2;
}

namespace TacticType {
inline constexpr int defense = 1, offense = 2, build_mine = 3, build_camp = 4, unlock_unit = 5, upgrade_town_hall = 6,
                     return_to_townhall = 7, hero_active_skill = 8, hero_spawn = 9, scout = 10, early_rush = 11,
                     delay = 12, cancel_return = 13, use_spell = 14, build_mine_logic = 15, unlock_unit_logic = 16,
                     use_emotion = 17, coop_spawn_unit = 18, coop_select_ability = 19, coop_use_spell = 20,
                     coop_spawn_tower = 21, coop_normal_defanse = 22, coop_normal_offense = 23,
                     coop_defense_berserk = 24, coop_defense_group = 25, new_offnse = 26, new_defense = 27,
                     deploy_gorilla = 28, deploy_hero = 29;
}

namespace CommandType {
inline constexpr int build_mine = 1, build_camp = 2, unlock_unit = 3, upgrade_townhall = 4, build_tower = 5,
                     spawn_unit = 6, return_to_townhall = 7, spawn_unit_multi = 8, hero_activeskill = 9,
                     cancel_return = 10, use_spell = 11, use_emoticon = 12, drag_spawn_unit = 13,
                     coop_select_ability = 14;
}

namespace BotBuildOrderType {
inline constexpr int unlock_unit = 1, build_mine = 2, build_camp = 3, spawn_unit = 4, hero_spwn = 5,
                     return_to_townhall = 6;
}

// Free slots are counted from this: 4 registered cards leave 2.
inline constexpr int deck_slots = 6;
// A bot's castle stands at the top; its half of the field begins here.
inline constexpr int first_own_row = 22;

}  // namespace tarnhold::LogicAIConst

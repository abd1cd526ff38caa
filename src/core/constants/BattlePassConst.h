/*
 * Gives the battle pass its numeric codes for mission kinds, progress states, reward steps and
 * premium privileges. The enums are unscoped, so they convert to integers without a cast, and the
 * namespace around each keeps repeated enumerators such as none, empty or locked apart. The
 * compiler will not stop a value of one enum from being stored as a plain number and read as
 * another. Values are written out and the underlying types differ from 8-bit to int, so both
 * belong to the definition.
 */
#pragma once

#include <cstdint>

namespace tarnhold {
namespace GameConst {

namespace BattlePass::Mission::Type {
enum Enum : std::int8_t { report = 1, daily = 2, loot = 3, weekly = 4, season = 5 };
}
namespace BattlePass::Mission::State::Show {
enum Enum : std::int8_t { hide = 0, show = 1 };
}
namespace BattlePass::Mission::State::Active {
enum Enum : std::int8_t { deactive = 0, active = 1 };
}
namespace BattlePass::Mission::State::Reward {
enum Enum : std::int8_t { not_rewarded = 0, rewarded = 1 };
}
namespace BattlePass::Mission::Client::Type {
// The numbers run from 1 to 18 and resume at 50, so the range has a gap and cannot index a dense
// table.
enum Enum : int {
    play_match = 1,
    unlock_card = 2,
    spawn_actor = 3,
    kill_actor = 4,
    destroy_actor = 5,
    use_skill = 6,
    accumlate_damage = 7,
    tier_upgrade = 8,
    population = 9,
    mana = 10,
    emotion = 11,
    surrender = 12,
    burningtime = 13,
    match_time = 14,
    battle_watch = 15,
    co_op_wave = 16,
    enchanced_mine = 17,
    revive_hero = 18,
    get_match_reward = 50,
    get_crown_point = 51,
    winning_streak = 52,
    get_card = 53,
    gold = 54,
    buy_goods = 55,
    brag = 56,
    upgrade_card = 57
};
}
namespace BattlePass::Mission::Client::Cond1Type {
enum Enum : int { none = 0, ref_actor_id = 1, ref_hero_skill_id = 2, ref_actor_tier = 3, ref_actor_type = 4 };
}
namespace BattlePass::Mission::Client::Cond2Type::Gold {
enum Enum : int { get = 1, use = 2 };
}
namespace BattlePass::Mission::Client::Cond4Type {
enum Enum : int { none = 0, single = 1, accumulate = 2 };
}
namespace BattlePass::Mission::Client::WinType {
enum Enum : int { none = 0, win = 1, lose = 2, draw = 3 };
}
namespace BattlePass::Mission::Daily::State {
enum Enum : int { empty = 0, progressing = 1, waiting_reward = 2, completed = 3 };
}
namespace BattlePass::Mission::Daily::Type {
// Numbered independently of Client::Type: spawn_actor is 2 here but 3 there, so convert by meaning
// and never by cast.
enum Enum : int {
    unlock_actor = 1,
    spawn_actor = 2,
    use_skill = 3,
    population = 4,
    build_structure = 5,
    destroy_actor = 6,
    tier_upgrade = 7,
    burning_time = 8,
    upgrade_card = 9,
    show_replay = 10
};
}
namespace BattlePass::Mission::Daily::Cond1Type {
enum Enum : int { use_actor_id = 1, use_skill_type = 2, use_tier = 3, use_actor_type = 4 };
}
namespace BattlePass::Mission::Daily::Cond5Type {
enum Enum : int { type_none = 0, type_win = 1 };
}
namespace BattlePass::Mission::Season {
inline constexpr int default_content_type = 0;
}
namespace BattlePass::Mission::Season::Type {
enum Enum : std::uint8_t {
    none = 0,
    roulette = 1,
    replay = 2,
    challenge_mode = 3,
    ranked_match_win = 4,
    open_match_reward_card_pack = 5,
    get_card = 6,
    pay_gold = 7,
    pvp_time = 8
};
}
namespace BattlePass::Mission::Season::State {
enum Enum : int { empty = 0, progressing = 1, waiting_reward = 2, completed = 3 };
}
namespace BattlePass::Mission::Season::RankedMatch {
inline constexpr int content_type_all = 0;
}
namespace BattlePass::StepReward {
// Both slot ids are 0, so a slot id by itself cannot tell the complete reward from the extra one.
inline constexpr int slot_id_complete_reward = 0, slot_id_extra_reward = 0;
}
namespace BattlePass::StepReward::Type {
enum Enum : int { beginner = 1, basic = 2 };
}
namespace BattlePass::StepReward::State {
enum Enum : int { empty = 0, locked = 1, unlocked = 2 };
}
namespace BattlePass::StepReward::BitMask {
// These combine with bitwise or: basic_mission | secret_mission is 3, and a further flag would
// have to be 4.
inline constexpr std::uint32_t none = 0, basic_mission = 1, secret_mission = 2;
}
namespace BattlePass::StepReward::ReceivedState {
enum Enum : std::uint8_t { reward_state_waiting_received = 0, reward_state_received = 1 };
}
namespace BattlePass::StepReward::Highlight {
enum Enum : std::int8_t { none = 0, highlighted = 1 };
}
namespace BattlePass::SupportReward::State {
// ad_to_unlock is 9, outside the run from 0 to 4, so a test such as state >= received also matches
// it.
enum Enum : int {
    empty = 0,
    locked = 1,
    waiting_to_unlock = 2,
    unlocked_and_waiting_to_receive = 3,
    received = 4,
    ad_to_unlock = 9
};
}
namespace BattlePass::Premium::Type {
enum Enum : int { none = 0, premium = 1 };
}
namespace BattlePass::Premium::NameFont {
enum Enum : std::int8_t { normal = 0, premium_lv1 = 1, premium_lv2 = 2 };
}
namespace BattlePass::Premium::PrivilegeType {
// Here 0 is a real privilege, not an absence. end is one past the last, so a loop from skin while
// below end visits 7 values; add new ones before it.
enum Enum : int {
    skin = 0,
    active_mission = 1,
    name = 2,
    support_time = 3,
    remove_ad = 4,
    mission_point = 5,
    win_gold = 6,
    end = 7
};
}

}  // namespace GameConst

}  // namespace tarnhold

/*
 * Fixes the numbers that stand for match types, outcomes, rooms, check results and tutorial
 * progress, with a few compile-time conversions between them. The GameConst enums are unscoped but
 * sit in namespaces, so they convert to int without a cast while names such as none and ok can
 * recur. getBitMask turns a match type into a filter bit, and the makeParamIValue overloads pack
 * an event that the two decomposite functions take apart again. Const repeats part of the match
 * types under other names with equal values.
 */
#pragma once

#include <array>
#include <cstdint>
#include <tuple>
#include <utility>

#include "core/math/FloatVector.h"
#include "core/math/IntVector.h"

namespace tarnhold {
namespace GameConst {

// Versions and match types

// Sent with match requests; stored matches replay only under the version that recorded them.
inline constexpr int client_code_version = 33;

namespace MatchType {
// The values 1 to 13 also decide the bit positions in BitMask, so renumbering one changes what an
// existing mask selects.
enum Enum : int {
    ranked = 1,
    casual = 2,
    tutorial = 3,
    training = 4,
    friendship = 5,
    private_normal = 6,
    private_casual = 7,
    challenge = 8,
    single_mode = 9,
    guildship_normal = 10,
    guildship_casual = 11,
    team_3v3 = 12,
    co_op_pve = 13,
    arena = 14,
    guild_raid = 15,
    guild_coop_pve = 16,
    preview = 50,
    card_preview = 100,
    battle_test = 900,
    unknown = 9999
};
}
// A mask of 0 means every match type, one with all bits set none.
namespace MatchType::BitMask {
// Type n has bit n - 1, so co_op_pve, type 13, is 1 << 12 = 4096. A filter must compare with all
// and none before using a bitwise AND: all & ranked is 0 and none & ranked is 1, the reverse of
// what these two masks mean.
inline constexpr std::uint32_t none = 4294967295, all = 0, ranked = 1, casual = 2, tutorial = 4, training = 8,
                               friendship = 16, private_normal = 32, private_casual = 64, challenge = 128,
                               single_mode = 256, guildship_normal = 512, guildship_casual = 1024, team_3v3 = 2048,
                               co_op_pve = 4096;

// Match types above 13 have no bit.
constexpr std::uint32_t getBitMask(int match_type) {
    // The cast covers negative types too: -1 becomes 4294967295 and fails the same comparison as
    // 14 or 9999. What passes is 0 to 13.
    if (static_cast<std::uint32_t>(match_type) > 13) return none;
    // 0 is taken out first because it would shift by -1, which is undefined. Example: team_3v3 is
    // 12, so 1u << 11 gives 2048.
    return match_type == 0 ? all : 1u << (match_type - 1);
}
}  // namespace MatchType::BitMask

// Match outcome

namespace MatchEndReason {
enum Enum : int {
    Timeout = 1,
    TownHallDestroyed = 2,
    Disconnected = 3,
    ResultMisatch = 4,
    ServerError = 5,
    Surrender = 6,
    Draw = 7,
    wait_enter_timeout = 8,
    wait_ready_timeout = 9,
    wait_match_end_timeout = 10,
    user_cancel = 11,
    user_deny_friendship_match = 12,
    singleplay_running_timeout = 13,
    challengemode_running_timeout = 14
};
}
namespace MatchResultType {
// Compare with win explicitly: draw is -1 and so just as true in a condition.
enum Enum : int { lose = 0, win = 1, draw = -1 };
}
namespace BattleLog::Type {
enum Enum : int { match_1v1 = 0, match_3v3 = 1 };
}
// A draw is 2 here, not -1.
namespace SearchableReplay::MatchResultSearchTypes {
// Min and Max repeat Lose and Draw as inclusive bounds, so a further result has to move Max along.
enum Enum : int { Lose = 0, Win = 1, Draw = 2, Min = 0, Max = 2 };
}
namespace SearchableReplay::KeyByKeyMap {
enum Enum : int {
    Search_From_LeagueID = 1,
    Search_From_MapID = 2,
    Search_From_HeroID = 3,
    Search_From_MatchResult = 4
};
}
namespace SearchableReplay::Search_Condition {
// Lies outside Min to Max, so it differs from a search for Lose. It equals MatchResultType::draw,
// which therefore has to be converted to 2 first.
inline constexpr int No_Condition = -1;
}
namespace Replay {
enum Enum : int { default_method = 0, recommended = 1 };
}
namespace Team3v3::RoleType {
enum Enum : int { main = 0, sub_1 = 1, sub_2 = 2 };
}
namespace TeamType {
// The fixed underlying type makes 0, 1 and -1 valid values although they have no enumerators. A
// switch over the enumerators alone misses both sides.
enum Enum : int { neutral = 2 };
inline constexpr Enum none{-1};
inline constexpr std::array sides{Enum{0}, Enum{1}};
}  // namespace TeamType

// Rooms, spectating and schedules

namespace WaitingRoom::MemberRole {
enum Enum : int { host = 1, guest = 2 };
}
namespace WaitingRoom::MemberStatus {
enum Enum : int { none = 0, ready = 1 };
}
namespace MatchSchedule::Status {
enum Enum : int { disable = -1, close = 0, open = 1, always_open = 2 };
}
namespace BattleWatch::RoomStatus {
enum Enum : int { created = 0, running = 1, end = 2 };
}
namespace BattleWatch::GetDataType {
enum Enum : int { start = 1, end = 2, record = 3, start_running = 4 };
}
namespace ArenaMatch::Status {
enum Enum : int { beforeAdmission = 0, selectDeck = 1, main = 2 };
}
namespace ArenaMatch::FeeType {
enum Enum : int { free = 0, pay = 1 };
}

// Checks before a command is issued

namespace CheckSpawnResult {
// A result used as a condition is true on refusal, but also for ok_but_not_record, which is 100
// and needs its own comparison.
enum Enum : int {
    ok = 0,
    card_is_null = 1,
    limit_deploy_count = 2,
    target_locked_position = 3,
    reach_max_population = 4,
    need_more_camp = 5,
    not_enough_mana = 6,
    not_enough_builder = 7,
    cooltime = 8,
    hero_is_dead = 9,
    hero_is_dead_remain_revive_time = 10,
    cannot_dominate = 11,
    hero_is_not_dead = 12,
    not_enough_mana_for_mine = 13,
    card_is_lock = 14,
    ok_but_not_record = 100,
    coop_wating_card = 1000
};
}
namespace CheckControlHeroResult {
enum Enum : int {
    ok = 0,
    not_avaiable = 1,
    skill_is_null = 1,
    hero_not_in_field = 2,
    cool_time = 3,
    no_stack = 4,
    not_enough_attack_count = 5,
    hero_using_skill = 6,
    no_one_to_return = 7,
    no_one_to_cancel_return = 8,
    hero_is_dead = 9,
    not_enough_mana = 10,
    hero_is_deploying = 11,
    hero_is_stunning = 12,
    force_despawn = 13
};
}
namespace CheckUnlockCardResult {
enum Enum : int { ok = 0, not_in_deck = 1, not_enough_mana = 2, no_avaible_card_list = 3, unlock_team_deck = 4 };
}
namespace CheckUpgradeTownHallResult {
enum Enum : int { ok = 0, is_upgrading = 1, reach_max_tier = 2, need_more_unlock_card = 3, not_enough_mana = 4 };
}
namespace CheckAbilityResult {
enum Enum : int { ok = 0, player_ability_null = 1, not_found_ability = 2, spawn_card_null = 3 };
}

// Custom sync events

namespace SyncEventCustom::Type {
enum Enum : int {
    coop_update_wave = 1,
    coop_unlock_card = 2,
    select_ability_start = 3,
    select_ability_end = 4,
    change_card_view_idnex = 5,
    add_last_slot_card = 6
};
}

// The one parameter of a custom event packs its type and one or two values into decimal fields:
// tttVVVVVV or tttVVVvvv. Exact for values that fit their field.
namespace SyncEventCustom {
// Example: type 2 with value 45 gives 2000045. The sum is unsigned because signed overflow would
// be undefined. Types 0 to 2146 fit an int with any value up to 999999, type 2147 with values up
// to 483647.
constexpr int makeParamIValue(int type, int value) {
    return static_cast<int>(static_cast<std::uint32_t>(type) * 1000000u + static_cast<std::uint32_t>(value));
}
// Joins both values into one six-digit field first: type 6 with 12 and 7 gives 12007, then
// 6012007. The product is 64 bits wide so that it cannot overflow. A value2 of 1000 or more
// carries over: 12 and 1005 read back as 13 and 5.
constexpr int makeParamIValue(int type, int value, int value2) {
    return makeParamIValue(type, static_cast<int>(value * std::int64_t{1000} + value2));
}
// Undoes the two-argument form. The number does not tell which form built it, so the reader must
// know from the type: 6012007 comes out here as 6 and 12007.
constexpr std::pair<int, int> decompositeParamIValue(int p) {
    return {p / 1000000, p % 1000000};
}
// The middle expression runs from left to right: 6012007 loses its type and becomes 12007, then
// loses value2 and becomes 12.
constexpr std::tuple<int, int, int> decompositeParamIValue2(int p) {
    return {p / 1000000, p % 1000000 / 1000, p % 1000};
}
}  // namespace SyncEventCustom

// Co-op, challenge, single-player and 3-versus-3 modes

namespace CoopPvE::DeckChangesNoticeType {
enum Enum : int { none = 0, removed_slot_by_none_process_card = 1, removed_slot_by_ban_card_changes = 2 };
}
// none is 1
namespace CoopPvE::BonusType {
// bonus_end is one past the last bonus, so a loop over the real ones runs from 2 while below 7.
enum Enum : int { none = 1, add_spell = 2, add_gold = 3, add_ruby = 4, add_mana = 5, add_playtime = 6, bonus_end = 7 };
}
namespace CoopPvE::PosIndex {
enum Enum : int { spawn_left_unit = 0, spawn_right_unit = 1, spawn_center_boss = 2, end = 3 };
}
namespace CoopPvE::WaveType {
enum Enum : int { basic = 0, combination = 1 };
}
namespace ChallengeMode::ModeStatus {
enum Enum : int { None = 0, Selecting = 1, Selection_Completed = 2 };
}
namespace ChallengeMode::SlotStatus {
enum Enum : int { None = 0, Selected = 1 };
}
namespace ChallengeMode::RatingType {
enum Enum : int { AbsoluteRate = 1, RelativeRate = 2 };
}
namespace ChallengeMode::FieldEventType {
enum Enum : int { none = 0, spawn_poison = 1 };
}
namespace SingleMode::BattleEndType {
enum Enum : int { clear_all_wave = 0, defence_in_time = 1, oppence_time_attack = 2 };
}
namespace SingleMode {
// The first entry lies midway between the other two, 6 from each, so the order matters to code
// that picks by index.
inline constexpr std::array<IntVector2, 3> ai_unit_spawn_default_pivots{{{12, 36}, {6, 36}, {18, 36}}};
}
namespace Team3v3::TeamColor {
inline constexpr Color blue = Color::fromBytes(0, 15, 255), red = Color::fromBytes(255, 15, 0),
                       yellow = Color::fromBytes(255, 255, 0), light_blue = Color::fromBytes(151, 255, 245);
}

// Tutorial steps

// flags of the account's tutorial progress
namespace TutorialStepType {
// Steps combine by bitwise OR, so a new one needs an unused power of two. End is -1, has all bits
// set and passes a test for any step. Empty is not in AllStep, whose bits add up to 66060535; test
// for those bits rather than for equality, since progress that also has Empty is 66060543.
inline constexpr int End = -1, None = 0, CardPackOpen = 1, CardUpgrade = 2, NickNameChange = 4, Empty = 8,
                     PVETutorial = 16, ShowPackage = 32, RuneTutorial = 64, BattleArenaTutorial = 128,
                     StartBattle = 1048576, StartBattle02 = 2097152, StartBattle03 = 4194304, StartBattle04 = 8388608,
                     StartBattle05 = 16777216, BattleRestultWin = 33554432;

// The tutorial is over when the progress has all of these.
inline constexpr std::array AllStep{CardPackOpen,     CardUpgrade,   NickNameChange,     ShowPackage,   PVETutorial,
                                    StartBattle,      StartBattle02, StartBattle03,      StartBattle04, StartBattle05,
                                    BattleRestultWin, RuneTutorial,  BattleArenaTutorial};
inline constexpr std::array BattleSteps{StartBattle, StartBattle02, StartBattle03, StartBattle04, StartBattle05};
inline constexpr std::array BattleResultWinSteps{BattleRestultWin};
}  // namespace TutorialStepType

}  // namespace GameConst

namespace Const {

using TeamType = GameConst::TeamType::Enum;

// Match types under the simulation's names

using MatchType = GameConst::MatchType::Enum;
// Normal means ranked here, not private_normal, which has no constant in this list.
inline constexpr MatchType MatchType_Normal = GameConst::MatchType::ranked,
                           MatchType_Casual = GameConst::MatchType::casual,
                           MatchType_Tutorial = GameConst::MatchType::tutorial,
                           MatchType_Training = GameConst::MatchType::training,
                           MatchType_Friendship = GameConst::MatchType::friendship,
                           MatchType_ChallengeMode = GameConst::MatchType::challenge,
                           MatchType_SingleMode = GameConst::MatchType::single_mode,
                           MatchType_GuildshipNormal = GameConst::MatchType::guildship_normal,
                           MatchType_GuildshipCasual = GameConst::MatchType::guildship_casual,
                           MatchType_TeamMatch3v3 = GameConst::MatchType::team_3v3,
                           MatchType_Coop = GameConst::MatchType::co_op_pve,
                           MaychType_GuildshipCoop = GameConst::MatchType::guild_coop_pve;
enum CasualMode : int { CasualMode_RandomCard = 1, CasualMode_ChellengeMode = 2 };

// Match outcome

// categories of the best player
enum Mode3vs3_Mvp_Type : int {
    // Categories count from 0, so End is also their number and can size an array indexed by them.
    Mode3vs3_Mvp_Type_Attack = 0,
    Mode3vs3_Mvp_Type_Defence = 1,
    Mode3vs3_Mvp_Type_KillHero = 2,
    Mode3vs3_Mvp_Type_End = 3
};

// Rooms, spectating and schedules

enum FriendshipMatchStatus : int {
    FriendshipMatchStatus_None = 0,
    FriendshipMatchStatus_Request = 1,
    FriendshipMatchStatus_WaitConfirm = 2
};
enum NotiDataType : int { NotiDataType_FriendshipMatch = 1, NotiDataType_CreateRoom = 2 };

}  // namespace Const

}  // namespace tarnhold

/*
 * Holds the numbers that stand for actors, heroes, runes, buffs, commands and field positions,
 * with small constexpr functions that make or test ids. GameConst wraps its enums in namespaces,
 * so short names can repeat: hero is 3 as a Type and 5 as a Rarity. Const keeps its plain enums in
 * one scope, where a prefix keeps the enumerators apart. Plain enums turn into int by themselves,
 * so numbers of different enums can be mixed up once they are held as int. Const borrows ActorType
 * and BuffID from GameConst instead of defining them again.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "core/base/Hash.h"
#include "core/math/IntVector.h"

namespace tarnhold {
namespace GameConst {

// Actors

// the column `type` of RefActor
namespace RefActor::Type {
// ground_unit and air_unit are values of their own, not flags added to unit: a comparison with
// unit misses both.
enum Enum : int {
    structure = 1,
    unit = 2,
    hero = 3,
    spell = 4,
    obstacle = 5,
    artifact = 6,
    random = 100,
    ground_unit = 200,
    air_unit = 201
};
}
// availability of a card
namespace RefActor::State {
// One byte wide, where the other enums here are int. A Value made from it holds a uint8_t, so
// getIf<int> on that Value gives null.
enum Enum : std::uint8_t { normal = 0, newalival = 1, locked = 2, coming_soon = 3, early_access = 4 };
}
namespace RefActor::Rarity {
enum Enum : int { normal = 1, rare = 2, unique = 3, legend = 4, hero = 5 };
}
namespace AttackType {
enum Enum : int { none = 0, melee = 1, range = 2 };
}
// how the AI classes a unit
namespace AIActorType {
// The values work as two bits: bit 0 is set for NotWeenie, bit 1 for groundAir. So
// groundAirNotWeenie is 2 + 1 = 3.
enum Enum : int { groundWeenie = 0, groundNotWeenie = 1, groundAirWeenie = 2, groundAirNotWeenie = 3 };
}
namespace Hero {
// Differs from the random cards of ActorID, which are -10 to -12, so a test for one does not catch
// the other.
inline constexpr int random_hero_ref_id = -1;
}
namespace RefMatchMap {
inline constexpr int lage_map_id_start_index = 500;
}

// Heroes, buffs and abilities

// abilities that a player picks during a co-op match
namespace MatchAbility::Type {
// 7 and 13 are not used: the 14 entries reach up to 16, and an array indexed by them needs 17
// places.
enum Enum : int {
    spell_cool_time = 1,
    training_cost_discount_tier2 = 2,
    training_cost_discount_tier3 = 3,
    hero_revive_time = 4,
    return_mana_cost = 5,
    spell_buff = 6,
    artifact_buff_hero = 8,
    artifact_buff_unit = 9,
    artifact_buff_tower = 10,
    spell_hero_immune = 11,
    spell_all_immune = 12,
    spell_rage = 14,
    spell_doomflame = 15,
    spell_hellfire = 16
};
}
namespace BuffID {
// Has no enumerators, since ids come from names. The fixed underlying type lets the enum hold
// whatever int a hash gives.
enum Enum : int {};
// Ids of fixed names can be worked out at compile time. Renaming a buff changes its id, and two
// names with equal hashes would share one.
constexpr Enum makeID(std::string_view name) {
    return Enum{nameHash(name)};
}
}  // namespace BuffID
namespace CustomShowInformType {
inline constexpr int coop_time_bonus_mana = 100;
}

// Runes

namespace RuneType {
enum Enum : int { rune_type_skill = 1, rune_type_attack = 2, rune_type_life = 3, rune_type_harmony = 4 };
}
namespace RuneOptId {
// Size alone does not tell main from sub options: main ids run from 2001 to 4006 and again from
// 10001, with the sub ids 5001 to 5011 in between.
enum Enum : int {
    main_opt_id_elaine_combo_up_power = 10001,
    main_opt_id_qhored_skill_stack_extend = 10011,
    main_opt_id_leonhart_skill_enforce_aura = 10021,
    main_opt_id_rayha_skill_enforce_buff = 10031,
    main_opt_id_modraic_skill_cooltime_rated_reduce_on_hit = 10041,
    main_opt_id_nastica_skillstop_to_change_aura_buff = 10051,
    main_opt_id_scalet_skill_counter_boost = 10081,
    main_opt_id_hero_attack_power = 2001,
    main_opt_id_hero_max_hp = 3001,
    main_opt_id_regist_card_duration = 4001,
    main_opt_id_hero_hp_refill_intaval_in_castle = 4002,
    main_opt_id_hero_move_speed = 4003,
    main_opt_id_sear_skill_cooltime = 4004,
    main_opt_id_tier_up_duration = 4005,
    main_opt_id_spell_cooltime = 4006,
    sub_opt_id_attack_tower_build_time = 5001,
    sub_opt_id_hero_revive_time = 5002,
    sub_opt_id_castle_suddendeath_damage = 5003,
    sub_opt_id_castle_max_hp = 5004,
    sub_opt_id_spell_mana_cost = 5005,
    sub_opt_id_spell_cooltime_rated_reset = 5006,
    sub_opt_id_castle_attack_power = 5007,
    sub_opt_id_add_population_limit = 5008,
    sub_opt_id_mine_building_time = 5009,
    sub_opt_id_camp_building_time = 5010,
    sub_opt_id_start_building_hp_rate = 5011
};
}
// The last digit is the number of pieces of the set.
namespace RuneSetId {
// 600142 divided by 10 gives 60014, shared by all steps of that set, and the remainder 2 is the
// pieces. Not each set has a step for 3: only 60024 and 60034 do.
enum Enum : int {
    set_opt_id_camp_population_add_set2 = 600142,
    set_opt_id_camp_population_add_set4 = 600144,
    set_opt_id_castle_mana_add_gen_over_one_tier_set2 = 600242,
    set_opt_id_castle_mana_add_gen_over_one_tier_set3 = 600243,
    set_opt_id_castle_mana_add_gen_over_one_tier_set4 = 600244,
    set_opt_id_hero_revive_hp_rate_set2 = 600342,
    set_opt_id_hero_revive_hp_rate_set3 = 600343,
    set_opt_id_hero_revive_hp_rate_set4 = 600344,
    set_opt_id_return_cooltime_set2 = 600442,
    set_opt_id_return_cooltime_set4 = 600444,
    set_opt_id_return_mana_fee_set2 = 600542,
    set_opt_id_return_mana_fee_set4 = 600544
};
}

}  // namespace GameConst

namespace Const {

// Actors

using ActorType = GameConst::RefActor::Type::Enum;
// The same type as in GameConst, so values pass between the two without a cast. Building stands
// for structure and Character for unit.
inline constexpr ActorType ActorType_Building = GameConst::RefActor::Type::structure,
                           ActorType_Character = GameConst::RefActor::Type::unit,
                           ActorType_Hero = GameConst::RefActor::Type::hero,
                           ActorType_Spell = GameConst::RefActor::Type::spell,
                           ActorType_Obstacle = GameConst::RefActor::Type::obstacle,
                           ActorType_Artifact = GameConst::RefActor::Type::artifact,
                           ActorType_Random = GameConst::RefActor::Type::random;
// Jumps from 9 to 101, so the values do not suit a dense table. They are not ActorType numbers
// either: Spell is 6 here and 4 there.
enum ActorRoleType : int {
    ActorRoleType_Melee = 1,
    ActorRoleType_Range = 2,
    ActorRoleType_Targeted = 3,
    ActorRoleType_Defender = 4,
    ActorRoleType_Tower = 5,
    ActorRoleType_Spell = 6,
    ActorRoleType_Relic = 7,
    ActorRoleType_Spell_Lasting = 8,
    ActorRoleType_Spell_Condition_Count = 9,
    ActorRoleType_Coop_Boss = 101
};
// Zero is Despawn, so a zeroed state does not read as Normal. No enumerator has the value 2.
enum ActorState : int {
    ActorState_Despawn = 0,
    ActorState_Normal = 1,
    ActorState_Attack = 3,
    ActorState_Dead = 4,
    ActorState_Disappear = 5,
    ActorState_Custom1 = 6,
    ActorState_Force_Despawn = 7
};
// Zero is None, so a zeroed target type means no target.
enum TargetType : int { TargetType_None = 0, TargetType_Actor = 1, TargetType_Position = 2 };
enum RangeHitPivot : int { RangeHitPivot_Target = 1, RangeHitPivot_Body = 2 };
enum DamageType : int {
    DamageType_Melee = 1,
    DamageType_Range = 2,
    DamageType_SelfDestruction = 3,
    DamageType_SuddenDeath = 4,
    DamageType_Reflect = 5
};
// what mana is spent on
enum ManaConsumeType : int {
    ManaConsumeType_Unit = 1,
    ManaConsumeType_DefenseTower = 2,
    ManaConsumeType_Spell = 3,
    ManaConsumeType_BuiltInBuilding = 4,
    ManaConsumeType_Etc = 5,
    ManaConsumeType_Team_Escape = 6
};
// The pivot is negative and must be sorted out before a role serves as an index; the other three
// fit 0 to 2.
enum CastlePos_RoleType : int {
    CastlePos_RoleType_Castle = 0,
    CastlePos_RoleType_AdvanceBase = 1,
    CastlePos_RoleType_Camp = 2,
    CastlePos_RoleType_Reserved_Pivot = -1
};
// Starts at 10, so no value here equals one of CastlePos_RoleType.
enum CastlePos_TeamType : int {
    CastlePos_TeamType_Neutrality = 10,
    CastlePos_TeamType_Reserve_Pivot = 11,
    CastlePos_TeamType_Reserve_Defence = 12,
    CastlePos_TeamType_Reserve_Oppence = 13
};
inline constexpr int CastleLevel_Max = 15;
enum ActorID : int {
    // The three negative ids stand for a random card of their tier.
    ActorID_Random_Tier1 = -10,
    // The id is -9 minus the tier: tier 2 gives -11.
    ActorID_Random_Tier2 = -11,
    ActorID_Random_Tier3 = -12,

    ActorID_TownHall = 1,
    ActorID_Barracks = 2,
    ActorID_Mine = 3,
    ActorID_Wall = 4,
    ActorID_Camp = 5,
    ActorID_ArcherTower = 10,
    ActorID_CannonTower = 11,
    ActorID_TowerofDoom = 12,
    ActorID_BlackMine = 15,
    ActorID_BurnTower = 30,

    ActorID_Goblin = 100,
    ActorID_Viking = 101,
    ActorID_Archer = 102,
    ActorID_FrostEnchantress = 103,
    ActorID_Bomber = 104,
    ActorID_Wendigo = 105,
    ActorID_Trickster = 106,
    ActorID_ShielderMouse = 108,
    ActorID_ScareCrow = 110,
    ActorID_Wolf = 206,
    ActorID_Rhinoceros = 211,
    ActorID_GoblinAssault = 212,
    ActorID_Gorilla = 214,
    ActorID_GoblinPlunderer = 215,
    ActorID_LegendGorilla = 218,
    ActorID_Golem = 301,
    ActorID_Dragon = 302,
    ActorID_DragonRider = 303,
    ActorID_Minotaur = 304,
    ActorID_MiniGolem = 305,
    ActorID_Valkyrie = 306,
    ActorID_CarrierShip = 307,
    ActorID_Lich = 308,
    ActorID_Paladin = 309,
    ActorID_Salamander = 310,
    ActorID_FlyingMouse = 311,
    ActorID_Ent = 314,
    ActorID_BoomerangThrower = 315,

    ActorID_Spell_BladeWind = 400,
    ActorID_Spell_FirePillar = 401,
    ActorID_Spell_Rock = 402,
    ActorID_Spell_Poison = 403,
    ActorID_Spell_Rage = 404,
    ActorID_Spell_Frost = 405,
    ActorID_Spell_Heal = 406,
    ActorID_Spell_Seer = 407,
    ActorID_Spell_Random = 408,
    ActorID_Spell_BombSmoke = 410,

    ActorID_Challenge_Boss = 500,
    ActorID_Challenge_Spell_Poison = 510,

    ActorID_Artifact_Hammer = 600,
    ActorID_Artifact_BloodgemRing = 601,
    ActorID_Artifact_GuardianSpirits = 602,

    ActorID_3v3_TownHall_Main = 701,
    ActorID_3v3_TownHall_Sub = 702,
    ActorID_3v3_TownHall_NoTeam = 703,
    ActorID_3v3_TownHall_NoTeam_Camp = 704,
    ActorID_1v1_TownHall_Sub = 705,
    ActorID_3v3_Minion_Tier1 = 710,
    ActorID_3v3_Minion_Tier2 = 711,
    ActorID_3v3_Minion_Tier3 = 712,

    // The nine ids from here to 809 follow without a gap, and isOfCoopAbility knows them by the
    // first and last. An ability numbered outside them needs a new bound there.
    ActorID_Coop_Artifact_Hero_Buff = 801,
    ActorID_Coop_Artifact_Unit_Buff = 802,
    ActorID_Coop_Artifact_Tower_Buff = 803,
    ActorID_Coop_Spell_Immune_Hero = 804,
    ActorID_Coop_Spell_Immune_Castle = 805,
    ActorID_Coop_Spell_Immune_Unit = 806,
    ActorID_Coop_Spell_Rage = 807,
    ActorID_Coop_Spell_DoomFlame = 808,
    ActorID_Coop_Spell_Hellfire = 809,
    // isCoopBoss goes by the first and last of these four ids, so a boss numbered 834 would not
    // count until its upper bound is moved.
    ActorID_Coop_Barkhan = 830,
    ActorID_Coop_Medusa = 831,
    ActorID_Coop_BomberMan = 832,
    ActorID_Coop_Berserker = 833,

    ActorID_Hero_Jaenne = 1000,
    ActorID_Hero_Merham = 1001,
    ActorID_Hero_Leon = 1002,
    ActorID_Hero_Aela = 1003,
    ActorID_Hero_Gruvo = 1004,
    ActorID_Hero_Lana = 1005,
    ActorID_Hero_Nalyn = 1006,
    ActorID_Hero_Osborne = 1007,
    ActorID_Hero_Scalet = 1008,
    ActorID_Hero_Kali = 1009,

    // Ids are distinct only within this enum: 10001 is also a value of RuneOptId.
    ActorID_Blacksmith = 10000,
    ActorID_NeutralMine = 10001,
    ActorID_GoblinMarket = 10100,
    ActorID_Soldier = 10200
};
// Both ends count: 801 and 809 give true, 800 and 810 false.
constexpr bool isOfCoopAbility(int actor_id) {
    return actor_id >= ActorID_Coop_Artifact_Hero_Buff && actor_id <= ActorID_Coop_Spell_Hellfire;
}
// True for 830 to 833. It goes by the id alone and does not look at ActorRoleType_Coop_Boss.
constexpr bool isCoopBoss(int actor_id) {
    return actor_id >= ActorID_Coop_Barkhan && actor_id <= ActorID_Coop_Berserker;
}
// Client id 0 belongs to the AI, so a zeroed client id cannot stand for no client.
inline constexpr int Tutorial_Bot_Id = 2000, AI_Client_ID = 0;

// Heroes, buffs and abilities

using BuffID = GameConst::BuffID::Enum;
// Count is one past the last value, 8, and so fits as the size of an array indexed by type. That
// holds while the values run from 0 without gaps; a new type takes 9 and Count must be raised by
// hand.
enum HeroSkillType : int {
    HeroSkillType_Return = 0,
    HeroSkillType_Gather = 1,
    HeroSkillType_Active = 2,
    HeroSkillType_Passive = 3,
    HeroSkillType_CancelReturn = 4,
    HeroSkillType_CancelActive = 5,
    HeroSkillType_FocusMap = 6,
    HeroSkillType_OnlyHeroReturn = 7,
    HeroSkillType_Unlock_Card = 8,
    HeroSkillType_Count = 9
};
enum HeroState : int { HeroState_InField = 1, HeroState_OnDeck_Alive = 2, HeroState_OnDeck_Dead = 3 };
// Count follows the same rule as in HeroSkillType: values 0 to 22, so 23. Zero is AttackSpeed, a
// real type, so it cannot mark the lack of a buff.
enum BuffType : int {
    BuffType_AttackSpeed = 0,
    BuffType_MoveSpeed = 1,
    BuffType_Damage = 2,
    BuffType_AttackPower = 3,
    BuffType_Stun = 4,
    BuffType_Heal = 5,
    BuffType_Invisible = 6,
    BuffType_Mass = 7,
    BuffType_Provocation = 8,
    BuffType_CreateShield = 9,
    BuffType_Hp_Max = 10,
    BuffType_AttackRange = 11,
    BuffType_Damage_Decrease_LDA = 12,
    BuffType_Damage_Decrease_MA = 13,
    BuffType_Damage_Decrease_Spell = 14,
    BuffType_Damage_Immune = 15,
    BuffType_Ability_AttackPower = 16,
    BuffType_Ability_Hp_Max = 17,
    BuffType_Ability_AttackRange = 18,
    BuffType_Reflect_Damage = 19,
    BuffType_SpawnRange = 20,
    BuffType_Confusion = 21,
    BuffType_SirenSong = 22,
    BuffType_Count = 23
};

// Commands and AI

enum class CommandType : std::int32_t {
    // Zero is a real command, so a zeroed CommandType reads as BuildActor. Being a scoped enum, it
    // needs a cast to become a number, and Value's enum constructor does not accept it.
    BuildActor = 0,
    AttackMove = 1,
    Patrol = 2,
    Move = 3,
    Skill = 4,
    Stop = 5,
    Guard = 6,
    CancelBuild = 7,
    Upgrade = 8,
    Build = 9,
    DropShip_Transport = 10,
    DropShip_MoveOut = 11,
    Return = 12,
    Stand = 13,
    DashBomb = 14,
    Gather = 15,
    InCastle_ForceMove = 16,
    InCastle_IdleMove = 17,
    InCastle_ShowAttackAnimation = 18,
    InCastle_LeaveCastle = 19,
    UpdateSpell = 20
};
enum InputState : int { InputState_Normal = 1, InputState_SelectTarget = 2 };
// Starts at 1, while AIDifficulty starts at 0, where zero is already a level.
enum AIType : int {
    AIType_Normal = 1,
    AIType_BuildingFirst = 2,
    AIType_WallFirst = 3,
    AIType_NoCounterAttack = 4,
    AIType_CastleFirst = 5,
    AIType_NoCastle = 6
};
enum AIDifficulty : int { AIDifficulty_EntryLevel = 0, AIDifficulty_Beginner = 1, AIDifficutly_Middle = 2 };

// Field geometry

inline constexpr int GridCountX = 25, GridCountY = 45, GridCountX_3v3 = 37, GridCountY_3v3 = 45;
inline constexpr int NavMesh_FieldOffset = 1, NavMesh_ObstacleOffset = 5;

// cells, one for each side of the field
inline constexpr std::array<IntVector2, 2> Townhall_Position{{{12, 2}, {12, 42}}};
// A separate copy of the cells in Townhall_Position, so a change to one does not reach the other.
// The sides mirror each other over rows 0 to 44: 44 - 2 = 42. Column 12 is the middle of 25; in
// the 37 columns of 3v3 the middle would be 18.
inline constexpr std::array<IntVector2, 2> Townhall_Position_UnitTest{{{12, 2}, {12, 42}}};
// Five rows from the town hall towards the middle on each side: 2 + 5 = 7 and 42 - 5 = 37.
inline constexpr std::array<IntVector2, 2> Hero_Position{{{12, 7}, {12, 37}}};
// Each side's target lies in the other half: side 0, with its town hall in row 2, gets row 39, and
// side 1 gets row 7.
inline constexpr std::array<IntVector2, 2> Character_Startup_TargetPosition{{{0, 39}, {0, 7}}};
// Closer to the middle row, 22: three rows past it for each side, 25 and 19.
inline constexpr std::array<IntVector2, 2> Character_Startup_TargetPosition_BattleTest{{{0, 25}, {0, 19}}};
// Both rows lie outside 0 to 44, so these must not index cells, and the negative one needs a
// signed type.
inline constexpr std::array<IntVector2, 2> DropShip_StartPosition{{{0, -5}, {0, 50}}};

// The first four values agree with ActorID, but Camp is 6 here and 5 there, so an actor id cannot
// simply be cast to this.
enum DominationType : int {
    DominationType_TownHall = 1,
    DominationType_Barracks = 2,
    DominationType_Mine = 3,
    DominationType_Wall = 4,
    DominationType_DefenseTower = 5,
    DominationType_Camp = 6,
    DominationType_Spell = 7,
    DominationType_SmallTower = 8
};
// Numbered apart from DominationType: Spell is 2 here and 7 there, so going from one to the other
// takes a mapping.
enum DominationRenderType : int {
    DominationRenderType_Construct = 0,
    DominationRenderType_Unit = 1,
    DominationRenderType_Spell = 2,
    DominationRenderType_Camp = 3
};
inline constexpr int MaxTrainingQueue = 5, MaxBarracks = 3;
// A zeroed state reads as Enable. The other value is 100, so compare with the enumerators and not
// with 1.
enum MatchCard_ModeLock_State : int { MatchCard_ModeLock_State_Enable = 0, MatchCard_ModeLock_State_Medusa = 100 };

}  // namespace Const

}  // namespace tarnhold

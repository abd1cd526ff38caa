#pragma once

#include <string_view>

// The vocabulary of behaviour graphs. Files hold the numbers, which count from 0 in the order of these lists.
namespace tarnhold::AIConst {

// The enumerators, and their names as one text.
#define AI_NAMED_NUMBERS(...)   \
    enum : int { __VA_ARGS__ }; \
    inline constexpr std::string_view names = #__VA_ARGS__;

// What one side of a condition reads.
namespace ConditionType {
enum : int { NotSelect, NodeResult, InputValue, StateValue, AIState, TypeCount };
}

// The four orderings say what the right side is to the left: Less holds when the right one is smaller.
namespace ConditionSymbol {
enum : int { Equal, NotEqual, LessEqual, Less, GreatEqual, Great };
}

// clang-format off
namespace AIState {
AI_NAMED_NUMBERS(
    Normal, HeroScouting, UnitScouting, UnitReturn, CancelReturn, FirstBuild, Offense, Defense, AIState_Count)
}

namespace ProcessType {
AI_NAMED_NUMBERS(
    Select_Process, EarlyRush, BuildMine, BuildCamp, UpgradeTier, RegisterCard, ChangeAIState, ReturnUnit,
    CancelReturn, DelayFrame, NormalDefense, NormalOffense, UseSpell, RegisterUnitCard, RegisterSpellCard,
    UserSepllSeer, ChangeConfig, Surrender, RegisterCardLogic, UseEmoticon, Coop_SpawnUnit, Coop_SelectAbility,
    Coop_UseSpell, Coop_SpawnTower, Coop_NormalDefense, Coop_NormalOffense, Coop_DefenseBerserk,
    Coop_NormalSpawn_Group, NewOffense, NewDefense, DeployGorilla, DeployHero, ProcessCount)
}

namespace GameStateValue {
AI_NAMED_NUMBERS(
    No_Select, AI_Deck_Reg_Count, AI_Population, AI_Population_AddHero, AI_Population_Latent, AI_Mana, AI_Tier,
    AI_Tier_Upgrade_ing, AI_PopulationByTower, AI_InFieldHero, AI_MineCount, AI_RemainCardSlot,
    AI_AISide_EmptyMine_Count, AI_HeroHP_Ratio, AI_CoolTime_Return, AI_CoolTime_Spell_Seer, AI_CoolTime_Spell,
    AI_Have_AirUnit, AI_Have_AirAttackUnit, User_Deck_Reg_Count, User_Population, User_Population_AddHero,
    User_Population_Latent, User_Mana, User_Tier, User_Tier_Upgrade_ing, User_InFieldHero, User_MineCount,
    User_RemainCardSlot, User_CoolTime_Return, User_Have_AirUnit, User_Have_AirAttackUnit, Calc_Population,
    Config_WeakTroops, Config_WeakTroops_Hero, AI_Enemy_Target_OurBuilding, Config_Can_DeployHero_HpRatio,
    Config_ManaCapacity_Ratio, Calc_Population_2, Calc_Population_3, AI_Is_Unit_Return, User_Is_Unit_Return,
    AI_Population_About_Attack, AI_Population_Latent_Attack, User_Population_About_Attack,
    User_Population_Latent_Attack, AI_CardCount_Unit, AI_CardCount_Spell, User_CardCount_Unit, User_CardCount_Spell,
    AI_UnlockCard_Count_Tier1, AI_UnlockCard_Count_Tier2, AI_UnlockCard_Count_Tier3, User_UnlockCard_Count_Tier1,
    User_UnlockCard_Count_Tier2, User_UnlockCard_Count_Tier3, AI_GoalType, Calc_Each_Mine_Count, Calc_Population_4,
    AI_Immediately_Build_Mine_Count, AI_Optimum_Build_Mine_Count, AI_Complete_Build_Camp_Count, AI_UnlockCard_ID,
    User_UnlockCard_ID, Coop_Team_Member_Population, Coop_Team_Member_Mana, Coop_Team_Member_Check_Register_Card,
    Coop_Team_Member_Is_Return, Coop_WaveSequence, Coop_AI_Team_Member_Population_Laten,
    Coop_AI_Team_Member_Population_AddHero, Coop_Enemy_Left_Line_Population, Coop_Enemy_Right_Line_Population,
    Coop_AI_Unit_Average_Y, Coop_AI_Team_Member_Min_Average_Y, Coop_AI_Range_Unit_protection,
    Coop_AI_Importance_Tower, Coop_AI_Tower_Count_In_Field, Coop_AI_Tower_Type_Count, Coop_AI_Enemy_Target_OurCastle,
    Coop_AI_Is_BossWave, Coop_AI_Check_OpponentID, AI_IsActivatingCamp, AI_Unit_ManaCost, AI_Unit_ManaCost_With_Hero,
    AI_Unit_ManaCost_With_Hero_AIMana, AI_Tower_ManaCost, User_Unit_ManaCost, User_Unit_ManaCost_With_Hero,
    User_Unit_ManaCost_With_Hero_AIMana, User_Tower_ManaCost, AI_Unit_ManaCost_Subtract_User,
    AI_Unit_ManaCost_With_Hero_Subtract_User, AI_Unit_ManaCost_With_Hero_AIMana_Subtract_User, User_Remain_CastleHp,
    AI_Remain_CastleHp, User_EventEmotion, StateValue_Count)
}
// clang-format on

#undef AI_NAMED_NUMBERS

// The value of AI_UnlockCard_ID and User_UnlockCard_ID is this and their own number: "whichever card they hold".
inline constexpr int GameState_BasicRefValue = 1000000;

// In one of the lists of names; empty and -1 for what isn't there.
std::string_view nameOf(std::string_view names, int number);
int numberOf(std::string_view names, std::string_view name);

// Files hold their numbers as texts.
float numberIn(std::string_view text, float otherwise = 0);
int integerIn(std::string_view text);

}  // namespace tarnhold::AIConst

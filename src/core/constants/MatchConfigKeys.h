/*
 * Turns the textual names of match settings into integer keys at compile time, so a lookup can use
 * an int without hashing a string at run time. The constants hold keys, not settings: the mana
 * limit or match time itself comes from the table row that the key selects. Only the quoted text
 * determines a key, so a C++ name may differ from it or be renamed freely, while an edit to the
 * text selects another row. Game modes and the battle AI have their own namespaces, which lets a
 * short member name recur with a different key behind it.
 */
#pragma once

#include <array>

#include "core/base/Hash.h"

namespace tarnhold {
namespace Const {

// The keys of RefMatchConfig's rows: 31-hashes of their names, which are binding to the letter.

// Mana
inline constexpr int MatchConfig_ManaStartup = hash31("mana.startup");
// This is the general limit; the castle tiers have their own rows ending in mana_max further down,
// under names that say just Mana.
inline constexpr int MatchConfig_ManaMax = hash31("mana.max");
// Refilling is described by two rows, an interval here and an amount in the next. Changing either
// alters the rate, so both have to be read together.
inline constexpr int MatchConfig_ManaRefillTime = hash31("mana.refill.time");
inline constexpr int MatchConfig_ManaRefillAmount = hash31("mana.refill.amount");
inline constexpr int MatchConfig_ManaRefillMine = hash31("mana.refill.mine");
// Enchanced is spelled the same way in the constant and in the key. The constant could be renamed
// without effect, but a changed letter in the text would hash to a different row.
inline constexpr int MatchConfig_ManaRefillMine_Enchanced = hash31("mana.refill.mine_enchanced");
// The boosted rows join their words with underscores after mana.refill, whereas the plain mine row
// is mana.refill.mine with a dot. A boosted key can therefore not be built by appending a suffix
// to the plain one: mana.refill.mine plus _boost1 is not mana.refill_mine_boost1.
inline constexpr int MatchConfig_ManaRefill_TownHall_Boost1 = hash31("mana.refill_townhall_boost1");
inline constexpr int MatchConfig_ManaRefill_TownHall_Boost2 = hash31("mana.refill_townhall_boost2");
inline constexpr int MatchConfig_ManaRefill_Mine_Boost1 = hash31("mana.refill_mine_boost1");
inline constexpr int MatchConfig_ManaRefill_Mine_Boost2 = hash31("mana.refill_mine_boost2");
inline constexpr int MatchConfig_ManaRefill_Mine_Enchanced_Boost1 = hash31("mana.refill_mine_enchanced_boost1");
inline constexpr int MatchConfig_ManaRefill_Mine_Enchanced_Boost2 = hash31("mana.refill_mine_enchanced_boost2");
// This key belongs to the mine. prefix, not to mana., although it stands among the mana settings.
// A search by the text mana. passes it over.
inline constexpr int MatchConfig_Mine_Dead_DelayTime = hash31("mine.dead_delay_time");

// Match clock
inline constexpr int MatchConfig_MatchTime = hash31("match_time");
// A name can be a row of its own and also the beginning of others: match_time has a value, and so
// does match_time.boost. The dots are mere characters to the hash and create no parent and child
// relation between the keys.
inline constexpr int MatchConfig_MatchTime_Boost = hash31("match_time.boost");
// The first boost has no number and the second ends in 2. A loop that appends 1 and 2 would ask
// for match_time.boost1, which is not the key used above.
inline constexpr int MatchConfig_MatchTime_Boost2 = hash31("match_time.boost2");
inline constexpr int MatchConfig_MatchTime_SuddenDeath = hash31("match_time.sudden_death");

// Deck, builders, return of units
inline constexpr int MatchConfig_DeckCount = hash31("match.deck.count");
inline constexpr int MatchConfig_BuilderMax = hash31("match.builder_max");
inline constexpr int MatchConfig_ReturnUnitToMana = hash31("match.return_unit_to_mana");
// The ratio is a separate row from match.return_unit_to_mana. Reading one does not bring the other
// along, so code that needs both has to make two lookups.
inline constexpr int MatchConfig_ReturnUnitToMana_CostRatio = hash31("match.return_unit_to_mana.cost_ratio");

// Castle tiers
inline constexpr int MatchConfig_Upgrade_Tier2_Unlock_Condition = hash31("match.upgrade.tier2.unlock_condition");
// Tiers 2 and 3 have the same seven rows each: unlock condition, cost, time, mana limit and three
// bonuses. There is no tier 1 group here, so code that walks the tiers has to start at 2.
inline constexpr int MatchConfig_Upgrade_Tier2_Cost = hash31("match.upgrade.tier2.cost");
inline constexpr int MatchConfig_Upgrade_Tier2_Time = hash31("match.upgrade.tier2.time");
// The text ends in mana_max, so this row gives a limit on mana. It is not the price of the
// upgrade, which is the row ending in cost.
inline constexpr int MatchConfig_Upgrade_Tier2_Mana = hash31("match.upgrade.tier2.mana_max");
inline constexpr int MatchConfig_Upgrade_Tier2_HpBonus = hash31("match.upgrade.tier2.hp_bonus");
inline constexpr int MatchConfig_Upgrade_Tier2_AttackPowerBonus = hash31("match.upgrade.tier2.attack_power_bonus");
// The constant says Tire2 while the text says tier2. The text decides, so this key belongs with
// the other tier 2 rows; a search for Tier2 among the C++ names does not find it.
inline constexpr int MatchConfig_Upgrade_Tire2_PopulationBonus = hash31("match.upgrade.tier2.population_bonus");
// A setting added to one tier usually needs its partner in the other. The tier number is inside
// the hashed text, so each tier's key has to be declared; there is no index to step from tier 2 to
// tier 3.
inline constexpr int MatchConfig_Upgrade_Tier3_Unlock_Condition = hash31("match.upgrade.tier3.unlock_condition");
inline constexpr int MatchConfig_Upgrade_Tier3_Cost = hash31("match.upgrade.tier3.cost");
inline constexpr int MatchConfig_Upgrade_Tier3_Time = hash31("match.upgrade.tier3.time");
inline constexpr int MatchConfig_Upgrade_Tier3_Mana = hash31("match.upgrade.tier3.mana_max");
inline constexpr int MatchConfig_Upgrade_Tier3_HpBonus = hash31("match.upgrade.tier3.hp_bonus");
inline constexpr int MatchConfig_Upgrade_Tier3_AttackPowerBonus = hash31("match.upgrade.tier3.attack_power_bonus");
inline constexpr int MatchConfig_Upgrade_Tire3_PopulationBonus = hash31("match.upgrade.tier3.population_bonus");

// Population
inline constexpr int MatchConfig_Population_Startup = hash31("population.startup");
// Startup, camp and maximum are three independent rows. The tier bonuses to population are stored
// apart, under match.upgrade.
inline constexpr int MatchConfig_Population_Camp = hash31("population.camp");
inline constexpr int MatchConfig_Population_Max = hash31("population.max");

// Units, buildings, heroes
inline constexpr int MatchConfig_Unit_CounterAttackType = hash31("unit.ai.counter_attack_type");
inline constexpr int MatchConfig_Building_StartupHpRatio = hash31("match.building.startup_hp_ratio");
inline constexpr int MatchConfig_Building_RevealFogAtActivating = hash31("match.building.reveal_fog_at_activating");
// Healing outside combat has two levels, and each level needs a time and an HP ratio, which makes
// four rows. Pair them by level: the level 1 time goes with the level 1 ratio, not with the row
// declared next to it.
inline constexpr int MatchConfig_Hero_NonCombat_RefillHp_Level1_Time = hash31("hero.refill_hp.noncombat.level1.time");
inline constexpr int MatchConfig_Hero_NonCombat_RefillHp_Level2_Time = hash31("hero.refill_hp.noncombat.level2.time");
inline constexpr int MatchConfig_Hero_NonCombat_RefillHp_Level1_HpRatio =
    hash31("hero.refill_hp.noncombat.level1.hp_ratio");
inline constexpr int MatchConfig_Hero_NonCombat_RefillHp_Level2_HpRatio =
    hash31("hero.refill_hp.noncombat.level2.hp_ratio");
// Healing in combat has one row and no levels, so the level and ratio scheme of the non-combat
// rows does not carry over to it.
inline constexpr int MatchConfig_Hero_Combat_RefillHp = hash31("hero.refill_hp.combat");
inline constexpr int MatchConfig_Barracks_BoostTrainingRatio = hash31("match.barracks.boost_training_ratio");
inline constexpr int MatchConfig_UnitBuild = hash31("match.unit_build");
inline constexpr int MatchConfig_NeutralMine = hash31("match.neutral_mine");

// Tutorial battles
inline constexpr int MatchConfig_TutorialBattle1_Map = hash31("tutorial.battle1.map");
// Npc in the constants corresponds to opponent in the texts. The rows for first attack and attack
// cycle use Opponent in both places, but all four describe the same side.
inline constexpr int MatchConfig_TutorialBattle1_NpcName = hash31("tutorial.battle1.opponent.name");
inline constexpr int MatchConfig_TutorialBattle1_NpcHero = hash31("tutorial.battle1.opponent.hero");
inline constexpr int MatchConfig_TutorialBattle1_PlayerHero = hash31("tutorial.battle1.player.hero");
// The hero and the hero's HP are separate rows, even though one text continues the other.
// Replacing the hero in the table leaves this HP value as it was.
inline constexpr int MatchConfig_TutorialBattle1_PlayerHeroHp = hash31("tutorial.battle1.player.hero.hp");
inline constexpr int MatchConfig_TutorialBattle1_PlayerInitSupply = hash31("tutorial.battle1.player.initsupply");
inline constexpr int MatchConfig_TutorialBattle1_PlayerInitMana = hash31("tutorial.battle1.player.initmana");
// The opponent's attacks are set by two rows, one for the first attack and one for the cycle.
// Keeping them apart lets the opening delay differ from the later rhythm.
inline constexpr int MatchConfig_TutorialBattle1_OpponentFirstAttack = hash31("tutorial.battle1.opponent.firstattack");
inline constexpr int MatchConfig_TutorialBattle1_OpponentAttackCycle = hash31("tutorial.battle1.opponent.attackcycle");
// Battle 2 repeats the nine rows of battle 1 with the number changed inside the text. It does not
// inherit from battle 1: every one of its values has its own key.
inline constexpr int MatchConfig_TutorialBattle2_Map = hash31("tutorial.battle2.map");
inline constexpr int MatchConfig_TutorialBattle2_NpcName = hash31("tutorial.battle2.opponent.name");
inline constexpr int MatchConfig_TutorialBattle2_NpcHero = hash31("tutorial.battle2.opponent.hero");
inline constexpr int MatchConfig_TutorialBattle2_PlayerHero = hash31("tutorial.battle2.player.hero");
inline constexpr int MatchConfig_TutorialBattle2_PlayerHeroHp = hash31("tutorial.battle2.player.hero.hp");
inline constexpr int MatchConfig_TutorialBattle2_PlayerInitSupply = hash31("tutorial.battle2.player.initsupply");
inline constexpr int MatchConfig_TutorialBattle2_PlayerInitMana = hash31("tutorial.battle2.player.initmana");
inline constexpr int MatchConfig_TutorialBattle2_OpponentFirstAttack = hash31("tutorial.battle2.opponent.firstattack");
inline constexpr int MatchConfig_TutorialBattle2_OpponentAttackCycle = hash31("tutorial.battle2.opponent.attackcycle");

// Tutorial quests
inline constexpr int MatchConfig_TutorialQuest1_OpponentName = hash31("tutorial.quest1.opponent.name");
inline constexpr int MatchConfig_TutorialQuest1_OpponentHero = hash31("tutorial.quest1.opponent.hero");
inline constexpr int MatchConfig_TutorialQuest1_Map = hash31("tutorial.quest1.map");
inline constexpr int MatchConfig_TutorialQuest1_OpponentFirstAttack = hash31("tutorial.quest1.opponent.firstattack");
inline constexpr int MatchConfig_TutorialQuest1_OpponentAttackCycle = hash31("tutorial.quest1.opponent.attackcycle");
inline constexpr int MatchConfig_TutorialQuest2_OpponentName = hash31("tutorial.quest2.opponent.name");
inline constexpr int MatchConfig_TutorialQuest2_OpponentHero = hash31("tutorial.quest2.opponent.hero");
inline constexpr int MatchConfig_TutorialQuest2_Map = hash31("tutorial.quest2.map");
inline constexpr int MatchConfig_TutorialQuest2_OpponentFirstAttack = hash31("tutorial.quest2.opponent.firstattack");
inline constexpr int MatchConfig_TutorialQuest2_OpponentAttackCycle = hash31("tutorial.quest2.opponent.attackcycle");
inline constexpr int MatchConfig_TutorialQuest3_OpponentName = hash31("tutorial.quest3.opponent.name");
inline constexpr int MatchConfig_TutorialQuest3_OpponentHero = hash31("tutorial.quest3.opponent.hero");
inline constexpr int MatchConfig_TutorialQuest3_Map = hash31("tutorial.quest3.map");
inline constexpr int MatchConfig_TutorialQuest3_OpponentFirstAttack = hash31("tutorial.quest3.opponent.firstattack");
inline constexpr int MatchConfig_TutorialQuest3_OpponentAttackCycle = hash31("tutorial.quest3.opponent.attackcycle");

// Challenge castle
inline constexpr int MatchConfig_Chellenge_Map = hash31("chellenge.battle.map");
// The castle rows and the map row begin with chellenge, while the card and castle levels of the
// challenge mode begin with challenge. These are two different prefixes to the hash, so the
// spellings cannot be exchanged or unified in the code alone.
inline constexpr int MatchConfig_Chellenge_Castle_SightRange = hash31("chellenge.castle.sight_range");
// The position is split into two rows because each key selects a single entry. A change of place
// means editing x and y together.
inline constexpr int MatchConfig_Chellenge_Castle_Deploy_x = hash31("chellenge.castle.deploy_x");
inline constexpr int MatchConfig_Chellenge_Castle_Deploy_y = hash31("chellenge.castle.deploy_y");
inline constexpr int MatchConfig_Chellenge_Castle_Refill_Mana = hash31("chellenge.castle.refill_mana");

// Replays
inline constexpr int MatchConfig_ReplayRevision = hash31("match.replay_revision");
// The suffix is joined with an underscore, so this is a revision beside match.replay_revision and
// not a replacement for it. Raising one leaves the other unchanged.
inline constexpr int MatchConfig_ReplayRevision_Mistrock = hash31("match.replay_revision_mistrock");

// Other rules
inline constexpr int MatchConfig_CampDominationMode = hash31("match.camp_domination_mode");
inline constexpr int MatchConfig_DragSpawnInterval = hash31("match.drag_spawn_interval");

// Levels by mode
inline constexpr int MatchConfig_Friendship_CardLevel = hash31("friendship.card_level");
inline constexpr int MatchConfig_Friendship_CastleLevel = hash31("friendship.castle_level");
inline constexpr int MatchConfig_Casual_CardLevel = hash31("casual.card_level");
inline constexpr int MatchConfig_Casual_CastleLevel = hash31("casual.castle_level");
inline constexpr int MatchConfig_Singlemode_CardLevel = hash31("singlemode.card_level");
inline constexpr int MatchConfig_Singlemode_CastleLevel = hash31("singlemode.castle_level");
inline constexpr int MatchConfig_Challenge_CardLevel = hash31("challenge.card_level");
inline constexpr int MatchConfig_Challenge_CastleLevel = hash31("challenge.castle_level");

// Network
inline constexpr int MatchConfig_Net_Timeout = hash31("net.timeout");
inline constexpr int MatchConfig_Net_PingMax = hash31("net.ping_max");
// The text reads no_response_threshold, spelled differently from the constant. Copy the text, not
// the C++ name, when looking for the row in the table.
inline constexpr int MatchConfig_Net_NoResponesThreadshold = hash31("net.no_response_threshold");
inline constexpr int MatchConfig_Net_Timeout2 = hash31("net.timeout2");
inline constexpr int MatchConfig_Net_NoResponesThreadshold2 = hash31("net.no_response_threshold2");
// Reconnecting has a limit on attempts and a waiting time. They are separate from the timeouts
// above and have no second set.
inline constexpr int MatchConfig_Net_Reconnect_MaxTry = hash31("net.reconnect.max_try");
inline constexpr int MatchConfig_Net_Reconnect_WaitTime = hash31("net.reconnect.wait_time");

// Leagues
inline constexpr int MatchConfig_Early_Access_Card_Min_League_ID = hash31("early_access_card_min_league_id");
// In this text 3v3 comes last, after match.league.cutline. The key is therefore outside the 3v3.
// family of MatchConfig_Team3v3 and has to be looked for here.
inline constexpr int MatchConfig_3v3_Match_Cutline = hash31("match.league.cutline.3v3");

// cost, time and lowest league of a random card: 3 * (tier - 1) + 0, 1, 2
inline constexpr std::array MatchConfig_RandomCard{
    hash31("match.random_card.tier1.cost"),   hash31("match.random_card.tier1.time"),
    hash31("match.random_card.tier1.league"), hash31("match.random_card.tier2.cost"),
    hash31("match.random_card.tier2.time"),   hash31("match.random_card.tier2.league"),
    hash31("match.random_card.tier3.cost"),   hash31("match.random_card.tier3.time"),
    hash31("match.random_card.tier3.league")};
// The layout is that of MatchConfig_RandomCard, so one index formula serves both arrays. For the
// time of tier 2 it gives 3 * (2 - 1) + 1 = 4, which is casual.random_card.tier2.time. Tiers run
// from 1 to 3; tier 0 would give a negative index and tier 4 would start at 9, one past the end.
// The length is deduced from the initialiser, so an entry dropped from the middle still compiles
// but shifts every later index.
inline constexpr std::array MatchConfig_RandomCard_Casual{
    hash31("casual.random_card.tier1.cost"),   hash31("casual.random_card.tier1.time"),
    hash31("casual.random_card.tier1.league"), hash31("casual.random_card.tier2.cost"),
    hash31("casual.random_card.tier2.time"),   hash31("casual.random_card.tier2.league"),
    hash31("casual.random_card.tier3.cost"),   hash31("casual.random_card.tier3.time"),
    hash31("casual.random_card.tier3.league")};
// Each row holds an actor id, 0 for none.
inline constexpr std::array MatchConfig_Casual_EarlyAccessCards{
    hash31("casual.early_access_card.0"), hash31("casual.early_access_card.1"), hash31("casual.early_access_card.2"),
    hash31("casual.early_access_card.3"), hash31("casual.early_access_card.4")};

// matches of three against three
namespace MatchConfig_Team3v3 {
// Members carry no prefix since the namespace separates them: refill_time also exists in
// MatchConfig_1v1_3v3_Rule, with another key. Qualify the names at the point of use; importing
// both namespaces makes the shared names ambiguous.
inline constexpr int refill_time = hash31("3v3.mana.refill.time");
inline constexpr int mana_startup = hash31("3v3.mana.startup");
// The match length and sudden death have rows here but none in the one-against-one group below.
// Code that handles both groups needs another source for the clock in that case.
inline constexpr int match_time = hash31("3v3.match_time");
inline constexpr int match_time_sudden_death = hash31("3v3.match_time.sudden_death");
// Each tier has both a time and a duration, under separate keys. The names are close but the rows
// are not interchangeable, and tiers 2 and 3 each need both.
inline constexpr int upgrade_tier2_time = hash31("3v3.upgrade.tier2.time");
inline constexpr int upgrade_tier2_duration = hash31("3v3.upgrade.tier2.duration");
inline constexpr int upgrade_tier3_time = hash31("3v3.upgrade.tier3.time");
inline constexpr int upgrade_tier3_duration = hash31("3v3.upgrade.tier3.duration");
inline constexpr int upgrade_add_time_occupy = hash31("3v3.upgrade.add.time.occupy");
// The amount comes from 3v3.mana.refill_townhall, not from a text ending in refill.amount as in
// the general settings. The constant's name alone does not lead to the row.
inline constexpr int refill_amount = hash31("3v3.mana.refill_townhall");
inline constexpr int refill_amount_boost1 = hash31("3v3.mana.refill_townhall.boost1");
inline constexpr int refill_amount_boost2 = hash31("3v3.mana.refill_townhall.boost2");
// The boost's time extends the text of the boost's amount by .time. The amount stays a row of its
// own: refill_townhall.boost1 gives how much, refill_townhall.boost1.time is the time that belongs
// to it.
inline constexpr int boost1_time = hash31("3v3.mana.refill_townhall.boost1.time");
inline constexpr int boost2_time = hash31("3v3.mana.refill_townhall.boost2.time");
inline constexpr int occupy_cool_time = hash31("3v3.sub_townhall_occupy_cool_time");
inline constexpr int occupy_hp_ratio = hash31("3v3.sub_townhall_occupy_hp_ratio");
inline constexpr int population_startup = hash31("3v3.population.startup");
// Only tiers 2 and 3 have a population row; the value for the beginning is population.startup. A
// lookup built for tier 1 would find no constant here.
inline constexpr int population_3v3_tier_2 = hash31("3v3.population.tier2");
inline constexpr int population_3v3_tier_3 = hash31("3v3.population.tier3");
// The first spawn and the step to the next one are separate rows, so the first wave can come at a
// moment that is not a multiple of the interval. With a first time of 30 and a step of 20, for
// example, waves would fall at 30, 50 and 70.
inline constexpr int spawn_minion_first_time = hash31("3v3.spawn.minion.first.time");
inline constexpr int spawn_minion_next_add_time = hash31("3v3.spawn.minion.next.add.time");
// Actor and count form a pair per tier, and tier 1 is included here, unlike in the upgrade rows.
// Take both from the same tier, or one tier's number of minions is applied to another tier's
// actor.
inline constexpr int spawn_minion_tier_1_actor = hash31("3v3.spawn.minion.tier_1.actor");
inline constexpr int spawn_minion_tier_1_count = hash31("3v3.spawn.minion.tier_1.count");
inline constexpr int spawn_minion_tier_2_actor = hash31("3v3.spawn.minion.tier_2.actor");
inline constexpr int spawn_minion_tier_2_count = hash31("3v3.spawn.minion.tier_2.count");
inline constexpr int spawn_minion_tier_3_actor = hash31("3v3.spawn.minion.tier_3.actor");
inline constexpr int spawn_minion_tier_3_count = hash31("3v3.spawn.minion.tier_3.count");
inline constexpr int occupy_mana_decrease_count = hash31("3v3.occupy.mana.decrease.count");
// These rows number the boosts from 0 to 2, while the refill amounts have an unnumbered base row
// followed by boost1 and boost2. The same boost state thus needs a different choice of name in
// each group.
inline constexpr int occupy_mana_boost0_dec_amount = hash31("3v3.occupy.mana.boost0.dec.amount");
inline constexpr int occupy_mana_boost1_dec_amount = hash31("3v3.occupy.mana.boost1.dec.amount");
inline constexpr int occupy_mana_boost2_dec_amount = hash31("3v3.occupy.mana.boost2.dec.amount");
// The runaway mana has two sets that vary by different things: the fixed part by tier, 1 to 3, and
// the distributed part by boost, 0 to 2. An index for one set is off by one for the other and also
// means something else.
inline constexpr int runaway_mana_fix_tier1 = hash31("3v3.runaway.mana_fix_tier1");
inline constexpr int runaway_mana_fix_tier2 = hash31("3v3.runaway.mana_fix_tier2");
inline constexpr int runaway_mana_fix_tier3 = hash31("3v3.runaway.mana_fix_tier3");
inline constexpr int runaway_mana_distribute_boost0 = hash31("3v3.runaway.mana_distribute_boost0");
inline constexpr int runaway_mana_distribute_boost1 = hash31("3v3.runaway.mana_distribute_boost1");
inline constexpr int runaway_mana_distribute_boost2 = hash31("3v3.runaway.mana_distribute_boost2");
// The times are written runaway_time_tier with an underscore, whereas the mana and warning rows
// have a dot after runaway. Searching the table for 3v3.runaway. therefore misses these three.
inline constexpr int runaway_time_tier1 = hash31("3v3.runaway_time_tier1");
inline constexpr int runaway_time_tier2 = hash31("3v3.runaway_time_tier2");
inline constexpr int runaway_time_tier3 = hash31("3v3.runaway_time_tier3");
// There is one warning time for all tiers, in contrast to the three runaway times it accompanies.
inline constexpr int runaway_warning_time = hash31("3v3.runaway.warning_time");
}  // namespace MatchConfig_Team3v3

// one against one on the rules of three against three
namespace MatchConfig_1v1_3v3_Rule {
// Where this namespace shares a member with MatchConfig_Team3v3, the text follows one pattern:
// 3v3. is replaced by 1v1_3v3.rule. and the rest stays the same. So 3v3.mana.startup corresponds
// to 1v1_3v3.rule.mana.startup. The values are independent rows, and a change to the team mode
// does not reach this one.
inline constexpr int refill_time = hash31("1v1_3v3.rule.mana.refill.time");
inline constexpr int mana_startup = hash31("1v1_3v3.rule.mana.startup");
inline constexpr int upgrade_tier2_time = hash31("1v1_3v3.rule.upgrade.tier2.time");
inline constexpr int upgrade_tier2_duration = hash31("1v1_3v3.rule.upgrade.tier2.duration");
inline constexpr int upgrade_tier3_time = hash31("1v1_3v3.rule.upgrade.tier3.time");
inline constexpr int upgrade_tier3_duration = hash31("1v1_3v3.rule.upgrade.tier3.duration");
inline constexpr int refill_amount = hash31("1v1_3v3.rule.mana.refill_townhall");
inline constexpr int refill_amount_boost1 = hash31("1v1_3v3.rule.mana.refill_townhall.boost1");
inline constexpr int refill_amount_boost2 = hash31("1v1_3v3.rule.mana.refill_townhall.boost2");
inline constexpr int boost1_time = hash31("1v1_3v3.rule.mana.refill_townhall.boost1.time");
inline constexpr int boost2_time = hash31("1v1_3v3.rule.mana.refill_townhall.boost2.time");
inline constexpr int occupy_cool_time = hash31("1v1_3v3.rule.sub_townhall_occupy_cool_time");
inline constexpr int occupy_hp_ratio = hash31("1v1_3v3.rule.sub_townhall_occupy_hp_ratio");
inline constexpr int population_startup = hash31("1v1_3v3.rule.population.startup");
// The member keeps 3v3 in its name although the mode is one against one. The namespace, not the
// member's name, decides which rules the key belongs to.
inline constexpr int population_3v3_tier_2 = hash31("1v1_3v3.rule.population.tier2");
inline constexpr int population_3v3_tier_3 = hash31("1v1_3v3.rule.population.tier3");
inline constexpr int spawn_minion_first_time = hash31("1v1_3v3.rule.spawn.minion.first.time");
inline constexpr int spawn_minion_next_add_time = hash31("1v1_3v3.rule.spawn.minion.next.add.time");
inline constexpr int spawn_minion_tier_1_actor = hash31("1v1_3v3.rule.spawn.minion.tier_1.actor");
inline constexpr int spawn_minion_tier_1_count = hash31("1v1_3v3.rule.spawn.minion.tier_1.count");
inline constexpr int spawn_minion_tier_2_actor = hash31("1v1_3v3.rule.spawn.minion.tier_2.actor");
inline constexpr int spawn_minion_tier_2_count = hash31("1v1_3v3.rule.spawn.minion.tier_2.count");
inline constexpr int spawn_minion_tier_3_actor = hash31("1v1_3v3.rule.spawn.minion.tier_3.actor");
inline constexpr int spawn_minion_tier_3_count = hash31("1v1_3v3.rule.spawn.minion.tier_3.count");
// The decrease rows are present here but the runaway rows are not. A routine written for the team
// namespace cannot be switched to this one by changing the qualifier unless it leaves out runaway.
inline constexpr int occupy_mana_decrease_count = hash31("1v1_3v3.rule.occupy.mana.decrease.count");
inline constexpr int occupy_mana_boost0_dec_amount = hash31("1v1_3v3.rule.occupy.mana.boost0.dec.amount");
inline constexpr int occupy_mana_boost1_dec_amount = hash31("1v1_3v3.rule.occupy.mana.boost1.dec.amount");
inline constexpr int occupy_mana_boost2_dec_amount = hash31("1v1_3v3.rule.occupy.mana.boost2.dec.amount");
// The two castle ranges exist in this group only. They are separate keys, so the range for
// domination and the one for spawning units can be tuned apart.
inline constexpr int castle_domination_range = hash31("1v1_3v3.rule.castle_domination_range");
inline constexpr int castle_unit_spawn_range = hash31("1v1_3v3.rule.castle_unit_spawn_range");
}  // namespace MatchConfig_1v1_3v3_Rule

// the battle AI's own values, from its configuration file
namespace MatchConfig_AI {
// The texts in this namespace follow several styles: some start with ai., others repeat the
// constant's name with its capitals, and a few use co-op or Hero. Take the text from the
// declaration and do not derive it from the name, or the key will miss its row.
inline constexpr int ai_hero_population_value_tier_1 = hash31("ai.hero_population_value_tier_1");
inline constexpr int ai_hero_population_value_tier_2 = hash31("ai.hero_population_value_tier_2");
inline constexpr int ai_hero_population_value_tier_3 = hash31("ai.hero_population_value_tier_3");
inline constexpr int ai_return_weak_troops_tier_1 = hash31("ai.return_weak_troops_tier_1");
inline constexpr int ai_return_weak_troops_tier_2 = hash31("ai.return_weak_troops_tier_2");
inline constexpr int ai_return_weak_troops_tier_3 = hash31("ai.return_weak_troops_tier_3");
// The hero rows are a second set beside the three above, again one per tier. Read the set that
// fits the situation; the hero values are not additions encoded in the others.
inline constexpr int ai_return_weak_troops_hero_tier_1 = hash31("ai.return_weak_troops_hero_tier_1");
inline constexpr int ai_return_weak_troops_hero_tier_2 = hash31("ai.return_weak_troops_hero_tier_2");
inline constexpr int ai_return_weak_troops_hero_tier_3 = hash31("ai.return_weak_troops_hero_tier_3");
inline constexpr int ai_can_deploy_hero_hp_ratio = hash31("ai.can_deploy_hero_hp_ratio");
inline constexpr int ai_mana_capacity_ratio = hash31("ai.mana_capacity_ratio");
// From here to the defence multipliers the hashed text equals the C++ name, without the ai.
// prefix. Renaming such a constant together with its text would change the key.
inline constexpr int Mana_Spend_For_Attack_Tier1 = hash31("Mana_Spend_For_Attack_Tier1");
inline constexpr int Mana_Spend_For_Attack_Tier2 = hash31("Mana_Spend_For_Attack_Tier2");
inline constexpr int Mana_Spend_For_Attack_Tier3 = hash31("Mana_Spend_For_Attack_Tier3");
// Defence has a row without a tier as well as three with one; attack spending has only the tiered
// rows. The untiered row has its own key, so a tiered lookup does not fall back to it by itself.
inline constexpr int Mana_Spend_For_Defence = hash31("Mana_Spend_For_Defence");
inline constexpr int Mana_Spend_For_Defence_Tier1 = hash31("Mana_Spend_For_Defence_Tier1");
inline constexpr int Mana_Spend_For_Defence_Tier2 = hash31("Mana_Spend_For_Defence_Tier2");
inline constexpr int Mana_Spend_For_Defence_Tier3 = hash31("Mana_Spend_For_Defence_Tier3");
inline constexpr int Mana_Spend_For_Attack_Multiplier_Tier1 = hash31("Mana_Spend_For_Attack_Multiplier_Tier1");
inline constexpr int Mana_Spend_For_Attack_Multiplier_Tier2 = hash31("Mana_Spend_For_Attack_Multiplier_Tier2");
inline constexpr int Mana_Spend_For_Attack_Multiplier_Tier3 = hash31("Mana_Spend_For_Attack_Multiplier_Tier3");
// The multipliers repeat that arrangement: attack by tier only, defence both with and without a
// tier. A multiplier and the spending it belongs to are separate rows, so the caller has to
// combine them.
inline constexpr int Mana_Spend_For_Defence_Multiplier = hash31("Mana_Spend_For_Defence_Multiplier");
inline constexpr int Mana_Spend_For_Defence_Multiplier_Tier1 = hash31("Mana_Spend_For_Defence_Multiplier_Tier1");
inline constexpr int Mana_Spend_For_Defence_Multiplier_Tier2 = hash31("Mana_Spend_For_Defence_Multiplier_Tier2");
inline constexpr int Mana_Spend_For_Defence_Multiplier_Tier3 = hash31("Mana_Spend_For_Defence_Multiplier_Tier3");
// Depoly in the constants stands against deploy in the texts. The keys come from the latter, so
// search the configuration for ai.deploy_width.
inline constexpr int Depoly_Width_Tier_1 = hash31("ai.deploy_width_tier_1");
inline constexpr int Depoly_Width_Tier_2 = hash31("ai.deploy_width_tier_2");
inline constexpr int Depoly_Width_Tier_3 = hash31("ai.deploy_width_tier_3");
// Modifier and deviation are two rows for the y position. Deploying and defending have a pair
// each, so adjusting where the AI deploys leaves its defence position alone.
inline constexpr int Depoly_Y_Modifer = hash31("ai.deploy_y_modifier");
inline constexpr int Depoly_Y_Deviation = hash31("ai.deploy_y_deviation");
inline constexpr int Defend_Y_Modifer = hash31("ai.defend_y_modifier");
inline constexpr int Defend_Y_Deviation = hash31("ai.defend_y_deviation");
// The interval has its own deviation row too, like the y positions. Both rows have to be consulted
// where the spacing is meant to vary.
inline constexpr int Depoly_Interval = hash31("ai.deploy_interval");
inline constexpr int Depoly_Interval_Deviation = hash31("ai.deploy._interval_deviation");
inline constexpr int AI_Cell_Divider = hash31("ai.cell_divider");
// The text is much shorter than the constant and has a capital in Multiplier but a small m in
// mana. Neither the hyphen in co-op nor the case can be recovered from the C++ name.
inline constexpr int Coop_Mana_Spend_For_Defence_Multiplier = hash31("co-op_mana_Multiplier");
inline constexpr int Coop_Level_Coefficient = hash31("co-op_level_coefficient");
// Here the words are separated by dots and Hero keeps its capital, unlike the ai. rows. All three
// tiers have a weight.
inline constexpr int Hero_Y_Coordinate_Weight_Tier1 = hash31("Hero.y.coordinate.weight.tier1");
inline constexpr int Hero_Y_Coordinate_Weight_Tier2 = hash31("Hero.y.coordinate.weight.tier2");
inline constexpr int Hero_Y_Coordinate_Weight_Tier3 = hash31("Hero.y.coordinate.weight.tier3");
// These texts are the constants' names in small letters, without a prefix. The capitals of the C++
// names would give different characters to hash.
inline constexpr int Mana_Revaluation_Tier1 = hash31("mana_revaluation_tier1");
inline constexpr int Mana_Revaluation_Tier2 = hash31("mana_revaluation_tier2");
inline constexpr int Mana_Revaluation_Tier3 = hash31("mana_revaluation_tier3");
}  // namespace MatchConfig_AI

namespace MatchConfig_AI::Difficulty_0::Defense {
// Three difficulties, two sides and three limits make 18 keys. The difficulty counts from 0 and is
// part of both the namespace and the text, so a difficulty known only at run time needs a switch
// or a table to choose among the constants.
inline constexpr int cool_time = hash31("ai.difficulty.0.defense.cool_time");
inline constexpr int max_unit_count = hash31("ai.difficulty.0.defense.max_unit_count");
// The total is a limit of its own beside max_unit_count. Raising one in the configuration does not
// raise the other, so check both when changing how many units the AI may use.
inline constexpr int max_unit_count_total = hash31("ai.difficulty.0.defense.max_unit_count_total");
}  // namespace MatchConfig_AI::Difficulty_0::Defense
namespace MatchConfig_AI::Difficulty_0::Offense {
// Offense mirrors the three defense limits under separate keys, so the cool time after one kind of
// action can differ from that of the other. The difficulty rows write defense with an s, while the
// mana rows above write Defence with a c.
inline constexpr int cool_time = hash31("ai.difficulty.0.offense.cool_time");
inline constexpr int max_unit_count = hash31("ai.difficulty.0.offense.max_unit_count");
inline constexpr int max_unit_count_total = hash31("ai.difficulty.0.offense.max_unit_count_total");
}  // namespace MatchConfig_AI::Difficulty_0::Offense
namespace MatchConfig_AI::Difficulty_1::Defense {
// Difficulty 1 repeats all three names, and the enclosing namespace tells them from those of
// difficulty 0. Nothing is inherited from the lower difficulty: each limit has a row to fill.
inline constexpr int cool_time = hash31("ai.difficulty.1.defense.cool_time");
inline constexpr int max_unit_count = hash31("ai.difficulty.1.defense.max_unit_count");
inline constexpr int max_unit_count_total = hash31("ai.difficulty.1.defense.max_unit_count_total");
}  // namespace MatchConfig_AI::Difficulty_1::Defense
namespace MatchConfig_AI::Difficulty_1::Offense {
inline constexpr int cool_time = hash31("ai.difficulty.1.offense.cool_time");
inline constexpr int max_unit_count = hash31("ai.difficulty.1.offense.max_unit_count");
inline constexpr int max_unit_count_total = hash31("ai.difficulty.1.offense.max_unit_count_total");
}  // namespace MatchConfig_AI::Difficulty_1::Offense
namespace MatchConfig_AI::Difficulty_2::Defense {
// Difficulty 2 is the highest with keys here. A further level needs both a Defense and an Offense
// namespace, the matching six rows and a new branch wherever the difficulty is selected.
inline constexpr int cool_time = hash31("ai.difficulty.2.defense.cool_time");
inline constexpr int max_unit_count = hash31("ai.difficulty.2.defense.max_unit_count");
inline constexpr int max_unit_count_total = hash31("ai.difficulty.2.defense.max_unit_count_total");
}  // namespace MatchConfig_AI::Difficulty_2::Defense
namespace MatchConfig_AI::Difficulty_2::Offense {
inline constexpr int cool_time = hash31("ai.difficulty.2.offense.cool_time");
inline constexpr int max_unit_count = hash31("ai.difficulty.2.offense.max_unit_count");
inline constexpr int max_unit_count_total = hash31("ai.difficulty.2.offense.max_unit_count_total");
}  // namespace MatchConfig_AI::Difficulty_2::Offense

}  // namespace Const
}  // namespace tarnhold

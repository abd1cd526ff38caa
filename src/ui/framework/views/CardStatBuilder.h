#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "refdata/battle/RuneState.h"

namespace tarnhold {

struct BattleCardItem;
struct RefActor;
struct RefActorBasePower;

// One row of what a card can do, in the player's language.
struct CardStat {
    enum StatType : int {
        Stat_JoinBattle = 0,  // "mana:seconds", as Stat_DeployBattle
        Stat_Health = 1,
        Stat_Damage = 2,
        Stat_Target = 3,
        Stat_AttackRange = 4,
        Stat_DamageType = 5,
        Stat_MoveSpeed = 6,
        Stat_DeployBattle = 7,
        Stat_KeepTime = 14,
        Stat_ManaGen = 17,
        Stat_Tier2 = 18,
        Stat_Tier3 = 19,
        Stat_TierUpgrade2 = 21,
        Stat_TierUpgrade3 = 22,
        Stat_Heal = 25,
        Stat_HPStealRate = 36,
    };

    std::string name;
    std::string value;  // what runes add stands behind a '+'
    int stat_type = 0;
    int relative_stat = -1;  // the key of its RefActorRelativePower, when the opponent's level counts
    int card_level = 0;
};

// A number that only one card has.
struct CardOwnValue {
    int card_id;
    int param;  // of its RefActorBasePower
    std::string_view name_key;
    CardStat::StatType stat_type;
    std::string_view format;
    bool in_seconds = false;
};

class CardStatBuilder {
public:
    using RuneFactor = std::optional<RuneStatFacotrs>;

    // Appends the rows; what is 0 is left out.
    static void Build(const Row<RefActor>& actor, int level, std::vector<CardStat>& list, RuneFactor rune_factor = {});
    static void Build(const BattleCardItem& card, std::vector<CardStat>& list, RuneFactor rune_factor = {});

    static std::vector<CardOwnValue> ownValuesOf(int card_id);
    // The least and the most that a blow does: for some it grows while they strike one enemy, or the nearer that is.
    static std::pair<IntFloat, IntFloat> damageRange(const RefActor& actor, const RefActorBasePower& power);
};

struct StatTypeExtention {
    static bool IsCardStateUpgradableByLevel(int stat_type, const Row<RefActor>& actor);
};

// The cards that players can have. `early` adds those in early access, `all` takes every row.
struct RefData_Extention {
    static void getListActor_Tier(int tier, Rows<RefActor>& list, bool early = false, bool all = false);
    static void getListActor_Rarity(int rarity, Rows<RefActor>& list, bool early = false, bool all = false);
};

}  // namespace tarnhold

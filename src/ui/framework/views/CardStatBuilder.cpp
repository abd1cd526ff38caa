/*
 * Turns an actor's reference data at a given level into rows of translated text for a card's info
 * view. Build wraps the caller's list in a StatRows, which appends costs, then figures of power,
 * then the way of fighting. A summoning spell makes a second StatRows over the same list for the
 * actor it summons. The table of own values feeds both these rows and the check for stats that
 * grow with level. The list functions at the end pick actors by tier or rarity.
 */
#include "ui/framework/views/CardStatBuilder.h"

#include "core/constants/GameConst.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

// Each entry ties one parameter of a card's power row to a label, a stat type and a number format.
// A card may have several entries, as 601 does, and its rows appear in the order of the table.
constexpr CardOwnValue own_values[]{
    {105, 3, "CARD_INFO_DEBUFF_DURATION", CardStat::Stat_KeepTime, "0.#", true},
    {218, 1, "CARD_INFO_DEBUFF_DURATION", CardStat::Stat_KeepTime, "0.#", true},
    {404, 4, "CARD_VALUE_RETENTION", CardStat::Stat_KeepTime, "F1", true},
    {405, 1, "CARD_VALUE_EFFECT", CardStat::Stat_KeepTime, "F1", true},
    {406, 2, "CARD_VALUE_HEAL_MAX", CardStat::Stat_Heal, "N0"},
    {410, 3, "CARD_INFO_DURATION", CardStat::Stat_KeepTime, "F1", true},
    {411, 1, "CARD_VALUE_RETENTION_OUTSIDE", CardStat::Stat_KeepTime, "F1", true},
    {412, 2, "CARD_VALUE_RETENTION_OUTSIDE", CardStat::Stat_KeepTime, "F1", true},
    {415, 1, "CARD_INFO_DURATION", CardStat::Stat_KeepTime, "F1", true},
    {600, 1, "CARD_VALUE_HEAL_PER", CardStat::Stat_Heal, "0.#"},
    {601, 1, "CARD_VALUE_HP_INCREASE", CardStat::Stat_Health, "N0"},
    {601, 2, "CARD_INFO_LIFE_STEAL_RATE", CardStat::Stat_HPStealRate, "0.##%"},
    {602, 1, "CARD_VALUE_HEAL_PER", CardStat::Stat_Heal, "0.#"},
    {602, 3, "CARD_VALUE_HP_INCREASE", CardStat::Stat_Health, "N0"},
};

// Keeps references to the actor and the list, so it must not outlive the call that makes it.
// Missing runes become a default RuneStatFacotrs.
class StatRows {
public:
    StatRows(const RefActor& actor, int level, CardStatBuilder::RuneFactor runes, std::vector<CardStat>& list)
        : _actor(actor), _level(level), _runes(runes.value_or(RuneStatFacotrs())), _list(list) {}

    void addAll(bool use_challenge_data) {
        // A co-op boss skips costs and power figures and gets just the rows on how it fights.
        if (_actor.role_type != Const::ActorRoleType_Coop_Boss) {
            addCost(CardStat::Stat_JoinBattle, "CARD_STAT_UNLOCK", _actor.unlock_cost, _actor.unlock_time);
            if (_actor.id == Const::ActorID_Spell_Random) return;  // the rest is that of another spell each time
            addCost(CardStat::Stat_DeployBattle, "CARD_STAT_DEPLOY", _actor.training_cost,
                    _actor.training_time.toFloat());
            // Without a power row for this level the figures are left out, but the costs before
            // and the way of fighting after still appear.
            if (const auto power = RefActorBasePower::Get(_actor, 1, _level, use_challenge_data)) {
                addPower(*power);
                // For this logic, param1 is the id of the summoned actor.
                if (_actor.logic_actor == "LogicSpell_Summon") addSummoned(power->param1.toInt(), use_challenge_data);
            }
        }
        addWayOfFighting();
    }

private:
    void add(int type, std::string_view name_key, std::string value, int relative = -1) {
        // The growth level uses the rarity of this object's actor, so the rows of a summoned actor
        // go by its own rarity, though by the spell's level.
        const int growth_level = RefActorLevelConfig::GetCardGrowthLevel(_actor.rarity, _level);
        _list.push_back({StringManager::FindUIString(name_key), std::move(value), type, relative, growth_level});
    }
    void addWord(int type, std::string_view name_key, std::string_view value_key) {
        add(type, name_key, StringManager::FindUIString(value_key));
    }
    void addCost(int type, std::string_view name_key, int mana, float seconds) {
        // One nonzero part is enough for a row: 3 mana and 1.5 seconds give "3:1.5", and 0 mana
        // with 2 seconds still gives "0:2".
        if (mana != 0 || seconds != 0) add(type, name_key, formatText("{0}:{1:0.#}", mana, seconds));
    }
    // The share is a fraction of the value, and its result is written beside the value, not summed
    // into it: 200 with a share of 0.1 in format "N0" reads "200+20".
    static std::string withRunes(IntFloat value, float share, std::string_view format) {
        const std::string own = numberText(value, format);
        return share > 0 ? own + "+" + numberText(value.toFloat() * share, format) : own;
    }

    void addPower(const RefActorBasePower& power) {
        // What can't be struck has no health to tell of.
        const bool stands = _actor.type != Const::ActorType_Spell && _actor.type != Const::ActorType_Artifact;
        if (stands && power.hp > IntFloat())
            add(CardStat::Stat_Health, "CARD_INFO_HEALTH_UNIT", withRunes(power.hp, _runes.hp_max, "N0"));
        // A single figure carries the rune bonus. When least and most differ, the row reads like
        // "100~300" and has no rune part.
        const auto [least, most] = CardStatBuilder::damageRange(_actor, power);
        if (most > IntFloat())
            add(CardStat::Stat_Damage, "CARD_INFO_DAMAGE_UNIT",
                least == most ? withRunes(most, _runes.attack_power, "N0") : formatText("{0:N0}~{1:N0}", least, most));
        for (const CardOwnValue& own : CardStatBuilder::ownValuesOf(_actor.id)) {
            const IntFloat value = power.GetParam(own.param);
            if (value == IntFloat()) continue;
            const std::string number = numberText(value, own.format);
            // The opponent's level counts for this value just when a relative row exists for the
            // same card and parameter; otherwise -1 is stored.
            const Row<RefActorRelativePower> relative = RefActorRelativePower::Get(_actor.id, own.param);
            add(own.stat_type, own.name_key,
                own.in_seconds ? StringManager::FormatUIString("TIME_STRING_SECOND", number) : number,
                relative ? relative->GetKey() : -1);
        }
    }

    // What a spell puts on the field is as strong as the spell's level makes it.
    void addSummoned(int id, bool use_challenge_data) {
        // An unknown id or a missing power row adds nothing. The second StatRows gets no runes, so
        // its rows have no '+' part. It is not sent through addAll, which keeps out cost rows and
        // stops a summoned actor from leading to a further summon.
        const Row<RefActor> actor = RefActor::GetActor(id, use_challenge_data);
        const auto power = actor ? RefActorBasePower::Get(*actor, 1, _level, use_challenge_data) : nullptr;
        if (!power) return;
        StatRows summoned(*actor, _level, {}, _list);
        summoned.addPower(*power);
        summoned.addWayOfFighting();
    }

    void addWayOfFighting() {
        if (_actor.attack_type != GameConst::AttackType::none) {
            // The order of the tests matters: an actor that goes for buildings first is told as
            // such whatever its air and ground flags say. After that, no air means ground, both
            // mean all, and what remains is air alone.
            addWord(CardStat::Stat_Target, "CARD_STAT_TARGET",
                    _actor.ai_type == Const::AIType_BuildingFirst ? "CARD_STAT_TARGET_BUILDINGS"
                    : !_actor.can_attack_air_unit                 ? "CARD_STAT_TARGET_GROUND"
                    : _actor.can_attack_ground_unit               ? "CARD_STAT_TARGET_ALL"
                                                                  : "CARD_STAT_TARGET_AIR");
            // A range above zero is shown as a number. At zero a melee attacker gets a word
            // instead, and other attackers get no range row.
            if (_actor.attack_range > IntFloat())
                add(CardStat::Stat_AttackRange, "CARD_STAT_RANGE", numberText(_actor.attack_range, "0.#"));
            else if (_actor.attack_type == GameConst::AttackType::melee)
                addWord(CardStat::Stat_AttackRange, "CARD_STAT_RANGE", "CARD_STAT_RANGE_MELEE");
            // These two logics are tested before the hit range, so they read as several targets
            // even when they also have an area.
            const bool goes_on = _actor.logic_actor == "LogicBoomerangThrower" || _actor.logic_actor == "LogicMagicCat";
            addWord(CardStat::Stat_DamageType, "CARD_STAT_DAMAGE_TYPE",
                    goes_on                                ? "CARD_STAT_DAMAGE_SEVERAL"
                    : _actor.hit_effect_range > IntFloat() ? "CARD_STAT_DAMAGE_AREA"
                                                           : "CARD_STAT_DAMAGE_SINGLE");
        }
        // This stands outside the attack check, so an actor that moves but doesn't attack still
        // gets its speed.
        if (_actor.move_speed > IntFloat())
            add(CardStat::Stat_MoveSpeed, "CARD_STAT_MOVE_SPEED",
                withRunes(_actor.move_speed, _runes.move_speed, "0.##"));
    }

    const RefActor& _actor;
    int _level;
    RuneStatFacotrs _runes;
    std::vector<CardStat>& _list;
};

}  // namespace

void CardStatBuilder::Build(const Row<RefActor>& actor, int level, std::vector<CardStat>& list,
                            RuneFactor rune_factor) {
    // The list is appended to, never cleared, and an empty actor row leaves it as it was. This
    // overload never uses challenge data; the one for a battle card goes by the card's own flag.
    if (actor) StatRows(*actor, level, rune_factor, list).addAll(false);
}

void CardStatBuilder::Build(const BattleCardItem& card, std::vector<CardStat>& list, RuneFactor rune_factor) {
    if (card.isKnown()) StatRows(*card.ref_data(), card.level, rune_factor, list).addAll(card.use_challenge_data);
}

// Returns copies in table order, and an empty vector for a card without entries.
std::vector<CardOwnValue> CardStatBuilder::ownValuesOf(int card_id) {
    std::vector<CardOwnValue> found;
    for (const CardOwnValue& own : own_values)
        if (own.card_id == card_id) found.push_back(own);
    return found;
}

std::pair<IntFloat, IntFloat> CardStatBuilder::damageRange(const RefActor& actor, const RefActorBasePower& power) {
    const IntFloat own = power.attack_power;
    // Here the multiplier raises the top: an attack of 100 with param3 at 3 gives 100 to 300. For
    // LogicSalamander the top is half the attack and param4 scales the bottom: 200 with param4 at
    // 0.5 gives 50 to 100. Nothing sorts the pair, so least comes first only while param3 is at
    // least 1 and param4 at most 1.
    if (actor.logic_actor == "LogicArcaneTower" || actor.logic_actor == "LogicSuccubus")
        return {own, own * power.param3};
    if (actor.logic_actor == "LogicSalamander") return {own * IntFloat::half * power.param4, own * IntFloat::half};
    return {own, own};
}

bool StatTypeExtention::IsCardStateUpgradableByLevel(int stat_type, const Row<RefActor>& actor) {
    // Health and damage count as growing for every actor, even an empty row. Other stats need a
    // table entry for this very card: for 404, Stat_KeepTime passes and Stat_Heal does not.
    if (stat_type == CardStat::Stat_Health || stat_type == CardStat::Stat_Damage) return true;
    return actor && std::ranges::any_of(own_values, [&](const CardOwnValue& own) {
               return own.card_id == actor->id && own.stat_type == stat_type;
           });
}

void RefData_Extention::getListActor_Tier(int tier, Rows<RefActor>& list, bool early, bool all) {
    for (const auto& [id, actor] : allRows<RefActor>()) {
        // Tier 0 never counts as released, so its actors come in through early access or `all`
        // alone. The tier itself must match in every case, and matches are appended to what the
        // list holds.
        const bool released = tier != 0 && actor->isUnlockable();
        const bool lent = early && actor->rarity > 0 && RefActor::CheckEarlyAccess(id);
        if (actor->tier == tier && (all || released || lent)) list.push_back(actor);
    }
}

void RefData_Extention::getListActor_Rarity(int rarity, Rows<RefActor>& list, bool early, bool all) {
    for (const auto& [id, actor] : allRows<RefActor>()) {
        // Unlike the tier list, this one lends early access at any rarity, 0 included, and goes by
        // isReleased instead of isUnlockable.
        const bool lent = early && RefActor::CheckEarlyAccess(id);
        if (actor->rarity == rarity && (all || actor->isReleased() || lent)) list.push_back(actor);
    }
}

}  // namespace tarnhold

/*
 * Turns the co-op tables into lookup lists and answers questions about waves, castle tiers, cards
 * and abilities. The PostLink_Static methods read whole tables and fill sorted lists, groups of
 * cards and ability chains, so they must run before the lookups that search those. Single rows,
 * card bans and season cards come straight from the tables and need no such step.
 */
#include "refdata/modes/RefCoopPvE.h"

#include <algorithm>
#include <tuple>

#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

namespace {

// The binary searches below need ascending order, and lentIn also counts the entries, so a
// repeated value would shift its rotation. {5, 3, 5} becomes {3, 5}.
std::vector<int> sortedOnce(std::vector<int> values) {
    std::sort(values.begin(), values.end());
    values.erase(std::unique(values.begin(), values.end()), values.end());
    return values;
}

// In the order of the actor table.
Rows<RefActor> actorsAllowed(bool RefCoopPvECard::* ban) {
    Rows<RefActor> actors;
    for (const auto& [id, actor] : allRows<RefActor>()) {
        // ban selects one of the two flags, so one loop serves player and opponent. An actor
        // without a co-op row is left out like a banned one.
        const auto card = RefCoopPvECard::getCoopCard(id);
        if (card && !((*card).*ban)) actors.push_back(actor);
    }
    return actors;
}

}  // namespace

// Waves

void RefCoopPvEWave::PostLink_Static() {
    _list_boss_wave_id.clear();
    for (const auto& [id, row] : allRows<RefCoopPvEWave>())
        if (row->boss == 1) _list_boss_wave_id.push_back(id);
    std::sort(_list_boss_wave_id.begin(), _list_boss_wave_id.end());
}

Row<RefCoopPvEWave> RefCoopPvEWave::get(int wave_id) {
    return RefDataManager::GetRefData<RefCoopPvEWave>(wave_id);
}

void RefCoopPvEWaveSet::PostLink_Static() {
    // Groups each card under its set and sub-wave. A card whose set_id has no row is skipped.
    for (const auto& [key, card] : allRows<RefCoopPvEWaveSetCard>())
        if (RefCoopPvEWaveSet* set = linking<RefCoopPvEWaveSet>(card->set_id))
            set->_dic_wave_set_card[card->sub_wave].push_back(card);
}

void RefCoopPvEWaveSet::getListSubID(std::vector<int>& list_id) const {
    for (const auto& [sub_wave, cards] : _dic_wave_set_card) list_id.push_back(sub_wave);
}

// Appends to what the list already holds; an unknown sub_id adds nothing.
void RefCoopPvEWaveSet::getListCards(int sub_id, Rows<RefCoopPvEWaveSetCard>& list_wave_set_cards) const {
    if (const auto* cards = _dic_wave_set_card.find(sub_id))
        list_wave_set_cards.insert(list_wave_set_cards.end(), cards->begin(), cards->end());
}

// Castle tiers

void RefCoopPvEWaveAICastle::PostLink_Static() {
    std::vector<int> upgrades, skips;
    top_ai_castle = {};
    int top_tier = 0;
    for (const auto& [tier, row] : allRows<RefCoopPvEWaveAICastle>()) {
        upgrades.push_back(row->auto_upgrade_wave);
        skips.push_back(row->destroy_skip_wave);
        top_tier = std::max(top_tier, tier);
    }
    // getMaxHp and getAttackPower fall back on this row, so it has to be set before either is
    // called.
    top_ai_castle = get(top_tier);
    _list_auto_upgrade_wave = sortedOnce(std::move(upgrades));
    _list_destroy_skip_wave = sortedOnce(std::move(skips));
}

Row<RefCoopPvEWaveAICastle> RefCoopPvEWaveAICastle::get(int tier) {
    return RefDataManager::GetRefData<RefCoopPvEWaveAICastle>(tier);
}

bool RefCoopPvEWaveAICastle::checkCoopUpgrade(int wave_seq) {
    return std::binary_search(_list_auto_upgrade_wave.begin(), _list_auto_upgrade_wave.end(), wave_seq);
}

// Takes the first listed wave strictly after this one. With 10, 20 and 30 listed, wave 9 leads to
// 10 and wave 10 to 20, while wave 30 stays at 30.
int RefCoopPvEWaveAICastle::getSkipTargetWave(int wave_seq) {
    const auto next = std::upper_bound(_list_destroy_skip_wave.begin(), _list_destroy_skip_wave.end(), wave_seq);
    return next == _list_destroy_skip_wave.end() ? wave_seq : *next;
}

// The fallback also covers a tier below the first row: with rows 1 to 5, tier 0 has the hp of tier
// 5.
IntFloat RefCoopPvEWaveAICastle::getMaxHp(int tier) {
    const auto row = get(tier);
    return row ? row->hp : top_ai_castle->hp;
}

IntFloat RefCoopPvEWaveAICastle::getAttackPower(int tier) {
    const auto row = get(tier);
    return row ? row->attack_power : top_ai_castle->attack_power;
}

// Cards

Row<RefCoopPvECard> RefCoopPvECard::getCoopCard(int ref_id) {
    return RefDataManager::GetRefData<RefCoopPvECard>(ref_id);
}

bool RefCoopPvECard::getPlayerBanState(int ref_id) {
    const auto card = getCoopCard(ref_id);
    return !card || card->player_ban;
}

bool RefCoopPvECard::getAiBanState(int ref_id) {
    const auto card = getCoopCard(ref_id);
    return !card || card->ai_ban;
}

Rows<RefCoopPvECard> RefCoopPvECard::getUserCardList(int player) {
    return rowsWhere<RefCoopPvECard>([&](const auto& card) { return !(player == 0 ? card.ai_ban : card.player_ban); });
}

Rows<RefActor> RefCoopPvECard::getPlayerUsePossibleActorList() {
    return actorsAllowed(&RefCoopPvECard::player_ban);
}
Rows<RefActor> RefCoopPvECard::getAIUsePossibleActorList() {
    return actorsAllowed(&RefCoopPvECard::ai_ban);
}

Row<RefCoopPvESeasonCard> RefCoopPvESeasonCard::get(int key) {
    return RefDataManager::GetRefData<RefCoopPvESeasonCard>(key);
}

Rows<RefCoopPvESeasonCard> RefCoopPvESeasonCard::get(int year, int seq) {
    return lentIn(rowsWhere<RefCoopPvESeasonCard>([](const auto&) { return true; }), year, seq);
}

Rows<RefCoopPvESeasonCard> RefCoopPvESeasonCard::lentIn(const Rows<RefCoopPvESeasonCard>& table, int year, int seq) {
    // Numbers the seasons so that they run on across a year's end: year 3 sequence 12 is 48, year
    // 4 sequence 1 is 49.
    const auto month = [](int year, int seq) { return year * 12 + seq; };
    std::vector<int> months;
    for (const auto& card : table) months.push_back(month(card->year, card->sequence));
    months = sortedOnce(std::move(months));
    Rows<RefCoopPvESeasonCard> lent;
    // From here on, front() has an element and count is not zero.
    if (months.empty()) return lent;
    int shown = month(year, seq);
    if (!std::ranges::binary_search(months, shown)) {
        // Counts from the earliest month and wraps over the distinct months. With 37, 38 and 39 in
        // the table, 40 shows 37 again. % keeps the sign of a negative since, hence the added
        // count: 36 gives -1, then 2, and shows 39.
        const int count = static_cast<int>(months.size()), since = shown - months.front();
        shown = months[(since % count + count) % count];
    }
    for (const auto& card : table)
        if (month(card->year, card->sequence) == shown) lent.push_back(card);
    return lent;
}

// Abilities

void RefCoopPvEAbility::PostLink_Static() {
    _dic_co_op_ability.clear();
    for (const auto& [id, row] : allRows<RefCoopPvEAbility>()) {
        // Derives the forward link from the backward one. If two abilities name the same
        // condition, the later one in table order stays.
        if (RefCoopPvEAbility* before = linking<RefCoopPvEAbility>(row->condition)) before->next_ability_id = id;
        _dic_co_op_ability[row->type].push_back(row);
    }
    for (auto& [type, chain] : _dic_co_op_ability) {
        // Places follow tier, then id, not the condition links. type_index records the final
        // place, so it is set after the sort.
        std::stable_sort(chain.begin(), chain.end(), [](const auto& a, const auto& b) {
            return std::tuple(a->tier, a->id) < std::tuple(b->tier, b->id);
        });
        for (std::size_t i = 0; i < chain.size(); ++i) linking(chain[i]).type_index = static_cast<int>(i);
    }
}

Row<RefCoopPvEAbility> RefCoopPvEAbility::get(int id) {
    return RefDataManager::GetRefData<RefCoopPvEAbility>(id);
}

const Rows<RefCoopPvEAbility>* RefCoopPvEAbility::getCoopAbilityFromType(int type) {
    return _dic_co_op_ability.find(type);
}

// Both ends of the range count. A set that linking gave no cards is not active.
bool RefCoop_Extention::isActiveWaveSet(const RefCoopPvEWaveSet& wave_set, int wave_id) {
    return wave_set.getSubCount() > 0 && wave_set.wave_id_min <= wave_id && wave_id <= wave_set.wave_id_max;
}

// Counts from 0: 0 gives " I" and 4 gives " V". Any other number gives an empty string, which
// leaves the bare title in getAbilityName.
std::string RefCoop_Extention::getAbilityNameNumber(int number) {
    constexpr std::array<std::string_view, 5> numerals{" I", " II", " III", " IV", " V"};
    return number >= 0 && number < 5 ? std::string(numerals[number]) : std::string();
}

std::string RefCoop_Extention::getAbilityName(const RefCoopPvEAbility& ability) {
    return StringManager::GetAbilityTitle(ability.type) + getAbilityNameNumber(ability.type_index);
}

std::string RefCoop_Extention::getAbilityDesc(const RefCoopPvEAbility& ability, int level) {
    namespace Type = GameConst::MatchAbility::Type;
    const std::string pattern = StringManager::GetAbilityDesc(ability.type);
    // These show what their actor does at that level, all others their own shares.
    constexpr std::array by_actor{Type::spell_hero_immune, Type::spell_all_immune, Type::spell_rage,
                                  Type::spell_doomflame, Type::spell_hellfire};
    if (std::find(by_actor.begin(), by_actor.end(), ability.type) == by_actor.end()) {
        auto percent = [](IntFloat share) { return numberText(share * IntFloat::fromInt(100), "N0"); };
        return StringManager::format(pattern,
                                     {percent(ability.param1), percent(ability.param2), percent(ability.param3)});
    }
    const auto actor = RefActor::GetActor(ability.actor_id);
    const auto power = actor ? RefActorBasePower::Get(*actor, 0, level, false) : nullptr;
    // Without an actor or its power at this level the whole text is empty.
    if (!power) return {};
    const int param1 = power->param1.toInt();
    // The order of the values matters to the pattern: param1 comes first here, attack power in the
    // next case.
    if (ability.type == Type::spell_rage)
        return StringManager::format(pattern, {param1, power->param2 * IntFloat::fromInt(100)});
    if (ability.type == Type::spell_doomflame || ability.type == Type::spell_hellfire)
        return StringManager::format(pattern, {power->attack_power.toInt(), param1});
    return StringManager::format(pattern, {param1});
}

}  // namespace tarnhold

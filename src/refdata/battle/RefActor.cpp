/*
 * Turns loaded actor rows into what game code asks for: names, hero and spell lists, stat rows at
 * a level and ratios between levels. The link steps prepare this by completing resource paths,
 * ordering the heroes and filling the static lists and level limits that the lookups read. A stat
 * lookup turns a card level into a growth level by rarity, then packs actor, tier and growth level
 * into one key. Where challenge data is asked for, actor and stat lookups try the challenge tables
 * first, and log an error before they turn to the standard ones.
 */
#include "refdata/battle/RefActor.h"

#include <algorithm>
#include <charconv>

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/text/WhiteSpace.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/store/RefConfig.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

namespace {

// By league; these three come first in theirs.
bool comesBefore(const Row<RefActor>& a, const Row<RefActor>& b) {
    // A listed hero gets its position, 0 to 2, and any other gets 3, the distance to the end. So
    // within one league 1003 precedes 1000, and 1001 comes after 1002; equal ranks fall back to
    // the id.
    auto rank = [](const RefActor& hero) {
        constexpr std::array first{1003, 1000, 1002};
        return std::find(first.begin(), first.end(), hero.id) - first.begin();
    };
    return std::tuple(a->unlock_league_ref_id, rank(*a), a->id) < std::tuple(b->unlock_league_ref_id, rank(*b), b->id);
}

// Searches again from the place of the cut, so "Actor/Actor/x" becomes "x". The part must not be
// empty: it would be found at the same place without end.
void removeAll(std::string& text, std::string_view part) {
    for (std::size_t at = 0; (at = text.find(part, at)) != std::string::npos;) text.erase(at, part.size());
}

bool contains(const std::vector<int>& ids, int id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// "510,,520": pieces that are no numbers are left out.
std::vector<int> idList(std::string_view text) {
    std::vector<int> ids;
    while (!text.empty()) {
        // Without a further comma, find answers npos and the piece runs to the end of the text.
        const std::size_t comma = std::min(text.find(','), text.size());
        const std::string_view piece = trimmed(text.substr(0, comma));
        int id = 0;
        const auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), id);
        // The number has to fill the whole piece: "12a" is dropped, as are an empty piece and a
        // number too large for int.
        if (error == std::errc() && end == piece.data() + piece.size()) ids.push_back(id);
        // The last piece has no comma behind it, so the step is capped; removing more than the
        // view holds is undefined.
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
    return ids;
}

// Actors without tiered stats keep their rows under tier 0, so the caller's tier is dropped for
// them: actor 1000 at tier 2, level 7 reads key 1000207 if tiered, else 1000007.
int basePowerKey(const RefActor& actor, int tier, int growth_level) {
    return RefActorBasePower::MakeKey(actor.id, actor.level_tiered ? tier : 0, growth_level);
}

// Any missing level leads to the highest one, not to the nearest. The result is still null where
// that row is missing too.
Row<RefActorBasePower> basePowerOrHighest(const RefActor& actor, int tier, int growth_level) {
    const auto row = RefDataManager::GetRefData<RefActorBasePower>(basePowerKey(actor, tier, growth_level));
    return row ? row
               : RefDataManager::GetRefData<RefActorBasePower>(
                     basePowerKey(actor, tier, RefActorLevelConfig::Card_Max_Level));
}

// Falls back within the challenge table first, so callers reach the standard stats just when both
// challenge rows are missing.
Row<RefActorBasePower> challengePowerOrHighest(const RefActor& actor, int tier, int growth_level) {
    const auto row = RefChallengeActorBasePower::GetInGame(actor, tier, growth_level);
    return row ? row : RefChallengeActorBasePower::GetInGame(actor, tier, RefActorLevelConfig::Card_Max_Level);
}

void logMissingBasePower(std::string_view kind, const RefActor& actor, int tier, int level) {
    logError("Use Challenge Data : BasePower " + std::string(kind) + "null!null!null!null!null! id : " +
             std::to_string(actor.id) + ", tier : " + std::to_string(tier) + ", level : " + std::to_string(level));
}

constexpr int ratio_hero = 1000;

// The member pointer picks the stat to compare, so hit points and attack power share this code.
// One hero's standard rows at tier 1 serve as the measure for all heroes.
float heroRatio(int level, int compare_level, IntFloat RefActorBasePower::* value) {
    const auto hero = RefActor::GetActor(ratio_hero);
    const auto a = hero ? RefActorBasePower::Get(*hero, 1, level, false) : nullptr;
    const auto b = hero ? RefActorBasePower::Get(*hero, 1, compare_level, false) : nullptr;
    return a && b ? ((*a).*value / (*b).*value).toFloat() : -1.0f;
}

}  // namespace

// RefActor

void RefActor::PostLink() {
    removeAll(actor_data, "Actor/");
    // A copy is needed, since snd_data is overwritten below. With "knight" the voice becomes
    // "knight_out_ui_voice" and the path "Sounds/knight". A second run on the same row would put
    // "Sounds/" in front again, so this must run once per load.
    const std::string folder(trimmed(snd_data));
    snd_ui_out_parent = folder + "_out_ui_voice";
    snd_data = "Sounds/" + folder;
}

void RefActor::PostLink_Static() {
    // Cleared first, so that linking again doesn't list a spell twice.
    _list_spell.clear();
    Rows<RefActor> heroes;
    for (const auto& [id, row] : allRows<RefActor>()) {
        // Set before the release check, so unreleased actors get their pick row as well; it is
        // null where no row has the same id.
        linking(row).ref_ai_card_pick = RefDataManager::GetRefData<RefAiCardPick>(id);
        // Unreleased heroes get no place in the order below and keep the default sort_index of 99.
        if (!row->isReleased()) continue;
        if (row->type == Const::ActorType_Hero) heroes.push_back(row);
        if (row->type == Const::ActorType_Spell) _list_spell.push_back(row);
    }
    std::stable_sort(heroes.begin(), heroes.end(), comesBefore);
    // The position is stored in the row, so GetHeroList can restore this order without knowing the
    // rules of comesBefore.
    for (std::size_t i = 0; i < heroes.size(); ++i) linking(heroes[i]).sort_index = static_cast<int>(i);
    RefreshDifferentStateID();
}

void RefActor::RefreshDifferentStateID() {
    list_early_access_id.clear();
    // CheckEarlyAccess reads the list while it is being built, which filters duplicates: config
    // values 510, 0, 510 leave just 510. This works only because the list was cleared before.
    for (const int key : Const::MatchConfig_Casual_EarlyAccessCards) {
        const int id = RefMatchConfig::GetValueInt(key);
        if (id != 0 && !CheckEarlyAccess(id)) list_early_access_id.push_back(id);
    }
    list_comming_soon_id = idList(RefClientConfig::GetString("new_card"));
}

std::string RefActor::GetName() const {
    constexpr int string_type_random_card = 3;
    // Random cards are named by tier, other actors by id; the name column is not read.
    return type == Const::ActorType_Random ? StringManager::FindString(string_type_random_card, tier)
                                           : StringManager::GetName(id);
}

// Null if neither table has the id. A missing challenge row is logged even if the standard one
// then answers.
Row<RefActor> RefActor::GetActor(int id, bool use_challenge_data) {
    if (use_challenge_data) {
        if (auto row = RefChallengeActor::GetRefactor(id)) return row;
        logError("Challenge Data : Actor null!null!null!null!null! id : " + std::to_string(id));
    }
    return RefDataManager::GetRefData<RefActor>(id);
}

bool RefActor::IsHero(int id) {
    // A plain pointer will do, as the row is not kept after the call. Unknown ids answer false.
    const RefActor* row = RefDataManager::FindRefData<RefActor>(id);
    return row && row->type == Const::ActorType_Hero;
}

const Rows<RefActor>& RefActor::getSpellList(bool use_challenge_data) {
    // The standard list is handed out by reference, and the next link step clears and refills it;
    // copy it to keep it across a load.
    return use_challenge_data ? RefChallengeActor::getSpellList() : _list_spell;
}

Rows<RefActor> RefActor::GetHeroList(bool add_random_hero, bool default_sort, int league_limit) {
    Rows<RefActor> heroes;
    if (add_random_hero) {
        // This row belongs to no table and is made anew for each call. Apart from id and
        // sort_index it holds defaults, and -100 keeps it ahead of the linked heroes, which count
        // from 0.
        auto random = std::make_shared<RefActor>();
        random->id = GameConst::Hero::random_hero_ref_id;
        random->sort_index = -100;
        heroes.emplace_back(std::move(random));
    }
    // The limit is exclusive: with 5, a hero of league 4 is in and one of league 5 is not. League
    // 0 is left out, although isReleased accepts it.
    for (const auto& [id, row] : allRows<RefActor>())
        if (row->type == Const::ActorType_Hero && row->unlock_league_ref_id != 0 &&
            row->unlock_league_ref_id < league_limit)
            heroes.push_back(row);
    // Without the sort, heroes come in table order behind the random one.
    if (default_sort)
        std::stable_sort(heroes.begin(), heroes.end(),
                         [](const auto& a, const auto& b) { return a->sort_index < b->sort_index; });
    return heroes;
}

void RefActor::GetActivationActors(Rows<RefActor>& list) {
    for (const auto& [id, row] : allRows<RefActor>()) {
        // Left out are just the actors that are announced as coming, have no early access and
        // can't be unlocked in a league. An actor of league 0 that isn't announced is added. The
        // list is appended to, not cleared.
        if (row->isUnlockable() || CheckEarlyAccess(id) || !CheckCommingsoon(id)) list.push_back(row);
    }
}

bool RefActor::CheckEarlyAccess(int id) {
    return contains(list_early_access_id, id);
}
bool RefActor::CheckCommingsoon(int id) {
    return contains(list_comming_soon_id, id);
}

// RefActorBasePower

IntFloat RefActorBasePower::GetParam(int index) const {
    switch (index) {
        case 1:
            return param1;
        case 2:
            return param2;
        case 3:
            return param3;
        case 4:
            return param4;
        case 5:
            return param5;
        default:
            return IntFloat::zero;
    }
}

Row<RefActorBasePower> RefActorBasePower::Get(const RefActor& actor, int tier, int card_level,
                                              bool use_challenge_data) {
    // Level 0 reads as level 1. Otherwise a rarity that starts at 6 would ask for growth level 5,
    // below its first.
    if (card_level == 0) card_level = 1;
    // With a start level of 6, card level 3 becomes growth level 8, which goes into the key.
    const int growth_level = RefActorLevelConfig::GetCardGrowthLevel(actor.rarity, card_level);
    if (use_challenge_data) {
        if (auto row = challengePowerOrHighest(actor, tier, growth_level)) return row;
        logMissingBasePower("", actor, tier, card_level);
    }
    return basePowerOrHighest(actor, tier, growth_level);
}

// The level is a growth level already, so the actor's rarity plays no part, and the level in the
// error log is a growth level too, while Get logs the card level.
Row<RefActorBasePower> RefActorBasePower::GetBasicLevel(const RefActor& actor, int tier, int growth_level,
                                                        bool use_challenge_data) {
    if (growth_level == 0) growth_level = 1;
    if (use_challenge_data) {
        if (auto row = challengePowerOrHighest(actor, tier, growth_level)) return row;
        logMissingBasePower("", actor, tier, growth_level);
    }
    return basePowerOrHighest(actor, tier, growth_level);
}

Row<RefActorBasePower> RefActorBasePower::GetCustom(const RefActor& actor, int tier, int rarity, int card_level,
                                                    bool use_challenge_data) {
    if (use_challenge_data) {
        if (auto row = RefChallengeActorBasePower::GetCustom(actor, tier, rarity, card_level)) return row;
        logMissingBasePower("custom ", actor, tier, card_level);
    }
    // The given rarity replaces the actor's own. Level 0 is not raised to 1 here, and a missing
    // row gives null instead of the highest level.
    const int growth_level = RefActorLevelConfig::GetCardGrowthLevel(rarity, card_level);
    return RefDataManager::GetRefData<RefActorBasePower>(basePowerKey(actor, tier, growth_level));
}

std::array<Row<RefActorBasePower>, 3> RefActorBasePower::GetTiered(const RefActor& actor, int card_level) {
    // For an actor without tiered stats the three entries are the same row, because the key drops
    // the tier.
    return {Get(actor, 1, card_level, false), Get(actor, 2, card_level, false), Get(actor, 3, card_level, false)};
}

float RefActorBasePower::GetHeroHpRatioByLevel(int level, int compare_level) {
    return heroRatio(level, compare_level, &RefActorBasePower::hp);
}
float RefActorBasePower::GetHeroAttackPowerRatioByLevel(int level, int compare_level) {
    return heroRatio(level, compare_level, &RefActorBasePower::attack_power);
}

// The id must name an actor that has a stat row at tier 1, since both results are dereferenced
// directly.
std::pair<int, int> RefActorBasePower::GetActorLeveledPowerHp(int id, int level) {
    const auto row = Get(*RefActor::GetActor(id), 1, level, false);
    return {row->attack_power.toInt(), row->hp.toInt()};
}
std::pair<int, int> RefActorBasePower::GetLeveledHpForCompare(int id, int level_a, int level_b) {
    const auto actor = RefActor::GetActor(id);
    return {Get(*actor, 1, level_a, false)->hp.toInt(), Get(*actor, 1, level_b, false)->hp.toInt()};
}

// RefActorLevelConfig

void RefActorLevelConfig::PostLink_Static() {
    // Rows are found by the hash of their name; a missing row gives the second argument.
    auto value = [](std::string_view name, int otherwise) {
        const auto row = RefDataManager::GetRefData<RefActorLevelConfig>(hash31(name));
        return row ? toInt32(row->value1) : otherwise;
    };
    // the names count from 0, rarities from 1
    Card_Start_Level = {1,
                        value("card_start_level_0", 1),
                        value("card_start_level_1", 1),
                        value("card_start_level_2", 1),
                        value("card_start_level_3", 1),
                        value("card_start_level_4", 1)};
    // Without this row the limit is 0, and IsMaxLevel then holds for any card level from 1 up.
    Card_Max_Level = value("card_max_level", 0);
}

int RefActorLevelConfig::getStartLevel(int rarity) {
    // Throws std::out_of_range for a rarity outside 0 to 5; a negative one becomes a huge index
    // through the cast.
    return Card_Start_Level.at(static_cast<std::size_t>(rarity));
}
int RefActorLevelConfig::GetCardGrowthLevel(int rarity, int level) {
    // Heroes skip the start level: their card level is the growth level. For others the first
    // level lands on the start level, hence the -1.
    return rarity == GameConst::RefActor::Rarity::hero ? level : level + getStartLevel(rarity) - 1;
}
int RefActorLevelConfig::GetCardLevelFromGrowthLevel(int rarity, int growth_level) {
    // Undoes GetCardGrowthLevel for rarities other than hero: start 6 and growth level 8 give card
    // level 3.
    return growth_level - getStartLevel(rarity) + 1;
}
int RefActorLevelConfig::getCardMaxLevel(int rarity) {
    return getCardMaxLevel(rarity, Card_Max_Level);
}
int RefActorLevelConfig::getCardMaxLevel(int rarity, int max_level) {
    // With a highest growth level of 15, a rarity that starts at 6 ends at card level 10.
    return max_level - getStartLevel(rarity) + 1;
}
bool RefActorLevelConfig::IsMaxLevel(int rarity, int level) {
    return level + getStartLevel(rarity) - 1 >= Card_Max_Level;
}
int RefActorLevelConfig::GetCardLevelFromGrowthLevel_CardBuy(int rarity, int level) {
    // The level plus the shop's offset counts as a growth level: level 4, offset 3 and start 6
    // give card level 2. Nothing is clamped, so a sum below the start level gives 0 or less.
    return level + daily_pack_avaiable_castle_level_offset() - getStartLevel(rarity) + 1;
}
// Read at each call: the shop's numbers arrive with the login, after the tables are linked.
int RefActorLevelConfig::daily_pack_avaiable_castle_level_offset() {
    return RefShopConfig::GetIntValue(hash31("daily_pack_avaiable_castle_level_offset"));
}

// RefActorRelativePower, RefActorUpgrade, RefActor_Clip

Row<RefActorRelativePower> RefActorRelativePower::Get(int id, int index) {
    return RefDataManager::GetRefData<RefActorRelativePower>(MakeKey(id, index));
}

IntFloat RefActorRelativePower::GetRelativeValue(IntFloat value, int id, int index, int my_level, int opponent_level) {
    const auto row = Get(id, index);
    // The param check guards against keys that overlap: id 510 with index 1002 makes 511002, the
    // key of card 511 and param 2. Without a matching row the value stays as it is.
    return row && row->param == index ? GetRelativeValue(*row, value, my_level, opponent_level) : value;
}

IntFloat RefActorRelativePower::GetRelativeValue(const RefActorRelativePower& row, IntFloat value, int my_level,
                                                 int opponent_level) {
    // The gap is capped both ways. At level 9 against 4, a cap of 3 and a coefficient of 2.5 add
    // 7.5; with the levels swapped they take 7.5 away.
    const int gap = Clamp(my_level - opponent_level, -row.max_level_gap, row.max_level_gap);
    return value + IntFloat(row.coefficient * static_cast<float>(gap));
}

Row<RefActorUpgrade> RefActorUpgrade::Get(int rarity, int level) {
    return RefDataManager::GetRefData<RefActorUpgrade>(MakeKey(rarity, level));
}

void RefActor_Clip::PostLink_Static() {
    dic_clip_sequence.clear();
    // Clips stay in table order within their actor; the sequnece column doesn't sort them.
    for (const auto& [id, row] : allRows<RefActor_Clip>()) dic_clip_sequence[row->actor_ref_id].push_back(row);
}

}  // namespace tarnhold

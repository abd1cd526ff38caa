/*
 * Runs the cards of one player through a match: cards enter slots, wait out their unlock time, and
 * then have their actors counted between deck and field under a population limit. Init ties the
 * deck to its brain and must come before SetDeck, which makes the hero and built-in cards and
 * empties the slots; AddDeck then fills slots one by one. The frame step drives spells, waiting
 * cards and the hero, so it needs a hero to be set. Slots, waiting list and spell list share the
 * same card objects, so a change made through one shows in the others. The revision counters tell
 * the display that something it drew is out of date.
 */
#include "match/sim/cards/LogicMatchCardDeck.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/MatchConfig.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefLeague.h"

namespace tarnhold {
namespace {

// Empty slots are skipped before the test runs, so the predicate can take its card by reference
// without a null check. The lowest position wins when several cards match.
template <class F>
Shared<LogicMatchCard> firstCard(const LogicMatchCardDeck::Cards& cards, F&& holds) {
    for (const auto& card : cards)
        if (card && holds(*card)) return card;
    return {};
}

bool hasCard(const LogicMatchCardDeck::Cards& cards, int real_id) {
    return static_cast<bool>(firstCard(cards, [&](const auto& card) { return card.getRefId() == real_id; }));
}

}  // namespace

// ---- set-up

void LogicMatchCardDeck::Init(LogicMatchBrain& brain) {
    _owner = &brain;
    _card_deck_max_count = 6;
    _unlocked_count = 0;
    // Callbacks set before Init are dropped here, so they have to be registered afterwards.
    _callback_addcard = nullptr;
    _callback_removecard = nullptr;
    _camp_count = _neutrality_camp_count = 0;
    _deck_revision = 0;
    _occupied_deck_count = 0;
    _revision = 0;
    _view_revision = 0;
    _population = IntFloat::zero;
    // Comes last because it reads the owner and both camp counts, which must hold their starting
    // values by now.
    CalcPopulationMax();
}

// The first item of the list has to be the hero; an empty list throws at this point. The remaining
// items don't go into slots here: apart from those that match a built-in id, they wait for
// AddDeck.
void LogicMatchCardDeck::SetDeck(const Items& deck_list) {
    _hero = BuildHeroCard(deck_list.at(0));
    _unlocking_list.clear();
    _spell_list.clear();
    SetBuildtinCards(deck_list, {Const::ActorID_Mine, Const::ActorID_Camp});
    ResetCardDeck();
    _have_air_unit = _have_air_attack_unit = false;
    ++_revision;
    ++_deck_revision;
}

Shared<LogicMatchCard_Hero> LogicMatchCardDeck::BuildHeroCard(const Shared<BattleCardItem>& item) {
    return makeShared<LogicMatchCard_Hero>(this, LogicMatchCard_Hero::valid_hero_slot_index, item);
}

// An id that the player's list lacks still gets a card, made from a default item, so look-ups for
// it succeed. The index given to the card is its place among the built-in cards and can equal the
// index of a slot card.
void LogicMatchCardDeck::SetBuildtinCards(const Items& deck_list, std::initializer_list<int> ids) {
    _builtin_cards.clear();
    for (const int id : ids) {
        Shared<BattleCardItem> item = FindBattleCardItem(deck_list, id);
        if (!item) item = makeShared<BattleCardItem>(id, 1, 0);
        _builtin_cards.push_back(makeShared<LogicMatchCard>(this, static_cast<int>(_builtin_cards.size()), item));
    }
}

// With 6 slots to play with and 1 default slot this leaves 7 empty entries, the default one at
// index 6.
void LogicMatchCardDeck::ResetCardDeck() {
    _cards.assign(_card_deck_max_count + _defalut_card_max_count, {});
}

// ---- adding a card

Shared<LogicMatchCard> LogicMatchCardDeck::makeCard(int slot, const Shared<BattleCardItem>& item) {
    const RefActor& row = *item->ref_data();
    if (row.type != Const::ActorType_Spell) return makeShared<LogicMatchCard>(this, slot, item);
    // The counting role is tested before the random spell's id, so a spell with that role becomes
    // a counting card whatever its id is.
    if (row.role_type == Const::ActorRoleType_Spell_Condition_Count)
        return makeShared<LogicMatchCard_Spell_Count>(this, slot, item);
    if (item->ref_id == Const::ActorID_Spell_Random) return makeShared<LogicMatchCard_Spell_Random>(this, slot, item);
    return makeShared<LogicMatchCard_Spell>(this, slot, item);
}

// A slot outside the deck throws at the first access, which is why the plain index after it is in
// range. Even a card without waiting time goes through the unlocking list, because counting it as
// unlocked and spawning an artifact happen in stepUnlocking.
Shared<LogicMatchCard> LogicMatchCardDeck::AddDeck(int slot, const Shared<BattleCardItem>& item, bool random) {
    if (_cards.at(slot)) return {};
    const Shared<LogicMatchCard> card = _cards[slot] = makeCard(slot, item);

    const RefActor& row = *item->ref_data();
    const float wait =
        random ? MatchConfig::getRandomCardTime(_owner->getMatchType(), slot, row.tier) : row.unlock_time;
    // The rune value is a share of the waiting time, added to 1. A wait of 20 seconds with a share
    // of -0.1 becomes 20 * 0.9 = 18 seconds, which is then rounded to frames.
    const float rune_share = _owner->rune_param().regist_card_duration().toFloat();
    card->setUnlockRemainFrame(_owner->getTimer().timeToFrameRound(wait * (1.0f + rune_share)));
    _unlocking_list.push_back(card);

    if (auto spell = std::dynamic_pointer_cast<LogicMatchCard_Spell>(card)) {
        _spell_list.emplace_back(spell);
        // The draw has to come before the air flags below, since getRefActor answers with the
        // drawn spell.
        if (auto drawn = std::dynamic_pointer_cast<LogicMatchCard_Spell_Random>(card)) drawn->changeRandomSpell();
    }
    // The flags are only ever raised here and stay up until SetDeck clears them. Spells don't
    // count as units that can attack air, even if their row says so.
    _have_air_unit |= card->getRefActor()->is_air_unit;
    _have_air_attack_unit |= card->getRefActor()->can_attack_air_unit && !card->isSpell();
    if (slot < RefMatchConfig::GetValueInt(Const::MatchConfig_DeckCount)) ++_occupied_deck_count;
    ++_revision;
    ++_deck_revision;
    return card;
}

// ---- one frame

void LogicMatchCardDeck::doStep() {
    // Spells go before the unlocking cards, so a spell whose time runs out in stepUnlocking gets
    // its first step from this loop in the next frame.
    for (const auto& spell : _spell_list)
        if (!spell->isLock_Time()) spell->doStep();
    stepUnlocking();
    _hero->doStep();
}

// A spell that is still in this list though its time is over cools down twice as fast.
void LogicMatchCardDeck::stepUnlocking() {
    Cards unlocked;
    for (std::size_t i = 0; i < _unlocking_list.size(); ++i) {
        // The index and the copied pointer stay valid if the list grows while a card is stepped or
        // an artifact is spawned. Finished cards are gathered and erased after the loop, so no
        // position shifts during it and the rest keep their order.
        const Shared<LogicMatchCard> card = _unlocking_list[i];
        card->doStep();
        // Both locks count: a card whose time is over stays in the list while its mode condition
        // is above zero.
        if (card->isLock()) continue;
        unlocked.push_back(card);
        if (card->getRefId() != Const::ActorID_Spell_Seer) ++_unlocked_count;
        if (card->isArtifact()) spawnArtifact(card);
        ++_revision;
    }
    for (const auto& card : unlocked) std::erase(_unlocking_list, card);
}

void LogicMatchCardDeck::spawnArtifact(const Shared<LogicMatchCard>& card) {
    _owner->SpawnCard(card, _owner->getTownHallActor()->getPosition());
}

// ---- look-ups

Shared<LogicMatchCard> LogicMatchCardDeck::FindCard(const Row<RefActor>& row) const {
    return FindCard(row->id);
}

// The hero is compared by what it stands for now, and goes first, so it wins over a slot card with
// the same id.
Shared<LogicMatchCard> LogicMatchCardDeck::FindCard(int id) const {
    if (_hero->getRefActor()->id == id) return _hero;
    return FindRealCard(id);
}

Shared<LogicMatchCard> LogicMatchCardDeck::FindRealCard(int id) const {
    if (auto card = firstCard(_cards, [&](const auto& c) { return c.getRefId() == id; })) return card;
    return findBuiltIn(id);
}

// Matches what a card stands for, so a random spell is found under the spell it drew. The index
// tells equal spells apart: if the random spell in slot 2 drew the spell that also sits in slot 4,
// index 4 picks the latter. For other kinds the index is ignored, as it is for the built-in cards.
Shared<LogicMatchCard> LogicMatchCardDeck::FindRealCard(int id, int index) const {
    auto matches = [&](const LogicMatchCard& c) {
        return c.getRefActor()->id == id && (c.getIndex() == index || !c.isSpell());
    };
    if (auto card = firstCard(_cards, matches)) return card;
    return findBuiltIn(id);
}

Shared<LogicMatchCard> LogicMatchCardDeck::findBuiltIn(int id) const {
    return firstCard(_builtin_cards, [&](const auto& c) { return c.getRefActor()->id == id; });
}

Shared<LogicMatchCard> LogicMatchCardDeck::FindCard_FromViewIndex(int view_index) const {
    return firstCard(_cards, [&](const auto& c) { return c.getViewIndex() == view_index; });
}

// New players who see both sides anyway don't get it.
Shared<LogicMatchCard> LogicMatchCardDeck::getMatchSpellCard() const {
    if (_owner->getMatchRoom().getRenderFogBothSight()) {
        const auto& league = _owner->getUserData()->ref_league();
        if (league && league->group_id == GameConst::Trophy::League::LeagueGroup::rookie_group) return {};
    }
    return FindCard(Const::ActorID_Spell_Seer);
}

Shared<BattleCardItem> LogicMatchCardDeck::FindBattleCardItem(const Items& deck_list, int id) {
    for (const auto& item : deck_list)
        if (item && item->ref_id == id) return item;
    return {};
}

// Takes the slots from start up to, but not including, last. Empty slots stay in the result as
// null, so entry i belongs to slot start + i; a range past the last slot throws.
LogicMatchCardDeck::Cards LogicMatchCardDeck::getCards(int start, int last) const {
    Cards part;
    for (int i = start; i < last; ++i) part.push_back(_cards.at(i));
    return part;
}

int LogicMatchCardDeck::getCardIndex(int id) const {
    for (std::size_t i = 0; i < _cards.size(); ++i)
        if (_cards[i] && _cards[i]->getRefId() == id) return static_cast<int>(i);
    return 0;
}

int LogicMatchCardDeck::firstEmpty(const Cards& cards, int begin, int otherwise) {
    for (std::size_t i = begin; i < cards.size(); ++i)
        if (!cards[i]) return static_cast<int>(i);
    return otherwise;
}

// The search starts behind the slots to play with, so with 6 of them the first candidate is index
// 6.
int LogicMatchCardDeck::getDefalutCardIndex() const {
    return firstEmpty(_cards, _card_deck_max_count, -1);
}

// Looks through the default slot too: with the six front slots taken and that one free, the answer
// is 6.
int LogicMatchCardDeck::FindFirstEmptyDeck() const {
    return firstEmpty(_cards, 0, -1);
}

int LogicMatchCardDeck::getFirstEmptyViewIndex() const {
    return firstEmpty(getViewCards(), 0, no_view_index);
}

// Counts the filled slots before the first gap: with slots 0, 1 and 3 taken the answer is 2. The
// limit keeps the default slot out of the count.
int LogicMatchCardDeck::getCurrentOpenCount() const {
    return std::min(firstEmpty(_cards, 0, _card_deck_max_count), _card_deck_max_count);
}

// The scouting spell is in its slot from the start: nobody adds it.
int LogicMatchCardDeck::GetLastAddedCard() const {
    for (std::size_t i = _cards.size(); i-- > 0;)
        if (_cards[i] && _cards[i]->getRefId() != Const::ActorID_Spell_Seer) return _cards[i]->getRefId();
    return -1;
}

// Counts cards that have a place in view, meaning a view index below no_view_index; their locks
// aren't looked at.
int LogicMatchCardDeck::getViewUnlockCount() const {
    const Cards cards = getCards(getConfigSlotCount());
    return static_cast<int>(
        std::ranges::count_if(cards, [](const auto& card) { return card && card->getViewIndex() < no_view_index; }));
}

// The check yields 0 or 1, so a list of three that includes the scouting spell gives 2.
int LogicMatchCardDeck::getUnlockingCount() const {
    return static_cast<int>(_unlocking_list.size()) - hasCard(_unlocking_list, Const::ActorID_Spell_Seer);
}

int LogicMatchCardDeck::getCardGrowthLevel(const LogicMatchCard& card) const {
    if (_owner) return _owner->getCardGrowthLevel(card);
    return RefActorLevelConfig::GetCardGrowthLevel(card.getRealRefActor()->rarity, card.getLevel());
}

// ---- where a card's actors are

void LogicMatchCardDeck::addFieldCountCard(const Row<RefActor>& row, int count) {
    if (const auto card = FindCard(row)) {
        card->addAmountInDeck(-count);
        card->addAmountInField(count);
    }
    ++_revision;
}

// The hero's amounts stay untouched. The callback runs regardless, also when no card matches, so
// it has to accept an empty card.
void LogicMatchCardDeck::ReturnCard(const Row<RefActor>& row, int count) {
    const auto card = FindCard(row);
    if (card && !card->isHero()) {
        card->addAmountInDeck(count);
        card->addAmountInField(-count);
    }
    ++_revision;
    if (_callback_addcard) _callback_addcard(no_view_index, card);
}

// Gives at most what the deck holds: asked for 5 with 2 there, it takes and answers 2. The amount
// in the field doesn't change.
int LogicMatchCardDeck::WithdrawCard(LogicMatchCard& card, int count) {
    const int in_deck = card.getAmountInDeck();
    const int withdrawn = std::min(in_deck, count);
    card.addAmountInDeck(-withdrawn);
    ++_revision;
    if (_callback_removecard) _callback_removecard(card);
    return withdrawn;
}

void LogicMatchCardDeck::changeCardViewIndex(int target_index, LogicMatchCard& card) {
    card.setViewIndex(target_index);
    addViewRevision();
}

void LogicMatchCardDeck::RenewSpellCooltime() {
    // An empty slot casts to null just as a card of another kind does, so one test skips both.
    for (const auto& card : _cards)
        if (const auto spell = std::dynamic_pointer_cast<LogicMatchCard_Spell>(card)) spell->RenewCoolTime();
}

// ---- population

void LogicMatchCardDeck::addPopulation(IntFloat value) {
    _population += value;
    ++_revision;
}

void LogicMatchCardDeck::subPopulation(IntFloat value) {
    // Stops at zero, so taking off more than is counted can't leave a negative population that
    // would make room for extra units.
    _population = std::max(_population - value, IntFloat::zero);
    ++_revision;
}

// A cost of zero passes even when the limit has dropped below the current population, for instance
// after a camp is lost. At 30 of 25, zero is allowed and 1 is not.
bool LogicMatchCardDeck::CanAddPoluation(IntFloat value) const {
    return value == IntFloat::zero || _population + value <= _population_max;
}

void LogicMatchCardDeck::CalcPopulationMax() {
    using namespace Const;
    const LogicMatchRoom& room = _owner->getMatchRoom();
    const int tier = _owner->getTier();
    // Outside team matches, a map in 3v3 style takes a fixed limit per tier, and camps add nothing
    // to it. The tier serves as index after subtracting one, so it must be 1 to 3.
    if (_owner->getMatchType() != GameConst::MatchType::team_3v3 && room.is3v3MapStyle()) {
        namespace Rule = MatchConfig_1v1_3v3_Rule;
        constexpr int by_tier[] = {Rule::population_startup, Rule::population_3v3_tier_2, Rule::population_3v3_tier_3};
        _population_max = RefMatchConfig::GetValueIntFloat(by_tier[tier - 1]);
    } else {
        const IntFloat camp =
            RefMatchConfig::GetValueIntFloat(MatchConfig_Population_Camp) + _owner->rune_param().camp_population_add();
        // A neutral camp is worth the second parameter of its own power row, without the rune
        // bonus. If the actor or that row is missing, it counts like an ordinary camp, bonus
        // included.
        IntFloat neutral_camp = camp;
        if (const auto actor = RefActor::GetActor(ActorID_3v3_TownHall_NoTeam_Camp))
            if (const auto power = RefActorBasePower::Get(*actor, 0, 1, false)) neutral_camp = power->param2;
        IntFloat start = RefMatchConfig::GetValueIntFloat(MatchConfig_Population_Startup);
        if (tier == 3) start += RefMatchConfig::GetValueIntFloat(MatchConfig_Upgrade_Tire3_PopulationBonus);
        if (tier == 2) start += RefMatchConfig::GetValueIntFloat(MatchConfig_Upgrade_Tire2_PopulationBonus);
        // With a start of 20, two camps worth 5 and one neutral camp worth 3, the sum is 20 + 10 +
        // 3 = 33. The player's maximum then caps it.
        _population_max = std::min(
            start + camp * IntFloat::fromInt(_camp_count) + neutral_camp * IntFloat::fromInt(_neutrality_camp_count),
            _owner->getMaxPopulation());
    }
    ++_revision;
}

// Returns a reference to the member itself, so that changeCampCount can alter the right counter
// for both adding and removing.
int& LogicMatchCardDeck::countOfCamps(const LogicActor& like) {
    return like.getRefId() == Const::ActorID_3v3_TownHall_NoTeam_Camp ? _neutrality_camp_count : _camp_count;
}

void LogicMatchCardDeck::changeCampCount(int& count, int change) {
    count += change;
    ++_revision;
    // Has to follow the change of the count, which goes into the new limit.
    CalcPopulationMax();
}

void LogicMatchCardDeck::OnAddCamp(const LogicActor& camp) {
    changeCampCount(countOfCamps(camp), 1);
}
void LogicMatchCardDeck::OnAddCamp() {
    changeCampCount(_camp_count, 1);
}
void LogicMatchCardDeck::OnRemoveCamp(const LogicActor& camp) {
    changeCampCount(countOfCamps(camp), -1);
}

// The limit depends on the tier, so the owner must already report the new tier when this is
// called.
void LogicMatchCardDeck::OnTownHallUpgraded() {
    CalcPopulationMax();
    _hero->OnTownHallUpgraded();
}

// The settings come from the opponent's AI brain, not from this deck's owner. Without such a brain
// the result is null, and both estimates below leave out their extras.
Ptr<const AIPopulationConfig> LogicMatchCardDeck::aiConfig() const {
    const auto opponent = _owner->getMatchRoom().getOpponentAIBrain();
    return opponent ? opponent->getAIPopulationConfig() : nullptr;
}

float LogicMatchCardDeck::getPopulationAddHero() const {
    const auto config = aiConfig();
    const float population = _population.toFloat();
    if (!config || _hero->state() != Const::HeroState_InField) return population;
    return population + config->ai_config_ref_hero_population.at(_owner->getTier() - 1);
}

// Estimates what the player could field soon: the current population, a share of the mana, and the
// hero if it is out or healthy enough to be sent. Population 20, mana 10 and a ratio of 0.5 give
// 25; a hero valued at 4 for this tier makes it 29.
float LogicMatchCardDeck::getPopulationLatent() const {
    const auto config = aiConfig();
    float population = _population.toFloat();
    if (!config) return population;
    population += _owner->getMana().toFloat() * config->ai_mana_capacity_ratio;
    const bool hero_counts =
        _hero->state() == Const::HeroState_InField || _hero->hp_ratio() > config->ai_can_deploy_hero_hp_ratio;
    return hero_counts ? population + config->ai_config_ref_hero_population.at(_owner->getTier() - 1) : population;
}

// The revision counters stay out of the hash, since they serve the display. Empty slots add
// nothing to it.
void LogicMatchCardDeck::hashState(StateHash& hash) const {
    hash.add(_population, _population_max, _unlocked_count, _camp_count, _neutrality_camp_count);
    _hero->hashState(hash);
    for (const auto* cards : {&_cards, &_builtin_cards})
        for (const auto& card : *cards)
            if (card) card->hashState(hash);
}

}  // namespace tarnhold

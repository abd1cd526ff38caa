/*
 * Loads a bot's behaviour graphs and its configuration, from the package's files if there are any
 * and else from the server's, and moves the graphs step by step. A configuration is parsed into a
 * map by key hash, and UpdateAIConfig copies that map into the tuning fields, so the fields change
 * only when it runs. The rest turns cards and armies into numbers by kind of unit: the opponent's
 * deck, the actors on the field, and the bot's own hand. Those methods read the tiers and decks
 * through the owning module at the time of the call and keep no result.
 */
#include "match/ai/module/LogicAIManager.h"

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/text/Pieces.h"
#include "match/actors/core/LogicActor.h"
#include "match/ai/graph/JSONSerializer.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/ai/module/Choices.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"

namespace tarnhold {
namespace {

// Used twice: as the threshold when no card is a good counter, and as the floor of
// getVaildCompareValue.
constexpr float weak_counter = 0.1f;

// The null test comes first because empty slots reach this from getVaildCompareValue, which
// filters the view cards directly.
bool isReadyUnit(const Shared<LogicMatchCard>& card) {
    return card && card->getRefActor()->type == Const::ActorType_Character && !card->isLock();
}

// Takes a copy, so the caller's order is untouched. The sort is stable: costs 3, 5, 3 become 5, 3,
// 3 with the two threes still in hand order, which keeps the choice among equals the same on each
// run.
LogicAIManager::Cards dearestFirst(LogicAIManager::Cards cards) {
    std::ranges::stable_sort(cards, std::greater(), [](const auto& card) { return card->getTrainingCost(); });
    return cards;
}

}  // namespace

// ---- graphs

void LogicAIManager::LoadAILogicData() {
    // Clearing first keeps a second load from adding the same graphs again.
    RemoveAllAIData();
    const MatchServices& files = _owner.getMatchRoom().getServices();
    // Must be set before changeConfig runs, which takes the presence of this value as the sign to
    // look among the package's names.
    _local_data = files.localAIData();
    if (_local_data) {
        for (const std::string& name : _local_data->GetAIDataNames())
            if (!name.empty()) loadGraph(name, [&] { return files.loadLocalAIFile(LocalAIData::graph_folder + name); });
        // Package names count from 0, so this asks for the second one. If there is none, the
        // fields are still filled from whatever the map holds, which is 0 for each absent key.
        if (!changeConfig(1)) UpdateAIConfig();
    } else if (const auto& config = _owner.getBattleAIConfig()) {
        for (const auto& file : config->logic_list)
            if (file) loadGraph(file->file_name, [&] { return files.loadAIFile(*file); });
        // The test for 0 keeps std::clamp from getting an upper bound below its lower one. With
        // three files, a start index of 0 becomes 1 and an index of 7 becomes 3.
        if (const int count = static_cast<int>(config->param_list.size()))
            changeConfig(std::clamp(config->start_config_file_index, 1, count));
    }
}

// The text is read inside the guard, by a callback, so a failed read costs only this graph, just
// as a failed parse does.
void LogicAIManager::loadGraph(const std::string& name, const std::function<std::string()>& read) {
    guarded("AI graph " + name, [&] { LoadAINode(name, read()); });
}

// The graph joins the list only after LoadAIData has returned; if that throws, the list is as
// before.
void LogicAIManager::LoadAINode(const std::string& node_name, std::string_view json_data) {
    Shared<LogicAINodeLogic> logic = makeAINodeLogic();
    logic->LoadAIData(node_name, json_data, _owner);
    _list_ai_logic.push_back(std::move(logic));
}

Shared<LogicAINodeLogic> LogicAIManager::makeAINodeLogic() const {
    return makeShared<LogicAINodeLogic>();
}

// A graph may remove itself, or all of them.
void LogicAIManager::ProcessAINode() {
    // Goes by index and asks for the size each time because a step may change the list. If graph 1
    // of three is removed in its own step, the last one moves to place 1 and waits for the next
    // frame.
    for (std::size_t i = 0; i < _list_ai_logic.size(); ++i) {
        // This share keeps the graph alive until its step has returned, even when the step takes
        // it off the list.
        const Shared<LogicAINodeLogic> logic = _list_ai_logic[i];
        // A graph that fails is dropped for good, so the same error doesn't come back in each
        // frame, and the others go on.
        if (!guarded(logic->logic_name, [&] { logic->ProcessCurNode(); })) RemoveNodeLogic(*logic);
    }
}

// ClearAll has to come before the erase, which may release the last share of the graph.
void LogicAIManager::RemoveNodeLogic(LogicAINodeLogic& logic) {
    logic.ClearAll();
    std::erase_if(_list_ai_logic, [&](const auto& listed) { return listed.get() == &logic; });
}

void LogicAIManager::RemoveAllAIData() {
    // The list is emptied before the first ClearAll, so a call back into this class finds no
    // graphs, and the loop walks a vector that nobody else can change.
    for (const auto& logic : std::exchange(_list_ai_logic, {})) logic->ClearAll();
}

// ---- configurations

bool LogicAIManager::changeConfig(int number) {
    // False means only that the package has no such name. For the server's files, a number out of
    // range or an empty entry changes nothing and still gives true, as does a file that fails to
    // load.
    const MatchServices& files = _owner.getMatchRoom().getServices();
    if (_local_data) {
        const std::string name = _local_data->GetAIConfigName(number);
        if (name.empty()) return false;
        loadConfig(fileStem(name), [&] { return files.loadLocalAIFile(LocalAIData::config_folder + name); });
        return true;
    }
    const auto& config = _owner.getBattleAIConfig();
    const bool listed = config && number >= 1 && number <= std::ssize(config->param_list);
    // The server's numbers start at 1, so number 1 reads entry 0.
    if (const auto file = listed ? config->param_list[number - 1] : nullptr)
        loadConfig(file->file_name, [&] { return files.loadAIFile(*file); });
    return true;
}

// When reading or parsing fails, UpdateAIConfig is not called, and the map, the name and the
// fields all stay those of the configuration before.
void LogicAIManager::loadConfig(const std::string& name, const std::function<std::string()>& read) {
    if (guarded("AI configuration " + name, [&] { LoadAIConfig(name, read()); })) UpdateAIConfig();
}

void LogicAIManager::LoadAIConfig(const std::string& c_name, std::string_view json_data) {
    // Filled aside and moved in at the end, so a throw halfway leaves the present configuration
    // whole.
    std::unordered_map<int, float> values;
    // Keys are compared by hash: two different names with the same hash would be refused as well,
    // since valueOf couldn't tell them apart.
    for (const strData& entry : JSONSerializer::FromJsonConfigData(json_data).list_data)
        if (!values.emplace(hash31(entry.key), AIConst::numberIn(entry.value)).second)
            throw KeyError("there are two values " + entry.key);
    _dic_ai_config = std::move(values);
    config_name = c_name;
}

// Has to run after each change of the map, as the fields are copies. A key that the file lacks
// sets its field to 0 and doesn't keep the earlier value.
void LogicAIManager::UpdateAIConfig() {
    using namespace Const::MatchConfig_AI;
    ai_config_ref_hero_population =
        valuesOf(ai_hero_population_value_tier_1, ai_hero_population_value_tier_2, ai_hero_population_value_tier_3);
    ai_config_weak_troops_tier =
        valuesOf(ai_return_weak_troops_tier_1, ai_return_weak_troops_tier_2, ai_return_weak_troops_tier_3);
    ai_config_weak_troops_hero_tier = valuesOf(ai_return_weak_troops_hero_tier_1, ai_return_weak_troops_hero_tier_2,
                                               ai_return_weak_troops_hero_tier_3);
    // The qualifier is needed here and in the next line: inside the class the bare name means the
    // field, and its float would be taken for the key.
    ai_can_deploy_hero_hp_ratio = valueOf(Const::MatchConfig_AI::ai_can_deploy_hero_hp_ratio);
    ai_mana_capacity_ratio = valueOf(Const::MatchConfig_AI::ai_mana_capacity_ratio);

    mana_spend_for_attack_tier =
        valuesOf(Mana_Spend_For_Attack_Tier1, Mana_Spend_For_Attack_Tier2, Mana_Spend_For_Attack_Tier3);
    mana_spend_for_attack_multiplier_tier =
        valuesOf(Mana_Spend_For_Attack_Multiplier_Tier1, Mana_Spend_For_Attack_Multiplier_Tier2,
                 Mana_Spend_For_Attack_Multiplier_Tier3);
    mana_spend_for_defence = valueOf(Mana_Spend_For_Defence);
    mana_spend_for_defence_multiplier = valueOf(Mana_Spend_For_Defence_Multiplier);
    mana_spend_for_defence_tier =
        valuesOf(Mana_Spend_For_Defence_Tier1, Mana_Spend_For_Defence_Tier2, Mana_Spend_For_Defence_Tier3);
    mana_spend_for_defence_multiplier_tier =
        valuesOf(Mana_Spend_For_Defence_Multiplier_Tier1, Mana_Spend_For_Defence_Multiplier_Tier2,
                 Mana_Spend_For_Defence_Multiplier_Tier3);

    depoly_width_tier = valuesOf(Depoly_Width_Tier_1, Depoly_Width_Tier_2, Depoly_Width_Tier_3);
    depoly_height_modifer = valueOf(Depoly_Y_Modifer);
    depoly_height_deviation = valueOf(Depoly_Y_Deviation);
    defend_height_modifer = valueOf(Defend_Y_Modifer);
    defend_height_deviation = valueOf(Defend_Y_Deviation);
    depoly_interval = valueOf(Depoly_Interval);
    depoly_interval_deviation = valueOf(Depoly_Interval_Deviation);
    // Crossed, and existing files count on it.
    mana_revaluation_tier = valuesOf(Mana_Revaluation_Tier1, Mana_Revaluation_Tier3, Mana_Revaluation_Tier2);
}

float LogicAIManager::valueOf(int key) const {
    const auto found = _dic_ai_config.find(key);
    return found == _dic_ai_config.end() ? 0 : found->second;
}

LogicAIManager::ByTier LogicAIManager::valuesOf(int tier1_key, int tier2_key, int tier3_key) const {
    return {valueOf(tier1_key), valueOf(tier2_key), valueOf(tier3_key)};
}

int LogicAIManager::depoly_width_cur_tier() const {
    return toInt32(zeroUnless(depoly_width_tier, _owner.getTier()));
}

// A tier outside 1 to 3 takes the nearest one's population, so tier 5 is reckoned as tier 3.
float LogicAIManager::heroManaValue(int tier) const {
    return ai::quotient(getHeroPopulationByTier(tier), ai_mana_capacity_ratio);
}

// ---- weighing the opponent, and armies

LogicMatchCardDeck& LogicAIManager::getTopEnemyCardDeck() const {
    // Needs a brain on the other team; getUserBrain gives null without one.
    return _owner.getUserBrain()->getCardDeck();
}

// Each unit of the right medium counts towards both weenie and not weenie, in opposite shares. A
// grade of 2 gives (6 - 2) / 5 = 0.8 for a weenie kind and 2 / 5 = 0.4 for the other, each times
// the weight of the opponent's tier.
float LogicAIManager::calcPlayerWeightSum(int kind) const {
    const Cards& cards = getTopEnemyCardDeck().getCards();
    float sum = 0;
    for (int slot = 0; slot < LogicAIConst::deck_slots && slot < std::ssize(cards); ++slot) {
        const Row<RefActor> row = cards[slot] ? cards[slot]->getRefActor() : nullptr;
        if (!row || !row->ref_ai_card_pick || row->is_air_unit != ai::isAir(kind)) continue;
        const float grade = row->ref_ai_card_pick->hp_grade;
        sum += (ai::isWeenie(kind) ? 6 - grade : grade) / 5 * ai::tierWeight(*row, _owner.getUserBrain()->getTier());
    }
    return sum;
}

// A hero is valued by the tier of its own side, which is why the callers pass different tiers;
// other actors count their training cost.
int LogicAIManager::manaValue(const LogicActor& actor, int hero_tier) const {
    return actor.isHero() ? toInt32(heroManaValue(hero_tier)) : actor.getRefData().training_cost;
}

// Adds to what costs already holds, so the caller sets the start values and may sum several lists.
// Actors on their way back are left out.
void LogicAIManager::addOpponentsManaCost(ai::ByKind<int>& costs, const LogicActorList& opponents) const {
    for (const LogicActor* actor : opponents)
        if (const auto& pick = actor->getRefData().ref_ai_card_pick; pick && !actor->isReturning())
            costs[ai::kindOf(actor->isAirUnit(), *pick)] += manaValue(*actor, _owner.getUserBrain()->getTier());
}

// The whole cost goes to a single kind, so that no defender is counted twice; one that counters
// nothing adds nothing.
void LogicAIManager::addDefenderManaCost(ai::ByKind<int>& costs, const LogicActorList& defenders) const {
    for (const LogicActor* actor : defenders) {
        const auto& pick = actor->getRefData().ref_ai_card_pick;
        if (const int kind = pick ? ai::firstCounteredKind(*pick) : -1; kind != -1)
            costs[kind] += manaValue(*actor, _owner.getTier());
    }
}

// ---- weighing the own hand

LogicAIManager::Cards LogicAIManager::getHand() const {
    const LogicMatchCardDeck& deck = _owner.getCardDeck();
    Cards hand = deck.getViewCards();
    // Cut to the slots in use before the empty ones go. With four slots and A, none, B, C, D the
    // hand is A, B, C; erasing first would let D in. The max keeps a negative count from turning
    // into a huge size.
    hand.resize(std::max(deck.getUseSlotCount(), 0));
    std::erase(hand, nullptr);
    return hand;
}

LogicAIManager::Cards LogicAIManager::getHandUnits() const {
    return ai::allThat(getHand(), isReadyUnit);
}

LogicAIManager::Cards LogicAIManager::getViewCards() const {
    return dearestFirst(getHandUnits());
}

LogicAIManager::Cards LogicAIManager::getVaildCardByAIType() const {
    // The sorted units are captured once, so both thresholds judge the same cards.
    const auto counterCards = [units = getViewCards()](float least_product) {
        return ai::allThat(units, [&](const auto& card) {
            const auto& pick = card->getRefActor()->ref_ai_card_pick;
            return pick && ai::firstCounteredKind(*pick, least_product) != -1;
        });
    };
    const Cards good = counterCards(ai::good_counter);
    // The lower threshold is tried only when no card reaches the higher one; the result may still
    // be empty.
    return good.empty() ? counterCards(weak_counter) : good;
}

float LogicAIManager::getAIWeightSumByAIType(int type, int tier) const {
    const float sum = ai::sumOf(getHandUnits(), [&](const auto& card) {
        const auto& pick = card->getRefActor()->ref_ai_card_pick;
        return pick && ai::counters(*pick, type) ? pick->GetTierWeight(tier) : 0.0f;
    });
    // An empty hand, or one without a counter, gives 1, so a caller can divide by the result. A
    // small sum such as 0.5 is returned as it is.
    return sum > 0 ? sum : 1;
}

float LogicAIManager::getVaildValueByCard(const LogicMatchCard& card, int tier, int type) {
    const RefActor& row = *card.getRefActor();
    // The pick is dereferenced only when the weight is above 0, so this relies on tierWeight
    // giving no more than 0 for a row without one.
    return ai::tierWeight(row, tier) > 0 ? ai::counterProduct(*row.ref_ai_card_pick, type) : 0;
}

ai::ByKind<float> LogicAIManager::getVaildCompareValue(int tier) const {
    ai::ByKind<float> best;
    best.fill(weak_counter);
    // Goes through the view cards without the cut to the used slots that getHand makes.
    for (const auto& card : ai::allThat(_owner.getCardDeck().getViewCards(), isReadyUnit))
        for (int kind = 0; kind < ai::Kind::count; ++kind)
            best[kind] = std::clamp(getVaildValueByCard(*card, tier, kind), best[kind], ai::good_counter);
    // The clamp doubles as a maximum: its lower bound is the best so far. Products of 2.5, 1.5 and
    // 9 take a kind from 0.1 to 2.5, leave it there, then raise it to the cap of good_counter.
    return best;
}

}  // namespace tarnhold

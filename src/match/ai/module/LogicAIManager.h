#pragma once

#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "match/ai/graph/LocalAIData.h"
#include "match/ai/module/UnitKinds.h"
#include "match/field/LogicField.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

class LogicAINodeLogic;

// The data of one bot: its graphs, the tuning values of its present configuration, and how it weighs cards and armies.
// A file that is missing or damaged is logged and left out.
class LogicAIManager : public AIPopulationConfig {
public:
    using Cards = std::vector<Shared<LogicMatchCard>>;
    using ByTier = std::array<float, 3>;

    explicit LogicAIManager(LogicAIModule& owner) : _owner(owner) {}
    virtual ~LogicAIManager() = default;

    // Graphs.
    void LoadAILogicData();
    void LoadAINode(const std::string& node_name, std::string_view json_data);
    // Moves each graph by one node at most.
    void ProcessAINode();
    void RemoveNodeLogic(LogicAINodeLogic& logic);
    void RemoveAllAIData();
    const std::vector<Shared<LogicAINodeLogic>>& getLogics() const { return _list_ai_logic; }
    // none unless the bot plays by files of the package
    const std::optional<LocalAIData>& getLocalData() const { return _local_data; }

    // Configurations. The server's count from 1, the package's from 0; false when the package has no such name.
    bool changeConfig(int number);
    // An error, and no change, for a text that is no configuration or has a key twice.
    void LoadAIConfig(const std::string& c_name, std::string_view json_data);
    virtual void UpdateAIConfig();
    // 0 when absent
    float GetConfigValue(std::string_view key) const { return valueOf(hash31(key)); }

    float getManaRevaluationTier(int tier) const { return nearestOf(mana_revaluation_tier, tier); }
    float getHeroPopulationByTier(int tier) const { return nearestOf(ai_config_ref_hero_population, tier); }
    float getManaSpendAttack(int tier) const { return firstUnless(mana_spend_for_attack_tier, tier); }
    float getManaSpendAttackMultiplier(int tier) const {
        return firstUnless(mana_spend_for_attack_multiplier_tier, tier);
    }
    float getManaSpendMultiplier(int tier) const { return firstUnless(mana_spend_for_defence_multiplier_tier, tier); }
    int depoly_width_cur_tier() const;
    // what a hero counts for, in mana
    float heroManaValue(int tier) const;
    // For a tier that doesn't exist: the nearest one's, the first one's, 0.
    static float nearestOf(const ByTier& values, int tier) { return values[std::clamp(tier, 1, 3) - 1]; }
    static float firstUnless(const ByTier& values, int tier) { return values[tier == 2 || tier == 3 ? tier - 1 : 0]; }
    static float zeroUnless(const ByTier& values, int tier) { return tier >= 1 && tier <= 3 ? values[tier - 1] : 0; }

    // The opponent's deck: how much of each kind it may bring.
    LogicMatchCardDeck& getTopEnemyCardDeck() const;
    float calcPlayerWeightSum(int kind) const;
    float CalcPlayerGroundWeenieWeightSum() const { return calcPlayerWeightSum(ai::Kind::ground_weenie); }
    float CalcPlayerGroundNotWeenieWeightSum() const { return calcPlayerWeightSum(ai::Kind::ground_not_weenie); }
    float CalcPlayerAirWeenieWeightSum() const { return calcPlayerWeightSum(ai::Kind::air_weenie); }
    float CalcPlayerAirNotWeenieWeightSum() const { return calcPlayerWeightSum(ai::Kind::air_not_weenie); }

    // Armies, in mana: opponents by the kind that they are, defenders by the first that they counter.
    void addOpponentsManaCost(ai::ByKind<int>& costs, const LogicActorList& opponents) const;
    void addDefenderManaCost(ai::ByKind<int>& costs, const LogicActorList& defenders) const;

    // The own hand.
    Cards getHand() const;
    Cards getHandUnits() const;  // those that are unlocked
    Cards getViewCards() const;  // the same, the dearest first
    // Those that counter some kind, or else those that can fight one at all; the dearest first.
    Cards getVaildCardByAIType() const;
    // Of the cards that counter the kind; never 0.
    float getAIWeightSumByAIType(int type, int tier) const;
    static float getVaildValueByCard(const LogicMatchCard& card, int tier, int type);
    // The best counter in the hand, from 0.1 to 4.
    ai::ByKind<float> getVaildCompareValue(int tier) const;

    std::string config_name;
    ByTier ai_config_weak_troops_tier{}, ai_config_weak_troops_hero_tier{};
    ByTier mana_spend_for_attack_tier{}, mana_spend_for_attack_multiplier_tier{};
    ByTier mana_spend_for_defence_tier{}, mana_spend_for_defence_multiplier_tier{};
    float mana_spend_for_defence = 0, mana_spend_for_defence_multiplier = 0;
    ByTier depoly_width_tier{};  // cells
    float depoly_height_modifer = 0, depoly_height_deviation = 0;
    float defend_height_modifer = 0, defend_height_deviation = 0;
    float depoly_interval = 0, depoly_interval_deviation = 0;  // frames
    ByTier mana_revaluation_tier{};

protected:
    virtual Shared<LogicAINodeLogic> makeAINodeLogic() const;
    float valueOf(int key) const;
    ByTier valuesOf(int tier1_key, int tier2_key, int tier3_key) const;

    LogicAIModule& _owner;

private:
    void loadGraph(const std::string& name, const std::function<std::string()>& read);
    void loadConfig(const std::string& name, const std::function<std::string()>& read);
    int manaValue(const LogicActor& actor, int hero_tier) const;

    std::vector<Shared<LogicAINodeLogic>> _list_ai_logic;
    std::unordered_map<int, float> _dic_ai_config;  // by the hash of the name
    std::optional<LocalAIData> _local_data;
};

}  // namespace tarnhold

/*
 * Declares three developer panels and the rows they are built from. The defence and attack panels
 * are filled from outside: an update call first, then the register calls, with outlines drawn in
 * onFrame. The card panel finds both brains itself when a training match is prepared. The panels
 * keep pointers into the running match, so CleanUpBattle has to run before that data goes away.
 */
#pragma once

#include "core/text/Format.h"
#include "ui/shared/UISingletonBattle.h"

// For developers: the tables by which a bot chooses cards, and how it defends and attacks.

namespace tarnhold {

class LogicAIFieldStatus_Defense;
class LogicAIFieldStatus_Offense;
class LogicAINodeLogic;
struct RefAIDistrictForAttack;

// A row of numbers, perhaps with a name.
class AIDebugOffenceLogic_CardInfo : public Component {
public:
    // May be missing; names are then dropped without notice.
    Ref<Text> txt_cardname;
    std::vector<Ref<Text>> txt_values;

    // Empties the numbers and keeps the name; clearAll empties both.
    void clear();
    void clearAll();
    void registerCardValue(int index, const std::string& value);
    void registerCardName(const std::string& name);

    FIELDS(AIDebugOffenceLogic_CardInfo, txt_cardname, txt_values)
};

// The rows of one lane. Those beyond them are ignored.
class AIDebugCellItem : public Component {
public:
    std::vector<Ref<AIDebugOffenceLogic_CardInfo>> items;

    void clear();
    void clearAll();
    // An unknown row is ignored, but an unknown column throws.
    void registerValue(int rowIndex, int columnIndex, const std::string& value);
    void registerRowName(int rowIndex, const std::string& name);

    FIELDS(AIDebugCellItem, items)
};

// Shows a table of figures for each lane and another for its cards. The tables change through the
// register calls, the outlines through updateAIDebug.
class UIAIDebug_DefenseLogic : public UISingletonBattle<UIAIDebug_DefenseLogic> {
public:
    // Switched off and on again at each update, so that it plays from the start.
    Ref<Node> effect;
    // Both are indexed by lane. Names can be set in cellCardItems alone.
    std::vector<Ref<AIDebugCellItem>> cellItems, cellCardItems;

    void InitSingleton() override;
    void CleanUpBattle() override;
    // Starts a new set of targets and keeps both addresses. It doesn't empty the tables; clear
    // does.
    void updateAIDebug(const LogicAIFieldStatus_Defense& ai_field_status_defesnse,
                       const LogicDominationData& domination_data);
    void clear();
    void clearAll();
    void registerCellInfo(int cellIndex, int rowIndex, int columnIndex, FormatArgument value);
    void registerCellCardInfo(int cellIndex, int rowIndex, int columnIndex, FormatArgument value);
    void registerCellCardName(int cellIndex, int rowIndex, int refID);
    // Adds a box to the present set, so several targets can be shown together. The index plays no
    // part.
    void registerTargetPostion(int index, Ptr<LogicActor> logic_actor);
    // Outlines the lanes and their targets on the field.
    void onFrame() override;

    FIELDS(UIAIDebug_DefenseLogic, effect, cellItems, cellCardItems)

private:
    // World positions of the corners of one target box, fixed when the target is registered.
    struct Vectors {
        Float3 vLT, vRT, vLB, vRB;
    };

    // Null between battles, which is what onFrame tests. It is set and reset together with
    // _domination_data.
    Ptr<const LogicAIFieldStatus_Defense> _ai_field_status_defesnse;
    Ptr<const LogicDominationData> _domination_data;
    std::vector<Vectors> _list_vectors;
};

// Shows how the bot shares out mana for an attack, and on which district. Each updateAIInfo begins
// by clearing the last round.
class UIAIDebug_OffenseLogic : public UISingletonBattle<UIAIDebug_OffenseLogic> {
public:
    Ref<Node> effect;
    std::vector<Ref<AIDebugOffenceLogic_CardInfo>> cardInfos;
    Ref<Text> txt_attack_dist, txt_cur_mana, txt_mana_formula, txt_last_use_mana, txt_total_weenie_cost;
    // One text for each kind of unit, in the order of the scores given to updateAIInfo.
    std::array<Ref<Text>, 4> txt_weenie_costs, txt_defense_mana;

    void InitSingleton() override;
    void CleanUpBattle() override;
    void updateAIInfo(int target_cell, const std::array<int, 4>& list_action_score, const LogicAIModule& ai_module,
                      const LogicAINodeLogic& logic_owner, const LogicAIFieldStatus_Offense& ai_field_status,
                      const LogicDominationData& dominationData);
    void clear();
    void clearAll();
    void registerCardName(int cardIndex, const std::string& name);
    void registerCardInfo(int cardIndex, int valueIndex, FormatArgument value);
    // The rows in which flyers and others land.
    void registerSpawnWidth(std::array<int, 2> spawn_width, std::array<int, 2> spawn_height) {
        // Flyers come first in the pair, then the others. The next clear forgets it, so this has
        // to follow updateAIInfo.
        _target_spawn_height = spawn_height;
    }
    // Outlines the district and those rows on the field.
    void onFrame() override;

    FIELDS(UIAIDebug_OffenseLogic, effect, cardInfos, txt_attack_dist, txt_cur_mana, txt_mana_formula,
           txt_last_use_mana, txt_total_weenie_cost, txt_weenie_costs, txt_defense_mana)

private:
    // Doubles as the sign that there is something to draw; clear empties it.
    Row<RefAIDistrictForAttack> _refAIDist;
    Ptr<const LogicDominationData> _domination_data;
    std::optional<std::array<int, 2>> _target_spawn_height;
};

// One card of a deck with its weight and its four attack scores.
class AIDebug_RegisterCardItem : public Component {
public:
    Ref<Text> txt_name, txt_weight, txt_groundWeenie, txt_ground_NotWeenie, txt_airWeenie, txt_air_NotWeenie;

    // The scores go by kind of unit.
    void Setup(const RefActor& refActor, float weight, const std::array<float, 4>& scores);
    void Reset();

    FIELDS(AIDebug_RegisterCardItem, txt_name, txt_weight, txt_groundWeenie, txt_ground_NotWeenie, txt_airWeenie,
           txt_air_NotWeenie)

private:
    // The one place that knows the labels, shared by Setup and Reset: name, weight, then the
    // scores by kind.
    void show(const std::array<std::string, 6>& values);
};

// The weights of both decks of a training match.
class UIAIDebug_RegisterCard : public UISingletonBattle<UIAIDebug_RegisterCard> {
public:
    Ref<Text> txt_userTier, txt_aiTier;
    // Six slots, matching the six that are judged in a deck; the index is the deck slot.
    std::array<Ref<AIDebug_RegisterCardItem>, 6> cardItem_User, cardItem_AI;
    // Indexed by ai::Kind and refreshed in onFrame, while the items above wait for
    // RefreshMatchBrain.
    std::array<Ref<Text>, 4> txt_totalWeight, txt_aiActionScore;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void CleanUpBattle() override;
    // Opens in a training match and hides in others.
    void Show() override;
    void onFrame() override;
    // 0: the player's deck
    void RefreshMatchBrain(int brainIndex);

    FIELDS(UIAIDebug_RegisterCard, txt_userTier, txt_aiTier, cardItem_User, cardItem_AI, txt_totalWeight,
           txt_aiActionScore)
    BUTTONS(UIAIDebug_RegisterCard, RefreshMatchBrain)

private:
    void resetItems();
    void UpdateUserTotalWeight();
    void UpdateAIActionScore();
    bool isTraining() const;

    // Both come from the room in PrepareBattle and are null after CleanUpBattle. The player's is
    // derived from the bot's.
    Ptr<LogicMatchBrain> _matchBrain_User, _matchBrain_AI;
};

}  // namespace tarnhold

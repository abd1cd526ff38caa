/*
 * Declares a panel with one cell for each lane and the texts for the bot's state, target and card
 * verdicts. A refresh goes through updateAIInfo, which fills the cells through their register
 * methods; clear empties both levels.
 */
#pragma once

#include "match/ai/coop/LogicCoopAIFieldStatus.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// The actors that face each other in one lane.
class CoopDebug_CellInfo : public Component {
public:
    using ByKind = std::array<int, 4>;

    Ref<Text> txt_opponent_names, txt_defender_names, txt_total_action_score;
    // Indexed by kind: ground weenie, other ground, air weenie, other air.
    std::array<Ref<Text>, 4> txt_opponent_mana_cost, txt_defender_mana_cost, txt_cell_action_score;

    void clear();
    void registerOpponents(const LogicActorList& actors, const ByKind& costs);
    void registerDefenders(const LogicActorList& actors, const ByKind& costs);
    void registerActionScore(const ByKind& scores);
    static std::string getNames(const LogicActorList& actors);

    FIELDS(CoopDebug_CellInfo, txt_opponent_names, txt_defender_names, txt_total_action_score, txt_opponent_mana_cost,
           txt_defender_mana_cost, txt_cell_action_score)
};

// For developers: which lane the bot of a co-op match would defend now, and with which card.
class UICoopAIDebug : public UISingletonBattle<UICoopAIDebug> {
public:
    // Hidden by InitSingleton and flashed at each refresh.
    Ref<Node> effect;
    Ref<Text> txt_ai_mana, txt_ai_cards, txt_target_cell, txt_target_weenie;
    Ref<Text> txt_selected_cards, txt_anti_groundWeeine, txt_anti_airWeenie, txt_last_card;
    // The index is the lane number that txt_target_cell shows. clear dereferences each entry, so
    // none may be empty.
    std::vector<Ref<CoopDebug_CellInfo>> cellInfos;
    // One verdict for each card in deck order; there may be fewer texts than judged cards.
    std::vector<Ref<Text>> txt_card_result;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void CleanUpBattle() override;
    void clear();
    void updateAIInfo(const LogicAIModule& module, LogicCoopAIFieldStatus& status);

    FIELDS(UICoopAIDebug, effect, txt_ai_mana, txt_ai_cards, txt_target_cell, txt_target_weenie, txt_selected_cards,
           txt_anti_groundWeeine, txt_anti_airWeenie, txt_last_card, cellInfos, txt_card_result)

private:
    using Cards = std::vector<Shared<LogicMatchCard>>;

    void showBrain(const LogicAIModule& module);
    // Answers those that could be played against the kind.
    Cards judgeCards(const LogicAIModule& module, int kind);
    // Each candidate must have AI pick data, which judgeCards ensures. Also writes the two
    // anti-weenie texts.
    Cards bestOf(const Cards& candidates, const LogicActorList& targets);
};

}  // namespace tarnhold

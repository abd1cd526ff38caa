/*
 * Shows developers how the co-op bot's lane scores lead to a target and a card. updateAIInfo
 * drives each refresh: it empties the panel, writes the mana and the deck, fills one cell for each
 * lane, and takes the lane with the highest total and the highest kind within it. judgeCards then
 * writes a verdict for the cards and passes on the playable ones, which bestOf narrows down before
 * one is drawn at random. The texts are the only record of a refresh, so each stage leaves blank
 * what it does not reach.
 */
#include "ui/battle/debug/UICoopAIDebug.h"

#include "core/util/Util.h"
#include "match/ai/graph/AIConst.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/field/LogicField.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/debug/DebugTexts.h"

namespace tarnhold {

void CoopDebug_CellInfo::clear() {
    blank(std::array{txt_opponent_names, txt_defender_names, txt_total_action_score});
    for (const auto* texts : {&txt_opponent_mana_cost, &txt_defender_mana_cost, &txt_cell_action_score}) blank(*texts);
}

void CoopDebug_CellInfo::registerOpponents(const LogicActorList& actors, const ByKind& costs) {
    txt_opponent_names->text = getNames(actors);
    showByKind(txt_opponent_mana_cost, costs);
}

void CoopDebug_CellInfo::registerDefenders(const LogicActorList& actors, const ByKind& costs) {
    txt_defender_names->text = getNames(actors);
    showByKind(txt_defender_mana_cost, costs);
}

void CoopDebug_CellInfo::registerActionScore(const ByKind& scores) {
    showByKind(txt_cell_action_score, scores);
    txt_total_action_score->text = std::to_string(ai::totalOf(scores));
}

std::string CoopDebug_CellInfo::getNames(const LogicActorList& actors) {
    // Actors of one id are merged into a single entry, so two of one unit and one of another give
    // "A(2마리), B(1마리), " with the separator kept at the end. An empty list gives an empty string.
    OrderedMap<int, int> counts;
    for (const LogicActor* actor : actors) ++counts[actor->getRefData().id];
    std::string names;
    for (const auto& [id, count] : counts) names += formatText("{0}({1}마리), ", StringManager::GetName(id), count);
    return names;
}

void UICoopAIDebug::InitSingleton() {
    UISingletonBattle::InitSingleton();
    hideEach(node(), effect);
}

void UICoopAIDebug::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    if (getMatchType() != GameConst::MatchType::co_op_pve) Hide();
}

void UICoopAIDebug::CleanUpBattle() {
    UISingletonBattle::CleanUpBattle();
    clear();
}

void UICoopAIDebug::clear() {
    blank(std::array{txt_ai_mana, txt_ai_cards, txt_target_cell, txt_target_weenie, txt_selected_cards, txt_last_card,
                     txt_anti_groundWeeine, txt_anti_airWeenie});
    blank(txt_card_result);
    for (const auto& lane : cellInfos) lane->clear();
}

void UICoopAIDebug::updateAIInfo(const LogicAIModule& module, LogicCoopAIFieldStatus& status) {
    constexpr int whole_columns = AIConst::ProcessType::Coop_NormalOffense;
    constexpr std::array kind_names{"지상 위니", "지상 비위니", "공중 위니", "공중 비위니"};
    // Clearing comes first because the code below may return early; the target and card texts
    // would otherwise still show the result of the previous refresh.
    clear();
    flash(effect);
    showBrain(module);

    // The same column mode goes to the scoring and to getTargetActors, so the opponents listed in
    // a cell are gathered on the same terms as its score.
    const auto scores = status.scoreLanes(whole_columns);
    const auto targetsOf = [&](std::size_t lane) {
        return status.cells()[lane].getTargetActors(whole_columns,
                                                    module.getField().getOpponentActorList(module.getTeamType()));
    };
    // The smaller size bounds the loop, as the panel may have fewer cells than there are lanes. A
    // lane without a cell is not drawn but can still be chosen as the target below.
    for (std::size_t i = 0; i < std::min(scores.size(), cellInfos.size()); ++i) {
        const LogicActorList defenders =
            status.cells()[i].getDefenseActors(module.getField().getActorList(module.getTeamType()));
        cellInfos[i]->registerOpponents(targetsOf(i), LogicCoopAIFieldStatus_Cell::opponentCosts(targetsOf(i)));
        cellInfos[i]->registerDefenders(defenders, LogicCoopAIFieldStatus_Cell::defenderCosts(defenders));
        cellInfos[i]->registerActionScore(scores[i]);
    }
    // Of equal totals the first lane wins: totals of 3, 7 and 7 give lane 1.
    const auto worst = std::ranges::max_element(scores, {}, ai::totalOf);
    // The test for end() must stay on the left, since an empty score list has no element to
    // dereference. When no lane has a total above zero there is no target, and the remaining texts
    // stay blank.
    if (worst == scores.end() || ai::totalOf(*worst) <= 0) return;

    // Both are indexes from zero. Scores of {0, 4, 4, 1} give kind 1, again the first of equals,
    // which is "지상 비위니" in kind_names.
    const int lane = static_cast<int>(worst - scores.begin()),
              kind = static_cast<int>(std::ranges::max_element(*worst) - worst->begin());
    txt_target_cell->text = std::to_string(lane);
    txt_target_weenie->text = kind_names[kind];
    const Cards best = bestOf(judgeCards(module, kind), targetsOf(lane));
    // The draw is made anew in each refresh, so the same state can name different cards when
    // several remain.
    if (!best.empty())
        txt_last_card->text =
            StringManager::GetName(best[Util::IntRandom(0, static_cast<int>(best.size()) - 1)]->getRefId());
}

void UICoopAIDebug::showBrain(const LogicAIModule& module) {
    txt_ai_mana->text = std::to_string(module.getMana().toInt());
    txt_ai_cards->text.clear();
    // Empty slots are skipped here and the listing goes on, whereas judgeCards stops at the first
    // one.
    for (const auto& card : Cards(module.getCardDeck().getViewCards()))
        if (card)
            txt_ai_cards->text +=
                formatText("{0}(cost:{1}), ", StringManager::GetName(card->getRefId()), card->getTrainingCost());
}

UICoopAIDebug::Cards UICoopAIDebug::judgeCards(const LogicAIModule& module, int kind) {
    Cards cards = module.getCardDeck().getViewCards(), candidates;
    // One card more than the usable slots is judged: with 4 slots, 5 cards. A shorter list is
    // padded with null entries, and the loop below ends at the first of them.
    cards.resize(module.getCardDeck().getUseSlotCount() + 1);
    for (std::size_t i = 0; i < cards.size() && cards[i]; ++i) {
        const LogicMatchCard& card = *cards[i];
        const auto& pick = card.getRefActor()->ref_ai_card_pick;
        // The first test that fails names the reason, so a locked card that is also too expensive
        // is reported as locked. A card without pick data cannot fail the last test and is dealt
        // with just below.
        const std::string_view refusal = !card.isCharacter()                              ? "(ActorType != Character)"
                                         : card.isLock()                                  ? "(State Lock)"
                                         : !module.canConsumeMana(card.getTrainingCost()) ? "(마나 부족)"
                                         : pick && !ai::counters(*pick, kind)             ? "(상성상 불리한 카드)"
                                                                                          : "";
        // A card that passes but has no pick data gets neither a verdict nor a place among the
        // candidates. bestOf relies on this, as it dereferences the pick data without a check.
        if (refusal.empty() && !pick) continue;
        if (refusal.empty()) candidates.push_back(cards[i]);
        // This follows the push, so a card beyond the last text still counts as a candidate and
        // merely goes without a verdict.
        if (i >= txt_card_result.size()) continue;
        txt_card_result[i]->text =
            StringManager::GetName(card.getRefId()) + std::string(refusal.empty() ? "(선택)" : refusal);
        txt_card_result[i]->color = refusal.empty() ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
    }
    return candidates;
}

// As the bot chooses, but for that it takes any card where the bot would take none.
UICoopAIDebug::Cards UICoopAIDebug::bestOf(const Cards& candidates, const LogicActorList& targets) {
    // With no card or a single one there is nothing to weigh, and both anti-weenie texts stay
    // blank. The same holds when sturdy cards decide the choice below.
    if (candidates.size() < 2) return candidates;
    const Cards sturdy = ai::allThat(candidates, [](const auto& card) {
        return card->getRefActor()->ref_ai_card_pick->hp_grade >= ai::sturdy_grade;
    });
    if (!sturdy.empty()) return sturdy;

    // True if at least one target counters the kind; targets without pick data count as harmless.
    const auto isCountered = [&](int kind) {
        return std::ranges::any_of(targets, [&](const LogicActor* target) {
            const auto& pick = target->getRefData().ref_ai_card_pick;
            return pick && ai::counters(*pick, kind);
        });
    };
    const bool on_ground = isCountered(ai::Kind::ground_weenie), in_air = isCountered(ai::Kind::air_weenie);
    txt_anti_groundWeeine->text = on_ground ? "O" : "X";
    txt_anti_airWeenie->text = in_air ? "O" : "X";
    // Air units are dropped when a target counters air weenies, and the others when one counters
    // ground weenies. With on_ground true and in_air false, only air units remain.
    const Cards safe = ai::allThat(
        candidates, [&](const auto& card) { return !(card->getRefActor()->is_air_unit ? in_air : on_ground); });
    // If the filter drops every card, the whole list is returned, so a non-empty input never gives
    // an empty answer.
    return safe.empty() ? candidates : safe;
}

}  // namespace tarnhold

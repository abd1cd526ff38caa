/*
 * Builds and serves the per-stage lists of the single mode: fixed decks, stage rewards, script
 * lines, tips and waves. Each PostLink_Static gathers its table's rows into a static map through
 * grouped, and the getters look that map up. A getter therefore finds nothing until its type's
 * PostLink_Static has run, and both sides must use the same key formula.
 */
#include "refdata/modes/RefSingleMode.h"

#include <algorithm>
#include <tuple>

namespace tarnhold {

namespace {

// Every row under its group, each group in the order of what `order` gives for a row.
template <class T, class Key, class Order>
OrderedMap<int, Rows<T>> grouped(Key key, Order order) {
    OrderedMap<int, Rows<T>> groups;
    for (const auto& [id, row] : allRows<T>()) groups[key(row->chapter_id, row->stage_id)].push_back(row);
    // The stable sort leaves rows that compare equal in the order in which allRows gave them.
    for (auto& [id, rows] : groups)
        std::stable_sort(rows.begin(), rows.end(), [&](const auto& a, const auto& b) { return order(*a) < order(*b); });
    return groups;
}

}  // namespace

void RefSingleModeDeck::PostLink_Static() {
    _dic_single_stage_user_decks.clear();
    _dic_single_stage_ai_decks.clear();
    // Sorting before the split gives both maps slot order. A card of a third deck_type goes into
    // neither, and a stage gets an entry only once it has a card of that type.
    for (const auto& [key, cards] :
         grouped<RefSingleModeDeck>(StageGroupKey, [](const auto& r) { return r.slot_id; })) {
        for (const auto& card : cards) {
            if (card->deck_type == user_deck_type) _dic_single_stage_user_decks[key].push_back(card);
            if (card->deck_type == ai_deck_type) _dic_single_stage_ai_decks[key].push_back(card);
        }
    }
}

const Rows<RefSingleModeDeck>* RefSingleModeDeck::GetSingleStageUserDeck(int chapter_id, int stage_id) {
    return _dic_single_stage_user_decks.find(StageGroupKey(chapter_id, stage_id));
}
const Rows<RefSingleModeDeck>* RefSingleModeDeck::GetSingleStageAIDeck(int chapter_id, int stage_id) {
    return _dic_single_stage_ai_decks.find(StageGroupKey(chapter_id, stage_id));
}
bool RefSingleModeDeck::GetSingleStageDeck(int chapter_id, int stage_id, const Rows<RefSingleModeDeck>*& user_decks,
                                           const Rows<RefSingleModeDeck>*& ai_decks) {
    // Both outputs are set even when the result is false, so one may be valid while the other is
    // null.
    user_decks = GetSingleStageUserDeck(chapter_id, stage_id);
    ai_decks = GetSingleStageAIDeck(chapter_id, stage_id);
    return user_decks && ai_decks;
}

void RefSingleModeRewardStage::PostLink_Static() {
    // A constant order makes every comparison a tie, so rewards stay in the order of allRows.
    _dic_stage_rewards = grouped<RefSingleModeRewardStage>(StageGroupKey, [](const auto&) { return 0; });
}
const Rows<RefSingleModeRewardStage>* RefSingleModeRewardStage::GetSingleStageRewards(int chapter_id, int stage_id) {
    return _dic_stage_rewards.find(StageGroupKey(chapter_id, stage_id));
}

void RefSingleModeScript::PostLink_Static() {
    dic_script_list = grouped<RefSingleModeScript>(GroupKey, [](const auto& r) { return r.time; });
}
const Rows<RefSingleModeScript>* RefSingleModeScript::GetScriptList(int chapter_id, int stage_id) {
    return dic_script_list.find(GroupKey(chapter_id, stage_id));
}

void RefSingleModeTooltip::PostLink_Static() {
    // false sorts before true, so actor_id 7 with key 9 comes ahead of actor_id 0 with key 2; key
    // decides within each half.
    dic_tips =
        grouped<RefSingleModeTooltip>(GroupKey, [](const auto& r) { return std::tuple(r.actor_id == 0, r.key); });
}
const Rows<RefSingleModeTooltip>* RefSingleModeTooltip::GetStageTips(int chapter_id, int stage_id) {
    return dic_tips.find(GroupKey(chapter_id, stage_id));
}

void RefSingleModeWave::PostLink_Static() {
    // The tuple compares wave first: wave 1, sub-wave 5 comes before wave 2, sub-wave 1.
    _dic_single_group_waves =
        grouped<RefSingleModeWave>(GroupKey, [](const auto& r) { return std::tuple(r.wave, r.sub_wave); });
}
const Rows<RefSingleModeWave>* RefSingleModeWave::GetWaveList(int chapter_id, int stage_id) {
    return _dic_single_group_waves.find(GroupKey(chapter_id, stage_id));
}

}  // namespace tarnhold

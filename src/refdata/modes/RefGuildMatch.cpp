/*
 * Groups the raid tables into static containers and looks rows up in them. Each PostLink_Static
 * empties its container before filling it, so linking again leaves no old or double rows.
 */
#include "refdata/modes/RefGuildMatch.h"

#include <algorithm>

#include "refdata/battle/RefActor.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

void RefGuildMatchRaidAIDeck::PostLink_Static() {
    raid_slot_decks.clear();
    for (const auto& [key, row] : allRows<RefGuildMatchRaidAIDeck>()) {
        const RefActor* actor = RefDataManager::FindRefData<RefActor>(row->card_ref_id);
        // Rows with weight 0, without an actor or with a training cost of 0 are left out. A slot
        // with no other rows gets no entry, so GetRaidSlotDeck returns null for it.
        if (row->weight != 0 && actor && actor->training_cost != 0) raid_slot_decks[row->raid_slot_id].push_back(row);
    }
}

const Rows<RefGuildMatchRaidAIDeck>* RefGuildMatchRaidAIDeck::GetRaidSlotDeck(int raid_slot_id) {
    return raid_slot_decks.find(raid_slot_id);
}

void RefGuildMatchRaidAIWave::PostLink_Static() {
    list_wave.clear();
    for (const auto& [id, row] : allRows<RefGuildMatchRaidAIWave>()) list_wave.push_back(row);
    std::stable_sort(list_wave.begin(), list_wave.end(),
                     [](const auto& a, const auto& b) { return a->wave_id < b->wave_id; });
}

std::string RefGuildMatchRaidMap::MapTitle(const RefGuildMatchRaidMap& map) {
    return StringManager::GetMatchMapName(map.map_id);
}

void RefGuildMatchRaidReward::PostLink_Static() {
    dic_rewards.clear();
    for (const auto& [key, row] : allRows<RefGuildMatchRaidReward>())
        dic_rewards.add(SequenceRewardKey(row->sequence, row->league_ref_id, row->raid_slot_id), row);
}

// Takes the slot before the league, while the key takes the league before the slot.
Row<RefGuildMatchRaidReward> RefGuildMatchRaidReward::FindRewardInfo(int sequence, int raid_slot_id, int league_id) {
    return dic_rewards.get(SequenceRewardKey(sequence, league_id, raid_slot_id));
}

}  // namespace tarnhold

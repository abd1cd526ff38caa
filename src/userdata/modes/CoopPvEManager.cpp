/*
 * Ties the co-op rows to their sync paths and tells whether a deck is complete, measured by the
 * deck size in the reference config.
 */
#include "userdata/modes/CoopPvEManager.h"

#include "core/constants/ConfigKeys.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

CoopPvEManager::CoopPvEManager() {
    // Alone among these, the main row brings a method along, because its remaining times have to
    // become points in time.
    hold("/user/coop/pve", user_coop_pve, &UserCoopPvE::RefreshNextUpdateTime);
    hold("/user/coop/pve/deck", dic_user_coop_pve_deck);
    hold("/user/coop/pve/deck/slot", dic_user_coop_pve_deck_slot);
    hold("/user/coop/pve/record", dic_user_coop_pve_record);
    hold("/user/coop/pve/record/best/deck", dic_user_coop_pve_record_best_deck);
}

bool CoopPvEManager::CheckRedayDeck(int deck_id) const {
    const auto isFilled = [&](const auto& slot) { return slot.deck_id == deck_id && !slot.isEmptyCard(); };
    // If the deck size is 8, seven filled slots fail and eight pass. Slots without a card don't
    // count.
    return std::ssize(findRows(dic_user_coop_pve_deck_slot, isFilled)) >= deckSize();
}

int CoopPvEManager::deckSize() {
    return RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::deck_slot_count);
}

}  // namespace tarnhold

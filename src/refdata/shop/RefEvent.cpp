/*
 * Resolves panels to their events, lists the token panels that haven't ended, and hands the
 * products and bonuses of packages to their schedules. A product or bonus whose schedule isn't
 * found is left out of the lists.
 */
#include "refdata/shop/RefEvent.h"

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

// The panel's id doubles as the event's key, so both tables must use the same id for one event.
Row<RefEventBurning> RefEventPanelBurning::refEventBurning() const {
    return RefDataManager::GetRefData<RefEventBurning>(id);
}
Row<RefEventRuby> RefEventPanelRuby::refEventRuby() const {
    return RefDataManager::GetRefData<RefEventRuby>(id);
}

void RefEventPanelToken::getActiveTokenList(Rows<RefEventPanelToken>& list_token) {
    // Read once, so all panels are judged at the same moment. A panel that ends exactly then is
    // out. The list is added to, not cleared.
    const DateTime now = DateTime::utcNow();
    for (const auto& [id, panel] : allRows<RefEventPanelToken>())
        if (panel->time_show_end > now) list_token.push_back(panel);
}

bool RefEventPanelToken::checkValidPanelEvent() {
    Rows<RefEventPanelToken> active;
    getActiveTokenList(active);
    return !active.empty();
}

void RefEventSequalPackageProduct::PostLink_Static() {
    // Products reach a schedule in the order of allRows; product_sequence isn't used to sort them.
    for (const auto& [key, row] : allRows<RefEventSequalPackageProduct>())
        if (auto* schedule = linking<RefEventSequalPackageSchedule>(row->package_id)) schedule->addProduct(row);
}
void RefEventSequalPackageBonus::PostLink_Static() {
    for (const auto& [key, row] : allRows<RefEventSequalPackageBonus>())
        if (auto* schedule = linking<RefEventSequalPackageSchedule>(row->package_id)) schedule->addBonus(row);
}

}  // namespace tarnhold

/*
 * Keeps the panels on two timelines, one by the event window and one by the show window, each
 * split into waiting and active panels. RefreshActives fills them from the tables;
 * UpdateDateTimeState then moves what is due and tells the handlers. Both lists stay sorted by the
 * time that matters next, so the due ones are at the front.
 */
#include "userdata/events/BurningEventDataManager_Client.h"

#include <algorithm>

#include "core/base/Log.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

using Burning = BurningEventDataManager_Client;

// Takes those off the list whose time has come; it is sorted by that time.
Burning::Panels takeDue(Burning::Panels& panels, DateTime RefEventPanelBurning::* time, DateTime now) {
    // Finds the first time later than now, so a panel due exactly now is taken: of 10, 20 and 30
    // at 20, the first two go.
    const auto rest = std::ranges::upper_bound(panels, now, {}, time);
    Burning::Panels due(panels.begin(), rest);
    panels.erase(panels.begin(), rest);
    return due;
}

// A copy, since a handler may register another one.
void tellPanel(Burning::PanelHandler handler, const Row<RefEventPanelBurning>& panel) {
    if (handler) guarded("burning event", [&] { handler(panel); });
}

}  // namespace

Ptr<Burning> Burning::instance() {
    return userData().keeper<Burning>();
}

void Burning::RegistEventStateHandler(std::function<void()> invalidate, PanelHandler active, PanelHandler deactive) {
    event_invalidate_handler = std::move(invalidate);
    _events.active_handler = std::move(active);
    _events.deactive_handler = std::move(deactive);
}

void Burning::RegistBannerStateChangeHandler(PanelHandler active, PanelHandler deactive) {
    _banners.active_handler = std::move(active);
    _banners.deactive_handler = std::move(deactive);
}

void Burning::UpdateDateTimeState() {
    const DateTime now = DateTime::utcNow();
    // An array rather than a chain of ||, which would stop at the first true and leave the other
    // lists unmoved. Ends go before beginnings, so a panel whose whole window has passed since the
    // last call is begun now and ended at the next.
    const bool moved[] = {_events.endDue(now), _banners.endDue(now), _events.beginDue(now), _banners.beginDue(now)};
    if (std::ranges::count(moved, true) > 0) ++_revision;
}

void Burning::OnDataChanged() {
    // place only appends, so without this a reload would list panels twice.
    for (Timeline* timeline : {&_events, &_banners}) timeline->actives = timeline->reserveds = {};
    RefreshActives();
    if (const auto handler = event_invalidate_handler) handler();
}

bool Burning::HasEventType(int event_show_type) const {
    return std::ranges::any_of(_events.actives, [&](const auto& panel) {
        const auto event = panel->refEventBurning();
        return event && event->burn_type == event_show_type;
    });
}

void Burning::RefreshActives() {
    const DateTime now = DateTime::utcNow();
    const auto panels = allRows<RefEventPanelBurning>();
    if (panels.size() == 0) return;
    for (Timeline* timeline : {&_events, &_banners}) {
        for (const auto& [id, panel] : panels) timeline->place(panel, now);
        timeline->sort();
    }
    ++_revision;
}

void Burning::Timeline::place(const Row<RefEventPanelBurning>& panel, DateTime now) {
    // At exactly its beginning a panel still waits, and beginDue takes it and tells the handler.
    // One already running becomes active untold, and one that has ended is dropped.
    if (now <= (*panel).*begin)
        reserveds.push_back(panel);
    else if (now < (*panel).*end)
        actives.push_back(panel);
}

void Burning::Timeline::sort() {
    std::ranges::stable_sort(actives, {}, end);
    std::ranges::stable_sort(reserveds, {}, begin);
}

bool Burning::Timeline::endDue(DateTime now) {
    const Panels ended = takeDue(actives, end, now);
    for (const auto& panel : ended) tellPanel(deactive_handler, panel);
    return !ended.empty();
}

bool Burning::Timeline::beginDue(DateTime now) {
    const Panels begun = takeDue(reserveds, begin, now);
    for (const auto& panel : begun) {
        // Put in by its end, as takeDue needs: 20 goes between 10 and 30. It is listed before the
        // handler runs, which thus finds it active.
        actives.insert(std::ranges::upper_bound(actives, (*panel).*end, {}, end), panel);
        tellPanel(active_handler, panel);
    }
    return !begun.empty();
}

}  // namespace tarnhold

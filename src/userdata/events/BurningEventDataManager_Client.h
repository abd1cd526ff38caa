#pragma once

#include <functional>

#include "refdata/shop/RefEvent.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

// Follows the burning events, which raise gold and tokens for a while, and their banners through time.
class BurningEventDataManager_Client : public UserDataKeeper {
public:
    using Panels = Rows<RefEventPanelBurning>;
    using PanelHandler = std::function<void(const Row<RefEventPanelBurning>& panel)>;

    static Ptr<BurningEventDataManager_Client> instance();
    BurningEventDataManager_Client() { RefreshActives(); }

    // In place of those that were registered before.
    void RegistEventStateHandler(std::function<void()> invalidate, PanelHandler active, PanelHandler deactive);
    void RegistBannerStateChangeHandler(PanelHandler active, PanelHandler deactive);

    // The lobby's call, once a second.
    void UpdateDateTimeState();
    // The server has pushed new tables.
    void OnDataChanged();

    int revision() const { return _revision; }
    Panels GetEventActives() const { return _events.actives; }
    Panels GetBannerActives() const { return _banners.actives; }
    bool HasEventType(int event_show_type) const;

    // Each is an error without such a panel.
    DateTime next_active_end_time() const { return _events.actives.at(0)->time_event_end; }
    DateTime next_active_reserve_time() const { return _events.reserveds.at(0)->time_event_beg; }
    DateTime next_banner_end_time() const { return _banners.actives.at(0)->time_show_end; }
    DateTime next_banner_reserve_time() const { return _banners.reserveds.at(0)->time_show_beg; }

private:
    // The panels by one of their two windows of time.
    struct Timeline {
        using Time = DateTime RefEventPanelBurning::*;
        Time begin, end;
        Panels actives = {};    // by their ends
        Panels reserveds = {};  // by their beginnings
        PanelHandler active_handler = {}, deactive_handler = {};

        void place(const Row<RefEventPanelBurning>& panel, DateTime now);
        void sort();
        // Both tell whether a panel has moved.
        bool endDue(DateTime now);
        bool beginDue(DateTime now);
    };

    void RefreshActives();

    Timeline _events{&RefEventPanelBurning::time_event_beg, &RefEventPanelBurning::time_event_end};
    Timeline _banners{&RefEventPanelBurning::time_show_beg, &RefEventPanelBurning::time_show_end};
    std::function<void()> event_invalidate_handler;
    int _revision = -1;
};

}  // namespace tarnhold

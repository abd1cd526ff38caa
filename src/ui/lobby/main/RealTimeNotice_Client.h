#pragma once

#include <deque>
#include <string>

#include "core/base/OrderedMap.h"
#include "engine/Names.h"
#include "engine/objects/ComponentSingleton.h"

namespace tarnhold {

// Asks for the operators' announcements now and then, and shows them line by line over any screen.
class RealTimeNotice_Client : public ComponentSingleton<RealTimeNotice_Client> {
public:
    static Ref<RealTimeNotice_Client> instance() { return Instance(); }

    // After each login.
    void Init();
    void RefreshData() { _next_update_time = 0; }
    // Takes the lines of the announcements that have come.
    void SetNotice();

    void onFrame() override;

private:
    void showNextLine();
    void query();
    void chooseGroup();
    bool isGroupDue() const;

    OrderedMap<std::int64_t, std::deque<std::string>> _dic_notice;  // by the ticks of their end time
    std::int64_t _current_end_time = 0;                             // 0: no group is being shown
    double _next_update_time = 0, _show_delay = 0;                  // game time
};

}  // namespace tarnhold

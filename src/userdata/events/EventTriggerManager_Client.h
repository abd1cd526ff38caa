/*
 * Puts the server's timed switches on the clock. SetupTrigger wraps each shared row in an
 * RTSEventTrigger, which then tells by itself how long it has to its beginning and end; the
 * manager keeps these by the row's key.
 */
#pragma once

#include "core/util/Util.h"
#include "userdata/events/ClientEventTrigger.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

struct UserEmail;

// A trigger on the clock.
class RTSEventTrigger {
public:
    // The ticks are added to the present time, so a late build shifts the window: an end tick of
    // 60000, wrapped 5 seconds after login, ends 65 seconds after it.
    explicit RTSEventTrigger(Shared<ClientEventTrigger> trigger)
        : _event_trigger(std::move(trigger)),
          _begin_time(Util::FutureFromNow(_event_trigger->begin_time_tick)),
          _end_time(Util::FutureFromNow(_event_trigger->end_time_tick)) {}

    const Shared<ClientEventTrigger>& event_trigger() const { return _event_trigger; }
    TimeSpan remain_begin_time() const { return timeUntil(_begin_time); }
    TimeSpan remain_end_time() const { return timeUntil(_end_time); }
    bool isActive() const { return remain_begin_time() <= TimeSpan() && remain_end_time() > TimeSpan(); }

private:
    // Must stay declared before the times: members are initialised in this order, and the times
    // read their ticks through it.
    Shared<ClientEventTrigger> _event_trigger;
    DateTime _begin_time, _end_time;
};

class EventTriggerManager_Client : public UserDataKeeper {
public:
    static Ptr<EventTriggerManager_Client> instace();

    // At each login, once the shared lists are stored.
    void Init() { SetupTrigger(); }
    void SetupTrigger();

    Shared<RTSEventTrigger> GetEventTrigger(int type) const { return _dic_event_trigger.get(type); }
    const RowMap<RTSEventTrigger>& dic_event_trigger() const { return _dic_event_trigger; }
    RowList<RTSEventTrigger> list_event_trigger() const { return rowsIn(_dic_event_trigger); }
    // The address that the player has registered for an event, or none.
    Shared<UserEmail> GetUserEmail(int type) const;

private:
    RowMap<RTSEventTrigger> _dic_event_trigger;
};

}  // namespace tarnhold

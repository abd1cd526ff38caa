/*
 * Declares the base of a shot in flight: its launch context, its current position, the segment
 * that views interpolate, and an event bridge of its own. The flight is split into virtual steps,
 * so that a kind replaces just the part that differs, as the chain shot does with arrival and the
 * meteor with doStep. The manager holds shots through shared pointers and finds them by pointer
 * when they leave.
 */
#pragma once

#include <memory>

#include "match/actors/combat/LogicProjectileContext.h"
#include "match/sim/LogicEventBridge.h"

namespace tarnhold {

class LogicProjectileManager;

// Flies to where its target stood at launch, and hits on arrival.
class LogicProjectile : public std::enable_shared_from_this<LogicProjectile> {
public:
    // what a view interpolates
    struct FlightInfo {
        int segment_index = 0;
        Vector2 begin, end;
        IntFloat ratio;
    };

    LogicProjectile() = default;
    // Removal from the manager compares pointers, so a copy would be another shot that the manager
    // doesn't know.
    LogicProjectile(const LogicProjectile&) = delete;
    LogicProjectile& operator=(const LogicProjectile&) = delete;
    virtual ~LogicProjectile() = default;

    virtual void spawn(LogicProjectileContext ctx, LogicProjectileManager& manager);
    virtual void doStep();

    int getSpawnFrame() const { return _spawn_frame; }
    Vector2 getCurrentPos() const { return _current_pos; }
    const FlightInfo& getFlightInfo() const { return _flight_info; }
    const LogicProjectileContext& GetContext() const { return _ctx; }
    LogicEventBridge& getEventBridge() { return _event_bridge; }
    LogicProjectileManager& getManager() const { return *_manager; }

    // Overrides call the base first, then add their own fields.
    virtual void hashState(StateHash& hash) const;

protected:
    virtual void completeFlight();
    virtual void hitTarget();

    LogicField& field() const;
    Ptr<LogicActor> shooter() const;
    Ptr<LogicActor> target() const;
    void startSegment(Vector2 begin, Vector2 end);
    void raiseHit() const;
    // The flight is over: the projectile leaves the field.
    void end();

    LogicProjectileContext _ctx;
    Vector2 _current_pos;
    Ptr<LogicProjectileManager> _manager;
    LogicEventBridge _event_bridge;
    int _spawn_frame = 0;
    FlightInfo _flight_info;

private:
    void hitArea(LogicActor& attacker, Const::TeamType team_type, IntFloat ratio);
};

}  // namespace tarnhold

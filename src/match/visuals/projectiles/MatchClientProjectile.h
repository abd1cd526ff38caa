#pragma once

#include "core/math/ValueSmoothers.h"
#include "core/math/Vector2.h"
#include "match/visuals/actors/MatchClientCachable.h"

namespace tarnhold {

// Follows a simulated flight smoothly, heading along its path; drawings point to the left. It outlives the simulated
// projectile, and asks for its removal when it has arrived.
class MatchClientProjectile : public MatchClientCachable {
public:
    void create(Ref<ActorData> actor_data) override;
    virtual void init(Ref<MatchClientField> field, Shared<LogicProjectile> logic_projectile);
    virtual void updateFixed() { updatePositionFromLogic(); }
    void update();
    void onFreeToCache() override;

    const Shared<LogicProjectile>& getLogicProjectile() const { return _logic_projectile; }

protected:
    virtual void initChild() {}
    virtual void initTransform();
    virtual void updatePositionFromLogic();
    virtual void updateTransform();
    virtual void checkNDespawn_();
    // Where a point of the picture lies in the flight, and where the node is put for such a point.
    virtual Float3 inFlight(Float2 point) const { return {point.x, point.y, 0}; }
    virtual Float3 placeOf(Float3 point) const;

    Float2 toVisualPosition(Vector2 position) const;
    void turn();

    Ref<ActorData> _actor_data;
    Ref<MatchClientField> _field;
    Shared<LogicProjectile> _logic_projectile;
    Ref<MatchClientActor> _shooter;
    Client::Vector3Toward _positionDamper;
    Client::QuaternionLerper _angleDamper;
    Float3 _start_pos;
    Float2 _end_pos;
    bool _logic_projectile_end = false;
    bool destroy_at_end = false;  // it has arrived, and waits for its time

private:
    void initHeading();
    void followTarget();
    void bindLogicEvent();
    void onHitTarget(Event param);
    void onCompelteFlight(Event param) { _logic_projectile_end = true; }
    void spawnStartEffect();
    void spawnHitEffect(Float2 hit_position);
    Float2 getHitOffset() const;
    void updateDestroy();

    std::vector<Ref<TrailRenderer>> _trail_renderers;
    std::string _snd_hit;     // empty when the shooter has none
    Float2 _hit_offset;       // from the end of the simulated flight
    double destroy_time = 0;  // 0: none
};

}  // namespace tarnhold

/*
 * Draws a simulated projectile by chasing its flight with a smoothed position and angle. In the
 * base class updateFixed turns the flight into targets for the dampers, and update moves the node
 * toward them until the flight is over and the picture has reached its end. The field is then
 * asked for the despawn, at once or after a delay. Derived kinds bend this path through inFlight
 * and placeOf, except the meteor, which stands still and counts frames. The hooks called by init
 * read the field, the projectile and the shooter, so these are set first.
 */
#include "match/visuals/projectiles/MatchClientProjectile.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/sound/SoundControl.h"
#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicTimer.h"
#include "match/visuals/RegisterTypes.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

namespace {

Float3 headingAlong(Float2 way) {
    // The way is reversed because of the drawings' direction: a flight to the left, (-1, 0), asks
    // for the angle of (1, 0).
    return {0, 0, degreesOf(way * -1)};
}

}  // namespace

void MatchClientProjectile::create(Ref<ActorData> actor_data) {
    _actor_data = actor_data;
    _angleDamper.init({}, 10);
    _trail_renderers = node()->below<TrailRenderer>(Inactive::count);
}

void MatchClientProjectile::init(Ref<MatchClientField> field, Shared<LogicProjectile> logic_projectile) {
    // The last use may have hidden this part in spawnHitEffect.
    setShown(_actor_data->FindLink("hide_at_hit"), true);
    destroy_at_end = false;
    destroy_time = 0;
    _field = field;
    _logic_projectile = std::move(logic_projectile);
    const LogicProjectileContext& context = _logic_projectile->GetContext();
    _shooter = field->getClientActor(context.shooter_link);
    const bool is_heard = _shooter && (_shooter->getSoundAbleMask() & GameConst::SoundSetType::Hit01) != 0;
    // An empty name is what keeps spawnHitEffect silent, both without a shooter and when its mask
    // lacks the hit sound.
    _snd_hit = is_heard ? MatchClientActor::soundPrefixOf(_shooter->getLogicActor()->getRefData()) + "hit_01" : "";

    _hit_offset = getHitOffset();
    _start_pos =
        flat(_shooter ? inPlane(_shooter->getMuzzlePosition(context.muzzle_index)) : toVisualPosition(context.start));
    _end_pos = toVisualPosition(context.end) + _hit_offset;
    initHeading();
    // Runs before the position damper starts, so that a derived kind can still replace _start_pos.
    initChild();
    _positionDamper.init(_start_pos, 10, context.speed.toFloat());
    initTransform();
    // Cleared after the node has been placed, or the trail could stretch from where the last
    // flight ended to the new start.
    for (const Ref<TrailRenderer>& trail : _trail_renderers) trail->clear();
    // A visual that comes later than the spawn frame skips the start effect and its sound, which
    // would no longer fit the moment.
    if (field->getLogicMatchRoom().getFrame() == _logic_projectile->getSpawnFrame()) spawnStartEffect();
    bindLogicEvent();
    // a visual that had to be loaded may come when the flight is over
    _logic_projectile_end =
        std::ranges::count(_logic_projectile->getManager().getProjectiles(), _logic_projectile) == 0;
}

void MatchClientProjectile::update() {
    // After arrival the node is left where it is, and only the remaining time is checked.
    if (!destroy_at_end) updateTransform();
    updateDestroy();
}

void MatchClientProjectile::onFreeToCache() {
    // Listening stops before the projectile is let go, since the event bridge comes from it.
    stopListening();
    _logic_projectile = nullptr;
}

void MatchClientProjectile::initHeading() {
    // A flat drawing is turned along the line from start to end, while a 3D one takes the rotation
    // of the muzzle. A 3D one without a shooter leaves the damper as it is.
    if (!_actor_data->is_3d_projectile)
        _angleDamper.reset(headingAlong(_end_pos - inPlane(_start_pos)));
    else if (_shooter)
        _angleDamper.reset(
            _shooter->getMuzzle(_logic_projectile->GetContext().muzzle_index)->worldRotation().eulerAngles());
}

void MatchClientProjectile::initTransform() {
    node()->setPosition(placeOf(_positionDamper.getCurrent()));
    turn();
}

void MatchClientProjectile::bindLogicEvent() {
    LogicEventBridge& bridge = _logic_projectile->getEventBridge();
    listen(bridge, LogicEventConst::Projectile::hit_target, &MatchClientProjectile::onHitTarget);
    listen(bridge, LogicEventConst::Projectile::complete_flight, &MatchClientProjectile::onCompelteFlight);
}

// Sets new targets for the dampers from the current state of the flight; updateTransform does the
// moving. A first segment starts at _start_pos and bends toward a moving target, while a chained
// one runs between the simulated begin and end. With a start at x 0, an end at x 10 and a ratio of
// 0.25, the target lies at x 2.5.
void MatchClientProjectile::updatePositionFromLogic() {
    const LogicProjectile::FlightInfo& flight = _logic_projectile->getFlightInfo();
    const bool is_chained = flight.segment_index > 0;
    if (is_chained)
        _hit_offset = getHitOffset();
    else if (!_logic_projectile_end)
        followTarget();
    const Float2 end = toVisualPosition(flight.end) + _hit_offset;
    const Float3 from = is_chained ? flat(toVisualPosition(flight.begin)) : _start_pos;
    _positionDamper.setTarget(lerp(from, inFlight(is_chained ? end : _end_pos), flight.ratio.toFloat()));
    if (flight.ratio != IntFloat::zero) _end_pos = end;
    // An ended flight overrides the interpolated target, because the arrival test needs the damper
    // to settle on exactly this point.
    if (_logic_projectile_end) _positionDamper.setTarget(inFlight(_end_pos));

    const Float2 way = inPlane(_positionDamper.getTarget() - _positionDamper.getCurrent());
    // At ratio zero the heading from initHeading stays, and a way of zero length has no direction
    // to turn to.
    if (flight.ratio != IntFloat::zero && !_actor_data->is_3d_projectile && way != Float2())
        _angleDamper.setTarget(headingAlong(way));
}

// The simulated flight ends where the target stood at launch, and yet hits a single one that has walked on.
void MatchClientProjectile::followTarget() {
    const LogicProjectileContext& context = _logic_projectile->GetContext();
    const Ref<MatchClientActor> target = _field->getClientActor(context.target_link);
    if (!target || !context.isSingleTarget()) return;
    // Chosen so that the simulated end plus the offset gives the target's present hit point. With
    // an end at x 5, a target now at x 7 and its own hit offset of 0.5, the offset is 2.5 and the
    // picture flies to 7.5.
    _hit_offset = target->getPosition() + target->getHitOffset() - toVisualPosition(context.end);
}

void MatchClientProjectile::updateTransform() {
    if (_positionDamper.update(frameSeconds())) node()->setPosition(placeOf(_positionDamper.getCurrent()));
    if (_angleDamper.update(frameSeconds())) turn();
    // Comes last because it may hand the visual back to the field, after which nothing here should
    // move the node.
    checkNDespawn_();
}

void MatchClientProjectile::checkNDespawn_() {
    // Both are needed: the simulation has finished, and the smoothed picture, which lags behind
    // it, has caught up. The comparison is exact, so it relies on the damper ending on its target.
    if (!_logic_projectile_end || _positionDamper.getCurrent() != inFlight(_end_pos)) return;
    destroy_at_end = true;
    // With a delay the visual stays in place after arrival, and updateDestroy removes it when the
    // time has come.
    if (const float delay = _actor_data->GetParam(Const::ActorParam_DeleteDelay); delay > 0)
        destroy_time = engine::now() + delay;
    else
        _field->despawnProjectile(this);
}

void MatchClientProjectile::updateDestroy() {
    if (destroy_time == 0 || engine::now() < destroy_time) return;
    // Reset before the call, so that the despawn is asked for once.
    destroy_time = 0;
    _field->despawnProjectile(this);
}

Float3 MatchClientProjectile::placeOf(Float3 point) const {
    return MatchClientField::toSlopePosition(inPlane(point));
}

Float2 MatchClientProjectile::toVisualPosition(Vector2 position) const {
    return _field ? _field->toVisualPosition(position) : Float2(position);
}

void MatchClientProjectile::turn() {
    if (_actor_data->is_3d_projectile)
        node()->setWorldRotation(_angleDamper.getCurrent());
    else
        node()->setRotation(_angleDamper.getCurrent());
}

void MatchClientProjectile::onHitTarget(Event param) {
    spawnHitEffect(toVisualPosition(LogicEvent::getValue<Vector2>(param)));
}

void MatchClientProjectile::spawnStartEffect() {
    SoundControl::PlayEffectSound(_actor_data->PickAudioClip("start_sound"), node()->worldPosition(), 4);
    const Ref<Node> parent = _actor_data->effect_spawn_target_field ? _field->actor_root : _field->effect_root;
    const Ref<ActorData> source = _actor_data->FindLinkActorData(Const::LinkData_StartEffect);
    const Ref<Effect_Single> effect = Effect_Single::Spawn(source, node()->position(), parent);
    if (!effect) return;
    // Without a shooter, or for a flat effect, the effect stays at the projectile's place and
    // takes its heading; a 3D effect is put on the muzzle instead.
    if (!_shooter || !source->is_3d_obj) return effect->node()->setRotation(_angleDamper.getCurrent());
    const Ref<Node> muzzle = _shooter->getMuzzle(_logic_projectile->GetContext().muzzle_index);
    effect->node()->setWorldPosition(muzzle->worldPosition());
    effect->node()->setWorldRotation(muzzle->worldRotation());
}

void MatchClientProjectile::spawnHitEffect(Float2 hit_position) {
    if (!_snd_hit.empty()) SoundControl::PlayGroupSound(_snd_hit, node(), 0);
    setShown(_actor_data->FindLink("hide_at_hit"), false);
    // The event gives the simulated point, and the offset moves the effect to where the picture
    // aims.
    Effect_Single::Spawn(_actor_data->FindLinkActorData(Const::LinkData_HitEffect), flat(hit_position + _hit_offset),
                         _field->actor_root);
    fire(_actor_data->animator, Const::Trigger_Hit);
}

Float2 MatchClientProjectile::getHitOffset() const {
    const Ref<MatchClientActor> target = _field->getClientActor(_logic_projectile->GetContext().target_link);
    return target ? target->getHitOffset() : Float2();
}

// Flies as far above the ground as the muzzle that it left.
class MatchClientProjectile3D : public MatchClientProjectile {
protected:
    void initChild() override {
        // The base start has been flattened; this one keeps the height of the muzzle, which
        // inFlight needs.
        if (_shooter) _start_pos = _shooter->getMuzzlePosition(_logic_projectile->GetContext().muzzle_index);
    }

    // Keeps the difference between y and z that the start has. A start with y 2 and z 1 gives a
    // point at y 5 the z 4, and the start itself its own z.
    Float3 inFlight(Float2 point) const override { return {point.x, point.y, point.y - (_start_pos.y - _start_pos.z)}; }
    Float3 placeOf(Float3 point) const override { return point; }

    void checkNDespawn_() override {
        // Unlike the base, this kind goes as soon as it arrives and does not read the delete
        // delay.
        if (_logic_projectile_end && _positionDamper.getCurrent() == inFlight(_end_pos))
            _field->despawnProjectile(this);
    }
};

// Is thrown in an arc, and largest at its top.
class MatchClientProjectile_Catapult : public MatchClientProjectile {
public:
    void init(Ref<MatchClientField> field, Shared<LogicProjectile> logic_projectile) override {
        _or_scale = _actor_data->getOriginalScale().x;
        // Both dampers start again before the base init, which places the node through placeOf and
        // would otherwise add the height left from the last throw.
        _height_damper.init(0, 0.05f, 0.001f);
        _scale_damper.init(0, 0.05f, 0.001f);
        node()->setScale({});  // until it has left
        MatchClientProjectile::init(field, std::move(logic_projectile));
        const LogicProjectileContext& context = _logic_projectile->GetContext();
        // Has to follow the base init, which sets the field and the projectile used here.
        const Float2 way = normalized(toVisualPosition(context.end) - toVisualPosition(context.start));
        // A quarter turn from the way, so the arc bulges sideways from the straight line: a way of
        // (1, 0) gives (0, -1).
        _left_dir = {way.y, -way.x};
    }

protected:
    void updatePositionFromLogic() override {
        MatchClientProjectile::updatePositionFromLogic();
        // The sine is 0 at launch, 1 at half the flight and 0 again at the end. At half way the
        // targets are thus a height of 30 and twice the original scale, and at the end both return
        // to zero.
        const float rise = std::sin(_logic_projectile->getFlightInfo().ratio.toFloat() * std::numbers::pi_v<float>);
        _height_damper.setTarget(30 * rise);
        _scale_damper.setTarget(2 * rise * _or_scale);
    }

    void updateTransform() override {
        // The height can change while the base position rests, so it places the node itself. It is
        // updated before the base call, which then uses the new height and may end in a despawn.
        if (_height_damper.update(frameSeconds())) node()->setPosition(placeOf(_positionDamper.getCurrent()));
        if (_scale_damper.update(frameSeconds())) node()->setScale(uniformScale(_scale_damper.getCurrent()));
        MatchClientProjectile::updateTransform();
    }

    Float3 placeOf(Float3 point) const override { return point + flat(_left_dir * _height_damper.getCurrent()); }

private:
    Client::FloatSmoothDamper _height_damper, _scale_damper;
    float _or_scale = 1;
    Float2 _left_dir;
};

// Stands where it will strike, for its "duration_time" at least.
class MatchClientProjectile_Meteo : public MatchClientProjectile {
public:
    void init(Ref<MatchClientField> field, Shared<LogicProjectile> logic_projectile) override {
        MatchClientProjectile::init(field, std::move(logic_projectile));
        const bool is_own = _logic_projectile->GetContext().team_type == field->getPlayerTeamType();
        setShown(_actor_data->FindLink("effect_blue"), is_own);
        setShown(_actor_data->FindLink("effect_red"), !is_own);
        const LogicTimer& timer = field->getLogicMatchRoom().getTimer();
        // The duration is turned into simulation frames, as updateFixed counts it down by one for
        // each call.
        end_frame = timer.timeToFrame(_actor_data->GetParam(Const::ActorParam_DurationTime));
    }

    // Replaces the reading of the flight, since this kind does not move. The count stops at zero,
    // the value that updateTransform waits for.
    void updateFixed() override { end_frame = std::max(0, end_frame - 1); }

protected:
    void initTransform() override {
        node()->setPosition(flat(toVisualPosition(_logic_projectile->GetContext().end)));
        node()->setRotation({});
    }

    void updateTransform() override {
        // Waits for the later of the two: a flight that ends early leaves the picture until the
        // frames are used up, and a long one keeps it beyond them.
        if (_logic_projectile_end && end_frame == 0) _field->despawnProjectile(this);
    }

private:
    int end_frame = 0;
};

void visuals::registerProjectileTypes() {
    // The derived kinds are declared in this file and not in the header, so a new kind has to be
    // added to this list as well.
    registerType<MatchClientProjectile, MatchClientProjectile3D, MatchClientProjectile_Catapult,
                 MatchClientProjectile_Meteo>();
}

}  // namespace tarnhold

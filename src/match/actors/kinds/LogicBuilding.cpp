/*
 * Carries a grid building from placement through construction to death or removal. spawn starts
 * the construction, doStep adds hit points frame by frame, and completeActivation is the one exit
 * that each way of finishing goes through. Once it stands, a building with a limited duration can
 * wear itself down by damaging itself. Fog bounds follow with a delay: changes raise a flag that
 * updateFogRevealData consumes, while the areas for building and deploying are refreshed through
 * revision counters.
 */
#include "match/actors/kinds/LogicBuilding.h"

#include <algorithm>
#include <string>

#include "core/base/Log.h"
#include "core/constants/ConfigKeys.h"
#include "core/constants/MatchConst.h"
#include "core/time/FrameTime.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

namespace {

constexpr float self_destruction_interval = 0.5f;  // seconds

}  // namespace

// Life

void LogicBuilding::init() {
    LogicActor::init();
    _render_state = _match_room->getRenderFogBothSight();
}

void LogicBuilding::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicActor::spawn(position, cell_position, field);
    _domination_data->PickStepableCells(cell_position, _ref_data->dominationType(), _stepable_cell_list);
    _need_update_fog_reveal_data = true;
    // Comes last, since a building without building time is completed inside this call and tells
    // the room at once.
    startActivate();
}

void LogicBuilding::doStep() {
    LogicActor::doStep();
    if (!isDead() && !isStateDisappear()) {
        // The start event is raised one frame after placement, as startActivate sets this frame to
        // the current one plus 1.
        if (currentFrame() == _start_activate_frame) {
            _start_activate_frame = 0;
            raise(LogicEventConst::Actor::start_activating);
        }
        if (isActivating())
            doStep_Activate();
        else if (_self_destruction_next_frame != 0)
            doStep_SelfDestruction();
    }
    // The value 1 drops to 0 at the end of a step and causes one refresh, so several buff changes
    // before that are handled together. At 0 or -1 nothing happens.
    if (_remain_update_spawn_ragne_debuff > 0 && --_remain_update_spawn_ragne_debuff == 0) OnUpdateSpawnRangeDebuff();
}

// The outer cells of its footprint can be walked on.
Shared<NavMesh2D_Obstacle> LogicBuilding::createObstacle() {
    const IntVector4 cells = LogicDominationData::Occupy.at(_ref_data->dominationType());
    const Vector2 cell = _measurement->grid_size;
    // Each edge lies half a cell inward from the center of the outermost cell. With a center of
    // 50, cells of 10 and offsets of -1 and 1, the edges are 50 + 10 * (-1 + 0.5) = 45 and 55.
    const auto edge = [](IntFloat center, IntFloat size, int offset, IntFloat inward) {
        return center + size * (IntFloat::fromInt(offset) + inward);
    };
    auto obstacle = makeShared<NavMesh2D_Obstacle>();
    obstacle->team_type = _team_type;
    auto& [left, low, right, high] = obstacle->bound;
    left = edge(getCurrentPos().x, cell.x, cells.x, IntFloat::half);
    low = edge(getCurrentPos().y, cell.y, cells.y, IntFloat::half);
    right = edge(getCurrentPos().x, cell.x, cells.z, -IntFloat::half);
    high = edge(getCurrentPos().y, cell.y, cells.w, -IntFloat::half);
    obstacle->paths = {{left, low}, {right, low}, {right, high}, {left, high}};
    return obstacle;
}

// Construction

float LogicBuilding::getRemainActivateRatio() const {
    return 1.0f -
           static_cast<float>(_remain_activate_frame) / static_cast<float>(FrameTime::TimeToFrame(GetBuildingTime()));
}

void LogicBuilding::startActivate() {
    const IntFloat time = GetBuildingTime();
    // Without building time the hit points are not lowered and no start event is scheduled.
    if (time <= IntFloat::zero) return completeActivation();
    const bool is_tutorial = _match_room->getMatchType() == GameConst::MatchType::tutorial;
    // At least one frame, because the count is a divisor below and has to be positive for
    // isActivating. The tutorial uses two seconds whatever the building's own time is.
    _remain_activate_frame = std::max(1, is_tutorial ? timer().timeToFrame(2.0f) : timer().timeToFrame(time));
    initStartupHp();
    // Needs the startup hit points from the line before: with a maximum of 1000, a start of 200
    // and 40 frames, each frame adds 20.
    _hp_activate_frame = (getTeamHpMax() - _hp) / IntFloat::fromInt(_remain_activate_frame);
    // The first frame's share is already given at placement.
    doStep_Activate();
    _start_activate_frame = currentFrame() + 1;
}

void LogicBuilding::initStartupHp() {
    // In the tutorial the building keeps the hit points it has, and the rate covers only what is
    // missing.
    if (_match_room->getMatchType() == GameConst::MatchType::tutorial) return;
    _hp = getTeamHpMax() * _match_room->getConfig_BuildingStartupHpRatio();
}

void LogicBuilding::doStep_Activate() {
    // The rate is fixed at the start, so damage taken meanwhile is not made up: a building hit for
    // 100 ends 100 short.
    _hp = std::min(_hp + _hp_activate_frame, getTeamHpMax());
    ++_revision;
    if (--_remain_activate_frame > 0) return;
    logInfo("OnBuildingActivated ID : " + std::to_string(_id));
    completeActivation();
}

void LogicBuilding::completeActivation() {
    // Cleared before the calls below, so that the room and the event's listeners find the building
    // no longer activating.
    _remain_activate_frame = 0;
    _match_room->onBuildingActivated(*this);
    OnBuildingActivated();
    _self_destruction_next_frame = 0;
}

void LogicBuilding::OnBuildingActivated() {
    // Makes the next fog update change from the small construction sight to the full ranges.
    _need_update_fog_reveal_data = true;
    raise(LogicEventConst::Actor::end_activating);
    updateDominationFog();
}

void LogicBuilding::completeBuild() {
    _hp = std::min(_hp + _hp_activate_frame, getTeamHpMax());
    ++_revision;
    // Drops a start event that is still pending.
    _start_activate_frame = -1;
    completeActivation();
    const IntFloat duration = _ref_data->duration_time;
    if (duration <= IntFloat::zero) return;
    // The maximum is spread over the ticks: 1000 hit points, 20 seconds and a tick of 0.5 make 40
    // ticks of 25.
    _self_destruction_damage = getTeamHpMax() / (duration / IntFloat(self_destruction_interval));
    // Must follow completeActivation, which sets this frame back to 0.
    _self_destruction_next_frame = timer().futureFrameRound(self_destruction_interval);
}

void LogicBuilding::setCompleteActivateFrame() {
    completeActivation();
}

// A timed building loses its hit points tick by tick.
void LogicBuilding::doStep_SelfDestruction() {
    if (currentFrame() != _self_destruction_next_frame) return;
    // The next tick is set before the damage, which may kill the building. It acts as its own
    // attacker.
    _self_destruction_next_frame = timer().futureFrameRound(self_destruction_interval);
    AddDamage(*this, _self_destruction_damage, Const::DamageType_SelfDestruction, false);
}

// Ranges and fog

IntFloat LogicBuilding::getDominationRange() const {
    // The buff is subtracted, so a positive value shrinks the range: 10 with a buff of 3 leaves 7.
    return _ref_data->domination_range - GetBuffParam_Ori(Const::BuffType_SpawnRange);
}

IntFloat LogicBuilding::getUnitSpawnRange() const {
    return _ref_data->unit_spawn_range - GetBuffParam_Ori(Const::BuffType_SpawnRange);
}

void LogicBuilding::createFogRevealData() {
    using namespace LogicMatchConst;
    // Sight on ground and air is always included; the other layers are added only for a range
    // above zero. A building that extends the building area but deploys no units therefore stays
    // out of the unit layer.
    int mask = FogLayer::mask_ground_air;
    if (getDominationRange() > IntFloat::zero) mask |= 1 << FogLayer::domination_for_building;
    if (getUnitSpawnRange() > IntFloat::zero) mask |= 1 << FogLayer::domination_for_unit;
    _fog_reveal_data = LogicMatchFog_Reveal_Building::create(*this, mask);
    // Where sight is shared, a second record carries sight alone, without the areas for building
    // and deploying.
    if (_match_room->sharesSight())
        _fog_reveal_data_sight = LogicMatchFog_Reveal_Building::create(*this, FogLayer::mask_ground_air);
}

void LogicBuilding::updateFogRevealData() {
    if (!_need_update_fog_reveal_data) return;
    _need_update_fog_reveal_data = false;
    // A building without hit points falls back to the construction sight, as if it were
    // unfinished.
    if (isActivating() || _hp <= IntFloat::zero)
        updateForRevealData_InActivating();
    else
        updateForRevealData_Activated();
}

void LogicBuilding::updateForRevealData_InActivating() {
    setRevealBounds(_match_room->getConfig_BuildingRevealForAtActivating(), {}, {});
}

void LogicBuilding::updateForRevealData_Activated() {
    setRevealBounds(getSightRange(), getDominationRange(), getUnitSpawnRange());
}

void LogicBuilding::setRevealBounds(IntFloat sight, IntFloat domination, IntFloat unit_spawn) {
    using namespace LogicMatchConst;
    const IntVector4 sight_bound = _match_fog->makeBound(getCurrentPos(), sight);
    _fog_reveal_data->setBound(FogBoundType::normal, sight_bound);
    _fog_reveal_data->setBound(FogBoundType::construct_building, _match_fog->makeBound(getCurrentPos(), domination));
    _fog_reveal_data->setBound(FogBoundType::deploy_character, _match_fog->makeBound(getCurrentPos(), unit_spawn));
    if (_fog_reveal_data_sight) _fog_reveal_data_sight->setBound(FogBoundType::normal, sight_bound);
}

// Where the team may build and deploy is computed anew only on request.
void LogicBuilding::updateDominationFog() {
    using namespace LogicMatchConst;
    // Buildings that touch neither area return here and force no new computation.
    if (!_match_fog_team || !_fog_reveal_data || !_fog_reveal_data->checkLayer(FogLayer::mask_domination)) return;
    _match_fog_team->getLayer(FogLayer::domination_for_building).updateRevision();
    _match_fog_team->getLayer(FogLayer::domination_for_unit).updateRevision();
}

void LogicBuilding::OnUpdateSpawnRangeDebuff() {
    // The bounds change before the revisions, so whoever recomputes because of a new revision
    // reads the new ranges.
    updateForRevealData_Activated();
    updateDominationFog();
    _domination_data->updateRevision(_team_type);
}

void LogicBuilding::Reveal_at_Despawn() {
    // A building lost during construction skips the reveal of the base class.
    if (!isActivating()) LogicActor::Reveal_at_Despawn();
}

bool LogicBuilding::isFogRevealed(Const::TeamType observer_team_type) const {
    return rememberSeen(LogicActor::isFogRevealed(observer_team_type));
}

bool LogicBuilding::isFogRevealed() const {
    return rememberSeen(LogicActor::isFogRevealed());
}

bool LogicBuilding::rememberSeen(bool is_revealed) const {
    // Once seen, a finished building stays marked, but sightings during construction leave no
    // mark. The two fog queries do this as a side effect, which is why the field is mutable; their
    // answer stays the current visibility.
    if (!isActivating()) _render_state = _render_state || is_revealed;
    return is_revealed;
}

// Damage and death

bool LogicBuilding::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type,
                              bool is_dispersion) {
    // Raised ahead of the base call, so it does not depend on what that call makes of the damage,
    // and self-destruction ticks raise it too.
    raise(LogicEventConst::Actor::add_damage_effect);
    return LogicActor::AddDamage(attacker, damage, damage_type, is_dispersion);
}

void LogicBuilding::enterDead(LogicActor& attacker) {
    stopForDeath();
    setState(Const::ActorState_Dead, currentFrame() + _match_card->getDeadAnimationFrame(),
             &LogicBuilding::processDead);
    // The room is told last, when the building is already stopped and in its dead state.
    _match_room->onBuildingDestroyed(*this, &attacker);
}

void LogicBuilding::startDead(LogicActor& attacker) {
    enterDead(attacker);
    // If a special death takes over, the ordinary event and the immediate despawn are left out;
    // the room has been informed either way.
    if (selectDeadEvent(attacker)) return;
    raise(LogicEventConst::Actor::start_dead);
    _field->despawnActor(*this);
}

void LogicBuilding::processPetrificacation() {
    if (currentFrame() >= state_end_frame) startDisappear_Petrificacation(0.2f);
}

// Co-op removal

void LogicBuilding::ForceErase() {
    // Only this one kind of building is removed by force, and a removal under way is not started
    // again.
    if (getRefId() != Const::ActorID_TowerofDoom || isForceDespawn() || isStateDisappear()) return;
    // Clears a deployment in progress, so that it cannot go on during the delay.
    if (isDeploying()) deploy_start_frame = deploy_end_frame = 0;
    stop();
    stopCommandNState();
    const float delay = RefCoopPvEConfig::GetValue(GameConst::CoopPvE::Config::ingame_delay_delete_player_unit);
    setState(Const::ActorState_Force_Despawn, timer().futureFrame(delay), &LogicBuilding::processCoopForceReturn);
}

void LogicBuilding::processCoopForceReturn() {
    if (currentFrame() != state_end_frame) return;
    // Sent while the building is still in its forced state, before EndCommand_Return changes it to
    // disappearing.
    _match_room->getEventBridge().invokeValue(LogicEventConst::Room::custom_event_coop_skip_unit_delete,
                                              Ptr<LogicActor>(this));
    EndCommand_Return();
    raise(LogicEventConst::Actor::start_disappear);
}

void LogicBuilding::EndCommand_Return() {
    stopCommandNState();
    _nav_simulator->unregisterAgent(*this);
    setState(Const::ActorState_Disappear, timer().futureFrame(1.0f), &LogicBuilding::processDisappear);
    ++_revision;
    // The brain is told directly and without an attacker, since nobody destroyed the building;
    // enterDead goes through the room instead.
    _owner_brain->OnBuildingDestroyed(*this, nullptr);
    updateForRevealData_InActivating();
}

void LogicBuilding::hashState(StateHash& hash) const {
    LogicActor::hashState(hash);
    // _render_state is left out, because it depends on what the local player has seen and may
    // differ between clients.
    hash.add(_remain_activate_frame, _hp_activate_frame, _self_destruction_next_frame,
             _remain_update_spawn_ragne_debuff);
}

}  // namespace tarnhold

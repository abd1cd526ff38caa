/*
 * Binds a pooled visual to a simulated actor, or to none for a ghost, and turns the actor's state
 * into position, facing, animator parameters, colours and fog. Resources are linked once in
 * create; each use then starts with init or becomeGhost, which clear what the last one left.
 * Simulation steps set targets in updateFixed, and frames move the node towards them in update.
 * Most questions about team and owner are answered as for the player's own actor when there is no
 * simulated one, so ghosts take the same paths for hue and fog. onFreeToCache drops the links to
 * the match again.
 */
#include "match/visuals/actors/MatchClientActor.h"

#include <algorithm>
#include <cmath>

#include "core/services/LocalPref.h"
#include "engine/sound/Sound.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/MatchClient.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/SmallEffects.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFog.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// Life, place and look. MatchClientActor_Events.cpp has what it does when the simulation tells it something, and
// MatchClientActor_Sounds.cpp what is heard of it.

namespace {

// The field lies in x and y, so up points along negative z. Both places that turn a direction into
// a rotation use it.
constexpr Float3 up_vec{0, 0, -1};

// Null entries go as well. If nothing would remain, the renderer keeps its old list, so that it
// isn't left without a material.
void dropShadowMaterials(Renderer& renderer) {
    std::vector<Shared<Material>> kept = renderer.materials;
    std::erase_if(kept, [](const Shared<Material>& material) {
        return !material || material->name.find("Default_Shadow") != std::string::npos;
    });
    if (!kept.empty()) renderer.materials = std::move(kept);
}

// Halves go to the even neighbour: a ratio of 0.125 becomes 12.5, then 12, and is answered as
// 0.12.
float twoDecimals(IntFloat part, IntFloat whole) {
    return static_cast<float>(roundHalfEven((part / whole).toDouble() * 100) / 100);
}

}  // namespace

// ---- life

void MatchClientActor::create(Ref<ActorData> actor_data) {
    // The linking below reads its nodes and templates from this data, so it has to be set first.
    _actor_data = actor_data;
    _positionDamper.init({}, 0.1f);
    _angleDamper.init({}, 10);
    linkResources();
    // Taken after linking, so that children added by it count as the visual's own. onFreeToCache
    // deletes those that are not in this list.
    _parts = node()->children();
}

void MatchClientActor::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    // The actor, the field and the mode are set right after this, because the later steps read
    // them: resetTransformers needs the position, and applyTeamFogProperties takes the fog from
    // the field only when the mode is bound.
    resetResourcesForReuse();
    _logic_actor = std::move(logic_actor);
    _field = field;
    _lock_velocity = false;
    _actor_mode = Mode::bound;
    resetTransformers();
    registSoundInfoSet();
    initTransform();
    initAnimator();
    initIdleEffect();
    // Buffs that the actor already has are shown here, before the visual starts to listen for new
    // ones.
    initBuffEffect();
    bindLogicEvent();
    applyTeamFogProperties(true);
    resetTeamMarkerColor();
}

void MatchClientActor::initDragDeploy(const Row<RefActor>&) {
    becomeGhost(Mode::drag_deploy);
    initTransformDragDeploy();
}

void MatchClientActor::initWaitSpawn(Float3 position) {
    becomeGhost(Mode::wait_spawn);
    initTransformWaitSpawn(position);
}

// Without an actor the ghost counts as the player's own, which gives it the first hue and fog
// state 0. The mode must differ from bound before the fog is applied, since the field is null by
// then.
void MatchClientActor::becomeGhost(Mode mode) {
    resetResourcesForReuse();
    _logic_actor = nullptr;
    _field = nullptr;
    _actor_mode = mode;
    if (_animator) _animator->rebind();
    trigger(Const::Trigger_WaitSpawn);
    setShown(_team_marker, false);
    // All speeds are 0, so those parameters hold the ghost still until a later init sets them to
    // 1.
    initAnimatorWaitSpawn();
    applyTeamFogProperties(true);
}

void MatchClientActor::setDragDeployState_CanSpawn() {
    switchTrigger(Const::Trigger_CannotSpawn, Const::Trigger_CanSpawn);
}

void MatchClientActor::setDragDeployState_CannotSpawn() {
    switchTrigger(Const::Trigger_CanSpawn, Const::Trigger_CannotSpawn);
}

void MatchClientActor::updateFixed() {
    // Only the target moves here; the node follows in updateTransform. The offset has to be added
    // at each step, or the next one would pull the visual back to its simulated place.
    _positionDamper.setTarget(toVisualPosition(_logic_actor->getCurrentPos()) + _aside);
    if (_animator) updateAnimatorState();
    updateAddBuffEffect();
    updateAnimatorSpeed();
}

void MatchClientActor::update() {
    updateTransform();
    updateFogTextureTrans();
}

// A player who comes back into a match sees nothing of it before it has caught up, and a keep may have fallen by then.
void MatchClientActor::onEnabled() {
    // In the other modes there may be no simulated actor, and the lines below would read a null
    // pointer.
    if (_actor_mode != Mode::bound) return;
    initAnimator();
    // An actor counts as dead while the blow is still on its way.
    if (_logic_actor->isDead() && _logic_actor->getHp() <= IntFloat::zero) trigger(Const::Trigger_Die);
}

// Nothing of this use may show in the next, and nothing may keep its match alive.
void MatchClientActor::onFreeToCache() {
    // Listening ends before the actor is let go, so that no event reaches a visual that is being
    // emptied.
    stopListening();
    _buff_effect_manager.clear();
    _add_buffs.clear();
    for (const Ref<Node>& child : node()->children())
        if (std::ranges::count(_parts, child) == 0) SceneObjectCache::Delete(child);
    _actor_mode = Mode::none;
    _logic_actor = nullptr;
    _field = nullptr;
}

void MatchClientActor::prepareDestroy() {
    if (_actor_data) _actor_data->destroy();
    _buff_effect_manager.clear();
    _audio_source = nullptr;
    _actor_data = nullptr;
    _animator = nullptr;
}

// ---- what it is

bool MatchClientActor::isPlayerTeam() const {
    // A ghost has no actor and belongs to the player's team.
    return !_logic_actor || _logic_actor->getTeamType() == getPlayerTeamType();
}

bool MatchClientActor::isPlayerBrain() const {
    if (!_logic_actor) return true;
    const Ptr<LogicMatchBrain> brain = _logic_actor->getOwnerBrain();
    // An actor without a brain belongs to nobody, so it is not the player's even when it is on the
    // same team.
    return brain && brain->getMemberID() == _field->getPlayerMemberID();
}

bool MatchClientActor::isSeenByPlayer() const {
    return !_logic_actor || _logic_actor->isFogRevealed(getPlayerTeamType());
}

Const::TeamType MatchClientActor::getPlayerTeamType() const {
    return _field ? _field->getPlayerTeamType() : Const::TeamType{0};
}

Const::TeamType MatchClientActor::getOpponentTeamType() const {
    return _field ? _field->getMatchClient()->getOpponentTeamType() : Const::TeamType{0};
}

Const::TeamType MatchClientActor::getTeamType() const {
    return _logic_actor ? _logic_actor->getTeamType() : Const::TeamType{0};
}

Const::MatchType MatchClientActor::getMatchType() const {
    return _logic_actor ? _logic_actor->getMatchRoom().getMatchType() : GameConst::MatchType::ranked;
}

bool MatchClientActor::isSpawnNow() const {
    return _logic_actor->getFrame() == _logic_actor->getSpawnFrame();
}

bool MatchClientActor::isStunned() const {
    // The parameter is 1 plus the sum held by the buff manager, so a value above 1 means that some
    // stun is in force.
    return GetBuffParam(Const::BuffType_Stun) > IntFloat::one;
}

IntFloat MatchClientActor::GetBuffParam(Const::BuffType type) const {
    // Used as a factor: a buff value of 0.3 gives 1.3, and without an actor the factor is a
    // neutral 1.
    return _logic_actor ? IntFloat::one + _logic_actor->getBuffManager()[type] : IntFloat::one;
}

bool MatchClientActor::containsParam(int id) const {
    return _animator && _animator->has(id);
}

float MatchClientActor::getTeamColorHue() const {
    // Index 1 is for opponents, 0 for the player and 3 for others on the player's team. The marker
    // colours use 2 for that last group.
    return Const::TeamColors_Hue[!isPlayerTeam() ? 1 : isPlayerBrain() ? 0 : 3];
}

int MatchClientActor::getFogState() const {
    return isPlayerTeam() ? 0 : 1;
}

const RefActor& MatchClientActor::refData() const {
    // Needs a bound actor, as do basePower and toFrames; a ghost has none.
    return _logic_actor->getRefData();
}

const RefActorBasePower& MatchClientActor::basePower() const {
    return *_logic_actor->getRefBasePower();
}

int MatchClientActor::toFrames(float seconds) const {
    return _logic_actor->getMatchRoom().getTimer().timeToFrame(seconds);
}

// ---- where it is

Float2 MatchClientActor::toVisualPosition(Vector2 position) const {
    return _field ? _field->toVisualPosition(position) : Float2(position);
}

Float3 MatchClientActor::toSlopePosition(Float2 position) const {
    return _field ? MatchClientField::toSlopePosition(position) : flat(position);
}

Float2 MatchClientActor::getHitOffset() const {
    // The offset was given for scale 1 and grows with the node's height, so that hits land on the
    // body of an enlarged actor.
    return _actor_data->hit_offset_position * node()->scale().y;
}

Float2 MatchClientActor::getBasePositionLocal() const {
    // Divided by the scale, so that the node's own scaling brings it back to the given value: 1.2
    // at a scale of 2 becomes 0.6.
    return {_actor_data->base_position.x / node()->scale().x, _actor_data->base_position.y / node()->scale().y};
}

Float3 MatchClientActor::getMuzzlePosition(int) const {
    return inParentSpace(_muzzle);
}

Ref<Node> MatchClientActor::getMuzzle(int) const {
    return _muzzle ? _muzzle : node();
}

Float3 MatchClientActor::inParentSpace(Ref<Node> part) const {
    // A missing part falls back to the actor's own position, taken flat and without the slope.
    return part ? node()->parent()->toLocal(part->worldPosition()) : flat(getPosition());
}

Float2 MatchClientActor::SnapDirection_For_Animator(Float2 dir) {
    // Each axis is cut at this sine, which leaves eight directions for a unit vector. (0.6, 0.8)
    // passes on both axes and gives (1.42, 1.42), while (0.28, 0.96) gives (0, 1.42).
    constexpr float snap_x_threshold = 0.38268343f, snap_y_threshold = 0.38268346f;  // the sine of 22.5 degrees
    const auto snap = [](float part, float threshold) {
        return part < -threshold ? -1.42f : part > threshold ? 1.42f : 0;
    };
    return {snap(dir.x, snap_x_threshold), snap(dir.y, snap_y_threshold)};
}

// ---- what its bars show

bool MatchClientActor::checkHpGauge() const {
    if (!_logic_actor) return false;
    // Damage that is predicted but not yet dealt already brings up the bar, even at full health.
    return _logic_actor->getHp() < _logic_actor->getTeamHpMax() ||
           _logic_actor->getTeamPredictedDamage() > IntFloat::zero;
}

bool MatchClientActor::checkShiledGauge() const {
    // An empty shield shows no bar. Otherwise at least one whole point must be gone: with a
    // maximum of 50, 49.5 stays hidden and 49 shows, unless damage is predicted.
    if (!_logic_actor || _logic_actor->getShield() <= IntFloat::zero) return false;
    return _logic_actor->getPredictedDamage() > IntFloat::zero ||
           _logic_actor->getShieldMax() - _logic_actor->getShield() >= IntFloat::one;
}

float MatchClientActor::getHPRatio() const {
    return _logic_actor ? twoDecimals(_logic_actor->getHp(), _logic_actor->getTeamHpMax()) : 0;
}

float MatchClientActor::getShieldRatio() const {
    return _logic_actor ? twoDecimals(_logic_actor->getShield(), _logic_actor->getShieldMax()) : 0;
}

// ---- once for an instance

void MatchClientActor::linkResources() {
    linkAnimator();
    linkRenderers();
    linkAudioSource();
    linkTeamMarker();
    linkEffects();
    linkDummies();
    linkArrowSources();
}

void MatchClientActor::linkAnimator() {
    _animator = _actor_data->animator;
    _is_3d_unit = _animator && (_actor_data->is_3d_obj || node()->name().find("3D") != std::string::npos);
    // The tilt goes to the parent because the animator's own rotation is overwritten whenever the
    // actor turns.
    if (_is_3d_unit) _animator->node()->parent()->setRotation(Quaternion::Euler(45, 0, 0));
}

void MatchClientActor::linkRenderers() {
    const bool has_shadows = LocalPref::getInt(Const::PrefID_ShadowOption, 1) == 1;
    // Inactive renderers are included, so that parts shown later already have the right hue and
    // fog.
    for (const Ref<MeshRenderer>& renderer : node()->below<MeshRenderer>(Inactive::count)) {
        if (!has_shadows && renderer.as<engine::SkinnedRenderer>()) dropShadowMaterials(*renderer);
        moveToActorLayer(*renderer);
        _team_fog_renderers.push_back(renderer);
    }
}

void MatchClientActor::linkAudioSource() {
    _audio_source = node()->get<AudioSource>();
}

void MatchClientActor::linkTeamMarker() {
    _team_marker = link(Const::LinkData_TeamMarker);
    _team_marker_renderer = componentOf<SpriteRenderer>(_team_marker);
    _shadow_round = link(Const::LinkData_ShadowRound);
}

void MatchClientActor::linkEffects() {
    _dead_effect = linkTemplate(Const::LinkData_DeadEffect);
    _hit_effect = linkTemplate(Const::LinkData_HitEffect);
    _attack_effect = linkTemplate(Const::LinkData_AttackEffect);
    _slash_effect = link(Const::LinkData_SlashEffect);
    _dead_petrifaction_effect = linkTemplate(Const::LinkData_Dead_PetrifactionEffect);
    // Inactive ones are skipped here, so only effects that are active at linking are shown again
    // for each binding.
    for (const Ref<Effect_Idle>& idle : node()->below<Effect_Idle>(Inactive::skip))
        _idle_effects.push_back(idle->node());
}

void MatchClientActor::linkDummies() {
    _muzzle = link(Const::LinkData_Muzzle);
}

void MatchClientActor::linkArrowSources() {
    _arrow_source_data = linkTemplate(Const::LinkData_Arrow);
    // The projectile link is a fallback for data that has no arrow.
    if (!_arrow_source_data) _arrow_source_data = linkTemplate(Const::LinkData_Projectile);
}

MatchClientActor::SidePair<Node> MatchClientActor::linkPair(const std::string& name, const std::string& suffix) const {
    // Blue comes first to match ofSide, which reads index 0 for the player's team. The suffix
    // follows the colour, as in name_blue_suffix.
    return {link(name + "_blue" + suffix), link(name + "_red" + suffix)};
}

MatchClientActor::SidePair<ActorData> MatchClientActor::linkTemplatePair(const std::string& name) const {
    return {linkTemplate(name + "_blue"), linkTemplate(name + "_red")};
}

// ---- for each binding

void MatchClientActor::resetResourcesForReuse() {
    setShown(_slash_effect, false);
    setShown(_shadow_round, true);
    // Forgets the revision applied last, so that the next frame compares the fog's revision with
    // -1 and applies it anew.
    _fog_texture_trans_revision = -1;
    _add_buffs.clear();
}

void MatchClientActor::resetTransformers() {
    _aside = {};
    // A reset puts the visual at its place at once; a new target would let it glide there from
    // where its last use ended.
    _positionDamper.reset(toVisualPosition(_logic_actor->getCurrentPos()));
}

void MatchClientActor::initTransform() {
    node()->setPosition(toSlopePosition(getPosition()));
    if (_is_3d_unit) _animator->node()->setRotation(_angleDamper.getCurrent());
}

void MatchClientActor::initTransformDragDeploy() {
    node()->setPosition({});
}

void MatchClientActor::initTransformWaitSpawn(Float3 position) {
    node()->setPosition(position);
}

void MatchClientActor::initAnimator() {
    setSpeeds(1);
}

void MatchClientActor::initAnimatorWaitSpawn() {
    setSpeeds(0);
}

void MatchClientActor::setSpeeds(float speed) {
    setFloat(_animator, Const::Param_TeamType, isPlayerTeam() ? 0 : 1);
    for (const int id : {Const::Param_DissolveOutSpeed, Const::Param_AttackSpeedRatio, Const::Param_MoveSpeedRatio})
        setFloat(_animator, id, speed);
}

void MatchClientActor::initIdleEffect() {
    setShown(_muzzle, true);
    showAll(_idle_effects, true);
}

void MatchClientActor::initBuffEffect() {
    // Each buff is wrapped in an event of its own, so that it takes the same way through onAddBuff
    // as one that is added later.
    for (const auto& [key, buff] : _logic_actor->getBuffManager().getEffectMap())
        onAddBuff(LogicEventBuff::create(_field->getLogicField(), buff));
}

void MatchClientActor::setupTeamMarker() {
    // The player's own actors go without a marker; those of teammates and opponents have one.
    setShown(_team_marker, !(isPlayerTeam() && isPlayerBrain()));
}

void MatchClientActor::resetTeamMarkerColor() {
    if (_team_marker_renderer)
        _team_marker_renderer->color = Const::TeamMarkerColors[!isPlayerTeam() ? 1 : isPlayerBrain() ? 0 : 2];
}

void MatchClientActor::applyTeamFogProperties(bool init) {
    // Only a bound visual has a field to ask. The others pass a null fog on to setFog.
    const Ref<MatchClientFog> fog = _actor_mode == Mode::bound ? _field->getFog() : nullptr;
    const float hue = getTeamColorHue();
    const int fog_state = getFogState();
    for (const Ref<Renderer>& renderer : _team_fog_renderers)
        changeBlock(*renderer, [&](engine::MaterialValues& block) {
            setTeamHue(block, *_actor_data, hue);
            setFog(block, fog, fog_state);
            if (init) initMaterial(*renderer, block);
        });
}

void MatchClientActor::initMaterial(Renderer& renderer, engine::MaterialValues&) {
    // The renderers are reused, so a petrified look from the last use has to be switched off. The
    // namespace is needed because the member of the same name hides the free function.
    tarnhold::setKeyword(renderer, keyword_petrification, false);
}

void MatchClientActor::setKeyword(const std::string& keyword, bool on) {
    for (const Ref<Renderer>& renderer : _team_fog_renderers) tarnhold::setKeyword(*renderer, keyword, on);
}

// ---- steps and frames

void MatchClientActor::updateAnimatorState() {
    const Vector2 wanted = _logic_actor->getPreferredVelocity();
    // What the last step has left behind would let everybody run on the spot.
    const bool is_over = _logic_actor->getMatchRoom().getMatchStatus() == LogicMatchConst::RoomStatus::end;
    const float speed = is_over ? 0 : _logic_actor->getVelocity().magnitude().toFloat();
    setFloat(_animator, Const::Param_Velocity, speed);
    // The wanted velocity decides while it isn't zero or while the velocity is locked; otherwise
    // the look direction does. Locked with a wanted velocity of zero, the result is zero and the
    // last facing stays.
    const Vector2 facing = wanted.magnitude() != IntFloat::zero || _lock_velocity ? wanted : _logic_actor->getLookDir();
    if (facing != Vector2::zero) updateAnimatorState_Direction(facing);

    if (!hasSound(GameConst::SoundSetType::Move) || !isSeenByPlayer()) return;
    if (speed <= 0)
        stopGroupSound("move", 15);
    else if (!IsPlayingGroupSound("move"))
        playGroupSound("move");
}

void MatchClientActor::updateAnimatorState_Direction(Vector2 logic_dir) {
    const Float2 direction = normalized(toVisualPosition(logic_dir));
    // A 3D unit turns smoothly through the damper, while a flat one has drawings for set
    // directions and takes the snapped parts.
    if (_is_3d_unit) return _angleDamper.setTarget(Quaternion::look(flat(direction), up_vec).eulerAngles());
    const Float2 snapped = SnapDirection_For_Animator(direction);
    setFloat(_animator, Const::Param_DirectionX, snapped.x);
    setFloat(_animator, Const::Param_DirectionY, snapped.y);
}

void MatchClientActor::faceAtOnce(Float2 direction) {
    // The damper is reset, not given a target, so that there is no turn to be seen. The rotation
    // is also written here instead of waiting for the next frame.
    _angleDamper.reset(Quaternion::look(flat(direction), up_vec).eulerAngles());
    if (_is_3d_unit) _animator->node()->setRotation(_angleDamper.getCurrent());
}

void MatchClientActor::updateAnimatorSpeed() {
    // A dead actor keeps the speeds it had, so buffs and stuns no longer change them.
    if (!_animator || _logic_actor->isDead()) return;
    const bool stunned = isStunned();
    // A stun wins over all speed buffs and sets both ratios to 0.
    const auto speed = [&](Const::BuffType buff_type) { return stunned ? 0 : GetBuffParam(buff_type).toFloat(); };
    setFloat(_animator, Const::Param_AttackSpeedRatio, speed(Const::BuffType_AttackSpeed));
    setFloat(_animator, Const::Param_MoveSpeedRatio, speed(Const::BuffType_MoveSpeed));
}

void MatchClientActor::updateTransform() {
    // The node is written only when the damper reports a change, which spares resting actors the
    // work.
    if (_positionDamper.update(frameSeconds())) node()->setPosition(toSlopePosition(getPosition()));
    if (_is_3d_unit && _angleDamper.update(frameSeconds())) _animator->node()->setRotation(_angleDamper.getCurrent());
}

void MatchClientActor::updateFogTextureTrans() {
    const Ref<MatchClientFog> fog = _field ? _field->getFog() : nullptr;
    // Writing the values of all renderers is skipped while the fog's revision is the one already
    // applied.
    if (!fog || fog->getFogTextureTransRevision() == _fog_texture_trans_revision) return;
    _fog_texture_trans_revision = fog->getFogTextureTransRevision();
    applyTeamFogProperties(false);
}

void MatchClientActor::trigger(ActorData::Id id) const {
    fire(_animator, id.value);
}

void MatchClientActor::switchTrigger(ActorData::Id from, ActorData::Id to) const {
    // The opposite trigger is cleared first, so that one still waiting can't fire after the new
    // one.
    if (_animator) _animator->resetTrigger(from.value);
    trigger(to);
}

void MatchClientActor::OnProcessAnimation(int index) {
    // Called with 1 to show the slash and with 2 to hide it; other numbers do nothing.
    if (index == 1 || index == 2) setShown(_slash_effect, index == 1);
}

}  // namespace tarnhold

/*
 * Turns the logic events of one actor into animator triggers, sounds and spawned effects.
 * bindLogicEvent ties each event type to a handler, and the handlers read the actor's state from
 * _logic_actor and its looks from _actor_data. A buff is drawn by its attacker's visual on the
 * actor that carries it; while that attacker has no visual, the event waits in _add_buffs and
 * updateAddBuffEffect tries it again. Buffs that are shown live in _buff_effect_manager under
 * their key, so removal has to look in both places. An attack schedules its sounds and effects
 * ahead, by the hit times of the unit.
 */
#include "app/sound/SoundControl.h"
#include "match/actors/core/LogicActor.h"
#include "match/actors/core/LogicActorSoftLink.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

// The cast to a reference throws std::bad_cast for an event of another type, so only handlers of
// buff events may call this. The result refers into the event and must not outlive it.
const LogicEventBuff& buffEventOf(MatchClientActor::Event param) {
    return dynamic_cast<const LogicEventBuff&>(*param);
}

}  // namespace

// The bridge belongs to the logic actor, so _logic_actor has to be set before anything is bound.
LogicEventBridge& MatchClientActor::eventBridge() const {
    return _logic_actor->getEventBridge();
}

// A derived class that needs more events overrides this and calls it first, as the artifacts do;
// without that call it would lose all the handlers below.
void MatchClientActor::bindLogicEvent() {
    using namespace LogicEventConst::Actor;
    on(start_deploy, &MatchClientActor::onStartDeploy);
    on(end_deploy, &MatchClientActor::onEndDeploy);
    on(start_attack, &MatchClientActor::onStartAttack);
    on(start_dead, &MatchClientActor::onStartDead);
    on(start_special_event, &MatchClientActor::onStartSpecialEvent);
    on(start_disappear, &MatchClientActor::onStartDisappear);
    on(start_petrificacation, &MatchClientActor::onStartPetrificacation);
    on(start_disappear_petrificacation, &MatchClientActor::onStartDisappear_Petrificacation);
    on(add_damage, &MatchClientActor::onAddDamage);
    on(add_damage_range, &MatchClientActor::onAddRangeDamage);
    on(heal, &MatchClientActor::onHeal);
    on(add_buff, &MatchClientActor::onAddBuff);
    on(reset_buff, &MatchClientActor::onResetBuff);
    on(remove_buff, &MatchClientActor::onRemoveBuff);
    on(hero_use_return_skill, &MatchClientActor::onStartReturn);
    on(hero_use_cancel_return, &MatchClientActor::onCancelReturn);
    on(broken_shield, &MatchClientActor::onBrokenShield);
}

void MatchClientActor::onStartDeploy(Event) {
    if (!isSeenByPlayer()) return;
    playKind(GameConst::SoundSetType::Appear01, "appear_01");
    // Air units get only their own appear sound.
    if (!refData().is_air_unit) playCommonSound("snd_ui_ingame.common_unit_ready");
}

void MatchClientActor::onAddDamage(Event) {
    trigger(Const::Trigger_Hit);
}

void MatchClientActor::onAddRangeDamage(Event) {
    trigger(Const::Trigger_Skill_Hit);
}

void MatchClientActor::onStartReturn(Event) {
    if (isSeenByPlayer()) SoundControl::PlayUISound(_actor_data->PickAudioClip(Const::ActorSound_Hero_Return), 1);
}

void MatchClientActor::onCancelReturn(Event) {
    if (isSeenByPlayer()) SoundControl::PlayUISound(_actor_data->PickAudioClip(Const::ActorSound_Hero_CancelReturn), 1);
}

void MatchClientActor::onStartSpecialEvent(Event) {
    playKind(GameConst::SoundSetType::Special, "special");
}

// ---- buffs

// At once where it can be: a spell may be gone by the end of the step in which it has hit.
void MatchClientActor::onAddBuff(Event param) {
    const LogicEventBuff& event = buffEventOf(param);
    // An event without an attacker is dropped, as no visual could ever draw it. One whose attacker
    // has no visual yet is kept, and the queue shares ownership of it until it is shown or
    // removed.
    if (event.attacker && !showBuff(event)) _add_buffs.push_back(std::static_pointer_cast<LogicEventBuff>(param));
}

void MatchClientActor::onResetBuff(Event param) {
    const LogicEventBuff& event = buffEventOf(param);
    // A buff that is already shown keeps its running effect instead of starting it afresh.
    if (event.attacker && !_buff_effect_manager.containsBuff(event.buff_effect->getKey())) showBuff(event);
}

void MatchClientActor::onRemoveBuff(Event param) {
    const std::int64_t key = buffEventOf(param).buff_effect->getKey();
    // one that ends before it was shown would stay for ever
    std::erase_if(_add_buffs, [&](const Shared<LogicEventBuff>& event) { return event->buff_effect->getKey() == key; });
    _buff_effect_manager.unregister(key);
}

// The predicate does the work: showBuff draws the buff, and its true result takes the event off
// the queue. Events whose attacker has gone meanwhile leave too, as they could never be shown.
void MatchClientActor::updateAddBuffEffect() {
    std::erase_if(_add_buffs,
                  [&](const Shared<LogicEventBuff>& event) { return !event->attacker || showBuff(*event); });
}

// false while the attacker has no visual
bool MatchClientActor::showBuff(const LogicEventBuff& event) {
    const Ref<MatchClientActor> attacker = _field->getClientActor(event.attacker);
    if (!attacker) return false;
    // The attacker is asked, not the target, because the look of a buff comes from the one who
    // gives it. No effect is a valid answer and still counts as done; false would keep the event
    // in the queue and ask again at each update.
    if (auto effect = attacker->attachBuffEffect(*this, event.buff_effect))
        _buff_effect_manager.register_(std::move(effect));
    return true;
}

Shared<MatchClientBuffEffect> MatchClientActor::attachBuffEffect(MatchClientActor& target,
                                                                 const Shared<LogicBuffEffect>& buff) {
    const Ref<ActorData> source = getBuffEffectSource(target, *buff);
    return source ? MatchClientBuffEffect::create(&target, source, buff) : nullptr;
}

// Gives nothing when this actor shows another type of buff: with _shown_buff_type 3, a buff of
// type 4 has no source, while every_buff lets each type through.
Ref<ActorData> MatchClientActor::getBuffEffectSource(const MatchClientActor&, const LogicBuffEffect& buff) const {
    return _shown_buff_type == every_buff || _shown_buff_type == buff.getType() ? ofSide(_buff_effect_source) : nullptr;
}

// The source and the type are set together, since getBuffEffectSource reads both.
void MatchClientActor::linkBuffEffects(const std::string& name, int buff_type) {
    _buff_effect_source = linkTemplatePair(name);
    _shown_buff_type = buff_type;
}

// ---- attack

void MatchClientActor::onStartAttack(Event param) {
    using namespace GameConst::SoundSetType;
    onStartAttackSetTrigger();
    if (refData().attack_type == GameConst::AttackType::melee) setupMeleeAttackEffect(param);

    const float hit_time = refData().hit_time.toFloat();
    playKind(Attack01, "attack_01", _actor_data->reload_sound_delay);
    // Attack01 gives way to Attack02 at the hit: the stop is due after hit_time, just when
    // Attack02 starts. With a reload_sound_delay other than 0 no stop is scheduled. The method is
    // named by a string, so a rename must change this line too.
    if (hasSound(Attack01) && hasSound(Attack02) && _actor_data->reload_sound_delay == 0)
        engine::after(this, hit_time, "StopAttackStartSound");
    playKind(Attack02, "attack_02", hit_time);
    playHitSound(param);
}

void MatchClientActor::onStartAttackSetTrigger() {
    trigger(Const::Trigger_Attack);
}

void MatchClientActor::playHitSound(Event) {
    using namespace GameConst::SoundSetType;
    // Hit01 is the gate for both sounds: a unit that has only Hit02 plays neither.
    if (refData().attack_type != GameConst::AttackType::melee || !hasSound(Hit01)) return;
    playGroupSound("hit_01", refData().hit_time.toFloat());
    playKind(Hit02, "hit_02", refData().hit_time2.toFloat());
}

// Goes once through the hit delays; target_list[n] holds the targets of hit n. With three delays
// and two target lists, the third hit spawns no hit effect but may still spawn the attack effect.
// An event of another type leaves attack null, which skips only the hit effects.
void MatchClientActor::setupMeleeAttackEffect(Event param) {
    const auto* const attack = dynamic_cast<const LogicEventMeleeAttack*>(param.get());
    const std::vector<IntFloat>& delays = _logic_actor->getHitDelayTimes();
    for (std::size_t hit = 0; hit < delays.size(); ++hit) {
        if (_hit_effect && attack && hit < attack->target_list.size())
            for (const LogicActorSoftLink& target : attack->target_list[hit])
                spawnHitEffect(delays[hit].toFloat(), target);
        // The target is tested here because spawnAttackEffectAt dereferences it.
        if (_attack_effect && _logic_actor->getAttackTarget()) spawnAttackEffect(delays[hit].toFloat());
    }
}

void MatchClientActor::spawnHitEffect(float hit_delay_time, const LogicActorSoftLink& target_link) {
    const Ref<MatchClientActor> target = _field->getClientActor(target_link);
    if (!target) return;
    // The point on the target's outline is worked out now, when the attack starts, and does not
    // follow the target afterwards.
    const Float2 point = outlineOf(*target->getLogicActor()) + target->getHitOffset() + target->aside();
    // The point is captured by value, but the muzzle is looked up whenever this is called.
    const auto position = [this, point] { return flat(getHitEffectPosition(point)); };
    Effect_Single::SpawnDelayed(this, getHitEffect(*target->getLogicActor()), position, spawnParent(), hit_delay_time,
                                {this, target});
}

void MatchClientActor::spawnAttackEffect(float hit_delay_time) {
    spawnAttackEffectAt(flat(getPosition()), _field->effect_root, hit_delay_time);
}

// Needs an attack target, which the caller has to make sure of. The direction is taken at the time
// of this call and captured by value, so a target that moves during the delay does not change it.
void MatchClientActor::spawnAttackEffectAt(Float3 position, Ref<Node> parent, float delay) {
    const Float2 way = outlineOf(*_logic_actor->getAttackTarget()) - getPosition();
    const auto turn = [this, way](Effect_Single& effect) {
        if (isAttackEffectRotateToTarget()) turnTowards(effect.node(), way);
    };
    Effect_Single::SpawnDelayed(this, _attack_effect, position, parent, delay, {this, attackTargetVisual()}, turn);
}

// A unit with a muzzle shows the effect there, whatever point was hit.
Float2 MatchClientActor::getHitEffectPosition(Float2 hit_position) const {
    return _muzzle ? inPlane(getMuzzlePosition(0)) : hit_position;
}

Ref<ActorData> MatchClientActor::getArrowDataSource(Ptr<const LogicProjectile>) const {
    return _arrow_source_data;
}

// The closest point is sought from the logic position of this actor and only then converted, so
// the result can be mixed with other visual positions.
Float2 MatchClientActor::outlineOf(const LogicActor& target) const {
    return toVisualPosition(target.GetClosestOutline(_logic_actor->getCurrentPos(), false));
}

Ref<MatchClientActor> MatchClientActor::attackTargetVisual() const {
    return _field->getClientActor(_logic_actor->getAttackTarget());
}

// ---- the end

void MatchClientActor::onStartDead(Event) {
    setShown(_team_marker, false);
    onStartDeadSetTrigger();
    playKind(GameConst::SoundSetType::Die, "die");
    // The voice has its own mask, which playKind does not look at, so it is tested here.
    if (hasVoice(GameConst::VoiceSetType::Die)) playGroupSound("v_die");
    spawnDeadEffect();
    // Buff effects would otherwise play on over the dying unit.
    _buff_effect_manager.clear();
    setShown(_muzzle, false);
    showAll(_idle_effects, false);
}

void MatchClientActor::onStartDeadSetTrigger() {
    trigger(Const::Trigger_Die);
}

void MatchClientActor::spawnDeadEffect() {
    spawnHere(_dead_effect);
}

void MatchClientActor::onStartDisappear(Event) {
    setShown(_shadow_round, false);
    if (hasSound(GameConst::SoundSetType::Move)) stopGroupSound("move", 15);
}

void MatchClientActor::onStartPetrificacation(Event) {
    setKeyword(keyword_petrification, true);
    _buff_effect_manager.clear();
    _lock_velocity = true;
    // Animator states that are scaled by these two ratios stand still from here on.
    setFloat(_animator, Const::Param_AttackSpeedRatio, 0);
    setFloat(_animator, Const::Param_MoveSpeedRatio, 0);
    setFloat(_animator, Const::Param_DissolveOutSpeed, 0.5f);
}

// The shadow and the move sound end as in an ordinary disappearance; only the effect is added.
void MatchClientActor::onStartDisappear_Petrificacation(Event param) {
    onStartDisappear(param);
    if (const Ref<Effect_Single> effect = spawnHere(_dead_petrifaction_effect))
        effect->ChangeScale(1, _actor_data->GetParam(Const::ActorParam_BuffEffectScale, 1));
}

// ---- effects

void MatchClientActor::spawnLinkEffect(ActorData::Id id, bool fog_out) {
    // Without fog_out the effect is spawned even where the player cannot see the actor.
    if (!fog_out || isSeenByPlayer()) spawnHere(linkTemplate(id));
}

// Gives nothing when the link has no Particles. Otherwise they are made under the actor's own node
// at zero offset, and so move along with it.
Ref<Particles> MatchClientActor::attachParticles(ActorData::Id id) {
    const Ref<Particles> source = componentOf<Particles>(link(id));
    if (!source) return {};
    const Ref<Particles> particles = SceneObjectCache::Make(source, node(), Const::CacheType_Normal, nullptr, false);
    particles->node()->setPosition({});
    return particles;
}

// The data of the unit decide whether its hit effects go among the actors or into the effect
// layer.
Ref<Node> MatchClientActor::spawnParent() const {
    return _actor_data->effect_spawn_target_field ? _field->actor_root : _field->effect_root;
}

Ref<Effect_Single> MatchClientActor::spawnHere(Ref<ActorData> effect) const {
    return Effect_Single::Spawn(effect, flat(getPosition()), _field->effect_root);
}

// Differs from spawnHere in the root alone.
Ref<Effect_Single> MatchClientActor::spawnAmongActors(Ref<ActorData> effect) const {
    return Effect_Single::Spawn(effect, flat(getPosition()), _field->actor_root);
}

}  // namespace tarnhold

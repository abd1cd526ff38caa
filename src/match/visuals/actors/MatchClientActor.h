/*
 * Declares the visual of one actor as a base whose steps the kinds of actors can override one by
 * one. An instance is created once and then used many times: one of the init methods starts a use,
 * updateFixed follows the simulation's steps, update follows the frames, and onFreeToCache ends
 * the use. The virtual link methods run once, the reset and init methods for each binding, and the
 * event handlers when the simulation reports something. They share the linked resources, the two
 * dampers and the pointers to actor and field, which are null outside a binding.
 */
#pragma once

#include <array>
#include <unordered_map>
#include <utility>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/ValueSmoothers.h"
#include "core/math/Vector2.h"
#include "match/visuals/actors/MatchClientBuffEffect.h"
#include "match/visuals/actors/MatchClientCachable.h"
#include "match/visuals/data/ActorData.h"

namespace tarnhold {

namespace engine {
// Used here only by reference, so this declaration is enough and the header needs no engine
// include for it.
struct MaterialValues;
}

// Shows one simulated actor, or the ghost of one that is about to be placed. It follows the simulation and its events,
// and never changes it.
class MatchClientActor : public MatchClientCachable {
public:
    // none means that the visual is in its pool or not yet in use. Only bound has a simulated
    // actor and a field; the two ghost modes clear both pointers.
    enum class Mode { none, bound, drag_deploy, wait_spawn, display };
    // The first for the player's team, the second for all others.
    template <class T>
    using SidePair = std::array<Ref<T>, 2>;

    // The flags of the sounds and voices of each row in play.
    static inline std::unordered_map<int, std::uint64_t> loaded_actor_sound_set, loaded_actor_voice_set;
    static void RegistSoundSet(Ptr<const RefActor> ref_actor);
    static void clearSoundSets();
    static std::string soundPrefixOf(const RefActor& ref_actor);  // of the names of its groups

    // Life
    void create(Ref<ActorData> actor_data) override;
    // Needs create to have run before. An override has to keep the order of the base: the actor
    // and the field are set before anything that reads a position or a team.
    virtual void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor);
    virtual void initDragDeploy(const Row<RefActor>& ref_data);
    virtual void initWaitSpawn(Float3 position);
    // Changes nothing but the mode. What the last use has left is not cleared, and onEnabled then
    // leaves the animator alone.
    void setActorEtcDisplayMode() { _actor_mode = Mode::display; }
    void setDragDeployState_CanSpawn();
    void setDragDeployState_CannotSpawn();
    // Once for each step of the simulation and only while bound, since it reads the actor without
    // a check for null. update may also run for a ghost.
    virtual void updateFixed();
    virtual void update();
    void onEnabled() override;
    void onFreeToCache() override;
    // Ends the life of the instance, not of one use: the actor data is destroyed and the links to
    // it are dropped, so no link can be looked up afterwards.
    void prepareDestroy();

    // What it is
    Ptr<LogicActor> getLogicActor() const { return _logic_actor; }
    Ref<ActorData> getActorData() const { return _actor_data; }
    Ref<MatchClientField> getField() const { return _field; }
    // Null for visuals without an animator, so callers have to check it.
    Ref<Animator> getAnimator() const { return _animator; }
    std::uint64_t getSoundAbleMask() const { return _sound_able_mask; }
    std::uint64_t getVoiceAbleMask() const { return _voice_able_mask; }
    bool isPlayerTeam() const;
    bool isPlayerBrain() const;
    bool isSeenByPlayer() const;
    Const::TeamType getPlayerTeamType() const;
    Const::TeamType getOpponentTeamType() const;
    Const::TeamType getTeamType() const;
    Const::MatchType getMatchType() const;
    bool isSpawnNow() const;
    virtual bool isStunned() const;
    // A factor around 1, not the bare buff value: no buff gives 1, and so does a missing actor.
    IntFloat GetBuffParam(Const::BuffType type) const;
    bool containsParam(int id) const;
    virtual float getTeamColorHue() const;

    // Where it is
    Float2 toVisualPosition(Vector2 position) const;
    Float3 toSlopePosition(Float2 position) const;
    // The smoothed place in the plane of the picture, including the offset to the side. It trails
    // behind the simulation and knows nothing of the slope.
    Float2 getPosition() const { return _positionDamper.getCurrent(); }
    // So far from where it stands, and only in the picture.
    Float2 aside() const { return _aside; }
    void setAside(Float2 way) {
        // The old offset is taken out as the new one goes in. With a target of (5, 2) and an old
        // offset of (1, 0), a new one of (0, 2) gives (4, 4), which is the simulated (4, 2) plus
        // the new offset. The next updateFixed arrives at the same sum, so nothing jumps.
        _positionDamper.setTarget(_positionDamper.getTarget() + way - std::exchange(_aside, way));
    }
    Float2 getHitOffset() const;
    Float2 getBasePositionLocal() const;
    // The base has one muzzle and ignores the index; without any muzzle the actor's own position
    // stands in for it.
    virtual Float3 getMuzzlePosition(int muzzle_index) const;
    virtual Ref<Node> getMuzzle(int muzzle_index) const;
    static Float2 SnapDirection_For_Animator(Float2 dir);

    // What its bars show
    virtual bool checkHpGauge() const;
    virtual bool checkShiledGauge() const;
    // Rounded to hundredths and 0 without an actor, so a very small rest of health can also read
    // as 0.
    float getHPRatio() const;
    float getShieldRatio() const;

    // What it gives others
    virtual Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile> logic_projectile) const;
    Shared<MatchClientBuffEffect> attachBuffEffect(MatchClientActor& target, const Shared<LogicBuffEffect>& buff);

    // Sounds
    void playSound(const Shared<AudioClip>& clip, float volume = 1);
    bool canPlayEffectSound(const Shared<AudioClip>& clip) const;
    void playAudio(ActorData::Id id, float volume = 1);
    void playLinkSound(ActorData::Id id) { playAudio(id); }
    void playGroupSound(const std::string& kind, float delay = 0);
    void stopGroupSound(const std::string& kind, float fade_time);
    bool IsPlayingGroupSound(const std::string& kind) const;

    void spawnLinkEffect(ActorData::Id id, bool fog_out);

    void PlaySoundRandom(const CueEvent& event);
    void PlayAudio_Event(const std::string& name) { playAudio(name); }
    void OnProcessAnimation(int index);
    void StopAttackStartSound() { stopGroupSound("attack_01", 2); }
    CALLS(MatchClientActor, PlaySoundRandom, PlayAudio_Event, OnProcessAnimation, StopAttackStartSound)

protected:
    // Once for an instance
    virtual void linkResources();
    // Runs before the other links. It also decides whether this is a 3D unit, which later steps
    // take as proof that there is an animator.
    virtual void linkAnimator();
    void linkRenderers();
    void linkAudioSource();
    virtual void linkTeamMarker();
    virtual void linkEffects();
    virtual void linkDummies();
    virtual void linkArrowSources();

    // For each binding
    virtual void resetResourcesForReuse();
    // Reads the actor's position, so it belongs after the actor and the field have been set.
    virtual void resetTransformers();
    void registSoundInfoSet();
    virtual void initTransform();
    virtual void initTransformDragDeploy();
    virtual void initTransformWaitSpawn(Float3 position);
    virtual void initAnimator();
    void initAnimatorWaitSpawn();
    void initIdleEffect();
    void initBuffEffect();
    virtual void bindLogicEvent();
    virtual void setupTeamMarker();
    virtual void resetTeamMarkerColor();
    // With init set, the materials are also prepared for a new use; without it only hue and fog
    // are written again.
    void applyTeamFogProperties(bool init);
    virtual void initMaterial(Renderer& renderer, engine::MaterialValues& block);
    // 0 for the player's team and 1 for others. It is asked once for each pass over the renderers,
    // not for each renderer.
    virtual int getFogState() const;

    // Steps and frames
    virtual void updateAnimatorState();
    void updateAnimatorState_Direction(Vector2 logic_dir);
    void updateAnimatorSpeed();
    void updateAddBuffEffect();
    virtual void updateTransform();
    void updateFogTextureTrans();

    // Events of the simulation
    virtual void onStartDeploy(Event param);
    // Events with an empty body do nothing in the base and are there for the kinds to fill in.
    virtual void onEndDeploy(Event param) {}
    virtual void onAddDamage(Event param);
    virtual void onAddRangeDamage(Event param);
    virtual void onHeal(Event param) {}
    virtual void onAddBuff(Event param);
    virtual void onResetBuff(Event param);
    virtual void onRemoveBuff(Event param);
    virtual void onStartReturn(Event param);
    virtual void onCancelReturn(Event param);
    virtual void onBrokenShield(Event param) {}
    virtual void onStartAttack(Event param);
    virtual void onStartAttackSetTrigger();
    virtual void onStartDead(Event param);
    virtual void onStartDeadSetTrigger();
    virtual void onStartSpecialEvent(Event param);
    virtual void onStartPetrificacation(Event param);
    virtual void onStartDisappear(Event param);
    virtual void onStartDisappear_Petrificacation(Event param);

    // Effects
    // Asked of the visual whose actor has applied the buff.
    virtual Ref<ActorData> getBuffEffectSource(const MatchClientActor& target, const LogicBuffEffect& buff) const;
    virtual void playHitSound(Event param);
    virtual void setupMeleeAttackEffect(Event param);
    virtual void spawnHitEffect(float hit_delay_time, const LogicActorSoftLink& target_link);
    virtual void spawnAttackEffect(float hit_delay_time);
    virtual void spawnDeadEffect();
    virtual Float2 getHitEffectPosition(Float2 hit_position) const;
    // The base gives the same effect for every target; a kind that tells targets apart overrides
    // this.
    virtual Ref<ActorData> getHitEffect(const LogicActor& target) const { return _hit_effect; }
    virtual bool isAttackEffectRotateToTarget() const { return true; }

    // What the kinds share
    template <class T>
    void on(int type, void (T::*handler)(Event)) {
        // Takes handlers of derived classes too, so a kind can listen without a cast.
        // stopListening in onFreeToCache ends it, hence each binding has to listen anew.
        listen(eventBridge(), type, handler);
    }
    template <class T>
    Ref<T> ofSide(const SidePair<T>& pair) const {
        // Asks for the team at the time of the call, so the answer must not be stored across
        // bindings: a pooled visual can serve the other side next. A ghost gets the first of the
        // pair.
        return pair[isPlayerTeam() ? 0 : 1];
    }
    // Reads the actor data without a check, so it works only between create and prepareDestroy.
    Ref<Node> link(ActorData::Id id) const { return _actor_data->FindLink(id); }
    Ref<ActorData> linkTemplate(ActorData::Id id) const { return _actor_data->FindLinkActorData(id); }
    SidePair<Node> linkPair(const std::string& name, const std::string& suffix = "") const;  // name_blue, name_red
    SidePair<ActorData> linkTemplatePair(const std::string& name) const;
    // The pair of templates that it puts on those who get a buff of this type from it.
    static constexpr int every_buff = -1;
    void linkBuffEffects(const std::string& name, int buff_type = every_buff);
    void faceAtOnce(Float2 direction);
    void spawnAttackEffectAt(Float3 position, Ref<Node> parent, float delay);
    Ref<Particles> attachParticles(ActorData::Id id);  // a hidden copy of the linked ones
    // A child that stays when the visual goes back to its pool.
    void keep(Ref<Node> child) { _parts.push_back(child); }
    void trigger(ActorData::Id id) const;
    void switchTrigger(ActorData::Id from, ActorData::Id to) const;
    void setKeyword(const std::string& keyword, bool on);
    const RefActor& refData() const;
    const RefActorBasePower& basePower() const;
    int toFrames(float seconds) const;
    // True if at least one bit of the kind is set in the mask.
    bool hasSound(std::uint64_t kind) const { return (_sound_able_mask & kind) != 0; }
    bool hasVoice(std::uint64_t kind) const { return (_voice_able_mask & kind) != 0; }
    void playKind(std::uint64_t kind, const std::string& name, float delay = 0);
    void fadeIfPlaying(const std::string& kind, float fade_time);
    void playCommonSound(const std::string& group) const;
    Ref<Node> spawnParent() const;
    Ref<Effect_Single> spawnHere(Ref<ActorData> effect) const;  // over the actors
    Ref<Effect_Single> spawnAmongActors(Ref<ActorData> effect) const;
    Float3 inParentSpace(Ref<Node> part) const;
    Float2 outlineOf(const LogicActor& target) const;  // its point that is nearest to this actor
    Ref<MatchClientActor> attackTargetVisual() const;

    Mode _actor_mode = Mode::none;
    Ref<ActorData> _actor_data;
    Ref<Animator> _animator;
    Ref<AudioSource> _audio_source;
    // Filled once by linkRenderers and shared by all that changes hue, fog or keywords. A renderer
    // that is missing here keeps its old look.
    std::vector<Ref<Renderer>> _team_fog_renderers;
    Ref<ActorData> _attack_effect, _dead_effect, _hit_effect, _arrow_source_data, _dead_petrifaction_effect;
    Ref<Node> _slash_effect, _team_marker, _shadow_round, _muzzle;
    bool _is_3d_unit = false;
    // Holds both the place shown now and the one it moves to. Steps set the target, frames advance
    // the current value, and a reset makes both agree without a glide.
    Client::Vector2SmoothDamper _positionDamper;
    Client::QuaternionLerper _angleDamper;
    // Null for a ghost and in the pool. Holding on to it longer would keep a finished match alive.
    Ptr<LogicActor> _logic_actor;
    Ref<MatchClientField> _field;
    // The fog revision that the renderers have taken over; -1 while there is none.
    int _fog_texture_trans_revision = -1;

private:
    LogicEventBridge& eventBridge() const;
    void becomeGhost(Mode mode);
    void setSpeeds(float speed);
    bool showBuff(const LogicEventBuff& event);
    std::string groupName(const std::string& kind) const;

    Ref<SpriteRenderer> _team_marker_renderer;
    // _parts has the children that were there at the end of create and those given to keep.
    std::vector<Ref<Node>> _idle_effects, _parts;
    std::string _sound_parent_name;
    std::uint64_t _sound_able_mask = 0, _voice_able_mask = 0;
    MatchClientBuffEffectManager _buff_effect_manager;
    std::vector<Shared<LogicEventBuff>> _add_buffs;  // they wait for the visual of their attacker
    SidePair<ActorData> _buff_effect_source;
    int _shown_buff_type = every_buff;
    // While set, a wanted velocity of zero no longer turns the actor to its look direction. Each
    // init clears it.
    bool _lock_velocity = false;
    // Already contained in the damper's target, so it must be changed through setAside or together
    // with a reset of the damper.
    Float2 _aside;
};

}  // namespace tarnhold

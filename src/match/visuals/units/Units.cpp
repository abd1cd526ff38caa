/*
 * Turns what the match logic reports about a unit into animation triggers, sounds, effects and
 * shown or hidden nodes. The classes derive from MatchClientCharacter, directly or through another
 * class here, and fill in its hooks: the link methods gather nodes and templates, init takes over
 * a logic actor, update and updateFixed poll that actor, and event handlers answer its events. An
 * override that leaves out the base version replaces it. Views are reused, so whatever one life
 * changed has to be put back in resetResourcesForReuse or init. registerUnitTypes at the end makes
 * the classes known outside.
 */
#include "engine/widgets/Text.h"
#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/kinds/units/LogicBat.h"
#include "match/actors/kinds/units/LogicFlyingMouse.h"
#include "match/actors/kinds/units/LogicSuccubus.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicTimer.h"
#include "match/visuals/RegisterTypes.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/BurnLine.h"
#include "match/visuals/actors/MatchClientCharacter.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// The units that show more than a plain character does.

namespace {

namespace UnitSound = GameConst::SoundSetType;

// A loss below one whole point does not count: of 100 points, 99 left gives true, 100 left gives
// false.
bool hasLostAPoint(IntFloat most, IntFloat left) {
    return most - left >= IntFloat::one;
}

}  // namespace

// It shoots from afar and strikes from near.
class MatchClientArtillery : public MatchClientCharacter {
protected:
    // Replaces the base version. The param tells the two attacks apart: with one it is the near
    // strike, without one the shot. Trigger and sound numbers run crosswise, so the strike takes
    // Trigger_Attack2 but attack_01.
    void onStartAttack(Event param) override {
        trigger(param ? Const::Trigger_Attack2 : Const::Trigger_Attack);
        playGroupSound(param ? "attack_01" : "attack_02");
        // A shot carries no event to read targets from, so the melee effect and its hit sound stay
        // out.
        if (!param) return;
        setupMeleeAttackEffect(param);
        playKind(UnitSound::Hit01, "hit_01", refData().hit_time.toFloat());
    }
};

// It dashes down at its prey, fights on the ground and takes off again.
class MatchClientBat : public MatchClientCharacter {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientCharacter::init(field, std::move(logic_actor));
        // A span left over from an earlier life would go on moving the new bat or its shadow.
        _dash = _take_off = {};
        placeShadow(_actor_data->base_position.y);
    }

    void update() override {
        MatchClientCharacter::update();
        // With a base height of 2 and a take-off of 0.5 s, the shadow stands at 1 after 0.25 s.
        // The call that ends the span still places it one last time.
        if (_take_off.runs()) placeShadow(lerp(0.0f, _actor_data->base_position.y, _take_off.advance()));
    }

    void SpawnEffect() { spawnHere(linkTemplate("effect_dust")); }
    CALLS(MatchClientBat, SpawnEffect)

protected:
    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        // Otherwise only the end event hides this node, and a bat that goes away in the middle of
        // a dash may not get one.
        setShown(link("skill_start"), false);
    }

    void bindLogicEvent() override {
        MatchClientCharacter::bindLogicEvent();
        on(LogicEventConst::Actor::hero_use_active_skill, &MatchClientBat::onUseActiveSkill);
        on(LogicEventConst::Actor::hero_end_active_skill, &MatchClientBat::onEndActiveSkill);
        on(LogicEventConst::Actor::bat_fly_event, &MatchClientBat::onStartFly);
    }

    void updateTransform() override {
        // During a dash the position comes from the two stored points instead of the base class.
        // The step that ends the dash still uses them; the base takes over with the next.
        if (!_dash.runs()) return MatchClientCharacter::updateTransform();
        node()->setPosition(toSlopePosition(lerp(_start_position, _target_position, _dash.advance())));
    }

    // Asks the logic at each attack, since the same bat fights both in the air and on the ground.
    void onStartAttackSetTrigger() override {
        trigger(_logic_actor->isAirUnit() ? Const::Trigger_Attack2 : Const::Trigger_Attack);
    }

    void onStartDeadSetTrigger() override {
        trigger(_logic_actor->isAirUnit() ? Const::Trigger_Die2 : Const::Trigger_Die);
    }

private:
    // A stretch of time that runs while seconds is above 0. The default is idle, so assigning {}
    // stops it, and one given 0 seconds never starts.
    struct Span {
        double start = 0;
        float seconds = 0;

        bool runs() const { return seconds > 0; }
        // The share that has passed; at 1 it ends.
        float advance() {
            // Call it only while runs() is true, or it divides by zero. With start 10 and 0.4
            // seconds, time 10.1 gives 0.25, and time 10.5 gives 1.25 and ends the span.
            const float share = static_cast<float>(engine::now() - start) / seconds;
            if (share >= 1) seconds = 0;
            return share;
        }
    };

    // The event brings the length of the take-off in seconds. Only the shadow is moved by the
    // span, in update.
    void onStartFly(Event param) {
        _take_off = {engine::now(), LogicEvent::getValue<float>(param)};
        trigger(Const::Trigger_Skill2);
        spawnHere(linkTemplate("skill_start2"));
    }

    void onUseActiveSkill(Event param) {
        // The cast is to a reference, so an event of another type throws instead of being skipped.
        const auto& dash = dynamic_cast<const LogicBatDashEvent&>(*param);
        _dash = {engine::now(), dash.durationTime};
        // Starts from where the bat is drawn now, so it does not jump when the dash takes over
        // from the base class.
        _start_position = getPosition();
        _target_position = toVisualPosition(dash.targetPostion);
        trigger(Const::Trigger_Skill);
        setShown(link("skill_start"), true);
        turnTowards(link("skill_start"), _target_position - _start_position);
    }

    void onEndActiveSkill(Event) {
        setShown(_animator, true);
        // The bat is on the ground now; the next take-off raises the shadow from this 0 to its
        // base height again.
        placeShadow(0);
        resetTransformers();
        initTransform();
        trigger(Const::Trigger_SkillEnd);
        spawnHere(linkTemplate("skill_end"));
        setShown(link("skill_start"), false);
    }

    // Changes the height alone and keeps x. A bat without a round shadow is left as it is.
    void placeShadow(float y) {
        if (_shadow_round) _shadow_round->setAnchoredPosition({_shadow_round->anchoredPosition().x, y});
    }

    Span _dash, _take_off;
    Float2 _start_position, _target_position;
};

// A ring shows where its side may drop units.
class MatchClientCarrierShip : public MatchClientCharacter {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        // The ring has its right size at range 5, so a param1 of 7.5 scales it by 1.5.
        constexpr float authored_range = 5;
        MatchClientCharacter::init(field, std::move(logic_actor));
        const Ref<Node> drop_range = link("drop_range");
        if (!drop_range) return;
        drop_range->setActive(true);
        drop_range->setScale(uniformScale(basePower().param1.toFloat() / authored_range));
        fitToCells(*drop_range);
        // Only the half of the pair that belongs to the ship's side is shown, on top of the common
        // node switched on above.
        setShown(ofSide(linkPair("drop_range")), true);
    }

protected:
    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        setShown(link("drop_range"), false);
        // Hides both sides, because the next ship to use this view may belong to the other one.
        showAll(linkPair("drop_range"), false);
    }

    void onStartDead(Event param) override {
        MatchClientCharacter::onStartDead(param);
        // The ring goes at the moment of death and does not wait until the view is reused.
        setShown(link("drop_range"), false);
    }
};

class MatchClientDrakan : public MatchClientCharacter {
protected:
    bool isAttackEffectRotateToTarget() const override { return false; }
};

// It raises dust as it walks.
class MatchClientElephant : public MatchClientCharacter {
public:
    void updateFixed() override {
        MatchClientCharacter::updateFixed();
        // Reads the speed from the animator, so the dust goes with the walk that is seen. While it
        // shows, it is turned again at each fixed step and follows changes of direction; without
        // an animator it stays hidden.
        showTurned("effect_dust", _animator && _animator->getFloat(Const::Param_Velocity) > 0);
    }

protected:
    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        showAll(std::array{link("effect_dust"), link("effect_attack")}, false);
    }

    void onStartAttack(Event param) override {
        MatchClientCharacter::onStartAttack(param);
        setShown(link("effect_attack"), false);  // so that it begins again
        showTurned("effect_attack", true);
    }

private:
    // Turns the effect only when it is shown; a hidden one gets its direction the next time it
    // appears.
    void showTurned(ActorData::Id id, bool shown) {
        setShown(link(id), shown);
        if (shown) SetDir_Effect(link(id));
    }

    // The look direction belongs to the logic's space and has to be converted before it can turn a
    // node.
    void SetDir_Effect(Ref<Node> effect) { turnTowards(effect, toVisualPosition(_logic_actor->getLookDir())); }
};

// The other side's javelins are red.
class MatchClientLizardJavelin : public MatchClientCharacter {
public:
    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile>) const override {
        // MatchClientFlyingMouse inherits this choice, so its data needs an arrow_red link as
        // well.
        return isPlayerTeam() ? _arrow_source_data : linkTemplate("arrow_red");
    }
};

// Its balloons are its shields, and burst one by one.
class MatchClientFlyingMouse : public MatchClientLizardJavelin {
public:
    // Shows the gauge of a living mouse once it has lost a point of life, or once its shield gauge
    // has something to show.
    bool checkHpGauge() const override {
        if (!_logic_actor || _logic_actor->getHp() <= IntFloat::zero) return false;
        return hasLostAPoint(_logic_actor->getHpMax(), _logic_actor->getHp()) || checkShiledGauge();
    }

    // Looks at the number of shields as well as the current one: with a balloon gone the gauge
    // shows even if the current shield is full. If the logic actor is missing or of another type,
    // the base class decides.
    bool checkShiledGauge() const override {
        const auto* const mouse = dynamic_cast<const LogicFlyingMouse*>(_logic_actor.get());
        if (!mouse) return MatchClientCharacter::checkShiledGauge();
        return mouse->getHp() > IntFloat::zero && (hasLostAPoint(mouse->getShieldMax(), mouse->getShield()) ||
                                                   mouse->getShieldCount() < LogicFlyingMouse::shield_max_count);
    }

protected:
    void onBrokenShield(Event param) override {
        const int index = LogicEvent::getValue<int>(param);
        // Only muzzle_balloon1 to muzzle_balloon3 can be reached from 0 to 2; other values are
        // dropped here.
        if (index < 0 || index > 2) return;
        // The index counts down while the trigger names count up: 2 fires the one ending in 01, 1
        // the one ending in 02. Index 0 has no trigger and gets the effect alone.
        if (index > 0) trigger(index == 1 ? "balloon_destory_02" : "balloon_destory_01");
        spawnEffect(index);
    }

    void onStartDead(Event param) override {
        MatchClientCharacter::onStartDead(param);
        // Index 0 stands for muzzle_balloon3, the last of the balloons.
        spawnEffect(0);
    }

private:
    void spawnEffect(int index) {
        // Index 2 becomes balloon 1, index 1 balloon 2 and index 0 balloon 3. The place is taken
        // in the parent's space because the effect is spawned under that parent and not under the
        // mouse.
        const Float3 balloon = inParentSpace(link("muzzle_balloon" + std::to_string(3 - index)));
        Effect_Single::Spawn(ofSide(linkTemplatePair("balloon_effect")), balloon, spawnParent());
    }
};

class MatchClientFrostEnchantress : public MatchClientCharacter {
protected:
    Ref<ActorData> getBuffEffectSource(const MatchClientActor&, const LogicBuffEffect& buff) const override {
        // Slowed or hastened actors get the effect; for other buffs this source is null.
        return buff.getType() == Const::BuffType_MoveSpeed ? linkTemplate("buff_effect") : nullptr;
    }
};

// It bursts when it falls, and freezes those around it.
class MatchClientIceGolem : public MatchClientCharacter {
protected:
    void linkEffects() override {
        MatchClientCharacter::linkEffects();
        // Ties the effect to the stun buff, which is how the freeze shows on those it hits.
        linkBuffEffects("buff_effect", Const::BuffType_Stun);
    }

    void bindLogicEvent() override {
        MatchClientCharacter::bindLogicEvent();
        // The golem's burst arrives as the active skill event, so no death hook is needed for it.
        on(LogicEventConst::Actor::hero_use_active_skill, &MatchClientIceGolem::onUseDeathSkill);
    }

    // The pieces of its blow fly the way that it looks.
    void spawnHitEffect(float hit_delay_time, const LogicActorSoftLink& target_link) override {
        // A target may have no view on the field; then there is nowhere to put the effect.
        const Ref<MatchClientActor> target = _field->getClientActor(target_link);
        if (!target) return;
        const LogicActor& hit = *target->getLogicActor();
        const Float2 point = getHitEffectPosition(outlineOf(hit) + target->getHitOffset());
        // Handed to the delayed spawn, so the look direction is read when this runs and not when
        // the blow begins.
        const auto turn = [this](Effect_Single& effect) {
            // Changes an angle counted from the side into one counted from the top: 90 becomes 0,
            // and 0 becomes 90.
            const float from_up = 90 - degreesOf(toVisualPosition(_logic_actor->getLookDir()));
            for (const Ref<Node>& piece : effect.node()->children()) {
                const Float3 angles = piece->rotation().eulerAngles();
                // Only the z angle is replaced; the pieces keep their own tilt in x and y.
                piece->setRotation(Quaternion::Euler(angles.x, angles.y, from_up));
            }
        };
        Effect_Single::SpawnDelayed(this, getHitEffect(hit), flat(point), spawnParent(), hit_delay_time, {this, target},
                                    turn);
    }

private:
    void onUseDeathSkill(Event) { spawnHere(linkTemplate("explosion_effect")); }
};

// It has other guns for targets in the air.
class MatchClientInterceptor : public MatchClientCharacter {
public:
    // Without a projectile there is no arrow at all. If the field or the target's view is missing,
    // the normal arrow is used, as for a target on the ground.
    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile> projectile) const override {
        if (!projectile) return {};
        const Ref<MatchClientActor> target =
            _field ? _field->getClientActor(projectile->GetContext().target_link) : nullptr;
        return target && target->getLogicActor()->isAirUnit() ? linkTemplate("arrow_air") : _arrow_source_data;
    }

    Ref<Node> getMuzzle(int index) const override {
        // The sign is tested before the cast, since -1 would turn into a huge index. An index
        // outside 0 to 3, or an entry that was not linked, falls back to the base class.
        const Ref<Node> own = index >= 0 && index < 4 ? _muzzles[static_cast<std::size_t>(index)] : nullptr;
        return own ? own : MatchClientCharacter::getMuzzle(index);
    }

    Float3 getMuzzlePosition(int index) const override { return inParentSpace(getMuzzle(index)); }

protected:
    void linkDummies() override {
        MatchClientCharacter::linkDummies();
        // The order is the index that getMuzzle takes: 0 and 1 are the common muzzles, 2 and 3
        // those for the air.
        _muzzles = {_muzzle, link(Const::LinkData_Muzzle2), link("muzzle_air"), link("muzzle_air2")};
    }

    void onStartAttack(Event) override {
        // Trigger and sounds depend on what the target is, so without a target nothing is played.
        // The base version is not called.
        const Ptr<LogicActor> target = _logic_actor->getAttackTarget();
        if (!_animator || !target) return;
        if (target->isAirUnit()) {
            trigger(Const::Trigger_Attack2);
            playGroupSound("attack_02", _actor_data->reload_sound_delay);
            // The air guns have their own hit time, and their hit sound is queued here at the
            // start of the attack.
            playGroupSound("hit_01", refData().hit_time2.toFloat());
        } else {
            trigger(Const::Trigger_Attack);
            playGroupSound("attack_01");
        }
    }

private:
    std::array<Ref<Node>, 4> _muzzles;
};

class MatchClientLegendGorilla : public MatchClientCharacter {
protected:
    void linkEffects() override {
        MatchClientCharacter::linkEffects();
        // No buff type is named, unlike the stun of the ice golem or the heal of the martyr.
        linkBuffEffects("buff_effect");
    }
};

// Where he falls, his side is healed for a while.
class MatchClientMartyr : public MatchClientCharacter {
protected:
    void linkEffects() override {
        MatchClientCharacter::linkEffects();
        linkBuffEffects("buff_effect", Const::BuffType_Heal);
    }

    void onStartDead(Event param) override {
        MatchClientCharacter::onStartDead(param);
        // Null if the effect is not an Effect_Spell; then the death shows no healing area.
        const auto area = spawnAmongActors(getHitEffectSource()).as<Effect_Spell>();
        if (!area) return;
        // The length comes from the effect's own data, while the radius below comes from the
        // unit's power.
        const float duration = area->getActorData()->GetParam(Const::ActorParam_DurationTime);
        area->SetRange(basePower().param2.toFloat());
        // The emission time is 0.2 s shorter than the life of the area: for 3 s the two calls get
        // 2.8 and 3.
        area->SetHitStopEmit(duration - 0.2f);
        area->SetupDeleteDelayed(duration);
    }

private:
    Ref<ActorData> getHitEffectSource() const { return ofSide(linkTemplatePair("hit")); }
};

// He lies in the ground until shortly before his deploy ends.
class MatchClientRevivalKnight : public MatchClientCharacter {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientCharacter::init(field, std::move(logic_actor));
        // one who is shown late, after a reconnection, is up already
        _wake_up = !_logic_actor->isDeploying();
        // Counts back from the end of the deploy: with the end at frame 100 and 20 frames from the
        // param, he rises at frame 80.
        _wake_up_ani_frame =
            _logic_actor->getDeployEndFrame() - toFrames(_actor_data->GetParam(Const::AcotrParam_WakeUpFrame));
        setShown(link("deploy_idle_effect"), !_wake_up);
    }

    void updateFixed() override {
        MatchClientCharacter::updateFixed();
        // Compares with "less than" rather than for equality, so a jump over the exact frame still
        // wakes him at the next step. The flag makes it happen once, and a knight who died in the
        // ground stays there.
        if (_wake_up || _logic_actor->isDead() || _logic_actor->getFrame() < _wake_up_ani_frame) return;
        _wake_up = true;
        trigger("appear");
        setShown(link("deploy_idle_effect"), false);
        spawnHere(linkTemplate("appear_effect"));
        // Once he is up, the deploy effect is no longer his to hide, so it is let go.
        _deploy_effect = {};
        playKind(UnitSound::Appear, "appear");
    }

protected:
    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        setShown(link("deploy_idle_effect"), false);
        // The next knight must not hide an effect that belonged to this one.
        _deploy_effect = {};
    }

    void onDeployEffectSpawned(Effect_Single& effect) override {
        MatchClientCharacter::onDeployEffectSpawned(effect);
        // Kept so that spawnDeadEffect can take it away if he dies before he rises.
        _deploy_effect = Ref(&effect);
    }

    // Replaces the base version, because a knight killed in the ground dies differently: his
    // deploy effect vanishes and dead_effect2 plays. One who has risen gets the usual
    // _dead_effect. Nothing is spawned unless both templates are linked.
    void spawnDeadEffect() override {
        setShown(link("deploy_idle_effect"), false);
        if (!_wake_up) setShown(_deploy_effect.get(), false);
        const Ref<ActorData> before_waking = linkTemplate("dead_effect2");
        if (_dead_effect && before_waking) spawnHere(_wake_up ? _dead_effect : before_waking);
    }

private:
    bool _wake_up = false;
    int _wake_up_ani_frame = 0;
    HeldEffect<Effect_Single> _deploy_effect;
};

// Its breath reaches each target at a time of its own.
class MatchClientSalamander : public MatchClientCharacter {
protected:
    void setupMeleeAttackEffect(Event param) override {
        // Needs the salamander's own event, which carries a delay for each target; an event of
        // another type throws.
        const auto& attack = dynamic_cast<const LogicEventSalamanderAttack&>(*param);
        const std::vector<LogicActorSoftLink>& targets = attack.target_list.at(0);
        const LogicTimer& timer = _logic_actor->getMatchRoom().getTimer();
        // The two lists run side by side, so targets[i] is hit after hit_delay_list[i] frames,
        // changed to seconds here. A delay list that is too short throws at at(i).
        for (std::size_t i = 0; _hit_effect && i < targets.size(); ++i)
            spawnHitEffect(timer.frameToTime(attack.hit_delay_list.at(i)), targets[i]);
        // One breath for the whole attack, timed by the first hit delay whatever the number of
        // targets.
        if (_attack_effect && _logic_actor->getAttackTarget())
            spawnAttackEffect(_logic_actor->getHitDelayTimes().at(0).toFloat());
    }

    void spawnAttackEffect(float delay) override { spawnAttackEffectAt(getMuzzlePosition(0), spawnParent(), delay); }
    // The hit effect sits exactly on the point it is given, with no shift.
    Float2 getHitEffectPosition(Float2 hit_position) const override { return hit_position; }
};

// It loses its gear with its shield.
class MatchClientShieldPenguin : public MatchClientCharacter {
public:
    bool checkHpGauge() const override {
        if (!_logic_actor || _logic_actor->isDead()) return false;
        // With the shield gone the gauge shows even at full life; before that it takes a loss of
        // shield or life.
        return _logic_actor->getShield() <= IntFloat::zero || checkShiledGauge() ||
               hasLostAPoint(_logic_actor->getHpMax(), _logic_actor->getHp());
    }

protected:
    void linkEffects() override {
        MatchClientCharacter::linkEffects();
        if (const Ref<Node> equipment = link("equipment")) _equipments.push_back(equipment);
        if (!_animator) return;
        // Only direct children of the animator's node are looked at, and those tagged "Unit" count
        // as gear too.
        for (const Ref<Node>& part : _animator->node()->children())
            if (part->tag == "Unit") _equipments.push_back(part);
    }

    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        // Gives the gear back that onBrokenShield hid in the life before.
        showAll(_equipments, true);
    }

    void onBrokenShield(Event) override {
        showAll(_equipments, false);
        trigger("broken");
        spawnHere(linkTemplate("broken_effect"));
    }

private:
    std::vector<Ref<Node>> _equipments;
};

// Her beam grows while she stays on one target.
class MatchClientSuccubus : public MatchClientCharacter {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientCharacter::init(field, std::move(logic_actor));
        // Otherwise a reused view whose first target equals the old one would not fire the skill
        // trigger.
        _prev_attacking_target.reset();
        _beam.bind();
    }

    // A target that is set but not yet valid changes nothing.
    void updateFixed() override {
        MatchClientCharacter::updateFixed();
        // Three cases: a valid target gets the beam, no target switches it off, and a target still
        // waiting to become valid leaves it as it is.
        if (succubus().isAttackingTarget()) {
            _beam.aimAt(succubus().getAttackingTarget());
        } else if (!succubus().getAttackingTarget()) {
            _beam.aimAt({});
            // The exchange empties the stored target, so the end of the skill is triggered once
            // and not at each step without a target. A dead succubus does not get it.
            if (std::exchange(_prev_attacking_target, {}) && !succubus().isDead()) endSkill();
        }
        _beam.updateSound();
    }

    void update() override {
        MatchClientCharacter::update();
        // The level is passed in each frame, so the beam can grow without an event.
        if (_beam.update(succubus().getAmplifiedLevel())) _beam.showRestEffect();
    }

protected:
    void linkEffects() override {
        MatchClientCharacter::linkEffects();
        _beam.link(this, "burn_line_muzzle");
    }

    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        _beam.hideEffects();
    }

    void onStartAttack(Event) override {
        if (!succubus().isAttackingTarget()) return;
        _beam.aimAt({});  // until the end of this step
        const LogicActorSoftLink target = succubus().getAttackingTarget();
        // Fires only on a change: from none to A or from A to B it starts the skill, while another
        // attack on A leaves the animation running. endSkill passes the same two triggers the
        // other way round.
        if (std::exchange(_prev_attacking_target, target) != target)
            switchTrigger(Const::Trigger_SkillEnd, Const::Trigger_Skill);
    }

    void onStartReturn(Event param) override {
        MatchClientCharacter::onStartReturn(param);
        endSkill();
    }

private:
    // The cast is to a reference and throws if this view was given another kind of actor.
    const LogicSuccubus& succubus() const { return dynamic_cast<const LogicSuccubus&>(*_logic_actor); }
    void endSkill() { switchTrigger(Const::Trigger_Skill, Const::Trigger_SkillEnd); }

    BurnLine _beam;
    LogicActorSoftLink _prev_attacking_target;
};

// He steals mana from mines, and a label says how much.
class MatchClientWolfRider : public MatchClientCharacter {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientCharacter::init(field, std::move(logic_actor));
        // Written at each init, since a reused view may still show the amount of an earlier rider.
        showGain(componentOf<Text>(link("info_text")), basePower().param1.toInt());
    }

    void activatedMineInfo() {
        // The label is only for the player's own side; the opponent's riders steal without one.
        if (!isPlayerTeam()) return;
        setShown(link("info_animator"), true);
        fire(componentOf<Animator>(link("info_animator")), "activated");
    }
    // playHitSound asks for this method by its name as a string, so the two must be renamed
    // together.
    CALLS(MatchClientWolfRider, activatedMineInfo)

protected:
    void resetResourcesForReuse() override {
        MatchClientCharacter::resetResourcesForReuse();
        // Nothing else here hides the label once a mine has been hit.
        setShown(link("info_animator"), false);
    }

    Ref<ActorData> getHitEffect(const LogicActor& target) const override {
        return target.getRefId() == Const::ActorID_Mine ? linkTemplate(Const::LinkData_SpecialHitEffect) : _hit_effect;
    }

    void playHitSound(Event param) override {
        if (!param) return;
        const float hit_time = refData().hit_time.toFloat();
        // Goes through the first target list and decides per target: a mine brings the label and
        // hit_02, others hit_01. Both wait for hit_time, so they come with the blow and not with
        // the swing.
        for (const LogicActorSoftLink& hit : dynamic_cast<const LogicEventMeleeAttack&>(*param).target_list.at(0)) {
            const Ref<MatchClientActor> target = _field->getClientActor(hit);
            if (!target) continue;
            if (target->getLogicActor()->getRefId() == Const::ActorID_Mine) {
                engine::after(this, hit_time, "activatedMineInfo");
                playKind(UnitSound::Hit02, "hit_02", hit_time);
            } else {
                playKind(UnitSound::Hit01, "hit_01", hit_time);
            }
        }
    }
};

// The classes are defined in this .cpp and cannot be named elsewhere, so a new unit has to join
// this list to be reached.
void visuals::registerUnitTypes() {
    registerType<MatchClientArtillery, MatchClientBat, MatchClientCarrierShip, MatchClientDrakan, MatchClientElephant,
                 MatchClientFlyingMouse, MatchClientFrostEnchantress, MatchClientIceGolem, MatchClientInterceptor,
                 MatchClientLegendGorilla, MatchClientLizardJavelin, MatchClientMartyr, MatchClientRevivalKnight,
                 MatchClientSalamander, MatchClientShieldPenguin, MatchClientSuccubus, MatchClientWolfRider>();
}

}  // namespace tarnhold

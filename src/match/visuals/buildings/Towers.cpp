/*
 * Gives four kinds of tower their own look on top of MatchClientBuilding. Apart from
 * updateTransform, getArrowDataSource and spawnConstructEffect, the overrides run the base's
 * version first and then add their beam, turret or effects. The logic actor is only read: the
 * update methods poll it, and the event handlers answer what it reports. Towers are reused, so
 * what one match leaves behind is cleared in resetResourcesForReuse or set again in init. The
 * function at the end registers the four classes.
 */
#include "match/actors/kinds/towers/LogicArcaneTower.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/RegisterTypes.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/BurnLine.h"
#include "match/visuals/buildings/MatchClientBuilding.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// Its beam grows while it stays on one target.
class MatchClientArcaneTower : public MatchClientBuilding {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientBuilding::init(field, std::move(logic_actor));
        // Without this, a reused tower whose first target equals its last one from before would
        // see no change in updateFixed and start no attack animation.
        _prev_attacking_target.reset();
        _beam.bind();
    }

    // Fires an animation trigger only when the target changes. Going from none to A fires attack,
    // from A to B attack again, and from B to none idle.
    void updateFixed() override {
        MatchClientBuilding::updateFixed();
        // An empty link stands for "not attacking", so a target that the logic still holds without
        // attacking it counts as none.
        const auto target = tower().isAttackingTarget() ? tower().getAttackingTarget() : LogicActorSoftLink();
        _beam.aimAt(target);
        // The exchange stands first so that the remembered target moves on even when the tower is
        // dead. Only the trigger is held back then, which keeps attack and idle from being fired
        // on a dead tower.
        if (std::exchange(_prev_attacking_target, target) != target && !tower().isDead())
            trigger(target ? Const::Trigger_Attack : Const::Trigger_Idle);
        _beam.updateSound();
    }

    void update() override {
        MatchClientBuilding::update();
        _beam.update(tower().getAmplifiedLevel());
    }

protected:
    void linkEffects() override {
        MatchClientBuilding::linkEffects();
        _beam.link(this, "burn_line_start");
    }

    void resetResourcesForReuse() override {
        MatchClientBuilding::resetResourcesForReuse();
        _beam.hideEffects();
    }

    void onStartDead(Event param) override {
        MatchClientBuilding::onStartDead(param);
        _beam.fadeSound(2);
    }

private:
    // Needs the logic actor that init hands over. The cast is to a reference, so an actor of
    // another kind throws std::bad_cast instead of giving null.
    const LogicArcaneTower& tower() const { return dynamic_cast<const LogicArcaneTower&>(*_logic_actor); }

    BurnLine _beam;
    // The target at the last updateFixed; empty while the tower was not attacking.
    LogicActorSoftLink _prev_attacking_target;
};

// Its turret turns towards its target.
class MatchClientTurretTower : public MatchClientBuilding {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientBuilding::init(field, std::move(logic_actor));
        // The turret's animator stays off while the tower is still being built, and
        // onEndActivating turns it on. A tower that is already finished here gets it at once.
        enableTurret(!getLogicBuilding()->isActivating());
    }

    void initDragDeploy(const Row<RefActor>& ref_data) override {
        MatchClientBuilding::initDragDeploy(ref_data);
        resetTurret();
    }

    void initWaitSpawn(Float3 position) override {
        MatchClientBuilding::initWaitSpawn(position);
        resetTurret();
    }

protected:
    void linkAnimator() override {
        MatchClientBuilding::linkAnimator();
        // showTurret leaves the picture alone when there is no such node.
        _turret_tr = link("turret_3d");
        _tower_base_animator = componentOf<Animator>(link("tower_base"));
        _turret_rotation_damper.init({}, 10);
    }

    void resetResourcesForReuse() override {
        MatchClientBuilding::resetResourcesForReuse();
        // Off until init or onEndActivating decides anew for the next use.
        enableTurret(false);
    }

    void initTransform() override {
        MatchClientBuilding::initTransform();
        resetTurret();
    }

    void initAnimator() override {
        MatchClientBuilding::initAnimator();
        setFloat(_tower_base_animator, Const::Param_TeamType, isPlayerTeam() ? 0 : 1);
    }

    // Only turns the turret and does not run the base's version. Without a target that can be
    // picked, the damper keeps its last goal, so the turret does not swing back when a target is
    // lost.
    void updateTransform() override {
        const Ref<MatchClientActor> target = attackTargetVisual();
        // A direction of 90 degrees gives a turn of -180 and one of -90 gives 0. These are the two
        // resting turns of opponentTeamRotation, as 180 and -180 are the same turn.
        if (target && target->getLogicActor()->canPick())
            _turret_rotation_damper.setTarget({0, -(degreesOf(target->getPosition() - getPosition()) + 90), 0});
        if (_turret_rotation_damper.update(frameSeconds())) showTurret();
    }

    void onAddDamage(Event param) override {
        MatchClientBuilding::onAddDamage(param);
        fire(_tower_base_animator, Const::Trigger_Hit);
    }

    void onEndActivating(Event param) override {
        MatchClientBuilding::onEndActivating(param);
        enableTurret(true);
    }

private:
    Float3 opponentTeamRotation() const { return {0, isPlayerTeam() ? 180.0f : 0, 0}; }

    // Puts the damper straight to the resting turn and shows it at once, without waiting for
    // updateTransform.
    void resetTurret() {
        _turret_rotation_damper.reset(opponentTeamRotation());
        showTurret();
    }

    // A model turns about its upright axis; a drawing, which points down, turns in the picture.
    void showTurret() {
        if (!_turret_tr) return;
        const Quaternion turn = _turret_rotation_damper.getCurrent();
        // A turn of 30 degrees about y becomes -30 about z for a drawing; the other two angles are
        // dropped.
        _turret_tr->setRotation(_actor_data->is_3d_obj ? turn : Quaternion::Euler(0, 0, -turn.eulerAngles().y));
    }

    void enableTurret(bool enabled) {
        // The animator is looked up on each call, and a turret without one is passed over.
        if (const Ref<Animator> animator = firstBelow<Animator>(_turret_tr)) animator->setEnabled(enabled);
    }

    void onStartAttack(Event param) override {
        MatchClientBuilding::onStartAttack(param);
        fire(firstBelow<Animator>(_turret_tr), Const::Trigger_Attack);
    }

    Ref<Node> _turret_tr;
    Ref<Animator> _tower_base_animator;
    Client::QuaternionLerper _turret_rotation_damper;
};

class MatchClientTowerofDoom : public MatchClientBuilding {
protected:
    void bindLogicEvent() override {
        MatchClientBuilding::bindLogicEvent();
        // This event is bound here, after the base has bound its own.
        on(LogicEventConst::Actor::force_erase, &MatchClientTowerofDoom::onForceErase);
    }

    void onStartActivating(Event param) override {
        MatchClientBuilding::onStartActivating(param);
        spawnAmongActors(linkTemplate("build_start_effect"));
    }

    void onEndActivating(Event param) override {
        MatchClientBuilding::onEndActivating(param);
        spawnAmongActors(linkTemplate("build_complete"));
    }

    void onStartAttack(Event param) override {
        MatchClientBuilding::onStartAttack(param);
        fire(componentOf<Animator>(link("attack_doom")), Const::Trigger_Attack);
        // The effect starts at the first muzzle but hangs below the field's actor root, not below
        // the tower.
        Effect_Single::Spawn(linkTemplate("attack_start_effect"), getMuzzlePosition(0), _field->actor_root);
    }

private:
    // The triggers for dying and dissolving sit in the callback given to SpawnDelayed, so they
    // belong to the delayed effect and are not fired together with the event.
    void onForceErase(Event) {
        const auto vanish = [this](Effect_Single&) {
            trigger(Const::Trigger_Die);
            trigger(Const::Trigger_DissolveOut);
        };
        Effect_Single::SpawnDelayed(this, _dead_effect, flat(getPosition()), _field->effect_root, 1, {}, vanish);
    }
};

// The tower that the hero Roro sets up. It shows its range, and the tier of its owner's castle.
class MatchClientHero_RoroTower : public MatchClientBuilding {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientBuilding::init(field, std::move(logic_actor));
        // Both circles get the range, though only the one for this tower's side is shown below.
        // Nothing here hides the other one; that is left to hideEffects.
        for (const Ref<Effect_Spell>& circle : _range_effect)
            if (circle) circle->SetRange(refData().attack_range.toFloat());
        setShown(ofSide(_range_effect), true);
        const int tier = _logic_actor->getOwnerBrain()->getTier();
        // Tier 2 shows entry 1 and hides entries 0 and 2. A tier outside 1 to 3 shows none.
        for (int i = 1; i <= 3; ++i) setShown(_effect_idle[static_cast<std::size_t>(i - 1)], i == tier);
    }

    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile>) const override {
        return ofSide(linkTemplatePair("projectile"));
    }

protected:
    void linkEffects() override {
        MatchClientBuilding::linkEffects();
        // The order matters: init takes entry i - 1 for tier i.
        _effect_idle = {link("idle_effect_tier1"), link("idle_effect_tier2"), link("idle_effect_tier3")};
        _range_effect = {Effect_Spell::PrepareLink<Effect_Spell>(*_actor_data, "range_effect_blue"),
                         Effect_Spell::PrepareLink<Effect_Spell>(*_actor_data, "range_effect_red")};
    }

    void resetResourcesForReuse() override {
        MatchClientBuilding::resetResourcesForReuse();
        hideEffects();
    }

    void onStartDead(Event param) override {
        MatchClientBuilding::onStartDead(param);
        hideEffects();
    }

    void onStartDisappear(Event param) override {
        MatchClientBuilding::onStartDisappear(param);
        trigger(Const::Trigger_DissolveOut);
    }

    // Left empty so that the base's construction effect does not appear for this tower.
    void spawnConstructEffect() override {}

private:
    // Used at death as well as before reuse, so neither a dead tower nor a reused one keeps its
    // circle or its tier effect.
    void hideEffects() {
        showAll(_effect_idle, false);
        showAll(_range_effect, false);
    }

    std::array<Ref<Node>, 3> _effect_idle;
    SidePair<Effect_Spell> _range_effect;
};

void visuals::registerTowerTypes() {
    registerType<MatchClientArcaneTower, MatchClientTurretTower, MatchClientTowerofDoom, MatchClientHero_RoroTower>();
}

}  // namespace tarnhold

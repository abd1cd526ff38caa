/*
 * Gives the heroes their own looks by overriding the hooks of MatchClientHero. Linking hooks look
 * up nodes and templates, skill and buff events switch them on and off, and resetResourcesForReuse
 * returns the visual to a neutral state before another actor gets it. Where a look comes in a
 * pair, ofSide picks the one for the hero's side, while resets hide both. The function at the end
 * registers the classes.
 */
#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/kinds/heroes/LogicHero_Nastica.h"
#include "match/actors/kinds/heroes/LogicHero_Rayha.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/visuals/RegisterTypes.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/heroes/MatchClientHero.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

// Each hero's active skill is shown in a way of its own.

// She glows while she hastens those around her.
class MatchClientHero_Elaine : public MatchClientHero {
protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        linkBuffEffects("buff_effect", Const::BuffType_MoveSpeed);
    }

    void resetResourcesForReuse() override {
        MatchClientHero::resetResourcesForReuse();
        // The skill may still have been running when the visual was given back; without this the
        // next hero would start out glowing.
        setKeyword(keyword_rim_light, false);
    }

    void onUseActiveSkill(Event param) override {
        MatchClientHero::onUseActiveSkill(param);
        playAudio(Const::ActorSound_Hero_Skill);
        playLinkSound("active_skill_sound");
        trigger(Const::Trigger_Skill);
        setKeyword(keyword_rim_light, true);
    }

    void onEndActiveSkill(Event param) override {
        MatchClientHero::onEndActiveSkill(param);
        setKeyword(keyword_rim_light, false);
    }

    void onStartDead(Event param) override {
        MatchClientHero::onStartDead(param);
        // Death puts out the light itself and doesn't rely on the skill's end being reported as
        // well.
        setKeyword(keyword_rim_light, false);
    }

    void onStartReturn(Event param) override {
        MatchClientHero::onStartReturn(param);
        // A skill trigger that the animator hasn't used yet is dropped, so that it can't start the
        // skill's animation after the return.
        if (_animator) _animator->resetTrigger(Const::Trigger_Skill);
    }
};

// A circle shows whom he shields; a rune gives him a finer one.
class MatchClientHero_Leonhart : public MatchClientHero {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        constexpr int rune_of_advance = 10021;
        MatchClientHero::init(field, std::move(logic_actor));
        const Ptr<const RuntimeRuneOption> rune = hero().getActivateRuneOption();
        // The rune is read from the logic hero, so this waits for the base's init. Rune 10021
        // selects the "aura_range_advance" pair; with another rune or none it is the plain pair.
        aura_range_effect = linkPair("aura_range", rune && rune->option_id == rune_of_advance ? "_advance" : "");
    }

protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        linkBuffEffects("buff_effect");
        initAuraRangeScale(link("aura_range_blue"));
    }

    void resetResourcesForReuse() override {
        MatchClientHero::resetResourcesForReuse();
        // Both variants are hidden, since aura_range_effect holds one of them and the next hero
        // may have a different rune.
        showAll(linkPair("aura_range"), false);
        showAll(linkPair("aura_range", "_advance"), false);
    }

    void onUseActiveSkill(Event param) override {
        MatchClientHero::onUseActiveSkill(param);
        playAudio(Const::ActorSound_Hero_Skill);
        playLinkSound("active_skill_sound");
        trigger(Const::Trigger_Skill);
        // The circle gets its size even when the fog hides the hero; it is shown only if he is
        // revealed at this moment.
        changeAuraRangeScale(ofSide(aura_range_effect), skillRow().param1.toFloat());
        if (hero().isFogRevealed()) setShown(ofSide(aura_range_effect), true);
    }

    void onEndActiveSkill(Event) override { setShown(ofSide(aura_range_effect), false); }

private:
    SidePair<Node> aura_range_effect;
};

// He winds up, and then stuns an area.
class MatchClientHero_Modric : public MatchClientHero {
protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        linkBuffEffects("buff_effect", Const::BuffType_Stun);
    }

    Float2 getHitEffectPosition(Float2 hit_position) const override { return hit_position; }

    void onUseActiveSkill(Event param) override {
        MatchClientHero::onUseActiveSkill(param);
        // The event comes in two forms: without a parameter it is the wind-up and just starts the
        // animation, with one it carries the point that is struck.
        if (!param) return trigger(Const::Trigger_Skill);
        const Float2 target = toVisualPosition(LogicEvent::getValue<Vector2>(param));
        const Ref<ActorData> source = ofSide(linkTemplatePair("active_skill_projectile"));
        // The area's look depends on the side, and its size comes from the skill's row. Either
        // effect is placed under the field's effect root and not under the hero, so it doesn't
        // move with him.
        if (const auto area = Effect_Single::Spawn<Effect_Spell>(source, target, _field->effect_root))
            area->SetRange(skillRow().param5.toFloat());
        Effect_Single::Spawn(linkTemplate("active_skill_start"), getMuzzlePosition(0), _field->effect_root);
    }
};

// She stands still in an aura of healing.
class MatchClientHero_Nastica : public MatchClientHero {
public:
    // The stun that her own skill puts on her isn't shown.
    bool isStunned() const override {
        const auto* const nastica = dynamic_cast<const LogicHero_Nastica*>(_logic_actor.get());
        // Another stun on top of her own is shown, and so is a stun when she is dead. If the logic
        // actor is of another type, the base's answer stands.
        return MatchClientHero::isStunned() && (!nastica || nastica->isDead() || nastica->isNotOnlySelfStunned());
    }

protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        linkBuffEffects("buff_effect", Const::BuffType_Heal);
        _aura_range_effect = linkPair("aura_range");
        _flare_weapon = link("flare_weapon");
        initAuraRangeScale(_aura_range_effect[0]);
    }

    void resetResourcesForReuse() override {
        MatchClientHero::resetResourcesForReuse();
        hideAura();
    }

    void onUseActiveSkill(Event param) override {
        MatchClientHero::onUseActiveSkill(param);
        const Ref<Node> circle = ofSide(_aura_range_effect);
        changeAuraRangeScale(circle, skillRow().param1.toFloat());
        // The float selects the skill's idle pose for as long as the skill lasts; onEndActiveSkill
        // sets it back to 0.
        setFloat(_animator, "skill_idle", 1);
        trigger(Const::Trigger_Skill);
        // The circle is shown before its animator gets the trigger, so that the animator is active
        // when "Start" arrives.
        setShown(circle, true);
        fire(componentOf<Animator>(circle), "Start");
        // Unlike the circle, the weapon's flare depends on whether the fog reveals her as the
        // skill starts.
        setShown(_flare_weapon, hero().isFogRevealed());
    }

    void onEndActiveSkill(Event param) override {
        MatchClientHero::onEndActiveSkill(param);
        setFloat(_animator, "skill_idle", 0);
        stopParticles(ofSide(_aura_range_effect));
        fire(componentOf<Animator>(ofSide(_aura_range_effect)), "End");
        stopParticles(_flare_weapon);
        // The particles and the "End" animation get 1.2 seconds to run out before the nodes are
        // hidden. The call is tied to this visual.
        runAfter(this, 1.2f, [this] { hideAura(); });
    }

    // In place of a notice, the rune's part of the aura goes out.
    void onActiveRuneNotice(Event) override {
        if (const auto circle = componentOf<ActorData>(ofSide(_aura_range_effect)))
            stopParticles(circle->FindLink("rune"));
        stopParticles(_flare_weapon);
    }

private:
    void hideAura() {
        setShown(_flare_weapon, false);
        showAll(_aura_range_effect, false);
    }

    SidePair<Node> _aura_range_effect;
    Ref<Node> _flare_weapon;
};

// He shoots from two muzzles, and his skill's shot has a look of its own.
class MatchClientHero_Qhored : public MatchClientHero {
public:
    Float3 getMuzzlePosition(int muzzle_index) const override {
        // Index 1 means the second muzzle, any other the first. Without a first muzzle the second
        // isn't looked up either.
        return inParentSpace(_muzzle && muzzle_index == 1 ? link(Const::LinkData_Muzzle2) : _muzzle);
    }

    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile> projectile) const override {
        // The projectile's context tells the skill's shot from a plain one: a param2 of exactly
        // one marks it.
        const bool is_skill = projectile->GetContext().param2 == IntFloat::one;
        return is_skill ? linkTemplate("active_skill_hit_effect") : _arrow_source_data;
    }

protected:
    void onUseActiveSkill(Event param) override {
        // An event without a parameter is ignored, so sound and animation come with the one that
        // carries a value.
        if (!param) return;
        playSkillSounds();
        trigger(Const::Trigger_Skill);
    }
};

// Her range shows for as long as her skill's buff lasts.
class MatchClientHero_Rayha : public MatchClientHero {
public:
    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile> projectile) const override {
        // Here a param1 above zero marks an arrow of the skill.
        return projectile->GetContext().param1 > IntFloat::zero ? linkTemplate("skill_arrow") : _arrow_source_data;
    }

protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        linkBuffEffects("buff_effect");
        buff_range_effects = linkTemplatePair("effect_range");
        initAuraRangeScale(link("effect_range_blue"));
    }

    void resetResourcesForReuse() override {
        MatchClientHero::resetResourcesForReuse();
        showAll(buff_range_effects, false);
        // The "extend" part is hidden on its own: otherwise it would come back with the circle for
        // a hero without the rune.
        for (const Ref<ActorData>& circle : buff_range_effects)
            if (circle) setShown(circle->FindLink("extend"), false);
    }

    void onUseActiveSkill(Event param) override {
        constexpr int rune_of_reach = 10031;
        MatchClientHero::onUseActiveSkill(param);
        const Ref<ActorData> circle = ofSide(buff_range_effects);
        if (!circle) return;
        // The range is taken as it stands when the skill is used, and the circle isn't resized
        // afterwards.
        const float range = hero().getMaxAttackRange().toFloat();
        changeAuraRangeScale(circle->node(), range);
        setShown(circle, true);

        const Ref<Node> extend = circle->FindLink("extend");
        if (!extend || !hero().isRuneOptionActivate(rune_of_reach)) return;
        const float added = hero().getActivateRuneOption()->sum_param2;
        extend->setActive(true);
        // The scale is relative to the circle, whose reach is the range plus her radius. With a
        // range of 6, a radius of 0.5 and 1.3 added, it is 1 + 1.3 / 6.5 = 1.2.
        extend->setScale(uniformScale(1 + added / (range + refData().radius.toFloat())));
    }

    void onRemoveBuff(Event param) override {
        // The circle goes with the buff and not with the skill's end, and other buffs leave it
        // alone. The event must be a LogicEventBuff, or the cast throws.
        if (dynamic_cast<const LogicEventBuff&>(*param).buff_effect->getId() == LogicHero_Rayha::buff_id)
            showAll(buff_range_effects, false);
        MatchClientHero::onRemoveBuff(param);
    }

private:
    SidePair<ActorData> buff_range_effects;
};

// While the place of his tower is chosen, a circle shows how far he can set it.
class MatchClientHero_Roro : public MatchClientHero {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientHero::init(field, std::move(logic_actor));
        // The radius comes from the skill's row, which needs the logic actor, so it is set after
        // the base's init. The effect must have been spawned by linkEffects by then; without a
        // template there may be none.
        if (_skill_range_effect) _skill_range_effect->SetRange(skillRow().param1.toFloat());
    }

    void onStart_SelectActiveSkillTarget() override { setShown(_skill_range_effect, true); }
    void onEnd_SelectActiveSkillTarget() override { setShown(_skill_range_effect, false); }

protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        // Spawned once under his own node, so it moves with him and is merely shown and hidden
        // later.
        _skill_range_effect = Effect_Single::Spawn<Effect_Spell>(linkTemplate("active_skill_range_effect"), {}, node());
    }

    void resetResourcesForReuse() override {
        MatchClientHero::resetResourcesForReuse();
        setShown(_skill_range_effect, false);
    }

    void onEndActiveSkill(Event param) override {
        MatchClientHero::onEndActiveSkill(param);
        // The animation and the start effect belong to the end of the skill here, not to its use.
        trigger(Const::Trigger_Skill);
        spawnHere(linkTemplate("active_skill_start_effect"));
    }

private:
    Ref<Effect_Spell> _skill_range_effect;
};

// Once her shot is charged, a mark on the ground shows where it will go.
class MatchClientHero_Scalet : public MatchClientHero {
public:
    void updateFixed() override {
        MatchClientHero::updateFixed();
        // Chosen by team number, 0 or other, and not by ofSide as for the other heroes.
        const Ref<Node> mark = _skill_direction[getTeamType() == 0 ? 0 : 1];
        const auto skill = hero().getSkillActive();
        const Ptr<LogicActor> target = hero().getAttackTarget();
        const bool aims = target && skill && skill->CanUse();  // the count of shots is 0 again by then
        // Decided anew in each fixed update, so the mark goes out as soon as the target is lost or
        // the shot is fired.
        setShown(mark, aims);
        if (aims) turnTowards(mark, toVisualPosition(target->getCurrentPos()) - getPosition());
    }

protected:
    void linkEffects() override {
        MatchClientHero::linkEffects();
        _skill_direction = linkPair("skill_dir");
    }

    void resetResourcesForReuse() override {
        MatchClientHero::resetResourcesForReuse();
        showAll(_skill_direction, false);
    }

    void onUseActiveSkill(Event param) override {
        MatchClientHero::onUseActiveSkill(param);
        trigger(Const::Trigger_Skill);
        // Without a direction or an arrow template it stays at the animation: no effects and no
        // shake.
        if (!param || !linkTemplate("skill_arrow")) return;
        // The parameter is a direction, turned into an angle. The added degrees suit the two
        // effects' own orientation: at 30 degrees the arrow is turned to 120 and the start effect
        // to 210.
        const float angle = degreesOf(toVisualPosition(LogicEvent::getValue<Vector2>(param)));
        spawnAtMuzzle("skill_arrow", angle + 90);
        spawnAtMuzzle("skill_start", angle + 180);
        const Ref<Shake> shake = _field->zoom_root->get<Shake>();
        // The camera shakes just for the hero that the player controls.
        if (shake && isPlayerBrain()) shake->StartShake(*_actor_data);
    }

private:
    void spawnAtMuzzle(ActorData::Id id, float degrees) {
        const Ref<Effect_Single> effect = spawnHere(linkTemplate(id));
        if (!effect) return;
        effect->node()->setRotation(Quaternion::Euler(0, 0, degrees));
        // Without a second muzzle the effect stays where spawnHere put it.
        if (const Ref<Node> muzzle = link(Const::LinkData_Muzzle2))
            effect->node()->setWorldPosition(muzzle->worldPosition());
    }

    std::array<Ref<Node>, 2> _skill_direction;  // by team, whatever the player's side
};

// A new hero class has to be added to this list as well, or it isn't registered.
void visuals::registerHeroTypes() {
    registerType<MatchClientHero, MatchClientHero_Elaine, MatchClientHero_Leonhart, MatchClientHero_Modric,
                 MatchClientHero_Nastica, MatchClientHero_Qhored, MatchClientHero_Rayha, MatchClientHero_Roro,
                 MatchClientHero_Scalet>();
}

}  // namespace tarnhold

/*
 * Shows the bosses of the field. MatchClientPveBoss holds what they share: init puts the boss in
 * its ready state, and a logic event then makes it appear or run. The derived kinds hook into
 * attacks, buffs, damage and death, and turn them into beams or into shader keywords and material
 * values. Those that change their material also set its starting state in initMaterial.
 * MatchClientBossBomberMan goes on from there in update, where two flags lead through the phases
 * of its death.
 */
#include <algorithm>

#include "match/actors/kinds/units/LogicCoopBoss.h"
#include "match/visuals/RegisterTypes.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/MatchClientCharacter.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// A boss waits until the simulation lets it appear, or sends it running at once.
class MatchClientPveBoss : public MatchClientCharacter {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientCharacter::init(field, std::move(logic_actor));
        // Both effects go off before the ready one is shown; the other way round it would be
        // hidden again at once. It also leaves both off for a boss that skips the ready effect.
        OffEffect();
        OnEffectReadyBoss();
    }

    // Runs by name from the timer in OnStartAppear, so the ready effect stays visible until the
    // delay has passed.
    void OnEffectAppearBoss() {
        showAndPlay(_ps_effect_appear_boss);
        setShown(_ps_effect_ready_boss, false);
    }
    CALLS(MatchClientPveBoss, OnEffectAppearBoss)

protected:
    void linkEffects() override {
        MatchClientCharacter::linkEffects();
        _ps_effect_appear_boss = attachParticles("effect_appear");
        _ps_effect_ready_boss = attachParticles("effect_boss_ready");
    }

    void bindLogicEvent() override {
        MatchClientCharacter::bindLogicEvent();
        on(LogicEventConst::Actor::co_op_boss_appear, &MatchClientPveBoss::OnStartAppear);
        on(LogicEventConst::Actor::boss_immediate_run, &MatchClientPveBoss::OnStartImmediateRun);
    }

    // A ratio of 0 and an empty delay effect keep the base class from showing a deployment: a boss
    // has its ready state in place of one.
    float getRemainDeployingRatio() const override { return 0; }
    void spawnDelayEffect() override {}

private:
    void OnEffectReadyBoss() {
        const auto* const boss = dynamic_cast<const LogicCoopBoss*>(_logic_actor.get());
        // Only a LogicCoopBoss with this flag skips the effect and both triggers. For any other
        // actor the cast gives null, and the ready state is shown.
        if (boss && boss->not_use_deploy_ready_effect) return;
        showAndPlay(_ps_effect_ready_boss);
        trigger("ready");
        trigger("dissolve_in");
    }

    void OnStartAppear(Event) {
        trigger("appear");
        engine::after(this, _actor_data->GetParam(Const::ActorParam_Effect_Boss_Appear_Delay, 1), "OnEffectAppearBoss");
    }

    void OnStartImmediateRun(Event) {
        if (_animator) _animator->play("run");
    }

    void OffEffect() { showAll(std::array{_ps_effect_appear_boss, _ps_effect_ready_boss}, false); }

    Ref<Particles> _ps_effect_appear_boss, _ps_effect_ready_boss;
};

class MatchClientBarkane : public MatchClientPveBoss {};

// Each of her hits is a burning beam.
class MatchClientMedusa : public MatchClientPveBoss {
protected:
    void spawnAttackEffect(float delay) override {
        // Reads the muzzle when it is run and not when the attack begins, so the beam starts from
        // where the muzzle is by then.
        const auto toMuzzle = [this](Effect_Single& effect) {
            effect.node()->setWorldRotation(getMuzzle(0)->worldRotation());
            effect.node()->setPosition(getMuzzlePosition(0));
        };
        Effect_Single::SpawnDelayed(this, _attack_effect, getMuzzlePosition(0), spawnParent(), delay,
                                    {this, attackTargetVisual()}, toMuzzle);
        spawnBurnLineEffect(delay);
    }

    Float2 getHitEffectPosition(Float2 hit_position) const override { return hit_position; }

private:
    void spawnBurnLineEffect(float delay) {
        const Ref<MatchClientActor> target = attackTargetVisual();
        // The aim comes from the logic target and is fixed now, before the delay; a target without
        // a visual just adds no hit offset. The attack target must be set when this is called.
        const Float2 aim = toVisualPosition(_logic_actor->getAttackTarget()->getCurrentPos()) +
                           (target ? target->getHitOffset() : Float2());
        const auto stretch = [this, aim](Effect_Single& effect) {
            const Ref<Node> line = effect.node();
            const Float3 muzzle = getMuzzlePosition(0);
            const Float2 way = aim - inPlane(muzzle);
            turnTowards(line, way);
            // Only y is stretched, to twice the distance: a way of (3, 4) has length 5 and gives a
            // scale of 10. The width and depth of the template stay.
            line->setScale({line->scale().x, 2 * length(way), line->scale().z});
            line->setPosition(muzzle);
        };
        Effect_Single::SpawnDelayed(this, linkTemplate("burn_line"), flat(getPosition()), _field->effect_root, delay,
                                    {this, target}, stretch);
    }
};

// He glows at half his rage, and burns at the full.
class MatchClientBerserker : public MatchClientPveBoss {
protected:
    void initMaterial(Renderer& renderer, engine::MaterialValues& block) override {
        MatchClientPveBoss::initMaterial(renderer, block);
        // calcBuff only ever turns the rim light on, so it has to start dark here.
        tarnhold::setKeyword(renderer, keyword_rim_light, false);
    }

    void onAddBuff(Event param) override {
        MatchClientPveBoss::onAddBuff(param);
        calcBuff(dynamic_cast<const LogicEventBuff&>(*param));
    }

    void onResetBuff(Event param) override {
        MatchClientPveBoss::onResetBuff(param);
        calcBuff(dynamic_cast<const LogicEventBuff&>(*param));
    }

    Ref<ActorData> getBuffEffectSource(const MatchClientActor&, const LogicBuffEffect& buff) const override {
        if (buff.getType() == Const::BuffType_Heal) return linkTemplate("buff_effect_heal");
        // The burning effect needs the full param2 of his base power, while calcBuff lights the
        // rim at half of it. Buffs other than healing and this rage show nothing.
        return isRageOf(buff, IntFloat::one) ? linkTemplate("buff_effect_rage") : nullptr;
    }

private:
    bool isRageOf(const LogicBuffEffect& buff, IntFloat share) const {
        // With a param2 of 0.8, an attack speed buff of 0.4 counts as half the rage, and one of
        // 0.8 as the full.
        return buff.getType() == Const::BuffType_AttackSpeed && basePower().param2 * share <= buff.getParam1();
    }

    void calcBuff(const LogicEventBuff& event) {
        // Only a buff that he gave himself counts as rage; attack speed from another actor does
        // not light him.
        if (event.attacker == _logic_actor && isRageOf(*event.buff_effect, IntFloat::half))
            setKeyword(keyword_rim_light, true);
    }
};

// His glow flickers as his health falls, gathers when he dies and then bursts.
class MatchClientBossBomberMan : public MatchClientPveBoss {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override {
        MatchClientPveBoss::init(field, std::move(logic_actor));
        // A visual may serve again, so the marks of an earlier life are cleared; otherwise the new
        // boss would start in the middle of a death or miss its glow.
        _start_dead = _after_dead = _quater = _half = false;
    }

    void update() override {
        MatchClientPveBoss::update();
        // The order matters: the frame that ends the first phase sets _after_dead, and the second
        // phase then starts in that same frame.
        if (_start_dead) updateDeathEffect();
        if (_after_dead) updateAfterDeadEffect();
    }

protected:
    void initMaterial(Renderer& renderer, engine::MaterialValues& block) override {
        MatchClientPveBoss::initMaterial(renderer, block);
        tarnhold::setKeyword(renderer, keyword_rim_light, false);
        tarnhold::setKeyword(renderer, keyword_deco, false);
        // The first value is the one that setFlickerRange moves later on; the 1.5 stays as it is.
        block.vectors[flicker_range] = {1, 1.5f, 0, 0};
        block.ints[flicker_enable] = 0;
    }

    void onAddDamage(Event param) override {
        MatchClientPveBoss::onAddDamage(param);
        if (_logic_actor->isDead()) return;
        const IntFloat left = _logic_actor->getHpRatio();
        // The quarter is tested first, because a ratio below it also passes the test for the half.
        // At 0.5 the deco keyword comes on, at 0.25 the flicker and the rim light. The flags keep
        // later damage from setting them again.
        if (left <= IntFloat::quarter && !std::exchange(_quater, true)) {
            setFlicker(true);
            setKeyword(keyword_rim_light, true);
        } else if (left <= IntFloat::half && !std::exchange(_half, true)) {
            setKeyword(keyword_deco, true);
        }
    }

    void onStartDead(Event param) override {
        MatchClientPveBoss::onStartDead(param);
        _start_dead = true;
        // One second is left for the first phase, which update counts down.
        _effect_remain_time = 1;
        setFlicker(false);
    }

private:
    static constexpr int flicker_range = nameHash("_RimLight_Flicker_Range"),
                         flicker_enable = nameHash("RimLight_Flicker_Enable");
    static inline const std::string keyword_deco = "BOOLEAN_DECO_ON";

    void updateDeathEffect() {
        _effect_remain_time = std::max(0.0f, _effect_remain_time - frameSeconds());
        // As the second runs out, the value falls from 1 to 0.1; with half of it left it is 0.55.
        setFlickerRange(lerp(0.1f, 1.0f, _effect_remain_time));
        if (_effect_remain_time > 0) return;
        _start_dead = false;
        _after_dead = true;
        setKeyword(keyword_deco, false);
    }

    void updateAfterDeadEffect() {
        // The same timer now runs back up from 0, and the value climbs from 0.1 to 3, passing 1.55
        // halfway. The cap at 1 then holds it at 3, as _after_dead stays set until the next init.
        _effect_remain_time = std::min(1.0f, _effect_remain_time + frameSeconds());
        setFlickerRange(lerp(0.1f, 3.0f, _effect_remain_time));
    }

    void setFlicker(bool on) {
        for (const Ref<Renderer>& renderer : _team_fog_renderers)
            changeBlock(*renderer, [&](engine::MaterialValues& block) { block.ints[flicker_enable] = on ? 1 : 0; });
    }

    void setFlickerRange(float from) {
        for (const Ref<Renderer>& renderer : _team_fog_renderers)
            changeBlock(*renderer,
                        [&](engine::MaterialValues& block) { block.vectors[flicker_range] = {from, 1.5f, 0, 0}; });
    }

    float _effect_remain_time = 1;
    bool _start_dead = false, _after_dead = false, _quater = false, _half = false;
};

void visuals::registerBossTypes() {
    registerType<MatchClientPveBoss, MatchClientBarkane, MatchClientMedusa, MatchClientBerserker,
                 MatchClientBossBomberMan>();
}

}  // namespace tarnhold

/*
 * Defines what the kinds of spell show, as subclasses of MatchClientSpell that differ mainly in
 * their cast. The simpler kinds spawn an area or effect there and leave its end to a timer or to
 * the effect. The kinds based on MatchClientSpell_Storm darken the field in cast, then count fixed
 * updates in _steps and act when the count reaches frame numbers taken from the actor's
 * parameters. They also have to lift the darkness again, by a timer, at a step or on the despawn
 * event. A new kind must be added to registerSpellTypes as well.
 */
#include <numeric>

#include "app/sound/SoundControl.h"
#include "core/util/Util.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/visuals/RegisterTypes.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/spells/MatchClientSpell.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// ---- those that hit once

class MatchClientSpell_ArrowRain : public MatchClientSpell {
protected:
    // No end is set for the area here, unlike in the kinds that last, which pass theirs on to
    // endAfter.
    void cast() override { spawnArea(); }
};

class MatchClientSpell_Meteo : public MatchClientSpell_ArrowRain {};

class MatchClientSpell_Rocket : public MatchClientSpell_ArrowRain {};

class MatchClientSpell_Frost : public MatchClientSpell_ArrowRain {
protected:
    void linkEffects() override {
        MatchClientSpell::linkEffects();
        linkBuffEffects("buff");
    }
};

class MatchClientSpell_Summon : public MatchClientSpell {
protected:
    // Goes round spawnArea, so neither the row's range nor its hit time is set on the effect.
    void cast() override { spawnAmongActors(getHitEffectSource()); }
};

class MatchClientSpell_BomberMan : public MatchClientSpell {
protected:
    // The effect comes when the spell leaves the field and not when it is cast, so this kind has
    // no cast of its own.
    void onDespawnSpell(Event param) override {
        MatchClientSpell::onDespawnSpell(param);
        spawnHere(getHitEffectSource());
    }
};

class MatchClientSpell_Immune : public MatchClientSpell {
protected:
    Ref<ActorData> getBuffEffectSource(const MatchClientActor& target, const LogicBuffEffect&) const override {
        const Ptr<LogicActor> actor = target.getLogicActor();
        if (!actor) return {};
        // The template depends on who bears the buff, not on which buff it is: the town hall has
        // its own, and all other actors share one.
        return linkTemplate(actor->getRefId() == Const::ActorID_TownHall ? "buff_town_hall" : "buff_unit");
    }
};

// ---- those that last

class MatchClientSpell_Plague : public MatchClientSpell {
protected:
    // The duration counts from the hit, as spawnLastingArea adds the hit time itself.
    void cast() override { spawnLastingArea(refData().attack_duration); }
};

class MatchClientSpell_Confusion : public MatchClientSpell_Plague {
protected:
    void linkEffects() override {
        MatchClientSpell::linkEffects();
        linkBuffEffects("buff");
    }
};

// It marks each that it heals.
class MatchClientSpell_Heal : public MatchClientSpell_Plague {
protected:
    void bindLogicEvent() override {
        MatchClientSpell::bindLogicEvent();
        on(LogicEventConst::Actor::spell_hit_target, &MatchClientSpell_Heal::onSpellHitTarget);
    }

private:
    void onSpellHitTarget(Event param) {
        const Ptr<LogicActor> healed = LogicEvent::getValue<LogicRangeHitData>(param).actor;
        const Ref<MatchClientActor> visual = _field->getClientActor(healed);
        // The healed actor may have no visual, and then there is no node to put the mark on.
        if (!visual) return;
        if (const Ref<Effect_Single> mark = Effect_Single::Spawn(ofSide(linkTemplatePair("buff")), {}, visual->node()))
            mark->ChangeScale(1, healed->isBuilding() ? 0.1f : 1);
    }
};

class MatchClientSpell_Berserk : public MatchClientSpell {
protected:
    void linkEffects() override {
        MatchClientSpell::linkEffects();
        linkBuffEffects("buff", Const::BuffType_MoveSpeed);
    }

    void cast() override { spawnLastingArea(basePower().param4); }
};

class MatchClientSpell_DarkFog : public MatchClientSpell {
public:
    void update() override {
        MatchClientSpell::update();
        if (engine::now() < _next_play_idle_sound) return;
        SoundControl::PlayEffectSound(_actor_data->PickAudioClip("idle"), node()->worldPosition(), 2);
        // Counted from the present frame, so two sounds lie at least 0.9 seconds apart, and a long
        // frame does not make several play at once to catch up.
        _next_play_idle_sound = engine::now() + 0.9;
    }

protected:
    void linkEffects() override {
        MatchClientSpell::linkEffects();
        linkBuffEffects("buff");
    }

    void cast() override {
        spawnLastingArea(_logic_actor->getRefBasePowerParam(3));
        // Keeps the idle sound silent until the spell has hit.
        _next_play_idle_sound = engine::now() + refData().hit_time.toDouble();
    }

private:
    double _next_play_idle_sound = 0;
};

// It warns of its area until the room lets it break out.
class MatchClientSpell_Challenge_Plague : public MatchClientSpell {
protected:
    void cast() override {
        ActivePreviewEffect(true);
        on(LogicEventConst::Actor::spell_active_challenge_plague, &MatchClientSpell_Challenge_Plague::spawnEffect_);
    }

private:
    void ActivePreviewEffect(bool active) { active ? spawnPreview(refData()) : hidePreview(); }

    // The area's times start with this event and not with the cast, so its hit comes one hit_time
    // after the room has let it break out. The preview stays up until then.
    void spawnEffect_(Event) {
        spawnLastingArea(refData().attack_duration);
        ActivePreviewEffect(false);
    }
};

// It shows as far as it sees, and the caster's hero speaks.
class MatchClientSpell_Seer : public MatchClientSpell {
protected:
    void cast() override {
        // spawnArea would set the hit range and a hit delay; this kind needs its sight range and
        // has no hit to wait for. Its time is param1 as it stands, without the spell duration
        // buff.
        const auto area = spawnAmongActors(getHitEffectSource()).as<Effect_Spell>();
        if (area) area->SetRange(refData().sight_range.toFloat());
        endAfter(area, basePower().param1.toFloat());
        if (const auto hero = _logic_actor->getOwnerBrain()->getHeroCard())
            playCommonSound(soundPrefixOf(*hero->getRefActor()) + "v_explore");
    }
};

// ---- those that darken the whole field

class MatchClientSpell_Storm : public MatchClientSpell {
protected:
    void showBackground() {
        const auto background = spawnHere(linkTemplate("background")).as<Effect_Spell>();
        _effect_background_signle = background;
        if (background) retrigger(background->getActorData()->animator, "in");
    }

    // It begins to lift after the first time, and is gone after the second.
    void liftBackground(float lifts, float gone) {
        // A second call may find the background gone, as when DevilBreath despawns after its timed
        // lift, and then does nothing. The delayed step below holds the background itself and not
        // the spell, so it needs nothing from the spell when it runs.
        const Ref<Effect_Spell> background = _effect_background_signle.get();
        if (!background) return;
        background->SetupDeleteDelayed(gone);
        background->DelayedEvent(lifts, [background] { retrigger(background->getActorData()->animator, "out"); });
    }

    void showHitsInRange() {
        const RefActor& row = refData();
        LogicRangeHitList hits;
        // Asks the logic field whom the row's hit reaches from where the spell is now. This only
        // picks the places for the effects and deals no damage.
        _field->getLogicField().pickRangeHitActors(_logic_actor->getCurrentPos(), row.hit_effect_range,
                                                   row.range_hit_type, row.range_hit_mass, getTeamType(),
                                                   row.can_attack_air_unit, row.can_attack_ground_unit, hits);
        for (const LogicRangeHitData& hit : hits)
            if (const Ref<MatchClientActor> visual = _field->getClientActor(hit.actor))
                Effect_Single::Spawn(_hit_effect, flat(visual->getPosition()), _field->effect_root);
    }

    void shakeField() {
        if (const Ref<Shake> shake = _field->zoom_root->get<Shake>()) shake->StartShake(*_actor_data);
    }

    // Turns a time among the actor's parameters into a number of fixed updates, to be compared
    // with _steps.
    int framesOf(int parameter) const { return toFrames(_actor_data->GetParam(parameter)); }
    float deleteDelay() const { return _actor_data->GetParam(Const::ActorParam_DeleteDelay); }

    int _steps = 0;  // since it was cast

private:
    HeldEffect<Effect_Spell> _effect_background_signle;
};

class MatchClientSpell_DevilBreath : public MatchClientSpell_Storm {
public:
    void updateFixed() override {
        MatchClientSpell::updateFixed();
        // The count is already 1 at the first comparison, so std::max lets a wake-up time of 0
        // frames still match the first step. Equality makes the effect appear once in each cast.
        if (++_steps == std::max(1, framesOf(Const::AcotrParam_WakeUpFrame))) spawnAmongActors(getHitEffectSource());
    }

protected:
    void linkEffects() override {
        MatchClientSpell::linkEffects();
        linkBuffEffects("buff", Const::BuffType_MoveSpeed);
    }

    void cast() override {
        // A visual can be used again, and a count left over from its last spell would already be
        // past the steps that are waited for.
        _steps = 0;
        showBackground();
        // The lift is timed from the cast: with a delay of 3 the background begins to fade at 3
        // and is gone at 3.5.
        liftBackground(deleteDelay(), deleteDelay() + 0.5f);
    }

    void onDespawnSpell(Event param) override {
        MatchClientSpell::onDespawnSpell(param);
        // A spell that despawns before its timed lift clears the field at once, leaving half a
        // second for the fade.
        liftBackground(0, 0.5f);
    }
};

class MatchClientSpell_EnergyStrike : public MatchClientSpell_Storm {
public:
    void updateFixed() override {
        MatchClientSpell::updateFixed();
        ++_steps;
        // The three cues do not depend on each other, and each comes once, at the step that equals
        // its frame number. As the count is at least 1 here, a parameter of 0 frames would match
        // none.
        if (_steps == framesOf(Const::AcotrParam_WakeUpFrame)) spawnEffect();
        if (_steps == framesOf(Const::ActorParam_OriginalHitTime)) showHitsInRange();
        if (_steps == framesOf(Const::ActorParam_DurationTime)) shakeField();
    }

protected:
    void cast() override {
        _steps = 0;
        showBackground();
    }

    void onDespawnSpell(Event param) override {
        MatchClientSpell::onDespawnSpell(param);
        // Nothing lifts the background before the despawn, and it then stays for the delete delay
        // before it fades.
        liftBackground(deleteDelay(), deleteDelay() + 0.5f);
    }

private:
    void spawnEffect() {
        if (const auto strike = Effect_Single::Spawn<Effect_Spell>(getHitEffectSource(), {}, _field->effect_root))
            strike->SetupDeleteDelayed(0);
    }
};

// Bolts fall all over the field before the one that hits.
class MatchClientSpell_Thunderbolt : public MatchClientSpell_Storm {
public:
    void updateFixed() override {
        MatchClientSpell::updateFixed();
        ++_steps;
        const int total = toFrames(refData().hit_time.toFloat());
        // The hits show one step before the full hit time, and the field begins to clear in the
        // same step.
        if (_steps == total - 1) {
            showHitsInRange();
            liftBackground(0, 2);
        }
        // Bolts fall from the wake-up frame until the delete delay before the hit. With a total of
        // 60, a wake-up at 10 and a delay of 12 frames, that is from step 10 to step 47.
        const bool storms = _steps >= framesOf(Const::AcotrParam_WakeUpFrame) &&
                            _steps < total - framesOf(Const::ActorParam_DeleteDelay);
        // The countdown runs only while it storms, since the first test ends the condition
        // otherwise. With a wake-up at 10 and an interval of 5 it goes from 4 at step 10 to 0 at
        // step 14, where the first bolts fall.
        if (!storms || --_effect_remain_frame != 0) return;
        _effect_remain_frame = drawInterval();
        spawnEffect();
        // Only the first bolts of a cast shake the field.
        if (!std::exchange(_has_shaken, true)) shakeField();
    }

protected:
    void linkEffects() override {
        MatchClientSpell::linkEffects();
        linkBuffEffects("buff_effect", Const::BuffType_Stun);
    }

    void cast() override {
        _steps = 0;
        _has_shaken = false;
        _effect_remain_frame = drawInterval();
        showBackground();
    }

    // One that is taken off the field before its hit must not leave it dark.
    void onDespawnSpell(Event param) override {
        MatchClientSpell::onDespawnSpell(param);
        // From step total - 1 on, updateFixed has already started the lift, and a second one would
        // set its times anew.
        if (_steps < toFrames(refData().hit_time.toFloat()) - 1) liftBackground(0, 2);
    }

    // The pair serves as two variants here and not as one for each side. Each call draws again, so
    // bolts that fall together may differ.
    Ref<ActorData> getHitEffectSource() const override { return _effect_hit[Util::BoolRandom(0.5f) ? 0 : 1]; }

private:
    float drawBetween(int least, int most) const {
        return Util::RangeRandom(_actor_data->GetParam(least), _actor_data->GetParam(most));
    }

    int drawInterval() const {
        return toFrames(drawBetween(Const::AcotrParam_Effect_Min_Interval, Const::AcotrParam_Effect_Max_Interval));
    }

    // The middle of a cell of the field, cut into 3 columns and 4 rows.
    Float2 targetCell(int index) const {
        const Float2 size = _field->field_rt->size(), cell(IntVector2(index % 3, index / 3));
        // Places are measured from the middle of the field. On a field of 300 by 400, index 5 is
        // column 2 and row 1, its middle is at (250, 150), and the result is (100, -50).
        return Float2{(cell.x + 0.5f) * size.x / 3, (cell.y + 0.5f) * size.y / 4} - size * 0.5f;
    }

    void spawnEffect() {
        const std::vector<int> cells = Util::ShuffleArray(11);  // the last is spared
        // Two or three bolts fall at a time, each on its own entry of the shuffled list. The
        // offset of up to 30 each way below hides the grid.
        for (std::size_t i = Util::BoolRandom(0.5f) ? 2 : 3; i-- > 0;) {
            const Float2 place =
                targetCell(cells[i]) + Float2(IntVector2(Util::IntRandom(-30, 30), Util::IntRandom(-30, 30)));
            const auto bolt = Effect_Single::Spawn<Effect_Spell>(getHitEffectSource(), place, _field->effect_root);
            if (!bolt) continue;
            bolt->ChangeScale(80, drawBetween(Const::AcotrParam_EffectStartScale, Const::AcotrParam_EffectEndScale));
            bolt->SetupDeleteDelayed(0);
        }
    }

    int _effect_remain_frame = 0;
    bool _has_shaken = false;
};

void visuals::registerSpellTypes() {
    registerType<MatchClientSpell, MatchClientSpell_ArrowRain, MatchClientSpell_Meteo, MatchClientSpell_Rocket,
                 MatchClientSpell_Frost, MatchClientSpell_Summon, MatchClientSpell_BomberMan, MatchClientSpell_Immune,
                 MatchClientSpell_Plague, MatchClientSpell_Confusion, MatchClientSpell_Heal, MatchClientSpell_Berserk,
                 MatchClientSpell_DarkFog, MatchClientSpell_Challenge_Plague, MatchClientSpell_Seer,
                 MatchClientSpell_DevilBreath, MatchClientSpell_EnergyStrike, MatchClientSpell_Thunderbolt>();
}

}  // namespace tarnhold

/*
 * Shows a cast spell on the field and, while its card is dragged, the range it would reach. init
 * passes the actor to the base class, starts the sounds and then calls cast, where each derived
 * kind spawns its effects with the helpers at the end. From then on updateFixed keeps the lasting
 * sound going, and the despawn event stops it.
 */
#include "match/visuals/spells/MatchClientSpell.h"

#include "match/actors/kinds/spells/LogicSpell.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/Effect_Single.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void MatchClientSpell::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    MatchClientActor::init(field, std::move(logic_actor));
    playSpellSounds();
    // logic_actor was moved away above, so the sounds and every kind's cast must read _logic_actor
    // and refData() instead.
    cast();
}

void MatchClientSpell::initDragDeploy(const Row<RefActor>& ref_data) {
    MatchClientActor::initDragDeploy(ref_data);
    spawnPreview(*ref_data);
}

// What it keeps saying may be shorter than the spell.
void MatchClientSpell::updateFixed() {
    MatchClientActor::updateFixed();
    const bool lasts = _logic_actor->getMatchRoom().getMatchStatus() != LogicMatchConst::RoomStatus::end;
    if (lasts && !IsPlayingGroupSound("act_keep")) playKind(GameConst::SoundSetType::ActKeep, "act_keep");
}

void MatchClientSpell::linkEffects() {
    MatchClientActor::linkEffects();
    _effect_hit = linkTemplatePair("hit");
}

void MatchClientSpell::resetResourcesForReuse() {
    MatchClientActor::resetResourcesForReuse();
    hidePreview();
}

void MatchClientSpell::bindLogicEvent() {
    MatchClientActor::bindLogicEvent();
    on(LogicEventConst::Actor::spell_despawn, &MatchClientSpell::onDespawnSpell);
}

void MatchClientSpell::playSpellSounds() {
    using namespace GameConst::SoundSetType;
    const float hit_time = refData().hit_time.toFloat();
    playKind(ActReady, "act_ready");
    playKind(ActWait, "act_wait");
    // The waiting is over when the spell hits. The call goes by name, so renaming the method means
    // changing this string too.
    if (hasSound(ActWait)) engine::after(this, hit_time, "StopActWaitSound");
    playKind(ActKeep, "act_keep");
    playKind(ActShot, "act_shot", refData().role_type != 0 ? hit_time : 0);
}

void MatchClientSpell::onDespawnSpell(Event) {
    if (hasSound(GameConst::SoundSetType::ActKeep)) stopGroupSound("act_keep", 2);
}

void MatchClientSpell::spawnPreview(const RefActor& ref_data) {
    // The preview is made only once; later calls show it again and set its range anew for the row
    // at hand.
    if (!_effect_preview) {
        _effect_preview = Effect_Single::Spawn<Effect_Spell>(linkTemplate("preview"), {}, node());
        if (!_effect_preview) return;
        keep(_effect_preview->node());
    }
    setShown(_effect_preview, true);
    // one that hits nothing, as the seer, works as far as it sees
    const bool hits = ref_data.hit_effect_range > IntFloat::zero;
    _effect_preview->SetRange((hits ? ref_data.hit_effect_range : ref_data.sight_range).toFloat());
}

void MatchClientSpell::hidePreview() {
    setShown(_effect_preview, false);
}

Ref<Effect_Spell> MatchClientSpell::spawnArea() {
    const auto area = spawnAmongActors(getHitEffectSource()).as<Effect_Spell>();
    if (!area) return {};
    area->SetRange(refData().hit_effect_range.toFloat());
    area->SetHitDelay(refData().hit_time.toFloat());
    return area;
}

void MatchClientSpell::spawnLastingArea(IntFloat seconds) {
    // The buff stretches only the time after the hit: a hit at 1, 8 seconds and a factor of 1.5
    // give 1 + 8 * 1.5 = 13. An actor that is no LogicSpell makes this cast throw.
    const auto& spell = dynamic_cast<const LogicSpell&>(*_logic_actor);
    endAfter(spawnArea(), (refData().hit_time + seconds * spell.getBuff_SpellDuration()).toFloat());
}

void MatchClientSpell::endAfter(Ref<Effect_Spell> area, float seconds) {
    if (!area) return;
    area->SetHitStopEmit(seconds);
    area->SetupDeleteDelayed(seconds);
}

}  // namespace tarnhold

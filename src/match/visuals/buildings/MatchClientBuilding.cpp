/*
 * Follows a building's logic actor and shows its rise, its completion and its destruction. If the
 * logic is still activating at init, the construction visuals start there; otherwise the start
 * event brings them. updateAnimatorState then polls the logic's ratio and hands it to
 * advanceConstruction, which fires due animation steps one at a time, and their ratios drive the
 * numbered build sounds. _cur_ani_index carries the progress between calls. Subclasses replace the
 * construction and destruction hooks.
 */
#include "match/visuals/buildings/MatchClientBuilding.h"

#include "app/sound/SoundControl.h"
#include "core/text/Format.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/Effect_ConstructBuilding.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/effects/Gauges.h"

namespace tarnhold {

// The cast comes first because the pointer is then moved into the base init. _setup_effect must be
// cleared before the construction visuals, since a reused object may still hold true from its last
// building.
void MatchClientBuilding::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    _no_fog_state = false;
    _logic_building = dynamic_cast<LogicBuilding*>(logic_actor.get());
    MatchClientActor::init(field, std::move(logic_actor));
    _setup_effect = false;
    _cur_ani_index = _logic_building->isActivating() ? 0 : -1;  // one that stands already doesn't rise again
    _cur_snd_index = 0;
    _prev_step_ratio = -1;
    if (_logic_building->isActivating()) spawnConstructEffect_n_Gauge();
    setupTeamMarker();
}

void MatchClientBuilding::updateFixed() {
    MatchClientActor::updateFixed();
    // A one-way latch: the first time the logic is in its render state the fog look is applied
    // again, and after that nothing is checked until the next init.
    if (_no_fog_state || !_logic_building->isRenderState()) return;
    _no_fog_state = true;
    applyTeamFogProperties(false);
}

void MatchClientBuilding::onFreeToCache() {
    clearGaugeEffect(true);
    _logic_building = nullptr;
    MatchClientActor::onFreeToCache();
}

void MatchClientBuilding::linkEffects() {
    MatchClientActor::linkEffects();
    _effect_deploy_gauge = _actor_data->FindLinkFromSceneObject<Effect_DeployDelay>("deploy_gauge");
}

void MatchClientBuilding::initAnimator() {
    setFloat(_animator, Const::Param_TeamType, isPlayerTeam() ? 0 : 1);
}

void MatchClientBuilding::bindLogicEvent() {
    MatchClientActor::bindLogicEvent();
    on(LogicEventConst::Actor::start_activating, &MatchClientBuilding::onStartActivating);
    on(LogicEventConst::Actor::end_activating, &MatchClientBuilding::onEndActivating);
}

int MatchClientBuilding::getFogState() const {
    return isPreview() || (!isPlayerTeam() && !_no_fog_state) ? 1 : 0;
}

bool MatchClientBuilding::isPreview() const {
    return getMatchType() == GameConst::MatchType::preview || getMatchType() == GameConst::MatchType::card_preview;
}

float MatchClientBuilding::buildingHue() const {
    return Const::TeamColors_Hue_Building[!isPlayerTeam() ? 1 : isPlayerBrain() ? 0 : 3];
}

// ---- construction

void MatchClientBuilding::onStartActivating(Event) {
    spawnConstructEffect_n_Gauge();
    if (!isHeard()) return;
    playKind(GameConst::SoundSetType::Build, "build");
    playCommonSound("snd_common_battle.build_start");
    playCommonSound("snd_common_battle.common_tower_construction");
}

// init and the start event can both come here for one construction. The exchanged flag lets just
// the first through, so effect and gauge aren't doubled. The round shadow stays off until
// onEndActivating.
void MatchClientBuilding::spawnConstructEffect_n_Gauge() {
    if (std::exchange(_setup_effect, true)) return;
    setShown(_shadow_round, false);
    spawnConstructEffect();
    spawnConstructGauge();
}

void MatchClientBuilding::spawnConstructEffect() {
    Effect_ConstructBuilding::Spawn(linkTemplate("construct_effect"), this);
}

void MatchClientBuilding::spawnConstructGauge() {
    Effect_DeployDelay::Spawn(_effect_deploy_gauge, this, _logic_building->getRemainActivateFrame());
}

void MatchClientBuilding::updateAnimatorState() {
    if (_cur_ani_index < 0) return;
    const float ratio = _logic_building->isActivating() ? _logic_building->getRemainActivateRatio() : 1;
    if (const auto step = advanceConstruction(ratio)) playStepSound(step->progress_ratio);
}

// At most one step fires per call, so a jump in the ratio is caught up over several calls. With
// steps at 0 and 0.5 and a first ratio of 0.6, this call fires the first step, the next call the
// second, and the one after that sets the index to -1. Steps must ascend, because one that isn't
// due holds back those behind it.
Ptr<const ActorData::ConstructionAni> MatchClientBuilding::advanceConstruction(float ratio) {
    const auto& steps = _actor_data->construction_anis;
    if (_cur_ani_index >= std::ssize(steps)) _cur_ani_index = -1;
    if (_cur_ani_index < 0) return nullptr;
    const ActorData::ConstructionAni& step = steps[static_cast<std::size_t>(_cur_ani_index)];
    if (ratio < step.progress_ratio) return nullptr;
    retrigger(_animator, step.ani_trigger);
    ++_cur_ani_index;
    return &step;
}

// Steps of the same ratio share one sound.
void MatchClientBuilding::playStepSound(float step_ratio) {
    if (std::exchange(_prev_step_ratio, step_ratio) == step_ratio) return;
    if (_cur_snd_index > 0) fadeIfPlaying(formatText("build_{0:D2}", _cur_snd_index), 2);
    // The number advances even when the building isn't heard, so one that is seen halfway plays
    // the sound of its real step. Step ratios 0, 0 and 0.5 give build_01, silence, then build_02
    // while build_01 fades.
    ++_cur_snd_index;
    if (isHeard()) playGroupSound(formatText("build_{0:D2}", _cur_snd_index));
}

void MatchClientBuilding::onEndActivating(Event) {
    setShown(_shadow_round, true);
    if (!isHeard()) return;
    playKind(GameConst::SoundSetType::Complete, "done");
    if (hasSound(GameConst::SoundSetType::Build)) stopGroupSound("build", 2);
    fadeBuildStartSound();
    playCommonSound("snd_common_battle.build_done");
}

void MatchClientBuilding::fadeBuildStartSound() {
    const std::string group = "snd_common_battle.build_start";
    if (SoundControl::IsPlayingGroupSound(group, node())) SoundControl::StopGroupSound(group, node(), 2);
}

// ---- destruction

void MatchClientBuilding::onStartDead(Event param) {
    MatchClientActor::onStartDead(param);
    _cur_ani_index = -1;  // a ruin rises no further
    spawnDestroyEffect();
    if (!hasSound(GameConst::SoundSetType::Die)) playCommonSound("snd_common_battle.building_s");
}

void MatchClientBuilding::onStartDisappear_Petrificacation(Event param) {
    onStartDisappear(param);
    spawnDestroyEffect();
    if (hasSound(GameConst::SoundSetType::Die))
        playGroupSound("die");
    else
        playCommonSound("snd_common_battle.building_s");
}

void MatchClientBuilding::spawnDestroyEffect() {
    // The enemy's variant is optional; where it is missing, the shared crash_effect stands in.
    const Ref<ActorData> for_enemy = isPlayerTeam() ? nullptr : linkTemplate("crash_effect_enemy");
    spawnHere(for_enemy ? for_enemy : linkTemplate("crash_effect"));
}

}  // namespace tarnhold

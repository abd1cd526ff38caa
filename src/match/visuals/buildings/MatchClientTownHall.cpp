/*
 * Shows a castle through a match: its landing, tier upgrades, sudden death and final collapse.
 * updateFixed compares the logic's upgrade tier with the image on display and calls
 * setTownhallImage when they differ and the castle is revealed; that can swap _animator and
 * restart the step index, which updateAnimatorState then advances. Landing and collapse are
 * started from outside and run on animation cues and a timed routine. The co-op enemy's castle
 * skips the tier images and drives its upgrade look from its own events and step index, sending it
 * again when it is enabled.
 */
#include "match/visuals/buildings/MatchClientTownHall.h"

#include <algorithm>

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Text.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/client/BattleHud.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/effects/Gauges.h"
#include "match/visuals/effects/SmallEffects.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

// _logic_townhall must be set before the base init, which can spawn the construction gauge through
// the override that reads it. The step index goes back to -1 afterwards, because a castle's steps
// belong to its upgrades and not to its activation.
void MatchClientTownHall::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    _logic_townhall = dynamic_cast<LogicTownHall*>(logic_actor.get());
    MatchClientBuilding::init(field, std::move(logic_actor));
    _current_image_tier = _logic_actor->GetCurrentTier();
    _team_shown = getTeamType();
    _prev_tier = 1;
    _cur_ani_index = -1;
    for (const char* part : {"sudden_death_effect", "info_animator", "tier_destroyed"}) setShown(link(part), false);
    // The first image is the fallback for the cases in which setTownhallImage returns early or is
    // overridden to do nothing.
    for (const Ref<Node>& image : _images) setShown(image, image == _images[0]);
    setTownhallImage(_current_image_tier, false);
    _burning_effect = Effect_TownHallBurning::Spawn(linkTemplate("burning_effect"), this);
}

// The image changes when the upgrade starts, or when the castle comes out of the fog.
void MatchClientTownHall::updateFixed() {
    MatchClientBuilding::updateFixed();
    // a side castle can be taken, and then stands again
    if (std::exchange(_team_shown, getTeamType()) != getTeamType()) {
        trigger(Const::Trigger_Idle);
        applyTeamFogProperties(false);
    }
    // The image is left alone while the castle is in fog. If the upgrade to tier 2 starts unseen,
    // the image stays at 1 and the swap comes on the first update after the castle is revealed.
    if (!_logic_townhall->isFogRevealed() || _logic_townhall->getUpgradeTier() == _current_image_tier) return;
    _current_image_tier = _logic_townhall->getUpgradeTier();
    setTownhallImage(_current_image_tier, true);
}

void MatchClientTownHall::onFreeToCache() {
    putOutFire();
    _logic_townhall = nullptr;
    MatchClientBuilding::onFreeToCache();
}

void MatchClientTownHall::clearGaugeEffect(bool clearCache) {
    if (clearCache && _gauge_delay) SceneObjectCache::Delete(_gauge_delay->node());
    _gauge_delay = nullptr;
}

float MatchClientTownHall::getTeamColorHue() const {
    return Const::TeamColors_Hue_Building[isPlayerTeam() ? 0 : 1];
}

Float3 MatchClientTownHall::getMuzzlePosition(int) const {
    return inParentSpace(_muzzles[static_cast<std::size_t>(std::clamp(_current_image_tier - 1, 0, 2))]);
}

Ref<ActorData> MatchClientTownHall::getArrowDataSource(Ptr<const LogicProjectile>) const {
    return isPlayerTeam() ? _arrow_source_data : linkTemplate("projectile_red");
}

void MatchClientTownHall::linkResources() {
    MatchClientBuilding::linkResources();
    _images = {link("tier_1"), link("tier_2"), link("tier_3")};
    _muzzles = {link(Const::LinkData_Muzzle), link(Const::LinkData_Muzzle2), link("muzzle3")};
}

void MatchClientTownHall::bindLogicEvent() {
    using namespace LogicEventConst::Actor;
    MatchClientBuilding::bindLogicEvent();
    on(start_townhall_upgrade, &MatchClientTownHall::onStartUpgrade);
    on(end_townhall_upgrade, &MatchClientTownHall::onEndUpgrade);
    on(start_sudden_death_mode, &MatchClientTownHall::onStartSuddenDeathMode);
    if (getMatchType() != GameConst::MatchType::single_mode) on(refill_mana, &MatchClientTownHall::onRefillMana);
}

void MatchClientTownHall::onAddDamage(Event param) {
    MatchClientBuilding::onAddDamage(param);
    const bool is_side_castle = refData().id == 702 || refData().id == 703;
    if (isPlayerTeam() && !_logic_actor->isDead() && !is_side_castle) battleHud().OnHit();
}

void MatchClientTownHall::onStartSuddenDeathMode(Event) {
    setShown(link("sudden_death_effect"), true);
}

void MatchClientTownHall::onRefillMana(Event param) {
    const auto info = componentOf<Animator>(link("info_animator"));
    if (!info || !isPlayerBrain() || !node()->activeInScene()) return;
    setShown(info, true);
    showGain(componentOf<Text>(link("info_text")), LogicEvent::getValue<IntFloat>(param).toInt());
    info->setTrigger("activated");
}

// ---- tiers

bool MatchClientTownHall::hidePrevObjState() const {
    using namespace GameConst::MatchType;
    const int type = getMatchType();
    return type == tutorial || type == challenge || type == single_mode || type == co_op_pve;
}

void MatchClientTownHall::setTownhallImage(int tier, bool upgrade) {
    // A LogicTownHall_3v3_Sub, and the enemy's castle in a challenge, keep the image and animator
    // they have. Their step index stays at -1, so no upgrade steps run for them.
    if (dynamic_cast<LogicTownHall_3v3_Sub*>(_logic_townhall.get())) return;
    if (getMatchType() == GameConst::MatchType::challenge && !isPlayerTeam()) return;

    const Ref<Animator> old_animator = _animator;
    for (int i = 1; i <= 3; ++i) {
        const Ref<Node> image = _images[static_cast<std::size_t>(i - 1)];
        const Ref<Animator> animator = componentOf<Animator>(image);
        setShown(image, i == tier);
        if (animator && i == tier) _animator = animator;
        // Outside an upgrade, leftover death and vanish triggers are cleared, so a reused image
        // doesn't play them when it is shown.
        if (!animator || upgrade) continue;
        animator->resetTrigger(Const::Trigger_Die);
        animator->resetTrigger(Const::Trigger_Disappear_TownHall);
    }
    // The old image vanishes just for a fresh upgrade by one tier. Coming out of the fog at ratio
    // 0.4, or going from tier 1 to 3, where 3 exceeds 1 + 1, changes the image without that
    // animation.
    const bool has_just_begun =
        _logic_townhall->isUpgrading() && _logic_townhall->getUpgradeRatio() < 0.1f && tier <= _prev_tier + 1;
    if (upgrade && has_just_begun && !hidePrevObjState()) fire(old_animator, Const::Trigger_Disappear_TownHall);
    if (upgrade) _cur_ani_index = 0;
    _prev_tier = tier;
    applyTeamFogProperties(false);
    // The animator may be a new one, which hasn't got the team parameter yet.
    initAnimator();
}

// The returned step is ignored, so upgrades have no numbered step sounds. If the upgrade ends
// before the steps do, the ratio becomes 1 and the rest fire one per call.
void MatchClientTownHall::updateAnimatorState() {
    if (_cur_ani_index >= 0 && _logic_townhall->isFogRevealed())
        advanceConstruction(_logic_townhall->isUpgrading() ? _logic_townhall->getUpgradeRatio() : 1);
}

void MatchClientTownHall::onStartUpgrade(Event) {
    // The flag may still be true from an earlier construction, and then
    // spawnConstructEffect_n_Gauge would return at once.
    _setup_effect = false;
    spawnConstructEffect_n_Gauge();
    const Ref<Node> screen = battleHud().battleScreen();
    if (!isPlayerTeam() || !screen || !screen->active()) return;
    battleHud().onTownHallUpgradeStart(_logic_townhall->getUpgradeTier());
    playCommonSound("snd_ui_ingame.sys_tier_start");
    playCommonSound("snd_common_battle.build_start");
    playCommonSound("snd_common_battle.common_tower_construction");
}

void MatchClientTownHall::spawnConstructGauge() {
    _gauge_delay = spawnUpgradeGauge(_logic_townhall->getUpgradeRemainFrame());
}

Ref<Effect_DeployDelay> MatchClientTownHall::spawnUpgradeGauge(int frames) {
    // The pointer is copied into the lambda, so the gauge doesn't depend on the member that
    // onFreeToCache clears.
    const auto ratio = [castle = _logic_townhall] { return castle->getUpgradeRatio(); };
    return Effect_DeployDelay::Spawn(_effect_deploy_gauge, this, frames, ratio);
}

void MatchClientTownHall::onEndUpgrade(Event) {
    const int tier = _logic_townhall->getUpgradeTier();
    if (!isHeard()) {
        if (_logic_townhall->isFogRevealed(getOpponentTeamType())) ShowUpgradeEffect_(tier);
        return;
    }
    fadeBuildStartSound();
    playKind(GameConst::SoundSetType::TierUp, "tier_up");
    if (isPlayerTeam())
        playCommonSound(tier == 2 ? "snd_ui_ingame.sys_tier2_complete" : "snd_ui_ingame.sys_tier3_complete");
    ShowUpgradeEffect_(tier);
}

void MatchClientTownHall::ShowUpgradeEffect_(int tier) {
    spawnAmongActors(linkTemplate(tier == 2 ? "upgrade_tier_2" : tier == 3 ? "upgrade_tier_3" : "null"));
}

// ---- the landing

void MatchClientTownHall::StartAppear() {
    _fog_texture_trans_revision = -1;
    update();
    // Without a land parameter no cue would come to bring them back, so status and shadow stay on;
    // otherwise both are hidden until cue 2.
    const bool lands = containsParam(nameHash("land"));
    _field->getOverlay()->showStatus(this, !lands);
    trigger("land");
    showShadowPlane(!lands);
}

void MatchClientTownHall::OnAnimationProcess(int index) {
    if (index == 1) spawnHere(linkTemplate("land_effect"));
    if (index != 2) return;
    _field->getOverlay()->showStatus(this, true);
    showShadowPlane(true);
}

// A model's second material is its shadow, which must not fall with it.
void MatchClientTownHall::showShadowPlane(bool shown) {
    for (const Ref<Node>& image : _images) {
        const auto model = firstBelow<engine::SkinnedRenderer>(image);
        const Shared<Material> shadow = model ? model->ownMaterial(1) : nullptr;
        if (!shadow) continue;
        // Hiding saves the plane and clears it; showing writes it back just where it is cleared,
        // so showing twice changes nothing. Hiding twice would save the cleared value, so a hide
        // must be followed by a show.
        Float4& plane = shadow->values.vectors[Const::Material_ShadowPlanePosition];
        if (!shown)
            _shadow_material_value = std::exchange(plane, {});
        else if (plane == Float4())
            plane = _shadow_material_value;
    }
}

// ---- the fall

float MatchClientTownHall::ShowDestroyReadyEffect() {
    playCommonSound("snd_common_battle.building_cast");
    const Ref<Effect_Single> effect = spawnAmongActors(linkTemplate("crash_ready_effect"));
    return effect ? effect->getActorData()->GetParam(Const::ActorParam_DurationTime) : 0;
}

void MatchClientTownHall::ShowDestroyEffect(float delay_time, float camera_shake_time, float time_scale, float) {
    engine::start(this, fall(delay_time, camera_shake_time, time_scale));
}

// Half of the delay passes before the death animation and half after it: with 3 seconds, the
// trigger comes at 1.5 and the crash at 3. Without a crash effect the routine ends there, before
// time scale, blur or shake are touched.
Routine MatchClientTownHall::fall(float delay_time, float camera_shake_time, float time_scale) {
    co_await Seconds{delay_time * 0.5f};
    if (_actor_data->dead_animation_length() > 0) trigger(Const::Trigger_Die);
    co_await Seconds{delay_time * 0.5f};
    putOutFire();
    playCommonSound("snd_common_battle.building_b");
    const Ref<ActorData> crash = linkTemplate("crash_effect");
    if (!crash) co_return;

    TimeScaleControl::reset();
    TimeScaleControl::setScale(1, time_scale);
    blurAround();
    Effect_Single::Spawn(crash, node()->position() - Float3{0, 0, 100}, _field->actor_root);
    if (camera_shake_time > 0) _field->StartShakeField(camera_shake_time);
    co_await Seconds{time_scale};
    // The scale is shared through TimeScaleControl, so it has to be given back once the wait is
    // over.
    TimeScaleControl::reset();
}

void MatchClientTownHall::blurAround() const {
    const Ref<RadialBlur> blur = CameraCache::main ? CameraCache::main->node()->get<RadialBlur>() : nullptr;
    // The blur takes its centre as a share of the screen: x 480 on a width of 1920 becomes 0.25.
    const Float2 point = engine::toScreen(node()->worldPosition()), screen = engine::screenSize();
    if (blur) blur->StartRadialBulr_Fade(point.x / screen.x, point.y / screen.y);
}

// Both the fall and the release call this; emptying the reference first lets the second call pass
// without deleting again.
void MatchClientTownHall::putOutFire() {
    if (const auto fire = std::exchange(_burning_effect, nullptr)) SceneObjectCache::Delete(fire->node());
}

void MatchClientTownHall::ActiveDestroyedEffect() {
    showAll(_images, false);
    setShown(link("tier_destroyed"), true);
}

// ---- the co-op enemy's

void MatchClientTownHallOrc::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    MatchClientTownHall::init(field, std::move(logic_actor));
    showAll(std::array{_ps_effect_crash_pve, _ps_effect_upgrade_shield, _ps_effect_tier_up_pve}, false);
    _is_upgrade_progress = false;
    _upgrade_trigger_index = 0;
    // A player who comes back into a match finds the keep as it is by now.
    if (_logic_townhall->isUpgrading()) onStartUpgradeMatchTier({});
}

// While a player who comes back catches up, the field is hidden and no picture changes.
void MatchClientTownHallOrc::onEnabled() {
    MatchClientTownHall::onEnabled();
    // Triggers sent while it was disabled had no effect, so pose and step are sent again. The
    // ratio comes from the logic castle, hence the check that one is bound.
    if (_actor_mode != Mode::bound || !_is_upgrade_progress) return;
    trigger("die_idle");
    setUpgradeAniTrigger_(upgradeTriggerIndex_(_logic_townhall->getUpgradeRatio()));
}

void MatchClientTownHallOrc::updateFixed() {
    MatchClientTownHall::updateFixed();
    if (!_is_upgrade_progress) return;
    // Unlike advanceConstruction, this goes straight to the last step reached and skips those
    // between.
    const int index = upgradeTriggerIndex_(_logic_townhall->getUpgradeRatio());
    if (index != _upgrade_trigger_index) setUpgradeAniTrigger_(index);
}

void MatchClientTownHallOrc::linkEffects() {
    MatchClientTownHall::linkEffects();
    _ps_effect_crash_pve = attachParticles("crash_effect_pve");
    _ps_effect_upgrade_shield = attachParticles("shield_red");
    _ps_effect_tier_up_pve = attachParticles("tieup_pve");
}

void MatchClientTownHallOrc::bindLogicEvent() {
    MatchClientTownHall::bindLogicEvent();
    on(LogicEventConst::Actor::townhall_orc_start_upgrade_tier, &MatchClientTownHallOrc::onStartUpgradeMatchTier);
    on(LogicEventConst::Actor::townhall_orc_end_upgrade_tier, &MatchClientTownHallOrc::onEndUpgradeMatchTier);
}

void MatchClientTownHallOrc::spawnConstructGauge() {
    // The length is what remains of the logic actor's current state: end frame 900 at frame 600
    // gives 300.
    if (const auto gauge = spawnUpgradeGauge(_logic_actor->getStateEndFrame() - _logic_actor->getFrame()))
        gauge->node()->setPosition({0, _actor_data->GetParam(Const::AcotrParam_Effect_Min_Interval), 0});
}

void MatchClientTownHallOrc::onStartUpgradeMatchTier(Event) {
    spawnConstructEffect();
    spawnConstructGauge();
    setShown(_ps_effect_tier_up_pve, false);
    showAndPlay(_ps_effect_upgrade_shield);
    trigger("die_idle");
    _is_upgrade_progress = true;
    setUpgradeAniTrigger_(0);
}

void MatchClientTownHallOrc::onEndUpgradeMatchTier(Event) {
    showAndPlay(_ps_effect_tier_up_pve);
    showAll(std::array{_ps_effect_upgrade_shield, _ps_effect_crash_pve}, false);
    trigger(Const::Trigger_Idle);
    _is_upgrade_progress = false;
}

// The last step that the ratio has reached; -1 before the first.
int MatchClientTownHallOrc::upgradeTriggerIndex_(float ratio) const {
    const auto& steps = _actor_data->construction_anis;
    // Finds the first step still ahead and goes back one, so steps must ascend. With steps at 0.2
    // and 0.6, a ratio of 0.4 gives 1 - 1 = 0, and 0.1 gives -1. An empty list gives 0, the same
    // index that init and the upgrade's start set, so updateFixed sees no change.
    const auto ahead = std::ranges::find_if(steps, [&](const auto& step) { return step.progress_ratio > ratio; });
    return steps.empty() ? 0 : static_cast<int>(ahead - steps.begin()) - 1;
}

void MatchClientTownHallOrc::setUpgradeAniTrigger_(int index) {
    // Stored even if no step has that index, so updateFixed doesn't ask again for the same one.
    _upgrade_trigger_index = index;
    const auto& steps = _actor_data->construction_anis;
    if (index >= 0 && index < std::ssize(steps)) trigger(steps[static_cast<std::size_t>(index)].ani_trigger);
}

void MatchClientTownHallOrc::onStartDead(Event param) {
    MatchClientTownHall::onStartDead(param);
    const float delay = RefCoopPvEConfig::GetValue(GameConst::CoopPvE::Config::ingame_delay_delete_opponent_unit);
    // The callback is found by name, so the string has to match the method listed under CALLS in
    // the class.
    engine::after(this, delay, "onEffectCrashPve");
}

void MatchClientTownHallOrc::onEffectCrashPve() {
    showAndPlay(_ps_effect_crash_pve);
    _field->StartShakeField(1);
}

}  // namespace tarnhold

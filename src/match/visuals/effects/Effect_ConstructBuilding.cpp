/*
 * Runs a building site from spawn to removal. Spawn() takes a copy of the template, and setup()
 * binds it to the building, resets what an earlier use left behind and listens for damage. From
 * then on onFrame() follows the fog and turns the progress from targetRatio() into stacks and
 * animation steps. When the work is done or the building is no longer valid, deleteDelayed()
 * starts a countdown, at whose end deleteNow() stops the particles and gives up the node; a forced
 * despawn skips the countdown.
 */
#include "match/visuals/effects/Effect_ConstructBuilding.h"

#include "core/util/Util.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/buildings/MatchClientBuilding.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFog.h"

namespace tarnhold {

Ref<Effect_ConstructBuilding> Effect_ConstructBuilding::Spawn(Ref<ActorData> actor_data,
                                                              Ref<MatchClientBuilding> target) {
    const Ref<MatchClientField> field = target->getField();
    if (!field->getMatchClient() || target->getMatchType() == GameConst::MatchType::tutorial) return {};
    const auto site = ActorData::InstantiateActorData<Effect_ConstructBuilding>(actor_data, field->actor_root);
    if (site) site->setup(target);
    return site;
}

void Effect_ConstructBuilding::setup(Ref<MatchClientBuilding> target) {
    _target = target;
    _target_logic_building = target->getLogicBuilding();
    _delete_remain_time = _part_play_remain_time = 0;
    _is_dead = _even_numble = false;
    // -1 stands for nothing seen yet, so that the first followFog() refreshes both the fog values
    // and the visibility.
    _fog_texture_trans_revision = _field_frame = -1;
    _anim_index = 0;
    _setup = true;
    node()->setPosition(target->node()->position());
    // This copy may serve another building by the time the old one is hit, so the listener checks
    // that its building is still the present one. The captured pointer is only compared, never
    // followed.
    const auto on_damage = [self = Ref(this), building = _target_logic_building.get()](const Shared<LogicEvent>&) {
        if (self && self->_target_logic_building.get() == building) self->onAddDamage();
    };
    _target_logic_building->getEventBridge().register_(LogicEventConst::Actor::add_damage_effect, on_damage);
    // init() comes first: the other two need the crane and the renderers that it looks up.
    init();
    setupRandomData();
    applyTeamFogProperties();
}

void Effect_ConstructBuilding::deleteNow() {
    // The node stays 1.4 seconds longer, so that particles can fade. forgetTarget() clears _setup,
    // which keeps onFrame() idle in that time.
    SceneObjectCache::DeleteDelayed(node(), 1.4f);
    forgetTarget();
    stopParticles(node());
}

void Effect_ConstructBuilding::onAddDamage() {
    for (const Ref<Animator>& animator : _anim_total) fire(animator, Const::Trigger_Hit);
}

bool Effect_ConstructBuilding::isValid() const {
    const bool is_shown = _target && _target_logic_building && _target->getLogicBuilding() == _target_logic_building;
    return is_shown && _target_logic_building->canPick();
}

void Effect_ConstructBuilding::onFrame() {
    if (!_setup) return;
    // Asked before the other cases, so that they can't start the countdown again.
    if (_is_dead) {
        _delete_remain_time -= frameSeconds();
        if (_delete_remain_time <= 0) deleteNow();
    } else if (_target_logic_building && _target_logic_building->isStateForceDespawn()) {
        deleteNow();
    } else if (!isValid()) {
        deleteDelayed();
    } else {
        followFog();
        const float ratio = targetRatio();
        updateParts(ratio);
        updateSteps(ratio);
        if (ratio >= 1) deleteDelayed();
    }
}

void Effect_ConstructBuilding::init() {
    ActorData& data = *node()->get<ActorData>();
    _anim_main = data.FindLinkFromSceneObject<Animator>("anim_main");
    _anim_crane = data.FindLinkFromSceneObject<Animator>("anim_crane");
    _anim_total = node()->below<Animator>(Inactive::count);
    if (const Ref<Node> parts = data.FindLink("pivot_parts")) _part_objs = parts->children();
    showAll(_part_objs, false);
    _team_fog_renderers = node()->below<MeshRenderer>(Inactive::count);
    for (const Ref<MeshRenderer>& renderer : _team_fog_renderers) moveToActorLayer(*renderer);
    for (const Ref<Animator>& animator : _anim_total)
        setFloat(animator, Const::Param_TeamType, _target->isPlayerTeam() ? 0 : 1);
}

// The crane stands on either side, and has one of three ways to idle.
void Effect_ConstructBuilding::setupRandomData() {
    if (!_anim_crane) return;
    _anim_crane->node()->setRotation(Util::BoolRandom(0.5f) ? Quaternion::Euler(45, -180, 0)
                                                            : Quaternion::Euler(-45, 0, 0));
    retrigger(_anim_crane, "idle_0" + std::to_string(Util::IntRandom(1, 3)));
}

void Effect_ConstructBuilding::applyTeamFogProperties() {
    const int side = _target->isPlayerTeam() ? 0 : 1;
    for (const Ref<MeshRenderer>& renderer : _team_fog_renderers)
        changeBlock(*renderer, [&](engine::MaterialValues& block) {
            setTeamHue(block, *_target->getActorData(), Const::TeamColors_Hue[static_cast<std::size_t>(side)]);
            setFog(block, _target->getField()->getFog(), side);
        });
}

void Effect_ConstructBuilding::followFog() {
    const Ref<MatchClientFog> fog = _target->getField()->getFog();
    if (fog && fog->getFogTextureTransRevision() != _fog_texture_trans_revision) {
        _fog_texture_trans_revision = fog->getFogTextureTransRevision();
        applyTeamFogProperties();
    }
    // Several drawn frames can fall into one logic frame; the visibility is then set once.
    if (_target_logic_building->getFrame() == _field_frame) return;
    _field_frame = _target_logic_building->getFrame();
    const bool revealed = _target_logic_building->isFogRevealed();
    for (const Ref<MeshRenderer>& renderer : _team_fog_renderers) renderer->setEnabled(revealed);
}

float Effect_ConstructBuilding::targetRatio() const {
    const LogicBuilding& building = *_target_logic_building;
    // The dead give 0, so that they don't pass for finished. 1 ends the site, and is also the
    // answer for a castle that isn't upgrading or a building that isn't activating.
    if (building.isDead()) return 0;
    if (const auto* castle = dynamic_cast<const LogicTownHall*>(&building))
        return castle->isUpgrading() ? castle->getUpgradeRatio() : 1;
    return building.isActivating() ? building.getRemainActivateRatio() : 1;
}

// The stacks take turns, half of them at a time, and are used up before the end.
void Effect_ConstructBuilding::updateParts(float ratio) {
    // From 0.7 on all stacks are hidden. Between 0.6 and 0.7 those on show last until their turn
    // ends, and no others follow.
    if (ratio >= 0.7f) return showAll(_part_objs, false);
    _part_play_remain_time -= frameSeconds();
    if (_part_play_remain_time >= 0) return;
    for (std::size_t i = 0; i < _part_objs.size(); ++i) {
        // With four stacks and _even_numble false, 0 and 2 are shown; the flag then flips, and 1
        // and 3 follow about 3.2 seconds later.
        const bool shown = ratio < 0.6f && (i % 2 == 1) == _even_numble;
        _part_objs[i]->setActive(shown);
        if (shown) retrigger(_part_objs[i]->get<Animator>(), "stack");
    }
    _part_play_remain_time = 3.2f;
    _even_numble = !_even_numble;
}

void Effect_ConstructBuilding::updateSteps(float ratio) {
    const auto& steps = _target->getActorData()->construction_effect_anis;
    // At most one step a frame, in the order of the list, so the ratios should ascend: a later
    // step waits for the one before it. With steps at 0.2 and 0.5 and a first ratio of 0.6, they
    // fire in two successive frames.
    if (_anim_index >= steps.size() || ratio < steps[_anim_index].progress_ratio) return;
    const std::string& trigger = steps[_anim_index++].ani_trigger;
    // A trigger with neither word in it is used up without effect; one with both goes to the main
    // animator.
    if (trigger.find("main") != trigger.npos)
        retrigger(_anim_main, trigger);
    else if (trigger.find("crane") != trigger.npos)
        retrigger(_anim_crane, trigger);
}

void Effect_ConstructBuilding::deleteDelayed() {
    // Finished work leaves the building valid and gets no closing trigger; that is for a building
    // that was lost or replaced.
    if (!isValid()) {
        retrigger(_anim_main, Const::Trigger_Die);
        retrigger(_anim_crane, Const::Trigger_Die);
    }
    // Together with the 1.4 seconds in deleteNow(), the node remains for about 2.7.
    _delete_remain_time = 1.3f;
    _is_dead = true;
}

void Effect_ConstructBuilding::forgetTarget() {
    _is_dead = _setup = false;
    _target = nullptr;
    _target_logic_building = nullptr;
}

}  // namespace tarnhold

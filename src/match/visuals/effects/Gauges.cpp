/*
 * Shows how far a deployment, a construction or a gathering has come, with gauges that go back to
 * a pool after use. Setup fixes the duration and the first look, and onFrame then moves the fill.
 * At the end an "end" animation is fired, and a delayed deletion leaves it time to be seen. The
 * deploy gauge fills through a material value, the others through the fill amount of an image. As
 * nodes are reused, setup has to put back what an earlier use changed.
 */
#include "match/visuals/effects/Gauges.h"

#include <algorithm>

#include "core/time/FrameTime.h"
#include "engine/widgets/Image.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicTimer.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/buildings/MatchClientBuilding.h"

namespace tarnhold {

namespace {

// An actor with this team number ends its deploy gauge, and its side gauge is hidden.
constexpr int no_team = -99;
constexpr int material_gauge_fill = nameHash("_Gauge_Fill");

}  // namespace

Ref<Effect_DeployDelay> Effect_DeployDelay::Spawn(Ref<Effect_DeployDelay> source, Ref<MatchClientActor> owner,
                                                  int end_frame, GetRatioDelegate ratio_callback) {
    if (!source) return {};
    const Ref<Effect_DeployDelay> gauge = SceneObjectCache::Make(source, owner->node(), Const::CacheType_Normal);
    // A reused copy may still have the scale that setup gave it for another actor, so the
    // template's scale comes back first. setup replaces it only if the new owner's parameter isn't
    // 0.
    gauge->node()->setScale(source->node()->scale());
    gauge->setup(owner, end_frame, std::move(ratio_callback));
    return gauge;
}

void Effect_DeployDelay::setup(Ref<MatchClientActor> owner, int end_frame, GetRatioDelegate ratio_callback) {
    initResources();
    _owner = owner;
    _ratio_callback = std::move(ratio_callback);
    _duration = _remain_time = owner->getLogicActor()->getMatchRoom().getTimer().frameToTime(end_frame);
    node()->setPosition({});
    if (const float scale = owner->getActorData()->GetParam(Const::ActorParam_Effect_DeployDelay); scale != 0)
        node()->setScale(uniformScale(scale));
    setShown(_pivot, owner->isSeenByPlayer());
    _update = true;
    setTeamColor();
    // Reads _remain_time as the full duration, so it has to come after the time is set and before
    // any frame takes from it.
    showStripes();
    setGauge(0);
}

void Effect_DeployDelay::onFrame() {
    if (!_update) return;
    const Ptr<LogicActor> actor = _owner ? _owner->getLogicActor() : nullptr;
    if (!actor || actor->isDead() || actor->getTeamType() == no_team) return end();
    // Leaves before the time is taken off, so a paused match holds the gauge where it is.
    if (actor->getMatchRoom().getMatchStatus() == LogicMatchConst::RoomStatus::pause) return;

    setShown(_pivot, _owner->isSeenByPlayer());
    _remain_time -= frameSeconds();
    // With a duration of 5 and 2 seconds left this gives 1 - 2 / 5 = 0.6. The test for 0 comes
    // first, so a duration of 0 gives 1 and is never divided by.
    const float ratio = _ratio_callback ? _ratio_callback() : _remain_time <= 0 ? 1 : 1 - _remain_time / _duration;
    setGauge(ratio);
    if (ratio >= 1) end();
}

void Effect_DeployDelay::OnDeleteBySceneObjectCache() {
    // Lets go of the owner and of whatever the callback has captured, so that a gauge in the pool
    // keeps neither.
    _owner = nullptr;
    _ratio_callback = nullptr;
    _update = false;
}

void Effect_DeployDelay::initResources() {
    if (_pivot) return;
    _pivot = node()->child(0);
    _mesh_renderer = firstBelow<MeshRenderer>(_pivot);
}

void Effect_DeployDelay::setTeamColor() {
    if (!_mesh_renderer) return;
    changeBlock(*_mesh_renderer, [&](engine::MaterialValues& block) {
        block.floats[Const::Material_TeamColor_Hue] = _owner->isPlayerTeam() ? 339 : 158;
    });
}

// One for each second, but neither too few nor too many.
void Effect_DeployDelay::showStripes() {
    const Ref<Node> notches = _pivot->find("notches");
    if (!notches || !_mesh_renderer) return;
    // With 6.5 seconds this is 6: the notches stand at 1/6 to 5/6 of the width, and the sixth, at
    // the very edge, is hidden. 2 seconds still give 4 parts, and 30 give 10.
    const int stripes = std::clamp(static_cast<int>(_remain_time), 4, 10);
    for (int i = 0; i < notches->childCount(); ++i) {
        const float share = static_cast<float>(i + 1) / static_cast<float>(stripes);
        notches->child(i)->setActive(share < 1);
        notches->child(i)->setPosition({(share - 0.5f) * _mesh_renderer->node()->size().x, 0, 0});
    }
}

void Effect_DeployDelay::setGauge(float ratio) {
    if (_mesh_renderer)
        changeBlock(*_mesh_renderer, [&](engine::MaterialValues& block) { block.floats[material_gauge_fill] = ratio; });
}

void Effect_DeployDelay::end() {
    if (const auto building = _owner.as<MatchClientBuilding>()) building->clearGaugeEffect(false);
    // The node lives on for delete_delay seconds, and without this onFrame would end it again in
    // each of those frames.
    _update = false;
    _ratio_callback = nullptr;
    fire(node()->get<Animator>(), "end");
    SceneObjectCache::DeleteDelayed(node(), delete_delay);
}

void Effect_SideGauge::SetOffsetPos(float x, float y) {
    // Adds to the present position, so two calls with 3 move it by 6. Effect_UnitDelay::Setup sets
    // the position outright, so an offset has to come after it.
    node()->setAnchoredPosition(node()->anchoredPosition() + Float2{x, y});
}

void Effect_SideGauge::showFor(Ref<MatchClientActor> owner) {
    _owner = owner;
    _actor_data = node()->get<ActorData>();
    const std::array images{_actor_data->FindLinkFromSceneObject<Image>("image_gauge_blue"),
                            _actor_data->FindLinkFromSceneObject<Image>("image_gauge_red")};
    if (const Ref<Animator> animator = node()->get<Animator>()) animator->rebind();
    _image_gauge = images[owner->isPlayerTeam() ? 0 : 1];
    // A reused gauge may still show the image of the other side, so both are hidden before the
    // right one is shown.
    showAll(images, false);
    setShown(_image_gauge, true);
    followFog();
}

void Effect_SideGauge::followFog() {
    // Only the pivot is switched, not the gauge's own node, so the fog hides the picture without
    // ending the countdown.
    setShown(_actor_data->FindLink("pivot"), _owner->getTeamType() != no_team && _owner->isSeenByPlayer());
}

void Effect_SideGauge::setGauge(float ratio) {
    if (_image_gauge) _image_gauge->fill_amount = ratio;
}

void Effect_SideGauge::end() {
    fire(node()->get<Animator>(), "end");
    SceneObjectCache::DeleteDelayed(node(), 0.5f);
}

void Effect_UnitDelay::Setup(Ref<MatchClientActor> owner) {
    const LogicActor& actor = *owner->getLogicActor();
    _duration = _remain_time = FrameTime::FrameToTime(actor.getDeployEndFrame() - actor.getFrame());
    node()->setAnchoredPosition(owner->getBasePositionLocal());
    showFor(owner);
    setGauge(1);
}

void Effect_UnitDelay::onFrame() {
    // The owner is cleared when the gauge goes back to its pool, and followFog needs one, so
    // nothing below may run without it.
    if (!_owner) {
        if (_remain_time <= 0) setGauge(1);
        return;
    }
    followFog();
    if (_remain_time <= 0) return;
    _remain_time -= frameSeconds();
    // Reached once for a countdown, as later frames leave at the test above. The fill is then 1;
    // with 3 of 4 seconds left it is 0.25, and it isn't drawn below 0.1.
    if (_remain_time <= 0) end();
    setGauge(std::clamp(1 - _remain_time / _duration, 0.1f, 1.0f));
}

void Effect_UnitDelay_Building::Setup(Ref<MatchClientBuilding> owner, int end_frame) {
    // Comes first, since showSide needs the owner and the actor data that are set here.
    showFor(owner);
    node()->setPosition({owner->getPosition().x, owner->getPosition().y, -500});
    showSide();
    UpdateEndTime(end_frame);
    _last_frame = FrameTime::frame;
    setGauge(_cur_gauge = _target_gauge = 0);
}

void Effect_UnitDelay_Building::SetRemainTime(float seconds) {
    UpdateEndTime(FrameTime::frame + FrameTime::TimeToFrame(seconds));
    // Forgets the last counted frame, so that the next onFrame works out the gauge for the new
    // time at once.
    _last_frame = 0;
    setGauge(_cur_gauge = _target_gauge = 0);
}

void Effect_UnitDelay_Building::UpdateEndTime(int end_frame) {
    // 0 also means that there is nothing to count, which onFrame shows as a full gauge.
    _duration_frame = end_frame - FrameTime::frame;
    _start_frame = FrameTime::frame;
}

void Effect_UnitDelay_Building::ReplaceGaugeSprige(Shared<Sprite> sprite) {
    if (const auto gauge = _actor_data->FindLinkFromSceneObject<SpriteRenderer>("gauge"))
        gauge->sprite = std::move(sprite);
}

void Effect_UnitDelay_Building::onFrame() {
    if (const Ptr<LogicActor> building = _owner ? _owner->getLogicActor() : nullptr) {
        // A gauge of the player's own team keeps the visibility it got from showFor.
        if (!_owner->isPlayerTeam()) followFog();
        if (_duration_frame != 0 && building->getFrame() != _last_frame) countDown(*building);
    }
    // A count that ends exactly on time first draws its last target, 0.898. The next frame finds
    // no change and a duration of 0, and fills it to 1.
    if (_cur_gauge != _target_gauge)
        setGauge(_cur_gauge = _target_gauge);
    else if (_duration_frame == 0)
        setGauge(1);
}

void Effect_UnitDelay_Building::showSide() {
    _team_type = _owner->getTeamType();
    const char* const side = _owner->isPlayerTeam() ? "gauge_blue" : "gauge_red";
    if (const auto source = _actor_data->FindLinkFromSceneObject<SpriteRenderer>(side))
        ReplaceGaugeSprige(source->sprite);
}

void Effect_UnitDelay_Building::countDown(const LogicActor& building) {
    _last_frame = building.getFrame();
    if (building.getTeamType() != _team_type) showSide();
    // Started at frame 100 for 60 frames, frame 130 gives 0.5, and a target of 0.5 * 0.79 + 0.108
    // = 0.503.
    const float done = static_cast<float>(_last_frame - _start_frame) / static_cast<float>(_duration_frame);
    _target_gauge = std::clamp(done * gauge_length + gauge_min, 0.1f, 1.0f);

    // A dead building ends its count early, except for this kind of town hall, whose count goes on
    // while it is dead.
    const bool has_fallen = building.isDead() && !dynamic_cast<const LogicTownHall_3v3_Sub*>(&building);
    if (done < 1 && !has_fallen) return;
    _duration_frame = 0;
    end();
    _owner.as<MatchClientBuilding>()->clearGaugeEffect(false);
}

void Effect_GatherFlag::Setup(float pos_x, float pos_y, float duration) {
    node()->setAnchoredPosition({pos_x, pos_y});
    _gauge = node()->get<ActorData>()->FindLinkFromSceneObject<Image>("gauge");
    _duration = _remain_time = duration;
    if (const Ref<Animator> animator = node()->get<Animator>()) animator->rebind();
    if (_gauge) _gauge->fill_amount = 1;
    // The deletion is booked at once, 0.4 seconds past the countdown, so it doesn't depend on
    // onFrame reaching the end.
    SceneObjectCache::DeleteDelayed(node(), duration + 0.4f);
}

void Effect_GatherFlag::onFrame() {
    if (_remain_time <= 0) return;
    // Stops at exactly 0, so "end" is fired in one frame only. A duration of 0 never gets here,
    // nor to the division below.
    _remain_time = std::max(0.0f, _remain_time - frameSeconds());
    if (_remain_time == 0) fire(node()->get<Animator>(), "end");
    if (_gauge) _gauge->fill_amount = _remain_time / _duration * 0.5f;
}

}  // namespace tarnhold

/*
 * Holds the small helpers with which visuals turn, scale, animate and colour the parts of a
 * template. Several take a part that may be none and then do nothing. Those for fog and team hue
 * only write into a block of material values; the caller has to hand it to the renderer, as
 * changeBlock does.
 */
#include "match/visuals/VisualTools.h"

#include <cmath>

#include "core/text/Format.h"
#include "engine/picture/Texture.h"
#include "engine/widgets/Text.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFog.h"

namespace tarnhold {

float degreesOf(Float2 direction) {
    // The factor is 180 / pi: right gives 0, up 90, left 180 and down -90.
    return std::atan2(direction.y, direction.x) * 57.29578f;
}

void turnTowards(Ref<Node> node, Float2 direction) {
    // A part drawn pointing down starts at -90 degrees, so 90 is added: a target to the right
    // turns it by 90, one straight below by 0.
    if (node) node->setRotation(Quaternion::Euler(0, 0, degreesOf(direction) + 90));
}

void fitToCells(Node& range) {
    constexpr float authored_cell_width = 28;
    const Ref<MatchClientField> field = range.above<MatchClientField>();
    if (!field) return;
    const float narrowing = field->getLogicMatchRoom().getDominationData().size_x().toFloat() / authored_cell_width;
    // With cells 14 wide, x is halved. The scale is multiplied, not set, so a second call without
    // a reset narrows the node again.
    range.setScale({range.scale().x * narrowing, range.scale().y, range.scale().z});
}

void retrigger(Ref<Animator> animator, ActorData::Id trigger) {
    if (!animator) return;
    animator->resetTrigger(trigger.value);
    animator->setTrigger(trigger.value);
}

void setFloat(Ref<Animator> animator, ActorData::Id parameter, float value) {
    if (animator) animator->setFloat(parameter.value, value);
}

void stopParticles(Ref<Node> root) {
    if (!root) return;
    for (const Ref<Particles>& particles : root->below<Particles>(Inactive::count)) particles->stop(false);
}

void showAndPlay(Ref<Particles> particles) {
    setShown(particles, true);
    engine::play(particles);
}

void showGain(Ref<Text> text, int amount) {
    if (text) text->text = amount > 0 ? formatText("+{0}", amount) : "";
}

void runAfter(Ref<Component> host, float seconds, std::function<void()> action) {
    // The action is then dropped, not put off, so nothing may depend on it having run.
    if (!host->node()->activeInScene()) return;
    engine::start(host, [seconds, action]() -> Routine {
        co_await Seconds{seconds};
        action();
    });
}

void setTeamHue(engine::MaterialValues& block, const ActorData& data, float hue) {
    const bool colored = data.team_color_type != ActorData::TeamColorType::None;
    block.floats[Const::Material_TeamColor_Hue_Enable] = colored ? 1 : 0;
    // Without a team colour the old hue stays in the block, switched off.
    if (colored) block.floats[Const::Material_TeamColor_Hue] = hue;
}

void setFog(engine::MaterialValues& block, Ref<MatchClientFog> fog, int fog_state) {
    // White stands in for a missing mask; the other two values are then left as they were.
    block.textures[Const::Material_FogMask].texture = fog ? fog->getFogTexture() : Texture::white();
    if (!fog) return;
    block.vectors[Const::Material_FogTrans] = fog->getFogTextureTrans();
    block.floats[Const::Material_NoFog] = static_cast<float>(fog_state);
}

void setKeyword(Renderer& renderer, const std::string& keyword, bool on) {
    // a material is copied only where it must change
    const bool has_material = !renderer.materials.empty() && renderer.materials[0];
    if (!has_material || renderer.materials[0]->keywords.contains(keyword) == on) return;
    if (on)
        renderer.ownMaterial()->keywords.insert(keyword);
    else
        renderer.ownMaterial()->keywords.erase(keyword);
}

void moveToActorLayer(Renderer& renderer) {
    // Renderers on another layer than Default keep it.
    if (renderer.layer == engine::Layer::Default) renderer.layer = engine::Layer::Actor;
}

}  // namespace tarnhold

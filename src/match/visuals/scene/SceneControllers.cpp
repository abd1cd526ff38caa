/*
 * Holds small scene components that carry their fields over to sprites, materials, timelines and
 * nodes. Most work in onFrame, so a field changed by an animation shows in the next frame; others
 * act once at start or when an animation event calls them. The sprite controls look up their
 * sprites when their list is empty and then keep it, and the colour groups remember the last
 * colour to pass on a change only.
 */
#include "match/visuals/scene/SceneControllers.h"

#include <algorithm>
#include <cmath>

#include "app/sound/SoundControl.h"
#include "engine/animation/Timeline.h"
#include "engine/device/Device.h"
#include "engine/scene/SceneLoader.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/SmallEffects.h"

namespace tarnhold {

namespace {

std::vector<Ref<SpriteRenderer>> spritesOfFirstChild(const Node& node) {
    // A node without children gives an empty list, so the callers look again in the next frame.
    return node.childCount() > 0 ? node.child(0)->below<SpriteRenderer>(Inactive::skip)
                                 : std::vector<Ref<SpriteRenderer>>();
}

template <class T>
void handColorDown(const Node& node, Color& last_color) {
    const Ref<T> own = node.get<T>();
    // The exchange stores the new colour and compares the old one in a single step. While the
    // colour stays the same nothing is written, so a child may keep a colour of its own until the
    // next change here.
    if (!own || std::exchange(last_color, own->color) == own->color) return;
    for (const Ref<T>& each : node.below<T>(Inactive::count)) each->color = last_color;
}

}  // namespace

void Splash::onStart() {
    engine::start(this, [scene = NextScene]() -> Routine {
        // Lets a frame pass, so that the load does not begin inside onStart.
        co_await NextFrame{};
        engine::loadScene(scene);
    });
}

void SpriteControl::onFrame() {
    if (sprites.empty()) sprites = spritesOfFirstChild(*node());
    // The list is kept between frames, so a sprite in it may be gone by now.
    for (const Ref<SpriteRenderer>& sprite : sprites)
        if (sprite) sprite->color = mainColor;
}

void SpriteMaterialControl::onFrame() {
    if (mainSprites.empty()) mainSprites = spritesOfFirstChild(*node());
    apply();
}

void SpriteMaterialControl::onDisabled() {
    dissolveRate = 0;
    // The zero has to reach the materials before the list is emptied; the next frame that runs
    // then collects the sprites afresh.
    apply();
    mainSprites.clear();
}

void SpriteMaterialControl::apply() {
    for (const Ref<SpriteRenderer>& sprite : mainSprites)
        if (const Shared<Material> material = sprite ? sprite->ownMaterial() : nullptr)
            material->values.floats[Const::Material_DissolveRate] = dissolveRate;
}

void TimelineMuteControl::TrackMuteToggle(int index) {
    // An index missing from _muted is playing, so it gets muted; one that is listed plays again.
    setMuted(index, std::ranges::count(_muted, index) == 0);
}

void TimelineMuteControl::onFrame() {
    struct Choice {
        std::string_view key;
        int first, second;  // the tracks that play
    };
    // Each key leaves two of the tracks 1 to 4 playing and mutes the others: A plays 1 and 3 and
    // mutes 2 and 4. Track 0 is not touched.
    for (const Choice& choice : {Choice{"A", 1, 3}, Choice{"S", 2, 4}, Choice{"D", 2, 3}})
        for (int track = 1; track <= 4 && engine::keyPressed(choice.key); ++track)
            setMuted(track, track != choice.first && track != choice.second);
}

void TimelineMuteControl::setMuted(int index, bool muted) {
    // The key choices use fixed numbers, so an index beyond a shorter list is ignored here.
    if (!playableDirector || index < 0 || index >= std::ssize(tracks)) return;
    playableDirector->mute(tracks[static_cast<std::size_t>(index)], muted);
    // Removing first keeps an index in the list at most once, even when it is muted twice.
    std::erase(_muted, index);
    if (muted) _muted.push_back(index);
}

void MaterialControl::onFrame() {
    const Ref<Image> image = node()->get<Image>();
    if (!image || !image->material) return;
    engine::MaterialValues& values = image->material->values;
    values.floats[nameHash("_Transition_01")] = transition01;
    values.floats[nameHash("_Transition_02")] = transition02;
    values.floats[nameHash("_Transition_01_Rotate")] = rotate01;
    values.floats[nameHash("_Transition_02_Rotate")] = rotate02;
    values.vectors[nameHash("_Add_Color")] = {addColor.r, addColor.g, addColor.b, addColor.a};
}

void Object_Move_Cycle::onFrame() {
    Float3 place = node()->position();
    const float way = reverseDirection ? -1 : 1;
    // The end is measured along the direction of travel: reversed, with an end of 10, the jump to
    // resetPosition comes at x -10. The speed is a distance per frame, not per second.
    place.x = place.x * way >= endPosition ? resetPosition : place.x + scrollSpeed * way;
    node()->setPosition(place);
}

void Object_Move_Loop::onFrame() {
    // A tile size of zero would divide by zero below.
    if (tileSize <= 0 || (!enable_X && !enable_Y && !enable_Z)) return;
    const double way = engine::now() * scrollSpeed;
    // Wraps the way into one tile: a way of 7 with tiles of 3 gives 1, and a way of -1 gives 2.
    // The way stays a double until it is wrapped, which keeps small steps exact when the clock has
    // grown large.
    const auto offset = static_cast<float>(way - std::floor(way / tileSize) * tileSize);
    // One axis is used even if several are enabled, Z before Y before X.
    const Float3 axis = enable_Z ? Float3{0, 0, 1} : enable_Y ? Float3{0, 1, 0} : Float3{1, 0, 0};
    node()->setWorldPosition(startPosition + axis * offset);
}

void PlanarShadow::onStart() {
    const Ref<Renderer> renderer = node()->get<Renderer>();
    // Slot 2 has to hold the shadow material; without a renderer or that material nothing is set.
    const Shared<Material> shadow = renderer ? renderer->ownMaterial(2) : nullptr;
    if (!shadow) return;
    shadow->values.floats[nameHash("_OffsetX")] = offsetX;
    shadow->values.floats[nameHash("_OffsetY")] = offsetY;
    shadow->values.floats[Const::Material_ShadowHeight] = planeHeight;
}

void AnimateUV::onFrame() {
    if (!material) return;
    // A speed of 10 moves the texture by its full size in one second.
    const float step = scrollSpeed * frameSeconds() / 10;
    offsetVector = offsetVector + Float2{enableX ? step : 0, enableY ? step : 0};
    show(offsetVector);
    // An offset of a whole texture looks like none when the texture repeats, so going back to 0
    // keeps the number small.
    if (offsetVector.x >= 1) offsetVector.x = 0;
    if (offsetVector.y >= 1) offsetVector.y = 0;
}

void AnimateUV::show(Float2 offset) {
    if (material) material->values.textures[Const::Material_MainTex].offset = offset;
}

void Billboard::onFrame() {
    // Takes over the camera's rotation instead of aiming at its position, so billboards stay
    // parallel to the view.
    if (camTransform) node()->setWorldRotation(camTransform->worldRotation());
}

void GraphicGroup::onDrawn() {
    handColorDown<engine::Graphic>(*node(), _last_color);
}

void SpriteRendererGroup::onDrawn() {
    handColorDown<SpriteRenderer>(*node(), _last_color);
}

void AnimEvent::OnAnimEventWhereMainBattleCardPack(int index) {
    if (index == 1) SoundControl::PlayUISound(Const::UISound_MainBattle_GetCardPack, 1);
}

void AnimEvent::OnAnimEventTurnOnObjects(int count) {
    // Stops at the first empty slot: with slot 1 empty, a count of 3 turns on slot 0 alone.
    // cmp_less compares the signed count correctly, so a negative one turns on nothing.
    for (std::size_t i = 0; std::cmp_less(i, count) && i < gameObjects.size() && gameObjects[i]; ++i)
        gameObjects[i]->setActive(true);
}

void AnimEvent::OnAnimEventTurnOnObject(int index) {
    if (index >= 0 && index < std::ssize(gameObjects)) setShown(gameObjects[static_cast<std::size_t>(index)], true);
}

void AnimEvent::OnAnimEventSetEanbleButton() {
    if (button) button->setEnabled(true);
}

void RefreshShader::onStart() {
    RendererUtil::RefreshShader(node());
}

}  // namespace tarnhold

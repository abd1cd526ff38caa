/*
 * Registers the engine's component classes in groups and then sets how a sprite is found by its
 * name.
 */
#include "engine/RegisterTypes.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Particles.h"
#include "engine/animation/Timeline.h"
#include "engine/assets/Assets.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Pictures.h"
#include "engine/sound/Sound.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/WebView.h"

namespace tarnhold::engine {
void registerTypes() {
    // A new component class of the engine has to join one of these lists to be found by name.
    registerType<Drawable, Graphic, Renderer, Canvas, CanvasGroup, Mask, Camera>();
    registerType<SpriteRenderer, MeshRenderer, SkinnedRenderer, TrailRenderer, ParticleRenderer, Particles>();
    registerType<Text, Image, Control, Button, Toggle, Slider, InputField, ScrollView, LoopScrollRect, ScrollSnap,
                 WebView, PointerEvents>();
    registerType<LayoutGroup, HorizontalGroup, VerticalGroup, GridGroup, FlowGroup, LayoutElement>();
    registerType<Motion, Animator, Timeline, AudioSource>();
    // hasPictures() is asked whenever the source is called, not once here, so registration may run
    // before it turns true.
    setAssetSource<Sprite>(
        [](const std::string& name) { return hasPictures() ? findSprite(name) : spriteNamed(name); });
}

}  // namespace tarnhold::engine

/*
 * Shows and hides screens by switching their nodes on and off. Show and ComeBackTurnOn meet in
 * activate, which also reopens a screen caught in mid-close. Hide hands over to the node's
 * UIAnimation, so the screen still counts as open until that close has ended.
 */
#include "ui/framework/base/UIBase.h"

#include "app/sound/SoundControl.h"
#include "core/util/Util.h"
#include "engine/sound/AudioClip.h"
#include "ui/framework/base/TurnOnManager.h"
#include "ui/framework/base/UIAnimation.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

UIBase::~UIBase() = default;

void UIBase::Show() {
    if (renewLayerIndex) node()->moveLast();
    if (play_open_close_sound) SoundControl::PlayGroupSound("snd_ui_outgame.window_open");
    activate();
}

void UIBase::Hide() {
    // A second Hide during a close stops here, so it can't restart the animation or repeat the
    // sound.
    if (!isOpen() || isClosing()) return;
    const Ref<UIAnimation> animation = node()->get<UIAnimation>();
    // Nobody watches while the scene is set up.
    if (!animation || UISingletonFactory::isSettingUp()) return node()->setActive(false);
    // Close returns false when it is refused, as by a locked popup; the screen then stays and no
    // sound is played.
    if (animation->Close() && play_open_close_sound) SoundControl::PlayGroupSound("snd_ui_outgame.window_close");
}

void UIBase::HideNLockAni() {
    node()->setActive(false);
}

void UIBase::PushTurnOn() {
    if (!isOpen()) return;
    TurnOnManager::push(this);
    node()->setActive(false);
}

void UIBase::ComeBackTurnOn() {
    activate();
}

void UIBase::activate() {
    static int shows = 0;
    // Taken before the test for open, so showing an open screen again also lifts it: A gets 1, B
    // gets 2, and A shown again gets 3.
    _show_order = ++shows;
    if (!isOpen()) return node()->setActive(true);
    if (const Ref<UIAnimation> animation = node()->get<UIAnimation>()) animation->undoClose();
}

bool UIBase::isClosing() const {
    const Ref<UIAnimation> animation = node()->get<UIAnimation>();
    return animation && animation->state() == UIAnimation::State::Closing;
}

Ref<PopupAnimation> UIBase::popup_animation() const {
    return node()->get<PopupAnimation>();
}

void UIBase::PlaySound(Shared<AudioClip> clip) {
    if (clip) SoundControl::PlayUISound(clip, 1);
}

void UIBase::PlaySoundRandom(CueEvent event) {
    if (Util::BoolRandom(event.number)) playAsset(event.asset);
}

// An asset that is no AudioClip becomes null in the cast, and PlaySound passes over null.
void UIBase::playAsset(const Shared<engine::Asset>& clip) {
    PlaySound(std::dynamic_pointer_cast<AudioClip>(clip));
}

}  // namespace tarnhold

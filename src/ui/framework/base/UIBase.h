#pragma once

#include <utility>

#include "engine/Names.h"
#include "ui/framework/Forward.h"

namespace tarnhold {

// A screen. It is shown while its node is active, which lasts until a close has ended.
class UIBase : public Component {
public:
    ~UIBase() override = 0;

    bool renewLayerIndex = true;  // Show brings it in front of its siblings
    bool play_open_close_sound = false;
    bool use_back_key = true;  // off: Escape passes it by

    virtual void Show();
    // Through the first UIAnimation of its node, where there is one.
    virtual void Hide();
    // At once and without a sound.
    virtual void HideNLockAni();
    // Makes way for another screen, whose TurnOnManager::Show_UI() brings it back.
    virtual void PushTurnOn();
    virtual void ComeBackTurnOn();

    // For cues.
    virtual void PlaySound(Shared<AudioClip> clip);
    virtual void PlaySoundRandom(CueEvent event);

    bool isOpen() const { return node()->active(); }
    bool isClosing() const;
    // Higher for what was shown or brought back later.
    int showOrder() const { return _show_order; }
    Ref<PopupAnimation> popup_animation() const;

    FIELDS(UIBase, renewLayerIndex, play_open_close_sound, use_back_key)
    CALLS(UIBase, (PlaySound, [](UIBase& screen, Shared<engine::Asset> clip) { screen.playAsset(clip); }),
          PlaySoundRandom)

private:
    void activate();
    void playAsset(const Shared<engine::Asset>& clip);

    int _show_order = 0;
};

// For an answer that may come after its component is gone: the callback is dropped then, so it may capture `this`.
//     request(whileAlive(this, [this](const Answer& answer) { refresh(answer); }));
template <class F>
auto whileAlive(Ref<Component> owner, F callback) {
    return [owner, callback = std::move(callback)]<class... A>(A&&... arguments)
        requires std::is_invocable_v<const F&, A...>
    {
        if (owner) callback(std::forward<A>(arguments)...);
    };
}

}  // namespace tarnhold

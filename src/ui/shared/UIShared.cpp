/*
 * Shows a share button over another screen and, on a tap, saves the screen as a picture and passes
 * it to the platform's sharing.
 */
#include "ui/shared/UIShared.h"

#include "engine/picture/Picture.h"
#include "engine/storage/Files.h"
#include "platform/Platform.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIShared::Show(int, Ref<Component> target) {
    _target = target;
    setShown(btn_share, true);
    Show();
}

void UIShared::onFrame() {
    // Without a target the button stays until something else hides it.
    if (_target && !_target->node()->activeInScene()) Hide();
}

void UIShared::OnBtnShare() {
    start(this, share());
}

// The button itself is not in the picture.
Routine UIShared::share() {
    const std::string file = engine::folders().persistent + "/shared_screen.png";
    setShown(btn_share, false);
    engine::captureScreen(file);
    // The button stays hidden until the frame ends, or the capture could include it.
    co_await EndOfFrame{};
    setShown(btn_share, true);
    platform().sharing->share(uiText("SHARE_PICTURE_SUBJECT"), uiText("SHARE_PICTURE_TEXT"), file);
}

}  // namespace tarnhold

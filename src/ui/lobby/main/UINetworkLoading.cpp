/*
 * Shows a waiting message for a minimum time; a Hide that comes early waits for the rest and then
 * reports back.
 */
#include "ui/lobby/main/UINetworkLoading.h"

#include "engine/loop/Clocks.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"

namespace tarnhold {

void UINetworkLoading2::Show(const std::string& center, const std::string& bottom, float end_delay,
                             std::function<void()> end_callback) {
    // A point in time, not a duration: shown at 10.0 with a delay of 1.5, it stays until 11.5.
    _hide_delay = engine::now() + end_delay;
    _end_callback = std::move(end_callback);
    txt_center->text = center;
    txt_bottom->text = bottom;
    setShown(tr_bottom_root, !bottom.empty());
    Show();
}

void UINetworkLoading2::Hide() {
    start(UIMain::isShown() ? Ref<Component>(UIMain::instance()) : engine::root(), hideWhenRead());
}

Routine UINetworkLoading2::hideWhenRead() {
    while (engine::now() < _hide_delay) co_await NextFrame{};
    UIWindow::Hide();
    // Called through a copy, so the callback may replace _end_callback by calling Show.
    if (const auto callback = _end_callback) callback();
}

}  // namespace tarnhold

/*
 * Opens a support page in a web view laid over a given area of the window. The address is put
 * together from client settings, and without one the window stays open with no page. The service
 * center hides the help window first and shows it a second later.
 */
#include "ui/lobby/settings/UIServiceCenter.h"

#include "engine/network/Http.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/WebView.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"

namespace tarnhold {
namespace {

// Empty where no desk is set. It holds a secret.
std::string supportDeskAddress() {
    const std::string desk = RefClientConfig::GetString("support_desk_url");
    if (desk.empty()) return {};
    // The settings are escaped because they become parameters; the desk is not, as it is the start
    // of the address itself.
    const auto setting = [](const std::string& name) {
        return engine::escape(RefClientConfig::GetString("support_desk_" + name));
    };
    return formatText("{0}/client?k={1}&wp=1&gid={2}&robotShuntSwitch=1&robotId={3}&t={4}&templateId={5}&qtype={6}",
                      desk, setting("key"), setting("group"), setting("robot"), setting("title"), setting("template"),
                      setting("question_type"));
}

void setWebViewMargin(engine::WebView& view, const Node& place) {
    // Corners 0 and 2 lie opposite each other, low left and high right. Margins count inward from
    // the screen's edges as left, top, right and bottom: on a screen of 1000 by 600, an area from
    // (100, 50) to (900, 500) gives 100, 100, 100 and 50.
    const auto corners = place.worldCorners();
    const Float2 low = engine::toScreen(corners[0]), high = engine::toScreen(corners[2]), screen = engine::screenSize();
    view.setMargins(toInt32(low.x), toInt32(screen.y - high.y), toInt32(screen.x - high.x), toInt32(low.y));
}

}  // namespace

void UIMail_KelmoraHelp::Show() {
    UIWindow::Show();
    const std::string address = supportDeskAddress();
    if (address.empty()) return;
    // Made at the first opening that has an address, and used again after that.
    if (!_webViewObject) _webViewObject = Node::make("WebViewObject", node());
    const Ref<engine::WebView> view = _webViewObject->getOrAdd<engine::WebView>();
    // Set before the load begins, so that the end of loading finds it in place.
    view->loaded = [view](const std::string&) { view->runScript("window.postMessage('ua=' + navigator.userAgent)"); };
    setWebViewMargin(*view, *_webViewRect);
    view->load(address);
    view->setVisible(true);
}

void UIServiceCenter::Show() {
    background->SnapScreen();
    UIWindow::Show();
    UIMail_KelmoraHelp::instance()->Hide();
    start(this, showHelpSoon());
}

Routine UIServiceCenter::showHelpSoon() {
    co_await Seconds{1};
    UIMail_KelmoraHelp::instance()->Show();
}

}  // namespace tarnhold

/*
 * Shows a panel with the host's name over the screen, and a tap on it opens the address. The first
 * setMargins builds the panel, and load calls it where nobody has. While load only notes the
 * address, onFrame reports the outcome, either through error or through started and then loaded.
 * Changes of address, visibility or enabled state end in show, which brings the panel up to date.
 */
#include "engine/widgets/WebView.h"

#include "engine/device/Device.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"

namespace tarnhold::engine {
namespace {

constexpr std::string_view scheme = "https://";

// none for other schemes
std::string hostOf(std::string_view address) {
    // Behind the scheme, "user@host:80/page" is cut at the slash and then after the last @, which
    // leaves "host:80": a port stays.
    if (!address.starts_with(scheme)) return {};
    address.remove_prefix(scheme.size());
    std::string_view host = address.substr(0, address.find_first_of("/?#"));
    if (const std::size_t name = host.rfind('@'); name != host.npos) host.remove_prefix(name + 1);
    return std::string(host);
}

}  // namespace

void WebView::setMargins(int left, int top, int right, int bottom) {
    if (!_panel) {
        _panel = Node::make("web page");
        const Ref<Canvas> canvas = _panel->add<Canvas>();
        canvas->overrideSorting = true;
        canvas->layer = Layer::TopLayer;
        _panel->add<Image>()->color = Color::fromBytes(240, 242, 245);
        const Ref<Button> button = _panel->add<Button>();
        button->label = " ";
        button->onLoaded();
        button->label_text->color = Color::fromBytes(30, 60, 110);
        // Reads the address at the time of the tap, so a later load needs no new handler.
        button->clicks.add({this, 0, [this] {
                                if (!_address.empty()) openAddress(_address);
                            }});
        _panel->setAnchors({0, 0}, {1, 1});
    }
    const float unit = 1 / pixelsPerUnit();
    // The right and upper margins are negative because they count from the upper right corner. At
    // 2 pixels per unit, 100 pixels become 50 units.
    _panel->setOffsets(Float2{static_cast<float>(left), static_cast<float>(bottom)} * unit,
                       Float2{static_cast<float>(-right), static_cast<float>(-top)} * unit);
    show();
}

void WebView::load(const std::string& address) {
    _host = hostOf(address);
    // An empty address is the sign by which onFrame reports the error.
    _address = _host.empty() ? std::string() : address;
    _loading = true;
    if (!_panel) setMargins(0, 0, 0, 0);
    show();
}

void WebView::setVisible(bool visible) {
    _visible = visible;
    show();
}

void WebView::show() {
    if (!_panel) return;
    _panel->setActive(_visible && active());
    _panel->get<Button>()->label_text->text = _host;
}

// What a load has to tell comes in the next frame, as it does from a real page.
void WebView::onFrame() {
    if (!_loading) return;
    // Cleared before the callbacks, so that one of them may call load again for the next frame.
    _loading = false;
    if (_address.empty()) {
        if (error) error("only https addresses can be shown");
        return;
    }
    if (started) started(_host);
    if (loaded) loaded(_host);
}

void WebView::onEnabled() {
    show();
}

void WebView::onDisabled() {
    show();
}

void WebView::onDestroyed() {
    destroy(_panel);
}

}  // namespace tarnhold::engine

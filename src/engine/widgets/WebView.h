#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

namespace tarnhold::engine {

// A web page over a part of the screen. A desktop shows a panel with the name of the host, and a tap opens the page in
// the browser. The address may hold a secret: it is neither shown nor logged. It goes with its node.
class WebView : public Component {
public:
    std::function<void(const std::string&)> message, error, started, loaded;  // the last two get the host

    // Pixels that it leaves free at each side of the screen.
    void setMargins(int left, int top, int right, int bottom);
    void load(const std::string& address);  // https only
    void setVisible(bool visible);
    bool visible() const { return _panel && _visible; }
    // Reaches the page where the platform shows it inside the app; there is no answer elsewhere.
    void runScript(const std::string& script) {}

    void onFrame() override;
    void onDisabled() override;
    void onEnabled() override;
    void onDestroyed() override;

private:
    void show();

    std::string _address, _host;
    bool _loading = false, _visible = false;
    Ref<Node> _panel;
};

}  // namespace tarnhold::engine

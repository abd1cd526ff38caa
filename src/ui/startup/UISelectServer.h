#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct ServerConfig;

// The choice among the configured game servers, when the resource server has named none.
class UISelectServer : public UIWindow<UISelectServer> {
public:
    Ref<Node> tr_servers;
    Ref<Button> source_button;

    void Ask(const std::vector<Shared<ServerConfig>>& servers, std::function<void(Shared<ServerConfig>)> chosen);

    FIELDS(UISelectServer, tr_servers, source_button)
};

}  // namespace tarnhold

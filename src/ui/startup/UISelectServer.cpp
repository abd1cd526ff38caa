/*
 * Builds one button per server from a template and, on a click, hides the window and passes that
 * button's server to the callback.
 */
#include "ui/startup/UISelectServer.h"

#include "net/config/ServerConfig.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UISelectServer::Ask(const std::vector<Shared<ServerConfig>>& servers,
                         std::function<void(Shared<ServerConfig>)> chosen) {
    tr_servers->destroyChildren();
    for (const Shared<ServerConfig>& server : servers) {
        const Ref<Button> button = engine::copy(source_button->node(), tr_servers)->get<Button>();
        button->node()->setActive(true);
        button->label_text->text = engine::literal(server->getServerName());
        // Server and callback are captured by value, since the caller's list and arguments may be
        // gone by the time of the click.
        button->clicks.set({this, 0, [this, server, chosen] {
                                HideNLockAni();
                                chosen(server);
                            }});
    }
    Show();
}

}  // namespace tarnhold

#pragma once

#include "robot/GuildLife.h"
#include "support/Journey.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/chat/ChatRows.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Info.h"

namespace tarnhold {

struct Guilds : support::Journey {
    static Ref<Node> part(const std::string& path) { return UIGuild::instance()->node()->find(path); }

    static Ref<UIGuildPage_Chat> chat() { return UIGuild::instance()->pageChat; }

    void lookAt(const std::string& guild) {
        enterLobby(robot::Account::loner);
        openTab(LobbyTab::social);
        for (const char* button : {"GUILD_UI_BROWSE", "GUILD_UI_OWN_REGION"}) tapText(button);
        tapText(guild);
        waitFor<UIGuild_Info>();
    }
};

}  // namespace tarnhold

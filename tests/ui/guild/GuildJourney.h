/*
 * Gives the guild tests their shared routes through the screens: reaching parts of the guild page,
 * founding a guild and opening the sheet of an existing one. The helpers tap and type as a player
 * does and stop where a test takes over. The page that nameNewGuild returns, with its name already
 * sent for checking, is what found continues from.
 */
#pragma once

#include "robot/GuildLife.h"
#include "support/Journey.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/chat/ChatRows.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/joining/GuildPage_Make.h"
#include "ui/guild/joining/UIGuildJoin.h"

namespace tarnhold {

struct Guilds : support::Journey {
    static Ref<Node> part(const std::string& path) { return UIGuild::instance()->node()->find(path); }

    static Ref<UIGuildPage_Chat> chat() { return UIGuild::instance()->pageChat; }

    // Enters the lobby as somebody without a guild, who begins to found one of that name.
    Ref<GuildPage_Make> nameNewGuild(const std::string& name) {
        enterLobby(robot::Account::loner);
        openTab(LobbyTab::social);
        tapText("GUILD_CREATE_TITLE");
        const auto page = UIGuildJoin::instance()->guildPage_Make;
        tap(page->arr_input_field[GuildForm::name]);
        type(name);
        tap(page->btn_doubleCheck);
        return page;
    }

    // Returns without waiting for the guild, so that a caller can look for a refusal as well as
    // for success.
    void found(Ref<GuildPage_Make> page) {
        tap(page->viewport->find("found"));
        tap(waitFor<UIMakeGuildPopup>()->node()->find("make"));
    }

    void lookAt(const std::string& guild) {
        enterLobby(robot::Account::loner);
        openTab(LobbyTab::social);
        for (const char* button : {"GUILD_UI_BROWSE", "GUILD_UI_OWN_REGION"}) tapText(button);
        tapText(guild);
        waitFor<UIGuild_Info>();
    }
};

}  // namespace tarnhold

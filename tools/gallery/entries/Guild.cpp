/*
 * Registers the gallery entries for guild screens, from looking for a guild to its chat, card
 * requests and raid. Most are put together from GuildStep values: thenTap takes a step and returns
 * a longer one, while inGuild and inBusyGuild make steps that begin in the guild's tab. The
 * joining entries are added for Account::loner and start from the social tab. The others go
 * through addBeforeLobby, and their steps start with enterGuildTab.
 */
#include "gallery/Gallery.h"
#include "robot/GuildLife.h"
#include "server/game/GameServer.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/chat/ChatRows.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/chat/UIGuildSupportResult.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UIGuild_Gift.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/home/UIGuild_Setting.h"
#include "ui/guild/joining/GuildPage_Make.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "userdata/cards/CardItem.h"
#include "userdata/mail/UserNotifyManager.h"

namespace tarnhold::gallery {
namespace {

using GuildStep = std::function<void(Robot&)>;

// After a step, the buttons with these words are tapped in turn.
GuildStep thenTap(GuildStep first, std::vector<std::string> buttons) {
    // The copies made by [=] let the result outlive this call and be wrapped again by another
    // thenTap. With an empty list it does just what the first step does.
    return [=](Robot& robot) {
        first(robot);
        for (const std::string& button : buttons) robot.tapText(button);
    };
}

// Each entry repeats the whole way from the social tab. UIGuild_Members, for one, taps browse, own
// region, "Reed Runners" and "6/30" in that order, so the guild's name and its member count must
// appear on screen exactly so.
void addJoining(Entries& entries) {
    // Adds Account::loner to each entry here, so that it can't be left out of one. It holds
    // entries by reference, which is fine as it is only used inside this function.
    const auto add = [&](const char* name, GuildStep step) { entries.add(name, std::move(step), Account::loner); };
    const GuildStep landing = [](Robot& robot) { robot.openTab(LobbyTab::social); };
    const GuildStep list = thenTap(landing, {"GUILD_UI_BROWSE", "GUILD_UI_OWN_REGION"}),
                    form = thenTap(landing, {"GUILD_CREATE_TITLE"});
    add("UIGuildJoin", landing);
    add("UIGuildJoin.list", list);
    add("UIGuildJoin.search", thenTap(landing, {"GUILD_UI_BY_NAME"}));
    add("UIGuildJoin.make", form);
    add("UIGuildJoin.emblem", [=](Robot& robot) {
        form(robot);
        UIGuildJoin::instance()->guildPage_Make->OnBtnChangeEmblem();
    });
    add("UISelectPopup_GuildSetting", [=](Robot& robot) {
        form(robot);
        UIGuildJoin::instance()->guildPage_Make->OnBtnLeaguePoint();
    });
    // The order matters: the name is set, then checked with the button, and the guild is created
    // only after three seconds for the check to finish.
    add("UIMakeGuildPopup", [=](Robot& robot) {
        form(robot);
        const auto page = UIGuildJoin::instance()->guildPage_Make;
        page->arr_input_field[GuildForm::name]->set("Fell Walkers");
        robot.tap(page->btn_doubleCheck);
        robot.wait(3);
        page->OnBtnCreateGuild();
    });
    add("UIGuild_Info", thenTap(list, {"Reed Runners"}));
    add("UIGuild_Members", thenTap(list, {"Reed Runners", "6/30"}));
    // Settles at the end because UIGuild_FlagChange goes on from here and taps a button of this
    // screen.
    const GuildStep setting = [=](Robot& robot) {
        landing(robot);
        UIGuild_Setting::instance()->Show(false);
        robot.settle();
    };
    add("UIGuild_Setting", setting);
    add("UIGuild_FlagChange", thenTap(setting, {"GUILD_UI_EMBLEM"}));
    add("UISocial_InviteFriend", [=](Robot& robot) {
        landing(robot);
        UISocial_InviteFriend::instance()->Show();
    });
}

// The guild's tab, and the control at this path of it.
GuildStep inGuild(std::string path = {}) {
    // With no path the step ends in the tab itself; otherwise it taps the node found at the path,
    // counted from the guild's own node. The path is copied, as the step runs after this call.
    return [=](Robot& robot) {
        // The parameter is called robot too, but a name before :: can only be a namespace or a
        // type, so this still finds the namespace.
        robot::enterGuildTab(robot);
        if (!path.empty()) robot.tap(UIGuild::instance()->node()->find(path));
    };
}

// The same while more goes on there.
GuildStep inBusyGuild(std::vector<std::string> buttons = {}) {
    // The news is put in on the server's side once the tab is open, and the wait gives it eight
    // seconds to reach the screen. The management screen is opened only when there are buttons to
    // tap, so inBusyGuild() stays in the tab.
    return [=](Robot& robot) {
        robot::enterGuildTab(robot);
        robot.arrange([](server::Dealing& dealing) { robot::fillNews(dealing); });
        robot.wait(8);
        if (!buttons.empty()) robot.tap(UIGuild::instance()->node()->find("head/manage"));
        for (const std::string& button : buttons) robot.tapText(button);
    };
}

void addGuildHome(Entries& entries) {
    entries.addBeforeLobby("UIGuild.news", inBusyGuild());
    entries.addBeforeLobby("UIGuild", inGuild());
    entries.addBeforeLobby("UIGuild.notice", inGuild("head/notice"));
    entries.addBeforeLobby("UIGuild.members", thenTap(inGuild("tabs/members"), {"GUILD_UI_MANAGE"}));
    entries.addBeforeLobby("UIGuild.battles", inGuild("tabs/battles"));
    entries.addBeforeLobby("UIGuild_Management", inGuild("head/manage"));
    entries.addBeforeLobby("UIGuild_Management.members", thenTap(inGuild("head/manage"), {"GUILD_UI_MEMBERS"}));
    entries.addBeforeLobby("UIGuild_Info.edit", thenTap(inGuild("head/manage"), {"GUILD_UI_EDIT"}));
    entries.addBeforeLobby("UIGuild_JoinRequest", inBusyGuild({"GUILD_UI_APPLICANTS"}));
    entries.addBeforeLobby("UIGuild_Gift", inGuild("head/gifts"));
    // inGuild() only makes the step; the second pair of brackets runs it. The emoticons are taken
    // before their button is tapped, so they are there when the list opens.
    entries.addBeforeLobby("UIGuildChatEmoticon", [](Robot& robot) {
        inGuild()(robot);
        takeEmoticons();
        robot.tap(UIGuild::instance()->node()->find("pages/chat/emoticons"));
    });
}

void addCardRequests(Entries& entries) {
    const GuildStep board = inGuild("pages/chat/cards");
    entries.addBeforeLobby("UIGuild_CardView", board);
    entries.addBeforeLobby("UIGuild_Support", thenTap(board, {"GUILD_UI_ASK"}));
    entries.addBeforeLobby("UIGuildRequestHelpPopup", [=](Robot& robot) {
        board(robot);
        UIGuildRequestHelpPopup::instance()->ShowRequestHelpPopup();
    });
    entries.addBeforeLobby("UIGuildResponseHelpPopup", [=](Robot& robot) {
        board(robot);
        UIGuild_CardView::instance()->OnBtnShowHelpPopup();
    });
    // Builds the message by hand instead of waiting for a member to give cards. It says that three
    // of the player's first card came from the member at index 1, so the guild needs at least two
    // members and the player at least one card. The message is added before the card request
    // button is pressed.
    entries.addBeforeLobby("UIGuildSupportResult", [](Robot& robot) {
        robot::enterGuildTab(robot);
        const auto gift = makeShared<UserNotifyMessageResponse>();
        gift->type = GameConst::UserNotifyType::guild_cardsupport_response;
        gift->response_user_id = guilds::membersOf(guilds::own()).at(1)->user_id;
        gift->card_ref_id = userData().card_list().front()->ref_id;
        gift->response_count = 3;
        UIGuildSupportResult::instance()->AddNotifyMessage({gift});
        UIGuild::instance()->pageChat->OnBtnCardRequest();
    });
}

void addRaid(Entries& entries) {
    const GuildStep rewards = [](Robot& robot) {
        robot::enterGuildTab(robot);
        robot::enterRaid(robot);
    };
    const GuildStep deck = [](Robot& robot) {
        robot::enterGuildTab(robot);
        robot::openRaidDeck(robot);
    };
    entries.addBeforeLobby("UIGuildHuntingRewardAvaliables", rewards);
    // Entering the raid leads to the rewards first, so the hunting screen itself is one step back
    // from there.
    entries.addBeforeLobby("UIGuildHunting", [=](Robot& robot) {
        rewards(robot);
        robot.back();
    });
    entries.addBeforeLobby("UIGuildHuntingDeck", deck);
    entries.addBeforeLobby("UIGuildHuntingDeckEditor", thenTap(deck, {"GUILD_UI_EDIT"}));
}

}  // namespace

void addGuild(Entries& entries) {
    addJoining(entries);
    addGuildHome(entries);
    addCardRequests(entries);
    addRaid(entries);
}

}  // namespace tarnhold::gallery

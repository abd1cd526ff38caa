/*
 * Puts awkward player-written texts on the server and checks that the guild screens show them
 * unchanged and within their labels. Each entry of the table makes one run: names, slogan and chat
 * line are set, the client is restarted to load them, and the journey visits one screen after
 * another. Every stop goes through expectShown(), which also fails when a text isn't found at all.
 */
#include "GuildJourney.h"
#include "server/game/GameServer.h"
#include "ui/framework/widgets/FlowText.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UIGuild_Gift.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/home/UIGuild_Members.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/league/profile/UIProfile.h"

namespace tarnhold {
namespace {

struct Words {
    // Becomes the end of the test's name, so it must be unique and made of letters, digits or
    // underscores.
    const char* kind;
    std::string player, guild, slogan, line;
};
// The texts look like markup or like placeholders for formatting, mix scripts including
// right-to-left ones, or consist of wide letters up to some length. A label that interprets or
// cuts them no longer holds them word for word.
const Words words[] = {
    {"markup", "<size=90>Wat", "<b>Fell</b>", "<color=#0000>gone</color>", "<size=200>loud</size> <color=#0000>unseen"},
    {"braces", "{0}{1:N0}", "{0} {1} {", "}{9}", "{0} paid {1} of {2:D4} {"},
    {"scripts", "Ольга漢字한글", "狼たち الذئاب", "Добро пожаловать 환영합니다",
     "Привет, 안녕하세요, שלום, こんにちは"},
    {"length", std::string(12, 'W'), std::string(12, 'M'), std::string(40, 'W'), std::string(200, 'W')},
};

struct PlayersWords : Guilds, testing::WithParamInterface<int> {
    // Word for word, on labels that hold them; the screen must have some.
    void expectShown(Ref<Component> screen, std::initializer_list<std::string> texts) {
        settle();
        for (const std::string& text : texts) {
            int labels = 0;
            for (const auto& label : all<Text>(screen)) {
                // A label that reads markup must hold the text in its escaped form, any other the
                // text as it is.
                if (label->text.find(label->markup ? engine::literal(text) : text) == std::string::npos) continue;
                ++labels;
                // Text may be larger than its label only where a FlowText sits on the same node.
                EXPECT_FALSE(label->overflows() && !label->node()->get<FlowText>())
                    << robot::pathOf(label->node()) << ": " << label->text;
            }
            // Without this, a screen that shows none of the text would pass.
            EXPECT_GT(labels, 0) << text << " on " << screen->type().name;
        }
    }
};

TEST_P(PlayersWords, AreShownAsTheyAreInsideTheirRows) {
    const auto& [kind, player, guild, slogan, line] = words[GetParam()];
    robot::enterGuildTab(*this);
    arrange([&](server::Dealing& dealing) {
        server::Guild& own = *guildOf(dealing.server, dealing.player);
        server::Dealing writer{dealing.server, *dealing.server.playerNamed("Leofric")};
        for (server::Player* renamed : {&writer.player, &dealing.player}) renamed->game().set("name", player);
        own.self().set("name", guild);
        own.rows.row("/guild/desc").set("slogan", slogan);
        // substr() counts bytes and could split a letter, but only the 200 plain W's are longer
        // than 120 and get cut.
        own.rows.row("/guild/desc").set("description", line.substr(0, 120));
        robot::fillNews(dealing, player);
        addChat(writer, own, "chat", server::rowOf({{"type", "normal"}, {"msg", line}}));
    });
    quit();
    enterLobby();
    openTab(LobbyTab::social);
    wait(8);

    const auto screen = UIGuild::instance();
    expectShown(screen, {player, guild, slogan, line});
    tap(part("tabs/members"));
    expectShown(screen, {player});
    tap(part("head/manage"));
    expectShown(UIGuild_Management::instance(), {player, guild});
    tapText("GUILD_UI_MEMBERS");
    expectShown(UIGuild_Management::instance(), {player});
    tapText("GUILD_UI_OVERVIEW");
    tapText("GUILD_UI_APPLICANTS");
    expectShown(UIGuild_JoinRequest::instance(), {player});
    tap(all<UIGuild_Members_Item>(UIGuild_JoinRequest::instance()).at(0));
    expectShown(waitFor<UIProfile>(), {player});
    back();
    back();
    tapText("GUILD_UI_EDIT");
    expectShown(waitFor<UIGuild_Info>(), {player, guild});
    back();
    back();

    tap(part("tabs/chat"));
    tap(part("pages/chat/cards"));
    expectShown(waitFor<UIGuild_CardView>(), {player});
    back();
    tap(part("head/gifts"));
    expectShown(waitFor<UIGuild_Gift>(), {player});
    back();
    robot::enterRaid(*this);
    expectShown(UIGuildHunting::instance(), {player, guild});
}
INSTANTIATE_TEST_SUITE_P(, PlayersWords, testing::Range(0, static_cast<int>(std::size(words))),
                         [](const auto& info) { return words[info.param].kind; });

}  // namespace
}  // namespace tarnhold

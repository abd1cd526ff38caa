/*
 * Stages the life of a guild on the server, by writing chat, raid and deck rows and by acting in
 * the name of residents, then leads the client to the screens that show it. joinGuild lets the
 * player in and fills the guild; enterGuildTab does so between two launches, so that the client
 * starts anew with the guild in place. fillNews, enterRaid and openRaidDeck expect a player who is
 * a member already.
 */
#include "robot/GuildLife.h"

#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefGuildMatch.h"
#include "server/game/GameServer.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/guild/raid/UIGuildHuntingDeck.h"
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"

namespace tarnhold::robot {
namespace {

using server::rowOf;

// Lets a resident act on the same server; only the server is taken from the given dealing. The
// name has to belong to a player there.
server::Dealing asResident(server::Dealing& dealing, std::string_view name) {
    return {dealing.server, *dealing.server.playerNamed(name)};
}

void fillChat(server::Dealing& dealing, server::Guild& guild) {
    server::Dealing leofric = asResident(dealing, "Leofric"), hawise = asResident(dealing, "Hawise");
    giveGuildGift(leofric, "tarnhold.ruby.3", 9.99f);
    addChat(leofric, guild, "chat",
            rowOf({{"type", "normal"}, {"msg", "Welcome! The raid is open, so take your tickets to the first road."}}));
    // Eight of ten cards have arrived, so two are missing. That matches wantedCard, which picks a
    // card the player holds at least two of. The banner id comes from the guild's running counter,
    // which keeps it apart from earlier ones.
    guild.rows.add("/guild/cardsupport/request", hawise.player.user_id,
                   rowOf({{"slot_id", hawise.player.user_id},
                          {"user_id", hawise.player.user_id},
                          {"event_time", guild.eventTime(dealing.now())},
                          {"request_sequence", 1},
                          {"request_card_ref_id", wantedCard(dealing)},
                          {"request_card_amount", 10},
                          {"response_card_amount", 8},
                          {"banner_id", ++guild.banners}}));
    addChat(dealing, guild, "chat", rowOf({{"type", "normal"}, {"msg", "Glad to be here."}}));
}

void openGuildRaid(server::Dealing& dealing, server::Guild& guild) {
    const int goal = dealing.server.row<RefGuildMatchRaidSequence>(1).raid_point_goal;
    guild.rows.add("/guild/match/raid", 0,
                   rowOf({{"sequence", 1},
                          {"sequence_max", 2},
                          {"status", GameConst::Guild::RaidStatus::open},
                          {"league_point", 0},
                          {"begin_time", dealing.now()}}));
    const auto& bosses = dealing.server.rows<RefGuildMatchRaidBoss>();
    // The points rise by thirds of the goal, multiplied before dividing so that the third slot
    // reaches it exactly: a goal of 100 gives 33, 66 and 100. Slot 2 gets the last boss of the
    // table and the others the first, so two kinds are on show.
    for (const int slot : {1, 2, 3})
        guild.rows.add("/guild/match/raid/slot", slot,
                       rowOf({{"slot_id", slot},
                              {"raid_slot_id", slot},
                              {"raid_point", goal * slot / 3},
                              {"boss_id", slot == 2 ? bosses.rbegin()->first : bosses.begin()->first}}));
    // The player's own share in the third stage. With raid_reward at 0 the reward is still to be
    // collected.
    guild.rows.add("/guild/match/raid/slot/member", 1,
                   rowOf({{"slot_id", 1},
                          {"user_id", dealing.player.user_id},
                          {"sequence", 1},
                          {"raid_slot_id", 3},
                          {"raid_point", 41'500},
                          {"raid_status", 0},
                          {"raid_reward", 0}}));
}

void saveRaidDeck(server::Dealing& dealing, int slot) {
    server::SyncRow& deck = dealing.player.rows.add("/user/guild/match/raid/deck/slot", slot,
                                                    rowOf({{"slot_id", slot}, {"deck_id", slot}}));
    // place runs along with the cards, so 101 lands in card_ref_id_0 and 302 in card_ref_id_5.
    for (int place = 0; const int card : {101, 102, 103, 204, 205, 302})
        deck.set("card_ref_id_" + std::to_string(place++), card);
}

}  // namespace

// Takes the first card of normal rarity in league 1 that the player holds twice or more, so the
// answer depends on what the player owns at the time of the call.
int wantedCard(server::Dealing& dealing) {
    for (const int card : dealing.server.cardsOfLeague(1))
        if (dealing.server.row<RefActor>(card).rarity == GameConst::RefActor::Rarity::normal &&
            dealing.player.rows.row("/user/card", card).integer("count") >= 2)
            return card;
    throw RobotError("the player has no spare cards");
}

void joinGuild(server::Dealing& dealing, int grade) {
    server::Player& head = *dealing.server.playerNamed("Leofric");
    server::Guild& guild = *guildOf(dealing.server, head);
    // Leofric steps down before the player enters with the top grade, so that the guild does not
    // have two heads.
    if (grade == GameConst::Guild::UserGrade::representation)
        guild.member(head.user_id)->set("grade", GameConst::Guild::UserGrade::vice_representation);
    // Membership comes first, since the player speaks in the chat and has a share in the raid that
    // follow.
    enterGuild(dealing, guild, grade);
    fillChat(dealing, guild);
    openGuildRaid(dealing, guild);
    server::SyncRow& box = renewSupportPack(dealing.server, guild);
    box.set("match_count", box.number("match_count_goal"));
}

void enterGuildTab(Robot& robot, int grade) {
    // A loner has everything but a guild, which leaves joinGuild free to choose the grade.
    robot.enterLobby(Account::loner);
    robot.arrange([grade](server::Dealing& dealing) { joinGuild(dealing, grade); });
    robot.quit();
    robot.enterLobby();
    robot.openTab(LobbyTab::social);
    robot.waitFor<UIGuild>();
    robot.wait(8);  // two polls: the second knows of the gift
}

void fillNews(server::Dealing& dealing, const std::string& name) {
    server::Guild& guild = *guildOf(dealing.server, dealing.player);
    server::Dealing hawise = asResident(dealing, "Hawise"), ingrith = asResident(dealing, "Ingrith"),
                    ailith = asResident(dealing, "Ailith"), solveig = asResident(dealing, "Solveig");
    // Renaming comes before the news, applications and banner, so that these are made from players
    // who already bear the name. Pointers let the loop reach the dealings themselves.
    for (server::Dealing* each : {&hawise, &ingrith, &ailith, &solveig})
        if (!name.empty()) each->player.game().set("name", name);
    for (const char* news : {"promote", "quit_member"}) {
        const JsonObject details = rowOf({{"type", news}, {"common_user_info", userInfoOf(ingrith.player, guild)}});
        addChat(hawise, guild, "notify", rowOf({{"type", news}, {"data_lv2", details}}));
    }
    for (server::Dealing* applicant : {&ailith, &solveig}) applyTo(*applicant, guild);
    addBanner(hawise, guild, {.type = GameConst::Guild::Banner::Type::guildship, .text = "Who comes with me?"},
              rowOf({{"user_hero", hawise.player.game().integer("hero")},
                     {"user_hero_edge", 0},
                     {"user_hero_skin", 0},
                     {"status", GameConst::Guild::GuildshipStatus::create},
                     {"match_type", GameConst::MatchType::guildship_normal},
                     {"map_id", 10}}));
}

void enterRaid(Robot& robot) {
    robot.tapText("GUILD_UI_BATTLES");
    robot.tapText("GUILD_UI_ENTER");
    robot.waitFor<UIGuildHunting>();
}

void openRaidDeck(Robot& robot) {
    // The deck is saved on the server before the raid is entered, and slot 1 is the one for the
    // first stage.
    robot.arrange([](server::Dealing& dealing) { saveRaidDeck(dealing, 1); });
    enterRaid(robot);
    // The reward that joinGuild leaves on the third stage can bring up this window, which would
    // lie over the stages.
    if (UIGuildHuntingRewardAvaliables::isShown()) robot.back();
    robot.tap(UIGuildHunting::instance()->stages.at(0));
    robot.waitFor<UIGuildHuntingDeck>();
}

}  // namespace tarnhold::robot

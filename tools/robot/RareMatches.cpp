/*
 * Opens the way to the raid, to team and casual matches and to watching. For the raid it changes
 * the account on the server, restarts the client and saves a deck; for the two match types it
 * begins a ranked match and alters the client's parameters. Each function waits until the client
 * shows the result, and fails by the robot's waitFor() if it doesn't.
 */
#include "robot/RareMatches.h"

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/flow/LogicBattleWatchContext.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefActor.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "server/game/GameServer.h"
#include "server/game/social/Guild.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold::robot {
namespace {

// Victories open it, as they do for players.
void joinHuntingGuild(server::Dealing& dealing) {
    server::Guild& guild = *guildOf(dealing.server, *dealing.server.playerNamed("Ysolde"));
    enterGuild(dealing, guild, GameConst::Guild::UserGrade::normal);
    // At least one victory is dealt, and then as many as it takes until the guild's raid row says
    // open.
    do winMatch(dealing);
    while (guild.rows.row("/guild/match/raid").integer("status") != GameConst::Guild::RaidStatus::open);
}

// A ranked match that this client alone takes for one of another type.
Ref<MatchClient> playAs(Robot& robot, int match_type) {
    // This setting belongs to the server and stays in force for later matches.
    robot.servers().run([&] { robot.servers().battle().settings().frames_until_ai = 5; });
    const Ref<MatchClient> client = MatchClientFactory::getSingleton()->create1v1(userData().game_data()->hero);
    // Changed before another frame runs, so the client still works with these values when it goes
    // on.
    client->getCreateParam().put(MatchClientConst::Param::match_type, match_type);
    client->getCreateParam().put(MatchClientConst::Param::sync_worker_type,
                                 LogicMatchConst::SyncWorkerType::singleplay);
    // A room alone isn't enough: past frame 10 the simulation is known to be advancing.
    robot.waitFor(
        "the battle", [=] { return client->getLogicMatchRoom() && client->getLogicMatchRoom()->getFrame() > 10; }, 120);
    return client;
}

}  // namespace

void openRaid(Robot& robot) {
    std::vector<int> deck;
    robot.arrange([&](server::Dealing& dealing) {
        joinHuntingGuild(dealing);
        // Only character cards go into the deck. They are collected here because the server's rows
        // are at hand only inside this step.
        for (const auto& [id, card] : dealing.player.rows.table("/user/card"))
            if (dealing.server.row<RefActor>(static_cast<int>(id)).type == Const::ActorType_Character)
                deck.push_back(static_cast<int>(id));
    });
    // Brings the list to the exact size of a deck: surplus cards are cut, and missing ones would
    // be filled up with 0.
    deck.resize(GuildHuntingSystem::Deck().size());
    // A fresh start makes the client load the account with its new guild.
    robot.quit();
    robot.enterLobby();
    // The deck goes into slot 1, the same slot that the wait below checks.
    HttpClient::Guild_Match_Raid_Deck_Save(1, deck,
                                           [](const MsgPackMessage& answer) { userData().PostProcess(answer); });
    GuildHuntingSystem::RefreshGuildHunting(true, [] {});
    robot.waitFor("the raid", [] { return GuildHuntingSystem::is_open() && GuildHuntingSystem::IsValidDeck(1); });
    robot.settle();
}

Ref<MatchClient> playTeamMatch(Robot& robot) {
    return playAs(robot, GameConst::MatchType::team_3v3);
}

Ref<MatchClient> playCasualMatch(Robot& robot) {
    return playAs(robot, GameConst::MatchType::casual);
}

Shared<LogicBattleWatchContext> findToWatch(Robot& robot, std::int64_t match_id) {
    Shared<LogicBattleWatchContext> context;
    // The answer arrives in a later frame and writes to the local variable, which lives on because
    // waitFor() keeps this function from returning. Its "data" is JSON text inside the packed
    // message, so it is parsed separately.
    HttpClient::BattleWatch_Find(match_id, [&](const MsgPackMessage& answer) {
        context = LogicBattleWatchContext::create(JsonObject(answer.get("data").get<std::string>()));
    });
    robot.waitFor("the match's description", [&] { return context != nullptr; });
    return context;
}

}  // namespace tarnhold::robot

/*
 * Turns a new player of the game server into a ready-made account, partly by writing its rows and
 * partly through the server's own reward, match and guild functions. prepare stops early for the
 * simpler kinds, so each later kind builds on the ones before it. The climb comes before the
 * cards, because the cards are picked by the league the player is in by then.
 */
#include "robot/Accounts.h"

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "server/game/GameServer.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"
#include "server/game/social/Profiles.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::robot {

void winMatch(server::Dealing& dealing) {
    const int user_id = dealing.player.user_id;
    server::PlayedMatch match{GameConst::MatchType::ranked, server::PlayedMatch::won};
    // At the ten logic frames a second that matches run at, this is a match of three minutes.
    match.frames = 1800;
    match.own = dealing.server.player(user_id, match.match_type, dealing.player.game().integer("hero"));
    dealing.server.matchEnded(user_id, match);
}

namespace {

namespace Reward = GameConst::RewardType;

// Wins matches until the points are reached, so the last win may overshoot the goal. The loop
// relies on each win adding points.
void climbTo(server::Dealing& dealing, int points) {
    while (dealing.player.points() < points) winMatch(dealing);
    // So many victories in a row would earn a picture, and the player would enter the lobby to mail about it.
    dealing.player.rows.row("/user/honor/player/icon/mission", static_cast<int>(server::IconMission::streak))
        .set("count", 0);
    const int hero = dealing.player.game().integer("hero");
    // These 27 go in before the results that leave the player on a streak; swapped, they would be
    // counted last.
    countResults(dealing.player, GameConst::MatchType::ranked, hero, 0, 27);
    countResults(dealing.player, GameConst::MatchType::ranked, hero, 2, 0);  // the player is on a streak
}

// The rarer a card, the less far it has come. Some have the copies for their next level.
void collectCards(server::Dealing& dealing) {
    using namespace GameConst::RefActor;
    std::map<int, int> highest{{Rarity::normal, 6}, {Rarity::rare, 5}, {Rarity::unique, 3}};
    for (const int id : dealing.server.cardsOfLeague(dealing.player.league())) {
        if (dealing.server.isHero(id)) {
            grant(dealing, {Reward::card, id, 1});
            continue;
        }
        // A normal card with id 101 gets level 6 - 2 = 4, and 102 gets 6 - 0 = 6. A rarity missing
        // from the map counts as 0 there, and max lifts it to level 1.
        const int rarity = dealing.server.row<RefActor>(id).rarity, level = std::max(1, highest[rarity] - id % 3);
        const auto& next = dealing.server.row<RefActorUpgrade>(RefActorUpgrade::MakeKey(rarity, level + 1));
        // The copies are 0 to 11 tenths of the next level's cost, plus one. Card 101 gives 707 %
        // 12 = 11, enough to upgrade; card 102 gives 714 % 12 = 6, which usually is not.
        grant(dealing, {Reward::card, id, 1 + next.card_cost * (id * 7 % 12) / 10});
        dealing.player.rows.row("/user/card", id).set("level", level);
    }
    grant(dealing, {Reward::castle_exp, 0, 1'250});
}

void dressUp(server::Dealing& dealing) {
    dealing.player.game().set("player_icon", 4);
    for (const int emoticon : {7, 8}) grant(dealing, {Reward::emoticon, emoticon, 1});
    // The first pair spells out its type, and the braces after it take theirs from it.
    for (const auto& [skill, level] : {std::pair(1, 2), {2, 1}, {5, 2}, {6, 1}})
        dealing.player.rows.add("/user/skill", skill,
                                server::rowOf({{"slot_id", skill}, {"ref_id", skill}, {"level", level}}));
}

void playSeason(server::Dealing& dealing) {
    std::vector<int> played = dealing.server.cardsOfLeague(2);
    std::erase_if(played,
                  [&](int card) { return dealing.server.row<RefActor>(card).type == GameConst::RefActor::Type::hero; });
    recordPlay(dealing, runningSeason(dealing.server),
               {.hero_kills = 52, .mine_kills = 37, .tier2_frame = 640, .tier3_frame = 1420, .cards = played});
}

}  // namespace

void prepare(server::Dealing& dealing, Account account) {
    if (account == Account::first_start) return;
    dealing.player.rows.row("/user/tutorial").set("step_seq", -1);
    // Id 1001 gives 1 and the plain name; id 1002 gives 2 and "Corvane2", so several robots on one
    // server stay apart.
    const int number = dealing.player.user_id - 1000;  // the first player who logs in has the id 1001
    dealing.player.game().set("name", number > 1 ? "Corvane" + std::to_string(number) : "Aldith");
    if (account == Account::beginner) return;

    climbTo(dealing, 1150);
    collectCards(dealing);
    dressUp(dealing);
    playSeason(dealing);
    grant(dealing, {Reward::gold, 0, 50'000});
    grant(dealing, {Reward::cash, 0, 5'000});
    if (account == Account::loner) return;

    server::Player& head = *dealing.server.playerNamed("Leofric");
    enterGuild(dealing, *guildOf(dealing.server, head), GameConst::Guild::UserGrade::normal);
    // Has to stay last, so that mail from the steps above goes too. A loner has returned by now
    // and keeps its mail.
    dealing.player.rows.table("/user/mail").clear();  // that was weeks ago
}

}  // namespace tarnhold::robot

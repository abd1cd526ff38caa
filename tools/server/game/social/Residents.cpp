/*
 * Turns a list of names, points and guilds into accounts that look as if somebody played them.
 * settleResidents makes the accounts first, then gives them a closed season -1, their guilds and a
 * running season 0, in that order. Later changes come from two sides: a hook for new days
 * refreshes when they were last connected, and the code that closes seasons calls playAsResidents
 * for the next one. The draws come from generators seeded with a constant, the day or the season.
 */
#include "server/game/social/Residents.h"

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefLeague.h"
#include "server/game/Rewards.h"
#include "server/game/player/League.h"
#include "server/game/social/Profiles.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {
namespace {

// Residents get the ids from 101 up to 1000 in the order of their list. A list of more than 900
// would run into the ids that isResident takes for real players.
constexpr int first_resident_id = 101, first_real_id = 1001;

// Heroes have no tier, nor has the spell that is in every hand.
std::vector<int> cardsToChoose(GameServer& server, int league) {
    std::vector<int> cards = server.cardsOfLeague(league);
    std::erase_if(cards, [&](int id) { return server.row<RefActor>(id).tier == 0; });
    return cards;
}

// The matches that have brought a resident to these points, and the cards that were used on the way.
void playSeason(Dealing& dealing, int season, int points, PrivateRandom& luck) {
    // Goes first, as the loop below runs up to the league that the player is in after this move.
    moveTo(dealing, points);
    // 2000 points give 50 wins and 1 to 8 more. The upper bound of Next is excluded. With 55 wins
    // there are 57 to 112 matches, so at least two are defeats.
    const int hero = dealing.player.game().integer("hero"), wins = points / 40 + luck.Next(1, 9);
    const int matches = wins + luck.Next(2, wins + 3);
    // Braces are evaluated from left to right, so the draws keep their order. The kills are tenths
    // per match: 60 matches with a draw of 15 make 90.
    SeasonPlay play{matches,
                    matches * luck.Next(1500, 2600),
                    hero,
                    wins,
                    matches * luck.Next(8, 25) / 10,
                    matches * luck.Next(5, 20) / 10,
                    luck.Next(450, 800),
                    luck.Next(1100, 1700)};
    countResults(dealing.player, GameConst::MatchType::ranked, hero, wins, matches - wins);
    // A resident in league 3 has come through leagues 1 and 2 as well, so picks are counted there
    // too and 24 cards are recorded. A slot may draw a card that another has drawn, and a league
    // without cards makes at() throw.
    for (int league = 1; league <= dealing.player.league(); ++league) {
        const std::vector<int> cards = cardsToChoose(dealing.server, league);
        countPick(dealing.server, season, league, hero, luck.Next(10, 30));
        for (int slot = 0; slot < 8; ++slot) {
            play.cards.push_back(cards.at(luck.Next(0, static_cast<int>(cards.size()))));
            countPick(dealing.server, season, league, play.cards.back(), luck.Next(5, 25));
        }
    }
    // Comes after the loop, which fills play.cards.
    recordPlay(dealing, season, play);
}

void lookIn(Dealing& dealing, PrivateRandom& luck) {
    // From 5 minutes to just under 50 hours ago.
    dealing.player.last_seen = dealing.now() - luck.Next(5, 3000) * Clock::minute;
    dealing.player.rows.row("/user/system").set("latest_login", dealing.player.last_seen);
}

void moveIn(Dealing& dealing, const JsonObject& resident, PrivateRandom& luck) {
    SyncRow& game = dealing.player.game();
    game.set("name", resident.getString("name"));
    for (const char* country : {"cc", "user_cc"}) game.set(country, resident.getString("cc"));
    for (const char* part : {"hero", "castle_level", "player_icon", "name_tag"})
        game.set(part, resident.getInteger(part));
    dealing.server.addCard(dealing.player, resident.getInteger("hero"), 0);
    dealing.player.rows.row("/user/tutorial").set("step_seq", -1);
    lookIn(dealing, luck);
}

// Its first member leads it, the second is the deputy.
void foundGuildOfResidents(GameServer& server, const JsonObject& terms) {
    using namespace GameConst::Guild::UserGrade;
    Guild& guild = makeGuild(server, terms.getString("name"));
    for (const char* part : {"icon", "background"}) guild.self().set(part, terms.getInteger(part));
    for (const char* part : {"cc", "slogan", "description"})
        guild.rows.row("/guild/desc").set(part, terms.getString(part));
    for (const char* part : {"recruitment_type", "join_min_cp"})
        guild.rows.row("/guild/setting").set(part, terms.getInteger(part));
    const JsonArray names = terms.getJsonArray("members");
    for (int at = 0; at < names.size(); ++at) {
        // Members are found by name, so moveIn must have named the residents before. An unknown
        // name ends the settling with an exception.
        Player* member = server.playerNamed(names.getString(at));
        if (!member) throw FormatError("no resident is named " + names.getString(at));
        Dealing dealing{server, *member};
        enterGuild(dealing, guild, at == 0 ? representation : at == 1 ? vice_representation : normal);
    }
}

}  // namespace

void settleResidents(GameServer& server, const JsonObject& residents) {
    PrivateRandom luck(7);  // the server's own draws stay what they are without residents
    const JsonArray players = residents.getJsonArray("players"), guilds = residents.getJsonArray("guilds");
    const auto eachResident = [&](const auto& step) {
        for (int at = 0; at < players.size(); ++at) {
            // The entry at index 2 belongs to id 103. The pointer is followed without a check
            // because the accounts are made below, before the first step runs.
            Dealing dealing{server, *server.player(first_resident_id + at)};
            step(dealing, players.getJsonObject(at));
        }
    };
    for (int at = 0; at < players.size(); ++at) server.makePlayer(first_resident_id + at);
    eachResident([&](Dealing& dealing, const JsonObject& resident) {
        moveIn(dealing, resident, luck);
        playSeason(dealing, -1, resident.getInteger("last_season"), luck);
    });
    // Waits for the names that moveIn sets.
    for (int at = 0; at < guilds.size(); ++at) foundGuildOfResidents(server, guilds.getJsonObject(at));
    // closeSeason copies each player's rank into their result, so the ranks must be up to date
    // before it.
    rankTopLeague(server);
    closeSeason(server, -1);
    // Only now, as closing a season resets the points that playSeason would have set.
    eachResident([&](Dealing& dealing, const JsonObject& resident) {
        playSeason(dealing, 0, resident.getInteger("points"), luck);
    });
    rankTopLeague(server);
}

bool isResident(const Player& player) {
    return player.user_id >= first_resident_id && player.user_id < first_real_id;
}

void addResidents(GameServer& server) {
    server.on_new_day.push_back([](Dealing& visitor) {
        // With the day as seed, a second visitor on the same day starts the same sequence of
        // draws, though counted back from a later moment.
        PrivateRandom luck(visitor.server.clock.today());
        for (auto& [id, player] : visitor.server.players()) {
            Dealing resident{visitor.server, player};
            if (isResident(player) && &player != &visitor.player) lookIn(resident, luck);
        }
    });
}

void playAsResidents(GameServer& server, int season) {
    PrivateRandom luck(season);
    for (auto& [id, resident] : server.players()) {
        if (!isResident(resident)) continue;
        Dealing dealing{server, resident};
        // A last result of 1500 and a draw of 104 make 1560 points. The result is read before
        // playSeason adds the row of the new season, which has 0 points until that season is
        // closed.
        playSeason(dealing, season, lastResultOf(resident) * luck.Next(90, 111) / 100, luck);
    }
    rankTopLeague(server);
}

}  // namespace tarnhold::server

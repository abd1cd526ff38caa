#include "robot/League.h"

#include <ranges>

#include "robot/Match.h"
#include "robot/RareMatches.h"
#include "server/game/GameServer.h"
#include "server/game/player/League.h"
#include "server/game/social/Profiles.h"
#include "server/game/social/Seasons.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/league/logs/ProfileBattleLogItem_1v1.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "ui/lobby/main/UIAccount.h"
#include "userdata/UserDataManager.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/history/UserMatchLogManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/progress/SeasonInfoManager.h"

namespace tarnhold::robot {
void standAt(Robot& robot, int points) {
    robot.arrange([&](server::Dealing& dealing) {
        moveTo(dealing, points);
        rankTopLeague(dealing.server);
    });
    userData().league()->UpdateLeagueID();
}

void endSeason(Robot& robot) {
    robot.pass(TimeSpan::fromMilliseconds(server::Clock::month));
    robot.waitFor<UISeasonEnd>();
    robot.wait(1.2);
}

void playAndOpenLog(Robot& robot, double seconds) {
    {
        Match match(robot, GameConst::MatchType::ranked);
        if (seconds > 0) {
            match.playOn(seconds);
        } else {
            match.play(match.unlockUnit(), {12, 10});
            robot.wait(2);
        }
        match.end();
    }
    robot.closeGreetings();
    robot.tap(UIAccount::instance()->btn_profile);
    robot.tapText("PROFILE_TAB_BATTLES");
    robot.tap(Robot::all<ProfileBattleLogItem_1v1>(UIProfile::instance()).at(0));
}

Shared<UserMatchLog4> fetchLastLog(Robot& robot) {
    Shared<UserMatchLog4> last;
    UserMatchLogManager::instance()->queryMatchLog(userData().game_data()->user_id, 0,
                                                   [&](const UserMatchLogs& logs) { last = logs.at(0); });
    robot.waitFor("the log", [&] { return last != nullptr; });
    fetchReplay(last, [](bool) {});
    robot.waitFor("the recording", [&] { return last->replay_data != nullptr; });
    return last;
}

void openTeamStatistics(Robot& robot, double seconds) {
    {
        Match match(robot, playTeamMatch(robot));
        match.playOn(seconds);
        match.end();
    }
    robot.wait(6);  // the banners of quests go by
    UIBattleStatistics::open(fetchLastLog(robot));
    robot.settle();
}

void endChallengeSeason(Robot& robot) {
    constexpr int last_season = 2, hero = 1000, type = GameConst::Season::Type::ChallengeMode;
    robot.arrange([=](server::Dealing& dealing) {
        const int slot = UserSeasonProfile::makeSlotId(last_season, type);
        JsonObject snapshot = server::rowOf({{"challenge.time", 3120}, {"common.rank", 12}});
        snapshot.put("challenge.hero", server::rowOf({{"actor", hero}, {"edge", 3}}));
        JsonArray deck;
        deck.add(server::Cell(hero).value);
        for (const int card : dealing.server.cardsOfLeague(1) | std::views::take(6)) deck.add(server::Cell(card).value);
        snapshot.put("challenge.deckList", deck);
        dealing.player.rows.add("/user/season/profile", slot,
                                server::rowOf({{"slot_id", slot},
                                               {"user_id", dealing.player.user_id},
                                               {"type", type},
                                               {"year", 2026},
                                               {"seq", 1},
                                               {"snapshot", snapshot.encode()}}));
    });
    UISeasonEndChallenge::instance()->Show();
    robot.waitFor<UISeasonEndChallenge>();
}

}  // namespace tarnhold::robot

/*
 * Sets up what surrounds matches: league points, the end of a season, challenge results, and the
 * logs and statistics of matches played. Points and challenge results are put straight on the
 * server, while logs need a match that really runs, since its recording is fetched afterwards.
 */
#include "robot/League.h"

#include "engine/widgets/Button.h"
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
    // The server has moved the player, and the client now works out its league id again to agree.
    userData().league()->UpdateLeagueID();
}

void endSeason(Robot& robot) {
    robot.pass(TimeSpan::fromMilliseconds(server::Clock::month));
    robot.waitFor<UISeasonEnd>();
    robot.wait(1.2);
}

void playAndOpenLog(Robot& robot, double seconds) {
    {
        // The inner block ends the Match object's life before the profile is opened.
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
    // Both callbacks write to or watch this local, so the function must not return before the
    // waits are over. The log has to arrive first, as its recording is fetched into it.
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

void playChallenge(Robot& robot) {
    robot.arrange([](server::Dealing& dealing) {
        // 3120 frames at ten a second are 312 seconds, or 5:12.
        server::PlayedMatch match{.match_type = GameConst::MatchType::challenge, .match_id = 1, .frames = 3120};
        match.own.array_deck.push_back(makeShared<BattleCardItem>(1000, 1, 0));
        for (const int card : {100, 101, 102, 103, 104, 105})
            match.own.array_deck.push_back(makeShared<BattleCardItem>(card, 1, 0));
        MatchEndSecondAckMember ack;
        // Calls the match-end handlers one by one instead of going through matchEnded; what they
        // write into ack is dropped.
        for (const auto& field : dealing.server.on_match_end) field(dealing, match, ack);
    });
}

void endChallengeSeason(Robot& robot) {
    // The challenge has to be on record before the month passes, so that the season's end has
    // something to tell of it.
    playChallenge(robot);
    endSeason(robot);
    UISeasonEnd::instance()->is_product = false;
    // The season's own screen is hidden by code, not tapped away, and the challenge's screen is
    // awaited after it.
    UISeasonEnd::instance()->Hide();
    robot.waitFor<UISeasonEndChallenge>();
}

}  // namespace tarnhold::robot

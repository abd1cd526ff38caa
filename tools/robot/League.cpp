#include "robot/League.h"

#include "robot/Match.h"
#include "server/game/player/League.h"
#include "server/game/social/Profiles.h"
#include "server/game/social/Seasons.h"
#include "ui/league/logs/ProfileBattleLogItem_1v1.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/main/UIAccount.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"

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

void playAndOpenLog(Robot& robot) {
    {
        Match match(robot, GameConst::MatchType::ranked);
        match.play(match.unlockUnit(), {12, 10});
        robot.wait(2);
        match.end();
    }
    robot.closeGreetings();
    robot.tap(UIAccount::instance()->btn_profile);
    robot.tapText("PROFILE_TAB_BATTLES");
    robot.tap(Robot::all<ProfileBattleLogItem_1v1>(UIProfile::instance()).at(0));
}

}  // namespace tarnhold::robot

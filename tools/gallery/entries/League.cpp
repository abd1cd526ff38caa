#include "robot/League.h"
#include "gallery/Gallery.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/UIBattleLogSeeker.h"
#include "ui/league/logs/UIBattleWatchDev.h"
#include "ui/league/logs/UIHeroWinComplete.h"
#include "ui/league/profile/UIHonorShop.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfileEdit.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/league/ranking/UICardStatistics.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/road/UIBattleFieldInfo.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/road/UIReward_League_Info.h"
#include "ui/league/road/UISelectMilestone.h"
#include "ui/league/road/UIVictoryRewardInfo.h"
#include "ui/league/season/UIPenaltyGuardInfo.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/league/season/UISeasonRecord.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "ui/league/statistics/UIBattleStatisticsPopup.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold::gallery {
namespace {

void addRoad(Entries& entries) {
    entries.add<UILeagueMilestones>();
    entries.alsoShows({"LeagueIconManager"});
    entries.add("UILeagueMilestones.league", [](Robot& robot) {
        UILeagueMilestones::instance()->ShowTargetPoint(1650);
        robot.settle();
        robot.drag(UILeagueMilestones::instance()->node(), {0, 300});
    });
    entries.add("UILeagueMilestones.top", [](Robot& robot) {
        standAt(robot, 3500);
        UILeagueMilestones::instance()->ShowTargetPoint(-1);
    });
    entries.add("UISelectMilestone", [](Robot&) {
        UISelectMilestone::instance()->Show(userData().getMilestoneRewardInfo(700), [](int) {});
        UISelectMilestone::instance()->OnBtnSelect(1);
    });
    entries.add("UIReward_League_Info", [](Robot&) { UIReward_League_Info::instance()->Show(6); });
    entries.add("UIVictoryRewardInfo", [](Robot&) { UIVictoryRewardInfo::instance()->ShowVictoryReward(6); });
    entries.add("UIBattleFieldInfo", [](Robot&) { UIBattleFieldInfo::instance()->ShowLeagueID(3); });
    entries.add<UIPenaltyGuardInfo>();
}

void addSeasonEnds(Entries& entries) {
    const auto promote = [](Robot& robot) {
        UIRankUp::instance()->RankupTestByEditor(5);
        robot.wait(1.5);
    };
    entries.add("UIRankUp", promote);
    entries.add("UIRankUp.unlocks", [=](Robot& robot) {
        promote(robot);
        UIRankUp::instance()->OnBtnScreen();
        robot.wait(1.5);
    });
    entries.add("UISeasonEnd", robot::endSeason);
    entries.add("UISeasonEnd.chest", [](Robot& robot) {
        endSeason(robot);
        for (int page = 0; page < 2; ++page) {
            UISeasonEnd::instance()->OnBtnScreen();
            robot.wait(1.5);
        }
    });
    entries.add<UISeasonEndChallenge>();
    entries.add<UISeasonReward_Info>();
    entries.add("UIHeroWinComplete", [](Robot& robot) {
        const auto change = makeShared<UserHonorHeroEdge>();
        change->hero_ref_id = 1000, change->prev_level = 2, change->level = 3;
        UIHeroWinComplete::instance()->Setup({change});
        UIHeroWinComplete::instance()->ShowHeroWinComplete();
        robot.wait(2);
    });
}

// The profile of the best resident, with his seasons.
Shared<Profile> fetchResident(Robot& robot) {
    UIProfile::open(101);
    robot.settle();
    robot.tapText("PROFILE_TAB_SEASONS");
    return UIProfile::instance()->profile;
}

void addProfiles(Entries& entries) {
    entries.add("UIProfile", [](Robot&) { UIProfile::open(league::ownId()); });
    entries.add("UIProfile.seasons", fetchResident);
    entries.add("UIProfile.bests", [](Robot& robot) {
        fetchResident(robot);
        robot.tapText("PROFILE_TAB_BESTS");
    });
    entries.add("UIProfile_CardInfo", [](Robot& robot) { UIProfile_CardInfo::instance()->Show(fetchResident(robot)); });
    entries.add("UISeasonRecord_Base",
                [](Robot& robot) { UISeasonRecord_Base::instance()->Show(fetchResident(robot)); });
    entries.alsoShows({"UISeasonRecord"});
    entries.add<UIProfileEdit>();
    for (const auto& [name, page] : {std::pair{"UIProfileEdit.icon", 1}, {"UIProfileEdit.name", 2}})
        entries.add(name, [page](Robot&) {
            UIProfileEdit::instance()->Show();
            UIProfileEdit::instance()->OnBtnTab(page);
        });
    entries.add<UIHonorShop>();
    entries.add("UIRanking2", [](Robot&) { UIRanking2::instance()->Show(0, 0); });
    entries.add("UIRanking2.guilds", [](Robot&) { UIRanking2::instance()->Show(1, 0); });
    entries.add("UICardStatistics", [](Robot& robot) {
        UICardStatistics::instance()->ShowCardStatistics();
        robot.waitFor<UICardStatistics>();
    });
}

void addBattleLogs(Entries& entries) {
    const auto behind = [](const char* button) {
        return [button](Robot& robot) {
            playAndOpenLog(robot);
            robot.tapText(button);
        };
    };
    entries.add("UIProfile.battles", robot::playAndOpenLog);
    entries.add("UIBattleRuneLog", behind("LOG_RUNES"));
    entries.add("UIBattleStatistics", behind("LOG_STATISTICS"));
    entries.add("UIBattleStatisticsPopup", [=](Robot& robot) {
        behind("LOG_STATISTICS")(robot);
        UIBattleStatistics::instance()->showPopup(UIBattleStatisticsPopup::place_of_using_mana);
    });
    entries.add("UIBattleLogSeeker", [](Robot& robot) {
        playAndOpenLog(robot);
        UIProfile::instance()->OnBtnClose();
        UIBattleLogSeeker::instance()->SearchDirect(league::ownId(), 0);
    });
    entries.add<UIBattleWatchDev>();
}

}  // namespace

void addLeague(Entries& entries) {
    addRoad(entries);
    addSeasonEnds(entries);
    addProfiles(entries);
    addBattleLogs(entries);
}

}  // namespace tarnhold::gallery

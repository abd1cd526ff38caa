/*
 * Registers the gallery entries for the league road, season ends, profiles, rankings, battle logs
 * and statistics. Many need something to have happened first, so their steps end a season, open a
 * resident's profile or play a match before they look at the screen. Steps with a common start
 * share it as a function or as a lambda that the entry copies. Rows that belong to no screen of
 * their own are copied from templates onto a board, and two entries, added by addRows, show them
 * all.
 */
#include "robot/League.h"
#include "gallery/Gallery.h"
#include "refdata/battle/RefMatchMap.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/framework/base/UIOverlay.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/UIBattleLogSeeker.h"
#include "ui/league/logs/UIBattleLog_Item_Player.h"
#include "ui/league/logs/UIBattleWatchDev.h"
#include "ui/league/logs/UIHeroWinComplete.h"
#include "ui/league/logs/UIMail_BattleLog_Item.h"
#include "ui/league/logs/UISocial_ChatItem_Replay.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/profile/UIAchievement_Item.h"
#include "ui/league/profile/UIHonorShop.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfileEdit.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/league/ranking/UICardStatistics.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/ranking/UIRankingPageBase.h"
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
#include "ui/league/statistics/StatisticsGraphs.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "ui/league/statistics/UIBattleStatisticsPopup.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/matches/TrophyDataManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold::gallery {
namespace {

void addRoad(Entries& entries) {
    entries.add<UILeagueMilestones>();
    entries.alsoShows({"LeagueIconManager"});
    // The road is first brought to 1650 points and left to settle; dragging while it still moves
    // would give a different picture from run to run.
    entries.add("UILeagueMilestones.league", [](Robot& robot) {
        UILeagueMilestones::instance()->ShowTargetPoint(1650);
        robot.settle();
        robot.drag(UILeagueMilestones::instance()->node(), {0, 300});
    });
    // The player is put at 3500 before the road is opened, so that it is already drawn from that
    // standing.
    entries.add("UILeagueMilestones.top", [](Robot& robot) {
        standAt(robot, 3500);
        UILeagueMilestones::instance()->ShowTargetPoint(-1);
    });
    // The callback is empty, so the choice made by OnBtnSelect(1) has no effect outside this
    // screen.
    entries.add("UISelectMilestone", [](Robot&) {
        UISelectMilestone::instance()->Show(userData().getMilestoneRewardInfo(700), [](int) {});
        UISelectMilestone::instance()->OnBtnSelect(1);
    });
    entries.add("UIReward_League_Info", [](Robot&) { UIReward_League_Info::instance()->Show(6); });
    entries.add("UIVictoryRewardInfo", [](Robot&) { UIVictoryRewardInfo::instance()->ShowVictoryReward(6); });
    entries.add("UIBattleFieldInfo", [](Robot&) { UIBattleFieldInfo::instance()->ShowLeagueID(1); });
    entries.add<UIPenaltyGuardInfo>();
}

void addSeasonEnds(Entries& entries) {
    // Waits at the end because UIRankUp.unlocks goes on from here and presses the screen, which
    // should have finished its first part by then.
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
    // Two presses, each followed by a wait, lead from the first page to the chest. Without the
    // waits the second press could fall into the animation of the first.
    entries.add("UISeasonEnd.chest", [](Robot& robot) {
        endSeason(robot);
        for (int page = 0; page < 2; ++page) {
            UISeasonEnd::instance()->OnBtnScreen();
            robot.wait(1.5);
        }
    });
    entries.add("UISeasonEndChallenge", robot::endChallengeSeason);
    // Shows the same screen without ending a challenge season first, so this is how it looks with
    // no result to tell.
    entries.add("UISeasonEndChallenge.without", [](Robot& robot) {
        UISeasonEndChallenge::instance()->Show();
        robot.waitFor<UISeasonEndChallenge>();
    });
    entries.add("UISeasonReward_Info", [](Robot&) { UISeasonReward_Info::instance()->ShowTargetLeague(5); });
    // The change is made up by hand: hero 1000 goes from level 2 to 3. Setup takes a list, here
    // with this one change, and must come before the screen is shown.
    entries.add("UIHeroWinComplete", [](Robot& robot) {
        const auto change = makeShared<UserHonorHeroEdge>();
        change->hero_ref_id = 1000;
        change->prev_level = 2;
        change->level = 3;
        UIHeroWinComplete::instance()->Setup({change});
        UIHeroWinComplete::instance()->ShowHeroWinComplete();
        robot.wait(2);
    });
}

// The profile of the best resident, with their seasons.
Shared<Profile> fetchResident(Robot& robot) {
    // Opens the profile, waits for it to settle and then taps the seasons tab, so callers get both
    // the data and a screen left on that tab. The settling matters: the profile is read from the
    // screen at the end, once it has been loaded.
    UIProfile::open(101);
    robot.settle();
    robot.tapText("PROFILE_TAB_SEASONS");
    return UIProfile::instance()->profile;
}

void addProfiles(Entries& entries) {
    entries.add("UIProfile", [](Robot&) { UIProfile::open(league::ownId()); });
    // Added as a step for the screen it leaves open; the profile it returns is dropped.
    entries.add("UIProfile.seasons", fetchResident);
    entries.add("UIProfile.bests", [](Robot& robot) {
        fetchResident(robot);
        robot.tapText("PROFILE_TAB_BESTS");
    });
    // The argument is worked out before Show is called, so the profile is open and loaded by then.
    entries.add("UIProfile_CardInfo", [](Robot& robot) { UIProfile_CardInfo::instance()->Show(fetchResident(robot)); });
    // Both show a card the player need not own, made by displayCard from its id and the level 4.
    for (const auto& [name, card] :
         {std::pair{"UICardInfo.hero_of_another", 1001}, {"UICardInfo.card_of_another", 101}})
        entries.add(name, [card](Robot&) {
            UICardInfo::instance()->ShowOfAnother(collection::displayCard(card, 4, GameConst::RefActor::State::normal));
        });
    entries.add("UISeasonRecord_Base",
                [](Robot& robot) { UISeasonRecord_Base::instance()->Show(fetchResident(robot)); });
    entries.alsoShows({"UISeasonRecord"});
    entries.add<UIProfileEdit>();
    // Show comes before OnBtnTab, so that the page is chosen on a screen that is already open.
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
    // Takes a button and returns a step, so the outer brackets only choose what to tap later. The
    // button is kept as a bare pointer, which holds as long as it is given string literals, as it
    // is here.
    const auto playAndLook = [](const char* button) {
        return [button](Robot& robot) {
            playAndOpenLog(robot, 200);
            robot.tapText(button);
        };
    };
    entries.add("UIProfile.battles", [](Robot& robot) { playAndOpenLog(robot, 100); });
    entries.add("UIBattleRuneLog", playAndLook("LOG_RUNES"));
    entries.add("UIBattleStatistics", playAndLook("LOG_STATISTICS"));
    entries.add("UIBattleStatistics.more", [=](Robot& robot) {
        // The first brackets make the step and the second run it. The drag then brings the lower
        // part of the statistics into view.
        playAndLook("LOG_STATISTICS")(robot);
        robot.drag(UIBattleStatistics::instance()->rt_viewport, {0, 420});
    });
    const auto lookAtTeams = [](Robot& robot) { openTeamStatistics(robot, 150); };
    entries.add("UIBattleStatistics.teams", lookAtTeams);
    // The pages are values of the popup's own enum. The team statistics are opened first, since
    // the popup is called up from that screen.
    for (const auto& [name, page] : {std::pair{"UIBattleStatisticsPopup", UIBattleStatisticsPopup::kill_count},
                                     {"UIBattleStatisticsPopup.mana", UIBattleStatisticsPopup::using_mana},
                                     {"UIBattleStatisticsPopup.places", UIBattleStatisticsPopup::place_of_using_mana}})
        entries.add(name, [=](Robot& robot) {
            lookAtTeams(robot);
            UIBattleStatistics::instance()->showPopup(page);
        });
    // The profile is closed before the search starts, so it doesn't lie over the result.
    entries.add("UIBattleLogSeeker", [](Robot& robot) {
        playAndOpenLog(robot);
        UIProfile::instance()->OnBtnClose();
        UIBattleLogSeeker::instance()->SearchDirect(league::ownId(), 0);
    });
    entries.add<UIBattleWatchDev>();
}

// Rows that no screen shows lie on a board over the lobby.
Ref<Node> layBoard() {
    // The board is hung beside the main screen, under the same parent, and raised to the level of
    // boxes. Its image is fully opaque, so the lobby doesn't show through behind the rows.
    const Ref<Node> board = Node::make("board");
    board->setParent(UIMain::instance()->node()->parent());
    putOnTop(*board, TopOrder::boxes);
    board->add<Image>()->color = {0.12f, 0.14f, 0.22f, 1};
    return board;
}

// Copies the named template onto the board, moves it and returns the part of type T. The callers
// use that at once without a check, so the template must carry a T. The type can't be worked out
// from the arguments and is always written out.
template <class T>
Ref<T> place(Ref<Node> board, const std::string& name, Float2 where) {
    const Ref<Node> row = copyTemplate(name, board);
    row->setAnchoredPosition(where);
    return row->get<T>();
}

void layOutLogs(Robot& robot) {
    playAndOpenLog(robot, 100);
    // Needs the match that playAndOpenLog has just played. This one log feeds all four rows below,
    // so they agree with each other.
    const auto log = fetchLastLog(robot);
    const Ref<Node> board = layBoard();
    place<UIMail_BattleLog_Item>(board, "mail_log_row", {0, 240})->Setup(log, true, true);

    // A chat message made by hand around the same log, with only a sender and a text added. It is
    // turned into a GuildMessage pointer for Setup, which takes all kinds of messages that way.
    const auto message = makeShared<GuildMessageReplay>();
    message->user_match_log = log;
    message->ack_user.user_name = "Hawise";
    message->msg = "Look at this one!";
    const auto shared = place<UISocial_ChatItem_Replay>(board, "chat_replay", {0, 30});
    shared->Setup(Shared<GuildMessage>(message), UISocial_ChatItem_Replay::set_type_share);

    // The player's own side of the match, found by id and used for both the single and the team
    // row.
    const BattleLogMember own = log->getMemberByUserID(league::ownId());
    place<UIBattleLog_Item_Player>(board, "log_player", {0, -120})->Setup(own, *log);
    place<UIBattleLog_Item_Player_3v3>(board, "log_team_player", {0, -250})->Setup(own);
}

// The profile is fetched before the board is laid, so the board comes to lie over the profile
// screen.
void layOutFacts(Robot& robot) {
    const auto profile = fetchResident(robot);
    const Ref<Node> board = layBoard();
    const GraphValues minutes[] = {{1, 40, 35}, {2, 62, 80}, {3, 95, 71}, {4, 120, 130}, {5, 88, 96}};
    // The two totals are the sums of the columns above: 40 + 62 + 95 + 120 + 88 is 405, and 35 +
    // 80 + 71 + 130 + 96 is 412. Change them together with the minutes.
    place<UIBattleStatistics_BarGraph>(board, "statistics_bars", {0, 260})
        ->Setup(uiText("STATISTICS_USE_MANA"), 405, 412, minutes);
    // One row for each kind of fact, 56 apart going down: 115, 59, 3 and so on. The achievement
    // row below is fixed at -125, and a fifth fact would stand at -109, so new kinds need the
    // lower rows moved.
    for (int type = 0; type < UIProfile_Info_Item::info_type_end; ++type)
        place<UIProfile_Info_Item>(board, "profile_fact", {0, 115.0f - 56 * type})->Setup(type, profile);

    // This row is filled field by field, with no Setup call. The gauge isn't derived from the
    // text, so 0.6 has to be kept equal to 12/20 by hand.
    const auto task = place<UIAchievement_Item>(board, "achievement_row", {0, -125});
    task->txt_title->text = "Take 20 castles";
    task->txt_subtitle->text = "In ranked battles";
    task->txt_process->text = "12/20";
    task->gauge_progress->fill_amount = 0.6f;
    task->txt_reward_count->text = "250";
    task->txt_level->text = "Lv.2";
    const auto rank = makeShared<UserTrophyRank>();
    rank->rank = 12;
    const auto ranked = place<UIAchievement_Ranking_Item>(board, "achievement_rank", {0, -210});
    // Setup gets only the rank. The title and the wins are written after it, so that they are the
    // last values set.
    ranked->Setup(rank);
    ranked->txt_title->text = "Victories";
    ranked->txt_wins->text = "148";

    place<UIRankingPage_MapInfoItem>(board, "map_info_item", {-130, -320})->Setup(league::row<RefMatchMap>(11), 1);
    // The key is set up first, then filled to 0.6, and the effect is started last, so that it
    // plays on the finished row.
    const auto key = place<UIWinnerCardPack_KeyItem>(board, "chest_key", {0, -320});
    key->Setup(0);
    key->SetKeyFillAmount(0.6f);
    key->PlayGetKeyEffect(true);
}

// Each entry is named after the first row on its board, though the board holds several kinds.
void addRows(Entries& entries) {
    entries.add("UIMail_BattleLog_Item", layOutLogs);
    entries.add("UIBattleStatistics_BarGraph", layOutFacts);
}

}  // namespace

void addLeague(Entries& entries) {
    addRoad(entries);
    addSeasonEnds(entries);
    addProfiles(entries);
    addBattleLogs(entries);
    addRows(entries);
}

}  // namespace tarnhold::gallery

#include "engine/loop/Clocks.h"
#include "match/client/MatchClientFactory.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "robot/Match.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "support/Journey.h"
#include "support/SlowRoad.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/panels/UISingleModeProgress.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIBattleNetError.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIMatchStatus_ModeWave.h"
#include "ui/battle/status/UIPlayerNetStatus.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using robot::Match;

struct MatchScreensJourney : support::Journey {
    void SetUp() override { enterLobby(); }

    static UIMatchStatus2& bar() { return *UIMatchStatus2::instance(); }
    static UINewMatchOver& result() { return *UINewMatchOver::instance(); }
    void waitForResult() {
        waitFor("the result", [] { return result().part_btn->activeInScene(); }, 120);
    }
    void expectCleanLobby() {
        waitFor("the lobby", [] { return UIMain::isShown() && !UISearchOpponent::isShown(); }, 300);
        settle();
        closeGreetings();
        EXPECT_FALSE(engine::findAny<MatchClient>());
        EXPECT_FALSE(UIBattle::isShown() || UINewMatchOver::isShown() || UIReplay2::isShown());
        EXPECT_EQ(TimeScaleControl::product(), 1);
    }
};

TEST_F(MatchScreensJourney, TwoMatchesLeadBackToTheLobbyWithTheServersPoints) {
    for (const bool wins : {true, false}) {
        const int points = userData().league()->cur_point;
        Match match(*this, GameConst::MatchType::ranked);
        if (wins) {
            bar().OnClickWin();
        } else {
            tap(bar().btn_menu);
            tap(UIBattleGameMenu::instance()->btn_surrender);
            confirm();
        }
        waitForResult();
        EXPECT_TRUE(sees(wins ? "BATTLE_MATCH_OVER_WIN_TITLE" : "BATTLE_MATCH_OVER_LOSE_TITLE"));
        EXPECT_EQ(std::stoi(result().txt_league_cp->text), userData().league()->cur_point - points);
        EXPECT_EQ(result().reward_cardpack_slot.root_result->activeInScene(), wins);
        tap(result().btn_confirm);
        expectCleanLobby();
    }
}

TEST_F(MatchScreensJourney, ASearchCanBeCancelled) {
    MatchClientFactory::getSingleton()->create1v1(userData().game_data()->hero);
    waitFor("the queue", [this] { return sees("BATTLE_LOADING_SEARCHING_STEP_3"); });
    tap(UISearchOpponent::instance()->btn_cancel);
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, TheClockRunsDownToSuddenDeath) {
    Match match(*this);
    match.room().AddRemainFrame(100 - match.room().getMatchRemainFrame());
    waitFor("the last seconds", [] { return bar().txt_remain_time->text.starts_with("0:0"); });
    EXPECT_FALSE(sees("BATTLE_SUDDEN_DEATH_TIMER_TITLE"));
    waitFor("the castles' shares", [] { return bar().txt_sudden_death_score_player->node()->activeInScene(); });
    wait(3);
    EXPECT_GT(std::stof(bar().txt_sudden_death_score_player->text), 50);
    match.end();
}

TEST_F(MatchScreensJourney, AGreetingIsShownAndEnds) {
    Match match(*this);
    const auto section = UIMatchEmotion::instance()->_single_sections[0];
    tap(UIPlayerStatus2::instance()->btn_emotion);
    tapText("BATTLE_EMOTION_1");
    waitFor("the bubble", [&] { return section->_emotion_pivot->node()->activeInScene(); });
    EXPECT_NE(section->_emotion_message->text, "");
    wait(3.5);
    EXPECT_FALSE(section->_emotion_pivot->node()->active());
    match.end();
}

TEST_F(MatchScreensJourney, AReplayPausesChangesSpeedAndCloses) {
    Match match(*this, GameConst::MatchType::ranked);
    wait(15);
    match.surrender();
    tap(result().btn_replay);
    const auto replay = waitFor<UIReplay2>();
    waitFor("the replay", [&] { return replay->getLogicMatchRoom()->getFrame() > 10; });

    tap(replay->img_pause[0]->node()->parent());
    const int frame = replay->getLogicMatchRoom()->getFrame();
    wait(1);
    EXPECT_EQ(replay->getLogicMatchRoom()->getFrame(), frame);
    tap(replay->img_pause[0]->node()->parent());
    tapText("x1");
    EXPECT_EQ(TimeScaleControl::getScale(1), 2);
    tapText("REPLAY_CLOSE");
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, ALinkThatStaysDownEndsInACleanLobby) {
    auto road = std::make_unique<support::SlowRoad>(servers().battle().port(), 0);
    servers().run([&] { servers().battle().settings().public_port = road->port(); });
    Match match(*this, GameConst::MatchType::ranked);
    road->cut(0);
    road.reset();
    waitFor("the reconnection", UIBattleNetError::isShown);
    waitFor("the box", [] { return static_cast<bool>(UIPopupRoot::newest()); }, 300);
    confirm();
    expectCleanLobby();
}

TEST_F(MatchScreensJourney, TheModesShowTheirPanels) {
    using namespace GameConst::MatchType;
    const std::pair<int, std::function<bool()>> modes[]{
        {single_mode, [] { return bar().single_progress->current_round() == 1; }},
        {challenge, [this] { return sees("0:03"); }},
        {co_op_pve, [] { return bar().item_mode_wave->txt_wave_seq->text == "1"; }},
    };
    for (const auto& [type, is_shown] : modes) {
        Match match(*this, type);
        waitFor("the panel of type " + std::to_string(type), is_shown, 60);
        EXPECT_FALSE(bar().txt_remain_time->node()->activeInScene());
        match.end();
    }
}

TEST(NetStatus, LatenciesHaveTheirLevels) {
    for (const auto& [latency, level] :
         {std::pair(99, 4), {100, 3}, {199, 3}, {200, 2}, {399, 2}, {400, 1}, {599, 1}, {600, 0}})
        EXPECT_EQ(UIPlayerNetStatus::calcPingLevel(latency), level) << latency;
}

}  // namespace
}  // namespace tarnhold

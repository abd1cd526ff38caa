/*
 * Puts the screens around a match behind MatchScreens: the search, the start, connection trouble,
 * the result and the end of a replay. The calls about private and guild rooms are inherited from
 * ScreensForRooms, so the single object registered at the end answers for both. Plain showing and
 * hiding goes through a Screen value that is turned into a screen; steps that need data or a
 * callback have methods of their own. A Done callback is moved on to the screen that plays the
 * step.
 */
#include "app/root/MainControl.h"
#include "match/client/MatchScreens.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/replay/UIMatchOver_Replay.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIBattleNetError.h"
#include "ui/battle/status/UIWaitSync.h"
#include "ui/hosts/Hosts.h"
#include "ui/hosts/ScreensForRooms.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/coop/UICoopInfo.h"

namespace tarnhold {
namespace {

class ScreensForMatchFlow : public ScreensForRooms {
    // Looks the screen up at each call instead of keeping a reference, so nothing here can
    // outdate. The common base type is enough, as Show and Hide need no more.
    static Ref<UIBase> screenOf(Screen screen) {
        switch (screen) {
            case Screen::UIMain:
                return UIMain::instance();
            case Screen::UIAccount:
                return UIAccount::instance();
            case Screen::UIBattle:
                return UIBattle::instance();
            case Screen::UINewMatchOver:
                return UINewMatchOver::instance();
            case Screen::UIWaitSync:
                return UIWaitSync::instance();
            case Screen::UIBattleNetError:
                return UIBattleNetError::instance();
            case Screen::UICoopInfo:
                return UICoopInfo::instance();
        }
        // Reached only by a value without a case. Show and Hide use the result at once, so a new
        // Screen value needs its case above before anyone passes it.
        return {};
    }
    void Show(Screen screen) override { screenOf(screen)->Show(); }
    void Hide(Screen screen) override { screenOf(screen)->Hide(); }

    // ---- the way in and out
    void StartOpenAnimation_NewMatchClient(Client match_client, Done done) override {
        UISearchOpponent::instance()->StartOpenAnimation_NewMatchClient(match_client, std::move(done));
    }
    // This update and the two after it are dropped while the search screen is closed. They only
    // refresh what that screen displays, so news that comes after it has gone must not touch it.
    void setMatchWaitingEstimatedTime(int seconds) override {
        if (UISearchOpponent::isShown()) UISearchOpponent::instance()->setMatchWaitingEstimatedTime(seconds);
    }
    void setMatchStepText(std::string_view key) override {
        if (UISearchOpponent::isShown()) UISearchOpponent::instance()->setMatchStepText(key);
    }
    void setMatchCancelable(bool cancelable) override {
        if (UISearchOpponent::isShown()) UISearchOpponent::instance()->setMatchCancelable(cancelable);
    }
    void NewMatchClient_ShowMatchStartUI(Client match_client, Done done) override {
        UISearchOpponent::instance()->NewMatchClient_ShowMatchStartUI(match_client, std::move(done));
    }
    void Show_NewMatchClient(Client match_client, Done done) override {
        UIMatchStart::instance()->Show_NewMatchClient(match_client, std::move(done));
    }
    void ReturnToCastle() override { UISearchOpponent::instance()->ReturnToCastle(); }
    void StartGoBackCastleAnimation(bool is_error, int reserve_type) override {
        UISearchOpponent::instance()->StartGoBackCastleAnimation(is_error, reserve_type);
    }
    // Goes by way of the main control and back to startup, not through a screen as its neighbours
    // do.
    void logInAgain() override { MainControl::instance()->MoveToStartup(); }
    void Show_Reconnecting(int try_count) override { UIBattleNetError::instance()->Show_Reconnecting(try_count); }
    void Show_NoAnswer() override { UIBattleNetError::instance()->Show_NoAnswer(); }
    void Show_WaitReady() override { UIBattleNetError::instance()->Show_WaitReady(); }

    // ---- the result
    bool isHeldByMatchOver(Client match_client) override {
        return UINewMatchOver::instance()->getMatchClient() == match_client;
    }
    // Takes the first of two packets. The second one goes to StartShow, so the result is applied
    // here before the show begins with the rest.
    void ApplyEndResult(const Shared<TcpMapPacket>& first_ack, bool is_replay) override {
        UINewMatchOver::instance()->ApplyEndResult(first_ack, is_replay);
    }
    void StartShow(const Shared<TcpMapPacket>& second_ack) override {
        UINewMatchOver::instance()->StartShow(second_ack);
    }
    void FadeIn(Done done) override { UIMatchOver_Replay::instance()->FadeIn(std::move(done)); }
    void FadeOut() override { UIMatchOver_Replay::instance()->FadeOut(); }
};

}  // namespace

void ui::answerMatchFlow() {
    // Static, because setMatchScreens is given the address and the match flow uses it after this
    // function has returned.
    static ScreensForMatchFlow screens;
    setMatchScreens(&screens);
}

}  // namespace tarnhold

#include "app/bridges/FacebookManager.h"
#include "app/bridges/InAppManager.h"
#include "net/api/HttpClient.h"
#include "platform/StandInPanel.h"
#include "support/Journey.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

struct Bridges : support::Journey {
    static constexpr const char* product = "tarnhold.ruby.1";

    void askStore() {
        InAppManager::OnPurchaseCompleteEvent.add(InAppManager::OnPurchaseCompleteItemEvent());
        InAppManager::Instance()->PurchaseItem(product, product, "");
        wait(0.3);
    }
    // The sum of both purses, so it doesn't matter which of them a purchase or its bonus fills.
    static std::int64_t rubies() { return userData().game_data()->cash_bought + userData().game_data()->cash_system; }
};

TEST_F(Bridges, APurchaseIsDeliveredOnceWhereverTheGameIsKilled) {
    using Mishap = robot::WatchedNetwork::Mishap;
    expectError("");
    enterLobby();
    EXPECT_EQ(InAppManager::Instance()->GetStoreProductFormatedPrice(product), "$0.99");
    std::int64_t before = rubies();
    askStore();
    tap(StandInPanel::shown()->btn_no);
    EXPECT_EQ(rubies(), before);

    std::int64_t worth = 0;
    // The second round overwrites the worth of the first, so that worth ends as the plain amount.
    // The exchange also moves before on to the new balance.
    for (int plain = 0; plain < 2; ++plain) {  // the first one brings a bonus
        askStore();
        tap(StandInPanel::shown()->btn_yes);
        worth = rubies() - std::exchange(before, rubies());
    }
    ASSERT_GT(worth, 0);

    for (const Mishap mishap : {Mishap::stalls, Mishap::answer_lost}) {
        askStore();
        network().next(mishap);
        touch(StandInPanel::shown()->btn_yes->node());
        frame();
        // The payment is made and its delivery still open; otherwise the restarts below would
        // prove nothing.
        ASSERT_EQ(platform().billing->pending().size(), 1u);
        // The first start has to deliver the purchase, the second must not do it again.
        for (int starts = 0; starts < 2; ++starts) {
            quit();
            enterLobby();
            EXPECT_EQ(rubies(), before + worth);
            EXPECT_TRUE(platform().billing->pending().empty());
        }
        before = rubies();
    }
}

TEST_F(Bridges, TheSocialLoginAsksOnce) {
    enterLobby();
    std::string heard;
    const auto login = [&] {
        FacebookManager::Instance()->Login([&](bool success) { heard += success ? "yes " : "no "; });
        settle();
    };
    login();
    tap(StandInPanel::shown()->btn_no);
    login();
    type("reed");
    tap(StandInPanel::shown()->btn_yes);
    // No panel is answered this time: after a login that succeeded the third call has to say yes
    // by itself.
    login();
    EXPECT_EQ(heard, "no yes yes ");
    EXPECT_EQ(FacebookManager::Instance()->PlatformID, "reed");
}

}  // namespace
}  // namespace tarnhold

#include "net/api/HttpClient.h"
#include "support/Journey.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using Startup = support::Journey;

TEST_F(Startup, ASecondStartFindsTheSameAccount) {
    enterLobby();
    const int user_id = HttpClient::instance()->client_id();
    EXPECT_EQ(userData().game_data()->name, "Aldith");
    quit();
    enterLobby();
    EXPECT_EQ(HttpClient::instance()->client_id(), user_id);

    takeAnotherDevice();
    enterLobby();
    EXPECT_NE(HttpClient::instance()->client_id(), user_id);
}

}  // namespace
}  // namespace tarnhold

#include <filesystem>

#include "Playing.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"

namespace tarnhold {
namespace {

// earlier/ holds what version 1.0.0 has written: the home of a player who has won their first match and linked the
// account, and the state of the servers.
TEST_F(Playing, HomesAndStatesOfAnEarlierVersionGoOn) {
    const std::string earlier = world.folder + "/earlier";
    std::filesystem::copy(support::sourceFile("tests/net/api/earlier"), earlier,
                          std::filesystem::copy_options::recursive);
    engine::setFolders({earlier + "/home", engine::folders().cache, engine::folders().package});
    engine::setStore(nullptr);
    engine::setCredentials(nullptr);
    state_folder = earlier + "/state";
    restartServers();

    for (int start = 0; start < 2; ++start) {
        const MsgPackMessage answer = login();
        EXPECT_EQ(answer.getLong("user_id"), 1001);
        EXPECT_EQ(answer.getLong("new_user"), 0);
        EXPECT_EQ(answer.get("fb_id").get<std::string>(""), "aldith");  // a blank had slipped in
        EXPECT_EQ(synced(answer, "/user/cardpack/slot").at(0).getInteger("cardpack_ref_id"), 37);
        EXPECT_EQ(listed(ask(HttpClient::QueryMatchLog, 1001, DateTime(), 30), "log_list").size(), 1u);
        EXPECT_EQ(engine::store().getInt("keyagreement"), 1);
        engine::store().removeAll();  // the account is beside its key from now on
        engine::store().setInt("keyagreement", 1);
    }
}

}  // namespace
}  // namespace tarnhold

/*
 * Builds trees and answers that hold JSON tables and checks how they are found and turned into
 * UserCoin records. In a tree each map key is one step of a path, and the table of a node itself
 * lies under the empty key. An answer holds its tables side by side, each under a name or its
 * hash.
 */
#include "net/wire/SyncData.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

struct UserCoin : ClientSyncData {
    int gold = 0;
    FIELDS(UserCoin, gold)
};

const char* one = R"({"c":["gold"],"r":[[12]]})";
const char* two = R"({"c":["gold"],"r":[[1],[2]]})";

TEST(SyncData, TablesAreFoundByPath) {
    auto coin = makeShared<SyncData>(), rarity = makeShared<SyncData>(), user = makeShared<SyncData>(),
         root = makeShared<SyncData>();
    rarity->map_data.add("", one);
    coin->map_data.add("/rarity", rarity);
    user->map_data.add("/coin", coin);
    root->map_data.add("/user", user);
    // The node for coins exists by now, but it holds only "/rarity" and no table of its own.
    EXPECT_FALSE(root->GetDataSingle<UserCoin>());
    EXPECT_FALSE(SyncData::GetSyncData(root, "/user/card"));
    EXPECT_TRUE(SyncData::GetSyncData(root, "/user//coin/rarity/"));
    EXPECT_FALSE(SyncData::GetSyncData(nullptr, "/user"));

    coin->map_data.add("", two);
    EXPECT_EQ(root->GetDataSingle<UserCoin>()->gold, 1);
    EXPECT_EQ(root->GetDataArray<UserCoin>()->size(), 2u);
}

TEST(SyncData, AnswersCarryTablesUnderTheirKeys) {
    MsgPackMessage answer;
    answer.put("one", one);
    answer.put("two", two);
    EXPECT_EQ(ClientSyncData::GetSyncDataSingle<UserCoin>("one", answer)->gold, 12);
    // Two rows give no single record here, while the tree above gave its first.
    EXPECT_FALSE(ClientSyncData::GetSyncDataSingle<UserCoin>("two", answer));
    EXPECT_FALSE(ClientSyncData::GetSyncDataSingle<UserCoin>("none", answer));
    EXPECT_EQ(ClientSyncData::GetSyncDataMulti<UserCoin>(hash31("two"), answer)->size(), 2u);
    EXPECT_FALSE(ClientSyncData::GetSyncDataMulti<UserCoin>("none", answer));
}

}  // namespace
}  // namespace tarnhold

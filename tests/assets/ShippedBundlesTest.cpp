/*
 * Loads the assets that the data tables name and reports the ones that don't arrive. Each
 * parameter pairs a bundle folder with one table column; namesIn turns that column into a set of
 * asset names, and the test requests them and strikes off each one that is delivered. What remains
 * in the set is the list of missing assets. A parameter whose folder is absent is skipped, not
 * failed.
 */
#include <gtest/gtest.h>

#include <set>

#include "assets/bundles/AssetBundleManager.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"
#include "packer/TableSource.h"
#include "refdata/store/RefDataManager.h"
#include "support/InstalledGame.h"
#include "support/SourceFolder.h"
#include "support/World.h"
#include "ui/framework/RegisterTypes.h"

namespace tarnhold {
namespace {

constexpr int hero_type = 3, random_card_type = 100;  // the second never enters a match

// A column whose texts name the assets of a folder of data/bundles.
struct NamingColumn {
    std::string folder, table, column;
    std::string opening;     // of the asset's name
    std::string root_class;  // the files are checked where this class is registered
    bool heroes_only = false;
};

// Duplicates and empty cells drop out here, so one asset named by several rows is requested once.
std::set<std::string> namesIn(const NamingColumn& naming) {
    RefDataManager::InitRefDatas();
    static const packer::TableSource tables(support::sourceFile("data/tables"));
    const JsonObject table(tables.table(naming.table).json);
    const JsonArray columns = table.getJsonArray("c"), rows = table.getJsonArray("r");
    const auto placeOf = [&](const std::string& column) {
        // The search has no bound, so the column must be listed in the table's "c" array.
        int at = 0;
        while (columns.getString(at) != column) ++at;
        return at;
    };
    std::set<std::string> names;
    for (int i = 0; i < rows.size(); ++i) {
        const JsonArray row = rows.getJsonArray(i);
        // Rows of other tables count as type 0, so heroes_only would leave nothing of any table
        // but RefActor.
        const int type = naming.table == "RefActor" ? row.getInteger(placeOf("type")) : 0;
        if (type == random_card_type || (naming.heroes_only && type != hero_type)) continue;
        const std::string name = row.getString(placeOf(naming.column));
        // Keeps what follows the last slash: "a/b/Cat" gives "Cat". Without a slash rfind returns
        // npos, and adding 1 wraps to 0, which keeps the whole text.
        if (!name.empty()) names.insert(naming.opening + name.substr(name.rfind('/') + 1));
    }
    return names;
}

struct ShippedBundles : testing::TestWithParam<NamingColumn> {
    support::World world;
    support::LogLines log;
    support::InstalledGame game;
};

TEST_P(ShippedBundles, HoldWhatTheTablesName) {
    const NamingColumn& naming = GetParam();
    if (!engine::files::exists(support::sourceFile("data/bundles/" + naming.folder)))
        GTEST_SKIP() << "there is no data/bundles/" << naming.folder;
    ui_framework::registerTypes();
    std::set<std::string> missing = namesIn(naming);
    // With no names at all the comparison below would pass without testing anything.
    ASSERT_FALSE(missing.empty());
    // Walks a copy, because the callback erases from missing and could otherwise pull the element
    // from under the loop.
    for (const std::string& name : std::set(missing))
        AssetBundleManager::instance()->LoadObject<engine::Asset>(name, [&, name](const auto& asset) {
            if (asset) missing.erase(name);
        });
    // The callbacks write to a local set, so they have to be done before it is compared and goes
    // out of scope.
    game.settle();
    EXPECT_EQ(missing, std::set<std::string>());
    if (engine::findType(naming.root_class)) EXPECT_EQ(engine::sceneFaults(), std::vector<std::string>());
}

// Test names are built from table and column, as in RefSkin_param1. GoogleTest wants them unique,
// so a pair may appear once even if the folder differs.
INSTANTIATE_TEST_SUITE_P(, ShippedBundles,
                         testing::Values(NamingColumn{"actors", "RefActor", "actor_data", "", "ActorData"},
                                         NamingColumn{"actors", "RefSkin", "param1", "", "ActorData"},
                                         NamingColumn{"maps", "RefMatchMap", "map_data", "", "ActorData"},
                                         NamingColumn{"skins", "RefActor", "portrait_battle", "", "Item_Skin", true},
                                         NamingColumn{"skins", "RefSkin", "param2", "", "Item_Skin"},
                                         NamingColumn{"packs", "RefCardPack", "icon", "", "Item_CardPack"},
                                         NamingColumn{"emoticon", "RefEmoticon", "param1", "emoticon^", "UIEmoticon"},
                                         NamingColumn{"sound", "RefActor", "snd_data", "sound^", ""}),
                         [](const auto& info) { return info.param.table + "_" + info.param.column; });

}  // namespace
}  // namespace tarnhold

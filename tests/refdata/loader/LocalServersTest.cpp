#include <gtest/gtest.h>

#include "engine/Node.h"
#include "engine/device/Device.h"
#include "engine/network/HttpTransport.h"
#include "packer/Package.h"
#include "refdata/RefActor.h"
#include "refdata/RefDataManager.h"
#include "refdata/StringManager.h"
#include "refdata/loader/DeviceTextHost.h"
#include "refdata/loader/RefDataLoader.h"
#include "server/LocalServers.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

// The game's own tables, from the server that ships with it, and the texts before and after.
TEST(RefDataLoader, LoadsTheGamesTablesFromTheLocalServers) {
    const std::string data = support::sourceFile("data");
    support::World world;
    engine::setHttpTransport(nullptr);  // the network of this machine
    RefDataLoader::Init();
    packer::write(packer::pack(data), world.folder + "/package");
    const std::string language = std::exchange(engine::device().language, "ru");
    StringManager::host = &deviceTextHost();
    StringManager::InitSystemUIString();
    EXPECT_EQ(StringManager::cur_language_type(), StringManager::LanguageType::RU);
    EXPECT_EQ(StringManager::FindSystemUIString("POPUP_COMMON_BUTTON_NO"), "No");

    server::LocalServers::Settings settings;
    settings.web.emplace().data_folder = data;
    const server::LocalServers servers(settings);
    std::string heard;
    const auto load = [&](const std::string& expected) {
        engine::start(engine::root(),
                      RefDataLoader::UnpackRefDataFromURL(servers.game().address() + "/refdata",
                                                          [&](bool success) { heard += success ? "+" : "-"; }));
        return world.waitFor([&] { return heard == expected; });
    };
    EXPECT_TRUE(load("+"));
    EXPECT_TRUE(load("++"));
    EXPECT_EQ(RefDataManager::getRevision(), packer::revisionOf(servers.game().tables()));
    EXPECT_TRUE(RefDataManager::ContainsRefData<RefActor>(100));
    EXPECT_TRUE(servers.complaints().empty());

    RefDataManager::InstallRefDatas({});
    StringManager::host = nullptr;
    engine::device().language = language;
}

}  // namespace
}  // namespace tarnhold

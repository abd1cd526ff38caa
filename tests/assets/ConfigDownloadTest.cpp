/*
 * Checks how the app configuration is downloaded, by the plain loader and by the one that goes
 * through the download manager. Scripted answers show when the second base address is tried; a
 * local content server then shows the whole way over real HTTP. The configuration lives in static
 * fields, so the fixture resets it before a load and after a test.
 */
#include <gtest/gtest.h>

#include <optional>

#include "assets/web/WWWManager.h"
#include "net/config/AppConfig.h"
#include "server/LocalServers.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

struct ConfigDownload : testing::Test {
    ConfigDownload() { WWWManager::serveAppConfig(); }
    // These are static and would otherwise carry this test's bases and download manager into the
    // next one.
    ~ConfigDownload() override {
        AppConfig::download_manager = nullptr;
        AppConfig::InitConfig();
        CDNConfig::default_url_bases.clear();
    }

    // Takes either loader, as both have the same signature. The reset keeps values of an earlier
    // load from passing for new ones, and the optional tells "no answer yet" from "failed".
    bool loaded(decltype(&AppConfig::LoadConfig) load) {
        AppConfig::InitConfig();
        std::optional<bool> result;
        load([&](bool success) { result = success; });
        EXPECT_TRUE(world.waitFor([&] { return result.has_value(); }));
        return result.value_or(false);
    }

    support::World world;
    support::LogLines log;
};

TEST_F(ConfigDownload, BothWaysTryTheSecondBaseOnlyWhenTheFirstFails) {
    const char* const config = R"({"need_update":false,"review_mode":true,"server_list":[]})";
    world.http->on("http://good", 200, config);
    world.http->on("http://refusing", 503, config);
    world.http->on("http://damaged", 200, "{");
    struct Case {
        const char *primary, *fallback;
        bool loaded;
        std::size_t calls;
    };
    for (const auto load : {&AppConfig::LoadConfig, &AppConfig::LoadWWWConfig}) {
        for (const Case& c :
             {Case{"http://good", "http://silent", true, 1}, Case{"http://silent", "http://good", true, 2},
              Case{"http://refusing", "http://good", true, 2}, Case{"http://silent", "http://refusing", false, 2},
              Case{"http://damaged", "http://good", false, 1}}) {
            SCOPED_TRACE(std::string(c.primary) + " " + c.fallback);
            CDNConfig::default_url_bases = {c.primary, c.fallback};
            // The list of calls grows over all cases, so only the difference belongs to this one.
            const std::size_t before = world.http->calls().size();
            EXPECT_EQ(loaded(load), c.loaded);
            EXPECT_EQ(AppConfig::review_mode, c.loaded);
            EXPECT_EQ(world.http->calls().size() - before, c.calls);
        }
    }
}

TEST_F(ConfigDownload, ComesFromTheContentServerThroughTheDownloadManager) {
    engine::setHttpTransport(nullptr);  // the network of this machine
    server::LocalServers::Settings settings;
    settings.web.emplace().data_folder = support::sourceFile("data");
    const server::LocalServers servers(settings);
    // The first base leads nowhere on the server, so the load has to go on to the second.
    CDNConfig::default_url_bases = {servers.content().address() + "/moved", servers.content().address()};
    EXPECT_TRUE(loaded(AppConfig::LoadWWWConfig));
    EXPECT_EQ(AppConfig::server_list.at(0)->getServerUrl(0), servers.game().address());
    EXPECT_TRUE(engine::findActive<WWWManager>());

    // Without a download manager this loader reports failure instead of leaving the caller
    // waiting.
    AppConfig::download_manager = nullptr;
    EXPECT_FALSE(loaded(AppConfig::LoadWWWConfig));
}

}  // namespace
}  // namespace tarnhold

/*
 * Tests start-up, resumable downloads, remote bundle sizes and the content server itself over the
 * machine's own network, and, without a server, version strings and the choice of a region by
 * ping. The fixture runs the server on its own thread over a temporary folder. publish() fills
 * that folder, start() plays one launch of the program against it, and succeeds() waits for a file
 * job. What one start leaves on the device is what the next one finds.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "assets/bundles/AssetBundleManager.h"
#include "assets/jobs/AssetBundleHash.h"
#include "assets/jobs/AssetBundleJobs.h"
#include "assets/jobs/Downloader.h"
#include "assets/manager/AssetManager.h"
#include "assets/versions/ClientVersionManager.h"
#include "assets/versions/OVVersionManager.h"
#include "assets/web/PingCheck.h"
#include "core/constants/CommonDefine.h"
#include "core/text/Pieces.h"
#include "engine/storage/Files.h"
#include "net/config/CDNConfig.h"
#include "packer/install/Installer.h"
#include "server/ServerThread.h"
#include "server/web/ContentServer.h"
#include "support/LoopbackServer.h"
#include "support/World.h"

namespace tarnhold {
namespace {

// The real content server, over the network of this machine.
struct Content : testing::Test {
    Content() {
        engine::setHttpTransport(nullptr);
        // The server is made, changed and destroyed on its own thread, whose context it uses.
        thread.run([&] { content = std::make_unique<server::ContentServer>(thread.context(), 0, folder); });
        // Counting up gives text in which a misplaced piece shows. It ends after 62221 with
        // exactly 300,000 characters.
        for (int i = 0; whole.size() < 300'000; ++i) whole += std::to_string(i);
        engine::files::write(folder + "/big", whole);
    }
    ~Content() override {
        thread.run([&] { content.reset(); });
    }

    packer::Files publish(const std::string& hero, const std::string& map) {
        const auto text = [](const std::string& name, const std::string& bytes, bool download) {
            return packer::BundleSource{{.download = download, .preload = true},
                                        {{name, engine::AssetKind::text, bytes}}};
        };
        // Only "map" is marked for download. The files returned are what a test copies into the
        // package, while the folder is what the server offers.
        return packer::publish(
            {{"hero", text("hero", hero, false)}, {"keep", text("keep", "K", false)}, {"map", text("map", map, true)}},
            folder);
    }

    // What start-up does, in a new process. Answers the three texts.
    std::string start() {
        // Ending the old loop before the new one begins gives the managers below a fresh state;
        // only files survive, as between two runs.
        world.loop.reset();
        world.loop = std::make_unique<engine::Loop>();
        const auto manager = AssetManager::Instance();
        const std::string base = content->address() + "/assets";
        std::optional<bool> ended;
        ClientVersionManager::Initialize();
        manager->SetBaseUrl(base);
        // Hands over the attached and the downloaded catalogue through the first callback and
        // reports the end through the second. Preloading must wait for that end, since it needs
        // the catalogues.
        OVVersionManager::instance()->LoadResourceData(
            "", base + "/" + content->catalogue(), {},
            [&](bool attached, std::string_view bytes) { manager->LoadAssetList(attached, bytes); },
            [&](bool success) { ended = success; });
        if (!world.waitFor([&] { return ended.has_value(); }) || !*ended) return "failed";
        manager->PreloadAssetData(SaveFlag::Global, {}, {}, {});
        if (!world.waitFor([&] { return manager->IsDownloadCompleted(); })) return "stuck";
        std::string texts;
        for (const char* name : {"hero", "keep", "map"})
            texts += engine::takeAs<engine::TextAsset>(manager->LoadObjectCache(name, 0, false))->text;
        return texts;
    }

    bool succeeds(const Shared<RTS::FileJob>& job) {
        EXPECT_TRUE(world.waitFor([&] { return job->IsDone(); }));
        return job->IsSuccess();
    }

    support::World world;
    support::LogLines log;
    const std::string folder = world.folder + "/content", file = world.folder + "/file";
    std::string whole;
    server::ServerThread thread;
    std::unique_ptr<server::ContentServer> content;
};

TEST_F(Content, ANewerCatalogueDownloadsWhatChangedAndTheNextStartNothing) {
    for (const auto& [path, bytes] : publish("H", "M"))
        engine::files::write(engine::folders().package + "/" + path, bytes);
    EXPECT_EQ(start(), "HKM");

    // From now on the server has only what is new: asking for anything else would never end.
    std::filesystem::remove_all(folder);
    publish("h", "M");
    // The versions, which name the folders, are those that the first start loaded.
    for (const char* unchanged : {"keep", "map"})
        engine::files::remove(folder + "/assets/" +
                              std::to_string(AssetManager::Instance()->GetAssetVersion(unchanged)) + "/" + unchanged +
                              ".bundle");
    const std::string name = content->catalogue(), good = *engine::files::read(folder + "/assets/" + name);
    engine::files::write(folder + "/assets/" + name, "damaged");
    // A damaged catalogue fails the start and must not be kept, or later starts would find it on
    // the device.
    EXPECT_EQ(start(), "failed");
    EXPECT_FALSE(engine::files::exists(OVVersionManager::GetVersionFilePath() + name));

    engine::files::write(folder + "/assets/" + name, good);
    // Now the device's own copy is damaged and the server's is good, so the start has to fetch it
    // again.
    engine::files::write(OVVersionManager::GetVersionFilePath() + name, "damaged");
    EXPECT_EQ(start(), "hKM");
    EXPECT_EQ(ClientVersionManager::ABVersion(), decimalIn(fileStem(name)));

    // The server is left with nothing but the name of the latest catalogue, so all else must come
    // from the device.
    std::filesystem::remove_all(folder);
    engine::files::write(folder + "/assets/latest", name);
    EXPECT_EQ(start(), "hKM");
}

TEST_F(Content, ADownloadThatBreaksOffIsResumed) {
    RTS::AssetBundleHash hash;
    hash.updateHash(whole);
    for (const std::size_t cut : {0, 1, 102'400, 200'001}) {
        SCOPED_TRACE(cut);
        const support::LoopbackServer breaking([&](int socket) {
            support::LoopbackServer::readRequest(socket);
            // Announces the full length but closes after the first bytes, which the client has to
            // notice as a failure.
            support::LoopbackServer::write(socket, "HTTP/1.1 200 -\r\nContent-Length: " + std::to_string(whole.size()) +
                                                       "\r\n\r\n" + whole.substr(0, cut));
        });
        engine::files::write(file, "what a server that sends the whole replaces");
        // With a cut of 0 no byte arrives to replace the old text, so the file must not exist
        // beforehand.
        if (cut == 0) engine::files::remove(file);
        EXPECT_FALSE(succeeds(Downloader::GetDownLoader("http://127.0.0.1:" + std::to_string(breaking.port()), file)));
        // Neither a missing address nor a check that finds the file too short may destroy the part
        // already there, for the resumed download builds on it.
        EXPECT_FALSE(succeeds(Downloader::GetDownLoader(content->address() + "/missing", file)));
        EXPECT_FALSE(succeeds(RTS::AssetBundleFileChecker::check(file, hash.hash, static_cast<int>(whole.size()), 0)));
        EXPECT_TRUE(engine::files::read(file).value_or("") == whole.substr(0, cut));

        const auto resumed = RTS::AssetBundleDownloader::download("big", content->address() + "/big", file);
        EXPECT_TRUE(succeeds(resumed));
        // The checksum covers the whole file, including the part that an earlier download left.
        EXPECT_EQ(resumed->getCRC(), hash.hash);
        EXPECT_TRUE(engine::files::read(file) == whole);
    }
    EXPECT_TRUE(succeeds(RTS::AssetBundleFileChecker::check(file, hash.hash, static_cast<int>(whole.size()), 0)));
    // The file is complete, so there is nothing left to ask for. The download fails and removes
    // the file, and a next try can begin afresh.
    EXPECT_FALSE(succeeds(Downloader::GetDownLoader(content->address() + "/big", file)));  // nothing lies beyond it
    EXPECT_FALSE(engine::files::exists(file));

    engine::files::write(file, "abc");
    // For "abc" that is 97 times 961 plus 98 times 31 plus 99, or 93,217 + 3,038 + 99.
    EXPECT_EQ(RTS::AssetBundleUtil::calcChecksum(file), 96354);
    // The length 3 is right but the checksum is not. Such a file can't be completed, so it is
    // deleted, unlike one that is too short.
    EXPECT_FALSE(succeeds(RTS::AssetBundleFileChecker::check(file, 1, 3, 0)));
    EXPECT_FALSE(engine::files::exists(file));
}

TEST_F(Content, TheServerKnowsHeadAndRangesAndDropsIdleConnections) {
    engine::files::write(folder + "/ten", "0123456789");
    engine::files::write(file, "secret");
    thread.run([&] { content->idle_limit = std::chrono::milliseconds(50); });
    // Of ten bytes, "7-" means the last three and "-2" the last two. A start at 10 lies past the
    // end and gets 416, while the reversed "5-2" is ignored and the whole is sent. The last row
    // tries to reach a file that exists one folder above the served one.
    const std::array<std::string, 4> cases[]{{"GET /ten", "bytes=7-", "206", "bytes 7-9/10\r\n\r\n789"},
                                             {"GET /ten", "bytes=2-3", "206", "\r\n\r\n23"},
                                             {"GET /ten", "bytes=-2", "206", "\r\n\r\n89"},
                                             {"GET /ten", "bytes=10-", "416", "bytes */10\r\n\r\n"},
                                             {"GET /ten", "bytes=5-2", "200", "0123456789"},
                                             {"HEAD /ten", "", "200", "Length: 10\r\n\r\n"},
                                             {"GET /%2E%2E/file", "", "404", "\r\n\r\n"}};
    for (const auto& [question, range, status, ending] : cases) {
        const int socket = support::LoopbackServer::connect(content->port());
        support::LoopbackServer::write(socket, question + " HTTP/1.1\r\nRange: " + range + "\r\n\r\n");
        std::string answer;
        // Reads until the server closes, which relies on the short idle limit set above.
        for (std::string more; !(more = support::LoopbackServer::read(socket)).empty();) answer += more;
        ::close(socket);
        EXPECT_TRUE(answer.starts_with("HTTP/1.1 " + status) && answer.ends_with(ending)) << range << answer;
    }
}

TEST_F(Content, RemoteSourcesAreMeasuredAtTheBaseThatAnswers) {
    // Only "ui" counts: "other" is for another platform and "near" isn't remote.
    engine::files::write(engine::folders().package + "/assets/AssetBundle/AssetBundleSources.json", R"({"sources": [
        {"asset_bundle_name": "ui", "app_version_code": "4", "is_remote": true, "file_length": 9},
        {"asset_bundle_name": "other", "is_remote": true, "platform_type": "IOS"}, {"asset_bundle_name": "near"}]})");
    // One byte less than 3 MiB is reported as 2, so sizes are rounded down. The 9 in the list
    // plays no part, as the server's file is measured.
    engine::files::write(folder + "/asset_bundles/1.0.0.4.ui.assetbundle", std::string((3 << 20) - 1, 'x'));
    // A file of an older version, which has to be gone once the manager is set up.
    engine::files::write(AssetBundleSource::remoteFolder() + "/0.9.4.ui.assetbundle", "old");
    AssetBundleManager::InitSingleton();
    EXPECT_TRUE(engine::files::list(AssetBundleSource::remoteFolder()).empty());
    for (const bool reachable : {true, false}) {
        // The first base never has the files. The second has them only in the first round, and the
        // other round ends with failure and zeros.
        CDNConfig::default_url_bases = {content->address() + "/moved", content->address() + (reachable ? "" : "/too")};
        std::optional<std::tuple<bool, int, int>> result;
        engine::start(engine::root(), AssetBundleManager::instance()->checkRemoteAssetBundles(
                                          [&](auto... told) { result.emplace(told...); }));
        EXPECT_TRUE(world.waitFor([&] { return result.has_value(); }));
        EXPECT_EQ(result, reachable ? std::tuple(true, 1, 2) : std::tuple(false, 0, 0));
    }
    CDNConfig::default_url_bases.clear();
}

TEST(ClientVersion, TheBuildsNumberTellsItsGroupOfServers) {
    EXPECT_EQ(ClientVersionManager::BuildVersionDetailString(), "1.01.01.000001");
    // Only the last group of digits changes with store and server group: 1 here and 4 below.
    EXPECT_EQ(ClientVersionManager::GetServerVersion(EStoreType::IOS, EServerGroupType::QA), "1.01.01.000001");
    EXPECT_EQ(ClientVersionManager::GetServerVersion(EStoreType::AOS, EServerGroupType::Dev), "1.01.01.000004");
}

TEST(RegionPing, TheFastestOfSeveralAnswersWinsAndNoHostsTakeNoTime) {
    struct Case {
        bool has_hosts;
        std::array<int, 3> milliseconds;
        const char* region;
        double seconds;
    };
    // A time of 0 stands for no answer. In the first case 80 beats 120; with three silent hosts
    // the default region comes after 16 seconds, and without hosts at once.
    for (const Case& c : {Case{true, {0, 120, 80}, "eu-central-1", 1}, Case{true, {0, 80, 0}, "us-east-1", 1},
                          Case{true, {}, "us-east-1", 16}, Case{false, {}, "us-east-1", 0}}) {
        support::World world;
        for (int i = 0; i < 3; ++i) CommonDefine::region_domain[i] = c.has_hosts ? "10.0.0." + std::to_string(i) : "";
        engine::setPingScript([&](const std::string& address) { return c.milliseconds.at(address.back() - '0'); });
        std::string region;
        PingCheck::Instance()->GetRegion([&](const std::string& fastest) { region = fastest; });
        while (!PingCheck::Instance()->IsDone() && engine::now() < 20) world.step(0.1);
        EXPECT_EQ(region, c.region);
        EXPECT_NEAR(engine::now(), c.seconds, 0.35);
    }
}

}  // namespace
}  // namespace tarnhold

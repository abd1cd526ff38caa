/*
 * Runs the asset manager against bundles from a simulated network and checks which answers come,
 * in what order and after how many downloads. A test offers bundles, which also lists them in the
 * catalogue, asks for assets by names such as bundle^asset or base@variant, and lets settle() pass
 * frames before it reads heard and fetched(). Some tests cut, damage or withhold what the server
 * or the cache folder gives.
 */
#include <filesystem>
#include <random>

#include "assets/Bundles.h"
#include "assets/manager/AssetDownloadChecker.h"

namespace tarnhold {
namespace {

using AssetManagerTest = WithBundles;

TEST_F(AssetManagerTest, CataloguesTellWhereABundleComesFrom) {
    // "skipped" has version 1 in both catalogues, as "same" has, but being listed here it must
    // come from the content base and not from the package.
    engine::files::write(engine::folders().package + "/skipassets_android.txt", "skipped\r\n");
    manager->Initialize();
    manager->LoadAssetList(true, "1,same.b,0,,0\r2,raised.b,0,,0\r\n1,skipped.b,0,,0");
    // Of the two rows for "raised" the first wins, version 3 over 9. The sixth column names
    // assets, parted by colons.
    manager->LoadAssetList(false,
                           "\xEF\xBB\xBF +1 ,same.b,0,,0,idle:run\n3,dir/raised.b,0,,0,run\n9,raised.b,0,,0\n"
                           "1,skipped.b,0,,0,idle,more\n1,../up.b,0,,0");
    // Four fields are too few, and a version must be a number. A refused list leaves the former
    // one in use, which the paths below still follow.
    EXPECT_THROW(manager->LoadAssetList(false, "1,short.b,0,"), FormatError);
    EXPECT_THROW(manager->LoadAssetList(false, "x,word.b,0,,0"), FormatError);
    EXPECT_EQ(manager->GetBundlePath("same"), "file://" + engine::folders().package + "/Android/same.b");
    EXPECT_EQ(manager->GetBundlePath("raised"), "http://cdn/3/dir/raised.b");
    EXPECT_EQ(manager->GetBundlePath("skipped"), "http://cdn/1/skipped.b");
    EXPECT_EQ(manager->GetBundlePath("up"), "");
    manager->LoadLookupTable();
    // "same" names both idle and run, but for each of them a later row's bundle is found.
    EXPECT_EQ(manager->GetFullAssetNameFromLookup("idle"), "skipped^idle");
    EXPECT_EQ(manager->GetFullAssetNameFromLookup("run"), "raised^run");
    // Without a downloaded catalogue the attached one decides, so the version falls from 3 back to
    // 2.
    manager->LoadAssetList(false, std::nullopt);
    EXPECT_EQ(manager->GetAssetVersion("raised"), 2);
    // The row 7,a,0,,0 in little-endian UTF-16: a mark of 2 bytes and 8 characters of 2 bytes make
    // 18. The length is given because the text holds zero bytes, and the literal is split so that
    // \0 before a digit isn't read as a longer octal escape.
    EXPECT_EQ(AssetVersions::Load(std::string("\xFF\xFE"
                                              "7\0,\0a\0,\0"
                                              "0\0,\0,\0"
                                              "0\0",
                                              18))
                  ->at("a")
                  .version,
              7);

    std::string bundle, asset, base;
    // With an @ the name is cut there and not at the ^. The bundle is the whole name in lower
    // case, while the asset keeps its case.
    EXPECT_TRUE(AssetManager::GetBundleNames("Castle@Winter^X", bundle, asset, base));
    EXPECT_EQ((Names{bundle, asset, base}), (Names{"castle@winter^x", "Winter^X", "castle"}));
}

TEST_F(AssetManagerTest, QueuesGoByUrgencyAndEveryRequestIsAnswered) {
    for (const char* key : {"late", "raised", "normal", "first"})
        offer(key, {{"a", Kind::text, key}, {"b", Kind::text, "B"}});
    // The pause holds back "late", which is wanted only for caching. "raised" starts in the same
    // queue but is fetched, because an ingame request for it follows.
    manager->SetPauseCaching(true);
    ask("late^a", SaveFlag::Caching);
    manager->CachingAssetData({"Raised^a", "raised^b"}, {});
    // normal^a is asked for twice with the same owner and id, and so is heard once.
    for (const char* name : {"normal^a", "normal^a", "normal^missing", "normal^b", "raised^a", "unknown", "normal^"})
        ask(name, SaveFlag::Ingame, {.use_async_load = true});
    ask("first^a", SaveFlag::Global, {.load_first = true});
    world.run(3);
    EXPECT_EQ(fetched(), (Names{"first", "normal", "raised"}));
    manager->SetPauseCaching(false);
    settle();
    std::erase(heard, "raised^a=raised");  // loaded beside normal's
    EXPECT_EQ(heard, (Names{"unknown=none", "normal^=none", "first^a=first", "normal^a=normal", "normal^missing=none",
                            "normal^b=B", "late^a=none"}));
    EXPECT_TRUE(manager->IsPreCached("late"));

    // The archive is open, so the answer comes within the call. The Global flag of this request
    // also lets "raised" outlast the clearing that closes "normal".
    ask("raised^b");
    EXPECT_EQ(heard.back(), "raised^b=B");
    manager->ClearIngameAssets();
    EXPECT_EQ(engine::Archive::openNames(), (Names{"first", "raised"}));
}

TEST_F(AssetManagerTest, VariantsShareTheirBaseAndCancelsSpareOthers) {
    offer("castle", {{"castle", Kind::text, "base"}});
    offer("castle@winter", {{"Winter", Kind::text, "snow"}});
    offer("castle@fall", {{"Fall", Kind::text, "leaves"}});
    ask("castle");
    ask("Castle@Fall");
    // A cancel is matched by name, owner and id. The repeats find nothing more to cancel, and id 7
    // must leave the request for castle, which has id 0, alone.
    for (int i = 0; i < 3; ++i) manager->CancelReserve("Castle@Fall", noting(""));
    manager->CancelReserve("castle", noting("", 7));
    settle();
    ask("Castle@Winter");
    ask("Castle@Fall");
    settle();
    EXPECT_EQ(heard, (Names{"castle=base", "Castle@Winter=snow", "Castle@Fall=leaves"}));
    EXPECT_EQ(fetched(), (Names{"castle", "castle@winter", "castle@fall"}));
}

TEST_F(AssetManagerTest, RandomRequestsCancelsAndReleasesAnswerEachCallbackOnce) {
    for (const char* key : {"p", "q", "p@a", "p@b"}) offer(key, {{"a", Kind::text, "A"}, {"b", Kind::text, "B"}});
    offer("s", {{"s", Kind::scene, "{}"}});
    const Names names{"p^a", "p^b", "p^none", "q^a", "q^b", "p@a", "p@b", "s", "unknown", "^"};
    struct Request {
        std::string name;
        int answers = 0, expected = 1;
    };
    for (unsigned seed = 0; seed < 150; ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        // A deque, because callbacks keep a reference to their request while others are added at
        // the end. A vector would move its elements.
        std::deque<Request> requests;
        // Of the numbers drawn, 0 to 5 ask, 6 to 8 cancel and 9 to 11 clear one of the three
        // stores.
        std::function<void()> act = [&] {
            const unsigned choice = random() % 12;
            if (choice < 6) {
                const int id = static_cast<int>(requests.size());
                Request& request = requests.emplace_back(Request{names[random() % names.size()]});
                const auto answer = [&](auto) {
                    ++request.answers;
                    // Half of the answers act again, so the manager is entered from inside its own
                    // callback.
                    if (random() % 2) act();
                };
                manager->LoadScriptInfo(request.name, 1 << random() % 3, {this, id, answer},
                                        {.load_first = random() % 3 == 0, .use_async_load = random() % 2 == 0});
            } else if (choice < 9 && !requests.empty()) {
                const std::size_t id = random() % requests.size();
                // A request already answered keeps its one answer; one still waiting must never
                // get any. Set before the cancel, so that an answer given during it counts as
                // wrong.
                requests[id].expected = requests[id].answers > 0;
                manager->CancelReserve(requests[id].name, noting("", static_cast<int>(id)));
            } else if (choice >= 9) {
                std::invoke(std::array{&AssetManager::ClearIngameAssets, &AssetManager::ClearGlobalAssets,
                                       &AssetManager::ClearCacheAssets}[choice - 9],
                            *manager);
            }
        };
        for (int i = 0; i < 120; ++i) random() % 2 ? act() : world.step();
        settle();
        for (const Request& request : requests) ASSERT_EQ(request.answers, request.expected) << request.name;
        manager->ClearIngameAssets();
        manager->ClearGlobalAssets();
        manager->ClearCacheAssets();
        ASSERT_EQ(engine::Archive::openNames(), Names());
    }
}

TEST_F(AssetManagerTest, ACutOrDamagedBundleIsFetchedAgain) {
    const engine::ArchiveContent content{{"a", Kind::text, "all of it"}};
    const std::string bytes = engine::packArchive(content), cached = engine::folders().cache + "/archives/a/";
    // Used from the back: nothing, 100 bytes, all but the last byte, then the whole, which remains
    // the answer from then on.
    std::vector<std::size_t> lengths{bytes.size(), bytes.size() - 1, 100, 0};
    std::vector<double> times;
    world.http->on(offer("a", content), [&](auto&) {
        times.push_back(engine::realNow());
        const std::size_t sent = lengths.back();
        if (lengths.size() > 1) lengths.pop_back();
        return engine::HttpAnswer{200, -1, bytes.substr(0, sent)};
    });
    offer("b", {{"b", Kind::text, "meanwhile"}});
    ask("a");
    ask("b");
    settle();
    EXPECT_EQ(std::exchange(heard, {}), (Names{"b=meanwhile", "a=all of it"}));
    ASSERT_EQ(times.size(), 4u);
    // The wait doubles. Pauses 1, 2 and 4 halve to the indices 0, 1 and 2, so times[3] - times[2]
    // should be about 4.
    for (const int pause : {1, 2, 4}) EXPECT_NEAR(times[pause / 2 + 1] - times[pause / 2], pause, 0.2);

    for (std::size_t at = 0; at < bytes.size(); ++at) {
        std::string damaged = bytes;
        damaged[at] ^= 0x41;
        engine::files::write(cached + engine::files::list(cached).at(0), damaged);
        // Closes the open archive, which would otherwise answer without a look at the damaged
        // file.
        manager->ClearAssets();
        ask("a");
        settle();
    }
    EXPECT_EQ(heard, Names(bytes.size(), "a=all of it"));
}

TEST_F(AssetManagerTest, WhatTheDeviceHasDoesntWaitForTheNetwork) {
    for (const char* key : {"kept", "stalled"}) offer(key, {{key, Kind::text, key}});
    ask("kept");
    settle();
    manager->ClearAssets();
    world.http->hold(true);
    ask("stalled");
    world.run(1);
    ask("kept");
    world.run(1);
    EXPECT_EQ(heard, (Names{"kept=kept", "kept=kept"}));
    world.http->hold(false);
    settle();
    EXPECT_EQ(heard.back(), "stalled=stalled");
}

TEST_F(AssetManagerTest, AnotherBundleIsNotTakenForTheOneAskedFor) {
    const engine::ArchiveContent content{{"a", Kind::text, "A"}};
    // Used from the back, so the archive packed as "b" comes first. Its content is the same, so
    // only the name can give it away.
    std::vector<std::string> answers{engine::packArchive(content, "a"), engine::packArchive(content, "b")};
    world.http->on(offer("a", content), [&](auto&) {
        const std::string bytes = answers.back();
        answers.pop_back();
        return engine::HttpAnswer{200, -1, bytes};
    });
    ask("a");
    settle();
    EXPECT_EQ(heard, Names{"a=A"});
    EXPECT_TRUE(answers.empty());
}

TEST_F(AssetManagerTest, TheCacheKeepsOneVersionWithinItsSizeAndMayFail) {
    for (int version : {1, 2}) {
        offer("a", {{"a", Kind::text, std::to_string(version)}}, version);
        manager->LoadScriptInfo("a^none", SaveFlag::Global, {});
        settle();
        ask("a");
    }
    EXPECT_EQ(engine::files::list(engine::folders().cache + "/archives/a").size(), 1u);
    // The limit is smaller than an archive: storing b pushes out a, but b itself stays.
    engine::archive_cache::setGreatestSize(1);
    offer("b", {{"b", Kind::text, "B"}});
    offer("c", {{"c", Kind::text, "C"}});
    ask("b");
    settle();
    // A file in the place of the folder makes storing c fail. It must still be delivered.
    engine::files::write(engine::folders().cache + "/archives/c", "no folder can be made here");
    ask("c");
    settle();
    EXPECT_EQ(heard, (Names{"a=1", "a=2", "b=B", "c=C"}));
    EXPECT_EQ((std::array{manager->IsPreCached("a"), manager->IsPreCached("b"), manager->IsPreCached("c")}),
              (std::array{false, true, false}));
}

TEST_F(AssetManagerTest, NoArchiveUnpacksWithoutBound) {
    std::string bytes = engine::packArchive({{"a", Kind::text, std::string(100'000, 'a')}});
    // In a ZIP central directory entry the unpacked size stands 24 bytes after the start of the
    // signature.
    const std::size_t announced_size = bytes.find("PK\1\2") + 24;
    // Little-endian 1 and 1,879,048,192 against the true 100,000: a size too small is refused like
    // one too large.
    for (const std::string& size : {std::string("\1\0\0\0", 4), std::string("\0\0\0\x70", 4)})
        EXPECT_THROW(engine::unpackArchive(bytes.replace(announced_size, 4, size)), FormatError);
}

TEST_F(AssetManagerTest, PreloadsReportTheirMeanProgressAndSurviveAClearing) {
    for (const char* key : {"a", "b", "c"}) offer(key, {{key, Kind::text, ""}});
    engine::files::write(engine::folders().package + "/preloadasset.txt", "a, TRUE\r\nb,false\nc,true,3\nd,true");
    int lines = 0;
    manager->PreloadAssetData(SaveFlag::Global, {}, [&](int count) { lines = count; }, {});
    std::vector<float> progress;
    AssetDownloadChecker checker;
    checker.CheckPreloadState({"A^x", "b", "c"}, [&](float share) { progress.push_back(share); });
    ask("c");
    settle();
    // Only neighbouring repeats are dropped, so a step backwards would still show.
    progress.erase(std::unique(progress.begin(), progress.end()), progress.end());
    EXPECT_EQ(lines, 4);
    EXPECT_EQ(progress, (std::vector<float>{0, 0.5f, 1}));
    EXPECT_FALSE(checker.IsProcessing());
    // The list holds what to spare: a and b stay open, while c is closed although it was just
    // asked for.
    manager->ClearAssets(*manager->GetBundleListsToPass({}));
    EXPECT_EQ(engine::Archive::openNames(), (Names{"a", "b"}));
}

TEST_F(AssetManagerTest, ASceneIsAddedBeforeItsCallback) {
    offer("arena", {{"Arena", Kind::scene, "{}"}});
    const auto loaded = [&](const std::string& name) {
        // Looks for the scene during the callback, since after settle() the order could no longer
        // be told.
        if (engine::sceneTop().find("Arena")) heard.push_back(name);
    };
    manager->LoadScene("Arena", SaveFlag::Ingame, {this, 0, loaded});
    settle();
    EXPECT_EQ(heard, Names{"Arena"});
}

}  // namespace
}  // namespace tarnhold

/*
 * Runs the loader of the design tables against a pretended server, package and cache folder, and
 * checks which states it passes and which tables are in use afterwards. A Device starts with a
 * server of revision 7, a case then alters the server, the package or the kept files, and load()
 * steps a loader to its end and writes its states down as a road such as "1 2 4 100". The tables
 * carry their revision in their rows, so inUse() can tell old, new and mixed ones apart. Tables,
 * revisions and the failure count are static, so only one Device may live at a time, and its
 * destructor resets what the next would inherit.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "core/codec/MsgPackWriter.h"
#include "engine/device/Device.h"
#include "engine/objects/Node.h"
#include "engine/storage/Files.h"
#include "net/config/AppConfig.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/loader/LoadFSM.h"
#include "refdata/loader/RefDataLoader.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefBlackListManager.h"
#include "support/World.h"

namespace tarnhold {
namespace {

namespace files = engine::files;

std::string packed(int revision) {
    std::string bytes;
    MsgPackWriter(bytes).Write(revision);
    return bytes;
}

// The design tables of one revision, which stands in each of their rows.
RefDataFile::Tables tablesOf(int revision) {
    // Revision 7 gives [[7]], so the castle level and the actor both have the key 7 and the
    // blacklist holds word7. inUse() and the blacklist check read the revision back from these.
    const std::string row = "[[" + std::to_string(revision) + "]]";
    return {{"RefCastleLevel", R"({"c":["level"],"r":)" + row + "}"},
            {"RefActor", R"({"c":["id"],"r":)" + row + "}"},
            {"RefBlacklist", R"({"c":["id","text"],"r":[[1,"word)" + std::to_string(revision) + R"("]]})"},
            {"RefLater", "?"}};  // of a later client
}
// The size goes into RefLater alone, so a file can be made large without changing the tables that
// inUse() looks at.
std::string fileOf(int revision, std::size_t size = 1) {
    RefDataFile::Tables tables = tablesOf(revision);
    tables.set("RefLater", std::string(size, '?'));
    return RefDataFile::saveAllInOne(tables);
}
// RefLater stays at 1 in every revision, so from 6 to 7 only the three other tables count as
// changed.
std::string tableRevisions(int revision) {
    const std::string number = std::to_string(revision);
    return R"({"RefCastleLevel":)" + number + R"(,"RefActor":)" + number + R"(,"RefBlacklist":)" + number +
           R"(,"RefLater":1})";
}

// A device, its package, and a server that has the tables of one revision.
struct Device {
    // The members are ready before this body runs. The static state is set to that of a device
    // that has loaded nothing and failed at nothing.
    Device() {
        RefDataLoader::Init();
        RefDataManager::countLoad(true);
        RefDataManager::setRevision(0, 0);
        serve(7);
    }
    // This body runs before the members go, so the saved app_version can still be put back here.
    ~Device() {
        RefDataManager::InstallRefDatas({});
        RefDataManager::countLoad(true);
        AppConfig::review_mode = false;
        engine::device().app_version = app_version;
    }

    // Cases rely on a later answer for a name taking the place of the earlier one.
    void answer(const std::string& name, std::string body, int status = 200) {
        world.http->on("http://game/refdata?name=" + name, status, std::move(body));
    }
    void serve(int revision) {
        answer("revision", packed(revision));
        // The offset keeps the two revisions apart: for 7 this one is 107, so a mix-up of the two
        // would show.
        answer("cs_revision", packed(revision + 100));
        answer("table_revision", tableRevisions(revision));
        // The size is read at this moment, so a test that changes size_of_tables must call serve()
        // again.
        answer("all_in_one", fileOf(revision, size_of_tables));
        for (const auto& [name, json] : tablesOf(revision)) answer("js" + name, json);
    }
    // Only a revision and the tables are shipped, no table revisions. After taking these over, a
    // client has nothing to compare single tables by.
    void shipPackage(int revision) {
        files::write(world.folder + "/package/inbuild_refdata_revision", packed(revision));
        files::write(world.folder + "/package/inbuild_refdata_all_in_one", fileOf(revision, size_of_tables));
    }
    // Asks the server directly, without the loader. A thrown WebError and a status other than 200
    // both count as no answer, while a wrong body with status 200 counts as one.
    bool answers(const std::string& request) const {
        try {
            return world.http->fetch(engine::HttpCall::get("http://game/refdata?name=" + request), {}).status == 200;
        } catch (const engine::WebError&) {
            return false;
        }
    }
    std::string kept(std::string_view file) const { return cache.makeLocalPath(file); }

    // Runs a load to its end and tells its road.
    std::string load() {
        // Each call makes a new loader, as a new start would; what one load hands to the next is
        // in the files and the static state.
        const auto loader = LoadFSM::create("http://game/refdata");
        loader->start(LoadStateType::read_local_revision);
        std::string road;
        int last = 0;
        const bool ended = world.waitFor([&] {
            loader->run();
            const int state = loader->getCurrentState()->getType();
            // A state is written down only when it differs from the last one, so waiting in it for
            // many steps adds nothing. This comes before the question whether the loader is done,
            // so the final state is in the road too.
            if (state != last) road += (last ? " " : "") + std::to_string(state);
            last = state;
            return loader->isDone();
        });
        EXPECT_TRUE(ended) << road;
        // The loader driven by hand leaves the counting to its caller. The next load depends on
        // it: after a counted failure the road goes to 6 where it would go to 8.
        RefDataManager::countLoad(loader->isSuccess());
        return road;
    }

    // Which revision's tables are in use: 0 for none, -1 for a mixture.
    int inUse() const {
        const auto levels = RefDataManager::GetRefDataDic<RefCastleLevel>();
        const auto actors = RefDataManager::GetRefDataDic<RefActor>();
        // None means that all three are empty. If just one of them is filled, the check below
        // finds a mixture.
        if (!levels && !actors && RefCastleLevel::level_list.empty()) return 0;
        // The first level's key is the candidate that the actors and the linked level_list must
        // confirm. With level 7 and actor 6 the result is -1, and so it is when there are actors
        // but no levels.
        const int revision = levels.empty() ? -1 : (*levels.begin()).key;
        const bool whole = actors.contains(revision) && RefCastleLevel::level_list.size() == 1 &&
                           RefCastleLevel::level_list[0]->level == revision;
        return whole ? revision : -1;
    }

    support::LogLines log;  // failures are expected
    support::World world;
    // Read while the device is set up, before a case can change it.
    const std::string app_version = engine::device().app_version;
    std::size_t size_of_tables = 1;
    // Declared after world, whose folder it needs. It serves only to find the paths of the kept
    // files.
    RefDataCache cache{world.folder + "/cache/ref_datas", "http://game/refdata"};
};

// Files can't grow beyond this size, as on a full disk.
struct FullDisk {
    explicit FullDisk(rlim_t bytes) {
        ::getrlimit(RLIMIT_FSIZE, &before);
        // Writing past the limit raises SIGXFSZ, which ends the process by default. Ignored, it
        // lets the write fail with an error that the code under test has to handle.
        std::signal(SIGXFSZ, SIG_IGN);
        // Only the soft limit is lowered. The hard one stays, since a process without privileges
        // could not raise it again afterwards.
        const rlimit limit{bytes, before.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { ::setrlimit(RLIMIT_FSIZE, &before); }
    rlimit before{};
};

// ---- roads

struct Road {
    const char* name;
    // Runs on a fresh device whose server has revision 7, and must leave the server there, because
    // the test expects 7 in the end.
    std::function<void(Device&)> given;
    const char* road;
    const char* next;  // the same device's next start
};

// The road when the kept revision equals the server's and the kept tables can be read.
const char* const kept_and_current = "1 2 4 100";

// Cases that need old tables serve 6, load, and then serve 7 again. The numbers in a road are the
// values of the loader's state types.
const Road roads[] = {
    {"a new device without package tables", [](Device&) {}, "1 9 2 6 4 7 100", kept_and_current},
    {"the package's tables are the server's", [](Device& t) { t.shipPackage(7); }, "1 9 2 4 3 10 100",
     kept_and_current},
    {"tables changed since the package's were taken over",
     [](Device& t) {
         t.serve(6);
         t.shipPackage(6);
         // Takes over the package's tables, as package and server agree on 6. No table revisions
         // come with them, so the next road has 6 where the case of single tables has 8.
         t.load();
         t.serve(7);
     },
     "1 2 5 6 4 7 100", kept_and_current},
    {"the package is older", [](Device& t) { t.shipPackage(6); }, "1 9 2 6 4 7 100", kept_and_current},
    {"single tables changed",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
     },
     "1 2 5 8 4 7 100", kept_and_current},
    {"after a failed load all tables are fetched",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
         // The files are as in the case before; only the counted failure turns the road from 8 to
         // 6.
         RefDataManager::countLoad(false);
     },
     "1 2 6 4 7 100", kept_and_current},
    {"the kept tables are damaged",
     [](Device& t) {
         t.load();
         // The kept revision still equals the server's, so the damage shows only when the tables
         // are opened. State 4 therefore comes twice, first with the damaged file and then with
         // the fetched one.
         files::write(t.kept("_all_in_one"), "?");
     },
     "1 2 4 6 4 7 100", kept_and_current},
    {"the kept tables are damaged and old",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
         // The changed single tables have no readable file to go into, so this load fails. The
         // next start takes the road of a new device and recovers.
         files::write(t.kept("_all_in_one"), "?");
     },
     "1 2 5 8 1000", "1 9 2 6 4 7 100"},
    {"the kept revision is damaged",
     [](Device& t) {
         t.load();
         files::write(t.kept("_revision"), "?!");
     },
     "1 9 2 6 4 7 100", kept_and_current},
    {"the kept table revisions are damaged",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
         files::write(t.kept("_table_revision"), R"({"RefActor":)");
     },
     "1 2 5 6 4 7 100", kept_and_current},
    {"a revision without its tables, and an old package",
     [](Device& t) {
         t.load();
         t.shipPackage(6);
         // The revision that is left says 7, but without its tables it must not count, and the
         // package's 6 is too old to help.
         files::remove(t.kept("_all_in_one"));
     },
     "1 9 2 6 4 7 100", kept_and_current},
    {"tables without a revision, from before an update of the app",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
         t.shipPackage(7);
         // The tables left behind are of revision 6 and the package's of 7, so the final check on
         // 7 shows that the leftovers were not used.
         files::remove(t.kept("_revision"));
     },
     "1 9 2 4 3 10 100", kept_and_current},
    {"an updated app may know tables that were not kept up to date",
     [](Device& t) {
         t.load();
         // The server's revision is still 7, so the app's version alone makes the client fetch
         // everything again.
         engine::device().app_version = "9.9";
     },
     "1 9 2 6 4 7 100", kept_and_current},
    {"the server names no table revisions",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
         t.answer("table_revision", "");
     },
     "1 2 5 6 4 7 100", kept_and_current},
    {"the server took a table away",
     [](Device& t) {
         t.serve(6);
         t.load();
         t.serve(7);
         // The blacklist is no longer named. Fetching changed tables one by one could not take it
         // away, so all tables are fetched.
         t.answer("table_revision", R"({"RefActor":7,"RefCastleLevel":7})");
     },
     "1 2 5 6 4 7 100", kept_and_current},
};

TEST(RefDataLoader, EveryRoadEndsWithTheServersTables) {
    for (const Road& road : roads) {
        SCOPED_TRACE(road.name);
        Device device;
        road.given(device);
        EXPECT_EQ(device.load(), road.road);
        // Matters for the case whose first load fails: with the failure cleared, its second road
        // follows from the kept files alone.
        RefDataManager::countLoad(true);  // a new run of the app
        EXPECT_EQ(device.load(), road.next);
        EXPECT_EQ(device.inUse(), 7);
        EXPECT_EQ(RefDataManager::getRevision(), 7);
        EXPECT_EQ(RefDataManager::getCSRevision(), 107);
        EXPECT_TRUE(RefBlackListManager::containsBlacklist("word7"));
    }
}

// The package's 8 is higher than the server's 7, so the two can be told apart. Once the review
// mode is off, the client goes back from 8 to 7: a different revision counts, not only a higher
// one.
TEST(RefDataLoader, ReviewersPlayWithThePackagesTables) {
    Device device;
    device.shipPackage(8);
    AppConfig::review_mode = true;
    EXPECT_EQ(device.load(), "1 9 2 3 10 100");
    EXPECT_EQ(device.load(), "1 2 3 100");
    EXPECT_EQ(device.inUse(), 8);
    AppConfig::review_mode = false;
    EXPECT_EQ(device.load(), "1 2 5 6 4 7 100");
    EXPECT_EQ(device.inUse(), 7);
}

// ---- failures

struct Failure {
    const char* name;
    // Spoils the answer to one request and leaves the others as they were.
    std::function<void(Device&, const std::string& request)> happens;
};

// The stalled server test uses the first entry by its index, so "away" must stay in front.
// "refuses" sends a good file with status 500, so that only the status gives it away.
const Failure failures[] = {
    {"away",
     [](Device& t, const std::string& request) {
         t.world.http->on("http://game/refdata?name=" + request,
                          [](const engine::HttpCall&) -> engine::HttpAnswer { throw engine::WebError("away"); });
     }},
    {"refuses", [](Device& t, const std::string& request) { t.answer(request, fileOf(7), 500); }},
    {"empty", [](Device& t, const std::string& request) { t.answer(request, ""); }},
    {"another page", [](Device& t, const std::string& request) { t.answer(request, "<html>Log in first</html>"); }},
    {"half a file",
     [](Device& t, const std::string& request) { t.answer(request, fileOf(7).substr(0, fileOf(7).size() / 2)); }},
    {"tables that can't be linked",
     [](Device& t, const std::string& request) {
         RefDataFile::Tables tables = tablesOf(7);
         // The file itself is well formed, so the trouble comes only when the rows are linked.
         tables.add("RefGuildMatchRaidReward", R"({"c":["key"],"r":[[1],[2]]})");
         t.answer(request, RefDataFile::saveAllInOne(tables));
     }},
};

// Whatever an answer is like: the tables in use are whole, and known as what they are. Once the server is well
// again, so is the client.
TEST(RefDataLoader, NoFailureLeavesOldOrHalfTablesAsCurrent) {
    for (const bool has_old_tables : {false, true})
        for (const char* request : {"revision", "cs_revision", "table_revision", "jsRefActor", "all_in_one"})
            for (const Failure& failure : failures) {
                SCOPED_TRACE(std::string(request) + ": " + failure.name + (has_old_tables ? ", old tables" : ""));
                Device device;
                // What must still be in use after a failed load: the tables of the load before, or
                // none on a new device.
                const int old = has_old_tables ? 6 : 0;
                if (has_old_tables) {
                    device.serve(6);
                    device.load();
                    device.serve(7);
                }
                failure.happens(device, request);
                const bool success = device.load().ends_with(" 100");
                // With old tables the changed ones are fetched singly and all_in_one is not asked
                // for; a new device does the reverse. A failure in the request that is not asked
                // for must do no harm.
                const bool is_asked = request != std::string(has_old_tables ? "all_in_one" : "jsRefActor");
                // wrong table revisions only mean that all tables are fetched
                const bool is_needed = request != std::string("table_revision") || !device.answers(request);
                // For example, an empty table_revision still ends in success, while one refused
                // with status 500 fails the load.
                EXPECT_EQ(success, !is_asked || !is_needed);
                EXPECT_EQ(device.inUse(), success ? 7 : old);
                EXPECT_EQ(RefDataManager::getRevision(), success ? 7 : old);
                EXPECT_EQ(RefDataManager::getFailureCount(), success ? 0 : 1);

                // Puts right every answer that the failure changed, as serve() sets all of them.
                device.serve(7);
                RefDataManager::countLoad(true);
                EXPECT_TRUE(device.load().ends_with(" 100"));
                EXPECT_EQ(device.inUse(), 7);
            }
}

TEST(RefDataLoader, AFullDiskKeepsNoHalfFile) {
    struct Case {
        const char* name;
        std::function<void(Device&)> given;
        const char* road;
        int in_use;
        const char* next;
    };
    const Case cases[] = {
        {"a download", [](Device&) {}, "1 9 2 6 1000", 0, "1 9 2 6 4 7 100"},
        {"a patch",
         [](Device& t) {
             t.serve(6);
             t.load();
             t.serve(7);
         },
         "1 2 5 8 1000", 6, "1 9 2 6 4 7 100"},
        {"the package's copy", [](Device& t) { t.shipPackage(7); }, "1 9 2 4 3 10 100", 7, "1 9 2 4 3 10 100"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Device device;
        device.size_of_tables = 1 << 20;
        // The constructor served small tables, so they are served again with 1 << 20 filler bytes.
        // That is twice the limit of 512 << 10 below, while a revision file still fits.
        device.serve(7);
        c.given(device);
        {
            // The limit holds only in this block, so given() before it and the second load after
            // it can write whole files.
            const FullDisk full(512 << 10);
            EXPECT_EQ(device.load(), c.road);
        }
        EXPECT_EQ(device.inUse(), c.in_use);
        RefDataManager::countLoad(true);
        EXPECT_EQ(device.load(), c.next);
        EXPECT_EQ(device.inUse(), 7);
    }
}

// The way that start-up takes, with a server that first says nothing.
TEST(RefDataLoader, WaitsForAStalledServerAndTellsTheResult) {
    Device device;
    std::string heard;
    // Unlike Device::load(), this way counts its result itself, which the checks of the failure
    // count rely on.
    const auto load = [&] {
        engine::start(engine::root(), RefDataLoader::UnpackRefDataFromURL(
                                          "http://game/refdata", [&](bool success) { heard += success ? "+" : "-"; }));
    };
    device.world.http->hold(true);
    load();
    // A minute without an answer must yield neither success nor failure.
    device.world.run(60);
    EXPECT_EQ(heard, "");
    // Set while the request is still held back, so that releasing it brings the failure.
    failures[0].happens(device, "revision");
    device.world.http->hold(false);
    EXPECT_TRUE(device.world.waitFor([&] { return heard == "-"; }));
    EXPECT_EQ(RefDataManager::getFailureCount(), 1);
    device.serve(7);
    load();
    // The text gathers all results, so "-+" also proves that each load told its result just once.
    EXPECT_TRUE(device.world.waitFor([&] { return heard == "-+"; }));
    EXPECT_EQ(RefDataManager::getFailureCount(), 0);
    EXPECT_EQ(device.inUse(), 7);
}

}  // namespace
}  // namespace tarnhold

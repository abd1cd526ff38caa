/*
 * Drives the download manager with a simulated network and clock. Tests queue loads, let frames
 * pass through the world, and compare the text that the listener from hear() has gathered;
 * outcome() returns that text and empties it. Holding the simulated network keeps a request
 * unanswered, which lets a test look at running and waiting loads. The number of requests sent
 * tells whether an answer came from the network or from memory or disk.
 */
#include "assets/web/WWWManager.h"

#include <gtest/gtest.h>

#include "assets/web/IgnoreTimeScaleTimer.h"
#include "assets/web/WWWCache.h"
#include "core/util/Util.h"
#include "engine/picture/Texture.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"
#include "support/World.h"

namespace tarnhold {
namespace {

// Below the base path, each file holds its name in capitals.
struct Downloads : testing::Test {
    Downloads() {
        manager->SetBaseWebPath("http://cdn/");
        world.http->on("http://cdn/", [](const engine::HttpCall& call) {
            std::string body = WWWManager::MakePrivateKey(call.address);
            for (char& c : body) c = static_cast<char>(std::toupper(c));
            return engine::HttpAnswer{200, std::ssize(body), body};
        });
        world.http->on("http://cdn/missing", 404, "not here");
    }

    WWWObject::CallbackLoadComplete hear() {
        return [this](const Shared<WWWObject>& object) {
            // The time limit is asked about first, and the body is read only after success, since
            // late and failed objects may have no request to read from.
            heard += object->isTimeOut                        ? "late"
                     : WWWManager::IsSuccessWWWObject(object) ? *object->www->body()
                                                              : "failed";
            heard += " ";
            last = object;
        };
    }
    void load(std::string path, WWWOptions options = {}) {
        // A load without a listener gets the recording one, so a test that wants nobody to listen
        // has to call the manager itself.
        if (!options.onCallback) options.onCallback = hear();
        manager->LoadWWWAsync(DownLoadTypes::None, std::move(path), std::move(options));
    }
    // What is heard until all is quiet.
    std::string outcome() {
        world.run(3);
        // Emptying the text here makes the next expectation start afresh. Tests that compare heard
        // directly leave it filled, and the next outcome() repeats it.
        return std::exchange(heard, {});
    }
    // Counts from the start of the test, so later expectations include the earlier requests.
    std::size_t fetched() const { return world.http->calls().size(); }

    // Members are built in this order and destroyed in reverse, so the world is there before the
    // manager is asked for and outlives the reference to it.
    support::World world;
    support::LogLines log;
    engine::Ref<WWWManager> manager = WWWManager::instance();
    std::string heard;
    Shared<WWWObject> last;
};

TEST_F(Downloads, RunOneAtATimeTheMostUrgentFirst) {
    load("a");
    load("http://cdn/folder/b", {.priority = 5});
    load("missing", {.priority = 5});
    load("https://nobody/c", {.priority = -1});
    load("d");
    world.step();
    EXPECT_EQ(fetched(), 1);
    // The request for b has already been sent and still gets its answer; the next one, missing, is
    // the one held back.
    world.http->hold(true);
    EXPECT_EQ(outcome(), "B ");
    EXPECT_EQ(manager->GetProgressWithPath("http://cdn/missing"), 0);
    EXPECT_EQ(manager->GetProgressWithPath("http://cdn/a"), 1);  // it only waits
    // The listener could read the body of b during the callback, but the object has let go of its
    // request afterwards.
    EXPECT_FALSE(last->www);
    world.http->hold(false);
    EXPECT_EQ(outcome(), "failed A D failed ");
    EXPECT_FALSE(manager->IsWWWLoading());
}

// Objects without a request count as failed. Both are ready at once, yet a single step delivers
// one; heard isn't emptied in between, so outcome() shows both.
TEST_F(Downloads, AreDeliveredOneInAFrame) {
    for (int i = 0; i < 2; ++i) {
        const auto object = makeShared<WWWObject>();
        object->onCallback = hear();
        manager->AddCallback(object);
    }
    world.step();
    EXPECT_EQ(heard, "failed ");
    EXPECT_EQ(outcome(), "failed failed ");
}

// Both progress reports arrive although the first one throws, and the throwing completion callback
// is logged once and doesn't keep b from running.
TEST_F(Downloads, GoOnWhateverTheirListenersThrow) {
    std::vector<float> progress;
    load("a", {.onCallback = [](const auto&) { throw Error("callback"); },
               .onCallbackProgress =
                   [&](float part) {
                       progress.push_back(part);
                       throw Error("progress");
                   }});
    load("b");
    EXPECT_EQ(outcome(), "B ");
    EXPECT_EQ(progress, (std::vector<float>{0, 1}));
    EXPECT_EQ(log.count("download callback"), 1);
}

TEST_F(Downloads, GoOnWhenAnotherSceneIsLoaded) {
    engine::files::write(engine::folders().package + "/scenes/empty.json", "[]");
    load("a");
    load("b");
    // One step puts a on its way while b still waits, so the change of scene meets a load in each
    // state.
    world.step();
    engine::loadScene("empty");
    EXPECT_EQ(outcome(), "A B ");
    EXPECT_EQ(WWWManager::instance()->GetBaseWebPath(), "http://cdn/");
}

TEST_F(Downloads, APostTakesTheFieldsThatWereGivenBeforeIt) {
    auto& form = manager->WWWRequest();
    form.AddPostData("a", 1);
    form.AddPostData("b", "x");
    EXPECT_EQ(form.PostData(), "a=1&b=x");
    form.AddHeaderData("name", "x&y");
    form.AddHeaderData("id", "7");
    // A repeated name throws and leaves the first value, 7, in place.
    EXPECT_THROW(form.AddHeaderData("id", "8"), KeyError);
    load("get");
    load("first", {.isRequest = true});
    load("second", {.isRequest = true});
    outcome();
    std::string sent;
    for (const auto& call : world.http->calls()) sent += call.method + " " + call.body + ";";
    // The first post uses up the fields, so the second has an empty body, while the GET queued
    // ahead of both takes none. The & inside a value is escaped to %26, or it would split the
    // field in two.
    EXPECT_EQ(sent, "GET ;POST name=x%26y&id=7;POST ;");
    EXPECT_EQ(form.PostData(), "");
}

TEST_F(Downloads, APictureBecomesATexture) {
    world.http->on(
        "http://cdn/flag", 200,
        Util::fromBase64(
            "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAIAAAB7QOjdAAAADUlEQVR4nGP4zwAE/wEHAAH/4iOeWQAAAABJRU5ErkJggg=="));
    std::vector<Shared<engine::Texture>> textures;
    const auto take = [&](const Shared<WWWObject>& object) { textures.push_back(object->Texture()); };
    manager->LoadWWWAsync(DownLoadTypes::Texture, "flag", take);
    manager->LoadWWWAsync(DownLoadTypes::Texture, "text", take);
    manager->LoadWWWAsync(DownLoadTypes::None, "flag", take);
    outcome();
    EXPECT_EQ(textures.at(0)->pixels, (std::vector<std::uint32_t>{0xFF0000FF, 0xFFFF0000}));
    // A texture needs both the Texture type and a body that is a picture: the second body is the
    // plain word TEXT, and the third is the picture loaded with type None.
    EXPECT_FALSE(textures.at(1) || textures.at(2));
}

// ---- stopping

TEST_F(Downloads, NobodyHearsOfAStoppedOne) {
    world.http->hold(true);
    load("a", {.isSaveFile = true});
    load("b");
    load("c");
    world.step();
    // At this point a is running and b and c are waiting. Keys are matched by case, so "C" doesn't
    // stop c.
    for (const char* key : {"a", "b", "C"}) manager->StopWWW(key);
    world.http->hold(false);
    EXPECT_EQ(outcome(), "C ");
    EXPECT_EQ(WWWCache::LoadCache("a"), "A");  // it ran to its end
    // The two requests are a and c; b was taken out of the queue before it was sent.
    EXPECT_EQ(fetched(), 2);
}

TEST_F(Downloads, AllCanBeStoppedAtAnyMoment) {
    load("kept", {.isMemory = true});
    outcome();
    // Each round stops everything a frame later than the last, from before the first step to five
    // steps in, to catch the loads in different stages. What was heard before the stop is thrown
    // away; what counts is that a new load still works.
    for (int frames = 0; frames < 6; ++frames) {
        for (const char* path : {"kept", "a", "b"}) load(path);
        manager->LoadTitleWWWAsync(DownLoadTypes::None, "t", false, hear(), true);
        for (int i = 0; i < frames; ++i) world.step();
        manager->StopAllLoadWWW(true);
        heard.clear();
        load("kept");
        EXPECT_EQ(outcome(), "KEPT ") << frames;
    }
    // Stops from inside the progress callback, at its first and its last report. Even at 1, with
    // the download complete, the listener must not be called any more.
    for (const float moment : {0.0f, 1.0f}) {
        load("a", {.onCallbackProgress = [&](float part) {
                 if (part == moment) manager->StopAllLoadWWW(false);
             }});
        EXPECT_EQ(outcome(), "") << moment;
    }
    EXPECT_EQ(log.count(""), 0);  // no load went on without its request
}

// ---- what is kept

TEST_F(Downloads, MemoryAnswersFirstAndWithoutTheNetwork) {
    manager->LoadWWWAsync(DownLoadTypes::None, "config/a.json", {.isMemory = true});  // nobody listens
    load("missing", {.isMemory = true});
    outcome();
    // The folder is dropped and case ignored, so config/a.json is found as A.JSON. A failed
    // download isn't kept.
    EXPECT_TRUE(manager->IsExistMemory("A.JSON"));
    EXPECT_FALSE(manager->IsExistMemory("missing"));

    // The first load reaches the key a.json by its path, the second by its privateKey, so both get
    // the kept body. Only urgent goes to the network, as the third request after config/a.json and
    // missing.
    load("other/A.json");
    load("x", {.privateKey = "a.json", .isMemory = true});
    load("urgent", {.priority = 100});
    EXPECT_EQ(outcome(), "A.JSON URGENT A.JSON ");
    EXPECT_EQ(fetched(), 3);
    EXPECT_EQ(*manager->LoadMemoryObject("a.json")->body(), "A.JSON");

    // The second call finds nothing left to delete, and the next load has to fetch again.
    EXPECT_TRUE(manager->DeleteWWW("A.json"));
    EXPECT_FALSE(manager->DeleteWWW("A.json"));
    load("a.json");
    outcome();
    EXPECT_EQ(fetched(), 4);
}

TEST_F(Downloads, MemoryHoldsOnToWhatStillRuns) {
    const auto object = makeShared<WWWObject>();
    object->privateKey = "a";
    object->www = makeShared<engine::HttpRequest>(engine::HttpCall::get("http://cdn/a"));
    WWWMemory memory;
    EXPECT_TRUE(memory.AddWWWObject(object));
    EXPECT_FALSE(memory.AddWWWObject(object));
    // The request hasn't finished yet, so neither deleting nor clearing removes it. After a step
    // of the world it has, and clearing works.
    EXPECT_FALSE(memory.DeleteWWWObject("a"));
    memory.ClearWWW();
    EXPECT_TRUE(memory.IsExistPrivateKey("a"));
    world.step();
    memory.ClearWWW();
    EXPECT_FALSE(memory.IsExistPrivateKey("a"));
}

TEST_F(Downloads, TheDiskAnswersInPlaceOfTheNetwork) {
    world.http->on("http://cdn/empty", 200, "");
    for (const char* path : {"Saved", "missing", "empty"}) load(path, {.isSaveFile = true});
    load("unsaved");
    outcome();
    // Of the four loads one leaves a file: missing failed, empty had no content and unsaved didn't
    // ask for it. The file's name is in lower case.
    EXPECT_EQ(engine::files::list(manager->GetCahchPath()), std::vector<std::string>{"saved"});

    // The last argument allows overwriting. Without it the existing file stays, so the next load
    // still hears "SAVED " and not "second".
    EXPECT_FALSE(WWWCache::SaveCache("SAVED", "second", false));
    load("elsewhere/saved");
    EXPECT_EQ(outcome(), "SAVED ");
    EXPECT_TRUE(WWWCache::SaveCache("SAVED", "third", true));
    load("saved");
    EXPECT_EQ(outcome(), "third ");
    // Still the first four requests: both later loads were answered from the file, though they
    // didn't set isSaveFile.
    EXPECT_EQ(fetched(), 4);

    WWWCache::ClearCacheFiles();
    EXPECT_FALSE(manager->IsExistCacheFile("saved"));
    EXPECT_FALSE(WWWCache::LoadCache("saved"));
}

TEST_F(Downloads, NoKeyLeadsOutOfTheCache) {
    const std::string outside = engine::folders().cache + "/secret";
    engine::files::write(outside, "mine");
    // The folder has to exist, or a key such as ../secret might fail just because there is nothing
    // to climb out of.
    WWWCache::MakeCacheDirectory();
    for (const std::string& key : std::vector<std::string>{"../secret", "../new", "..\\new", outside, "..", ""}) {
        // A key that can't be used for a file costs the caller nothing but the caching; the body
        // is still delivered.
        load("a", {.privateKey = key, .isSaveFile = true});
        EXPECT_EQ(outcome(), "A ") << key;
        EXPECT_FALSE(WWWCache::SaveCache(key, "theirs", true)) << key;
        EXPECT_FALSE(WWWCache::LoadCache(key)) << key;
    }
    EXPECT_EQ(engine::files::read(outside), "mine");
    EXPECT_EQ(engine::files::list(engine::folders().cache), std::vector<std::string>{"secret"});
    EXPECT_TRUE(engine::files::list(manager->GetCahchPath()).empty());
}

TEST_F(Downloads, ACacheThatCantBeWrittenCostsNoDownload) {
    // A plain file under the folder's name keeps the folder from being created, so each write to
    // the cache fails.
    engine::files::write(manager->GetCahchPath(), "a file in the folder's place");
    EXPECT_FALSE(WWWCache::SaveCache("a", "A", true));
    load("a", {.isSaveFile = true});
    EXPECT_EQ(outcome(), "A ");
}

TEST_F(Downloads, TheCacheCanBeReadALittleInEachFrame) {
    const std::string content = std::string(1024, 'x') + "end";
    WWWCache::SaveCache("long", content, true);
    std::vector<std::optional<std::string>> read;
    for (const char* name : {"long", "none"})
        start(manager, WWWCache::LoadCacheAsync(name, [&](const auto& bytes) { read.push_back(bytes); }));
    world.run(0.2);
    // The absent file has been reported by now, though it was started second, and the 1027 bytes
    // of the other are one frame short of their end.
    EXPECT_EQ(read.size(), 1);
    world.step();
    EXPECT_EQ(read, (std::vector<std::optional<std::string>>{std::nullopt, content}));
}

// ---- time

TEST_F(Downloads, TheTitleQueueGivesUpOnlyWhenAskedTo) {
    // With game time standing still, a limit counted in scaled time would never run out.
    TimeScaleControl::setScale(TimeScaleControl::global, 0);
    world.http->hold(true);
    manager->LoadTitleWWWAsync(DownLoadTypes::None, "a", false, hear(), true);
    manager->LoadTitleWWWAsync(DownLoadTypes::None, "b", false, hear(), false);
    world.run(29.9);
    EXPECT_EQ(heard, "");
    // This carries a past its limit and leaves b, which was queued without one, held for a long
    // time too; b must still be waiting and answer once released.
    world.run(60);
    EXPECT_EQ(heard, "late ");
    EXPECT_FALSE(last->www);
    world.http->hold(false);
    EXPECT_EQ(outcome(), "late B ");
}

TEST_F(Downloads, TheTitleQueueRunsBesideTheOtherAndAlwaysFetches) {
    // The cache holds "old", but the title queue is expected to fetch and deliver "T".
    WWWCache::SaveCache("t", "old", true);
    manager->LoadTitleWWWAsync(DownLoadTypes::None, "t", {.isMemory = true, .onCallback = hear()});
    load("a");
    world.step();
    // Two requests after one step show that both queues have a load running at the same time.
    EXPECT_EQ(fetched(), 2);
    manager->StopWWW("t");  // not its queue
    EXPECT_EQ(outcome(), "T A ");
    EXPECT_TRUE(manager->IsExistMemory("t"));

    manager->LoadTitleWWWAsync(DownLoadTypes::None, "u", {.isMemory = true, .onCallback = hear(), .bTimeOut = true});
    manager->LoadTitleWWWAsync(DownLoadTypes::None, "u", {.isMemory = true, .bTimeOut = true});
    EXPECT_EQ(outcome(), "U ");
    EXPECT_FALSE(manager->IsExistMemory("u"));  // what has a time limit is never kept
}

TEST_F(Downloads, ASlowOneIsToldByTheRealTimeInTheForeground) {
    // At four times the speed, 9 seconds would count as 36 if the timer followed game time.
    TimeScaleControl::setScale(TimeScaleControl::global, 4);
    world.http->hold(true);
    load("a");
    load("b");
    world.run(9);
    world.loop->setPaused(true);
    world.run(60);
    EXPECT_FALSE(manager->IsTimeOut());
    world.loop->setPaused(false);
    manager->node()->get<IgnoreTimeScaleTimer>()->Resume();  // once is enough
    // The pause doesn't count, so this makes 9.5 seconds in the foreground and the next run 10.5;
    // the limit lies between the two.
    world.run(0.5);
    EXPECT_FALSE(manager->IsTimeOut());
    world.run(1);
    EXPECT_TRUE(manager->IsTimeOut());

    // Releasing and holding again lets a finish and keeps b back, so b is measured from its own
    // start.
    world.http->hold(false);
    world.http->hold(true);
    world.run(9);
    EXPECT_TRUE(manager->IsWWWLoading());
    EXPECT_FALSE(manager->IsTimeOut());  // the next one has its own time
    world.http->hold(false);
    world.run(20);
    EXPECT_FALSE(manager->IsTimeOut());
    // With the queue empty the timer has to stop, or an idle manager would report a time-out.
    EXPECT_FALSE(manager->node()->get<IgnoreTimeScaleTimer>()->IsPlaying());
}

}  // namespace
}  // namespace tarnhold

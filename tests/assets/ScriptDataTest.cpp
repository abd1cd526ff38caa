/*
 * Checks how script data stored in a bundle becomes components and field values on a node, and how
 * the helpers around the asset manager load, cache and cast assets. offerBox() packs a template
 * with its script, and loadBox() loads it with or without applying the script. Assets that a
 * script only names are brought by a loader afterwards. Further tests cover the ingame list, typed
 * loading and sprites that wait for their atlas.
 */
#include "assets/Bundles.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/data/AssetData.h"
#include "assets/data/IngameCacheManager.h"
#include "assets/data/ResourcesCache.h"
#include "assets/script/AssetLoaders.h"
#include "engine/picture/Material.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"
#include "refdata/lobby/RefItem.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

struct Scripted : engine::Component {
    enum class Mood { calm, wild };
    struct Voice {
        Shared<engine::AudioClip> clip;
        Shared<engine::Material> look;
        FIELDS(Voice, clip, look)
    };
    // The starting values differ from what a failed or empty conversion gives, so a field that was
    // set can be told from one left alone.
    int count = 5, wrong = 5;
    std::string text = "set";
    Mood mood = Mood::calm;
    Color color;
    engine::Rect area;
    Bounds box;
    engine::Ref<Scripted> other;
    ListOf<float> numbers;
    Shared<engine::Font> font;
    Shared<engine::AudioClip> hit;
    ListOf<Shared<engine::AudioClip>> clips;
    std::vector<Voice> voices;
    // Script data finds the fields by these names.
    FIELDS(Scripted, count, wrong, text, mood, color, area, box, other, numbers, font, hit, clips, voices)
};

struct ScriptDataTest : WithBundles {
    ScriptDataTest() {
        // Scripts name their components by type, so this one must be known before a box is loaded.
        engine::registerType<Scripted>();
        AssetBundleManager::InitSingleton();
    }

    // The bundle "box", whose template has two children and the script for the first.
    void offerBox(const std::string& data) {
        JsonObject script;
        // Four entries, of which two can take effect: "Nobody" is no registered type and 0/7 no
        // existing child, and both are passed over. The last path has a backslash as its
        // separator.
        script.put("ScriptData", R"({"Nobody":{"pos":"0","data":{}},"Scripted#0":{"pos":"0/7","data":{}},
            "Scripted#1":{"pos":"0/0","data":)" +
                                     data + R"(},"Scripted#2":{"pos":"0\\1","data":{}}})");
        offer("box", {{"box", Kind::node_template,
                       R"({"AssetBundleEtcData":{"objAttached":["Hit"],"objLists":[{"@more":[{},{}]}],)" +
                           script.encode().substr(1) + "}"},
                      {"Hit", Kind::audio, ""}});
    }
    engine::Ref<engine::Node> loadBox(bool scripted) {
        engine::Ref<engine::Node> box;
        const auto take = [&](engine::Ref<engine::Node> loaded) { box = loaded; };
        // LoadCardPack applies the script, while LoadActor gives the plain template.
        scripted ? bundles()->LoadCardPack<engine::Node>("box", take) : bundles()->LoadActor<engine::Node>("box", take);
        settle();
        return box;
    }
    static Ptr<AssetBundleManager> bundles() { return AssetBundleManager::instance(); }
    static auto scriptedIn(engine::Ref<engine::Node> node) { return node->below<Scripted>(engine::Inactive::count); }
};

TEST_F(ScriptDataTest, ACopyOfTheTemplateGetsComponentsAndFields) {
    offerBox(R"j({"count":"12","wrong":"many","text":"null","mood":"wild","color":"RGB(1, 0.5, 0)","hit":"Hit",
        "area":"(x:1, y:2, width:64, height:32)","box":{"Extents":"(1, 2.5, 3)"},"other":"0/1",
        "numbers":{"0":1,"1":2.5}})j");
    EXPECT_TRUE(scriptedIn(loadBox(false)).empty());
    const auto box = loadBox(true);
    const auto made = scriptedIn(box);
    ASSERT_EQ(made.size(), 2u);
    const Scripted& first = *made[0];
    // "12" becomes 12, a text that is no number gives 0 instead of leaving the 5, and "null" gives
    // an empty text.
    EXPECT_EQ(std::tuple(first.count, first.wrong, first.text), std::tuple(12, 0, ""));
    EXPECT_EQ(first.mood, Scripted::Mood::wild);
    // The area starts at x 1 and is 64 wide, so its high edge is 65.
    EXPECT_EQ(std::tuple(first.color.g, first.area.high.x, first.box.Extents.y), std::tuple(0.5f, 65.f, 2.5f));
    EXPECT_EQ(first.other, made[1]);
    EXPECT_EQ(first.numbers, (std::vector<float>{1, 2.5f}));
    EXPECT_EQ(first.hit, manager->LoadObjectCache("box^Hit", 0, false));
    EXPECT_EQ(loadBox(true), box);
    // The node belongs to the manager's assets, so clearing them ends it and the reference turns
    // false.
    manager->ClearAssets();
    EXPECT_FALSE(box);
}

TEST_F(ScriptDataTest, AMalformedScriptLeavesThePlainTemplate) {
    // An unknown enum name, a colour of one part, a path that is no number and an asset that isn't
    // attached. Any of them gives up the whole script, even the sound entry for the second child.
    for (const char* data : {R"({"mood":"odd"})", R"j({"color":"RGB(1)"})j", R"({"other":"0/x"})",
                             R"({"voices":{"0":{"look":"unattached"}}})"}) {
        offerBox(data);
        EXPECT_TRUE(scriptedIn(loadBox(true)).empty()) << data;
        // Closes the box, so that the next round reads the one offered then.
        manager->ClearAssets();
    }
}

TEST_F(ScriptDataTest, ALoaderBringsWhatTheScriptOnlyNames) {
    struct Loader : BaseAssetLoaderWithScriptData {
        // Turns a bare name into a full one: "Roar" is looked for as sound^Roar.
        std::string GetPostAssetFileNameFormat(Kind, const std::string& name) override { return "sound^" + name; }
        bool IsLoadFromResourcesDirectly(Kind, const std::string&) override { return false; }
        std::string GetPostAssetFilePathInResources(Kind, const std::string&) override { return {}; }
        void CompletePostLoad() override { ++completed; }
        int completed = 0;
    } loader;
    offerBox(R"({"font":"Serif","hit":"Roar","clips":{"0":"","1":"Roar"},"voices":{"0":{"clip":"Hum"}}})");
    offer("sound", {{"Roar", Kind::audio, ""}, {"Hum", Kind::audio, ""}});
    const auto box = engine::copy(loadBox(false));
    // Adds the components and collects the names still to be loaded; LoadPostAsset then fetches
    // them and fills the fields.
    ASSERT_TRUE(loader.CheckScriptData({box}));
    loader.LoadPostAsset(false, SaveFlag::Global, false);
    settle();
    const Scripted& first = *scriptedIn(box).at(0);
    // "Serif" is nowhere on offer, yet the load completes, and does so once.
    EXPECT_EQ(loader.completed, 1);
    EXPECT_EQ(first.hit->name, "Roar");
    // The empty name keeps its place as null, so the indices of the list still fit.
    EXPECT_EQ(first.clips, (std::vector<Shared<engine::AudioClip>>{nullptr, first.hit}));
    EXPECT_EQ(first.voices.at(0).clip->name, "Hum");
}

TEST_F(ScriptDataTest, TheIngameLoaderEndsOnceAndNotAfterItsOwnEnd) {
    for (const char* key : {"a", "b"}) offer(key, {{"x", Kind::node_template, "{}"}});
    int ends = 0;
    BaseAssetLoaderIngames loader([&] { ++ends; });
    // A repeated name and a missing asset both count towards the single end.
    for (const char* name : {"a^x", "a^x", "a^y"}) loader.LoadAsset(name, IngameAssetType::SceneObject, true, 2, false);
    // This loader is a temporary and dies with the statement. Its request goes with it, so "b"
    // isn't fetched and the 10 is not added.
    BaseAssetLoaderIngames([&] { ends += 10; }).LoadAsset("b^x", IngameAssetType::Texture, true, 2, false);
    world.run(2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(fetched(), Names{"a"});
}

TEST_F(ScriptDataTest, AssetsAreTakenAsTheirOwnClassOnly) {
    offer("packs", {{"packs", Kind::data, R"({"sprite_names":["gem"]})"}});
    const auto result = makeShared<AsyncLoadResult<SpritePackMap>>();
    const auto waiting = engine::start(engine::root(), bundles()->LoadTeamColorAsync("packs", result));
    // The direct call doesn't wait, so it gives nothing until the coroutine has brought the asset.
    EXPECT_FALSE(bundles()->LoadTeamColor<SpritePackMap>("packs"));
    ASSERT_TRUE(world.waitFor([&] { return !waiting.running(); }));
    EXPECT_EQ(result->result_object->sprite_names, Names{"gem"});
    EXPECT_EQ(bundles()->LoadTeamColor<SpritePackMap>("packs"), result->result_object);
    EXPECT_THROW(bundles()->LoadActor<engine::Node>("packs"), InvalidCast);
    EXPECT_THROW(bundles()->LoadShared<Bounds>("packs"), InvalidCast);

    // A miss is remembered, so the second try adds no second line to the log.
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(ResourcesCache::Load<engine::Node>("nowhere"));
    EXPECT_EQ(log.count("can't laod : nowhere : Node"), 1);
}

TEST_F(ScriptDataTest, TheIngameListIsCachedInItsOrder) {
    support::TestTables tables;
    // Rows are taken by the order column, 1 to 3, which puts b^x and b^y before a. Both lie in one
    // bundle, so "b" is fetched once.
    tables.json<RefIngameCashingAsset>(R"({"c":["id","order","assetname"],"r":[[1,3,"a"],[2,1,"b^x"],[3,2,"b^y"]]})");
    tables.install();
    for (const char* key : {"a", "b"}) offer(key, {});
    IngameCacheManager::Instance()->Initialize();
    IngameCacheManager::Instance()->Play();
    settle();
    EXPECT_EQ(fetched(), (Names{"b", "a"}));
    EXPECT_TRUE(manager->IsCached({"a", "b"}));
    // The bundles are only stored on the device, not left open.
    EXPECT_EQ(engine::Archive::openNames(), Names());
}

TEST_F(ScriptDataTest, ASpriteGetsItsPictureWhenItsAtlasComes) {
    offer("atlastexture", {{"ui", Kind::atlas, R"({"sprites":["gem"]})"}});
    // The sprite is handed out empty at once. Its picture is filled in on the same object when the
    // atlas bundle has arrived.
    const auto sprite = engine::spriteOfAtlas("gem", "ui");
    EXPECT_EQ(sprite->size.x, 0);
    settle();
    EXPECT_GT(sprite->size.x, 0);
    // From here on an atlas is looked for in a variant bundle of its own, as the second fetch
    // shows.
    bundles()->setUseHalfSizeAtlas(true);
    offer("variant.map", {});
    engine::spriteOfAtlas("tree", "map");
    settle();
    EXPECT_EQ(fetched(), (Names{"atlastexture", "variant.map"}));
}

}  // namespace
}  // namespace tarnhold

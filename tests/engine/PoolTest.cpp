/*
 * Checks how components are copied, pooled and kept single. copy clones a tree by the members
 * named in FIELDS, and SceneObjectCache hands out such copies, takes them back and hands them out
 * again as if new. The pool tests make copies of one inactive source, return them at once or after
 * a delay, and watch callbacks, routines and the probe's trace. The last tests cover the two kinds
 * of singleton.
 */
#include <gtest/gtest.h>

#include "core/base/Singleton.h"
#include "engine/Probe.h"
#include "engine/objects/ComponentSingleton.h"
#include "engine/scene/SceneObjectCache.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct Badge {
    int count = 0;
    std::vector<Ref<Node>> marks;
    FIELDS(Badge, count, marks)
};
struct ItemBase : Component {
    Ref<Node> icon;
    std::string title = "none";
    FIELDS(ItemBase, icon, title)
};
struct Item : ItemBase {
    std::array<Badge, 2> badges;
    Ref<ItemBase> other;
    int taps = 0;  // state, no field
    void OnDeleteBySceneObjectCache() {
        // An empty std::function throws when called, and most items here set none.
        if (on_return) on_return();
    }
    std::function<void()> on_return;
    FIELDS(Item, badges, other)
    CALLS(Item, OnDeleteBySceneObjectCache)
};

TEST(Copies, TakeFieldsAndTurnTheirReferences) {
    support::World world;
    const Ref<Node> elsewhere = Node::make("elsewhere"), source = Node::make("item"), icon = Node::make("icon", source);
    const auto item = source->add<Item>();
    icon->setActive(false);
    item->icon = icon;
    item->title = "sword";
    item->taps = 3;
    // One reference into the copied tree, one out of it and one empty: the copy turns the first to
    // its own icon and keeps the other two.
    item->badges[1] = {7, {icon, elsewhere, nullptr}};
    item->other = item;

    const Ref<Node> made = copy(source, elsewhere);
    const auto twin = made->get<Item>();
    const Ref<Node> twin_icon = made->find("icon");
    EXPECT_NE(made, source);
    EXPECT_EQ(made->parent(), elsewhere);
    EXPECT_FALSE(twin_icon->active());
    EXPECT_EQ(twin->icon, twin_icon);
    EXPECT_EQ(twin->title, "sword");
    // taps is not among the FIELDS, so the copy starts with the default and not with 3.
    EXPECT_EQ(twin->taps, 0);
    EXPECT_EQ(twin->badges[1].count, 7);
    EXPECT_EQ(twin->badges[1].marks, (std::vector<Ref<Node>>{twin_icon, elsewhere, nullptr}));
    EXPECT_EQ(twin->other, twin);
    EXPECT_EQ(item->icon, icon);
}

struct Pool : testing::Test {
    support::World world;
    Ref<Node> board = Node::make("board");
    Ref<Item> source;

    Pool() {
        Probe::also = nullptr;
        const Ref<Node> node = Node::make("row");
        node->setActive(false);
        source = node->add<Item>();
        probe("label", node);
    }
    Ref<Item> make(bool* reused = nullptr) {
        // The 1 below is the cache type that purgeCacheByType later asks for.
        SceneObjectCache::CacheResult result;
        const auto item = SceneObjectCache::Make(source, board, 1, &result);
        if (reused) *reused = result.is_cached;
        return item;
    }
};

TEST_F(Pool, HandsOutTheOldestIdleCopyAnew) {
    bool reused = true;
    const auto first = make(&reused), second = make();
    EXPECT_FALSE(reused);
    EXPECT_TRUE(first->active());
    world.step();
    Probe::take();
    SceneObjectCache::Delete(first->node());
    EXPECT_EQ(Probe::take(), "label.disabled");
    SceneObjectCache::Delete(second->node());
    // Had this moved first behind second in the queue, the next make would return second.
    SceneObjectCache::Delete(first->node());  // a second return counts for nothing
    Probe::take();
    EXPECT_EQ(make(&reused), first);
    EXPECT_TRUE(reused);
    EXPECT_EQ(Probe::take(), "label.enabled label.created label.start");
    EXPECT_EQ(first->node()->parent(), board);
    const auto hidden = SceneObjectCache::Make(source, board, 2, nullptr, false);
    EXPECT_EQ(hidden, second);
    // A copy wanted inactive still goes through its whole start before it is switched off.
    EXPECT_EQ(Probe::take(), "label.enabled label.created label.start label.disabled");
    EXPECT_EQ(SceneObjectCache::instance()->ChildCount, 1);
}

TEST_F(Pool, ReturningEndsWhatRuns) {
    const auto item = make();
    const auto routine = start(item, []() -> Routine { co_await Seconds{1}; });
    const auto label = item->node()->find("label")->get<Probe>();
    after(label, 0.1, "ring");
    const auto nested = make();
    // Returns another copy while the first return is still under way, so the cache has to bear a
    // nested call.
    item->on_return = [&] { SceneObjectCache::Delete(nested->node()); };
    SceneObjectCache::Delete(item->node());
    EXPECT_FALSE(routine.running());
    EXPECT_FALSE(pending(label, "ring"));
    EXPECT_FALSE(nested->node()->active());
}

TEST_F(Pool, ADelayedReturnConcernsOneTakingOnly) {
    int called = 0;
    const std::function<void(Ref<Item>)> count = [&](Ref<Item>) { ++called; };
    const auto item = make();
    SceneObjectCache::DeleteDelayed(item, 0.2f, count);
    // The copy goes back early and is taken again, and the delayed return still waiting must not
    // take it from its new holder. The callback counts once for it.
    SceneObjectCache::Delete(item->node());
    EXPECT_EQ(make(), item);
    world.run(0.3);
    EXPECT_EQ(called, 1);
    EXPECT_TRUE(item->active());
    SceneObjectCache::DeleteDelayed(item->node(), 0.1f);
    world.run(0.1);
    EXPECT_FALSE(item->active());
    const auto gone = make();
    SceneObjectCache::DeleteDelayed(gone, 0.1f, count);
    // The node is gone before its time is up, yet the callback still runs, which makes the count
    // 2.
    destroy(gone->node());
    world.run(0.1);
    EXPECT_EQ(called, 2);
    support::LogLines log;
    const auto last = make();
    // An error in the callback is logged and does not keep the copy from going back.
    SceneObjectCache::DeleteDelayed<Item>(last, 0.1f, [](Ref<Item>) { throw Error("broken"); });
    world.run(0.1);
    EXPECT_EQ(log.count("broken"), 1);
    EXPECT_FALSE(last->active());
}

TEST_F(Pool, APurgeDestroysIdleCopiesAndLaterTheOthers) {
    const auto idle = make(), used = make();
    SceneObjectCache::Delete(idle->node());
    int roots = 0;
    SceneObjectCache::purgeCacheByType(2);
    EXPECT_TRUE(idle);
    // The root arrives with its idle copies still below it, here the one.
    SceneObjectCache::purgeCacheByType(1, [&](Ref<Node> root) { roots += root->childCount(); });
    EXPECT_EQ(roots, 1);
    EXPECT_FALSE(idle);
    EXPECT_TRUE(used);
    const auto fresh = make();
    // This copy was out during the purge, so its return destroys it and does not pool it.
    SceneObjectCache::Delete(used->node());
    EXPECT_FALSE(used);
    const Ref<Node> foreign = Node::make("foreign", board);
    SceneObjectCache::DeleteChildren<Item>(board);
    EXPECT_FALSE(fresh->active());
    SceneObjectCache::purgeCache(source->node());
    EXPECT_FALSE(fresh);
    SceneObjectCache::Delete(foreign);
    EXPECT_FALSE(foreign);
}

TEST_F(Pool, ManyCopiesAndRoutinesComeAndGo) {
    const auto held = std::make_shared<int>();
    for (int round = 0; round < 5; ++round) {
        std::vector<Ref<Item>> items;
        for (int i = 0; i < 2000; ++i) {
            items.push_back(make());
            start(items.back(), [held]() -> Routine { co_await Seconds{1000}; });
            after(items.back(), 1000, "OnDeleteBySceneObjectCache");
        }
        world.step();
        for (const auto& item : items) SceneObjectCache::Delete(item->node());
        world.step();
        // Each routine holds a share through its capture, so a count of 1 proves that all 2000 are
        // gone, although their waits of 1000 s never ended.
        EXPECT_EQ(held.use_count(), 1);
        // Purging after rounds 1 and 3 makes the next round build new copies, while rounds 1 and 3
        // themselves reuse idle ones.
        if (round % 2) SceneObjectCache::purgeCacheByType(1);
    }
    Probe::take();
}

struct Plain : Singleton<Plain> {};

TEST(Singletons, AreMadeAtTheFirstCall) {
    EXPECT_FALSE(Plain::Instance_noneCreate());
    const Ptr<Plain> first = Plain::Instance();
    EXPECT_EQ(Plain::Instance(), first);
    EXPECT_EQ(Plain::Instance_noneCreate(), first);
}

struct Service : ComponentSingleton<Service> {
    int made = 0;
    void OnInstanceCreated() override { ++made; }
};

TEST(ComponentSingletons, KeepOneInstance) {
    support::World world;
    EXPECT_FALSE(Service::Instance_noneCreate());
    const auto first = Service::Instance();
    EXPECT_EQ(first->node()->name(), "_Service");
    EXPECT_EQ(Service::Instance(), first);
    const Ref<Node> other = Node::make("other");
    // A second instance is refused, and the node it was added to goes with it.
    EXPECT_FALSE(other->add<Service>());
    EXPECT_FALSE(other);
    EXPECT_EQ(first->made, 1);
    first->node()->setActive(false);
    Service::Reset();
    EXPECT_FALSE(Service::Instance_noneCreate());
    // Reset forgets the instance without destroying it, so the next call finds the same one, even
    // on an inactive node.
    EXPECT_EQ(Service::Instance(), first);
}

}  // namespace
}  // namespace tarnhold::engine

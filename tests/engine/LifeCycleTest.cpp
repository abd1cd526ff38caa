/*
 * Records the order in which the engine calls components back while nodes are stepped, shown,
 * moved and destroyed, and checks how references, messages and handler lists treat objects that
 * are gone. Probes write each callback as "name.callback" into one shared trace, which
 * Probe::take() hands out and empties. Each row of `cases` acts on a fresh Tree, and the test
 * compares what was traced since. The hook Probe::also is shared as well and has to be cleared
 * before the objects its function refers to are gone.
 */
#include <gtest/gtest.h>

#include "engine/Probe.h"
#include "engine/objects/HandlerList.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// A small scene: a holds b, b holds c.
struct Tree {
    support::World world;
    Ref<Probe> a, b, c;

    explicit Tree(bool active = true) {
        Probe::also = nullptr;
        const Ref<Node> top = Node::make("a");
        // Done before the first component is added, so that a hidden tree has seen no callback at
        // all; this is what the rows with `false` start from.
        top->setActive(active);
        a = top->add<Probe>();
        b = probe("b", top);
        c = probe("c", b->node());
        Probe::take();
    }
    ~Tree() { Probe::also = nullptr; }
};

struct Case {
    const char* name;
    std::function<void(Tree&)> act;
    const char* trace;
    bool begins_active = true;
};

// There is one hook for all probes, so a second call replaces the first. Only the pointer
// `callback` is kept, so pass a literal.
void on(const char* callback, std::function<void(Probe&)> act) {
    Probe::also = [=](const std::string& now, Probe& probe) {
        if (now == callback) act(probe);
    };
}

const Case cases[] = {
    {"a new component lives at once", [](Tree&) { probe("d"); }, "d.created d.enabled"},
    {"the start comes right before the first frame, oldest first", [](Tree& t) { t.world.step(0.05); },
     "a.start a.frame b.start b.frame c.start c.frame a.late b.late c.late"},
    {"or before the first fixed step",
     [](Tree& t) {
         destroy(t.b->node());
         Probe::take();
         t.world.step(0.2);
     },
     "a.start a.fixed a.fixed a.frame a.late"},
    {"a tree wakes in two passes", [](Tree& t) { t.a->node()->setActive(true); },
     "a.created b.created c.created a.enabled b.enabled c.enabled", false},
    {"a template that hides itself stops there, its children wait",
     [](Tree& t) {
         // Hidden in its own created callback, b is not enabled in the second pass, and c is not
         // even created until b is shown; b is not created again then.
         on("b.created", [](Probe& b) { b.node()->setActive(false); });
         t.a->node()->setActive(true);
         t.b->node()->setActive(true);
     },
     "a.created b.created a.enabled c.created b.enabled c.enabled", false},
    {"hiding and showing in one frame is a real change",
     [](Tree& t) {
         t.b->node()->setActive(false);
         t.b->node()->setActive(true);
     },
     "b.disabled c.disabled b.enabled c.enabled"},
    {"a flag below a hidden node changes nothing",
     [](Tree& t) {
         t.a->node()->setActive(false);
         t.b->node()->setActive(false);
         t.a->node()->setActive(true);
     },
     "a.disabled b.disabled c.disabled a.enabled"},
    {"a disabled component is created, and starts when enabled",
     [](Tree& t) {
         t.b->setEnabled(false);
         t.world.step(0.05);
         // b.enabled comes at once, b.start only with the next step; c below it has run all along,
         // as this switches one component and not the node.
         t.b->setEnabled(true);
         t.world.step(0.04);
     },
     "b.disabled a.start a.frame c.start c.frame a.late c.late b.enabled "
     "a.frame b.start b.frame c.frame a.late b.late c.late"},
    {"what becomes active during the frames joins in the next one",
     [](Tree& t) {
         t.b->node()->setActive(false);
         on("a.frame", [&](Probe&) { t.b->node()->setActive(true); });
         t.world.step(0);
     },
     "b.disabled c.disabled a.start a.frame b.enabled c.enabled a.late"},
    {"who is hidden by an older one has no frame",
     [](Tree& t) {
         on("a.frame", [&](Probe&) { t.c->node()->setActive(false); });
         t.world.step(0);
     },
     "a.start a.frame c.disabled b.start b.frame a.late b.late"},
    {"destruction disables and destroys, the node first", [](Tree& t) { destroy(t.a->node()); },
     "a.disabled b.disabled c.disabled a.destroyed b.destroyed c.destroyed"},
    {"never created, never destroyed", [](Tree& t) { destroy(t.a->node()); }, "", false},
    {"a component goes alone", [](Tree& t) { destroy(t.b); }, "b.disabled b.destroyed"},
    {"a child that leaves a dying tree lives on",
     [](Tree& t) {
         // c leaves before its turn to be disabled, so it is neither disabled nor destroyed and
         // runs in the step below.
         on("a.disabled", [&](Probe&) { t.c->node()->setParent(nullptr); });
         destroy(t.a->node());
         t.world.step(0);
     },
     "a.disabled b.disabled a.destroyed b.destroyed c.start c.frame c.late"},
    {"a callback may destroy the tree that is being destroyed",
     [](Tree& t) {
         // b is already destroyed and c is not, when a's destruction starts inside b's: each is
         // still destroyed just once.
         on("b.destroyed", [&](Probe&) { destroy(t.a->node()); });
         destroy(t.b->node());
     },
     "b.disabled c.disabled b.destroyed a.disabled a.destroyed c.destroyed"},
    {"moving below a hidden node hides",
     [](Tree& t) {
         const auto hidden = Node::make("hidden");
         hidden->setActive(false);
         t.c->node()->setParent(hidden);
         t.c->node()->setParent(t.a->node());
     },
     "c.disabled c.enabled"},
    {"an error ends one callback only",
     [](Tree& t) {
         support::LogLines log;
         // The loop catches this and logs it; c.frame and even b's own b.late still follow.
         on("b.frame", [](Probe&) { throw Error("broken"); });
         t.world.step(0.05);
         EXPECT_EQ(log.all(), std::vector<std::string>{"Probe.onFrame: broken"});
     },
     "a.start a.frame b.start b.frame c.start c.frame a.late b.late c.late"},
    {"in the background no frame runs",
     [](Tree& t) {
         destroy(t.b->node());
         Probe::take();
         t.world.loop->setPaused(true);
         t.world.step(5);
         t.world.loop->setPaused(false);
         EXPECT_EQ(now(), 0);
         EXPECT_EQ(realNow(), 5);
     },
     "a.paused a.resumed"},
};

TEST(LifeCycle, CallsInTheOrderOfTheTable) {
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        Tree tree(one.begins_active);
        one.act(tree);
        Probe::also = nullptr;
        EXPECT_EQ(Probe::take(), one.trace);
        // Taking down the loop can call the probes once more, so the trace is emptied after it and
        // the next row starts clean.
        tree.world.loop.reset();
        Probe::take();
    }
}

TEST(LifeCycle, ADestroyedObjectIsNeverReached) {
    support::World world;
    const Ref<Probe> held = probe("a");
    const Ref<Node> node = held->node();
    on("a.destroyed", [&](Probe& self) {
        EXPECT_TRUE(held);
        EXPECT_EQ(self.node(), node);
    });
    destroy(node);
    Probe::also = nullptr;
    EXPECT_FALSE(held);
    EXPECT_TRUE(held == nullptr);
    EXPECT_THROW(held->enabled(), NoObject);
    EXPECT_THROW(node->setActive(false), NoObject);
    EXPECT_THROW(Node::make("b", node), NoObject);
    const Ref<Probe> other = probe("c");  // may lie where the first one lay
    EXPECT_NE(other, held);
    EXPECT_FALSE(held);
    send(other->node(), "ring");
    destroy(node);
}

struct Nameless : Component {
    int rung = 0;
    void ring(float by) { rung += static_cast<int>(by); }
    void label(const std::string& text) { last = text; }
    std::string last;
    CALLS(Nameless, ring, label, (twice, [](Nameless& n, int by) { n.rung += 2 * by; }))
};
// Lists only its own method; what Nameless lists is still found through it.
struct Heir : Nameless {
    void more() { rung = -1; }
    CALLS(Heir, more)
};

TEST(Messages, ReachEveryComponentOfTheNodeByName) {
    support::World world;
    support::LogLines log;
    const Ref<Node> node = Node::make("a"), child = Node::make("b", node);
    node->setActive(false);
    const auto first = node->add<Heir>(), second = node->add<Heir>(), below = child->add<Heir>();
    send(node, "ring", 2);
    send(node, "ring", 1.5f);
    send(node, "twice", 5);
    send(node, "unknown");
    send(node, "label", std::string("text"));
    // 2, then 1.5 cut to 1 by the cast, then 2 * 5: together 13. That the node is hidden does not
    // stop messages.
    EXPECT_EQ(first->rung, 13);
    EXPECT_EQ(second->rung, 13);
    EXPECT_EQ(second->last, "text");
    EXPECT_EQ(below->rung, 0);
    send(node, "more", 7);
    EXPECT_EQ(first->rung, -1);
    EXPECT_TRUE(log.all().empty());
    send(node, "ring", std::string("text"));
    // A text cannot become the float, so each of the two components on the node logs one line.
    EXPECT_EQ(log.count("Heir.ring"), 2);
}

TEST(HandlerLists, SkipWhomAWalkHasRemovedOrDestroyed) {
    support::World world;
    const Ref<Probe> a = probe("a"), b = probe("b");
    std::string heard;
    HandlerList<int> list;
    list.add(a, 1, [&](int) { heard += "old"; });
    // Same owner and key as the handler before, so it replaces that one and "old" is never heard.
    list.add(a, 1, [&](int n) {
        heard += "a" + std::to_string(n);
        list.remove(&heard, 2);
        if (b) destroy(b->node());
        // A handler added during a walk waits for the next one, so the first walk gives only "a1".
        // The second adds it again under the same key, and it is still heard once.
        list.add({&heard, 3, [&](int) { heard += "late"; }});
    });
    list.add(b, 1, [&](int) { heard += "b"; });
    list.add({&heard, 2, [&](int) { heard += "removed"; }});
    list(1);
    EXPECT_EQ(heard, "a1");
    list(2);
    EXPECT_EQ(heard, "a1a2late");
    list.set({&heard, 4, [&](int) { heard = "only"; }});
    list(3);
    EXPECT_EQ(heard, "only");
}

}  // namespace
}  // namespace tarnhold::engine

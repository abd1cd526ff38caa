/*
 * Checks a small tree of nodes: the order of siblings, the search by path and by class, and the
 * way world placement follows from the parents. Each test starts with a fresh top and its children
 * a, b and c, and changes them step by step, so later expectations build on earlier lines.
 */
#include "engine/objects/Node.h"

#include <gtest/gtest.h>

#include "engine/Probe.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct Nodes : testing::Test {
    // Declared first, so that the world exists before the nodes are made and outlives their
    // references.
    support::World world;
    Ref<Node> top = Node::make("top"), a = Node::make("a", top), b = Node::make("b", top), c = Node::make("c", top);

    std::string order() const {
        std::string names;
        for (const auto& child : top->children()) names += child->name();
        return names;
    }
};

TEST_F(Nodes, KeepTheirPlaceAmongSiblings) {
    a->moveLast();
    EXPECT_EQ(order(), "bca");
    a->moveFirst();
    EXPECT_EQ(order(), "abc");
    a->setSiblingIndex(1);
    EXPECT_EQ(order(), "bac");
    // Indices beyond the ends are clamped: c at -5 turns bac into cba, then b at 99 gives cab.
    c->setSiblingIndex(-5);
    b->setSiblingIndex(99);
    EXPECT_EQ(order(), "cab");
    EXPECT_EQ(b->siblingIndex(), 2);
    b->setParent(a);
    EXPECT_EQ(order(), "ca");
    EXPECT_THROW(a->setParent(b), ArgumentError);
    EXPECT_THROW(a->setParent(a), ArgumentError);
}

TEST_F(Nodes, AreFoundByPathAndByClass) {
    Probe::also = nullptr;
    const Ref<Node> deep = Node::make("deep", b);
    const auto low = deep->add<Probe>(), high = top->add<Probe>();
    EXPECT_EQ(top->find("b/deep"), deep);
    EXPECT_EQ(top->find("a/deep"), nullptr);
    EXPECT_EQ(deep->above<Probe>(), low);
    EXPECT_EQ(b->above<Probe>(), high);
    EXPECT_EQ(a->get<Probe>(), nullptr);
    // This also makes low inactive, since its node hangs below b.
    b->setActive(false);
    EXPECT_EQ(top->below<Component>(Inactive::count), (std::vector<Ref<Component>>{high, low}));
    EXPECT_EQ(top->below<Probe>(Inactive::skip), std::vector<Ref<Probe>>{high});
    EXPECT_EQ(low->node()->above<Probe>(), low);
    EXPECT_EQ(low->node()->above<Probe>(Inactive::skip), high);
    high->setEnabled(false);
    // Neither counts as active: high is disabled itself, and low sits below the inactive b.
    EXPECT_EQ(findActive<Probe>(), nullptr);
    EXPECT_EQ(findAny<Probe>(), high);

    registerType<Probe>();
    EXPECT_EQ(a->add("Probe"), a->get<Probe>());
    EXPECT_THROW(a->add("Unknown"), KeyError);
}

TEST_F(Nodes, ComputeTheWorldFromTheirParents) {
    top->setPosition({10, 0, 0});
    top->setRotation(Quaternion::Euler(0, 0, 90));
    top->setScale({2, 2, 2});
    a->setPosition({1, 0, 5});
    // Scale comes first, then rotation, then position: (1, 0, 5) doubles to (2, 0, 10), a quarter
    // turn makes it (0, 2, 10), and the parent's position adds 10 to x.
    EXPECT_EQ(a->worldPosition(), (Float3{10, 2, 10}));
    EXPECT_EQ(a->toWorld({0, 1, 0}), (Float3{8, 2, 10}));
    EXPECT_EQ(a->toLocal({8, 2, 10}), (Float3{0, 1, 0}));
    b->setWorldPosition({10, 4, 0});
    // The way back: (10, 4, 0) less the parent's position is (0, 4, 0), turned by -90 degrees (4,
    // 0, 0), halved (2, 0, 0).
    EXPECT_EQ(b->position(), (Float3{2, 0, 0}));
    b->setWorldRotation(Quaternion());
    EXPECT_EQ(b->rotation(), Quaternion::Euler(0, 0, -90));
    a->setParent(b);  // keeps its local placement
    EXPECT_EQ(a->position(), (Float3{1, 0, 5}));
    const Quaternion turned = Quaternion::Euler(0, 0, 30);
    a->setRotation(turned);
    a->resetPlacement();
    EXPECT_EQ(a->worldPosition(), b->worldPosition());
    EXPECT_EQ(a->rotation(), turned);
}

}  // namespace
}  // namespace tarnhold::engine

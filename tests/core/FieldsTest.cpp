/*
 * Covers the field descriptions, Value and OrderedMap. The FIELDS macros give a class a list of
 * its members, through which code holding nothing but a void pointer can walk, resize and fill
 * them; the sample types below supply a list, a reference, a map and a base class for that. Value
 * is tested for keeping the exact type it was given, and OrderedMap for the order of its walk
 * after removals.
 */
#include "core/base/Fields.h"

#include <gtest/gtest.h>

#include "core/codec/Value.h"

namespace tarnhold {
namespace {

struct Leaf {
    int a = 0;
    std::string b;
    FIELDS(Leaf, a, b)
};

struct Base {
    virtual ~Base() = default;
    std::int64_t id = 7;
    FIELDS(Base, id)
};

struct Tree : Base {
    std::vector<Leaf> leaves;
    Shared<Tree> next;
    OrderedMap<int, std::string> names;
    bool hidden = false;
    // The order here is the order of the walk and of the indexes into own used below. A member in
    // brackets carries its own use; the others get fields::all.
    FIELDS_OF(Tree, Base, leaves, next, names, (hidden, fields::local))
};

TEST(Fields, DescribeOwnThenBaseMembersInOrder) {
    Tree tree;
    std::string seen;
    Tree::classInfo().each(&tree, [&](const Field& field, void* at) {
        seen += std::string(field.name) + " ";
        if (field.name == "id") {
            EXPECT_EQ(*static_cast<std::int64_t*>(at), 7);
        }
        EXPECT_EQ(field.use, field.name == "hidden" ? fields::local : fields::all);
    });
    EXPECT_EQ(seen, "leaves next names hidden id ");
    EXPECT_TRUE(Tree::classInfo().is(Base::classInfo()));
}

TEST(Fields, ReachListsRecordsAndMapsWithoutTheirTypes) {
    Tree tree;
    // The indexes follow FIELDS_OF: 0 is leaves, 1 is next, 2 is names.
    const auto own = Tree::classInfo().own;
    void* leaves = own[0].at(&tree);
    own[0].type->resize(leaves, 2);
    void* second = own[0].type->at(leaves, 1);
    *static_cast<int*>(Leaf::classInfo().own[0].at(second)) = 5;
    EXPECT_EQ(tree.leaves.at(1).a, 5);

    EXPECT_EQ(own[1].type->target(own[1].at(&tree)), nullptr);
    // Puts a new object into the empty reference and returns its address, so the caller needs no
    // knowledge of the type.
    void* next = own[1].type->renew(own[1].at(&tree));
    EXPECT_EQ(next, tree.next.get());

    // The key is passed by address without its type, so it has to be exactly the map's key type,
    // int.
    const int key = 3;
    *static_cast<std::string*>(own[2].type->add(&tree.names, &key)) = "three";
    EXPECT_EQ(tree.names.at(3), "three");
    EXPECT_THROW(own[2].type->add(&tree.names, &key), KeyError);
}

TEST(Value, KeepsItsExactKind) {
    EXPECT_TRUE(Value(std::uint8_t{200}).is<std::uint8_t>());
    EXPECT_FALSE(Value(200).is<std::uint8_t>());
    // On some platforms long long and std::int64_t are different types; Value treats them as one
    // kind.
    EXPECT_TRUE(Value(200LL).is<std::int64_t>());
    EXPECT_EQ(Value(std::int32_t{-5}).toLong(), -5);
    // Converting text to a number gives 0, whereas asking for the wrong type with get throws.
    EXPECT_EQ(Value("text").toLong(), 0);
    EXPECT_THROW(Value(1).get<std::string>(), InvalidCast);

    const auto leaf = makeShared<Leaf>();
    EXPECT_EQ(Value(leaf).record<Leaf>(), leaf);
    EXPECT_FALSE(Value(leaf).record<Tree>());
    EXPECT_EQ(Value::of(std::vector<int>{1, 2}).get<std::vector<int>>().size(), 2u);
}

TEST(OrderedMap, ANewKeyTakesThePlaceFreedLast) {
    OrderedMap<int, char> map{{1, 'a'}, {2, 'b'}, {3, 'c'}, {4, 'd'}};
    // Removing 2 and then 3 frees their places. Setting the existing key 1 uses neither, and 9
    // takes the place of 3, the last one freed: A, x, d.
    map.remove(2);
    map.remove(3);
    map.set(1, 'A');
    map.add(9, 'x');
    std::string walk;
    for (const auto& [key, value] : map) walk += value;
    EXPECT_EQ(walk, "Axd");
    // Now 8 takes the older gap, that of 2, and 7 finds none left and goes to the end: A, y, x, d,
    // z.
    map.add(8, 'y');
    map.add(7, 'z');
    walk.clear();
    for (const auto& [key, value] : map) walk += value;
    EXPECT_EQ(walk, "Ayxdz");
    EXPECT_THROW(map.add(7, 'q'), KeyError);
    EXPECT_THROW(map.at(2), KeyError);
    // Growing by 900 entries and shrinking again must leave the five earlier keys in place.
    for (int i = 100; i < 1000; ++i) map.add(i, 'n');
    for (int i = 100; i < 1000; ++i) EXPECT_TRUE(map.remove(i));
    EXPECT_EQ(map.size(), 5u);
}

}  // namespace
}  // namespace tarnhold

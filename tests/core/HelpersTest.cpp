/*
 * Exercises small helpers of the core: a bounded priority queue, a cache of pointer arrays, XML
 * and table readers, and a deep copy. Saved is the record that the file tests and the copy test
 * share, and its FIELDS list names the members those helpers work on. The tests pass no data to
 * one another.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "core/base/ObjectArray.h"
#include "core/base/PriorityQueue.h"
#include "core/codec/DXmlHelper.h"
#include "core/codec/TableLoader.h"
#include "core/util/CopyClass.h"
#include "support/TemporaryFolder.h"

namespace tarnhold {
namespace {

// "5a" has the key 5.
struct Queued : PriorityQueueNode<Queued> {
    Queued(std::string name, std::string& released) : name(std::move(name)), released(released) {}
    // Only the first character counts, so "5a" and "5b" are equal and the letter shows which of
    // them was added first.
    int Compare(const Queued& other) const override { return name[0] - other.name[0]; }
    void Delete() override { released += name; }
    std::string name;
    std::string& released;
};

TEST(PriorityQueues, KeepTheSmallestInOrderAndReleaseEachItemOnce) {
    const struct {
        int bound;
        std::vector<const char*> added;
        const char *held, *dropped;
    } cases[] = {{9, {"5a", "3", "5b", "1"}, "135a5b", ""},
                 {2, {"3", "1", "2"}, "12", "3"},
                 {2, {"1", "2a", "2b", "0"}, "01", "2b2a"},
                 {0, {"1", "2"}, "", "12"}};
    // Equal items keep the order of adding, and an item beyond the bound falls off the end. With
    // bound 2, "2b" goes behind "2a" and is dropped at once; "0" then enters at the front and
    // pushes out "2a", which gives "2b2a".
    for (const auto& c : cases) {
        std::string released, held;
        std::vector<Queued> items;
        // The vector must be complete before the first Add: the queue links the items themselves,
        // and a growing vector would move them.
        for (const char* name : c.added) items.emplace_back(name, released);
        PriorityQueue<Queued> queue;
        queue.SetMaxCount(c.bound);
        for (Queued& item : items) queue.Add(item);
        for (const Queued* item = queue.Front(); item; item = item->next()) held += item->name;
        EXPECT_EQ(held, c.held);
        // exchange empties the record, so that the check after Clear sees just the items released
        // by Clear, from front to back.
        EXPECT_EQ(std::exchange(released, {}), c.dropped);
        queue.Clear();
        EXPECT_EQ(released, c.held);
        EXPECT_EQ(queue.Count(), 0);
    }
}

TEST(ObjectArrays, RemoveTheLastBeforeTheFirstAndComeBackEmpty) {
    int a = 0, b = 0;
    {
        const auto list = ObjectArrayCache<int>::Pop();
        list->assign({&a, &b, &a});
        list->AddIfNotExists(&b);
        // From a, b, a this takes the last a and leaves a, b. The next call takes the other one,
        // and the third finds nothing and changes nothing.
        list->Remove(&a);
        EXPECT_EQ(*list, (std::vector{&a, &b}));
        list->Remove(&a);
        list->Remove(&a);
        EXPECT_EQ(*list, std::vector{&b});
    }
    EXPECT_TRUE(ObjectArrayCache<int>::Pop()->empty());
}

struct Saved {
    int count = 7;
    std::int64_t big = 0;
    bool on = false;
    std::string name;
    float share = 0;
    FIELDS(Saved, count, big, on, name, share)
};

TEST(XmlFiles, HoldRecordsAndKeepDefaultsForWhatDoesNotParse) {
    const support::TemporaryFolder folder;
    const std::string path = folder.path + "/saved.xml";
    EXPECT_FALSE(DXmlHelper::LoadValue_List<Saved>(path));
    ASSERT_TRUE(DXmlHelper::SaveValue_List<Saved>({{-3, 1LL << 40, true, "<a & é>", 0.5f}, {}}, path));
    // The text must survive its markup characters. share was saved as 0.5 but is expected back
    // with its default 0.
    const Saved read = DXmlHelper::LoadValue_List<Saved>(path).value().at(0);
    EXPECT_EQ(std::tuple(read.count, read.big, read.on, read.name, read.share),
              std::tuple(-3, 1LL << 40, true, "<a & é>", 0.0f));

    // "4x" is no whole number, so count keeps its default 7, while "TRUE" is accepted in capitals.
    std::ofstream(path) << "<Saved><Values><count>4x</count><on>TRUE</on></Values></Saved>";
    const Saved odd = DXmlHelper::LoadValue_List<Saved>(path).value().at(0);
    EXPECT_EQ(std::tuple(odd.count, odd.on), std::tuple(7, true));
    // A file that exists but is cut off throws, unlike a missing file, which gives an empty
    // result.
    std::ofstream(path) << "<Saved>";
    EXPECT_THROW(DXmlHelper::LoadValue_List<Saved>(path), FormatError);
    EXPECT_FALSE(DXmlHelper::SaveValue(Saved(), "/nowhere/saved.xml"));
}

TEST(TableLoaders, ReadQuotedCellsWithoutLineNumbers) {
    // Both "##" and a line break end a row here: one header row and two data rows. The header
    // names choose the members, and the quotes are not part of the value.
    const auto rows = TableLoader::LoadFromText<Saved>("count;name##2;\"reed\"\n3;oak");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(std::tuple(rows[0].count, rows[0].name), std::tuple(2, "reed"));
}

struct Holder {
    Shared<Saved> leaf;
    std::vector<Shared<Saved>> list;
    OrderedMap<int, Shared<Saved>> map;
    FIELDS(Holder, leaf, list, map)
};

TEST(DeepCopies, ShareNothing) {
    Holder tree;
    const Shared<Saved> leaf = tree.leaf = makeShared<Saved>();
    leaf->count = 1;
    // One record hangs in three places, once beside a null. Had the copy kept a pointer to it, the
    // later change to 2 would show through.
    tree.list = {leaf, nullptr};
    tree.map.set(4, leaf);
    const Shared<Holder> copy = TOVAUtility::CopyClass(tree);
    leaf->count = 2;
    EXPECT_EQ(std::tuple(copy->leaf->count, copy->list.at(0)->count, copy->map.get(4)->count), std::tuple(1, 1, 1));
    EXPECT_FALSE(copy->list.at(1));
}

}  // namespace
}  // namespace tarnhold

/*
 * Checks that a cache hands objects out again, the last returned one first, and that recycled
 * lists and maps are empty while a list keeps its capacity.
 */
#include "core/base/ObjectCache.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

TEST(ObjectCache, HandsOutWhatCameBackLast) {
    ObjectCache<int> cache([](int& i) { i += 1; }, [](int& i) { i += 10; });
    auto a = cache.Pop(), b = cache.Pop();
    int* const place_a = a.get();
    int* const place_b = b.get();
    a.reset();
    b.reset();
    b = cache.Pop();
    EXPECT_EQ(b.get(), place_b);
    // A new int starts at 0: the first Pop adds 1, its return 10, and the second Pop 1.
    EXPECT_EQ(*b, 12);
    EXPECT_EQ(cache.Pop().get(), place_a);
}

TEST(ObjectCache, ListsAndMapsComeEmpty) {
    ListCache<int>::Pop()->assign(100, 1);
    DictionaryCache<int, int>::Pop()->add(1, 2);
    EXPECT_TRUE(ListCache<int>::Pop()->empty());
    EXPECT_GE(ListCache<int>::Pop()->capacity(), 100u);
    EXPECT_TRUE((DictionaryCache<int, int>::Pop()->empty()));
}

}  // namespace
}  // namespace tarnhold

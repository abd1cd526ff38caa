/*
 * Checks that match types map to the right mask bits, that small numbers pack into one decimal
 * parameter and come back, and that hashed names stay distinct. The hash tests scan the project's
 * own source text for calls with a literal name and gather the names in a map from hash to name.
 * Row and preference keys use hash31 and the other names nameHash, so the two tests keep separate
 * maps and a clash between the groups does not count.
 */
#include "core/constants/GameConst.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <iterator>
#include <map>
#include <string>
#include <string_view>

#include "core/constants/Const.h"
#include "support/SourceFolder.h"

namespace tarnhold {
namespace {

namespace MatchType = GameConst::MatchType;
namespace SyncEventCustom = GameConst::SyncEventCustom;

TEST(GameConst, OnlyTheFirstMatchTypesHaveABit) {
    EXPECT_EQ(MatchType::BitMask::getBitMask(0), MatchType::BitMask::all);
    EXPECT_EQ(MatchType::BitMask::getBitMask(MatchType::ranked), MatchType::BitMask::ranked);
    EXPECT_EQ(MatchType::BitMask::getBitMask(MatchType::co_op_pve), MatchType::BitMask::co_op_pve);
    // These have no bit of their own and must give none, unlike 0, which gives the mask for all.
    for (int without : {int{MatchType::arena}, int{MatchType::unknown}, -1})
        EXPECT_EQ(MatchType::BitMask::getBitMask(without), MatchType::BitMask::none);
}

TEST(GameConst, ACustomEventPacksItsValuesIntoOneParameter) {
    EXPECT_EQ(SyncEventCustom::makeParamIValue(4, 7), 4000007);
    EXPECT_EQ(SyncEventCustom::decompositeParamIValue(4000007), std::pair(4, 7));
    EXPECT_EQ(SyncEventCustom::makeParamIValue(5, 3, 12), 5003012);
    EXPECT_EQ(SyncEventCustom::decompositeParamIValue2(5003012), std::tuple(5, 3, 12));
    // 3000 times a million passes the int range and wraps: 3000000000 - 4294967296 is -1294967296.
    EXPECT_EQ(SyncEventCustom::makeParamIValue(3000, 0), static_cast<int>(3000000000u));
}

// Adds the names that a file hands to functions whose names end so. No two of them may share a hash.
void collectNames(const std::filesystem::path& file, std::initializer_list<std::string_view> functions,
                  std::int32_t (*hash)(std::string_view), std::map<int, std::string>& names) {
    std::ifstream in(file);
    const std::string text{std::istreambuf_iterator<char>(in), {}};
    for (const std::string_view function : functions) {
        const std::string call = std::string(function) + "(\"";
        for (std::size_t at = 0; (at = text.find(call, at)) != text.npos;) {
            at += call.size();
            const std::string name = text.substr(at, text.find('"', at) - at);
            // emplace keeps an entry that is already there. A name met twice compares equal to
            // itself, while a different name with the same hash shows up as a mismatch.
            EXPECT_EQ(names.emplace(hash(name), name).first->second, name);
        }
    }
}

TEST(GameConst, NoTwoKeysOfRowsOrPreferencesShareAHash) {
    std::map<int, std::string> names;
    for (const char* file : {"MatchConfigKeys.h", "ConfigKeys.h", "PrefKeys.h"})
        collectNames(support::sourceFile("src/core/constants/") + file, {"hash31"}, hash31, names);
    // A file that cannot be opened reads as empty text and adds no names, so without this lower
    // bound a moved file would let the test pass.
    EXPECT_GT(names.size(), 400u);
}

TEST(GameConst, NoTwoTriggersSoundsLinksOrBuffsShareAHash) {
    std::map<int, std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(support::sourceFile("src")))
        if (file.is_regular_file())
            collectNames(file.path(), {"nameHash", "makeID", "Trigger", "Float", "Sound", "play"}, nameHash, names);
    EXPECT_GT(names.size(), 250u);
}

}  // namespace
}  // namespace tarnhold

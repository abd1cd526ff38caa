#include "core/constants/GameConst.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <regex>
#include <sstream>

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
    for (int without : {int{MatchType::arena}, int{MatchType::unknown}, -1})
        EXPECT_EQ(MatchType::BitMask::getBitMask(without), MatchType::BitMask::none);
}

TEST(GameConst, ACustomEventPacksItsValuesIntoOneParameter) {
    EXPECT_EQ(SyncEventCustom::makeParamIValue(4, 7), 4000007);
    EXPECT_EQ(SyncEventCustom::decompositeParamIValue(4000007), std::pair(4, 7));
    EXPECT_EQ(SyncEventCustom::makeParamIValue(5, 3, 12), 5003012);
    EXPECT_EQ(SyncEventCustom::decompositeParamIValue2(5003012), std::tuple(5, 3, 12));
    EXPECT_EQ(SyncEventCustom::makeParamIValue(3000, 0), static_cast<int>(3000000000u));
}

// Rows and preferences are found by the hash of their name alone.
TEST(GameConst, NoTwoKeysShareAHash) {
    std::map<int, std::string> names;
    for (const char* file : {"MatchConfigKeys.h", "ConfigKeys.h", "PrefKeys.h"}) {
        std::ifstream in(support::sourceFile("src/core/constants/") + file);
        const std::string text{std::istreambuf_iterator<char>(in), {}};
        const std::regex key("hash31\\(\"([^\"]+)\"\\)");
        for (std::sregex_iterator i(text.begin(), text.end(), key), end; i != end; ++i) {
            const std::string name = (*i)[1];
            EXPECT_EQ(names.emplace(hash31(name), name).first->second, name);
        }
    }
    EXPECT_GT(names.size(), 400u);
}

// So are triggers, sounds, links and buffs, by another hash.
TEST(NameHash, TellsAllTextsOfTheSourceApart) {
    std::map<int, std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(support::sourceFile("src"))) {
        std::ifstream in(file.path());
        for (std::string line, piece; std::getline(in, line);) {
            std::istringstream pieces(line);
            for (int i = 0; std::getline(pieces, piece, '"'); ++i)
                if (i % 2) EXPECT_EQ(names.emplace(nameHash(piece), piece).first->second, piece);
        }
    }
    EXPECT_GT(names.size(), 1000u);
}

}  // namespace
}  // namespace tarnhold

/*
 * Writes several named tables into one file, reads them back and patches them. The loader decodes
 * only tables whose class InitRefDatas has registered, so the loading tests call that first.
 */
#include "refdata/store/RefDataFile.h"

#include <gtest/gtest.h>

#include "core/codec/MsgPackWriter.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {

using RefDataFile::Tables;

std::string file(std::initializer_list<std::pair<std::string, std::string>> tables) {
    return RefDataFile::saveAllInOne(Tables(tables));
}

// Key 7 is there twice, to show which row a lookup returns: the first, with exp 1.
const std::string levels = R"({"c":["level","exp"],"r":[[7,1],[7,2],[9,3]]})";

TEST(RefDataFile, DecodesTheTablesThatTheClientKnows) {
    RefDataManager::InitRefDatas();
    // The text ? is no valid table, so this load succeeds only because unknown names and names
    // with a # suffix are skipped before decoding.
    const auto tables = RefDataFile::loadRefData(file(
        {{"RefUnknown", "?"}, {"RefActor#old", "?"}, {"RefCastleLevel", levels}, {"RefActor", R"({"c":[],"r":[]})"}}));
    ASSERT_EQ(tables.size(), 2u);
    EXPECT_EQ(RefDic<RefCastleLevel>(tables[0].get()).get(7)->exp, 1);
    EXPECT_EQ(tables[1]->row_class().info.name, "RefActor");
    EXPECT_TRUE(RefDataFile::loadRefData(file({})).empty());
}

TEST(RefDataFile, ABrokenTableFailsTheWholeFile) {
    RefDataManager::InitRefDatas();
    for (const char* json : {"", "[]", R"({"error":"closed"})", R"({"c":["level"]})", R"({"c":["level"],"r":[[1})"})
        EXPECT_THROW(RefDataFile::loadRefData(file({{"RefCastleLevel", json}})), FormatError) << json;
    const std::string good = file({{"RefCastleLevel", levels}});
    // Every shorter piece must fail, from the empty file up to one missing its last byte.
    for (std::size_t length = 0; length < good.size(); ++length)
        EXPECT_THROW(RefDataFile::loadRefData(good.substr(0, length)), FormatError);

    std::string twice;
    MsgPackWriter writer(twice);
    writer.WriteMapHeader(2);
    // The header of a map with one entry is a single byte. Dropping it and joining the rest under
    // a header for two names the same table twice.
    EXPECT_THROW(RefDataFile::loadRefData(twice + good.substr(1) + good.substr(1)), FormatError);
}

TEST(RefDataFile, APatchKeepsTheOrderAndAppendsNewTables) {
    Tables tables = RefDataFile::readAllInOne(file({{"RefActor", "a"}, {"RefHero#1", "x"}, {"RefHero", "h"}}));
    RefDataFile::updateTables(tables, {{"RefSkill", "s"}, {"RefActor", "A"}});
    // RefActor keeps its place with new content, RefSkill goes to the end, and RefHero#1 is no
    // longer there.
    EXPECT_EQ(RefDataFile::saveAllInOne(tables), file({{"RefActor", "A"}, {"RefHero", "h"}, {"RefSkill", "s"}}));
}

}  // namespace
}  // namespace tarnhold

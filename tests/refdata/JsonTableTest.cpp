/*
 * Puts small JSON tables into the fields of a record and checks what becomes of each cell. A table
 * names its columns in "c" and has its rows in "r"; UpdateInfo matches the columns with the fields
 * once, and apply() then fills a record from one row. The type of the field decides how a cell is
 * read, so the same text can give different values.
 */
#include "refdata/store/JsonTable.h"

#include <gtest/gtest.h>

#include "refdata/store/BinaryData.h"

namespace tarnhold {
namespace {

struct Reward {
    int id = 0;
    int amount = 5;
    FIELDS(Reward, id, amount)
};

struct Cells {
    // The defaults differ from most of the values expected below, so a cell that was skipped
    // doesn't pass for one that was read.
    int i = -1;
    std::int8_t small = -1;
    float f = -1;
    bool b = true;
    std::string s = "old";
    std::int64_t l = -1;
    DateTime d;
    IntFloat x;
    std::vector<int> list{9};
    BinaryData bytes;
    std::vector<Reward> rewards;
    Shared<Reward> reward;
    int untouched = 7;
    FIELDS(Cells, i, small, f, b, s, l, d, x, list, bytes, rewards, reward, untouched)
};

Cells read(std::string_view column, std::string_view cell) {
    // The cell goes in as raw JSON. An empty one makes the row [], which is shorter than the list
    // of columns.
    const JsonTable table("{\"c\":[\"" + std::string(column) + "\"],\"r\":[[" + std::string(cell) + "]]}");
    Cells cells;
    UpdateInfo(table, Cells::classInfo()).apply(0, &cells);
    return cells;
}

TEST(JsonTable, CellsTurnIntoWhatTheFieldIs) {
    // Fractions are cut towards zero, text is read as a number if it is one, and a number that is
    // too large stops at the limit.
    for (const auto [cell, value] : {std::pair{"3.9", 3},
                                     {"-3.9", -3},
                                     {"\" 42 \"", 42},
                                     {"\"+7\"", 7},
                                     {"\"x\"", 0},
                                     {"1e3", 1000},
                                     {"null", 0},
                                     {"", 0},
                                     {"99999999999", INT32_MAX}})
        EXPECT_EQ(read("i", cell).i, value) << cell;
    // A small field keeps only the low eight bits instead: 300 - 256 = 44.
    EXPECT_EQ(read("small", "300").small, 44);
    // Any number counts as true here, even 0; false needs the word, an empty text, null or no
    // cell.
    for (const auto [cell, value] : {std::pair{"true", true},
                                     {"\"True\"", true},
                                     {"1", true},
                                     {"0", true},
                                     {"false", false},
                                     {"\"FALSE\"", false},
                                     {"\"\"", false},
                                     {"null", false},
                                     {"", false}})
        EXPECT_EQ(read("b", cell).b, value) << cell;
    for (const auto [cell, value] : {std::pair{"\"a\\n\\u00e9\\ud83d\\ude00\\ud83d\"", "a\né😀\xef\xbf\xbd"},
                                     {"12", "12"},
                                     {"1.50", "1.5"},
                                     {"null", "null"},
                                     {"", ""},
                                     {"[1]", "[1]"}})
        EXPECT_EQ(read("s", cell).s, value) << cell;
    // The first number is too large for a double to hold exactly, so it must not pass through one.
    // A fraction gives 0 here, not its whole part as in an int.
    for (const auto [cell, value] : {std::pair{"\"9007199254740993123\"", 9007199254740993123},
                                     {"5", 5l},
                                     {"1.7e12", 1700000000000l},
                                     {"1.5", 0l},
                                     {"\"1.5\"", 0l}})
        EXPECT_EQ(read("l", cell).l, value) << cell;
    // Dates count milliseconds from the start of 1970, and 86,400,000 of them make a day.
    EXPECT_EQ(read("d", "86400000").d, DateTime::of(1970, 1, 2));
    EXPECT_EQ(read("d", "").d, DateTime::of(1970, 1, 1));
    // The number is kept in ten-thousandths: 0.125 * 10000 = 1250.
    EXPECT_EQ(read("x", "0.125").x.value, 1250);
    EXPECT_EQ(read("list", "[1,2.5]").list, (std::vector{1, 2}));
    EXPECT_TRUE(read("list", "").list.empty());
    EXPECT_EQ(read("bytes", "\"aGk=\"").bytes.data, "hi");
}

TEST(JsonTable, CellsMayHoldTables) {
    const char* two = R"({"c":["id"],"r":[[1],[2]]})";
    const Cells cells = read("rewards", two);
    ASSERT_EQ(cells.rewards.size(), 2u);
    EXPECT_EQ(cells.rewards[1].id, 2);
    // The inner table has no such column, so the field keeps its default.
    EXPECT_EQ(cells.rewards[1].amount, 5);
    EXPECT_EQ(read("reward", R"({"c":["id"],"r":[[3]]})").reward->id, 3);
    // A single record needs exactly one row; two of them leave the pointer empty.
    EXPECT_FALSE(read("reward", two).reward);
    EXPECT_FALSE(read("reward", "null").reward);
    EXPECT_THROW(read("rewards", "5"), FormatError);
}

TEST(JsonTable, BindsColumnsByName) {
    // The rows come before their columns, and the "c" inside "x" must not be taken for the table's
    // own. Of the two columns "i" the last one counts, hence 4 and not 2.
    const JsonTable table(R"( {"r":[[1,2,3,4],[5]], "x":{"c":[1]}, "c":["s","i","unknown","i"]} )");
    ASSERT_EQ(table.size(), 2u);
    UpdateInfo info(table, Cells::classInfo());
    Cells cells;
    info.apply(0, &cells);
    EXPECT_EQ(cells.i, 4);
    info.apply(1, &cells);
    EXPECT_EQ(cells.s, "5");
    // The second row ends after its first cell. A column without a cell sets its field to zero,
    // while a field without a column isn't touched.
    EXPECT_EQ(cells.i, 0);
    EXPECT_EQ(cells.untouched, 7);
    EXPECT_FALSE(JsonTable("{\"message\":\"closed\"}").isComplete());
}

// Visiting 40,001 columns in each of 40,001 rows would be 1.6 billion steps, far more than the
// second of processor time allowed below.
TEST(JsonTable, EqualColumnsCostNothingInEachRow) {
    std::string columns = "\"i\"", rows = "[]";
    for (int i = 0; i < 40000; ++i) {
        columns += ",\"i\"";
        rows += ",[]";
    }
    const JsonTable table("{\"c\":[" + columns + "],\"r\":[" + rows + "]}");
    UpdateInfo info(table, Cells::classInfo());
    Cells cells;
    const std::clock_t begun = std::clock();
    for (std::size_t row = 0; row < table.size(); ++row) info.apply(row, &cells);
    EXPECT_LT(std::clock() - begun, CLOCKS_PER_SEC);
}

TEST(JsonTable, RefusesWhatIsNoJson) {
    for (const char* text : {"", "{", "{\"r\":[[1,]]}", "{\"r\":[[1 2]]}", "{\"r\":[[\"a]]}", "{\"r\":[[tru]]}", "{} x",
                             "{\"r\":[[-]]}", "{\"r\":[5]}", "{\"c\" [1]}"})
        EXPECT_THROW(JsonTable{text}, FormatError) << text;
    // Brackets this deep must be refused before reading them uses up the stack.
    EXPECT_THROW(JsonTable(std::string(100000, '[')), FormatError);
}

}  // namespace
}  // namespace tarnhold

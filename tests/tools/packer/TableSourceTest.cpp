/*
 * Small JSON tables are written into a temporary folder, which TableSource then reads as a whole.
 * The good ones are loaded back through RefDataFile::loadTable and looked up in a RefDic, so what
 * counts is the row that comes out, not just the text. The bad ones have to make the constructor
 * throw a SourceError whose words lead to the mistake. Files therefore have to lie on disk before
 * a TableSource is constructed.
 */
#include "packer/TableSource.h"

#include <gtest/gtest.h>

#include <fstream>

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::packer {
namespace {

class TableSourceTest : public testing::Test {
protected:
    TableSourceTest() { RefDataManager::InitRefDatas(); }
    // The stream is a temporary, so the file is flushed and closed when the statement ends. A
    // table name may hold a slash, but its directory must exist by then: the stream creates none
    // and reports no error.
    void write(const std::string& table, const std::string& text) {
        std::ofstream(folder + "/" + table + ".json") << text;
    }

    // Declared before folder, which refers into it; members are initialised in this order.
    const support::TemporaryFolder home;
    const std::string& folder = home.path;
};

TEST_F(TableSourceTest, WritesWhatTheGameReads) {
    // An id written as "#mana.max" becomes the hash of the text after the sign, as the lookup with
    // hash31("mana.max") shows.
    write("RefMatchConfig", R"({ "columns": ["id", "value"], "rows": [ ["#match_time", 240], ["#mana.max", 12.5] ] })");
    // Id 100 names no level and is spread over levels 1 to 3, while id 101 names its own and stays
    // one row: 3 + 1 = 4.
    write("RefActorBasePower", R"({
        // three levels from one line
        "growth": { "column": "level", "from": 1, "to": 3, "factor": { "hp": 1.5 } },
        "rows": [ { "id": 100, "hp": 200, "attack_power": 7 }, { "id": 101, "level": 1, "hp": 50 } ] })");
    const TableSource source(folder);

    const auto config = RefDataFile::loadTable(refClass<RefMatchConfig>(), source.table("RefMatchConfig").json);
    EXPECT_EQ(RefDic<RefMatchConfig>(config.get()).get(hash31("mana.max"))->value, 12.5f);

    const auto power = RefDataFile::loadTable(refClass<RefActorBasePower>(), source.table("RefActorBasePower").json);
    const RefDic<RefActorBasePower> rows(power.get());
    ASSERT_EQ(rows.size(), 4u);
    // The factor applies once per level above the first: 200 * 1.5 * 1.5 = 450. A column without a
    // factor, here attack_power, keeps its value on each level.
    EXPECT_EQ(rows.get(RefActorBasePower::MakeKey(100, 0, 3))->hp, IntFloat::fromInt(450));
    EXPECT_EQ(rows.get(RefActorBasePower::MakeKey(100, 0, 3))->attack_power, IntFloat::fromInt(7));
}

TEST_F(TableSourceTest, RowsShareWhatTheirKindHas) {
    // The nearer source wins: the row, then its kind, then that kind's parent. Reed gets mass 1
    // from archer, type 2 from unit through archer, tier 1 from the defaults and its icon from the
    // pattern. Oak's own tier and icon replace both.
    write("RefActor", R"({
        "defaults": { "tier": 1 }, "patterns": { "icon": "icon_{name}" },
        "kinds": { "unit": { "type": 2, "mass": 2 }, "archer": { "kind": "unit", "mass": 1 } },
        "rows": [ { "id": 7, "name": "reed", "kind": "archer" },
                  { "id": 8, "name": "oak", "kind": "unit", "tier": 3, "icon": "tree" } ] })");
    // A row's own growth adds to the table's: param1 grows by 1.1 for this row, and hp still by
    // 1.5.
    write("RefActorBasePower", R"({
        "growth": { "column": "level", "from": 1, "to": 2, "factor": { "hp": 1.5 } },
        "rows": [ { "id": 7, "hp": 3, "param1": 0.5, "growth": { "param1": 1.1 } } ] })");
    const TableSource source(folder);
    const auto actors = RefDataFile::loadTable(refClass<RefActor>(), source.table("RefActor").json);
    const RefDic<RefActor> rows(actors.get());
    EXPECT_EQ(std::tuple(rows.get(7)->type, rows.get(7)->mass, rows.get(7)->tier, rows.get(7)->icon),
              std::tuple(2, 1, 1, "icon_reed"));
    EXPECT_EQ(std::tuple(rows.get(8)->mass, rows.get(8)->tier, rows.get(8)->icon), std::tuple(2, 3, "tree"));
    const auto power = RefDataFile::loadTable(refClass<RefActorBasePower>(), source.table("RefActorBasePower").json);
    const auto grown = RefDic<RefActorBasePower>(power.get()).get(RefActorBasePower::MakeKey(7, 0, 2));
    // 3 * 1.5 = 4.5 is rounded up, while param1 began as a fraction and keeps one: 0.5 * 1.1 =
    // 0.55.
    EXPECT_EQ(grown->hp, IntFloat::fromInt(5));  // whole numbers stay whole
    EXPECT_EQ(grown->param1, IntFloat(0.55));
}

TEST_F(TableSourceTest, ColumnsCanCountTheRows) {
    // The rows leave out the column named by "numbered"; it is filled by counting from 1, so the
    // second row has key 2.
    write("RefSingleModeWave", R"({ "numbered": "key", "columns": ["wave", "time"], "rows": [[1, 10], [2, 30]] })");
    const TableSource source(folder);
    const auto waves = RefDataFile::loadTable(refClass<RefSingleModeWave>(), source.table("RefSingleModeWave").json);
    EXPECT_EQ(RefDic<RefSingleModeWave>(waves.get()).get(2)->time, 30);
}

TEST_F(TableSourceTest, FurtherFilesAddRowsAndAnswerForThem) {
    write("RefMatchConfig", R"({ "columns": ["id", "value"], "rows": [[1, 10]] })");
    std::filesystem::create_directory(folder + "/RefMatchConfig");
    // The columns stand in another order here, and the joined table follows the main file's:
    // [20,2] becomes [2,20].
    write("RefMatchConfig/more", R"({ "columns": ["value", "id"], "rows": [[20, 2]] })");
    EXPECT_EQ(TableSource(folder).table("RefMatchConfig").json, R"({"c":["id","value"],"r":[[1,10],[2,20]]})");

    // Id 2 is taken by more.json. The blame falls on the file that repeats it, with the row
    // counted inside that file.
    write("RefMatchConfig/twice", R"({ "rows": [{"id": 3}, {"id": 2}] })");
    try {
        TableSource source(folder);
        ADD_FAILURE() << "was taken";
    } catch (const SourceError& error) {
        EXPECT_TRUE(std::string_view(error.what()).starts_with("RefMatchConfig/twice.json: row 2,")) << error.what();
    }
}

TEST_F(TableSourceTest, NamesFileRowAndReasonOfAMistake) {
    struct Case {
        const char* table;
        const char* text;
        const char* says;
    };
    // Each text holds one mistake, and says is a part of the message expected for it.
    const Case cases[] = {
        {"RefActors", R"({"rows":[]})", "RefActors.json: no table has this name"},
        {"RefActor", R"({"rows":[{"id":1},{"id":2,"atack_range":3}]})",
         "row 2, {\"id\":2,\"atack_range\":3}: unknown column atack_range"},
        {"RefActor", R"({"rows":[{"id":1,"is_air_unit":1}]})", "is_air_unit wants true or false, not 1"},
        {"RefActor", R"({"rows":[{"id":1.5}]})", "id wants a whole number"},
        {"RefActor", R"({"rows":[{"id":1,"name":7}]})", "name wants a text"},
        {"RefActor", R"({"rows":[{"id":7},{"id":7}]})", "row 2, {\"id\":7}: another row has the same key 7"},
        {"RefActor", R"({"refers":{"transport_actor_id":"RefActor"},"rows":[{"id":7,"transport_actor_id":8}]})",
         "transport_actor_id names the row 8 of RefActor"},
        {"RefQuest", R"({"rows":[{"id":1,"reward_type":90,"reward_ref_id":8}]})",
         "row 1, {\"id\":1,\"reward_type\":90,\"reward_ref_id\":8}: reward_ref_id names the row 8 of RefActor"},
        {"RefActor", R"({"columns":["id","name"],"rows":[[1]]})", "row 1, [1]: needs 2 cells"},
        {"RefActor", R"({"kinds":{"a":{}},"rows":[{"id":1,"kind":"b"}]})",
         "row 1, {\"id\":1,\"kind\":\"b\"}: unknown kind \"b\""},
        {"RefActor", R"({"patterns":{"icon":"i_{name}"},"rows":[{"id":1}]})", "has no name for its icon"},
        {"RefActor", R"({"row":[]})", "has no list \"rows\""},
        {"RefActor", R"({"rows":[{"id":1,"tier":1,"tier":2}]})", "tier"},
        {"RefActor", R"({"rows":[{"id":3000000000}]})", "id wants a smaller number, not 3000000000"},
        {"RefActor", R"({"refers":{"transport_actor":"RefActor"},"rows":[]})",
         "\"refers\" names transport_actor, which"},
        {"RefActorBasePower",
         R"({"growth":{"column":"level","from":1,"to":2,"factor":{"hpp":2}},"rows":[{"id":1,"hp":1}]})",
         "unknown column hpp grows"},
        {"RefActorBasePower", R"({"growth":{"column":"level","from":1,"to":2},"rows":[{"id":1,"growth":{"hp":2}}]})",
         "row 1, {\"id\":1,\"growth\":{\"hp\":2}}: has no hp that could grow"},
        {"RefMatchBush", R"({"rows":[{"id":1,"end_x":2147483647}]})", "2147483647}: end_x must lie between 0 and 99"},
        {"RefSingleModeWave", R"({"rows":[{"card_count":2147483647}]})", "card_count must lie between"},
        {"RefSingleModeWave", R"({"rows":[{"spawn_index":-1}]})", "spawn_index must lie between"},
        {"RefCoopPvEWave", R"({"rows":[{"wave_time":0}]})", "wave_time must lie between"},
        {"RefActor", R"({"rows":[{"id":1,"domination_type":9}]})", "domination_type must lie between"},
        {"RefCoopPvEConfig", R"({"rows":[{"id":"#coop.pve.ingame.map.id","value":7}]})", "the row 7 of RefMatchMap"},
        {"RefSchedule", R"({"rows":[{"begin_time":"2026-02-30"}]})", "wants a date like"},
        {"RefActor", R"({"rows":[{"id":1})", "RefActor.json: "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        // Both tables start empty in each round, so that references to row 8 or row 7 lead
        // nowhere. The case's own file comes after them because it may replace RefActor.json.
        write("RefActor", R"({"rows":[]})");
        write("RefMatchMap", R"({"rows":[]})");
        write(c.table, c.text);
        try {
            TableSource source(folder);
            ADD_FAILURE() << "was taken";
        } catch (const SourceError& error) {
            EXPECT_NE(std::string(error.what()).find(c.says), std::string::npos) << error.what();
        }
        // Without this, the mistake would still lie in the folder when the next case is read.
        std::filesystem::remove(folder + "/" + c.table + ".json");
    }
}

}  // namespace
}  // namespace tarnhold::packer

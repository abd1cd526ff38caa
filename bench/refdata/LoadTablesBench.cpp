// Decoding the file of all design tables, and installing and linking what it holds: ten times the rows that
// data/tables has, with keys of their own.

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "packer/TableSource.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"
#include "support/SourceFolder.h"

namespace tarnhold {
namespace {

constexpr int copies = 10;

// The rows again and again, with another number in the cell that nearly every key is made of. The raids' rewards
// lie by place, of which there are only so many.
std::string manyRows(const std::string& name, const std::string& json) {
    auto table = nlohmann::json::parse(json);
    const auto rows = table["r"];
    for (int copy = 1; copy < copies && name != "RefGuildMatchRaidReward"; ++copy)
        for (auto row : rows) {
            if (row[0].is_number_integer()) row[0] = row[0].get<int>() + copy * 10'000'000;
            table["r"].push_back(std::move(row));
        }
    return table.dump();
}

const std::string& file() {
    static const std::string made = [] {
        RefDataManager::InitRefDatas();
        RefDataFile::Tables tables;
        const packer::TableSource source(support::sourceFile("data/tables"));
        for (const auto& table : source.tables()) tables.add(table.name, manyRows(table.name, table.json));
        return RefDataFile::saveAllInOne(tables);
    }();
    return made;
}

void countRows(benchmark::State& state, const RefTables& tables) {
    std::size_t rows = 0;
    for (const auto& table : tables) rows += table->records();
    state.SetItemsProcessed(static_cast<std::int64_t>(rows) * state.iterations());
    state.SetBytesProcessed(static_cast<std::int64_t>(file().size()) * state.iterations());
    state.counters["rows"] = static_cast<double>(rows);
}

void DecodeTables(benchmark::State& state) {
    RefTables tables = RefDataFile::loadRefData(file());
    for (auto _ : state) tables = RefDataFile::loadRefData(file());
    countRows(state, tables);
}
BENCHMARK(DecodeTables)->Unit(benchmark::kMillisecond);

void DecodeAndLinkTables(benchmark::State& state) {
    RefTables tables;
    for (auto _ : state) {
        tables = RefDataFile::loadRefData(file());
        RefDataManager::InstallRefDatas(tables);
    }
    countRows(state, tables);
    RefDataManager::InstallRefDatas({});
}
BENCHMARK(DecodeAndLinkTables)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tarnhold

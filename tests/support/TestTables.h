#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::support {

// Design tables made in a test:
//
//     TestTables tables;
//     auto& hero = tables.row<RefActor>();
//     hero.id = 1000;
//     tables.json<RefCastleLevel>(R"({"c":["level","exp"],"r":[[1,0],[2,100]]})");
//     tables.install();
//
// From install() on they are linked and found by lookups, until the object ends.
class TestTables {
public:
    TestTables() { RefDataManager::InitRefDatas(); }
    ~TestTables() { RefDataManager::InstallRefDatas({}); }
    TestTables(const TestTables&) = delete;

    // A new row at the table's end. The tables are linked in the order in which they got their first row.
    template <class T>
    T& row() {
        return *static_cast<T*>(newRow(refClass<T>()));
    }

    // The rows of one table again in another one that shares its columns.
    template <class Columns, class From, class To>
    void copyRows() {
        const Made from = tableOf(refClass<From>());
        for (std::size_t at = 0; at < from.rows; ++at)
            static_cast<Columns&>(row<To>()) = *static_cast<From*>(from.table->record(at));
    }

    // A whole table from its JSON text.
    template <class T>
    void json(std::string_view text) {
        const auto table = RefDataFile::loadTable(refClass<T>(), text);
        for (std::size_t i = 0; i < table->records(); ++i) row<T>() = *static_cast<T*>(table->record(i));
    }

    void install() {
        RefTables tables;
        for (const Made& made : _made) {
            made.table->index(made.rows);
            tables.push_back(made.table);
        }
        RefDataManager::InstallRefDatas(std::move(tables));
    }

private:
    struct Made {
        std::shared_ptr<RefTable> table;
        std::size_t rows = 0;
    };
    static constexpr std::size_t most_rows = 1000;

    // Rows stay where they are, since tests hold on to them.
    Made& tableOf(const RefClass& row_class) {
        for (Made& made : _made)
            if (&made.table->row_class() == &row_class) return made;
        _made.push_back({std::make_shared<RefTable>(row_class)});
        _made.back().table->allocate(most_rows);
        return _made.back();
    }
    void* newRow(const RefClass& row_class) {
        Made& made = tableOf(row_class);
        return made.table->record(made.rows++);
    }

    std::vector<Made> _made;
};

}  // namespace tarnhold::support

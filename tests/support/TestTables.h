#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "refdata/RefDataFile.h"
#include "refdata/RefDataManager.h"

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
        for (const auto& made : _made)
            if (&made->row_class() == &refClass<T>()) return static_cast<Made<T>&>(*made).rows.emplace_back();
        _made.push_back(std::make_unique<Made<T>>());
        return row<T>();
    }

    // A whole table from its JSON text.
    template <class T>
    void json(std::string_view text) {
        const auto table = RefDataFile::loadTable(refClass<T>(), text);
        for (std::size_t i = 0; i < table->records(); ++i) row<T>() = *static_cast<T*>(table->record(i));
    }

    void install() {
        RefTables tables;
        for (const auto& made : _made) tables.push_back(made->table());
        RefDataManager::InstallRefDatas(std::move(tables));
    }

private:
    struct AnyMade {
        virtual ~AnyMade() = default;
        virtual const RefClass& row_class() const = 0;
        virtual std::shared_ptr<RefTable> table() const = 0;
    };
    template <class T>
    struct Made : AnyMade {
        const RefClass& row_class() const override { return refClass<T>(); }
        std::shared_ptr<RefTable> table() const override {
            auto table = std::make_shared<RefTable>(refClass<T>());
            table->allocate(rows.size());
            for (std::size_t i = 0; i < rows.size(); ++i) *static_cast<T*>(table->record(i)) = rows[i];
            table->index(rows.size());
            return table;
        }
        std::deque<T> rows;
    };

    std::vector<std::unique_ptr<AnyMade>> _made;
};

}  // namespace tarnhold::support

#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "userdata/sync/DataTable.h"
#include "userdata/sync/UserDataBase.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

class SyncData;

// A table of the sync tree, and where it stands.
struct SyncParam {
    const SyncData& sync_data;
    const JsonTable& json_value_data;
    const std::string& cur_path;
    bool search_child = true;

    void StopChild() { search_child = false; }
};
using SyncDelegate = std::function<void(SyncParam&)>;

// What all managers of rows do alike. A manager only says which member holds which table:
//
//     BuffManager::BuffManager() {
//         hold("/user/buff", dic_buff, &UserBuff::UpdateEndTime);
//     }
//
// From then on the tables of that path are merged into the member, and Reset empties it.
class SyncHandler : public UserDataKeeper {
public:
    // Walks a branch. A table that doesn't decode is logged, and the others go on.
    void Update(const std::string& base_path, const SyncData& node);
    void Reset() override;
    void ForgetAccount() override;

    // Rises with every node that is walked.
    int revision() const { return _revision; }
    void UpdateRevision() { ++_revision; }

    // Calls the step with the node's own table, if it has one. Errors are logged under the path.
    static void withTable(const std::string& path, const SyncData& node,
                          const std::function<void(const JsonTable&)>& step);

    // Every member that holds rows, by its path: for tests and tools that look at all of them.
    using RowVisitor = std::function<void(const std::string& path, const UserDataBase& row)>;
    void eachRow(const RowVisitor& visit) const;

protected:
    struct Nothing {
        void operator()(auto&) const {}
    };

    // The member is a Shared row, a RowMap or a DataTable. `merged` is called with each row that a table has touched.
    template <class Store, class Merged = Nothing>
    void hold(const std::string& path, Store& store, Merged merged = {}) {
        AddHandler(path, [&store, merged](SyncParam& param) {
            for (const auto& row : merge(store, param.json_value_data)) std::invoke(merged, *row);
        });
        own(path, store);
    }
    // The same for a member that outlasts Reset, as long as the account is the same.
    template <class Store, class Merged = Nothing>
    void keep(const std::string& path, Store& store, Merged merged = {}) {
        hold(path, store, merged);
        _stores.back().outlasts_reset = true;
    }
    // The same for a path with rules of its own, which call merge.
    template <class Store>
    void holdBy(const std::string& path, Store& store, SyncDelegate rules) {
        AddHandler(path, std::move(rules));
        own(path, store);
    }
    template <class Store>
    void keepBy(const std::string& path, Store& store, SyncDelegate rules) {
        holdBy(path, store, std::move(rules));
        _stores.back().outlasts_reset = true;
    }
    // A table at this path goes to another manager, with all below it.
    void handOver(const std::string& path, SyncHandler& other);
    // The first one of a path stays.
    void AddHandler(const std::string& path, SyncDelegate callback);

    // Each answers the rows that the table has touched.
    template <class T>
    static RowList<T> merge(Shared<T>& row, const JsonTable& table) {
        UserDataBase::SyncDataUser_SingleRow(row, table);
        return {row};
    }
    template <class T>
    static RowList<T> merge(RowMap<T>& rows, const JsonTable& table) {
        return MultiRowDataBase::UpdateDictionary(rows, table);
    }
    template <class T>
    static RowList<T> merge(DataTable<T>& rows, const JsonTable& table) {
        return rows.Update(table);
    }

private:
    struct Held {
        std::string path;
        void* store;
        void (*clear)(void* store);
        RowList<UserDataBase> (*rows)(const void* store);
        bool outlasts_reset = false;
    };

    template <class Store>
    void own(const std::string& path, Store& store) {
        _stores.push_back({path, &store, [](void* held) { *static_cast<Store*>(held) = {}; },
                           [](const void* held) { return listOf(*static_cast<const Store*>(held)); }});
    }
    template <class Store>
    static RowList<UserDataBase> listOf(const Store& store) {
        RowList<UserDataBase> rows;
        if constexpr (requires { store.GetAll(); }) {
            for (const auto& row : store.GetAll()) rows.emplace_back(row);
        } else if constexpr (requires { store.begin()->value->columns(); }) {
            for (const auto& [key, row] : store) rows.emplace_back(row);
        } else if constexpr (requires { store->columns(); }) {
            if (store) rows.emplace_back(store);
        }
        return rows;
    }

    std::unordered_map<std::string, SyncDelegate> handler;
    std::vector<Held> _stores;
    int _revision = 0;
};

}  // namespace tarnhold

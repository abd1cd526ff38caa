/*
 * Stores rows in a tree with one level for each part of their key. Update walks down by the row's
 * GetKey, making branches as it goes, and merges into the row it finds or puts the new one there.
 * Get walks down without making any, and collects what lies at and below the branch it reaches.
 * Stored rows stay the same objects from merge to merge, until Clear drops the tree.
 */
#pragma once

#include <string>
#include <vector>

#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

// A key of several parts, from the outermost to the innermost.
struct DataKey {
    std::vector<std::string> list_key;

    DataKey& AddKey(std::string part) {
        list_key.push_back(std::move(part));
        return *this;
    }
    DataKey& AddKey(std::int64_t part) { return AddKey(std::to_string(part)); }
    int Count() const { return static_cast<int>(list_key.size()); }
    const std::string& GetData(int index) const { return list_key.at(index); }
};

struct DataTableRow : UserDataBase {
    virtual DataKey GetKey() const = 0;
};

// Rows by keys of several parts. The first parts of a key name all rows below them.
template <class T>
class DataTable {
public:
    // Both answer the stored rows.
    Shared<T> Update(const Shared<T>& row) {
        Branch* branch = &dic_data;
        for (const std::string& part : row->GetKey().list_key) {
            Shared<Branch>& below = branch->below[part];
            if (!below) below = makeShared<Branch>();
            branch = below.get();
        }
        // A known row is changed in place, so whoever holds it sees the new columns.
        if (branch->row)
            branch->row->UserDataBase::Update(*row);
        else
            branch->row = row;
        return branch->row;
    }
    RowList<T> Update(const JsonTable& table) {
        RowList<T> rows = ClientSyncData::GetUpdateData<T>(table);
        // Two rows of one key in a table come back as the same stored row twice, with the columns
        // of the later.
        for (Shared<T>& row : rows) row = Update(row);
        return rows;
    }

    RowList<T> Get(const DataKey& key) const {
        const Branch* branch = &dic_data;
        // With rows at a/b and a/c, the key a gives both, a/b gives one and a/x none. An empty key
        // skips the loop and gives all.
        for (const std::string& part : key.list_key)
            if (!(branch = branch->below.get(part).get())) return {};
        RowList<T> rows;
        branch->collect(rows);
        return rows;
    }
    Shared<T> GetSingle(const DataKey& key) const {
        const RowList<T> rows = Get(key);
        return rows.empty() ? Shared<T>() : rows.front();
    }
    RowList<T> GetAll() const { return Get({}); }
    void Clear() { dic_data = {}; }

private:
    struct Branch {
        Shared<T> row;
        OrderedMap<std::string, Shared<Branch>> below;

        void collect(RowList<T>& rows) const {
            // A branch's own row comes before those below it, so GetSingle with a full key finds
            // that very row.
            if (row) rows.push_back(row);
            for (const auto& [part, branch] : below) branch->collect(rows);
        }
    };

    Branch dic_data;
};

}  // namespace tarnhold

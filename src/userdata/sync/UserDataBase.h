#pragma once

#include <vector>

#include "core/base/Fields.h"
#include "net/wire/ClientSyncData.h"

// The columns of a row that the game server keeps. Its other members are the client's own, and outlast every merge.
#define COLUMNS(Class, ...)                     \
    FIELDS(Class, __VA_ARGS__)                  \
    const ClassInfo& columns() const override { \
        return classInfo();                     \
    }

namespace tarnhold {

// Puts the table's first row into a record; a table without rows empties its columns. A cell that doesn't decode is an
// error, and changes nothing.
void updateColumns(const ClassInfo& record_class, void* record, const JsonTable& table);

// A row of the player's. Views hold it while merges change it in place.
struct UserDataBase : ClientSyncData {
    int revision = 1;    // rises with every merge
    bool dirty = false;  // changed here, and not yet confirmed by the server

    // Members without a column in the table stay as they are.
    void Update(const JsonTable& table);
    // All columns of a row of the same class.
    void Update(const UserDataBase& other);

    virtual const ClassInfo& columns() const = 0;

    // Makes the row when there is none yet.
    template <class T>
    static void SyncDataUser_SingleRow(Shared<T>& instance, const JsonTable& table) {
        Shared<T> row = instance ? instance : makeShared<T>();
        if constexpr (std::is_base_of_v<UserDataBase, T>) {
            row->UserDataBase::Update(table);
        } else {  // one that also travels whole
            updateColumns(T::classInfo(), row.get(), table);
            if constexpr (requires { row->revision; }) ++row->revision;
        }
        instance = std::move(row);
    }
};

template <class T>
using RowMap = OrderedMap<int, Shared<T>>;
template <class T>
using RowList = std::vector<Shared<T>>;

// One of several rows of its table.
struct MultiRowDataBase : UserDataBase {
    virtual int GetSlotId() const = 0;

    // Known rows take all columns of the new ones, others are added, none is removed. Answers the stored rows in the
    // table's order.
    template <class T>
    static RowList<T> UpdateDictionary(RowMap<T>& map, const JsonTable& table) {
        RowList<T> rows = GetUpdateData<T>(table);
        for (Shared<T>& row : rows) row = UpdateDictionary(map, row);
        return rows;
    }
    template <class T>
    static Shared<T> UpdateDictionary(RowMap<T>& map, const Shared<T>& row) {
        Shared<T>& stored = map[row->GetSlotId()];
        if (stored)
            stored->UserDataBase::Update(*row);
        else
            stored = row;
        return stored;
    }
};

// A row that is the same for all players. A later one takes the place of the earlier.
struct SharedDataBase {
    virtual ~SharedDataBase() = default;
    virtual int getKey() const = 0;

    template <class T>
    static void Replace(RowMap<T>& map, const RowList<T>& rows) {
        for (const Shared<T>& row : rows) map.set(row->getKey(), row);
    }
};

// The first row with this value in a column, or none.
template <class T>
Shared<T> rowWith(const RowMap<T>& map, int T::* column, int value) {
    for (const auto& [key, row] : map)
        if ((*row).*column == value) return row;
    return {};
}

// In the map's order.
template <class T>
RowList<T> rowsIn(const RowMap<T>& map) {
    RowList<T> rows;
    rows.reserve(map.size());
    for (const auto& [key, row] : map) rows.push_back(row);
    return rows;
}

}  // namespace tarnhold

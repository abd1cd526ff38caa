#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "refdata/store/RefTable.h"

namespace tarnhold {

// The process-wide store of design tables: those of the loaded file, and those that the server pushes
// while the game runs, which lookups prefer. Main thread only; during a match, rooms on other threads
// may look rows up, since nothing is loaded then.
class RefDataManager {
public:
    // The row, or none: without table, without that key.
    template <class T>
    static Row<T> GetRefData(std::int32_t key) {
        return GetRefDataDic<T>().get(key);
    }
    // The same without a share in it: null, or good until the next load.
    template <class T>
    static const T* FindRefData(std::int32_t key) {
        return GetRefDataDic<T>().find(key);
    }
    // The whole table, good until the next load. It tests false when there is none, and is empty then.
    template <class T>
    static RefDic<T> GetRefDataDic() {
        return RefDic<T>(refdata::lookup_of<T>.table());
    }
    template <class T>
    static bool ContainsRefData(std::int32_t key) {
        return FindRefData<T>(key) != nullptr;
    }
    // whether the loaded file has the table; pushed tables don't count
    template <class T>
    static bool ContainsRefData() {
        return refdata::lookup_of<T>.loaded != nullptr;
    }
    template <class T>
    static void DiscardRefDataDic() {
        discard(refClass<T>());
    }

    // Once, at start: registers all row classes and prepares the folder of the loader's files.
    static void Init(const std::string& temporary_folder, const std::string& package_path);
    static void InitRefDatas();
    template <class T>
    static void register_() {
        static const RefClass row_class = refdata::describe<T>();
        refdata::lookup_of<T>.row_class = &row_class;
        registerClass(row_class);
    }
    static bool IsRegisteredTable(std::string_view name) { return findClass(name) != nullptr; }
    // The class of a table name, or null.
    static const RefClass* findClass(std::string_view name);
    static const std::vector<const RefClass*>& getRefDataTypes();

    // Replaces all tables of the loaded file, without linking them.
    static void SetRefDatas(RefTables tables);
    // Replaces and links them. When a link step fails, the former tables and their static indexes are
    // back, and the error goes on to the caller.
    static void InstallRefDatas(RefTables tables);

    static void setRevision(int revision, int cs_revision);
    static int getRevision();
    static int getCSRevision();
    // failed loads in a row
    static int getFailureCount();
    static void countLoad(bool success);

    static inline std::string cache_path;
    static inline std::string inbuild_path;

private:
    static void registerClass(const RefClass& row_class);
    static void discard(const RefClass& row_class);
};

// The table's rows in file order; nothing without a table.
template <class T>
RefDic<T> allRows() {
    return RefDataManager::GetRefDataDic<T>();
}

// The first row in file order that fits, or none.
template <class T, class F>
Row<T> firstRow(F&& fits) {
    for (const auto& [key, row] : allRows<T>())
        if (fits(*row)) return row;
    return {};
}

// All rows that fit, in file order.
template <class T, class F>
Rows<T> rowsWhere(F&& fits) {
    Rows<T> rows;
    for (const auto& [key, row] : allRows<T>())
        if (fits(*row)) rows.push_back(row);
    return rows;
}

// For link steps, which complete rows of their own and other tables. Everybody else only reads rows.
template <class T>
T& linking(const Row<T>& row) {
    return const_cast<T&>(*row);
}
template <class T>
T* linking(std::int32_t key) {
    return const_cast<T*>(RefDataManager::FindRefData<T>(key));
}

}  // namespace tarnhold

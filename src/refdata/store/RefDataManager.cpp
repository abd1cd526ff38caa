/*
 * Keeps the registered row classes and the tables of the current load, and swaps those tables as a
 * whole. Registration must come before loading, since findClass knows only registered names.
 * InstallRefDatas resets the static indexes, points each class's lookup at its new table and then
 * links, undoing all of it when a link step throws. Lookups read the pointer in their class's
 * RefLookup, so that pointer and the store's list must change together.
 */
#include "refdata/store/RefDataManager.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

#include "refdata/store/RegisterTables.h"

namespace tarnhold {

namespace {

struct Store {
    RefTables tables;
    std::vector<const RefClass*> classes;
    // The keys are views of the names in the class descriptions, which therefore have to live as
    // long as the store.
    std::unordered_map<std::string_view, const RefClass*> by_name;
    int revision = 0;
    int cs_revision = 0;
    int failure_count = 0;
} store;

using FormerIndexes = std::vector<std::pair<const RefClass*, std::shared_ptr<void>>>;

FormerIndexes resetIndexes() {
    FormerIndexes former;
    // Goes over all registered classes, not just those with a new table, so a table that is gone
    // from the file leaves no old index behind.
    for (const RefClass* row_class : store.classes)
        if (row_class->resetLinked) former.emplace_back(row_class, row_class->resetLinked());
    return former;
}

// Table by table in file order: link steps may look up any table, but see static indexes only of the
// tables before theirs.
void postLink(const RefTables& tables) {
    for (const auto& table : tables) {
        // The static step comes first, so that PostLink of the rows can already use their own
        // table's indexes.
        table->linkStatic();
        table->linkRows();
    }
}

}  // namespace

void RefDataManager::Init(const std::string& temporary_folder, const std::string& package_path) {
    cache_path = temporary_folder + "/ref_datas";
    inbuild_path = package_path;
    // without the folder the loader's own writes fail, and it says so
    std::error_code ignored;
    std::filesystem::create_directories(cache_path, ignored);
    InitRefDatas();
}

void RefDataManager::registerClass(const RefClass& row_class) {
    // The first class with a name stays; registering it again changes nothing and adds no second
    // entry to the list.
    if (store.by_name.emplace(row_class.info.name, &row_class).second) store.classes.push_back(&row_class);
}

void RefDataManager::InitRefDatas() {
    registerMatchTables();
    registerModeTables();
    registerShopTables();
    registerLobbyTables();
}

const RefClass* RefDataManager::findClass(std::string_view name) {
    const auto found = store.by_name.find(name);
    return found == store.by_name.end() ? nullptr : found->second;
}

const std::vector<const RefClass*>& RefDataManager::getRefDataTypes() {
    return store.classes;
}

void RefDataManager::SetRefDatas(RefTables tables) {
    // Clearing comes before setting: a class without a table in the new load must read as having
    // none, not keep a pointer to a freed table.
    for (const auto& table : store.tables) table->row_class().lookup.loaded = nullptr;
    for (const auto& table : tables) table->row_class().lookup.loaded = table.get();
    store.tables = std::move(tables);
}

void RefDataManager::InstallRefDatas(RefTables tables) {
    // This copy keeps the former tables alive while the new ones take their place, so that they
    // can come back.
    const RefTables former_tables = store.tables;
    const FormerIndexes former_indexes = resetIndexes();
    SetRefDatas(std::move(tables));
    try {
        // Link steps find other tables through the lookups, so all new tables must be set before
        // the first step runs.
        postLink(store.tables);
    } catch (...) {
        // The former rows are not linked again: they return as they were, together with their
        // saved indexes.
        SetRefDatas(former_tables);
        for (const auto& [row_class, indexes] : former_indexes) row_class->restoreLinked(indexes.get());
        throw;
    }
}

void RefDataManager::discard(const RefClass& row_class) {
    // The pointer goes before the table does, so it never dangles. A pushed table of the class
    // stays in use.
    row_class.lookup.loaded = nullptr;
    std::erase_if(store.tables, [&](const auto& table) { return &table->row_class() == &row_class; });
}

void RefDataManager::setRevision(int revision, int cs_revision) {
    store.revision = revision;
    store.cs_revision = cs_revision;
}
int RefDataManager::getRevision() {
    return store.revision;
}
int RefDataManager::getCSRevision() {
    return store.cs_revision;
}
int RefDataManager::getFailureCount() {
    return store.failure_count;
}
void RefDataManager::countLoad(bool success) {
    // Failure, failure, success counts 1, 2, 0.
    store.failure_count = success ? 0 : store.failure_count + 1;
}

}  // namespace tarnhold

#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <tuple>
#include <utility>
#include <vector>

#include "core/base/OrderedMap.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

class RefTable;
struct RefClass;

// Where lookups of a row class read: a lookup costs no search for the table.
struct RefLookup {
    const RefClass* row_class = nullptr;  // once it is registered
    const RefTable* loaded = nullptr;
    const RefTable* pushed = nullptr;

    const RefTable* table() const { return pushed ? pushed : loaded; }
};

// What the store knows of a row class. Plain functions, since there are hundreds of classes: whatever a
// template makes for each of them is paid for in every build.
struct RefClass {
    const ClassInfo& info;
    RefLookup& lookup;
    std::size_t row_size;
    void* (*newRows)(std::size_t count);
    void (*deleteRows)(void* rows);
    RefDataItem& (*item)(void* record);
    // Puts the static indexes back to their start values and answers what they were. Null for classes
    // without indexes.
    std::shared_ptr<void> (*resetLinked)();
    void (*restoreLinked)(void* former);
};

// A table of any row class. Its rows lie in one block that every held row shares, so they outlive it.
class RefTable {
public:
    explicit RefTable(const RefClass& row_class) : _row_class(row_class) {}

    const RefClass& row_class() const { return _row_class; }

    // Starts anew with this many default rows, to be filled through their fields.
    void allocate(std::size_t rows);
    std::size_t records() const { return _records; }
    void* record(std::size_t at) const;
    std::int32_t key(std::size_t at) const { return _row_class.item(record(at)).GetKey(); }
    // Makes the first so many rows known by their keys; the first row with a key wins.
    void index(std::size_t rows);

    // The link steps. An empty table has none.
    void linkStatic() const;
    void linkRows() const;

    // the rows by key, in file order
    const OrderedMap<std::int32_t, void*>& rows() const { return _rows; }
    const std::shared_ptr<void>& block() const { return _block; }

private:
    const RefClass& _row_class;
    std::shared_ptr<void> _block;
    std::size_t _records = 0;
    OrderedMap<std::int32_t, void*> _rows;
};

// The tables of one load, in file order.
using RefTables = std::vector<std::shared_ptr<RefTable>>;

// A table as its readers see it: rows of their class by key, in file order. Without a table it is empty.
template <class T>
class RefDic {
public:
    explicit RefDic(const RefTable* table) : _table(table) {}

    // whether there is a table at all
    explicit operator bool() const { return _table != nullptr; }
    std::size_t size() const { return _table ? _table->rows().size() : 0; }
    bool empty() const { return size() == 0; }
    bool contains(std::int32_t key) const { return find(key) != nullptr; }
    // The row without a share in it: null, or good until the next load.
    const T* find(std::int32_t key) const {
        void* const* row = _table ? _table->rows().find(key) : nullptr;
        return row ? static_cast<const T*>(*row) : nullptr;
    }
    Row<T> get(std::int32_t key) const { return share(find(key)); }

    struct Entry {
        std::int32_t key;
        Row<T> value;
    };
    class Walk {
    public:
        Walk(const RefDic& dic, std::size_t at) : _dic(dic), _at(at) {}
        Entry operator*() const {
            const auto& entry = *_dic._table->rows().slot(_at);
            return {entry.key, _dic.share(static_cast<const T*>(entry.value))};
        }
        Walk& operator++() {
            ++_at;
            return *this;
        }
        friend bool operator==(const Walk& a, const Walk& b) { return a._at == b._at; }

    private:
        const RefDic& _dic;
        std::size_t _at;
    };
    Walk begin() const { return {*this, 0}; }
    Walk end() const { return {*this, size()}; }

private:
    Row<T> share(const T* row) const { return row ? Row<T>(std::shared_ptr<const T>(_table->block(), row)) : Row<T>(); }

    const RefTable* _table;
};

namespace refdata {

template <class T>
inline RefLookup lookup_of;

template <class T>
concept HasLinked = requires { T::linked(); };

template <class... V>
auto copyOf(const std::tuple<V&...>& values) {
    return std::tuple<V...>(values);
}

template <class T>
std::shared_ptr<void> resetLinked() {
    using Linked = decltype(copyOf(T::linked()));
    static const Linked start = copyOf(T::linked());
    auto former = std::make_shared<Linked>(copyOf(T::linked()));
    T::linked() = start;
    return former;
}
template <class T>
void restoreLinked(void* former) {
    T::linked() = std::move(*static_cast<decltype(copyOf(T::linked()))*>(former));
}

template <class T>
RefClass describe() {
    RefClass c{T::classInfo(),
               lookup_of<T>,
               sizeof(T),
               [](std::size_t count) -> void* { return new T[count](); },
               [](void* rows) { delete[] static_cast<T*>(rows); },
               [](void* record) -> RefDataItem& { return *static_cast<T*>(record); },
               nullptr,
               nullptr};
    if constexpr (HasLinked<T>) {
        c.resetLinked = &resetLinked<T>;
        c.restoreLinked = &restoreLinked<T>;
    }
    return c;
}

}  // namespace refdata

// A registered row class. Only its registration describes it, so users of a class don't compile it again.
template <class T>
const RefClass& refClass() {
    if (!refdata::lookup_of<T>.row_class) throw NotSupported("a row class is not registered");
    return *refdata::lookup_of<T>.row_class;
}

}  // namespace tarnhold

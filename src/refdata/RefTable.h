#pragma once

#include <cstddef>
#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/OrderedMap.h"
#include "refdata/RefDataItem.h"

namespace tarnhold {

// One table as lookups see it: rows by key, in file order.
template <class T>
using RefDic = OrderedMap<std::int32_t, Row<T>>;

class RefClass;

// A table of any row class. Its rows lie in one block that every held row shares, so they outlive it.
class RefTable {
public:
    virtual ~RefTable() = default;
    virtual const RefClass& row_class() const = 0;

    // Starts anew with this many default rows, to be filled through their fields.
    virtual void allocate(std::size_t rows) = 0;
    virtual std::size_t size() const = 0;
    virtual void* record(std::size_t at) = 0;
    // Makes the first so many rows known by their keys; the first row with a key wins.
    virtual void index(std::size_t rows) = 0;

    // The link steps. An empty table has none.
    virtual void linkStatic() = 0;
    virtual void linkRows() = 0;
};

// The tables of one load, in file order.
using RefTables = std::vector<std::shared_ptr<RefTable>>;

// What the store knows of a row class.
class RefClass {
public:
    virtual ~RefClass() = default;
    virtual const ClassInfo& info() const = 0;
    virtual std::shared_ptr<RefTable> makeTable() const = 0;
    // What lookups find: the pushed table where there is one, else the loaded one.
    virtual void setLoaded(const RefTable* table) const = 0;
    virtual void setPushed(const RefTable* table) const = 0;
    // Puts the static indexes back to their start values and answers what they were.
    virtual std::shared_ptr<void> resetLinked() const = 0;
    virtual void restoreLinked(void* former) const = 0;
};

template <class T>
const RefClass& refClass();

// Where lookups of a row class read. One pointer a class: a lookup costs no search for the table.
template <class T>
struct RefLookup {
    static inline const RefDic<T>* loaded = nullptr;
    static inline const RefDic<T>* pushed = nullptr;
    static inline const RefDic<T>* table = nullptr;
};

template <class T>
class RefTableOf final : public RefTable {
public:
    const RefClass& row_class() const override { return refClass<T>(); }

    void allocate(std::size_t rows) override {
        dic.clear();
        _block = std::make_shared<T[]>(rows);
        _size = rows;
    }
    std::size_t size() const override { return _size; }
    void* record(std::size_t at) override { return &row(at); }
    T& row(std::size_t at) {
        if (at >= _size) throw ArgumentError("no such row");
        return _block[at];
    }
    void index(std::size_t rows) override {
        dic.reserve(rows);
        for (std::size_t i = 0; i < rows; ++i)
            if (Row<T>& kept = dic[row(i).T::GetKey()]; !kept) kept = std::shared_ptr<const T>(_block, &_block[i]);
    }

    void linkStatic() override {
        if (!dic.empty()) mutableRow(dic.begin()->value).PostLink_Static();
    }
    void linkRows() override {
        for (const auto& [key, row] : dic) mutableRow(row).PostLink();
    }

    RefDic<T> dic;

private:
    static T& mutableRow(const Row<T>& row) { return const_cast<T&>(*row); }

    std::shared_ptr<T[]> _block;
    std::size_t _size = 0;
};

namespace refdata {

template <class T>
concept HasLinked = requires { T::linked(); };

template <class... V>
auto copyOf(const std::tuple<V&...>& values) {
    return std::tuple<V...>(values);
}

template <class T>
class ClassOf final : public RefClass {
public:
    const ClassInfo& info() const override { return T::classInfo(); }
    std::shared_ptr<RefTable> makeTable() const override { return std::make_shared<RefTableOf<T>>(); }

    void setLoaded(const RefTable* table) const override {
        RefLookup<T>::loaded = dicOf(table);
        choose();
    }
    void setPushed(const RefTable* table) const override {
        RefLookup<T>::pushed = dicOf(table);
        choose();
    }

    std::shared_ptr<void> resetLinked() const override {
        if constexpr (HasLinked<T>) {
            auto former = std::make_shared<Linked>(copyOf(T::linked()));
            T::linked() = start;
            return former;
        }
        return nullptr;
    }
    void restoreLinked(void* former) const override {
        if constexpr (HasLinked<T>) T::linked() = std::move(*static_cast<Linked*>(former));
    }

private:
    static const RefDic<T>* dicOf(const RefTable* table) {
        return table ? &static_cast<const RefTableOf<T>*>(table)->dic : nullptr;
    }
    static void choose() { RefLookup<T>::table = RefLookup<T>::pushed ? RefLookup<T>::pushed : RefLookup<T>::loaded; }

    static auto startValues() {
        if constexpr (HasLinked<T>)
            return copyOf(T::linked());
        else
            return 0;
    }
    using Linked = decltype(startValues());
    const Linked start = startValues();
};

}  // namespace refdata

template <class T>
const RefClass& refClass() {
    static const refdata::ClassOf<T> row_class;
    return row_class;
}

}  // namespace tarnhold

#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/base/Error.h"

namespace tarnhold {

// The map for every place where the order of a walk can be seen: packed bytes, tables, the simulation.
// It is walked in the order in which keys came. A removed entry leaves its place free, and the next
// new key takes the place that was freed last; all peers walk their maps in this order. Replacing a
// value keeps its place; clear() starts anew.
//
// References to entries hold until the next insertion. Entries may be added or removed during a walk
// by place (slots, slot).
template <class K, class V, class Hash = std::hash<K>>
class OrderedMap {
public:
    struct Entry {
        K key{};
        V value{};
    };

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<K, V>> entries) {
        for (const auto& [key, value] : entries) add(key, value);
    }

    std::size_t size() const { return _entries.size() - _free_count; }
    bool empty() const { return size() == 0; }
    bool contains(const K& key) const { return placeOf(key) != none; }

    // none when the key is missing
    V* find(const K& key) {
        const std::int32_t at = placeOf(key);
        return at == none ? nullptr : &_entries[at].value;
    }
    const V* find(const K& key) const { return const_cast<OrderedMap*>(this)->find(key); }

    // an error when the key is missing
    V& at(const K& key) {
        if (V* found = find(key)) return *found;
        throw KeyError("key not found" + textOf(key));
    }
    const V& at(const K& key) const { return const_cast<OrderedMap*>(this)->at(key); }

    V get(const K& key, V otherwise = {}) const {
        const V* found = find(key);
        return found ? *found : std::move(otherwise);
    }

    // an error when the key is there already
    V& add(const K& key, V value) {
        if (contains(key)) throw KeyError("duplicate key" + textOf(key));
        return insert(key, std::move(value));
    }
    void set(const K& key, V value) {
        if (V* found = find(key))
            *found = std::move(value);
        else
            insert(key, std::move(value));
    }
    V& operator[](const K& key) {
        V* found = find(key);
        return found ? *found : insert(key, V{});
    }

    bool remove(const K& key) {
        if (_entries.empty()) return false;
        const std::size_t bucket = bucketOf(key);
        for (std::int32_t at = _buckets[bucket], before = none; at != none; before = at, at = _next[at]) {
            if (!(_entries[at].key == key)) continue;
            (before == none ? _buckets[bucket] : _next[before]) = _next[at];
            _entries[at] = Entry{};
            _next[at] = free_mark - _free;
            _free = at;
            ++_free_count;
            return true;
        }
        return false;
    }

    void clear() {
        _entries.clear();
        _next.clear();
        std::fill(_buckets.begin(), _buckets.end(), none);
        _free = none;
        _free_count = 0;
    }

    void reserve(std::size_t count) {
        _entries.reserve(count);
        _next.reserve(count);
        if (count > _buckets.size()) rehash(count);
    }

    // A walk by place: slot(i) is none where an entry was removed.
    std::size_t slots() const { return _entries.size(); }
    Entry* slot(std::size_t at) { return isFree(at) ? nullptr : &_entries[at]; }
    const Entry* slot(std::size_t at) const { return isFree(at) ? nullptr : &_entries[at]; }

    template <bool is_const>
    class Walk {
        using Map = std::conditional_t<is_const, const OrderedMap, OrderedMap>;

    public:
        Walk(Map* map, std::size_t at) : _map(map), _at(at) { skipFree(); }
        auto& operator*() const { return *_map->slot(_at); }
        auto* operator->() const { return _map->slot(_at); }
        Walk& operator++() {
            ++_at;
            skipFree();
            return *this;
        }
        friend bool operator==(const Walk& a, const Walk& b) { return a._at == b._at; }

    private:
        void skipFree() {
            while (_at < _map->slots() && _map->isFree(_at)) ++_at;
        }
        Map* _map;
        std::size_t _at;
    };
    Walk<false> begin() { return {this, 0}; }
    Walk<false> end() { return {this, _entries.size()}; }
    Walk<true> begin() const { return {this, 0}; }
    Walk<true> end() const { return {this, _entries.size()}; }

private:
    static constexpr std::int32_t none = -1;
    // _next of a free place is free_mark - (the place freed before it)
    static constexpr std::int32_t free_mark = -3;

    bool isFree(std::size_t at) const { return _next[at] < none; }

    std::size_t bucketOf(const K& key) const {
        // Fibonacci hashing: integer keys often share their low digits. Its high bits choose the bucket.
        const std::uint64_t h = static_cast<std::uint64_t>(Hash()(key)) * 11400714819323198485ull;
        return static_cast<std::size_t>(((h >> 32) * _buckets.size()) >> 32);
    }

    std::int32_t placeOf(const K& key) const {
        if (_buckets.empty()) return none;
        for (std::int32_t at = _buckets[bucketOf(key)]; at != none; at = _next[at])
            if (_entries[at].key == key) return at;
        return none;
    }

    V& insert(const K& key, V value) {
        if (_entries.size() == _buckets.size() && _free == none) rehash(_buckets.empty() ? 4 : _buckets.size() * 2);
        std::int32_t at = _free;
        if (at != none) {
            _free = free_mark - _next[at];
            --_free_count;
        } else {
            at = static_cast<std::int32_t>(_entries.size());
            _entries.emplace_back();
            _next.push_back(none);
        }
        _entries[at].key = key;
        _entries[at].value = std::move(value);
        std::int32_t& first = _buckets[bucketOf(key)];
        _next[at] = first;
        first = at;
        return _entries[at].value;
    }

    void rehash(std::size_t count) {
        _buckets.assign(count, none);
        for (std::size_t at = 0; at < _entries.size(); ++at) {
            if (isFree(at)) continue;
            std::int32_t& first = _buckets[bucketOf(_entries[at].key)];
            _next[at] = first;
            first = static_cast<std::int32_t>(at);
        }
    }

    static std::string textOf(const K& key) {
        if constexpr (std::is_arithmetic_v<K>)
            return " : " + std::to_string(key);
        else if constexpr (std::is_convertible_v<K, std::string>)
            return " : " + std::string(key);
        else
            return {};
    }

    std::vector<Entry> _entries;
    std::vector<std::int32_t> _next;
    std::vector<std::int32_t> _buckets;
    std::int32_t _free = none;
    std::size_t _free_count = 0;
};

// A set with the same order.
template <class K, class Hash = std::hash<K>>
class OrderedSet {
    struct Nothing {};

public:
    std::size_t size() const { return _map.size(); }
    bool empty() const { return _map.empty(); }
    bool contains(const K& key) const { return _map.contains(key); }
    // whether it was new
    bool add(const K& key) {
        if (_map.contains(key)) return false;
        _map.add(key, {});
        return true;
    }
    bool remove(const K& key) { return _map.remove(key); }
    void clear() { _map.clear(); }
    std::size_t slots() const { return _map.slots(); }
    const K* slot(std::size_t at) const {
        const auto* entry = _map.slot(at);
        return entry ? &entry->key : nullptr;
    }

private:
    OrderedMap<K, Nothing, Hash> _map;
};

}  // namespace tarnhold

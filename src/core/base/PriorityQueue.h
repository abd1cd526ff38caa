#pragma once

#include <cstdint>

namespace tarnhold {

template <class T>
class PriorityQueue;

// What a PriorityQueue<T> holds: T derives from this, and so carries its own links.
template <class T>
class PriorityQueueNode {
public:
    virtual ~PriorityQueueNode() = default;
    // Below 0 when this item comes before the other.
    virtual int Compare(const T& other) const = 0;
    // The queue has dropped the item, which releases itself.
    virtual void Delete() = 0;

    T* prev() const { return _prev; }
    T* next() const { return _next; }

private:
    friend class PriorityQueue<T>;
    T* _prev = nullptr;
    T* _next = nullptr;
};

// A sorted list, the smallest first; equal items stay in the order of their arrival. A full one drops its largest.
template <class T>
class PriorityQueue {
public:
    PriorityQueue() = default;
    PriorityQueue(const PriorityQueue&) = delete;
    PriorityQueue& operator=(const PriorityQueue&) = delete;
    ~PriorityQueue() { Clear(); }

    int Count() const { return _count; }
    T* Front() const { return _front; }
    T* End() const { return _end; }
    void SetMaxCount(int max_count) { _max_count = max_count; }

    void Add(T& item) {
        T* before = _end;
        while (before && item.Compare(*before) < 0) before = before->_prev;
        link(item, before);
        if (_count > _max_count) dropEnd();
    }

    void Clear() {
        for (T* item = _front; item;) {
            T* const next = item->_next;
            item->Delete();
            item = next;
        }
        _front = _end = nullptr;
        _count = 0;
    }

private:
    void link(T& item, T* before) {
        T*& forward = before ? before->_next : _front;
        item._prev = before;
        item._next = forward;
        (forward ? forward->_prev : _end) = &item;
        forward = &item;
        ++_count;
    }

    void dropEnd() {
        T* const last = _end;
        _end = last->_prev;
        (_end ? _end->_next : _front) = nullptr;
        --_count;
        last->Delete();
    }

    int _count = 0;
    int _max_count = INT32_MAX;
    T* _front = nullptr;
    T* _end = nullptr;
};

}  // namespace tarnhold

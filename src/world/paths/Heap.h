#pragma once

#include <utility>
#include <vector>

// Hands out the most urgent of its items first. It doesn't own them. An item has a field HeapIndex, where the heap
// notes its slot, and CompareTo(other), which is positive when the item is the more urgent one.
template <class T> class Heap {
public:
    explicit Heap(int maxHeapSize = 0) { _items.reserve(maxHeapSize); }

    int Count() const { return int(_items.size()); }
    bool Contains(const T& item) const { return item.HeapIndex < Count() && _items[item.HeapIndex] == &item; }
    void Clear() { _items.clear(); }

    void Add(T& item) {
        item.HeapIndex = Count();
        _items.push_back(&item);
        SortUp(item);
    }

    T& RemoveFirst() {
        T& first = *_items.front();
        T& last = *_items.back();
        Swap(first, last);
        _items.pop_back();
        SortDown(last);
        return first;
    }

    void UpdateItem(T& item) { SortUp(item); }  // after it has become more urgent

private:
    void SortUp(T& item) {
        while (true) {
            T& parent = *_items[(item.HeapIndex - 1) / 2];  // the root is its own
            if (item.CompareTo(parent) <= 0) return;
            Swap(item, parent);
        }
    }

    void SortDown(T& item) {
        for (int left; (left = 2 * item.HeapIndex + 1) < Count();) {
            const bool isRightFirst = left + 1 < Count() && _items[left]->CompareTo(*_items[left + 1]) < 0;
            T& child = *_items[left + isRightFirst];
            if (item.CompareTo(child) >= 0) return;
            Swap(item, child);
        }
    }

    void Swap(T& a, T& b) {
        std::swap(_items[a.HeapIndex], _items[b.HeapIndex]);
        std::swap(a.HeapIndex, b.HeapIndex);
    }

    std::vector<T*> _items;
};

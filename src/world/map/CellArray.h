#pragma once

#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

// A slot for each cell of a map, which is empty or holds a value. Values don't move until Init is called again.
template <class T> class CellArray {
public:
    void Init(int width, int height) {
        _width = width;
        _height = height;
        _slots = std::vector<std::optional<T>>(std::size_t(width) * height);
    }

    int MaxWidth() const { return _width; }
    int MaxHeight() const { return _height; }
    int MaxSize() const { return _width * _height; }
    bool Contains(int x, int y) const { return x >= 0 && x < _width && y >= 0 && y < _height; }

    // Null outside the map and for an empty slot.
    T* Get(int x, int y) { return Contains(x, y) && _slots[x * _height + y] ? &*_slots[x * _height + y] : nullptr; }
    const T* Get(int x, int y) const { return const_cast<CellArray*>(this)->Get(x, y); }

    T& Set(int x, int y, T value) {
        if (!Contains(x, y)) throw std::out_of_range("a cell lies outside the map");
        return _slots[x * _height + y].emplace(std::move(value));
    }

    // Calls action(value or null, x, y) for every slot, x outermost.
    template <class Action> void ForEach(const Action& action) {
        for (int x = 0; x < _width; ++x)
            for (int y = 0; y < _height; ++y) action(Get(x, y), x, y);
    }

private:
    int _width = 0, _height = 0;
    std::vector<std::optional<T>> _slots;
};

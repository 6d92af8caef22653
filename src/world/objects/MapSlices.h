#pragma once

#include <cstddef>
#include <functional>
#include <vector>

#include "engine/Math.h"
#include "engine/values/OrderedMap.h"

struct BaseMapObjectData;

template <> struct std::hash<Rect> {
    std::size_t operator()(const Rect& rect) const {
        return std::hash<float>()(rect.x) * 65599 + std::hash<float>()(rect.y);
    }
};

// What reaches into each slice of the map. Slices with nothing in them are left out.
template <class T> using Slicing = OrderedMap<Rect, std::vector<T>>;

// The picture of the present map, cut into equal rectangles, so that a move of the camera looks at few objects.
class MapSlices {
public:
    MapSlices(int width, int height);  // of one slice, in world units

    const std::vector<Rect>& All() const { return _slices; }  // column by column

    static Rect EdgeOf(const BaseMapObjectData& record);  // the bounds of its picture in the world
    static bool Overlaps(Rect a, Rect b);                 // touching is not enough; sizes may be negative

private:
    std::vector<Rect> _slices;
};

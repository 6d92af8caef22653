#pragma once

#include <functional>
#include <vector>

#include "engine/Math.h"

// All positions are isometric. The path leaves out the start and ends exactly at the place that was asked for; it is
// empty when there is no way.
using PathCallback = std::function<void(int id, int index, const std::vector<Vector3>& path, bool success)>;

struct PathRequest {
    int id = 0;     // of the caller's walk
    int index = 0;  // of the leg within that walk
    Vector3 pathStart, pathEnd;
    std::vector<Vector3> exceptPos;  // their cells are avoided
    PathCallback callback;           // the walker may be gone by then: capture a Ref
};

struct PathResult {
    int id = 0, index = 0;
    std::vector<Vector3> path;
    bool success = false;
    PathCallback callback;
};

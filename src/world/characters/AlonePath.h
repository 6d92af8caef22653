#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"

class IsoTransform;

// Moves a character along way points, from one to the next. Where nobody sees it, it hurries.
class AlonePath {
public:
    enum class EProgress { ON_THE_WAY, NEXT_POINT, ARRIVED };

    void Start(Ref<IsoTransform> walker, std::vector<Vector3> points, float speed);  // at least one point
    void Clear() { _pathList.clear(); }
    EProgress Update(float seconds);

    bool HasPath() const { return !_pathList.empty(); }
    Vector3 NextPoint() const { return _pathList[_index]; }
    Vector3 LastPoint() const { return _pathList.back(); }
    float Speed() const { return _speed; }  // isometric units per second

private:
    static constexpr float SPEED_OFF_CAMERA = 10000;
    static constexpr float CAMERA_RATIO = 1.3f;  // the view, with a margin

    bool IsOnCamera() const;

    Ref<IsoTransform> _walker;
    std::vector<Vector3> _pathList;
    std::size_t _index = 0;
    float _speed = 0;
};

#include "world/camera/CameraUtil.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "world/camera/WorldCameraLimits.h"

void CameraUtil::SetCamera(Ref<::Camera> camera) {
    _camera = camera;
    _isWorld2 = GameConfig::GetWorldInfo() == GameConfig::world_2;
    _isCamSmallSizeFix = GameConfig::GetWorldInfo() == GameConfig::halloween_19;
}

float CameraUtil::OrthoSize() { return _camera->size; }

void CameraUtil::SetOrthoSize(float size) {
    if (_camera) _camera->size = size;
}

Ref<Transform> CameraUtil::MainTransform() { return _camera->transform; }
Vector3 CameraUtil::MainPosition() { return _camera->transform->Position(); }

void CameraUtil::SetMainPosition(Vector3 position) {
    if (position != MainPosition()) _camera->transform->SetPosition(position);
}

CameraUtil::Diamond CameraUtil::Limits(bool isOuter) {
    using namespace GameConfig;
    if (isOuter)
        return {WORLD_CAMERA_LEFT_LIMIT, WORLD_CAMERA_RIGHT_LIMIT, WORLD_CAMERA_TOP_LIMIT, WORLD_CAMERA_BOTTOM_LIMIT};
    return {WORLD_CAMERA_LEFT_INNER_LIMIT, WORLD_CAMERA_RIGHT_INNER_LIMIT, WORLD_CAMERA_TOP_INNER_LIMIT,
            WORLD_CAMERA_BOTTOM_INNER_LIMIT};
}

Vector2 CameraUtil::GetComputedPosition(Vector2 position, bool inLimit) {
    const Diamond map = Limits(inLimit);
    const auto& [left, right, top, bottom] = map;
    const bool hasArea = left.x < std::min(top.x, bottom.x) && right.x > std::max(top.x, bottom.x) &&
                         top.y > std::max(left.y, right.y) && bottom.y < std::min(left.y, right.y);
    if (!hasArea) return position;  // no map was read yet

    const float height = _isCamSmallSizeFix ? std::max(OrthoSize(), SMALL_WORLD_SIZE) : OrthoSize();
    const Vector2 half{height * GameConfig::ScreenRatio(), height};
    const Vector2 centre = ClampCentre(position, half, map);
    if (_isCamSmallSizeFix) return centre;

    // Each corner of the view, the edge of the map that it may cross, and the corner that may then leave in its turn.
    struct Corner {
        Vector2 offset, edgeFrom, edgeTo;
        ECameraChecker other;
    };
    const Corner corners[] = {{{-half.x, half.y}, left, top, ECameraChecker::LB},
                              {half, top, right, ECameraChecker::RB},
                              {-half, left, bottom, ECameraChecker::LT},
                              {{half.x, -half.y}, bottom, right, ECameraChecker::RT}};
    for (const Corner& corner : corners) {
        if (_isWorld2 && &corner == corners) continue;
        const Vector2 place = centre + corner.offset;
        const float edgeY = GetLinearEquationValueY(corner.edgeFrom, corner.edgeTo, place.x);
        if (corner.offset.y > 0 ? place.y <= edgeY : place.y >= edgeY) continue;

        Vector2 onEdge;
        for (int step = 0; step < POSITION_CHECK_REPEAT_COUNT; ++step) {
            const float x = place.x + float(corner.offset.x < 0 ? step : -step);
            onEdge = Vector2{x, GetLinearEquationValueY(corner.edgeFrom, corner.edgeTo, x)} - corner.offset;
            if (!Check(corner.other, onEdge, map)) break;
        }
        return onEdge;
    }
    return centre;
}

// Into the rectangle around all places from which the view fits; to the middle where it is too large.
Vector2 CameraUtil::ClampCentre(Vector2 position, Vector2 half, const Diamond& map) {
    const auto clamp = [](float value, float low, float high) {
        return low > high ? (low + high) / 2 : std::clamp(value, low, high);
    };
    const float minX = GetLinearEquationValueX(map.left, map.top, map.left.y + half.y) + SIDE_MARGIN + half.x;
    const float maxX = GetLinearEquationValueX(map.top, map.right, map.right.y + half.y) - SIDE_MARGIN - half.x;
    const float minY = GetLinearEquationValueY(map.left, map.bottom, map.bottom.x - half.x) + half.y;
    const float maxY = GetLinearEquationValueY(map.left, map.top, map.top.x - half.x) - half.y;
    return {clamp(position.x, minX, maxX), clamp(position.y, minY, maxY)};
}

bool CameraUtil::Check(ECameraChecker corner, Vector2 position, const Diamond& map) {
    const float height = OrthoSize(), width = height * GameConfig::ScreenRatio();
    const float left = position.x - width, right = position.x + width;
    switch (corner) {
        case ECameraChecker::LT: return GetLinearEquationValueY(map.left, map.top, left) < position.y + height;
        case ECameraChecker::RT: return GetLinearEquationValueY(map.top, map.right, right) < position.y + height;
        case ECameraChecker::LB: return GetLinearEquationValueY(map.left, map.bottom, left) > position.y - height;
        case ECameraChecker::RB: return GetLinearEquationValueY(map.bottom, map.right, right) > position.y - height;
    }
    return false;
}

float CameraUtil::LargestSizeOnMap() {
    const Diamond map = Limits(false);
    const float halfWidth = (map.right.x - map.left.x) / 2, halfHeight = (map.top.y - map.bottom.y) / 2;
    return halfHeight > 0 ? halfWidth / (GameConfig::ScreenRatio() + halfWidth / halfHeight) : 0;
}

static bool IsOnScreen(Vector2 point, float margin) {
    const float x = point.x / float(Screen::Width()), y = point.y / float(Screen::Height());
    return x > -margin && x < 1 + margin && y > -margin && y < 1 + margin;
}

bool CameraUtil::IsPositionOnViewport(Vector2 screenPosition) { return IsOnScreen(screenPosition, 0); }

bool CameraUtil::IsWorldPositionInScreen(Vector3 position, float offset) {
    return IsOnScreen(_camera->WorldToScreen(position), offset);
}

bool CameraUtil::IsOrthoCameraEqual(Vector2 position) {
    const Vector2 way = position - Vector2(MainPosition());
    return way.x * way.x + way.y * way.y < 0.001f;
}

Vector3 CameraUtil::GetObjectsCentroidPosition(const std::vector<Ref<GameObject>>& objects) {
    const Vector3 first = objects.at(0)->transform->Position();
    if (objects.size() == 1) return first;

    Vector2 low = first, high = first;
    for (const auto& object : objects) {
        const Vector3 place = object->transform->Position();
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return (low + high) / 2;
}

float CameraUtil::GetLinearEquationValueY(Vector2 p1, Vector2 p2, float x) {
    return p1.y + (x - p1.x) * ((p2.y - p1.y) / (p2.x - p1.x));
}

float CameraUtil::GetLinearEquationValueX(Vector2 p1, Vector2 p2, float y) {
    return p1.x + (y - p1.y) * (p2.x - p1.x) / (p2.y - p1.y);
}

#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/SingleValue.h"
#include "engine/objects/Object.h"

class Camera;
class GameObject;
class Transform;

// The camera that looks at the world map, and the geometry that keeps its view on the map's diamond.
class CameraUtil {
public:
    enum class ECameraChecker { LT, RT, LB, RB };  // corners of the view

    // The corners of the map, in the units in which it is drawn.
    struct Diamond {
        Vector2 left, right, top, bottom;
    };

    static Ref<::Camera> Camera() { return _camera; }  // null outside the world map; all below expects one
    static void SetCamera(Ref<::Camera> camera);       // for the world where the player is
    static inline SingleValue<bool> Draggable{false};

    static float OrthoSize();  // half the visible height
    static void SetOrthoSize(float size);
    static Ref<Transform> MainTransform();
    static Vector3 MainPosition();
    static void SetMainPosition(Vector3 position);

    // The nearest place of the camera from which it sees only the map. inLimit allows half a tile more.
    static Vector2 GetComputedPosition(Vector2 position, bool inLimit);
    static bool Check(ECameraChecker corner, Vector2 position, const Diamond& map);  // true when it is off the map
    static float LargestSizeOnMap();  // beyond it no place keeps the view on the map

    static bool IsPositionOnViewport(Vector2 screenPosition);
    static bool IsWorldPositionInScreen(Vector3 position, float offset);  // offset: a margin, in screens
    static bool IsOrthoCameraEqual(Vector2 position);
    static Vector3 GetObjectsCentroidPosition(const std::vector<Ref<GameObject>>& objects);  // at least one

    // On the line through two points.
    static float GetLinearEquationValueY(Vector2 p1, Vector2 p2, float x);
    static float GetLinearEquationValueX(Vector2 p1, Vector2 p2, float y);

private:
    static constexpr int POSITION_CHECK_REPEAT_COUNT = 5;
    static constexpr float SIDE_MARGIN = 2;         // kept from the left and right tips
    static constexpr float SMALL_WORLD_SIZE = 360;  // the Halloween world is bounded as if zoomed out this far

    static Diamond Limits(bool isOuter);
    static Vector2 ClampCentre(Vector2 position, Vector2 half, const Diamond& map);

    static inline Ref<::Camera> _camera;
    static inline SingleValue<bool> _isWorld2{false};           // its landscape fills the upper left
    static inline SingleValue<bool> _isCamSmallSizeFix{false};  // the Halloween world, which is bounded by a rectangle
};

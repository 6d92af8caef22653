#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/motion/Ease.h"
#include "ui/input/IMapGestures.h"
#include "world/ListenerSet.h"

// Moves and zooms the view of the world map: after the player's hand, after characters, and as the story says. It
// takes its step after all updates of a frame. Sizes are half the visible height, so zooming in makes them smaller.
class WorldCameraController : public QORBehaviour, public IMapGestures {
public:
    static Ref<WorldCameraController> Instance() { return _instance; }  // null when no world map is there

    Vector3 CameraPosition() const;
    Rect CameraRect(float ratio) const;  // what is visible, scaled about its middle
    float MaxSize() const { return _maxSize; }

    // Both get the camera's position once it stands there.
    ListenerSet<Vector3> OnMovePosition;  // in frames in which the view has changed
    ListenerSet<Vector3> OnLateUpdate;    // in every frame

    void SetInitializePosition();  // to the world's entrance, with the world's background and zoom
    void SetCameraPosition(float x, float y);

    // The camera drifts after the middle of these, unless the player moves it.
    void AddFollowingTarget(Ref<GameObject> target) { _followingTargets.push_back(target); }
    void RemoveFollowingTargets() { _followingTargets.clear(); }

    // The callback runs once: at the end, when stopped or replaced, or inside the call when there is no duration.
    // A ratio of 0 is the nearest view and 1 the widest.
    void DoZoom(float duration, float ratio, EEase ease, std::function<void()> callback);
    void DoMove(float duration, float x, float y, EEase ease, std::function<void()> callback);
    void StopZooming();
    void StopMoving();
    void StopTweens();
    void Clear();  // these, and what the player's fingers do

    // The player's hand, from WorldTouchController. Positions are pixels of the window.
    void InputControllerOnFingerDown(Vector3 /*position*/) { _cameraScrollVelocity = {}; }
    void StartDrag() override;
    void UpdateDrag(Vector3 start, Vector3 current, Vector3 offset) override;
    void StopDrag() override;
    void CancelDrag() override;
    void StartPinch(Vector3 centre, float distance) override;
    void UpdatePinch(Vector3 centre, float distance, float startDistance) override;
    void StopPinch() override;
    void ZoomByWheel(float turns, Vector2 pointer);

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    static constexpr float CAM_OBJECT_FOLLOW_FACTOR = 2;  // parts of the remaining way, per second
    static constexpr float CAM_FOLLOW_FACTOR = 10;
    static constexpr float ZOOM_BACK_ELASTICITY_FACTOR = 20;
    static constexpr float ZOOM_PULL = 0.01f;  // part of an excess of size, per frame
    static constexpr std::size_t MAX_DRAG_CAMERA_MOVE_VECTOR_COUNT = 5;
    static constexpr float AUTO_SCROLL_FACTOR = 800;      // braking, units per second squared
    static constexpr float AUTO_SCROLL_MAX_SPEED = 2000;  // units per second
    static constexpr double BRAKE_RISE_TIME = 0.5;        // real seconds from the release to full braking
    static constexpr float SIZE_PER_WHEEL_TURN = 30;

    // A zoom or a move that the story asked for.
    struct Flight {
        Vector3 from, to;  // a zoom uses x
        float duration = 0, time = 0;
        EEase ease = EEase::LINEAR;
        std::function<void()> callback;

        bool IsRunning() const { return duration > 0; }
        bool IsOver() const { return time >= duration; }
        Vector3 Advance(float seconds);
        void Stop();
    };
    struct Pinch {
        float startSize, startDistance;
        Vector2 heldPoint;  // of the world; it stays under the fingers
        Vector2 centre, smoothCentre;
        float distance, smoothDistance;
    };
    struct Wheel {
        float size;
        Vector2 pointer;
    };

    void UpdateFlights(float seconds);
    void Brake();
    Vector3 UpdateZoom(Vector3 position, float seconds);
    Vector3 FollowPinch(Vector3 position, float part);
    Vector3 FollowWheel(Vector3 position, float part);
    Vector3 UpdatePosition(Vector3 position, float seconds);
    void AdjustZoom(float seconds);

    void ResetDrag(bool isDragging);
    bool IsHeld() const { return _isDragging || _pinch; }
    float ClampSize(float size) const;
    static Vector3 GetClampToBoundaries(Vector3 position);

    static inline Ref<WorldCameraController> _instance;

    std::vector<Color> world_bg;  // of world_1, world_2, summer_19 and halloween_19
    float _maxSize = 0;
    float _camOverzoomMargin = 1;  // how far a pinch may push the size past its limits
    bool _isFixedCamera = false;   // can be dragged only while zoomed in

    bool _isDragging = false;
    Vector3 _dragStartCamPos, _targetPositionClamped;
    std::vector<Vector2> _dragCameraMoveVector;  // velocities of the last frames
    Vector2 _cameraScrollVelocity;
    double _timeRealDragStop = 0;
    std::optional<Pinch> _pinch;
    std::optional<Wheel> _wheel;

    std::vector<Ref<GameObject>> _followingTargets;
    Flight _zoom, _move;
    Vector3 _prevCameraPos;
    Vector2 _prevViewSize;
};

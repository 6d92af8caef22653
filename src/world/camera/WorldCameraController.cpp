/*
 * Drives the world map's camera from story flights, the player's gestures and followed objects.
 * The gesture methods record targets and velocities, and LateUpdate turns them into a size and a
 * position. Flights write to the camera first, so the later steps start from what they set; the
 * result is then held to the map and reported to the listeners. SetInitializePosition relies on
 * the limits from ProcessCameraLimit, because it clamps the entrance to them.
 */
#include "world/camera/WorldCameraController.h"

#include <algorithm>
#include <utility>

#include "core/GameConfig.h"
#include "core/geometry/Easings.h"
#include "engine/Isometric.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/TilePlaces.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/TownSights.h"
#include "world/camera/WorldCameraLimits.h"

namespace {

COMPONENT(WorldCameraController);

struct WorldView {
    GameConfig::EWorldInfo world;
    float maxSize, overzoomMargin;
    bool isFixed;
};
// With a margin of 0, a pinch in summer_19 stops exactly at the limits, and being fixed it can be
// dragged only at sizes below 490.
constexpr WorldView WORLD_VIEWS[] = {{GameConfig::world_1, 420, 100, false},  // in the order of world_bg
                                     {GameConfig::world_2, 360, 100, false},
                                     {GameConfig::summer_19, 490, 0, true},
                                     {GameConfig::halloween_19, 480, 100, false}};

// The clamp keeps a long frame from overshooting: at a factor of 10, a frame of 0.2 seconds gives
// 2, which becomes 1 and lands on the target.
template <class T> T Approach(T from, T to, float part) { return from + (to - from) * Clamp01(part); }

// For what the player's hand does.
Vector3 KeepTownInView(Vector3 position) { return {TownSights::Keep(position), position.z}; }

Vector2 MapPointAt(Vector2 screenPoint) { return CameraUtil::Camera()->ScreenToWorld(screenPoint); }

}  // namespace

void WorldCameraController::Describe(Fields& field) { FIELDS(field, world_bg); }

void WorldCameraController::Awake() {
    _instance = this;
    _maxSize = GameConfig::WORLD_CAMERA_ZOOM_MAX_LIMIT;
}

Vector3 WorldCameraController::CameraPosition() const { return CameraUtil::MainPosition(); }

Rect WorldCameraController::CameraRect(float ratio) const {
    const float height = CameraUtil::OrthoSize() * ratio, width = height * GameConfig::ScreenRatio();
    const Vector3 centre = CameraPosition();
    return {centre.x - width, centre.y - height, 2 * width, 2 * height};
}

void WorldCameraController::SetInitializePosition() {
    const Vector2 cell = WorldMapUserFlagDataManager::Instance().CameraIndex();
    const Vector3 entrance = Isometric::ToWorld(ExtensionMethod::ConvertToIsoPosition(cell));
    SetCameraPosition(entrance.x, entrance.y);

    _isFixedCamera = false;
    const auto view = std::ranges::find(WORLD_VIEWS, GameConfig::GetWorldInfo(), &WorldView::world);
    // A world without a row keeps the present background, size limit and margin.
    if (view == std::end(WORLD_VIEWS)) return;
    CameraUtil::Camera()->background = world_bg.at(view - WORLD_VIEWS);
    _maxSize = view->maxSize;
    _camOverzoomMargin = view->overzoomMargin;
    _isFixedCamera = view->isFixed;
}

void WorldCameraController::SetCameraPosition(float x, float y) {
    CameraUtil::SetMainPosition(GetClampToBoundaries({x, y, CameraPosition().z}));
    _cameraScrollVelocity = {};
}

// Holds only the centre inside the rectangle around the map's tips. The edges of the view may
// still pass the slanted sides until GetComputedPosition corrects them in LateUpdate.
Vector3 WorldCameraController::GetClampToBoundaries(Vector3 position) {
    using namespace GameConfig;
    return {std::min(std::max(position.x, WORLD_CAMERA_LEFT_LIMIT.x), WORLD_CAMERA_RIGHT_LIMIT.x),
            std::min(std::max(position.y, WORLD_CAMERA_BOTTOM_LIMIT.y), WORLD_CAMERA_TOP_LIMIT.y), position.z};
}

// Needs _maxSize to be at least the minimum limit, since std::clamp requires ordered bounds.
float WorldCameraController::ClampSize(float size) const {
    return std::clamp(size, GameConfig::WORLD_CAMERA_ZOOM_MIN_LIMIT, _maxSize);
}

// The frame

void WorldCameraController::LateUpdate() {
    if (!CameraUtil::Camera()) return;
    const float seconds = float(Time::delta);
    UpdateFlights(seconds);
    if (!CameraUtil::Camera()) return;  // a callback has ended the map

    Brake();
    const Vector3 wanted = UpdatePosition(UpdateZoom(CameraPosition(), seconds), seconds);
    AdjustZoom(seconds);
    // Comes after the last change of size, because how far the centre may go depends on how much
    // is visible.
    const Vector3 position = CameraUtil::GetComputedPosition(wanted, true);
    CameraUtil::SetMainPosition(position);

    const Vector2 viewSize = CameraRect(1).Size();  // changes with the window too
    const bool hasChanged = position != _prevCameraPos || viewSize != _prevViewSize;
    _prevCameraPos = position;
    _prevViewSize = viewSize;
    if (hasChanged) OnMovePosition.Run(position);
    OnLateUpdate.Run(position);
}

// The braking grows after the release, so a throw starts freely. After 0.25 real seconds the
// strength is 0.5, and a smoothed frame of 0.02 seconds takes 0.5 * 800 * 0.02 = 8 off the speed.
// Stopping at zero keeps the drift from turning round.
void WorldCameraController::Brake() {
    const float strength = Clamp01(float((Time::real - _timeRealDragStop) / BRAKE_RISE_TIME));
    const float speed = _cameraScrollVelocity.Length() - strength * AUTO_SCROLL_FACTOR * float(Time::smooth);
    _cameraScrollVelocity = _cameraScrollVelocity.Normalized() * std::max(speed, 0.0f);
}

Vector3 WorldCameraController::UpdateZoom(Vector3 position, float seconds) {
    if (_pinch) return FollowPinch(position, seconds * CAM_FOLLOW_FACTOR);
    if (_wheel) return FollowWheel(position, seconds * CAM_FOLLOW_FACTOR);
    const float size = CameraUtil::OrthoSize();
    // Also runs during a drag, when AdjustZoom holds back. A size of 450 over a limit of 420
    // shrinks by 0.3 in this frame; a size within the limits stays.
    CameraUtil::SetOrthoSize(Approach(size, ClampSize(size), ZOOM_PULL));
    return position;
}

Vector3 WorldCameraController::FollowPinch(Vector3 position, float part) {
    Pinch& pinch = *_pinch;
    pinch.smoothDistance = Approach(pinch.smoothDistance, pinch.distance, part);
    pinch.smoothCentre = Approach(pinch.smoothCentre, pinch.centre, part);

    // Spreading the fingers from 100 to 150 pixels turns a start size of 300 into 200. The lower
    // bound on the distance avoids dividing by zero when the fingers meet.
    const float size = pinch.startSize * pinch.startDistance / std::max(pinch.smoothDistance, 0.0001f);
    // The ceiling never falls below _maxSize, even if the map is too small for it. With 420 and a
    // margin of 100, a largest size on the map of 380 gives 420, 470 stays, and 600 gives 520.
    const float largest = std::clamp(CameraUtil::LargestSizeOnMap(), _maxSize, _maxSize + _camOverzoomMargin);
    CameraUtil::SetOrthoSize(std::clamp(size, GameConfig::WORLD_CAMERA_ZOOM_MIN_LIMIT - _camOverzoomMargin, largest));

    const Vector3 slip = MapPointAt(pinch.smoothCentre) - pinch.heldPoint;
    // Storing the target as well keeps UpdatePosition, which runs next and sees the view as held,
    // from pulling toward an older one.
    return _targetPositionClamped = KeepTownInView(position - slip);
}

// What is under the pointer stays there.
Vector3 WorldCameraController::FollowWheel(Vector3 position, float part) {
    // Must be read before the size changes; the difference afterwards is how far the zoom has
    // shifted the map under the pointer.
    const Vector2 heldPoint = MapPointAt(_wheel->pointer);
    const float size = Approach(CameraUtil::OrthoSize(), _wheel->size, part);
    // Approaching by parts would creep toward the goal without a clear end, so the last 0.1 is
    // jumped and the wheel request ends.
    const bool isThere = std::abs(size - _wheel->size) < 0.1f;
    CameraUtil::SetOrthoSize(isThere ? _wheel->size : size);

    const Vector3 slip = MapPointAt(_wheel->pointer) - heldPoint;
    if (isThere) _wheel.reset();
    return KeepTownInView(position - slip);
}

// The hand comes before followed objects, and those before the drift left by a throw.
Vector3 WorldCameraController::UpdatePosition(Vector3 position, float seconds) {
    if (IsHeld()) {
        const Vector3 next = Approach(position, _targetPositionClamped, seconds * CAM_FOLLOW_FACTOR);
        // A frame without elapsed time has no velocity and would divide by zero.
        if (seconds > 0) _dragCameraMoveVector.push_back((next - position) / seconds);
        if (_dragCameraMoveVector.size() > MAX_DRAG_CAMERA_MOVE_VECTOR_COUNT)
            _dragCameraMoveVector.erase(_dragCameraMoveVector.begin());
        return next;
    }

    std::erase(_followingTargets, nullptr);
    if (!_followingTargets.empty()) {
        const Vector3 goal(Vector2(CameraUtil::GetObjectsCentroidPosition(_followingTargets)), position.z);
        if (CameraUtil::IsOrthoCameraEqual(goal)) return goal;
        return Approach(position, goal, seconds * CAM_OBJECT_FOLLOW_FACTOR);
    }

    if (_cameraScrollVelocity == Vector2()) return position;
    const Vector2 next = Vector2(position) + _cameraScrollVelocity * seconds;
    // The drift gets the tighter limit, without the extra half tile that LateUpdate grants.
    return {CameraUtil::GetComputedPosition(TownSights::Keep(next), false), position.z};
}

// Springs back from beyond the limits.
void WorldCameraController::AdjustZoom(float seconds) {
    // A held view may stay beyond the size limits; the spring acts once the fingers let go.
    if (IsHeld()) return;
    const float size = CameraUtil::OrthoSize(), allowed = ClampSize(size);
    const bool isThere = std::abs(size - allowed) < 0.001f;
    CameraUtil::SetOrthoSize(isThere ? allowed : Approach(size, allowed, seconds * ZOOM_BACK_ELASTICITY_FACTOR));
}

// The player's hand

void WorldCameraController::ResetDrag(bool isDragging) {
    _isDragging = isDragging;
    _cameraScrollVelocity = {};
    // Starting the target at the present place keeps the view still until the first UpdateDrag.
    _dragStartCamPos = _targetPositionClamped = CameraPosition();
    _dragCameraMoveVector.clear();
    _timeRealDragStop = Time::real;
}

void WorldCameraController::StartDrag() {
    if (!CameraUtil::Draggable || (_isFixedCamera && CameraUtil::OrthoSize() >= _maxSize)) return;
    _wheel.reset();
    ResetDrag(true);
}

void WorldCameraController::UpdateDrag(Vector3 start, Vector3 current, Vector3 offset) {
    if (!CameraUtil::Draggable) return;
    // Both points go through the same camera, so its own movement since the start cancels out. A
    // finger that moves 50 map units to the right sends the target 50 to the left.
    const Vector3 dragged = MapPointAt(current + offset) - MapPointAt(start);
    _targetPositionClamped = KeepTownInView(_dragStartCamPos - dragged);
}

void WorldCameraController::StopDrag() {
    if (!CameraUtil::Draggable) return;
    Vector2 mean;
    for (const Vector2 velocity : _dragCameraMoveVector) mean += velocity / float(_dragCameraMoveVector.size());
    // Has to follow the averaging, because it empties the velocities, and precede the throw,
    // because it zeroes the scroll velocity. Without recorded frames the mean stays zero and
    // nothing drifts.
    ResetDrag(false);
    _cameraScrollVelocity = mean.Normalized() * std::min(mean.Length(), AUTO_SCROLL_MAX_SPEED);
}

void WorldCameraController::CancelDrag() {
    if (CameraUtil::Draggable) ResetDrag(false);
}

void WorldCameraController::StartPinch(Vector3 centre, float distance) {
    _wheel.reset();
    // The smoothed values start equal to the measured ones, so the first frame does not jump.
    _pinch = Pinch{CameraUtil::OrthoSize(), distance, MapPointAt(centre), centre, centre, distance, distance};
    _targetPositionClamped = CameraPosition();
}

void WorldCameraController::UpdatePinch(Vector3 centre, float distance, float /*startDistance*/) {
    if (!_pinch) return;
    _pinch->centre = centre;
    _pinch->distance = distance;
}

void WorldCameraController::StopPinch() {
    _pinch.reset();
    // Frames recorded during the pinch must not feed the throw of a drag that ends later.
    _dragCameraMoveVector.clear();
}

void WorldCameraController::ZoomByWheel(float turns, Vector2 pointer) {
    if (IsHeld() || _zoom.IsRunning()) return;
    // Turns add up on the pending goal, not on the size reached so far: within the limits, two
    // quick turns from 300 aim at 270 and then 240.
    const float size = _wheel ? _wheel->size : CameraUtil::OrthoSize();
    _wheel = Wheel{ClampSize(size - turns * SIZE_PER_WHEEL_TURN), pointer};
}

// The story

Vector3 WorldCameraController::Flight::Advance(float seconds) {
    time += seconds;
    return Approach(from, to, Easings::Interpolate(Clamp01(time / duration), ease));
}

// The callback may start the next flight.
void WorldCameraController::Flight::Stop() {
    // The flight is emptied before its callback runs, so a flight started there is not wiped, and
    // a second Stop finds nothing to call.
    if (const auto ended = std::exchange(*this, {}).callback) ended();
}

void WorldCameraController::UpdateFlights(float seconds) {
    if (_zoom.IsRunning()) {
        CameraUtil::SetOrthoSize(_zoom.Advance(seconds).x);
        if (_zoom.IsOver()) _zoom.Stop();
    }
    // The zoom's callback may have taken the camera away, so it is checked again.
    if (_move.IsRunning() && CameraUtil::Camera()) {
        CameraUtil::SetMainPosition(_move.Advance(seconds));
        if (_move.IsOver()) _move.Stop();
    }
}

void WorldCameraController::DoZoom(float duration, float ratio, EEase ease, std::function<void()> callback) {
    // Ending the old zoom runs its callback, which may itself start a zoom. The exchange below
    // takes that one out, and it is stopped last, when the zoom requested here is already in
    // place.
    StopZooming();
    const float size = Approach(GameConfig::WORLD_CAMERA_ZOOM_MIN_LIMIT, _maxSize, ratio);
    Flight overruled = std::exchange(_zoom, {{CameraUtil::OrthoSize(), 0}, {size, 0}, duration, 0, ease, callback});
    if (!_zoom.IsRunning()) {
        CameraUtil::SetOrthoSize(size);
        _zoom.Stop();
    }
    overruled.Stop();  // one that the replaced callback has started
}

void WorldCameraController::DoMove(float duration, float x, float y, EEase ease, std::function<void()> callback) {
    StopMoving();
    const Vector3 here = CameraPosition();
    Flight overruled = std::exchange(_move, {here, {x, y, here.z}, duration, 0, ease, callback});
    if (!_move.IsRunning()) {
        // Only the immediate move needs limiting here; the steps of a timed one pass through
        // GetComputedPosition later in the same LateUpdate.
        CameraUtil::SetMainPosition({CameraUtil::GetComputedPosition({x, y}, IsHeld()), here.z});
        _move.Stop();
    }
    overruled.Stop();
}

void WorldCameraController::StopZooming() {
    _wheel.reset();
    _zoom.Stop();
}

void WorldCameraController::StopMoving() { _move.Stop(); }

void WorldCameraController::StopTweens() {
    StopMoving();
    StopZooming();
}

// The flights' callbacks run before the gestures end. Followed objects stay listed.
void WorldCameraController::Clear() {
    StopZooming();
    StopMoving();
    StopDrag();
    StopPinch();
}

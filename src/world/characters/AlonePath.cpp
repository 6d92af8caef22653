/*
 * Steps a walker toward its way points and empties the list at the last one, which turns HasPath
 * false. Update needs a started, unfinished path, as it reads the walker and point unchecked.
 */
#include "world/characters/AlonePath.h"

#include "engine/objects/IsoTransform.h"
#include "world/camera/WorldCameraController.h"

void AlonePath::Start(Ref<IsoTransform> walker, std::vector<Vector3> points, float speed) {
    _walker = walker;
    _pathList = std::move(points);
    _index = 0;
    _speed = speed;
}

AlonePath::EProgress AlonePath::Update(float seconds) {
    const Vector3 here = _walker->Position(), target = NextPoint() + Vector3(0, _walker->Size().y / 2, 0);
    const float step = (IsOnCamera() ? _speed : SPEED_OFF_CAMERA) * seconds;
    // A step that would reach or pass the target ends exactly on it and drops the remainder, so
    // even the fast speed cannot skip a point.
    if (step < (target - here).Length()) {
        _walker->SetPosition(here + (target - here).Normalized() * step);
        return EProgress::ON_THE_WAY;
    }

    _walker->SetPosition(target);
    if (++_index < _pathList.size()) return EProgress::NEXT_POINT;
    Clear();
    return EProgress::ARRIVED;
}

bool AlonePath::IsOnCamera() const {
    const auto camera = WorldCameraController::Instance();
    return camera && camera->CameraRect(CAMERA_RATIO).Contains(_walker->transform->Position());
}

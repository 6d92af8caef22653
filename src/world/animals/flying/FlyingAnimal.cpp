#include "world/animals/flying/FlyingAnimal.h"

#include "core/geometry/FlyingPath.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "sound/SoundManager.h"
#include "world/WorldMapManager.h"
#include "world/animals/FlyingAnimalManager.h"
#include "world/animals/LandingPoint.h"
#include "world/animals/LandingPointManager.h"
#include "world/touch/WorldTouchController.h"

void FlyingAnimal::Init(EFlyingAnimalType type, Ref<FlyingAnimalManager> manager) {
    _type = type;
    _manager = manager;
    _state = State::NONE;
    transform->SetLocalScale(SCALE);
    if (const auto touch = WorldTouchController::Instance())
        touch->AddFirstTouchEvent(*this, &FlyingAnimal::OnTapEvent);
    if (!ska || !TakePoint(true)) return Dispose();

    MoveTo(_landingPoint->position());
    ska->Reinitialize();
    Dress();
    if (!FlyOn()) Dispose();
}

// In exchange for the one it holds.
bool FlyingAnimal::TakePoint(bool isStart) {
    const auto map = WorldMapManager::Instance();
    const auto points = map ? map->landingPointManager() : nullptr;
    if (!points) return false;
    const int own = _landingPoint ? _landingPoint->id : 0;
    const auto next = points->RandomLandingPoint(transform->Position(), _type, own, isStart, false);
    if (!next) return false;
    if (_landingPoint) _landingPoint->Reset();
    _landingPoint = next;
    return true;
}

void FlyingAnimal::RouteToPoint() {
    _maxRandomIdleTime = Random::Int(SHORTEST_REST, LONGEST_REST + 1);
    _from = transform->Position();
    _to = _landingPoint->position();
    _distance = _landingPoint->distance;
    _bezierTime = _idleTime = 0;
    _controlPoint = FlyingPath::GetRandomControlPointWithAngle(_from, _to, LEAST_BEND, MOST_BEND);
    SetState(State::TAKE_OFF);
}

bool FlyingAnimal::FlyOn() {
    if (!TakePoint(false)) return false;
    RouteToPoint();
    return true;
}

void FlyingAnimal::Flee() {
    if (!TakePoint(false)) return;
    _isTouched = true;
    RouteToPoint();
}

bool FlyingAnimal::Rest(float seconds) {
    if (_idleTime < float(_maxRandomIdleTime)) {
        SetState(State::IDLING);
        _idleTime += seconds;
        return true;
    }
    MoveTo(_to);
    _idleTime = 0;
    return false;
}

void FlyingAnimal::SetState(State inState) {
    if (_state == inState) return;
    _state = inState;
    if (_state == State::FLYING || _state == State::LANDING) _isTouched = false;
    PlayState();
}

void FlyingAnimal::Dispose() {
    if (_landingPoint) _landingPoint->Reset();
    _landingPoint = nullptr;
    _state = State::NONE;
    _isTouched = false;
    if (const auto touch = WorldTouchController::Instance())
        touch->RemoveFirstTouchEvent(*this, &FlyingAnimal::OnTapEvent);
    if (_manager) _manager->Release(*this);
}

Vector2 FlyingAnimal::MoveTo(Vector2 position) {
    const Vector2 step = position - Vector2(transform->Position());
    transform->SetPosition(position);
    return step;
}

void FlyingAnimal::FlipHorizontal(float x) {
    if (x == 0 || IsAskew()) transform->SetLocalRotation(0);
    else transform->SetLocalScale({x > 0 ? -SCALE : SCALE, SCALE, SCALE});
}

// For a figure that is seen from above, with its head up.
void FlyingAnimal::LookAt(Vector2 heading) {
    const bool isUpright = heading == Vector2() || IsAskew();
    transform->SetLocalRotation(isUpright ? 0 : ToDegrees(std::atan2(heading.y, heading.x)) - 90);
}

void FlyingAnimal::OnTapEvent(Vector2, Ref<Collider> inTappedObject) {
    if (inTappedObject && inTappedObject->gameObject == gameObject && _state == State::IDLING && !_isTouched)
        OnTapped();
}

void FlyingAnimal::PlayTapSound() const {
    if (!_tapSound.empty()) SoundManager::Instance().PlaySFX(_tapSound);
}

void FlyingAnimal::Escape(const Collider& other) {
    if (_state != State::LANDING && _state != State::IDLING) return;
    const std::string& name = other.gameObject->name;
    if (name.find(PREFIX_NPC) != name.npos || name.find(PREFIX_HV) != name.npos) Flee();
}

void FlyingAnimal::Describe(Fields& field) { FIELDS(field, ska, _tapSound); }

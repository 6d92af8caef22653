#include "engine/objects/Component.h"

#include "engine/objects/ComponentSteps.h"

Component::Component() : gameObject(GameObject::_building), transform(gameObject->transform) {}
Component::Component(Transform* self) : gameObject(GameObject::_building), transform(self) {}

Component::~Component() { ComponentSteps::Remove(*this); }

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    if (gameObject->_assembling || !gameObject->_active || !IsAlive()) return;
    if (enabled) gameObject->Enable(*this);
    else gameObject->Disable(*this);
}

bool Component::IsActiveAndEnabled() const { return _enabled && IsAlive() && gameObject->IsActive(); }

RoutineHandle Component::StartRoutine(Routine routine, std::string_view name) {
    return Routines::Start(*this, std::move(routine), name);
}

void Component::StopRoutine(RoutineHandle routine) { routine.Stop(); }
void Component::StopRoutine(std::string_view name) { Routines::Stop(*this, name); }
void Component::StopAllRoutines() { Routines::StopAll(*this); }

void Component::Invoke(double seconds, std::function<void()> call) {
    Routines::Invoke(*this, seconds, std::move(call));
}
void Component::CancelInvokes() { Routines::CancelInvokes(*this); }

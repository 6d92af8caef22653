#include "ui/widgets/NotchChanger.h"

#include "core/QORCommon.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

[[maybe_unused]] static const bool isNotchChangerKnown = ComponentClasses::Add<NotchChanger>("NotchChanger");

void NotchChanger::Awake() {
    if (QORCommon::IsNotchScreen()) transform->SetLocalPosition(transform->LocalPosition() + Vector3(_positionVector));
}

void NotchChanger::Describe(Fields& field) { field("positionVector", _positionVector); }

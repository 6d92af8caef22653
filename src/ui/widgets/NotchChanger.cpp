#include "ui/widgets/NotchChanger.h"

#include "core/platform/QORCommon.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(NotchChanger);

void NotchChanger::Awake() {
    if (QORCommon::IsNotchScreen()) transform->SetLocalPosition(transform->LocalPosition() + Vector3(_positionVector));
}

void NotchChanger::Describe(Fields& field) { FIELDS(field, _positionVector); }

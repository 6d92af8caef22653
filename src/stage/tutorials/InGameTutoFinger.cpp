#include "stage/tutorials/InGameTutoFinger.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

static const bool knowsInGameTutoFinger = ComponentClasses::Add<InGameTutoFinger>("InGameTutoFinger");

void InGameTutoFinger::Describe(Fields& field) { field("skeleton", _skeleton); }

void InGameTutoFinger::Show(Vector3 position, std::string_view animation) {
    gameObject->SetActive(true);
    transform->SetPosition(position);
    _skeleton->transform->SetLocalPosition({});
    _skeleton->Play(animation, true);
}

void InGameTutoFinger::Hide() { gameObject->SetActive(false); }

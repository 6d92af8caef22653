#include "app/title/TitleCharacter.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(TitleCharacter);

void TitleCharacter::Describe(Fields& field) { FIELDS(field, _animation); }

void TitleCharacter::ResetIdleMotion() { _animation->Play(IDLE_1, true); }

void TitleCharacter::OnClick() {
    if (_animation->AnimationName() != IDLE_1 || !_animation->HasAnimation(IDLE_2)) return;
    _animation->Play(IDLE_2, false, [this](const std::string&) { ResetIdleMotion(); });
}

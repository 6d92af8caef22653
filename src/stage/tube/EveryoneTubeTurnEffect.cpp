/*
 * Writes a number of turns into a label as "+3 TURN" and plays its show animation; nothing here
 * adds the turns or removes the object afterwards.
 */
#include "stage/tube/EveryoneTubeTurnEffect.h"

#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(EveryoneTubeTurnEffect);

void EveryoneTubeTurnEffect::Describe(Fields& field) { FIELDS(field, _testText, _animator); }

void EveryoneTubeTurnEffect::Show(int turns) {
    _testText->SetText(Text::Format("+{0} TURN", turns));
    _animator->Play("EveryoneTubeTurnEffect_show");
}

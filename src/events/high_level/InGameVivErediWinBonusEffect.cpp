#include "events/high_level/InGameVivErediWinBonusEffect.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"

COMPONENT(InGameVivErediWinBonusEffect);

void InGameVivErediWinBonusEffect::Describe(Fields& field) { FIELDS(field, _animator); }

Ref<InGameVivErediWinBonusEffect> InGameVivErediWinBonusEffect::Create() {
    const Ref<Template> plan = Template::Load(PREFAB_PATH);
    return plan ? plan->Instantiate<InGameVivErediWinBonusEffect>() : nullptr;
}

void InGameVivErediWinBonusEffect::Show() {
    _animator->Rebind();
    _animator->Play("UI_VivErediWinBonus_create_1");
}

#include "events/high_level/InGameVivErediAxEffect.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"

COMPONENT(InGameVivErediAxEffect);

void InGameVivErediAxEffect::Describe(Fields& field) { FIELDS(field, _animator); }

Ref<InGameVivErediAxEffect> InGameVivErediAxEffect::Create() {
    const Ref<Template> plan = Template::Load(PREFAB_PATH);
    return plan ? plan->Instantiate<InGameVivErediAxEffect>(LayerManager::it().EffectLayer()->transform) : nullptr;
}

void InGameVivErediAxEffect::Display(Vector2 from, Vector2 to, float seconds) {
    transform->SetLocalPosition({from, 0});
    Tween::MoveLocal(*transform, {to, 0}, seconds).Ease(EEase::LINEAR).OnComplete([this] { MoveComplete(); });
    _animator->gameObject->SetActive(true);
    _animator->Rebind();
    _animator->Play("FX1_itemax2_spin1");
}

void InGameVivErediAxEffect::MoveComplete() { _animator->gameObject->SetActive(false); }

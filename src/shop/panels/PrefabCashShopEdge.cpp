#include "shop/panels/PrefabCashShopEdge.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(PrefabCashShopEdge);

void PrefabCashShopEdge::Describe(Fields& field) { FIELDS(field, _anim); }

void PrefabCashShopEdge::Display() {
    gameObject->SetActive(true);
    _anim->Play("GlowAnim_idle0");
}

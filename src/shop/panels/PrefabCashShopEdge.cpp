#include "shop/panels/PrefabCashShopEdge.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

[[maybe_unused]] static const bool isPrefabCashShopEdgeKnown =
    ComponentClasses::Add<PrefabCashShopEdge>("PrefabCashShopEdge");

void PrefabCashShopEdge::Describe(Fields& field) { field("anim", _anim); }

void PrefabCashShopEdge::Display() {
    gameObject->SetActive(true);
    _anim->Play("GlowAnim_idle0");
}

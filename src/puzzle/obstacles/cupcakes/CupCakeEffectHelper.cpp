/*
 * Moves a cupcake's pictures to another sorting layer together: CupCakeBlock asks for the effect
 * layer when it bursts and the default one when cleared.
 */
#include "puzzle/obstacles/cupcakes/CupCakeEffectHelper.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(CupCakeEffectHelper);

void CupCakeEffectHelper::Describe(Fields& field) { FIELDS(field, _renderers); }

void CupCakeEffectHelper::ChangeSortingLayer(std::string_view layer) {
    for (const Ref<SpriteRenderer>& renderer : _renderers) renderer->SetSortingLayer(layer);
}

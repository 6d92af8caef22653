#include "puzzle/obstacles/cupcakes/CupCakeEffectHelper.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

static const bool knowsCupCakeEffectHelper = ComponentClasses::Add<CupCakeEffectHelper>("CupCakeEffectHelper");

void CupCakeEffectHelper::Describe(Fields& field) { field("renderers", _renderers); }

void CupCakeEffectHelper::ChangeSortingLayer(std::string_view layer) {
    for (const Ref<SpriteRenderer>& renderer : _renderers) renderer->SetSortingLayer(layer);
}

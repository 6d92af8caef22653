/*
 * Binds the renderers of a baby to their fields and gives them their sprites, both by walking the
 * PARTS table, whose order is that of the renderers.
 */
#include "puzzle/obstacles/babies/BabyBlockEffectHelper.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockPainter.h"

COMPONENT(BabyBlockEffectHelper);

void BabyBlockEffectHelper::Describe(Fields& field) {
    for (size_t part = 0; part < _renderers.size(); ++part) field(PARTS[part].field, _renderers[part]);
}

// For look 7 the first two parts both get blocks_7_arm2, as the arms of a pair share a sprite.
void BabyBlockEffectHelper::Draw(int look) {
    for (size_t part = 0; part < _renderers.size(); ++part)
        BlockPainter::DrawSpriteByName(_renderers[part], Text::Format("blocks_{0}_{1}", look, PARTS[part].sprite));
}

void BabyBlockEffectHelper::ChangeSortingLayer(std::string_view name) {
    // Searches the children, because the basket isn't among the renderers of the table.
    for (const auto& renderer : gameObject->GetComponentsInChildren<SpriteRenderer>(true))
        renderer->SetSortingLayer(name);
}

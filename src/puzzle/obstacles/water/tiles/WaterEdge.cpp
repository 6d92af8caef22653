/*
 * Shows the bank of one corner, with a renderer for its picture and an animator for its motion.
 * Opening sets the picture before it plays, while looping and closing keep the one already shown.
 */
#include "puzzle/obstacles/water/tiles/WaterEdge.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/effects/AnimationObject.h"

COMPONENT(WaterEdge);

void WaterEdge::Describe(Fields& field) { FIELDS(field, _renderer, _animator); }

std::string_view WaterEdge::GetSpriteName(EType type) {
    switch (type) {
        case EType::GULLY: return "gully_edge_point";
        case EType::WATER: return "water_edge_point";
        case EType::SEA:
        case EType::PAINT: return "sea_edge_point";
    }
    // Reached only by a value outside the enum. StaticWayTile takes an empty name to mean a corner
    // without a bank.
    return "";
}

void WaterEdge::Init(std::string_view spriteName) { SetSprite(InGameResourceManager::it().GetSprite(spriteName)); }
void WaterEdge::SetSprite(Ref<Sprite> sprite) { _renderer->sprite = sprite; }

void WaterEdge::DisplayOpenAnimation(std::string_view spriteName) {
    Init(spriteName);
    _animator->Play("FX1_edgepoint1_open1");
}

void WaterEdge::DisplayLoopAnimation() { _animator->Play("FX1_edgepoint1_loop1"); }
void WaterEdge::DisplayCloseAnimation() { _animator->Play("FX1_edgepoint1_close1"); }

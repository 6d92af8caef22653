/*
 * Draws one sea cell from three parts: the static way tile, the sea sprite and the looping waves.
 * Draw shows them to fit a shape, and DrawShoreline hides them again, so a tile can pass from
 * shoreline to sea.
 */
#include "puzzle/obstacles/water/SealSeaTile.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/obstacles/water/tiles/StaticWayTile.h"

COMPONENT(SealSeaTile);

void SealSeaTile::Describe(Fields& field) { FIELDS(field, _staticWayTile, _seaSprite, _animator); }

void SealSeaTile::Draw(const WayShapePainter::StaticWayShapeResult& shape) {
    // Shapes count from 0 and are added to the first sea type. Shape 2 takes the sprite named by
    // SEAL_SEA_START + 2, but the loop named by WATER_WAY_START + 2, as the waves use the
    // waterway's numbers.
    const int type = EBoardTileType::SEAL_SEA_START + shape.type;
    _staticWayTile->gameObject->SetActive(true);
    _staticWayTile->Rotate(shape.rotation);
    _staticWayTile->Draw(type, shape, false);

    _seaSprite->SetVisible(true);
    _seaSprite->sprite = BoardTilePainter::GetSprite(std::to_string(type));
    _seaSprite->transform->SetLocalRotation(shape.rotation);
    _animator->Play(Text::Format("FX1_boardTiles{0}_loop1", EBoardTileType::WATER_WAY_START + shape.type));
}

void SealSeaTile::DrawShoreline() {
    _seaSprite->SetVisible(false);
    _staticWayTile->gameObject->SetActive(false);
    _animator->Stop(true);
}

void SealSeaTile::Clear(bool isRestart) {
    _seaSprite->sprite = nullptr;
    _staticWayTile->Clear(isRestart);
    _animator->Stop(true);
}

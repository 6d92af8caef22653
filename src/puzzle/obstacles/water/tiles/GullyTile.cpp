/*
 * Joins the bed and effects of a static way tile with a still picture of water in the same shape.
 * Init stores the cell and the shape and has to come before the display calls, which pass that
 * shape on. The still picture is hidden while the water rises or falls; after an opening it
 * returns only through DisplayIdleEffect.
 */
#include "puzzle/obstacles/water/tiles/GullyTile.h"

#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/obstacles/water/tiles/StaticWayTile.h"

COMPONENT(GullyTile);

void GullyTile::Describe(Fields& field) { FIELDS(field, _waterSprite, _staticWayTile); }

void GullyTile::Init(int cell, const WayShapePainter::StaticWayShapeResult& shape, bool drawWater) {
    _index = cell;
    _shapeInfo = shape;
    _staticWayTile->Rotate(shape.rotation);
    _staticWayTile->Draw(shape.type, shape, drawWater);
    _waterSprite->transform->SetLocalRotation(shape.rotation);
    // A gully type less this distance is the water type of the same shape, whose picture lies over
    // the bed.
    _waterSprite->sprite =
        BoardTilePainter::GetSprite(std::to_string(shape.type - EBoardTileType::GULLY_WATER_WAY_DELTA));
    _waterSprite->SetVisible(drawWater);
    if (drawWater) DisplayIdleEffect();
}

void GullyTile::Clear(bool isRestart) { _staticWayTile->Clear(isRestart); }

void GullyTile::DisplayWaterOpenEffect(std::function<void()> onOpened) {
    _waterSprite->SetVisible(false);
    _staticWayTile->DisplayWaterOpenEffect(_shapeInfo.type, std::move(onOpened));
}

void GullyTile::DisplayIdleEffect() {
    _waterSprite->SetVisible(true);
    _staticWayTile->DisplayWaterIdleEffect(_shapeInfo);
}

void GullyTile::DisplayWaterEndEffect(std::function<void()> onClosed) {
    _waterSprite->SetVisible(false);
    _staticWayTile->DisplayWaterEndEffect(_shapeInfo.type, std::move(onClosed));
}

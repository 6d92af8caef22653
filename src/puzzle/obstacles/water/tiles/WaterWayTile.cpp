/*
 * Puts bed, still water and arrow together for one waterway cell, and passes the effects on to its
 * DynamicWayTile. Init stores the cell and the type that the later effects use, so it has to come
 * first. Opening leads into idling by itself, while closing hides the still water at once and
 * leaves the ebb to the effect.
 */
#include "puzzle/obstacles/water/tiles/WaterWayTile.h"

#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/obstacles/water/tiles/DynamicWayTile.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(WaterWayTile);

void WaterWayTile::Describe(Fields& field) { FIELDS(field, _waterSprite, _arrow, _dynamicWayTile); }

void WaterWayTile::Init(int cell, const WayShapePainter::WayShapeResult& shape, bool drawWater) {
    _index = cell;
    _type = shape.type;
    _dynamicWayTile->Draw(shape.type, shape.rotation, drawWater);
    _waterSprite->sprite = BoardTilePainter::GetSprite(std::to_string(shape.type));
    _waterSprite->transform->SetLocalRotation(shape.rotation);
    _waterSprite->SetVisible(drawWater);

    const WaterwayData* waterway = StageDataManager::it().stageData.GetWaterwayData(cell);
    // There is no way onwards from the last cell of a waterway that is no ring, so no arrow shows
    // there.
    const int onwards = waterway ? waterway->GetCenterDirectionAt(cell).out : EDirection::NONE;
    _arrow->SetVisible(onwards != EDirection::NONE);
    if (onwards != EDirection::NONE) _arrow->transform->SetLocalRotation(EDirectionUtil::DirectionToDegree(onwards));
    if (drawWater) DisplayIdleFlowingWayEffect();
}

void WaterWayTile::Clear() {
    _dynamicWayTile->Clear();
    _waterSprite->transform->SetLocalRotation(0);
}

void WaterWayTile::DisplayCreateFlowingWayEffect(std::function<void()> onOpened) {
    // Idling begins before the caller is told, so the water is visible by the time leaves are put
    // on it. The callback holds this tile by pointer, so the tile must outlive the effect.
    _dynamicWayTile->DisplayDynamicWayOpenEffect(_index, _type, [this, onOpened = std::move(onOpened)] {
        DisplayIdleFlowingWayEffect();
        if (onOpened) onOpened();
    });
}

void WaterWayTile::DisplayIdleFlowingWayEffect() {
    _waterSprite->SetVisible(true);
    _dynamicWayTile->DisplayDynamicWayIdleEffect(_index, _type);
}

void WaterWayTile::DisplayFlowingWayEndEffect(std::function<void()> onClosed) {
    _waterSprite->SetVisible(false);
    _dynamicWayTile->DisplayDynamicWayEndEffect(_index, _type, std::move(onClosed));
}

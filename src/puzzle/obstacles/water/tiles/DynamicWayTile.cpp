/*
 * Shows one waterway cell by a bed sprite, an inner edge and an animated effect that is made on
 * first need. Draw comes first, since it makes the effect and gives it the picture of the shape.
 * The open, idle and end calls then build the name of an animation from shape, motion and sense of
 * turn, and play it on that effect.
 */
#include "puzzle/obstacles/water/tiles/DynamicWayTile.h"

#include <string>

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/obstacles/water/tiles/WaterEdge.h"
#include "puzzle/obstacles/water/tiles/WaterwayAnimationObject.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(DynamicWayTile);

void DynamicWayTile::Describe(Fields& field) { FIELDS(field, _mainSprite, _edge); }

// Waterways lie in the beds of gullies.
void DynamicWayTile::Draw(int type, float rotation, bool drawWater) {
    const bool isWaterway = EBoardTileTypeUtil::IsWaterway(type);
    // A waterway type is shifted by a fixed distance to the gully type of the same shape, which
    // names the picture of the bed. Other types name their own.
    const int bed = isWaterway ? type + EBoardTileType::GULLY_WATER_WAY_DELTA : type;
    _mainSprite->sprite = BoardTilePainter::GetSprite(std::to_string(bed));
    if (isWaterway) AddWaterwayFX();
    // The effect can be absent when its template failed to load, and only this class has a
    // renderer for the shape's picture.
    if (const auto water = Cast<WaterwayAnimationObject>(_effect); water && isWaterway)
        water->Renderer()->sprite = BoardTilePainter::GetSprite(std::to_string(type));
    _edge->SetVisible(bed == EBoardTileType::GULLY_CURVE);
    DrawEdge(drawWater);
    SetEnabled(true);
    if (rotation == 0) return;
    transform->SetLocalRotation(rotation);
    _rotateAngle = rotation;
}

void DynamicWayTile::DrawEdge(bool drawWater) {
    const auto bank = drawWater ? WaterEdge::EType::WATER : WaterEdge::EType::GULLY;
    _edge->sprite = InGameResourceManager::it().GetSprite(WaterEdge::GetSpriteName(bank));
}

void DynamicWayTile::AddWaterwayFX() {
    // One effect serves the tile through repeated use: Clear only stops it, so a later Draw finds
    // it here and makes no second one.
    if (_effect) return;
    const Ref<Template> plan = Template::Load(WATER_WAY_EFFECT_PATH);
    if (!plan)
        return Log::Error(
            Text::Format("Effect doesn't have EffectAnimation - prefab path : {0}", WATER_WAY_EFFECT_PATH));
    _effect = plan->Instantiate<WaterwayAnimationObject>(transform);
    _effect->transform->SetLocalPosition({0, 0, -2});
    _effect->Stop(true);
}

void DynamicWayTile::Clear() {
    _mainSprite->sprite = nullptr;
    _edge->SetVisible(false);
    transform->SetLocalRotation(0);
    if (_effect) _effect->Stop(true);
    SetEnabled(false);
}

// The water

void DynamicWayTile::DisplayDynamicWayOpenEffect(int cell, int type, std::function<void()> onOpened) {
    // The edge keeps its picture while the water rises; the idle call is what turns it wet.
    DisplayDynamicWaterwayEffect(cell, "openway", type, std::move(onOpened));
}

void DynamicWayTile::DisplayDynamicWayIdleEffect(int cell, int type) {
    DrawEdge(true);
    DisplayDynamicWaterwayEffect(cell, "loopway", type, {});
}

void DynamicWayTile::DisplayDynamicWayEndEffect(int cell, int type, std::function<void()> onClosed) {
    DrawEdge(false);
    DisplayDynamicWaterwayEffect(cell, "closeway", type, std::move(onClosed));
}

void DynamicWayTile::DisplayDynamicWaterwayEffect(int cell, const char* motion, int type,
                                                  std::function<void()> onComplete) {
    // Only a bend has a sense of turn. Other shapes take the suffix 1 of CLOCKWISE, so a straight
    // cell loops with a name that ends in "loopway1", while a counter-clockwise bend ends in
    // "loopway2".
    const bool isBend = type == EBoardTileType::WATER_CURVE;
    const int sense = isBend ? GetWaterwayDirection(cell) : CLOCKWISE;
    if (_effect && sense != NO_BEND) {
        const int shape = isBend ? int(EBoardTileType::WATER_EDGE_POINT) : type;
        _effect->Play(Text::Format("FX1_boardTiles{0}_{1}{2}", shape, motion, sense), std::move(onComplete));
    } else if (onComplete) {
        // Without an effect or a usable direction the callback still has to run, or a countdown
        // that includes this cell would never finish.
        onComplete();
    }
}

// Compares the flow out of the cell with the flow into it: turned by -90 it is CLOCKWISE, by 90
// COUNTER_CLOCKWISE. A cell in no waterway, at an open end, or where the flow runs straight on has
// no bend, which is logged.
DynamicWayTile::ESense DynamicWayTile::GetWaterwayDirection(int cell) {
    const WaterwayData* waterway = StageDataManager::it().stageData.GetWaterwayData(cell);
    const auto [in, out] = waterway ? waterway->GetCenterDirectionAt(cell) : WaterwayData::CenterDirection();
    if (EDirectionUtil::IsTopRightBottomLeft(in)) {
        if (out == EDirectionUtil::RotateDirection(in, -90)) return CLOCKWISE;
        if (out == EDirectionUtil::RotateDirection(in, 90)) return COUNTER_CLOCKWISE;
    }
    Log::Error("BoardEffector::DisplayDynamicWaterway() - loopWayType == -1");
    return NO_BEND;
}

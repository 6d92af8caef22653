/*
 * Places the picture of a wall between two cells and turns it to fit the side they share. Init
 * puts the object under the obstacle layer, works out the rotation from the two indices and picks
 * the sprite by the type in the data. The renderer alone is turned, and Clear undoes that for the
 * next use.
 */
#include "puzzle/obstacles/locks/Stick.h"

#include <cstdlib>

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"

COMPONENT(Stick);

void Stick::Describe(Fields& field) { FIELDS(field, _stickRenderer); }

void Stick::Init(const NormalStickData& data) {
    _data = data;
    transform->SetParent(LayerManager::it().ObstacleLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition(Coordinate::GetPositionBetween(data.lhsIndex, data.rhsIndex));
    RotateStick();
    _stickRenderer->sprite =
        InGameResourceManager::it().GetSprite(Text::Format("obstacle_{0}_stick_{1}", data.type, GetStickType()));
}

void Stick::Clear() {
    transform->SetLocalScale(1);
    _stickRenderer->transform->SetLocalRotation(UPRIGHT);
}

// A plant within the board is a neighbour like any other.
void Stick::RotateStick() {
    for (const int place : {_data.lhsIndex, _data.rhsIndex})
        if (BlockPlantManager::IsExternalPlantIndex(place)) return RotateStickHeadingOutside(place);

    // Neighbours in a row differ by 1, as 12 and 13 do, and get an upright wall; cells above each
    // other differ by a row's length and get a lying one.
    _stickRenderer->transform->SetLocalRotation(std::abs(_data.lhsIndex - _data.rhsIndex) == 1 ? UPRIGHT : LYING);
}

void Stick::RotateStickHeadingOutside(int place) {
    // The quotient of an outside index tells its side of the board. An unknown side is logged and
    // leaves the rotation as it was.
    switch (place / IndexUtil::PLANT_INDEX_DELTA) {
        case IndexUtil::SIDE_RIGHT:
        case IndexUtil::SIDE_LEFT: return _stickRenderer->transform->SetLocalRotation(UPRIGHT);
        case IndexUtil::SIDE_TOP:
        case IndexUtil::SIDE_BOTTOM: return _stickRenderer->transform->SetLocalRotation(LYING);
        default: Log::Error(Text::Format("Stick::RotateStickHeadingOutside() - side is not defined at {0}", place));
    }
}

/*
 * Turns the rail, the direction and the role of a car into one sprite number and shows the parts
 * that fit it. The number is a sum: 100 for horizontal, 20 for a middle car, 10 for a head or tail
 * facing left or down, and 1 more for a tail. Draw hides all parts, works out the number and hands
 * over to the vertical or the horizontal half. AnimationPrefix later reads its answer from the
 * parts that are active.
 */
#include "puzzle/obstacles/trams/TramBlockPainter.h"

#include <cstdlib>

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/trams/TramRailController.h"

COMPONENT(TramBlockPainter);

void TramBlockPainter::Describe(Fields& field) {
    FIELDS(field, _block, _vertical, _verticalTop, _verticalTopHead, _verticalTopTail, _verticalSign, _verticalBottom,
           _verticalBottomHead, _verticalBottomTail, _horizon, _horizonHead, _horizonTail, _horizonSign, _horizonSign2,
           _horizonLeftConnector, _horizonRightConnector);
}

void TramBlockPainter::Clear() {
    // DrawHorizontal may have mirrored the block with an x scale of -1; without this a car that
    // turns right would stay mirrored.
    _block->transform->SetLocalScale(1);
    for (const Ref<GameObject>& part :
         {_vertical, _verticalTop, _verticalTopHead, _verticalTopTail, _verticalSign, _verticalBottom,
          _verticalBottomHead, _verticalBottomTail, _horizon, _horizonHead, _horizonTail, _horizonSign, _horizonSign2,
          _horizonLeftConnector, _horizonRightConnector})
        part->SetActive(false);
}

void TramBlockPainter::Draw(const TramRailInfo& rail, int cell, int nextCell, int tileType, ETramType role) {
    Clear();
    // A car in a tunnel has no rail under it, so the next cell is used to find its place on the
    // way.
    const bool isInTunnel = tileType == EBoardTileType::NOT_EXIST;
    // A tail that runs left on a horizontal rail gives 100 + 1 + 10 = 111, H_LEFT_TAIL; a head
    // there gives 110, H_LEFT_HEAD.
    _type = GetSpriteTypeHorizonVertical(cell, nextCell, tileType) +
            (role == ETramType::TAIL ? ETramBlockSpriteType::DELTA_TAIL : 0) +
            GetSpriteTypeHeadTail(rail, isInTunnel ? nextCell : cell, role);
    if (_type < ETramBlockSpriteType::DELTA_HORIZON) DrawVertical();
    else DrawHorizontal(cell, nextCell);
}

void TramBlockPainter::DrawVertical() {
    using namespace ETramBlockSpriteType;
    // A tail going up and a head going down both have their outer end towards the player. Middle
    // cars, 20 and 21, count as facing away.
    const bool facesPlayer = _type == V_TOP_TAIL || _type == V_BOTTOM_HEAD;
    _vertical->SetActive(true);
    _verticalTop->SetActive(!facesPlayer);
    _verticalTopHead->SetActive(_type == V_TOP_HEAD);
    // Covers the tail going down and both middle types, which share this part.
    _verticalTopTail->SetActive(!facesPlayer && _type != V_TOP_HEAD);
    _verticalBottom->SetActive(facesPlayer);
    _verticalBottomHead->SetActive(_type == V_BOTTOM_HEAD);
    _verticalBottomTail->SetActive(_type == V_TOP_TAIL);
    _verticalSign->SetActive(_type == V_MID_SIGN);
}

// Each car shows the coupling to the one ahead, unless that one is in a tunnel.
void TramBlockPainter::DrawHorizontal(int cell, int nextCell) {
    using namespace ETramBlockSpriteType;
    const bool isHead = _type == H_RIGHT_HEAD || _type == H_LEFT_HEAD;
    _horizon->SetActive(true);
    (isHead ? _horizonHead : _horizonTail)->SetActive(true);
    _horizonSign->SetActive(_type == H_MID_SIGN);
    _horizonSign2->SetActive(_type == H_MID_SIGN);
    if (_type == H_LEFT_HEAD || _type == H_LEFT_TAIL) _block->transform->SetLocalScale({-1, 1, 1});

    if (isHead || LayerManager::it().ObstacleLayer()->HasTramTunnelAt(nextCell)) return;
    // A tail going left is mirrored as a whole, which brings its right connector to the left,
    // towards the car ahead. Middle cars are not mirrored, so they choose the side by comparing
    // cells.
    const bool isMiddle = _type == H_MID || _type == H_MID_SIGN;
    (isMiddle && nextCell <= cell ? _horizonLeftConnector : _horizonRightConnector)->SetActive(true);
}

int TramBlockPainter::GetSpriteTypeHorizonVertical(int cell, int nextCell, int tileType) {
    using namespace EBoardTileType;
    // These tiles fit both axes, so the step decides: from 40 to 41 or 39 the difference is 1 and
    // the car is horizontal, while a step to another row differs by more. Other tiles decide by
    // their own type.
    const bool leadsAnywhere =
        tileType == NOT_EXIST || tileType == TRAM_RAIL_CROSS || tileType == TRAM_RAIL_CROSS_WITHOUT_TUNNEL;
    const bool isHorizontal = leadsAnywhere ? std::abs(nextCell - cell) == 1 : tileType == TRAM_RAIL_H;
    return isHorizontal ? ETramBlockSpriteType::DELTA_HORIZON : 0;
}

int TramBlockPainter::GetSpriteTypeHeadTail(const TramRailInfo& rail, int cell, ETramType role) {
    using namespace ETramBlockSpriteType;
    const auto deltaOf = [](int from, int to) {
        const int direction = EDirectionUtil::GetDirectionAToB(from, to);
        return direction == EDirection::BOTTOM || direction == EDirection::LEFT ? DELTA_LEFT_OR_BOTTOM : 0;
    };
    if (role == ETramType::NONE) return 0;
    if (role == ETramType::MIDDLE) return DELTA_MID;
    // A way of one cell has no neighbour to compare with, so the direction is taken towards its
    // tunnel. Without a tunnel the car looks like a middle one.
    if (rail.Way().size() == 1) {
        const int tunnel = LayerManager::it().ObstacleLayer()->GetHeadTailTramTunnelIndex(cell, false);
        return tunnel < 0 ? DELTA_MID : deltaOf(cell, tunnel);
    }
    if (!rail.HasIndex(cell)) return 0;
    if (cell != rail.GetTailIndex()) return deltaOf(cell, rail.GetNext(cell));

    // The last cell has no next one, so the direction into it counts, but just along the axis of
    // its rail: a car that enters TRAM_RAIL_H from above gets 0, as if it went right. The index
    // minus 1 is valid because a way of one cell has returned above.
    const int direction = EDirectionUtil::GetDirectionAToB(rail.CellAt(rail.PositionOf(cell) - 1), cell);
    switch (LayerManager::it().BoardLayer()->GetTypeAt(cell)) {
        case EBoardTileType::TRAM_RAIL_CROSS:
        case EBoardTileType::TRAM_RAIL_CROSS_WITHOUT_TUNNEL: return DELTA_LEFT_OR_BOTTOM;
        case EBoardTileType::TRAM_RAIL_V: return direction == EDirection::BOTTOM ? DELTA_LEFT_OR_BOTTOM : 0;
        case EBoardTileType::TRAM_RAIL_H: return direction == EDirection::LEFT ? DELTA_LEFT_OR_BOTTOM : 0;
        default: return 0;
    }
}

// Draw activates either _horizon or _vertical, and after Clear neither is active, which
// AnimateTram takes as nothing to play.
std::string_view TramBlockPainter::AnimationPrefix() const {
    if (_horizon->IsActiveSelf()) return _horizonHead->IsActiveSelf() ? "H2" : "H1";
    if (_vertical->IsActiveSelf()) return _verticalBottom->IsActiveSelf() ? "V2" : "V1";
    return {};
}

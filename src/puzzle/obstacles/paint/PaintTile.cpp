/*
 * Shows the paint on one cell and registers the sheet of pictures for it. Draw is called with the
 * shape and rotation that fit the neighbours, at first and again when they change. It sets the
 * picture each time, but lets the paint flow out only until _isDrawn is set. Clear takes that mark
 * back, so a tile that is used again can flow out anew.
 */
#include "puzzle/obstacles/paint/PaintTile.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/obstacles/paint/PaintTileController.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"

COMPONENT(PaintTile);
// A bucket is reason enough to load the sheet, since its burst can bring paint to a stage that
// starts without any.
static const bool loadsPaint = StageSheets::Add("paint", [](const StageData& stage) {
    return stage.HasPaintTile() || stage.HasBlockBetween(EBlockType::PAINT_BUCKET_LV_1, EBlockType::PAINT_BUCKET_LV_2);
});

// Of a shape that is not turned; none for one without a side to flow to.
static int ClosedSideOf(int shape) {
    switch (shape) {
        case EBoardTileType::WAY_DELTA_CLOSE: return EDirection::LEFT;
        case EBoardTileType::WAY_DELTA_CURVE: return EDirection::TOP_RIGHT;
        case EBoardTileType::WAY_DELTA_STRAIGHT_1_SIDE: return EDirection::BOTTOM;
        default: return EDirection::NONE;
    }
}

void PaintTile::Describe(Fields& field) {
    BoardTile::Describe(field);
    FIELDS(field, _animator, _particle);
}

void PaintTile::InitData(int cell, int type) {
    BoardTile::InitData(cell, type);
    _animator->Rebind();
    _particle->gameObject->SetActive(false);
}

void PaintTile::Clear() {
    BoardTile::Clear();
    _isDrawn = false;
}

void PaintTile::Draw(const WayShapePainter::StaticWayShapeResult& shape) {
    _renderer->SetVisible(true);
    _renderer->transform->SetLocalRotation(shape.rotation);
    _renderer->sprite = BoardTilePainter::GetSprite(std::to_string(EBoardTileType::PAINT_START + shape.type));
    // When paint comes to a neighbour later, only the picture and its rotation change; the tile
    // must not flow out a second time.
    if (_isDrawn) return;

    // The controller counts as inited only after it has drawn the tiles that the stage starts
    // with, so those show no particles.
    if (LayerManager::it().BoardLayer()->PaintController()->IsInited()) _particle->gameObject->SetActive(true);
    _animator->Rebind();
    const int side = ClosedSideOf(shape.type);
    // The mark stays unset here, so a tile without a closed side can still flow out when a new
    // neighbour gives it one.
    if (side == EDirection::NONE) return _animator->Play("FX1_PaintTile1_idle1");
    // The animations are named by direction on the board, so the side has to turn along with the
    // picture.
    const int direction = EDirectionUtil::RotateDirection(side, int(shape.rotation));
    _animator->Play(Text::Format("FX1_PaintTile1_create_{0}", direction));
    _isDrawn = true;
}

/*
 * Flies the block to its cell along a curve, with a shadow that is shown only during the flight.
 * Co_Arrive moves both frame by frame, then hands over to Land and JoinBoard.
 */
#include "stage/items/effects/ZudavuBlock.h"

#include "core/geometry/FlyingPath.h"
#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"

COMPONENT(ZudavuBlock);

void ZudavuBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _shadow);
}

void ZudavuBlock::InitData(int index, int type) {
    SummonedBlock::InitData(index, type);
    _shadow->gameObject->SetActive(false);
}

Routine ZudavuBlock::Co_Arrive(int cell) {
    const int row = cell / BoardSize::columns;
    const float rowsAbove = row == 0 ? 1 : row <= 3 ? 3 : 5;  // the lower the cell, the more room for a drop
    const Vector2 end = Coordinate::ToBlockPosition(cell);
    // Both points lie at the same height, so the flight starts level and then bends down. For a
    // cell in row 2 that is three block heights above it.
    const Vector2 start{StartX(), end.y + rowsAbove * GameConfig::BLOCK_HEIGHT};
    const Vector2 control{end.x + 2 * GameConfig::BLOCK_WIDTH, start.y};

    _shadow->gameObject->SetActive(true);
    _shadow->Animate("FX1_itemzudavushadow1_move1");
    for (float part = 0; part < 1; part += float(Time::delta) / MOVING_TIME) {
        const Vector2 place = FlyingPath::Bezier2(start, control, end, part);
        transform->SetLocalPosition({place, 0});
        // Takes the block's height back out, which keeps the shadow on the target's row.
        _shadow->transform->SetLocalPosition({0, end.y - place.y, 0});
        co_await NextFrame();
    }
    _shadow->gameObject->SetActive(false);
    // The loop ends before part 1 is drawn; Land puts the block exactly on its cell.
    Land();
    JoinBoard();
}

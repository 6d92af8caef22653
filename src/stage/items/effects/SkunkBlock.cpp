/*
 * Slides a Skunk along its cell's row at an even pace, then lands it, lets it settle and joins it
 * to the board.
 */
#include "stage/items/effects/SkunkBlock.h"

#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"

COMPONENT(SkunkBlock);

// With 9 columns, cell 14 lies in column 5 and takes 1.5 - 0.5 = 1 second.
float SkunkBlock::GetMovingDuration(int cell) { return 1.5f - 0.1f * float(cell % BoardSize::columns); }

Routine SkunkBlock::Co_Arrive(int cell) {
    const Vector2 end = Coordinate::ToBlockPosition(cell);
    transform->SetLocalPosition({StartX(), end.y, 0});
    Tween::MoveLocal(*transform, {end, 0}, GetMovingDuration(cell)).Ease(EEase::LINEAR);
    co_await Seconds(GetMovingDuration(cell));
    Land();
    co_await Seconds(SETTLE_ANI_DURATION);
    JoinBoard();
}

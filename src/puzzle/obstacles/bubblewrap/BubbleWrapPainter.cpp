/*
 * Picks a foil picture for each quarter of a cell from the three neighbours that touch it there.
 * Membership in the same sheet is all that counts, so two sheets side by side each keep their own
 * edge.
 */
#include "puzzle/obstacles/bubblewrap/BubbleWrapPainter.h"

#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapData.h"

namespace {

struct FoilQuarter {
    int diagonal, vertical, horizontal;  // its neighbours
    float outCurve, straight, inCurve;   // degrees by which these pictures are turned for it
};

constexpr FoilQuarter FOIL_QUARTERS[] = {
    {EDirection::TOP_LEFT, EDirection::TOP, EDirection::LEFT, 90, -90, 0},
    {EDirection::TOP_RIGHT, EDirection::TOP, EDirection::RIGHT, 0, -90, -90},
    {EDirection::BOTTOM_LEFT, EDirection::BOTTOM, EDirection::LEFT, 180, 90, 90},
    {EDirection::BOTTOM_RIGHT, EDirection::BOTTOM, EDirection::RIGHT, -90, 90, 180},
};

}  // namespace

void BubbleWrapPainter::Draw(BubbleWrap& wrap, const BubbleWrapData& sheet) {
    const auto goesOn = [&](int direction) {
        return sheet.Has(IndexUtil::GetIndexByDirection(wrap.Index(), direction));
    };

    for (const FoilQuarter& quarter : FOIL_QUARTERS) {
        const auto draw = [&](const char* sprite, float degrees, bool flipX = false) {
            wrap.DrawFloorImage(quarter.diagonal, sprite, degrees, flipX, false);
        };
        const bool vertical = goesOn(quarter.vertical), horizontal = goesOn(quarter.horizontal);

        // The diagonal matters only when both sides go on. For the top left quarter, top and left
        // without the corner give the out curve turned by 90, top alone the unturned strait, and
        // neither the unturned in curve. A right edge is the left one mirrored, not turned.
        if (vertical && horizontal && goesOn(quarter.diagonal)) draw("bubble_wrap_full", 0);
        else if (vertical && horizontal) draw("bubble_wrap_out_curve", quarter.outCurve);
        else if (vertical) draw("bubble_wrap_strait", 0, quarter.horizontal == EDirection::RIGHT);
        else if (horizontal) draw("bubble_wrap_strait", quarter.straight);
        else draw("bubble_wrap_in_curve", quarter.inCurve);
    }
}

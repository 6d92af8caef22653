/*
 * Works out the directions at both ends of a tram line and checks whether the line can carry
 * trains on a given stage. Nonsense tests in a fixed order, since the later tests call front() on
 * way and tramCount and need them to be non-empty.
 */
#include "puzzle/obstacles/trams/TramData.h"

#include <algorithm>
#include <cstdlib>

#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/stage/StageData.h"

int TramData::SrcTunnelDirection() const {
    return way.empty() ? int(EDirection::TOP) : EDirectionUtil::GetDirectionAToB(srcTunnelIndex, way.front());
}

int TramData::DstTunnelDirection() const {
    return way.empty() ? int(EDirection::TOP) : EDirectionUtil::GetDirectionAToB(way.back(), dstTunnelIndex);
}

std::string_view TramData::Nonsense(const StageData& stage) const {
    const int columns = stage.ColumnCount();
    const auto areApart = [columns](int lhs, int rhs) {
        // Neighbours differ by exactly one row or one column. With 9 columns, cells 8 and 9 are 1
        // + 8 = 9 steps apart, so they count as a gap although their numbers follow each other. A
        // repeated cell gives 0 and is a gap too.
        return std::abs(lhs / columns - rhs / columns) + std::abs(lhs % columns - rhs % columns) != 1;
    };
    const auto isTunnelOf = [&](int tunnel, int rail) {
        // A tunnel outside the board carries the cell beside it as its remainder, which must be
        // the end rail itself.
        if (tunnel >= IndexUtil::PLANT_INDEX_DELTA) return tunnel % IndexUtil::PLANT_INDEX_DELTA == rail;
        return tunnel >= 0 && !areApart(tunnel, rail) && stage.GetBoardDataAt(tunnel) == EBoardTileType::NOT_EXIST;
    };
    if (way.empty() || std::ranges::adjacent_find(way, areApart) != way.end()) return "has a gap in its rails";
    if (!isTunnelOf(srcTunnelIndex, way.front()) || !isTunnelOf(dstTunnelIndex, way.back()))
        return "has no hole in the board for a tunnel";
    if (tramCount.empty() || std::ranges::min(tramCount) < 1) return "has a train without cars";

    // The first train stands on the rails in one piece, but for the cars that are still in the source tunnel.
    const auto hasCar = [&stage](int cell) { return stage.GetBlockDataAt(cell) == EBlockType::TRAM; };
    const auto rear = std::ranges::find_if(way, hasCar), ahead = std::find_if_not(rear, way.end(), hasCar);
    const auto cars = ahead - rear;
    // A train of 3 may show 2 cars if they start on the first rail, but not further along. A line
    // without cars fails, as rear is then way.end().
    const bool isWhole = cars == tramCount.front() || (rear == way.begin() && cars < tramCount.front());
    return isWhole && std::none_of(ahead, way.end(), hasCar) ? "" : "has other cars than those of its first train";
}

/*
 * Answers which rail follows a cell and where its line begins and ends. TramRailInfo searches the
 * way of one line, and TramRailController picks the first line that holds the cell and passes the
 * question on.
 */
#include "puzzle/obstacles/trams/TramRailController.h"

#include <algorithm>

#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/stage/StageDataManager.h"

int TramRailInfo::PositionOf(int cell) const {
    const auto found = std::ranges::find(_way, cell);
    return found == _way.end() ? -1 : int(found - _way.begin());
}

int TramRailInfo::GetNext(int cell) const {
    if (!HasIndex(cell)) return -1;
    // For a way of {4, 13, 22}, cell 4 gives 13, cell 22 gives END_POINT_VALUE and cell 5 gives
    // -1. Callers must tell the end value from a real cell.
    return cell == _way.back() ? END_POINT_VALUE : CellAt(PositionOf(cell) + 1);
}

void TramRailController::Init() {
    // Old rails go first, so that a repeated Init doesn't shift the ids.
    _rails.clear();
    for (const TramData& line : StageDataManager::it().stageData.obstacleData.TramDatas())
        _rails.emplace_back().Init(line.way);
}

const TramRailInfo* TramRailController::GetTramRailInfo(int cell) const {
    const auto rail = std::ranges::find_if(_rails, [cell](const TramRailInfo& one) { return one.HasIndex(cell); });
    return rail == _rails.end() ? nullptr : &*rail;
}

int TramRailController::GetTramRailInfoId(int cell) const {
    const TramRailInfo* rail = GetTramRailInfo(cell);
    // The rails lie in one vector, so the distance from its start is the id.
    return rail ? int(rail - _rails.data()) : -1;
}

int TramRailController::GetNextIndex(int cell) const {
    // This comes before the rail lookup, because a place outside the board is on no way and would
    // give -1.
    if (BlockPlantManager::IsExternalPlantIndex(cell)) return cell % IndexUtil::PLANT_INDEX_DELTA;
    const TramRailInfo* rail = GetTramRailInfo(cell);
    return rail ? rail->GetNext(cell) : -1;
}

int TramRailController::GetRailHeadIndex(int cell) const {
    const TramRailInfo* rail = GetTramRailInfo(cell);
    return rail ? rail->GetHeadIndex() : -1;
}

int TramRailController::GetRailTailIndex(int cell) const {
    const TramRailInfo* rail = GetTramRailInfo(cell);
    return rail ? rail->GetTailIndex() : -1;
}

/*
 * Holds the layout of one stage: tiles, blocks and gravity in flat lists with one entry per cell,
 * row after row, and separate lists for what comes in and for water. Several setters keep their
 * lists free of repeats or grouped by place, and reading a file pushes its entries through those
 * same setters. The questions about what the stage needs scan the lists anew on each call, so they
 * follow later changes. Clear starts over but keeps the size of the board.
 */
#include "puzzle/stage/StageData.h"

#include <algorithm>
#include <utility>

#include "engine/values/Random.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/stage/StageLists.h"

// Cells of the board

static int ValueAt(const std::vector<int>& cells, int cell, int otherwise) {
    // An index outside the list, or a list not filled yet, gives the fallback instead of reading
    // past the end.
    return cell >= 0 && cell < int(cells.size()) ? cells[size_t(cell)] : otherwise;
}

static void SetValueAt(std::vector<int>& cells, int count, int cell, int value) {
    // Brings the list to the size of the board even when the cell lies outside it; new entries are
    // 0, and entries beyond the count are dropped.
    cells.resize(size_t(count));
    if (cell >= 0 && cell < count) cells[size_t(cell)] = value;
}

int StageData::GetBoardDataAt(int cell) const { return ValueAt(_boardDatas, cell, EBoardTileType::NOT_EXIST); }
int StageData::GetBlockDataAt(int cell) const { return ValueAt(_blockDatas, cell, EBlockType::NOT_DEFINED); }
int StageData::GetGravityDataAt(int cell) const { return ValueAt(_gravityDatas, cell, EDirection::TOP); }

void StageData::SetBoardDataAt(int cell, int type) { SetValueAt(_boardDatas, _columnCount * _rowCount, cell, type); }
void StageData::SetBlockDataAt(int cell, int type) { SetValueAt(_blockDatas, _columnCount * _rowCount, cell, type); }
void StageData::SetGravityDataAt(int cell, int direction) {
    SetValueAt(_gravityDatas, _columnCount * _rowCount, cell, direction);
}

void StageData::SetDefaultBoard() {
    const auto cells = size_t(_columnCount * _rowCount);
    _boardDatas.assign(cells, EBoardTileType::NORMAL);
    _blockDatas.assign(cells, EBlockType::RANDOM);
    _gravityDatas.assign(cells, EDirection::BOTTOM);
    _blockPlantDatas.clear();
}

void StageData::SetEveryoneTubeBoard() {
    constexpr int FIRST_COLUMN_OUTSIDE = 9;
    SetDefaultBoard();
    for (int cell = 0; cell < _columnCount * _rowCount; ++cell) {
        const int row = cell / _columnCount, column = cell % _columnCount;
        // Rows 1 to _rowCount - 2 and columns 0 to 8 stay. With 11 columns and 11 rows, cell 12
        // (row 1, column 1) is kept, while cell 20 (row 1, column 9) is taken out.
        if (row > 0 && row < _rowCount - 1 && column < FIRST_COLUMN_OUTSIDE) continue;
        SetBoardDataAt(cell, EBoardTileType::NOT_EXIST);
        SetBlockDataAt(cell, EBlockType::NOT_DEFINED);
    }
}

// What comes in, and where

void StageData::AddPossibleBlockType(int type) { StageLists::AddOnce(_possibleBlockTypes, type); }

int StageData::GetImpossibleBlockTypeByRandom() {
    // Filled while empty with the normal types that aren't possible, and kept for later calls. A
    // type that becomes possible after that isn't taken out, so the possible ones must be known
    // before the first call.
    if (_impossibleBlockTypes.empty())
        for (int type = EBlockType::NORMAL_BLOCK_START; type <= EBlockType::NORMAL_BLOCK_END; ++type)
            if (std::ranges::find(_possibleBlockTypes, type) == _possibleBlockTypes.end())
                _impossibleBlockTypes.push_back(type);
    // Still empty when every normal type is possible, so there is nothing to draw from.
    if (_impossibleBlockTypes.empty()) return EBlockType::NOT_DEFINED;
    return _impossibleBlockTypes[size_t(Random::Int(0, int(_impossibleBlockTypes.size())))];
}

std::span<const BlockPlantData> StageData::GetBlockPlantDataAt(int place) const {
    const auto isThere = [place](const BlockPlantData& plant) { return plant.index == place; };
    const auto first = std::ranges::find_if(_blockPlantDatas, isThere);
    // The run ends at the first plant of another place, so this relies on plants of one place
    // standing together, as AddBlockPlantData keeps them. Without a match the span is empty. It
    // holds only until the list changes.
    return {first, std::find_if_not(first, _blockPlantDatas.end(), isThere)};
}

const BlockPlantData* StageData::GetBlockPlantDataByGravityAt(int place, int gravity) const {
    return StageLists::FindFirst(_blockPlantDatas, [=](const BlockPlantData& plant) {
        return plant.index == place && plant.gravity == gravity;
    });
}

void StageData::AddBlockPlantData(BlockPlantData plant) {
    // Searches from the back for the last plant of the same place; base() of that reverse iterator
    // is the position right behind it. Places 4, 4, 7 and a new 4 become 4, 4, 4, 7.
    const auto last =
        std::ranges::find(_blockPlantDatas.rbegin(), _blockPlantDatas.rend(), plant.index, &BlockPlantData::index);
    // A new place goes to the end; base() of rend() would be the front.
    const auto next = last == _blockPlantDatas.rend() ? _blockPlantDatas.end() : last.base();
    _blockPlantDatas.insert(next, std::move(plant));
}

void StageData::RemoveBlockPlantDataAt(int place) {
    std::erase_if(_blockPlantDatas, [place](const BlockPlantData& plant) { return plant.index == place; });
}

void StageData::AddIndexToCreateCleaner(int cell) { StageLists::AddOnce(_indiceToCreateCleaner, cell); }
void StageData::AddCleanerForbiddenIndex(int cell) { StageLists::AddOnce(_cleanerForbiddenIndice, cell); }

const std::vector<int>& StageData::GetItemEnableIndice(int itemId) const {
    // Static, because the caller gets a reference that must outlive the call.
    static const std::vector<int> ANY;
    const auto* item =
        StageLists::FindFirst(_itemEnableIndice, [=](const ItemCells& known) { return known.itemId == itemId; });
    return item ? item->cells : ANY;
}

void StageData::SetItemEnableIndex(int itemId, std::vector<int> cells) {
    const auto isItem = [itemId](const ItemCells& known) { return known.itemId == itemId; };
    // An empty list isn't stored: GetItemEnableIndice gives an empty one anyway for an item
    // without an entry.
    if (cells.empty()) StageLists::RemoveFirst(_itemEnableIndice, isItem);
    else if (auto* item = StageLists::FindFirst(_itemEnableIndice, isItem)) item->cells = std::move(cells);
    else _itemEnableIndice.push_back({itemId, std::move(cells)});
}

// Water

const WaterwayData* StageData::GetWaterwayData(int cell) const {
    return StageLists::FindFirst(_waterwayDatas, [cell](const WaterwayData& way) { return way.IsWaterwayIndex(cell); });
}

const GullyData* StageData::GetGullyData(int cell) const {
    return StageLists::FindFirst(_gullyDatas, [cell](const GullyData& gully) { return gully.IsGullyIndex(cell); });
}

const GullyData* StageData::GetGullyData(const std::vector<int>& cells) const {
    return StageLists::FindFirst(_gullyDatas, [&](const GullyData& gully) { return gully.IsSameIndice(cells); });
}

int StageData::GetFloatingObjectDataAt(int cell) const {
    const CellType* object = StageLists::FindAt(_floatingDatas, cell);
    return object ? object->type : 0;
}

GullyData& StageData::AddGullyIndice(std::vector<int> cells) {
    // Gullies that overlap the new cells give way to them. The reference returned below holds only
    // until the list changes.
    std::erase_if(_gullyDatas, [&](const GullyData& gully) { return gully.HasDuplicateItem(cells); });
    GullyData& gully = _gullyDatas.emplace_back(int(_gullyDatas.size()));
    gully.indice = std::move(cells);
    return gully;
}

void StageData::RemoveWaterwayData(int cell) {
    StageLists::RemoveFirst(_waterwayDatas, [cell](const WaterwayData& way) { return way.IsWaterwayIndex(cell); });
}

void StageData::RemoveGullyData(int cell) {
    StageLists::RemoveFirst(_gullyDatas, [cell](const GullyData& gully) { return gully.IsGullyIndex(cell); });
}

void StageData::SetFloatingObjectAt(int cell, int type) { CellType::Set(_floatingDatas, cell, type); }

// What the stage needs

template <class Rule> static bool HasAny(const std::vector<int>& types, const Rule& rule) {
    return std::ranges::any_of(types, [&](int type) { return rule(type); });
}

bool StageData::HasStaticWay() const {
    return HasAny(_boardDatas, EBoardTileTypeUtil::IsGully) || HasAny(_boardDatas, EBoardTileTypeUtil::IsWaterGully);
}
bool StageData::HasTramTile() const { return HasAny(_boardDatas, EBoardTileTypeUtil::IsTramTile); }
bool StageData::HasIceTile() const { return HasAny(_boardDatas, EBoardTileTypeUtil::IsIceTile); }
bool StageData::HasSealSeaTile() const { return HasAny(_boardDatas, EBoardTileTypeUtil::IsSealSea); }
bool StageData::HasPaintTile() const { return HasAny(_boardDatas, EBoardTileTypeUtil::IsPaintTile); }

bool StageData::HasRemoteCtrl() const { return HasAny(_blockDatas, EBlockTypeUtil::IsRCSenderBlock); }
int StageData::GetRCReceiverCount() const {
    return int(std::ranges::count_if(_blockDatas, [](int type) { return EBlockTypeUtil::IsRCReceiverBlock(type); }));
}
bool StageData::HasRCReceiverBlockAt(int cell) const { return EBlockTypeUtil::IsRCReceiverBlock(GetBlockDataAt(cell)); }
bool StageData::HasDroneBlock() const { return HasAny(_blockDatas, EBlockTypeUtil::IsDroneBlock); }
bool StageData::HasBlenderBlock() const { return HasAny(_blockDatas, EBlockTypeUtil::IsBlenderBlock); }
bool StageData::HasBlenderBlockbyType(int colour) const {
    return HasAny(_blockDatas, [colour](int type) {
        // The blender check comes first, so that the target type is asked for blenders alone.
        return EBlockTypeUtil::IsBlenderBlock(type) && EBlockTypeUtil::GetBlenderTargetType(type) == colour;
    });
}

bool StageData::HasBlockByType(int type) const {
    // The type may lie on the board, come from a plant, sit in a box, have a limit or be put out
    // by a drone; one of these is enough.
    return std::ranges::find(_blockDatas, type) != _blockDatas.end() ||
           std::ranges::any_of(_blockPlantDatas, [type](const BlockPlantData& plant) { return plant.HasType(type); }) ||
           missionObjectData.HasBlockByType(type) || missionData.MaxBlockCount().Has(type) ||
           facilityData.HasDroneDataByOutputType(type);
}

bool StageData::HasBlockBetween(int firstType, int lastType) const {
    for (int type = firstType; type <= lastType; ++type)
        if (HasBlockByType(type)) return true;
    return false;
}

bool StageData::HasJellyBlock() const { return HasBlockBetween(EBlockType::JELLY_LV_1, EBlockType::JELLY_LV_2); }
bool StageData::HasCheeseBall() const {
    return HasBlockBetween(EBlockType::CHEESE_BALL_MACHINE_LV_1, EBlockType::CHEESE_BALL);
}

void StageData::Clear() {
    // Made apart and moved over the whole object, so a field that isn't copied here falls back to
    // its initial value. Board size, mode and tutorial survive.
    StageData empty(_columnCount, _rowCount);
    empty.turnCount = 30;
    empty.stageMode = stageMode;
    empty.tutorialId = tutorialId;
    *this = std::move(empty);
}

// What a file lists twice is there once, as if the lists had been filled here.
void StageData::DecodeFromCustomData(const Json&) {
    // Each list is taken out before its entries are added again, as the adding methods compare
    // with what the list already holds.
    for (const int type : std::exchange(_possibleBlockTypes, {})) AddPossibleBlockType(type);
    for (const int cell : std::exchange(_indiceToCreateCleaner, {})) AddIndexToCreateCleaner(cell);
    for (const int cell : std::exchange(_cleanerForbiddenIndice, {})) AddCleanerForbiddenIndex(cell);
    // Brings plants of one place together, which GetBlockPlantDataAt needs.
    for (BlockPlantData& plant : std::exchange(_blockPlantDatas, {})) AddBlockPlantData(std::move(plant));
    // For an item named twice the last list counts, and an empty one removes the item.
    for (ItemCells& item : std::exchange(_itemEnableIndice, {})) SetItemEnableIndex(item.itemId, std::move(item.cells));
    for (const auto [cell, type] : std::exchange(_floatingDatas, {})) SetFloatingObjectAt(cell, type);
    hiddenObjData.Merge();

    const auto cells = size_t(_columnCount * _rowCount);
    // Lists that a file gives too short are filled up with 0 and longer ones cut, so each cell has
    // exactly one entry.
    _boardDatas.resize(cells);
    _blockDatas.resize(cells);
    _gravityDatas.resize(cells);
}

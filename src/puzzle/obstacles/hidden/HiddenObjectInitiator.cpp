/*
 * Turns the hidden object data of a stage into a list of placed objects. Each kind with a count
 * gets an initiator of its own, which gathers the free cells and then draws random ones. PutNext
 * places one object at a time, and SizeDownData changes the sizes or starts over whenever PutNext
 * runs out of cells. This goes on until the count is reached or nothing is left to shrink.
 */
#include "puzzle/obstacles/hidden/HiddenObjectInitiator.h"

#include <algorithm>
#include <numeric>

#include "core/lists/RandomUtil.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"

namespace {

int AreaOf(HiddenObjData::Size size) { return size.x * size.y; }
bool IsSmallShape(HiddenObjData::Size size) { return AreaOf(size) == 2; }

void SortSizeData(std::vector<HiddenObjData::Size>& sizes) { std::ranges::stable_sort(sizes, std::greater(), AreaOf); }

// False for all but the large shapes, 4 × 2 and 2 × 4.
bool SetSizeDown(HiddenObjData::Size& size) {
    // 4 × 2 becomes 2 × 1 and 2 × 4 becomes 1 × 2. The test of the shorter side keeps out 8 × 1,
    // which has the same area.
    if (AreaOf(size) != 8 || std::min(size.x, size.y) != 2) return false;
    size = {size.x / 2, size.y / 2};
    return true;
}

}  // namespace

std::vector<HiddenObjInfo> HiddenObjectInitiator::InitHiddenObjects(const HiddenObjData& data) {
    std::vector<HiddenObjInfo> objects;
    // The predefined objects of all kinds go in first, so that no random object of an early kind
    // takes the cells of a later kind's predefined one.
    for (const HiddenObjData::Kind& kind : data.kinds) std::ranges::copy(kind.predefined, std::back_inserter(objects));
    // The list grows with each pass, and so each kind keeps off the cells of the kinds before it.
    for (const HiddenObjData::Kind& kind : data.kinds)
        if (kind.count > 0)
            std::ranges::copy(HiddenObjectInitiator(kind, objects).AddObjectsByAuto(), std::back_inserter(objects));
    return objects;
}

// The count must not be negative, since the cast to size_t would make it huge; InitHiddenObjects
// lets only positive ones through.
HiddenObjectInitiator::HiddenObjectInitiator(const HiddenObjData::Kind& kind,
                                             const std::vector<HiddenObjInfo>& existing)
    : _type(kind.type), _count(size_t(kind.count)), _sizes(kind.sizes) {
    const BoardLayer& board = *LayerManager::it().BoardLayer();
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (board.IsBlockPlaceablePosition(cell) && EBoardTileTypeUtil::IsHiddenObjectLocatable(board.GetTypeAt(cell)))
            _freeCells.push_back(cell);
    for (const int cell : kind.unableToPut) std::erase(_freeCells, cell);
    for (const HiddenObjInfo& object : existing)
        for (const int cell : object.GetOccupiedIndice()) std::erase(_freeCells, cell);
}

std::vector<HiddenObjInfo> HiddenObjectInitiator::AddObjectsByAuto() {
    if (!CheckSizeDatas()) {
        Log::Error("there are not enough place to put objects even if the objects are resized");
        return {};
    }
    StartOver();
    // _pending starts with at least _count sizes and loses one per placed object, so it has a
    // front as long as this loop runs.
    while (_placed.size() < _count) {
        if (PutNext() || SizeDownData()) continue;
        Log::Error(Text::Format("only {0} of {1} hidden objects have found a place", _placed.size(), _count));
        // What has been placed so far is still returned.
        break;
    }
    return _placed;
}

// A size for each object, the largest first, and together no more cells than are free.
bool HiddenObjectInitiator::CheckSizeDatas() {
    // Missing sizes are filled up with the default one. Surplus sizes stay in the list and count
    // towards the area below.
    _sizes.resize(std::max(_sizes.size(), _count), {HiddenObjData::DEFAULT_ROW_SIZE, HiddenObjData::DEFAULT_COL_SIZE});
    for (;;) {
        SortSizeData(_sizes);
        const int area = std::transform_reduce(_sizes.begin(), _sizes.end(), 0, std::plus(), AreaOf);
        if (area <= int(_freeCells.size())) return true;
        // Two objects of 4 × 2 need 16 cells. With 10 free, the first becomes 2 × 1, and 8 + 2 =
        // 10 fits. If the largest can't be halved, the search ends, even if a smaller one could
        // be.
        if (!SetSizeDown(_sizes.front())) return false;
    }
}

// _failures is left alone, so the limit counts across all restarts.
void HiddenObjectInitiator::StartOver() {
    _candidates = _freeCells;
    _pending = _sizes;
    _rejected.clear();
    _placed.clear();
}

// Draws upper left cells until the next object fits; false when there are none left.
bool HiddenObjectInitiator::PutNext() {
    while (!_candidates.empty()) {
        const int anchor = RandomUtil::RemoveOneItemByRandom(_candidates);
        const HiddenObjInfo object{anchor, _type, _pending.front().x, _pending.front().y};
        if (!CanPutAt(object)) {
            _rejected.push_back(anchor);
            continue;
        }
        // The rejected cells return before the object's cells are erased, so that those it covers
        // are taken out as well. The rest may suit the next object.
        ReturnRejected();
        for (const int cell : object.GetOccupiedIndice()) std::erase(_candidates, cell);
        _placed.push_back(object);
        _pending.erase(_pending.begin());
        return true;
    }
    return false;
}

bool HiddenObjectInitiator::CanPutAt(const HiddenObjInfo& object) const {
    // Without this an object would wrap into the next row: with 9 columns, cell 7 and width 3 give
    // 10, which is too far. Cells below the board fail the next test, as they are never
    // candidates.
    if (object.index % BoardSize::columns + object.width > BoardSize::columns) return false;
    return std::ranges::all_of(object.GetOccupiedIndice(), [&](int cell) {
        // The upper left cell has already been drawn from _candidates, so it has to be let through
        // separately.
        return cell == object.index || std::ranges::find(_candidates, cell) != _candidates.end();
    });
}

// After a failure: a large object shrinks and the others keep their places; when a small one has failed, all start
// over with the largest one shrunk. Past the limit there is one last try, with that one in a single cell. False when
// nothing is left to try.
bool HiddenObjectInitiator::SizeDownData() {
    const bool isOverLimit = ++_failures > AUTO_SETTING_MAX_TRY_COUNT;
    if (IsSmallShape(_pending.front())) {
        if (isOverLimit && AreaOf(_sizes.front()) == 1) return false;
        Log::Info("try again after cutting 1-level down the biggest data in original list");
        if (isOverLimit) _sizes.front() = {1, 1};
        else SetSizeDown(_sizes.front());
        StartOver();
        return true;
    }
    // The halving is tried in any case; the limit ends the search only when the size couldn't
    // shrink.
    if (!SetSizeDown(_pending.front()) && isOverLimit) return false;
    Log::Info("no indice to put hidden objects. size down one data");
    ReturnRejected();
    // The halved object now has to wait behind larger ones.
    SortSizeData(_pending);
    return true;
}

void HiddenObjectInitiator::ReturnRejected() {
    _candidates.insert(_candidates.end(), _rejected.begin(), _rejected.end());
    _rejected.clear();
}

/*
 * Sorts what lies on the obstacle layer into separate lists for pretzels, sticks, trams and bubble
 * wrap, and answers by cell what is there. AddObstacle picks the list by type, and reading a file
 * sends the light obstacles through it again. Sheets of bubble wrap are groups of touching cells,
 * so removing a cell or reading a file can split one into several.
 */
#include "puzzle/stage/ObstacleData.h"

#include <algorithm>
#include <utility>

#include "puzzle/board/IndexUtil.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/stage/StageLists.h"

// Cells that touch one another, sheet by sheet. A cell joins the first sheet that it touches.
static std::vector<BubbleWrapData> MakeSheets(const std::vector<int>& cells) {
    std::vector<BubbleWrapData> sheets;
    for (const int cell : cells) {
        const auto touches = [cell](int other) { return IndexUtil::IsCrossAdjacentIndex(cell, other); };
        auto sheet = std::ranges::find_if(
            sheets, [&](const BubbleWrapData& made) { return std::ranges::any_of(made.groupIndice, touches); });
        if (sheet == sheets.end()) sheet = sheets.emplace(sheet);
        sheet->Add(cell);
    }
    return sheets;
}

// The same cells, each once and after one that it touches, as far as there is any.
static std::vector<int> InOrderOfTouch(std::vector<int> cells) {
    std::vector<int> ordered;
    for (size_t next = 0; !cells.empty(); ++next) {
        // All cells found so far have had their neighbours looked up, so what remains touches none
        // of them and starts a group of its own.
        if (next == ordered.size()) {
            ordered.push_back(cells.front());
            // Erases by the copy in ordered, as a reference to cells.front() would point into the
            // vector being changed; repeated cells go too.
            std::erase(cells, ordered.back());
        }
        for (const int neighbour : IndexUtil::GetCross4Indice(ordered[next]))
            if (std::erase(cells, neighbour)) ordered.push_back(neighbour);
    }
    return ordered;
}

void ObstacleData::AddObstacle(int cell, int type) {
    if (EObstacleTypeUtil::IsLightObstacle(type)) CellType::Set(_lightObstacles, cell, type);
    else if (type == EObstacleType::BUBBLE_WRAP) AddBubbleWrapData(cell);
    else if (type == EObstacleType::TRAM_TUNNEL_EDGE_HORIZON) AddTramData(TramData(cell));
}

void ObstacleData::RemoveObstacle(int cell) {
    StageLists::RemoveAt(_lightObstacles, cell);
    RemoveTramData(cell);
    RemoveBubbleWrapData(cell);
}

int ObstacleData::GetObstacleTypeAt(int cell) const {
    // With several obstacles on one cell the pretzel is reported first, then the tram, then the
    // bubble wrap.
    if (const CellType* pretzel = StageLists::FindAt(_lightObstacles, cell)) return pretzel->type;
    if (GetTramDataAt(cell)) return EObstacleType::TRAM_TUNNEL_EDGE_HORIZON;
    return GetBubbleWrapDataIncluding(cell) ? EObstacleType::BUBBLE_WRAP : EObstacleType::NOT_DEFINED;
}

bool ObstacleData::HasStickDataAt(int a, int b) const {
    return StageLists::FindFirst(_normalSticks, [=](const NormalStickData& stick) { return stick.IsOn(a, b); });
}

void ObstacleData::RemoveStickData(int a, int b) {
    StageLists::RemoveFirst(_normalSticks, [=](const NormalStickData& stick) { return stick.IsOn(a, b); });
}

const TramData* ObstacleData::GetTramDataAt(int cell) const { return StageLists::FindAt(_tramDatas, cell); }

const TramData* ObstacleData::HasTunnelAt(int cell) const {
    return StageLists::FindFirst(_tramDatas, [cell](const TramData& tram) {
        return tram.srcTunnelIndex == cell || tram.dstTunnelIndex == cell;
    });
}

void ObstacleData::RemoveTramData(int cell) { StageLists::RemoveAt(_tramDatas, cell); }

const BubbleWrapData* ObstacleData::GetBubbleWrapDataIncluding(int cell) const {
    return StageLists::FindFirst(_bubbleWrapDatas, [cell](const BubbleWrapData& sheet) { return sheet.Has(cell); });
}

void ObstacleData::AddBubbleWrapData(int cell) {
    if (!GetBubbleWrapDataIncluding(cell)) _bubbleWrapDatas.emplace_back().Add(cell);
}

void ObstacleData::RemoveBubbleWrapData(int cell) {
    const auto sheet = std::ranges::find_if(_bubbleWrapDatas, [cell](const auto& known) { return known.Has(cell); });
    if (sheet == _bubbleWrapDatas.end()) return;
    sheet->Remove(cell);
    if (sheet->Count() == 1) return;  // stays in its place
    const auto rest = MakeSheets(sheet->groupIndice);
    // The rest was copied into new sheets before this, because erasing destroys the old one. The
    // pieces go to the end of the list, and an emptied sheet leaves none.
    _bubbleWrapDatas.erase(sheet);
    _bubbleWrapDatas.insert(_bubbleWrapDatas.end(), rest.begin(), rest.end());
}

void ObstacleData::SeparateBubbleWraps() {
    for (BubbleWrapData& read : std::exchange(_bubbleWrapDatas, {})) {
        // Looks in the list being rebuilt, so a cell that two sheets claim stays with the earlier
        // one.
        std::erase_if(read.groupIndice, [this](int cell) { return GetBubbleWrapDataIncluding(cell); });
        // Without the ordering, cells 1, 3, 2 of one row would make a sheet of 1 and 2 and another
        // of 3; as 1, 2, 3 they stay one.
        const auto sheets = MakeSheets(InOrderOfTouch(read.groupIndice));
        if (sheets.size() == 1 && sheets[0].Count() == read.Count()) _bubbleWrapDatas.push_back(std::move(read));
        else _bubbleWrapDatas.insert(_bubbleWrapDatas.end(), sheets.begin(), sheets.end());
    }
}

// Files may have every kind of obstacle among the light ones.
void ObstacleData::DecodeFromCustomData(const Json&) {
    // The list is emptied first, so that AddObstacle fills it anew with the light ones and passes
    // trams and bubble wrap to their own lists.
    for (const auto [cell, type] : std::exchange(_lightObstacles, {})) AddObstacle(cell, type);
}

/*
 * Flattens the stage table into a list of ids and maps it to lines of _cellCountPerLine cells.
 * Reset has to come first, since LineOf and ResetCell read the list that it fills.
 */
#include "tools/tester/InGameTesterTableView.h"

#include <algorithm>

#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "engine/objects/ComponentClasses.h"
#include "tools/tester/InGameTesterManager.h"
#include "tools/tester/InGameTesterTableViewCell.h"

COMPONENT(InGameTesterTableView);

void InGameTesterTableView::Reset() {
    _dataList.clear();
    for (const auto& [number, stage] : Statics::Instance().stage) _dataList.push_back(stage->id);
    // A reference: when nothing is marked yet, the first stage becomes the mark for the cells and
    // the panel, too.
    std::string& marked = InGameTesterManager::it().LastPlayedId;
    if (marked.empty() && !_dataList.empty()) marked = _dataList.front();
    SetTotalCellCount(int(_dataList.size()));
    Refresh();
}

int InGameTesterTableView::LineOf(const std::string& stageId) const {
    return int(std::ranges::find(_dataList, stageId) - _dataList.begin()) / _cellCountPerLine;
}

void InGameTesterTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    Cast<InGameTesterTableViewCell>(cell)->Reset(_dataList.at(size_t(line * _cellCountPerLine + place)));
}

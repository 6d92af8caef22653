#pragma once

#include <string>
#include <vector>

#include "ui/QORVerticalTableView.h"

// The stage tester's list: a button for each row of the stage table.
class InGameTesterTableView : public QORVerticalTableView {
public:
    void Reset();
    int LineOf(const std::string& stageId) const;  // that of the end for one that it lacks
    int LineOfEnd() const { return int(_dataList.size()) / _cellCountPerLine; }

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::string> _dataList;  // stage ids
};

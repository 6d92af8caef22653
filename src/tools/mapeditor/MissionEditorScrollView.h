#pragma once

#include <string>
#include <vector>

#include "ui/QORVerticalTableView.h"
#include "ui/QORVerticalTableViewCell.h"

class Label;

// The missions of the present world, of which a search leaves some.
class MissionEditorScrollView : public QORVerticalTableView {
public:
    struct MissionSearcher {  // a message
        std::string Text;
    };

    void UpdateDataList(const std::string& searchText);  // in their ids and names, whatever the letter case
    const std::vector<std::string>& DataList() const { return _dataList; }

protected:
    void Start() override;
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::string> _dataList;  // mission ids
};

class MissionEditorScrollViewCell : public QORVerticalTableViewCell {
public:
    void SetText(const std::string& missionId);
    void Describe(Fields& field) override;

private:
    Ref<Label> _textId, _textName;
};

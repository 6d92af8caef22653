#pragma once

#include <vector>

#include "ui/QORVerticalTableView.h"

// The news in the settings: a SettingNoticeCell for each notice that shows there now.
class PopupSettingNoticeTableView : public QORVerticalTableView {
public:
    void SetInfo();  // Refresh shows them
    void Describe(Fields& field) override;

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    Ref<GameObject> _emptyUI;
    std::vector<int> noticeList;  // ids
};

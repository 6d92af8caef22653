#include "account/settings/PopupSettingNoticeTableView.h"

#include "account/settings/SettingNoticeCell.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/Notice.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(PopupSettingNoticeTableView);

void PopupSettingNoticeTableView::Describe(Fields& field) {
    QORVerticalTableView::Describe(field);
    FIELDS(field, _emptyUI);
}

void PopupSettingNoticeTableView::SetInfo() {
    noticeList.clear();
    for (const auto& [id, notice] : Statics::Instance().notice)
        if (notice->CheckEvent(ServerStatics::Notice::E_NOTICE_TYPE::setting)) noticeList.push_back(id);
    SetTotalCellCount(int(noticeList.size()));
    _emptyUI->SetActive(noticeList.empty());
}

void PopupSettingNoticeTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    Cast<SettingNoticeCell>(cell)->Reset(noticeList.at(size_t(line * _cellCountPerLine + place)));
}

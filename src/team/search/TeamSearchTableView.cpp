#include "team/search/TeamSearchTableView.h"

#include "data/model/ServerModel.h"
#include "engine/objects/ComponentClasses.h"
#include "team/search/TeamSearchCell.h"

COMPONENT(TeamSearchTableView);

void TeamSearchTableView::Reset() {
    _found = ServerModel::Instance().team_info_list;
    SetTotalCellCount(int(_found.size()));
    Refresh();
}

void TeamSearchTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    Cast<TeamSearchCell>(cell)->Init(*_found.at(size_t(line * _cellCountPerLine + place)));
}

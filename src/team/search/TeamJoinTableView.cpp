#include "team/search/TeamJoinTableView.h"

#include "data/model/ServerModel.h"
#include "engine/objects/ComponentClasses.h"
#include "team/search/TeamJoinCell.h"

COMPONENT(TeamJoinTableView);

void TeamJoinTableView::Reset() {
    _teamInfoList = ServerModel::Instance().team_info_list;
    SetTotalCellCount(int(_teamInfoList.size()));
    LocateCell(0, ERangeAnchor::CENTER);
    Refresh();
}

void TeamJoinTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    const int index = line * _cellCountPerLine + place;
    Cast<TeamJoinCell>(cell)->Init(*_teamInfoList.at(size_t(index)), index);
}

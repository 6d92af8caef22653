#include "events/burrito/PopupTeamBurritoTable.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/team/Burrito.h"
#include "engine/objects/ComponentClasses.h"
#include "events/burrito/PrefabTeamBurritoCell.h"

COMPONENT(PopupTeamBurritoTable);

void PopupTeamBurritoTable::Init() {
    _members = ServerModel::Instance().burrito_user_info_list;
    std::ranges::stable_sort(_members, std::greater(), [](const auto& member) { return member->point; });
    SetTotalCellCount(int(_members.size()));
    Refresh();
    LocateCell(0, ERangeAnchor::FRONT);
}

void PopupTeamBurritoTable::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto& member = _members.at(size_t(line));
    Cast<PrefabTeamBurritoCell>(cell)->SetInfo(*member, member == _members.back());
}

#include "team/members/TeamInfoMemberTableView.h"

#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/objects/ComponentClasses.h"
#include "team/members/MemberOrder.h"
#include "team/members/TeamInfoMemberCell.h"

COMPONENT(TeamInfoMemberTableView);

void TeamInfoMemberTableView::Init() {
    _memberList.clear();
    MemberOrder::AddMembers(_memberList, ServerModel::Instance().team_user_info_list);
    SetTotalCellCount(int(_memberList.size()));
}

void TeamInfoMemberTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    Cast<TeamInfoMemberCell>(cell)->Init(*_memberList.at(size_t(line * _cellCountPerLine + place)));
}

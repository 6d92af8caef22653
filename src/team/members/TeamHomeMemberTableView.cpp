#include "team/members/TeamHomeMemberTableView.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamNotice.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/objects/ComponentClasses.h"
#include "server/Server.h"
#include "team/PopupTeamHome.h"
#include "team/members/MemberOrder.h"
#include "team/members/TeamHomeMemberCell.h"
#include "ui/popup/PopupManager.h"

COMPONENT(TeamHomeMemberTableView);

void TeamHomeMemberTableView::Init(PopupTeamHome& parent, bool kickMode) {
    const ServerModel& player = ServerModel::Instance();
    _parent = &parent;
    _isKickMode = kickMode;
    _memberList.clear();
    if (player.my_team_user_info && player.my_team_user_info->IsLeader()) AddApplicants();
    MemberOrder::AddMembers(_memberList, player.my_team_user_info_list);
    SetTotalCellCount(int(_memberList.size()));
}

// Whoever has asked last comes first.
void TeamHomeMemberTableView::AddApplicants() {
    for (const auto& member : ServerModel::Instance().my_team_user_info_list)
        if (member->GetStatus() == ServerDatas::TeamUserInfo::EStatus::waiting) _memberList.push_back(member);
    std::ranges::stable_sort(_memberList, std::greater(), [](const auto& member) { return member->updated; });
}

void TeamHomeMemberTableView::TurnNoticeOff() const {
    const auto& news = ServerModel::Instance().team_notice;
    const bool isSomebodyWaiting = !_memberList.empty() && !_memberList.front()->IsValidMember();  // they come first
    if (isSomebodyWaiting || !news || !news->CheckNewIconJoin()) return;
    const auto onAnswered = [](bool) {
        if (const auto home = PopupManager::Instance().GetPopup<PopupTeamHome>()) home->SetNewIcons();
    };
    Server::Instance().team_noticeOff(onAnswered, "team_notice_join", false);
}

void TeamHomeMemberTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    const auto& member = _memberList.at(size_t(line * _cellCountPerLine + place));
    Cast<TeamHomeMemberCell>(cell)->Init(*member, *_parent, _isKickMode);
}

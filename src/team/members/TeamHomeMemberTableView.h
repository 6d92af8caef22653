#pragma once

#include <memory>
#include <vector>

#include "ui/QORVerticalTableView.h"

class PopupTeamHome;
namespace ServerDatas {
struct MyTeamUserInfo;
}

// The members of the player's team. Its leader also sees who would like to join, and decides.
class TeamHomeMemberTableView : public QORVerticalTableView {
public:
    void Init(PopupTeamHome& parent, bool kickMode);  // kickMode: members can be removed. Refresh shows it
    // The news that somebody would like to join, once nobody waits for this player's answer. The list has to be fresh:
    // the news can be ahead of it.
    void TurnNoticeOff() const;

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    void AddApplicants();

    std::vector<std::shared_ptr<ServerDatas::MyTeamUserInfo>> _memberList;
    Ref<PopupTeamHome> _parent;
    bool _isKickMode = false;
};

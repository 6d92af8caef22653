#pragma once

#include <memory>
#include <vector>

#include "ui/QORVerticalTableView.h"

namespace ServerDatas {
struct TeamUserInfo;
}

// The members of the team that was looked up last.
class TeamInfoMemberTableView : public QORVerticalTableView {
public:
    void Init();  // Refresh shows it

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::shared_ptr<ServerDatas::TeamUserInfo>> _memberList;
};

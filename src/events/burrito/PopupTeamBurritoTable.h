#pragma once

#include <memory>
#include <vector>

#include "ui/QORHorizontalTableView.h"

namespace ServerDatas {
struct BurritoUserInfo;
}

// Who has brought what to the team's burrito, the most first.
class PopupTeamBurritoTable : public QORHorizontalTableView {
public:
    void Init();

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::shared_ptr<ServerDatas::BurritoUserInfo>> _members;
};

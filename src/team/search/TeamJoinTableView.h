#pragma once

#include <memory>
#include <vector>

#include "ui/QORVerticalTableView.h"

namespace ServerDatas {
struct TeamInfo;
}

// Teams that the player can join.
class TeamJoinTableView : public QORVerticalTableView {
public:
    void Reset();  // reads the teams that the server has recommended

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::shared_ptr<ServerDatas::TeamInfo>> _teamInfoList;  // a search replaces the player's list
};

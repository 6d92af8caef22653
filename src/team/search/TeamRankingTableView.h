#pragma once

#include <memory>
#include <vector>

#include "ui/QORVerticalTableView.h"

namespace ServerDatas {
struct TeamRankInfo;
}

// The best teams, and below them the player's own when it isn't among them.
class TeamRankingTableView : public QORVerticalTableView {
public:
    void Reset();  // reads the ranking that the server has sent

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<std::shared_ptr<ServerDatas::TeamRankInfo>> teamRankList;
};

#pragma once

#include <memory>
#include <vector>

#include "ui/QORVerticalTableView.h"

namespace ServerDatas {
struct TeamInfo;
}

// The teams that a search has found.
class TeamSearchTableView : public QORVerticalTableView {
public:
    void Reset();  // reads what the server has found

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    // Its own, since the next search clears the player's list while this one may still glide.
    std::vector<std::shared_ptr<ServerDatas::TeamInfo>> _found;
};

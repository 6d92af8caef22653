#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "core/routines/CoroutineStarter.h"
#include "ui/QORVerticalTableView.h"

namespace ServerDatas {
struct SeasonRank;
}

// The player's places in earlier seasons, the newest first and three in a line. Older ones are fetched when the player
// pulls the list beyond its end.
class HighLevelTotalTableView : public QORVerticalTableView {
public:
    static int FirstOfPage(int season) { return std::max(1, season - 5); }  // of the page that ends with a season

    void Reset();  // shows the seasons that the server has sent
    void FixScroll() override;
    void UnfixScroll() override;

protected:
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;
    void UpdateGradations() override;

private:
    Routine Co_UpdateNextTable();

    std::vector<std::shared_ptr<ServerDatas::SeasonRank>> _seasonRankList;
    bool _mayFetch = false;  // not while that is under way
    bool _hasAll = false;    // there are none before these
    CoroutineStarter _fetching;
};

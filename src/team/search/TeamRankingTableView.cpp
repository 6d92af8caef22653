#include "team/search/TeamRankingTableView.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamRankInfo.h"
#include "engine/objects/ComponentClasses.h"
#include "team/TeamSystemHelper.h"
#include "team/search/TeamRankingCell.h"

COMPONENT(TeamRankingTableView);

static int IdOf(const std::shared_ptr<ServerDatas::TeamRankInfo>& team) { return ExtensionMethod::IntValue(team->id); }

void TeamRankingTableView::Reset() {
    ServerModel& player = ServerModel::Instance();
    std::ranges::stable_sort(player.team_rank_info_list, {},
                             [](const auto& team) { return std::pair(-std::int64_t(team->TotalScore()), IdOf(team)); });
    teamRankList = player.team_rank_info_list;
    const int own = TeamSystemHelper::TeamID();
    if (own > 0 && player.team_rank_info && std::ranges::find(teamRankList, own, IdOf) == teamRankList.end())
        teamRankList.push_back(player.team_rank_info);
    SetTotalCellCount(int(teamRankList.size()));
    Refresh();
}

void TeamRankingTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    Cast<TeamRankingCell>(cell)->Init(*teamRankList.at(size_t(line * _cellCountPerLine + place)));
}

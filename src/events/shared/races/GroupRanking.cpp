#include "events/shared/races/GroupRanking.h"

#include <algorithm>
#include <tuple>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "engine/values/DateTime.h"

namespace EventHelper {

int RankOfPlayer(const GroupRanking& ranking) {
    const auto mine = std::ranges::find(ranking, ServerModel::Instance().user_id(), &ServerDatas::GroupMember::user_id);
    return mine == ranking.end() ? 0 : int(mine - ranking.begin()) + 1;
}

static auto OrderOf(const ServerDatas::GroupMember& member) {
    const bool hasDate = !ExtensionMethod::IsNullOrEmpty(member.updated);
    const auto date = DateTime::Parse(hasDate ? member.updated : member.created);
    return std::tuple(-member.Points(), !hasDate, date.value_or(DateTime()));
}

bool IsAhead(const ServerDatas::GroupMember& one, const ServerDatas::GroupMember& other) {
    return OrderOf(one) < OrderOf(other);
}

}  // namespace EventHelper

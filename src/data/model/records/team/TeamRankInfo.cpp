/*
 * Ties a single ranking entry and the ranking list to the model, and computes a team's score from
 * two text fields.
 */
#include "data/model/records/team/TeamRankInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "engine/values/Numbers.h"

static const ReplyKey TEAM_RANK_INFO("team_rank_info", &QorServerModel::team_rank_info);
static const ReplyKey TEAM_RANK_INFO_LIST("team_rank_info_list", &QorServerModel::team_rank_info_list);

namespace ServerDatas {

void TeamRankInfo::Describe(Fields& field) {
    FIELDS(field, id, name, emblem, member_count, max_count, rank, level, r2_point);
}

int TeamRankInfo::TotalScore() const {
    // Adds as double because two large ints could overflow; "120" and "30" give 150.
    return Numbers::ToInt(double(ExtensionMethod::IntValue(level)) + ExtensionMethod::IntValue(r2_point));
}

}  // namespace ServerDatas

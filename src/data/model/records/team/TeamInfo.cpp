/*
 * Ties the found teams and the player's own team to their reply keys. MyTeamInfo inherits this
 * field list, so a field added here belongs to both.
 */
#include "data/model/records/team/TeamInfo.h"

#include "data/model/ReplyKey.h"
#include "locale/ProjectExtensions.h"

static const ReplyKey TEAM_INFO("team_info", &QorServerModel::team_info);
static const ReplyKey TEAM_INFO_LIST("team_info_list", &QorServerModel::team_info_list);
static const ReplyKey MY_TEAM_INFO("my_team_info", &QorServerModel::my_team_info);

namespace ServerDatas {

void TeamInfo::Describe(Fields& field) {
    FIELDS(field, id, name, emblem, is_open, min_level, member_count, max_count, intro, status, help_count, leader_id,
           level, r2_point, created, updated, player_count);
}

std::string TeamInfo::PublicToString() const {
    // Anything but "1" in is_open, even empty text, counts as private.
    return ProjectExtensions::Locale(IsPublic() ? "LABEL_TEAM_PUBLIC" : "LABEL_TEAM_PRIVATE");
}

}  // namespace ServerDatas

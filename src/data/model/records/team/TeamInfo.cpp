#include "data/model/records/team/TeamInfo.h"

#include "data/model/ReplyKey.h"
#include "locale/ProjectExtensions.h"

static const ReplyKey TEAM_INFO("team_info", &QorServerModel::team_info);
static const ReplyKey TEAM_INFO_LIST("team_info_list", &QorServerModel::team_info_list);
static const ReplyKey MY_TEAM_INFO("my_team_info", &QorServerModel::my_team_info);

namespace ServerDatas {

void TeamInfo::Describe(Fields& field) {
    field("id", id);
    field("name", name);
    field("emblem", emblem);
    field("is_open", is_open);
    field("min_level", min_level);
    field("member_count", member_count);
    field("max_count", max_count);
    field("intro", intro);
    field("status", status);
    field("help_count", help_count);
    field("leader_id", leader_id);
    field("level", level);
    field("r2_point", r2_point);
    field("created", created);
    field("updated", updated);
}

std::string TeamInfo::PublicToString() const {
    return ProjectExtensions::Locale(IsPublic() ? "LABEL_TEAM_PUBLIC" : "LABEL_TEAM_PRIVATE");
}

}  // namespace ServerDatas

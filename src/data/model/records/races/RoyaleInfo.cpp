#include "data/model/records/races/RoyaleInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "events/royale/DiradAdizuz.h"

static const ReplyKey ROYALE_RACE_INFO("royale_race_info", &QorServerModel::royale_race_info);
static const ReplyKey ROYALE_RACE_INFO_SET("royale_race_info_set", &QorServerModel::royale_race_info_set);
static const ReplyKey ROYALE_SECTION_INFO_SET("royale_section_info_set", &QorServerModel::royale_section_info_set);
static const ReplyKey ROYALE_PRIVATE_INFO("royale_private_info", &QorServerModel::royale_private_info);

namespace ServerDatas {

void RoyaleRaceInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("section_id", section_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("tier", tier);
    field("cnt", cnt);
    field("rank", rank);
    field("nickname", nickname);
    field("img_url", img_url);
    field("tz", tz);
    field("parlo_member_id", parlo_member_id);
    field("lang", lang);
    field("updated", updated);
}

void RoyaleSectionInfo::Describe(Fields& field) {
    field("user_id", user_id);
    field("race_id", race_id);
    field("section_id", section_id);
    field("group_id", group_id);
    field("total_cnt", total_cnt);
    field("best_img_url", best_img_url);
    field("updated", updated);
}

void RoyalePrivateInfo::Describe(Fields& field) {
    field("cnt", cnt);
    field("is_complete", is_complete);
    field("send_heart_time", send_heart_time);
    field("rv_heart_times", rv_heart_times);
    field("updated", updated);
}

bool RoyaleSectionInfo::IsMyTeam() const {
    const auto& mine = ServerModel::Instance().royale_race_info;
    return mine && mine->group_id == group_id;
}

int RoyaleSectionInfo::TotalScore() const { return ExtensionMethod::IntValue(total_cnt); }

bool RoyalePrivateInfo::IsRewardable() const {
    return ExtensionMethod::IntValue(cnt) >= EventHelper::DiradAdizuz::PersonalMissionGoal();
}

}  // namespace ServerDatas

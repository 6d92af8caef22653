/*
 * Ties four reply keys of the team royale to the model: the player's own entry, the members, the
 * teams of the section and the private mission. The scores arrive as text and become numbers here,
 * and a team is recognised as the player's by comparing it with their entry in ServerModel.
 */
#include "data/model/records/races/RoyaleInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"

static const ReplyKey ROYALE_RACE_INFO("royale_race_info", &QorServerModel::royale_race_info);
static const ReplyKey ROYALE_RACE_INFO_SET("royale_race_info_set", &QorServerModel::royale_race_info_set);
static const ReplyKey ROYALE_SECTION_INFO_SET("royale_section_info_set", &QorServerModel::royale_section_info_set);
static const ReplyKey ROYALE_PRIVATE_INFO("royale_private_info", &QorServerModel::royale_private_info);

namespace ServerDatas {

void RoyaleRaceInfo::Describe(Fields& field) {
    FIELDS(field, race_id, section_id, group_id, user_id, tier, cnt, rank, nickname, img_url, tz, parlo_member_id, lang,
           updated);
}

void RoyaleSectionInfo::Describe(Fields& field) {
    FIELDS(field, user_id, race_id, section_id, group_id, total_cnt, best_img_url, updated);
}

void RoyalePrivateInfo::Describe(Fields& field) {
    FIELDS(field, cnt, is_complete, send_heart_time, rv_heart_times, updated);
}

int RoyaleRaceInfo::Points() const { return ExtensionMethod::IntValue(cnt); }

// Without an entry of the player's own, no team is theirs.
bool RoyaleSectionInfo::IsMyTeam() const {
    const auto& mine = ServerModel::Instance().royale_race_info;
    return mine && mine->group_id == group_id;
}

int RoyaleSectionInfo::TotalScore() const { return ExtensionMethod::IntValue(total_cnt); }

// Reaching the goal is enough: with a goal of 100, "100" gives true and "99" false. It doesn't
// look at is_complete, so a caller has to ask IsCompleted as well.
bool RoyalePrivateInfo::IsRewardable() const {
    return ExtensionMethod::IntValue(cnt) >= ROYALE_PERSONAL_MISSION_GOAL();
}

}  // namespace ServerDatas

/*
 * Describes the records of the tube mode and maintains the player's entry for the run under way.
 * SetMyCurrentRecord prepares that entry, then UpdateMyCount changes its likes, which Points turns
 * into a number.
 */
#include "data/model/records/tube/TubeInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

static const ReplyKey TUBE_INFO("tube_info", &QorServerModel::tube_info);
static const ReplyKey TUBE_INFO_SET("tube_info_set", &QorServerModel::tube_info_set);
static const ReplyKey TUBE_TIER_INFO("tube_tier_info", &QorServerModel::tube_tier_info);

namespace ServerDatas {

void TubeInfo::Describe(Fields& field) {
    FIELDS(field, race_id, rank, group_id, user_id, nickname, tier, cnt, created, updated, img_url);
    field("IsMyCurrentRecord", IsMyCurrentRecord, Fields::ONLY_CACHED);
}

void TubeTierInfo::Describe(Fields& field) { FIELDS(field, user_id, tier); }

void TubeRaceInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, nickname, tier, cnt, created, updated);
}

void TubeRewardInfo::Describe(Fields& field) { FIELDS(field, reset_today, rewards, updated); }

int TubeInfo::Points() const { return ExtensionMethod::IntValue(cnt); }

// Call this before UpdateMyCount, as it puts the likes back to "0". Without an earlier entry the
// picture address is empty; rank, nickname and tier keep their values.
void TubeInfo::SetMyCurrentRecord(const TubeInfo* inOriginal) {
    user_id = ServerModel::Instance().user_id();
    img_url = inOriginal ? inOriginal->img_url : "";
    cnt = "0";
    IsMyCurrentRecord = true;
}

// Replaces the count instead of adding: after 5 and then 7, Points gives 7.
void TubeInfo::UpdateMyCount(int inCount) { cnt = Text::From(inCount); }

}  // namespace ServerDatas

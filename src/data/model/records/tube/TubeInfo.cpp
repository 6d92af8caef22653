#include "data/model/records/tube/TubeInfo.h"

#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

static const ReplyKey TUBE_INFO("tube_info", &QorServerModel::tube_info);
static const ReplyKey TUBE_INFO_SET("tube_info_set", &QorServerModel::tube_info_set);
static const ReplyKey TUBE_TIER_INFO("tube_tier_info", &QorServerModel::tube_tier_info);

namespace ServerDatas {

void TubeInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("rank", rank);
    field("group_id", group_id);
    field("user_id", user_id);
    field("nickname", nickname);
    field("tier", tier);
    field("cnt", cnt);
    field("created", created);
    field("updated", updated);
    field("img_url", img_url);
    field("IsMyCurrentRecord", IsMyCurrentRecord, Fields::ONLY_CACHED);
}

void TubeTierInfo::Describe(Fields& field) {
    field("user_id", user_id);
    field("tier", tier);
}

void TubeRaceInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("nickname", nickname);
    field("tier", tier);
    field("cnt", cnt);
    field("created", created);
    field("updated", updated);
}

void TubeRewardInfo::Describe(Fields& field) {
    field("reset_today", reset_today);
    field("rewards", rewards);
    field("updated", updated);
}

void TubeInfo::SetMyCurrentRecord(const TubeInfo* inOriginal) {
    user_id = ServerModel::Instance().user_id();
    img_url = inOriginal ? inOriginal->img_url : "";
    cnt = "0";
    IsMyCurrentRecord = true;
}

void TubeInfo::UpdateMyCount(int inCount) { cnt = Text::From(inCount); }

}  // namespace ServerDatas

#include "data/model/records/races/HeroInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"

static const ReplyKey GROUP_HERO_INFO_SET("group_hero_info_set", &QorServerModel::group_hero_info_set);
static const ReplyKey HERO_INFO("hero_info", &QorServerModel::hero_info);

namespace ServerDatas {

void GroupHeroInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("nickname", nickname);
    field("start_stage", start_stage);
    field("clear_stage", clear_stage);
    field("gauge", gauge);
    field("rank", rank);
    field("created", created);
    field("updated", updated);
    field("img_url", img_url);
    field("parlo_member_id", parlo_member_id);
    field("tz", tz);
    field("lang", lang);
}

int GroupHeroInfo::ClearCount() const { return ExtensionMethod::IntValue(clear_stage); }

bool HeroInfo::IsRewardable() const { return ExtensionMethod::IntValue(rank) == 0 && ClearCount() > 0; }

bool HeroInfo::IsCheckServerModel(int subevent_id) {
    const auto& mine = ServerModel::Instance().hero_info;
    return !mine || ExtensionMethod::IntValue(mine->start_stage) == 0 ||
           ExtensionMethod::IntValue(mine->race_id) != subevent_id;
}

}  // namespace ServerDatas

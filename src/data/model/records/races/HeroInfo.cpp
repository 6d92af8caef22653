/*
 * Ties the hero event's group and the player's own entry to the model, and answers what state that
 * entry is in. HeroInfo has no Describe of its own, so a new field in GroupHeroInfo's list counts
 * for both.
 */
#include "data/model/records/races/HeroInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"

static const ReplyKey GROUP_HERO_INFO_SET("group_hero_info_set", &QorServerModel::group_hero_info_set);
static const ReplyKey HERO_INFO("hero_info", &QorServerModel::hero_info);

namespace ServerDatas {

void GroupHeroInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, nickname, start_stage, clear_stage, gauge, rank, created, updated,
           img_url, parlo_member_id, tz, lang);
}

int GroupHeroInfo::ClearCount() const { return ExtensionMethod::IntValue(clear_stage); }

// Rank "0" with clear_stage "3" gives true; rank "2", or nothing cleared, gives false.
bool HeroInfo::IsRewardable() const { return ExtensionMethod::IntValue(rank) == 0 && ClearCount() > 0; }

bool HeroInfo::IsCheckServerModel(int subevent_id) {
    // The test for null has to stay first, as the other two read the entry. An entry left from
    // another run counts as none.
    const auto& mine = ServerModel::Instance().hero_info;
    return !mine || ExtensionMethod::IntValue(mine->start_stage) == 0 ||
           ExtensionMethod::IntValue(mine->race_id) != subevent_id;
}

}  // namespace ServerDatas

/*
 * Ties four reply keys of the coffee cave to the model: the player's own state, one coffee, a list
 * of them, and the members of the group. Each record lists its fields here.
 */
#include "data/model/records/races/CoffeeInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey COFFEE_INFO("coffee_info", &QorServerModel::coffee_info);
static const ReplyKey COFFEE("coffee", &QorServerModel::coffee);
static const ReplyKey COFFEE_LIST("coffee_list", &QorServerModel::coffee_list);
static const ReplyKey GROUP_COFFEE_INFO_SET("group_coffee_info_set", &QorServerModel::group_coffee_info_set);

namespace ServerDatas {

void CoffeeInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, score, bean, mug, wash_start, rank, tuto_clear, updated, game);
}

void Coffee::Describe(Fields& field) { FIELDS(field, id); }

void GroupCoffeeInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, score, nickname, img_url, tz, parlo_member_id, lang, updated);
}

// The score is kept as text, so it is turned into a number for comparing members: "120" gives 120.
int GroupCoffeeInfo::Points() const { return ExtensionMethod::IntValue(score); }

}  // namespace ServerDatas

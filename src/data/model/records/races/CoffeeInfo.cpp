#include "data/model/records/races/CoffeeInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey COFFEE_INFO("coffee_info", &QorServerModel::coffee_info);
static const ReplyKey COFFEE("coffee", &QorServerModel::coffee);
static const ReplyKey COFFEE_LIST("coffee_list", &QorServerModel::coffee_list);
static const ReplyKey GROUP_COFFEE_INFO_SET("group_coffee_info_set", &QorServerModel::group_coffee_info_set);

namespace ServerDatas {

void CoffeeInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("score", score);
    field("bean", bean);
    field("mug", mug);
    field("wash_start", wash_start);
    field("rank", rank);
    field("tuto_clear", tuto_clear);
    field("updated", updated);
}

void Coffee::Describe(Fields& field) { field("id", id); }

void GroupCoffeeInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("score", score);
    field("nickname", nickname);
    field("img_url", img_url);
    field("tz", tz);
    field("parlo_member_id", parlo_member_id);
    field("lang", lang);
    field("updated", updated);
}

}  // namespace ServerDatas

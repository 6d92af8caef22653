#include "data/model/records/account/ParloRecords.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PARLO_FRIEND_LIST("parlo_friend_list", &QorServerModel::parlo_friend_list);
static const ReplyKey PARLO_FRIEND_RESULT("parlo_friend_result", &QorServerModel::parlo_friend_result);
static const ReplyKey PARLO_MEMBER_INFO("parlo_member_info", &QorServerModel::parlo_member_info);
static const ReplyKey PARLO_MEMBER_INFO_SET("parlo_member_info_set", &QorServerModel::parlo_member_info_set);
static const ReplyKey PARLO_RESULT("parlo_result", &QorServerModel::parlo_result);
static const ReplyKey PARLO_USER_ATTR("parlo_user_attr", &QorServerModel::parlo_user_attr);

namespace ServerDatas {

void ParloFriend::Describe(Fields& field) {
    field("nickname", nickname);
    field("nickname_no", nickname_no);
    field("world_id", world_id);
    field("channel_id", channel_id);
    field("profile_img_url", profile_img_url);
}

void ParloFriendResult::Describe(Fields& field) {
    field("code", code);
    field("msg", msg);
    field("friend_total_count", friend_total_count);
}

void ParloMemberInfo::Describe(Fields& field) {
    field("member_no", member_no);
    field("country_cd", country_cd);
    field("language_cd", language_cd);
    field("timezone", timezone);
    field("utc_offset", utc_offset);
}

void ParloResult::Describe(Fields& field) {
    field("code", code);
    field("msg", msg);
}

void ParloUserAttr::Describe(Fields& field) {
    field("coin", coin);
    field("cash", cash);
    field("parlo_cash_buy", parlo_cash_buy);
    field("parlo_cash_free", parlo_cash_free);
    field("heart", heart);
    field("heart_last_changed", heart_last_changed);
    field("level", level);
    field("exp", exp);
    field("star", star);
    field("win", win);
    field("lose", lose);
    field("tie", tie);
    field("pay_count", pay_count);
    field("pay_total", pay_total);
    field("last_paid", last_paid);
    field("tz", tz);
    field("updated", updated);
}

}  // namespace ServerDatas

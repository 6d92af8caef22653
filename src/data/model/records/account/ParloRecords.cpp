/*
 * Gives six reply keys a place in the model for what the publishing platform tells of friends,
 * members, results and possessions, and lists the fields of the five record types.
 */
#include "data/model/records/account/ParloRecords.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PARLO_FRIEND_LIST("parlo_friend_list", &QorServerModel::parlo_friend_list);
static const ReplyKey PARLO_FRIEND_RESULT("parlo_friend_result", &QorServerModel::parlo_friend_result);
static const ReplyKey PARLO_MEMBER_INFO("parlo_member_info", &QorServerModel::parlo_member_info);
static const ReplyKey PARLO_MEMBER_INFO_SET("parlo_member_info_set", &QorServerModel::parlo_member_info_set);
static const ReplyKey PARLO_RESULT("parlo_result", &QorServerModel::parlo_result);
static const ReplyKey PARLO_USER_ATTR("parlo_user_attr", &QorServerModel::parlo_user_attr);

namespace ServerDatas {

// The same fields as in ParloCharacterInfo, but nickname_no is a text here and a 64-bit number
// there.
void ParloFriend::Describe(Fields& field) {
    FIELDS(field, nickname, nickname_no, world_id, channel_id, profile_img_url);
}

void ParloFriendResult::Describe(Fields& field) { FIELDS(field, code, msg, friend_total_count); }

void ParloMemberInfo::Describe(Fields& field) {
    FIELDS(field, member_no, country_cd, language_cd, timezone, utc_offset);
}

void ParloResult::Describe(Fields& field) { FIELDS(field, code, msg); }

// The two parlo_cash amounts are listed like any other field here, while UserAttr marks them
// ONLY_CACHED and holds them as numbers.
void ParloUserAttr::Describe(Fields& field) {
    FIELDS(field, coin, cash, parlo_cash_buy, parlo_cash_free, heart, heart_last_changed, level, exp, star, win, lose,
           tie, pay_count, pay_total, last_paid, tz, updated);
}

}  // namespace ServerDatas

/*
 * Describes a player whom the server knows already in four parts: account, possessions, items and
 * stage. Each has a reply key and a place in the model of its own, apart from user_info, user_attr
 * and stage_info.
 */
#include "data/model/records/account/ExistUser.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EXIST_USER("exist_user", &QorServerModel::exist_user);
static const ReplyKey EXIST_ATTR("exist_attr", &QorServerModel::exist_attr);
static const ReplyKey EXIST_ITEM_SET("exist_item_set", &QorServerModel::exist_item_set);
static const ReplyKey EXIST_STAGE("exist_stage", &QorServerModel::exist_stage);

namespace ServerDatas {

void ExistUser::Describe(Fields& field) { FIELDS(field, platform_id, id, device_id, status, created); }

// coin, cash, heart and tie are texts here, while UserAttr holds them as numbers.
void ExistAttr::Describe(Fields& field) {
    FIELDS(field, coin, heart, heart_last_changed, level, exp, win, lose, tie, play_count, pay_total, last_paid,
           updated, cash);
}

void ExistItem::Describe(Fields& field) { FIELDS(field, count, item_id); }

void ExistStage::Describe(Fields& field) { FIELDS(field, current_stage, current_episode); }

}  // namespace ServerDatas

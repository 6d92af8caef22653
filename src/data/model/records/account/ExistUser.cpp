#include "data/model/records/account/ExistUser.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EXIST_USER("exist_user", &QorServerModel::exist_user);
static const ReplyKey EXIST_ATTR("exist_attr", &QorServerModel::exist_attr);
static const ReplyKey EXIST_ITEM_SET("exist_item_set", &QorServerModel::exist_item_set);
static const ReplyKey EXIST_STAGE("exist_stage", &QorServerModel::exist_stage);

namespace ServerDatas {

void ExistUser::Describe(Fields& field) {
    field("platform_id", platform_id);
    field("id", id);
    field("device_id", device_id);
    field("status", status);
    field("created", created);
}

void ExistAttr::Describe(Fields& field) {
    field("coin", coin);
    field("heart", heart);
    field("heart_last_changed", heart_last_changed);
    field("level", level);
    field("exp", exp);
    field("win", win);
    field("lose", lose);
    field("tie", tie);
    field("play_count", play_count);
    field("pay_total", pay_total);
    field("last_paid", last_paid);
    field("updated", updated);
    field("cash", cash);
}

void ExistItem::Describe(Fields& field) {
    field("count", count);
    field("item_id", item_id);
}

void ExistStage::Describe(Fields& field) {
    field("current_stage", current_stage);
    field("current_episode", current_episode);
}

}  // namespace ServerDatas

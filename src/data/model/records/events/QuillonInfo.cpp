#include "data/model/records/events/QuillonInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey QUILLON_INFO("quillon_info", &QorServerModel::quillon_info);

void ServerDatas::QuillonInfo::Describe(Fields& field) {
    field("user_id", user_id);
    field("race_id", race_id);
    field("tier", tier);
    field("gauge", gauge);
    field("free_change_ticket", free_change_ticket);
    field("finish_reward", finish_reward);
    field("time_zone", time_zone);
    field("created", created);
    field("updated", updated);
}

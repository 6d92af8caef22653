#include "data/model/records/world/EventWorldInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EVENT_WORLD_INFO("event_world_info", &QorServerModel::event_world_info);
static const ReplyKey EVENT_WORLD_REWARD_SET("event_world_reward_set", &QorServerModel::event_world_reward_set);

namespace ServerDatas {

void EventWorldInfo::Describe(Fields& field) {
    field("user_id", user_id);
    field("event_id", event_id);
    field("race_id", race_id);
    field("point", point);
    field("total_point", total_point);
    field("created", created);
    field("updated", updated);
}

void EventWorldReward::Describe(Fields& field) { field("id", id); }

}  // namespace ServerDatas

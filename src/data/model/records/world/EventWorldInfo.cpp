/*
 * Ties the event world's points and its rewards to separate reply keys. Every field is text,
 * points included, and a reward consists of its id alone.
 */
#include "data/model/records/world/EventWorldInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EVENT_WORLD_INFO("event_world_info", &QorServerModel::event_world_info);
static const ReplyKey EVENT_WORLD_REWARD_SET("event_world_reward_set", &QorServerModel::event_world_reward_set);

namespace ServerDatas {

void EventWorldInfo::Describe(Fields& field) {
    FIELDS(field, user_id, event_id, race_id, point, total_point, created, updated);
}

void EventWorldReward::Describe(Fields& field) { FIELDS(field, id); }

}  // namespace ServerDatas

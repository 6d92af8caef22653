/*
 * Ties the reply key quillon_info to the player's round of Quillon's quests and lists its fields.
 */
#include "data/model/records/events/QuillonInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey QUILLON_INFO("quillon_info", &QorServerModel::quillon_info);

void ServerDatas::QuillonInfo::Describe(Fields& field) {
    FIELDS(field, user_id, race_id, tier, gauge, free_change_ticket, finish_reward, time_zone, created, updated);
}

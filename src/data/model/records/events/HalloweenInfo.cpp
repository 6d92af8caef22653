/*
 * Ties the reply key halloween_info to the player's pumpkin record and lists its fields, all
 * texts.
 */
#include "data/model/records/events/HalloweenInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey HALLOWEEN_INFO("halloween_info", &QorServerModel::halloween_info);

namespace ServerDatas {

void HalloweenInfo::Describe(Fields& field) { FIELDS(field, race_id, user_id, pumpkin, created, updated); }

}  // namespace ServerDatas

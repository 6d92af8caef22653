#include "data/model/records/events/HalloweenInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey HALLOWEEN_INFO("halloween_info", &QorServerModel::halloween_info);

namespace ServerDatas {

void HalloweenInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("user_id", user_id);
    field("pumpkin", pumpkin);
    field("created", created);
    field("updated", updated);
}

}  // namespace ServerDatas

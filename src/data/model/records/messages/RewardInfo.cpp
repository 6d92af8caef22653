#include "data/model/records/messages/RewardInfo.h"

#include "engine/values/Fields.h"

namespace ServerDatas {

void RewardInfo::Describe(Fields& field) {
    field("id", id);
    field("rv_date", rv_date);
    field("data", data);
}

}  // namespace ServerDatas

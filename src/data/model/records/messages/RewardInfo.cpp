/*
 * Lists the three text fields of a reward that was taken.
 */
#include "data/model/records/messages/RewardInfo.h"

#include "engine/values/Fields.h"

namespace ServerDatas {

void RewardInfo::Describe(Fields& field) { FIELDS(field, id, rv_date, data); }

}  // namespace ServerDatas

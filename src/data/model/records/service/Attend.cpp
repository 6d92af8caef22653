/*
 * Ties the reply keys attend and attend_set to the model; both use the one list of fields.
 */
#include "data/model/records/service/Attend.h"

#include "data/model/ReplyKey.h"

static const ReplyKey ATTEND("attend", &QorServerModel::attend);
static const ReplyKey ATTEND_SET("attend_set", &QorServerModel::attend_set);

namespace ServerDatas {

void Attend::Describe(Fields& field) { FIELDS(field, last, times, start); }

}  // namespace ServerDatas

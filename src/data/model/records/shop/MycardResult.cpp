/*
 * Ties the reply key "mycard_result" to its model member and names the record's two text fields.
 */
#include "data/model/records/shop/MycardResult.h"

#include "data/model/ReplyKey.h"

static const ReplyKey MYCARD_RESULT("mycard_result", &QorServerModel::mycard_result);

namespace ServerDatas {

void MycardResult::Describe(Fields& field) { FIELDS(field, result, success); }

}  // namespace ServerDatas

#include "data/model/records/service/Todo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey TODO("todo", &QorServerModel::todo);

namespace ServerDatas {

void Todo::Describe(Fields& field) { FIELDS(field, id, title, data); }

}  // namespace ServerDatas

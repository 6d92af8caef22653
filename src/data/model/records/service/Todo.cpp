#include "data/model/records/service/Todo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey TODO("todo", &QorServerModel::todo);

namespace ServerDatas {

void Todo::Describe(Fields& field) {
    field("id", id);
    field("title", title);
    field("data", data);
}

}  // namespace ServerDatas

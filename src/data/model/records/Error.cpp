#include "data/model/records/Error.h"

#include "engine/values/Fields.h"

void ServerDatas::Error::Describe(Fields& field) {
    field("code", code);
    field("msg", msg);
    field("data", data);
    field("api", api);
}

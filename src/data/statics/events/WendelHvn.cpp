#include "data/statics/events/WendelHvn.h"

#include "data/statics/TableReader.h"

static const bool readsWendelHvn = TableReader::Add("wendel_hvn", &StaticTables::wendel_hvn);

namespace ServerStatics {

void WendelHvn::Describe(Fields& field) {
    field("id", id);
    field("group", group);
    field("group_limit", group_limit);
    field("item_ids", item_ids);
    field("percentage", percentage);
}

}  // namespace ServerStatics

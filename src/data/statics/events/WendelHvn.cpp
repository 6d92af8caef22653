/*
 * Registers the wendel_hvn table and names the fields of its rows, without interpreting them.
 */
#include "data/statics/events/WendelHvn.h"

#include "data/statics/TableReader.h"

static const bool readsWendelHvn = TableReader::Add("wendel_hvn", &StaticTables::wendel_hvn);

namespace ServerStatics {

void WendelHvn::Describe(Fields& field) { FIELDS(field, id, group, group_limit, item_ids, percentage); }

}  // namespace ServerStatics

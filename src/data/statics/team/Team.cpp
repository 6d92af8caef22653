/*
 * Registers the table "team" during static initialization and names its key and value.
 */
#include "data/statics/team/Team.h"

#include "data/statics/TableReader.h"

static const bool readsTeam = TableReader::Add("team", &StaticTables::team);

namespace ServerStatics {

void Team::Describe(Fields& field) { FIELDS(field, key, value); }

}  // namespace ServerStatics

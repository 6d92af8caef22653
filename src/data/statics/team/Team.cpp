#include "data/statics/team/Team.h"

#include "data/statics/TableReader.h"

static const bool readsTeam = TableReader::Add("team", &StaticTables::team);

namespace ServerStatics {

void Team::Describe(Fields& field) {
    field("key", key);
    field("value", value);
}

}  // namespace ServerStatics

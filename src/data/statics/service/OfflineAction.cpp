#include "data/statics/service/OfflineAction.h"

#include "data/statics/TableReader.h"

static const bool readsOfflineAction = TableReader::Add("offline_action", &StaticTables::offline_action);

namespace ServerStatics {

void OfflineAction::Describe(Fields& field) {
    field("id", id);
    field("action_type", action_type);
    field("type", type);
    field("min", min);
    field("max", max);
}

}  // namespace ServerStatics

/*
 * Registers the table "offline_action" during static initialization and names the five fields that
 * a row is made of.
 */
#include "data/statics/service/OfflineAction.h"

#include "data/statics/TableReader.h"

static const bool readsOfflineAction = TableReader::Add("offline_action", &StaticTables::offline_action);

namespace ServerStatics {

void OfflineAction::Describe(Fields& field) { FIELDS(field, id, action_type, type, min, max); }

}  // namespace ServerStatics

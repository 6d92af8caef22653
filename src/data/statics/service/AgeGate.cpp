/*
 * Registers the table "age_gate" during static initialization and names its key and value.
 */
#include "data/statics/service/AgeGate.h"

#include "data/statics/TableReader.h"

static const bool readsAgeGate = TableReader::Add("age_gate", &StaticTables::age_gate);

namespace ServerStatics {

void AgeGate::Describe(Fields& field) { FIELDS(field, key, value); }

}  // namespace ServerStatics

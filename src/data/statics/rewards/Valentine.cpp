/*
 * Registers the table "valentine" with TableReader during static initialization and names the
 * fields of a step.
 */
#include "data/statics/rewards/Valentine.h"

#include "data/statics/TableReader.h"

static const bool readsValentine = TableReader::Add("valentine", &StaticTables::valentine);

namespace ServerStatics {

void Valentine::Describe(Fields& field) { FIELDS(field, id, index, race_id, price, item_ids, cam_pos); }

}  // namespace ServerStatics

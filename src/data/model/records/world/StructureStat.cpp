/*
 * Ties the reply key "structure_stat_set" to the server model's member of that name, and lists a
 * record's serialized fields.
 */
#include "data/model/records/world/StructureStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey STRUCTURE_STAT_SET("structure_stat_set", &QorServerModel::structure_stat_set);

namespace ServerDatas {

void StructureStat::Describe(Fields& field) {
    FIELDS(field, id, current_skin, status, tm, enable, world_id, animation);
}

}  // namespace ServerDatas

#include "data/model/records/world/StructureStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey STRUCTURE_STAT_SET("structure_stat_set", &QorServerModel::structure_stat_set);

namespace ServerDatas {

void StructureStat::Describe(Fields& field) {
    field("id", id);
    field("current_skin", current_skin);
    field("status", status);
    field("tm", tm);
    field("enable", enable);
    field("world_id", world_id);
    field("animation", animation);
}

}  // namespace ServerDatas

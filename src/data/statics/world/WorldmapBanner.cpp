#include "data/statics/world/WorldmapBanner.h"

#include "data/statics/TableReader.h"

static const bool readsWorldmapBanner = TableReader::Add("worldmap_banner", &StaticTables::worldmap_banner);

namespace ServerStatics {

void WorldmapBanner::Describe(Fields& field) {
    field("id", id);
    field("side", side);
    field("order", order);
    field("spine_resource", spine_resource);
}

}  // namespace ServerStatics

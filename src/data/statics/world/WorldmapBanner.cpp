/*
 * Registers the worldmap_banner table with the reader before the program's main work and binds
 * each row's columns to fields.
 */
#include "data/statics/world/WorldmapBanner.h"

#include "data/statics/TableReader.h"

static const bool readsWorldmapBanner = TableReader::Add("worldmap_banner", &StaticTables::worldmap_banner);

namespace ServerStatics {

void WorldmapBanner::Describe(Fields& field) { FIELDS(field, id, side, order, spine_resource); }

}  // namespace ServerStatics

#include "data/statics/world/WorldStructure.h"

#include "data/statics/TableReader.h"

static const bool readsWorldStructure = TableReader::Add("world_structure", &StaticTables::world_structure);
static const bool readsEventStructure = TableReader::Add("event_structure", &StaticTables::event_structure);

namespace ServerStatics {

void WorldStructure::Describe(Fields& field) {
    field("id", id);
    field("world_id", world_id);
    field("type", _type);
    field("name", name);
    field("resource_name", resource_name);
    field("selection_group_id", selection_group_id);
    field("group_sort_order", group_sort_order);
    field("default_animation_name", default_animation_name);
    field("enable_from_start", enable_from_start);
}

WorldStructure::EType WorldStructure::type() const { return FindEnumLoosely<EType>(_type).value_or(EType::None); }

WorldStructure& WorldStructure::ConvertEventStructureToWorldStructure(WorldStructure& structure,
                                                                      const EventStructure& ofEvent) {
    structure = ofEvent;
    structure._type = NameOf(ofEvent.type());
    return structure;
}

}  // namespace ServerStatics

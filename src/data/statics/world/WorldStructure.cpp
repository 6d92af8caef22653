/*
 * Reads the structures of the world map and those of event worlds from two tables that share one
 * column list. The type is stored as text and looked up at each call of type().
 */
#include "data/statics/world/WorldStructure.h"

#include "data/statics/TableReader.h"

static const bool readsWorldStructure = TableReader::Add("world_structure", &StaticTables::world_structure);
static const bool readsEventStructure = TableReader::Add("event_structure", &StaticTables::event_structure);

namespace ServerStatics {

void WorldStructure::Describe(Fields& field) {
    FIELDS(field, id, world_id, _type, name, resource_name, selection_group_id, group_sort_order,
           default_animation_name, enable_from_start);
}

// A text that matches no member counts as None.
WorldStructure::EType WorldStructure::type() const { return FindEnumLoosely<EType>(_type).value_or(EType::None); }

WorldStructure& WorldStructure::ConvertEventStructureToWorldStructure(WorldStructure& structure,
                                                                      const EventStructure& ofEvent) {
    // Overwrites the whole structure, which loses nothing of the event's row as EventStructure
    // adds no members. The type text is then replaced by the enum's own name for it.
    structure = ofEvent;
    structure._type = NameOf(ofEvent.type());
    return structure;
}

}  // namespace ServerStatics

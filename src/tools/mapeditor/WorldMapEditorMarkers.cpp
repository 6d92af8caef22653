/*
 * Registers the marker classes as components. Only the tile maker describes fields of its own, its
 * brush image and scale; the other classes add no data to their bases, so the class of a marker is
 * all that it says.
 */
#include "tools/mapeditor/WorldMapEditorMarkers.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(WorldMapEditorCarpet);
COMPONENT(WorldMapEditorEnvCarpet);
COMPONENT(WorldMapEditorEnvStructure);
COMPONENT(WorldMapEditorStructure);
COMPONENT(WorldMapEditorActivityPosition);
COMPONENT(WorldMapEditorAnimal);
COMPONENT(WorldMapEditorArea);
COMPONENT(WorldMapEditorCharacterRespawnArea);
COMPONENT(WorldMapEditorGroup);
COMPONENT(WorldMapEditorTileGroup);
COMPONENT(WorldMapEditorTileTransform);
COMPONENT(WorldMapEditorTileCover);
COMPONENT(WorldMapEditorTileMaker);
COMPONENT(WorldMapEditorMenu);

void WorldMapEditorTileMaker::Describe(Fields& field) { FIELDS(field, brushImage, brushScale); }

#pragma once

#include "core/objects/Singleton.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/EnumNames.h"

// Marks on the objects of a scene in which a map is edited outside the game: they say what an object stands for, and do
// nothing by themselves.

class BaseWorldMapEditorContainer : public Component {};
class WorldMapEditorCarpet : public BaseWorldMapEditorContainer {};
class WorldMapEditorEnvCarpet : public BaseWorldMapEditorContainer {};
class WorldMapEditorEnvStructure : public BaseWorldMapEditorContainer {};
class WorldMapEditorStructure : public BaseWorldMapEditorContainer {};

class WorldMapEditorActivityPosition : public Component {};
class WorldMapEditorAnimal : public Component {};
class WorldMapEditorArea : public Component {};
class WorldMapEditorCharacterRespawnArea : public Component {};
class WorldMapEditorGroup : public Component {};
class WorldMapEditorTileGroup : public Component {};
class WorldMapEditorTileTransform : public Component {};
class WorldMapEditorTileCover : public WorldMapEditorTileTransform {};

class WorldMapEditorTileMaker : public Component {
public:
    void Describe(Fields& field) override;

    Ref<Sprite> brushImage;
    int brushScale = 1;
};

class WorldMapEditorMenu : public Singleton<WorldMapEditorMenu> {
public:
    enum class ELayerName {
        Tiles,
        TileCovers,
        Carpets,
        Structures,
        EnvStructures,
        EnvCarpets,
        Areas,
        CharacterRespawnAreas,
        Animals
    };
};

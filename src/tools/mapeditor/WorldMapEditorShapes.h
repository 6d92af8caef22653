#pragma once

#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/values/Json.h"
#include "world/TileIndexer.h"
#include "world/animals/EWalkingAnimal.h"

enum class ECharacterType;

// Shapes that are drawn over a map while it is edited, and what they leave in the map file.

// The corners of an area that counts while an object shows one of some animations.
class WorldMapEditorPolygon {
public:
    WorldMapEditorPolygon() = default;
    WorldMapEditorPolygon(std::string areaNames, std::vector<TileIndexer> indexList)
        : indexList(std::move(indexList)), _areaNames(std::move(areaNames)) {}

    bool visible() const { return _visible; }
    bool locked() const { return _locked; }
    bool drawable() const { return _visible && !_locked; }
    Color areaColor() const { return _areaColor; }
    const std::string& areaNames() const { return _areaNames; }
    Json ToJson() const;  // {"names": ["Idle_1"], "indexes": [{"x": "3", "y": "4"}]}

    std::vector<TileIndexer> indexList;

private:
    std::string _areaNames = "Idle_1";  // separated by commas
    bool _visible = true, _locked = false;
    Color _areaColor{1, 0, 0, 1};
};

class WorldMapEditorPolygonArea {
public:
    const std::vector<TileIndexer>& indexes() const { return _indexes; }
    bool visible() const { return _visible; }
    Color areaColor() const { return _areaColor; }
    const std::string& areaName() const { return _areaName; }

private:
    std::string _areaName = "Idle_1";
    std::vector<TileIndexer> _indexes;
    bool _visible = false;
    Color _areaColor{1, 0, 0, 1};
};

// Where an animal appears, and which way it heads.
class WorldMapEditorPolygonDirection {
public:
    WorldMapEditorPolygonDirection() = default;
    WorldMapEditorPolygonDirection(TileIndexer index, EWalkingAnimalDirection direction)
        : index(index), _direction(direction) {}

    bool visible() const { return _visible; }
    bool locked() const { return _locked; }
    bool drawable() const { return _visible && !_locked; }
    Color areaColor() const { return _areaColor; }
    EWalkingAnimalDirection direction() const { return _direction; }
    Json ToJson() const;  // {"index": {"x": "5", "y": "6"}, "direction": "2"}

    TileIndexer index;

private:
    bool _visible = true, _locked = false;
    Color _areaColor{1, 0, 0, 1};
    EWalkingAnimalDirection _direction = EWalkingAnimalDirection::NONE;
};

class WorldMapEditorRect {
public:
    struct TileRect {
        int x = 0, y = 0;
        unsigned width = 0, height = 0;
    };

    WorldMapEditorRect() = default;
    explicit WorldMapEditorRect(TileRect rect) : _rect(rect) {}

    int topIndex() const { return _rect.y + int(_rect.height); }
    int bottomIndex() const { return _rect.y; }
    int leftIndex() const { return _rect.x; }
    int rightIndex() const { return _rect.x + int(_rect.width); }

private:
    TileRect _rect;
};

// What a tap on an object opens while it shows one animation.
struct BaseWorldMapEditorContainerAnimationScriptPair {
    Json ToJson() const;

    std::string _popupName, _pictureName, _scriptName, _animationName;
    ECharacterType _withCharacterType{};
};

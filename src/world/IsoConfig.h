#pragma once

#include "engine/Isometric.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"

class Sprite;

// How large the cells of the world map are. The built-in file IsoConfig.json may give other values:
//
//   {"_isoAngle": 26.565, "_tileSize": {"x": 69, "y": 35}, "_basicTileSprite": "tile_plain"}
class IsoConfig {
public:
    static IsoConfig& Instance() { return Single<IsoConfig>(); }
    IsoConfig();
    void Reset();  // derives the snap size anew

    float ISO_ANGLE() const { return _isoAngle; }         // degrees
    Vector2 TILE_SIZE() const { return _tileSize; }       // of a cell's diamond, in world units
    float SNAP_SIZE_ON_ISO() const { return _snapSize; }  // a cell's edge in isometric space
    Ref<Sprite> BASIC_TILE_SPRITE() const { return _basicTileSprite; }

private:
    float _isoAngle = Isometric::DEFAULT_ANGLE;
    Vector2 _tileSize{69, 35};
    Ref<Sprite> _basicTileSprite;
    float _snapSize = 0;
};

#include "world/TilePlaces.h"

#include "engine/Isometric.h"
#include "engine/values/Numbers.h"
#include "world/IsoConfig.h"

Vector3 ExtensionMethod::ConvertToIsoPosition(Vector2 tile) {
    return Vector3(tile.x, 0, tile.y) * IsoConfig::Instance().SNAP_SIZE_ON_ISO();
}

Vector3 ExtensionMethod::ConvertToIsoPosition(TileIndexer tile) {
    return ConvertToIsoPosition(Vector2{float(tile.x), float(tile.y)});
}

TileIndexer ExtensionMethod::ConvertToIndex(Vector3 isoPosition) {
    return ConvertToIndex(Vector2{isoPosition.x, isoPosition.z} / IsoConfig::Instance().SNAP_SIZE_ON_ISO());
}

TileIndexer ExtensionMethod::ConvertToIndex(Vector2 tile) {
    return {Numbers::RoundToInt(tile.x), Numbers::RoundToInt(tile.y)};
}

Vector3 ExtensionMethod::ConvertToWorldPosition(TileIndexer tile, float height) {
    return Isometric::ToWorld(ConvertToIsoPosition(tile) + Vector3(0, height, 0));
}

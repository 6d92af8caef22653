#include "world/TilePlaces.h"

#include "engine/values/Numbers.h"
#include "world/IsoConfig.h"

Vector3 ExtensionMethod::ConvertToIsoPosition(Vector2 tile) {
    return {tile.x * IsoConfig::SNAP_SIZE_ON_ISO, 0, tile.y * IsoConfig::SNAP_SIZE_ON_ISO};
}

Vector3 ExtensionMethod::ConvertToIsoPosition(TileIndexer tile) {
    return ConvertToIsoPosition(Vector2(float(tile.x), float(tile.y)));
}

TileIndexer ExtensionMethod::ConvertToIndex(Vector3 isoPosition) {
    return ConvertToIndex(Vector2(isoPosition.x, isoPosition.z) / IsoConfig::SNAP_SIZE_ON_ISO);
}

TileIndexer ExtensionMethod::ConvertToIndex(Vector2 tile) {
    return {Numbers::RoundToInt(tile.x), Numbers::RoundToInt(tile.y)};
}

// The ground is seen from 30 degrees above, along a diagonal of its tiles.
Vector3 ExtensionMethod::ConvertToWorldPosition(TileIndexer tile, float height) {
    constexpr float DIAGONAL = 0.70710678f, SINE = 0.5f, COSINE = 0.8660254f;
    const Vector3 place = ConvertToIsoPosition(tile);
    return {(place.x - place.z) * DIAGONAL, (place.x + place.z) * DIAGONAL * SINE + height * COSINE};
}

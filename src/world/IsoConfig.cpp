#include "world/IsoConfig.h"

#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/values/Json.h"

IsoConfig::IsoConfig() {
    if (const auto text = Files::ReadContent("IsoConfig.json")) {
        const Json stored = Json::Parse(*text);
        if (const Json angle = stored["_isoAngle"]) _isoAngle = angle.AsFloat();
        if (const Json size = stored["_tileSize"]) _tileSize = {size["x"].AsFloat(), size["y"].AsFloat()};
        if (const Json sprite = stored["_basicTileSprite"]) _basicTileSprite = Resources::Load<Sprite>(sprite.View());
    }
    Reset();
}

void IsoConfig::Reset() { _snapSize = _tileSize.x / 1.4142135f; }

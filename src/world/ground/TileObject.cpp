#include "world/ground/TileObject.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/IsoTransform.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(TileObject);

void TileObject::Describe(Fields& field) { FIELDS(field, _image); }

void TileObject::Init(EWorldObjectType inType, std::string id) {
    _type = inType;
    _id = std::move(id);
}

void TileObject::Init(Ref<WorldObjectManager> /*manager*/, EWorldObjectType inType, std::string id) {
    Init(inType, std::move(id));
}

void TileObject::SetSprite(std::string_view path) {
    if (path.empty()) return SetSprite(Ref<Sprite>());
    if (const auto sprite =
            WorldMapAssetBundleManager::GetObject<Sprite>(AssetbundleUrlExtension::GetPath("tiles"), path))
        SetSprite(sprite);
    else Log::Error(Text::Format("[Tile] {0}이 존재하지 않습니다.", path));
}

void TileObject::SetSprite(Ref<Sprite> sprite) {
    _image->sortingOrder = GameConfig::WORLD_LAYER_TILE;
    _image->sprite = sprite;
}

void TileObject::SetActive(bool b) {
    if (_image) _image->SetEnabled(b);
    if (const auto place = isoTransform()) place->SetEnabled(b);
}

Ref<IsoTransform> TileObject::isoTransform() const { return GetComponent<IsoTransform>(); }

Ref<SpriteRenderer> TileObject::Image() const { return GameConfig::EVENT_EDITOR ? _image : nullptr; }

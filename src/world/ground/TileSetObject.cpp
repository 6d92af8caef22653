#include "world/ground/TileSetObject.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/map/GridNode.h"
#include "world/map/Tile.h"

namespace {

COMPONENT(TileSetObject);

// Most blocks are off the screen, and their corners need not be looked at.
class TileBlockMesh : public MeshRenderer {
public:
    Rect bounds;

    void Draw(DrawList& list) override {
        const auto seen = list.ClipWithin(list.WholePicture(), transform->ToWorld(), bounds);
        if (seen.left < seen.right && seen.top < seen.bottom) MeshRenderer::Draw(list);
    }
};

Rect BoundsOfCorners(std::span<const MeshRenderer::Corner> corners) {
    if (corners.empty()) return {};
    Vector2 low = corners[0].position, high = low;
    for (const MeshRenderer::Corner& corner : corners) {
        low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
        high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

void TileSetObject::Describe(Fields& field) { FIELDS(field, _matTile, _matTileCover); }

Routine TileSetObject::GenerateTileSet(std::function<void(bool)> onSuccess, std::vector<const GridNode*> tileList,
                                       bool isTileCover) {
    using namespace GameConfig;
    Sheet sheet{
        AssetbundleUrlExtension::GetPath(isTileCover ? "tile_cover" : GetAssetBundlePath(EAssetBundlePath::tile)),
        isTileCover ? _matTileCover : _matTile, isTileCover ? WORLD_LAYER_TILE_COVER : WORLD_LAYER_TILE};
    OrderedMap<int, std::vector<const GridNode*>> blocks;
    for (const GridNode* node : tileList)
        blocks[node->gridX / SEP_X * KEYS_OF_A_COLUMN + node->gridY / SEP_Y].push_back(node);
    for (const auto& [key, nodes] : blocks) BuildBlock(key, nodes, sheet);

    co_await NextFrame();
    if (onSuccess) onSuccess(true);
}

void TileSetObject::BuildBlock(int key, std::span<const GridNode* const> nodes, Sheet& sheet) {
    const auto mesh = GameObject::Create(Text::From(key), transform)->AddComponent<TileBlockMesh>();
    mesh->material = sheet.material;
    mesh->sortingOrder = sheet.sortingOrder;
    for (const GridNode* node : nodes) {
        if (!node->tile || ExtensionMethod::IsNullOrEmpty(node->tile->Name)) continue;
        if (const Ref<Sprite> sprite = SpriteOf(sheet, node->tile->Name))
            mesh->AddSprite(*sprite, ExtensionMethod::ConvertToWorldPosition({node->gridX, node->gridY}));
        else Log::Error(Text::Format("[Tile] {0}이 존재하지 않습니다.", node->tile->Name));
    }
    mesh->bounds = BoundsOfCorners(mesh->corners);
    _tileObjectList.push_back({mesh->bounds, mesh});
}

Ref<Sprite> TileSetObject::SpriteOf(Sheet& sheet, const std::string& name) {
    if (const Ref<Sprite>* known = sheet.sprites.Find(name)) return *known;
    const auto sprite = WorldMapAssetBundleManager::GetObject<Sprite>(sheet.bundle, name);
    if (sprite && sheet.material) sheet.material->texture = sprite->GetTexture();
    return sheet.sprites.Set(name, sprite);
}

void TileSetObject::CreateTileCoverParticle(std::function<void()> callback, Ref<Transform> particleParent,
                                            std::string_view structureName) {
    if (!_matTileCover || !particleParent) return;
    // The effect has a timer of its own, because the next skin may cut this fade short.
    if (const auto effect = Template::Load(Text::Format("{0}{1}", PARTICLE_PATH, structureName)))
        GameObject::Destroy(effect->Instantiate(particleParent.Get()), FADE_DELAY + FADE_SECONDS);

    Tween::Kill(*_matTileCover);
    _matTileCover->color = Color().WithAlpha(0);
    Tween::Fade(*_matTileCover, 1, FADE_SECONDS).Delay(FADE_DELAY).OnComplete(std::move(callback));
}

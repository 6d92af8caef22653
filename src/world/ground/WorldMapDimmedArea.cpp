#include "world/ground/WorldMapDimmedArea.h"

#include "core/GameConfig.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/IsoConfig.h"
#include "world/TilePlaces.h"
#include "world/ground/BlackAreaGenerater.h"
#include "world/map/MapData.h"
#include "world/map/WorldGrid.h"

COMPONENT(WorldMapDimmedArea);

void WorldMapDimmedArea::Describe(Fields& field) {
    FIELDS(field, _body, _mesh, _meshRenderer, _fillMaterial, _gradientMaterial);
}

void WorldMapDimmedArea::Awake() {
    _meshRenderer->material = _fillMaterial;
    _meshRenderer->sortingOrder = GameConfig::WORLD_LAYER_DIMMED;
}

void WorldMapDimmedArea::GenerateDimmedArea(const MapData& inMapData, const WorldGrid& inGrid) {
    const auto [width, height] = inMapData.MapSize();
    std::vector<int> closed(std::size_t(width) * height);
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < height; ++y) {
            const GridNode* node = inGrid.Get(x, y);
            const Tile* tile = inMapData.BaseTiles().Get(x, y);
            closed[x + width * (height - 1 - y)] = node && tile && !node->isOpenArea && !tile->Name.empty();
        }
    }

    const float snap = IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    auto mesh = BlackAreaGenerater::GetMesh(width, height, closed, snap, GRADIENT_WEIGHT);
    _meshRenderer->corners = std::move(mesh.corners);
    _meshRenderer->triangles = std::move(mesh.fill);
    _meshRenderer->moreParts = {{std::move(mesh.gradient), _gradientMaterial}};

    const Vector3 halfTileDown{0, -0.5f * float(GameConfig::TILE_HEIGHT)};
    _body->SetLocalScale({1, 0.5f, 1});
    _body->SetPosition(ExtensionMethod::ConvertToWorldPosition({0, height}) + halfTileDown);
    _mesh->SetLocalRotation(45);
}

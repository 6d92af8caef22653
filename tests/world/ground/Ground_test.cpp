#include "engine/drawing/MeshRenderer.h"
#include "engine/values/Random.h"
#include "world/WorldScene.h"
#include "world/ground/BlackAreaGenerater.h"
#include "world/ground/TileSetObject.h"
#include "world/map/GridNode.h"
#include "world/map/Tile.h"

namespace {

class TileSets : public WorldScene {
protected:
    Ref<TileSetObject> Generate(const std::vector<Tile>& tiles, bool isCover) {
        std::vector<GridNode> nodes;
        for (const Tile& tile : tiles) nodes.emplace_back(true, Vector3(), tile.Index.x, tile.Index.y, 0).tile = &tile;
        std::vector<const GridNode*> list;
        for (const GridNode& node : nodes) list.push_back(&node);
        const auto set = Template::Load("Prefabs/WorldMap/TileSet")->Instantiate<TileSetObject>();
        bool isDone = false;
        set->StartRoutine(set->GenerateTileSet([&](bool isWell) { isDone = isWell; }, list, isCover));
        EXPECT_TRUE(WaitUntil([&] { return isDone; }));
        return set;
    }
};

TEST_F(TileSets, AreBlocksOfTenByTenWithGapsForMissingTiles) {
    const auto set = Generate(
        {{10, 9, "tile_path"}, {9, 9, "tile_path"}, {0, 0, "tile_soil"}, {1, 0, "None"}, {0, 10, "tile_lava"}}, false);
    std::string blocks;
    for (const auto& [area, mesh] : set->Blocks())
        blocks += mesh->gameObject->name + ":" + std::to_string(mesh->corners.size()) + " ";
    EXPECT_EQ(blocks, "10000:4 0:8 1:0 ");
    EXPECT_NEAR(set->Blocks()[1].AreaRect.Top(), 9 * 34.5 + 18, 0.1);
    AllowMissing("tile_lava");
    ExpectLog(ELog::ERROR, "[Tile] tile_lava이 존재하지 않습니다.");
}

TEST_F(TileSets, ACoverFadesInAndLeavesNoEffectBehind) {
    const auto cover = Generate({{0, 0, "cover_mosaic"}}, true);
    const auto material = cover->Blocks()[0].TileMesh->material;
    const auto parent = GameObject::Create();
    bool isDone = false;
    cover->CreateTileCoverParticle({}, parent->transform, "PAVING_1");
    Wait(0.5);
    cover->CreateTileCoverParticle([&] { isDone = true; }, parent->transform, "PAVING_3");
    Wait(0.15);
    EXPECT_EQ(material->color.a, 0);
    EXPECT_EQ(parent->transform->ChildCount(), 2);
    Wait(1.2);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(material->color.a, 1);
    EXPECT_EQ(parent->transform->ChildCount(), 0);
}

// Summed over all triangles at a point, so that an overlap shows as more than 1.
float DarknessAt(const BlackAreaGenerater::Mesh& mesh, Vector2 point) {
    const auto cross = [](Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; };
    float darkness = 0;
    for (const auto& triangles : {mesh.fill, mesh.gradient}) {
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const auto corner = [&](int n) { return mesh.corners[triangles[i + n % 3]]; };
            const auto way = [&](int n) { return Vector2(corner(n).position) - point; };
            const float area = cross(way(1) - way(0), way(2) - way(0));
            float here = 0;
            bool isInside = area != 0;
            for (int n = 0; n < 3 && isInside; ++n) {
                const float share = cross(way(n + 1), way(n + 2)) / area;
                isInside = share > 0;
                here += share * corner(n).color.a;
            }
            if (isInside) darkness += here;
        }
    }
    return darkness;
}

TEST(Darkness, CoversClosedCellsOnceAndOpenOnesNever) {
    constexpr int WIDTH = 7, HEIGHT = 5;
    RandomSource random(3);
    for (const int closedOfTen : {0, 2, 5, 5, 8, 9, 10}) {
        std::vector<int> data;
        for (int i = 0; i < WIDTH * HEIGHT; ++i) data.push_back(random.Int(0, 10) < closedOfTen);
        const auto mesh = BlackAreaGenerater::GetMesh(WIDTH, HEIGHT, data, 10, 0.48f);
        for (int i = 0; i < WIDTH * HEIGHT; ++i) {
            const Vector2 middle{float(i % WIDTH) * 10 + 5.03f, float(i / WIDTH) * -10 - 5.07f};
            EXPECT_NEAR(DarknessAt(mesh, middle), data[i], 0.001) << closedOfTen << ", cell " << i;
            const float between = DarknessAt(mesh, middle + Vector2{random.Float(-4.9, 4.9), random.Float(-4.9, 4.9)});
            EXPECT_LE(between, 1.001);
            if (closedOfTen == 10) EXPECT_NEAR(between, 1, 0.001) << "solid up to the rim";
        }
    }
    const auto half = BlackAreaGenerater::GetMesh(2, 1, std::vector{1, 0}, 10, 0.48f);
    EXPECT_NEAR(DarknessAt(half, {10, -3}), 0.5, 0.001) << "on the border";
}

}  // namespace

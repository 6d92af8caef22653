#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/values/OrderedMap.h"

class Material;
class MeshRenderer;
class Sprite;
struct GridNode;

// The ground of the map, or one cover that lies on it, as a few meshes of 10 x 10 cells. All its tiles have to be on
// one sheet. All grounds share one material, and all covers another.
class TileSetObject : public QORBehaviour {
public:
    static constexpr int SEP_X = 10, SEP_Y = 10;  // cells of a block
    static constexpr std::string_view PARTICLE_PATH = "Prefabs/Effects/TileCoverParticle/";

    struct TileObjectInfo {
        Rect AreaRect;
        Ref<MeshRenderer> TileMesh;
    };

    // Builds all blocks at once and ends a frame later. The nodes aren't needed after that.
    Routine GenerateTileSet(std::function<void(bool)> onSuccess, std::vector<const GridNode*> tileList,
                            bool isTileCover);
    const std::vector<TileObjectInfo>& Blocks() const { return _tileObjectList; }

    // Fades the covers in, with the effect that is named after the skin.
    void CreateTileCoverParticle(std::function<void()> callback, Ref<Transform> particleParent,
                                 std::string_view structureName);

    void Describe(Fields& field) override;

private:
    static constexpr int KEYS_OF_A_COLUMN = 10000;
    static constexpr double FADE_DELAY = 0.2, FADE_SECONDS = 1;

    struct Sheet {
        std::string bundle;
        Ref<Material> material;
        int sortingOrder;
        OrderedMap<std::string, Ref<Sprite>> sprites = {};  // those that were asked for
    };
    static Ref<Sprite> SpriteOf(Sheet& sheet, const std::string& name);
    void BuildBlock(int key, std::span<const GridNode* const> nodes, Sheet& sheet);

    Ref<Material> _matTile, _matTileCover;
    std::vector<TileObjectInfo> _tileObjectList;
};

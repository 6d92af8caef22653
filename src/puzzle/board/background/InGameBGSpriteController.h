#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "puzzle/board/background/InGameBgSprite.h"

class InGameBGSpriteImporter;
class MeshRenderer;

// Paints the many small pictures of a stage's background, each layer as one mesh. It is made anew only when pictures
// have come or gone.
class InGameBGSpriteController {
public:
    explicit InGameBGSpriteController(std::vector<Ref<InGameBGSpriteImporter>> layers);

    void LoadBgSprites();  // the sheets of the present background; empties all layers

    // Places a picture by its name; null when no sheet has it. Below those of the same depth that are there already.
    InGameBgSprite* GetSprite(std::string_view name, int depth);
    void ReturnToPool(InGameBgSprite* sprite);
    std::vector<const InGameBgSprite*> GetPlacedSprites() const;  // of all layers, each from back to front

    void Draw();  // every frame

    static constexpr size_t LAYER_CAPACITY = 1000;  // of more, those in front are shown

private:
    struct Layer {
        Ref<InGameBGSpriteImporter> importer;
        Ref<MeshRenderer> mesh;
        std::vector<std::unique_ptr<InGameBgSprite>> sprites;  // from back to front
    };
    struct Known {
        size_t layer;
        Ref<Sprite> picture;
    };
    static void UpdateMesh(Layer& layer);

    std::vector<Layer> _layers;
    OrderedMap<std::string, Known> _known;  // by name, over all layers
    std::vector<std::unique_ptr<InGameBgSprite>> _pool;
    bool _updated = false;
};

/*
 * Turns named pictures into sprites, and the sprites of each layer into one textured mesh. Loading
 * fills a table from name to layer and picture; GetSprite then takes a sprite from the pool and
 * sorts it into its layer, and ReturnToPool moves it back. Such changes raise a shared flag, and
 * Draw rebuilds the meshes only when it is set. A field changed on a placed sprite raises no flag,
 * so it waits for the next rebuild.
 */
#include "puzzle/board/background/InGameBGSpriteController.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/MeshRenderer.h"
#include "engine/files/MissingContent.h"
#include "engine/objects/GameObject.h"
#include "puzzle/board/background/InGameBGSpriteImporter.h"

InGameBGSpriteController::InGameBGSpriteController(std::vector<Ref<InGameBGSpriteImporter>> layers) {
    for (auto& importer : layers)
        _layers.push_back({importer, importer->gameObject->GetOrAddComponent<MeshRenderer>(), {}});
}

void InGameBGSpriteController::LoadBgSprites() {
    _known.Clear();
    for (size_t i = 0; i < _layers.size(); ++i) {
        // Placed sprites go back to the pool here, so a pointer got from GetSprite before this
        // call must not be used after it: the same object may be handed out again for another
        // picture.
        for (auto& sprite : std::exchange(_layers[i].sprites, {})) _pool.push_back(std::move(sprite));
        _layers[i].importer->InitData();
        for (auto& picture : _layers[i].importer->Sprites()) _known.Set(picture->name, {i, picture});
    }
    _updated = true;
}

InGameBgSprite* InGameBGSpriteController::GetSprite(std::string_view name, int depth) {
    const Known* known = _known.Find(name);
    if (!known) MissingContent::Report("no sprite \"" + std::string(name) + "\" in the background of the stage");
    if (!known || !known->picture) return nullptr;
    if (_pool.empty()) _pool.push_back(std::make_unique<InGameBgSprite>());
    auto sprite = std::move(_pool.back());
    _pool.pop_back();
    *sprite = {.picture = known->picture, .depth = float(depth)};

    auto& placed = _layers[known->layer].sprites;
    // Stops at the first sprite that is not further back, which keeps the layer sorted and puts
    // the new one behind its equals: among depths 1, 3, 5 a new 3 goes to index 1.
    auto place = std::find_if(placed.begin(), placed.end(), [&](auto& other) { return other->depth >= sprite->depth; });
    _updated = true;
    return placed.insert(place, std::move(sprite))->get();
}

// Searches by address, so null or a sprite that is already in the pool matches nothing and changes
// nothing.
void InGameBGSpriteController::ReturnToPool(InGameBgSprite* sprite) {
    for (auto& layer : _layers) {
        auto found =
            std::find_if(layer.sprites.begin(), layer.sprites.end(), [&](auto& own) { return own.get() == sprite; });
        if (found == layer.sprites.end()) continue;
        _pool.push_back(std::move(*found));
        layer.sprites.erase(found);
        _updated = true;
        return;
    }
}

std::vector<const InGameBgSprite*> InGameBGSpriteController::GetPlacedSprites() const {
    std::vector<const InGameBgSprite*> placed;
    for (const auto& layer : _layers)
        for (const auto& sprite : layer.sprites) placed.push_back(sprite.get());
    return placed;
}

void InGameBGSpriteController::Draw() {
    if (!_updated) return;
    _updated = false;
    for (auto& layer : _layers) UpdateMesh(layer);
}

void InGameBGSpriteController::UpdateMesh(Layer& layer) {
    MeshRenderer& mesh = *layer.mesh;
    mesh.corners.clear();
    mesh.triangles.clear();
    const Vector2 origin = mesh.transform->Position();

    // Of 1200 sprites, 1200 - 1000 = 200 are left out from the back; with 1000 or fewer, min gives
    // the size itself, so the unsigned difference is 0 and cannot wrap.
    const size_t skipped = layer.sprites.size() - std::min(layer.sprites.size(), LAYER_CAPACITY);
    for (size_t i = skipped; i < layer.sprites.size(); ++i) {
        const InGameBgSprite& sprite = *layer.sprites[i];
        if (!sprite.enabled || !sprite.picture) continue;  // its sheet may have been unloaded
        mesh.texture = sprite.picture->GetTexture();       // the same for the whole layer
        const Vector2 sheet = {float(mesh.texture->Width()), float(mesh.texture->Height())};
        const Vector2 half = sprite.picture->Size() * 0.5f, centre = sprite.pos + sprite.offset - origin;
        // The formula below turns counter-clockwise for positive angles, hence the minus for
        // clockwise degrees.
        const float cosine = std::cos(ToRadians(-sprite.rotation)), sine = std::sin(ToRadians(-sprite.rotation));
        const Rect& part = sprite.picture->pixels;
        const int first = int(mesh.corners.size());
        for (const auto& [x, y] : {Vector2{-1, 1}, Vector2{1, 1}, Vector2{-1, -1}, Vector2{1, -1}}) {
            const Vector2 corner = {x * half.x * sprite.scaleX, y * half.y * sprite.scaleY};
            const Vector2 turned = {corner.x * cosine - corner.y * sine, corner.x * sine + corner.y * cosine};
            // The quad keeps its size and only the right and upper texture edges move: with a
            // width of 80 and progressLeft 0.5, the right corners sample at part.x + 40.
            const Vector2 pixel = {part.x + (x > 0 ? part.width * sprite.progressLeft : 0),
                                   part.y + (y > 0 ? part.height * sprite.progressUp : 0)};
            mesh.corners.push_back({centre + turned, {pixel.x / sheet.x, pixel.y / sheet.y}, sprite.color});
        }
        // Both triangles share the diagonal between corners 1 and 2, so four corners are enough
        // for a quad.
        for (const int corner : {0, 1, 2, 2, 1, 3}) mesh.triangles.push_back(first + corner);
    }
}

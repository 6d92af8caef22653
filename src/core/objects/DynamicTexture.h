#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"

class Sprite;
class Texture;

// Packs pictures into one texture while the game runs, and has a sprite for each. They are placed in the order in
// which they come, so that order decides how many fit. The texture and the sprites end with it.
class DynamicTexture {
public:
    // A rectangle of the texture: free, filled, or split in two.
    struct TextureNode {
        TextureNode() = default;
        TextureNode(float width, float height) : rect(0, 0, width, height) {}

        TextureNode* InsertRect(const Rect& wanted);  // the leaf that it now fills; null when there is no room
        static bool FitsIn(const Rect& a, const Rect& b) { return a.width >= b.width && a.height >= b.height; }
        static bool SameSizeAs(const Rect& a, const Rect& b) { return a.width == b.width && a.height == b.height; }

        Rect rect;
        std::unique_ptr<TextureNode> leftNode, rightNode;
        bool filled = false;
    };

    DynamicTexture(int width, int height, int border = 0);  // the border stays clear around each picture
    ~DynamicTexture();

    void SetTexture(const Texture& picture);             // does nothing when its name is there, or no room is left
    Ref<Sprite> GetSprite(std::string_view name) const;  // with its border; null for a picture that isn't there
    Ref<Sprite> sheet() const { return _sheet; }

private:
    TextureNode _textureNode;
    Ref<Texture> _texture;
    Ref<Sprite> _sheet;
    int _border;
    OrderedMap<std::string, Ref<Sprite>> _dic;
};

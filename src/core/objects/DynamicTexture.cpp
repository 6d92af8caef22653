/*
 * Places pictures with a binary tree of rectangles, where each leaf is free or filled. SetTexture
 * asks the tree for room, copies the pixels there and stores a sprite under the picture's name.
 * Room is never given back.
 */
#include "core/objects/DynamicTexture.h"

#include "engine/files/Resources.h"

DynamicTexture::TextureNode* DynamicTexture::TextureNode::InsertRect(const Rect& wanted) {
    if (leftNode) {
        TextureNode* const placed = leftNode->InsertRect(wanted);
        return placed ? placed : rightNode->InsertRect(wanted);
    }
    // Cutting begins only once the picture fits, so a failed insert leaves the tree as it was.
    if (filled || !FitsIn(rect, wanted)) return nullptr;
    if (SameSizeAs(rect, wanted)) {
        filled = true;
        return this;
    }

    // The cut leaves the larger rest in one piece.
    const float spareWidth = rect.width - wanted.width, spareHeight = rect.height - wanted.height;
    // For 30 by 20 in 100 by 100, the first cut gives a strip of 100 by 20 and a rest of 100 by
    // 80; the next cuts the strip to 30 by 20, an exact match.
    leftNode = std::make_unique<TextureNode>();
    rightNode = std::make_unique<TextureNode>();
    if (spareWidth > spareHeight) {
        leftNode->rect = {rect.x, rect.y, wanted.width, rect.height};
        rightNode->rect = {rect.x + wanted.width, rect.y, spareWidth, rect.height};
    } else {
        leftNode->rect = {rect.x, rect.y, rect.width, wanted.height};
        rightNode->rect = {rect.x, rect.y + wanted.height, rect.width, spareHeight};
    }
    return leftNode->InsertRect(wanted);
}

DynamicTexture::DynamicTexture(int width, int height, int border)
    : _textureNode(float(width), float(height)),
      _texture(Texture::Create(width, height)),
      _sheet(Sprite::Create(_texture, _textureNode.rect)),
      _border(border) {}

DynamicTexture::~DynamicTexture() {
    // The sprites go first, since they are made from the texture.
    for (const auto& [name, sprite] : _dic) Resources::Unload(sprite);
    Resources::Unload(_sheet);
    Resources::Unload(_texture);
}

void DynamicTexture::SetTexture(const Texture& picture) {
    if (_dic.Has(picture.name)) return;
    const int width = picture.Width(), height = picture.Height();
    // The border counts on both sides: a width of 30 with border 2 takes 34.
    const TextureNode* node = _textureNode.InsertRect({0, 0, float(width + 2 * _border), float(height + 2 * _border)});
    if (!node) return;
    _texture->SetPixels(int(node->rect.x) + _border, int(node->rect.y) + _border, width, height, picture.Pixels());
    _dic.Set(picture.name, Sprite::Create(_texture, node->rect))->name = picture.name;
}

Ref<Sprite> DynamicTexture::GetSprite(std::string_view name) const { return _dic.Get(name); }

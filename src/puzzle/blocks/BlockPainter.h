#pragma once

#include <string_view>

#include "engine/objects/Object.h"

class Sprite;
class SpriteRenderer;

// The pictures of blocks, by their type.
namespace BlockPainter {

enum class EPart { WHOLE, SLICE_TOP, SLICE_BOTTOM };
Ref<Sprite> GetSprite(int blockType, EPart part = EPart::WHOLE);  // any of them, if there are several

void SetRenderer(Ref<SpriteRenderer> renderer, int blockType);  // shows it, too
inline void Draw(Ref<SpriteRenderer> renderer, int blockType) { SetRenderer(renderer, blockType); }
void DrawSpriteByName(Ref<SpriteRenderer> renderer, std::string_view name);
int HasVariousImageType(int blockType);  // how many pictures to choose from; 0 for one

}  // namespace BlockPainter

#include "puzzle/blocks/BlockPainter.h"

#include <array>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/values/Random.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/EBlockType.h"

namespace {

constexpr int VARIOUS_IMAGES = 3;  // of a baby block
constexpr const char* PARTS[] = {"", "_slice_top", "_slice_bottom"};

std::string SpriteNameOf(int blockType, int variant) {
    if (blockType == EBlockType::RANDOM) return "block_random";
    const std::string name = "blocks_" + std::to_string(blockType);
    if (EBlockTypeUtil::IsRCReceiverBlock(blockType)) return name + "_tube";
    return BlockPainter::HasVariousImageType(blockType) > 0 ? name + "_" + std::to_string(variant) : name;
}

}  // namespace

// Blocks are painted all the time, so their pictures are kept by number.
Ref<Sprite> BlockPainter::GetSprite(int blockType, EPart part) {
    if (blockType < 0) return nullptr;
    static std::vector<std::array<Ref<Sprite>, VARIOUS_IMAGES + std::size(PARTS)>> sprites;
    if (size_t(blockType) >= sprites.size()) sprites.resize(size_t(blockType) + 1);
    const int variants = HasVariousImageType(blockType);
    const int variant = part == EPart::WHOLE && variants > 0 ? Random::Int(0, variants) : 0;
    Ref<Sprite>& sprite =
        sprites[size_t(blockType)][part == EPart::WHOLE ? size_t(variant) : VARIOUS_IMAGES + size_t(part)];
    if (!sprite) sprite = InGameResourceManager::it().GetSprite(SpriteNameOf(blockType, variant) + PARTS[size_t(part)]);
    return sprite;
}

void BlockPainter::SetRenderer(Ref<SpriteRenderer> renderer, int blockType) {
    if (!renderer) return;
    renderer->sprite = GetSprite(blockType);
    renderer->SetVisible(true);
}

void BlockPainter::DrawSpriteByName(Ref<SpriteRenderer> renderer, std::string_view name) {
    if (renderer) renderer->sprite = InGameResourceManager::it().GetSprite(name);
}

int BlockPainter::HasVariousImageType(int blockType) {
    return EBlockTypeUtil::IsBabyBlock(blockType) ? VARIOUS_IMAGES : 0;
}

#include "puzzle/blocks/BlockPainter.h"

#include <string>
#include <vector>

#include "engine/Random.h"
#include "engine/SpriteRenderer.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/InGameResourceManager.h"

namespace {

constexpr int VARIOUS_IMAGES = 3;                        // of a baby block

std::string SpriteNameOf(int blockType, int variant) {
    if (blockType == EBlockType::RANDOM) return "block_random";
    const std::string name = "blocks_" + std::to_string(blockType);
    if (EBlockTypeUtil::IsRCReceiverBlock(blockType)) return name + "_tube";
    return BlockPainter::HasVariousImageType(blockType) > 0 ? name + "_" + std::to_string(variant) : name;
}

// Blocks are painted all the time, so the pictures are kept by number.
const Ref<Sprite>& SpriteOf(int blockType) {
    static std::vector<Ref<Sprite>> sprites;
    const int variants = BlockPainter::HasVariousImageType(blockType);
    const int variant = variants > 0 ? Random::Int(0, variants) : 0;
    const size_t place = size_t(blockType) * VARIOUS_IMAGES + size_t(variant);
    if (place >= sprites.size()) sprites.resize(place + 1);
    if (!sprites[place]) sprites[place] = InGameResourceManager::it().GetSprite(SpriteNameOf(blockType, variant));
    return sprites[place];
}

}

void BlockPainter::SetRenderer(Ref<SpriteRenderer> renderer, int blockType) {
    if (!renderer) return;
    renderer->sprite = blockType < 0 ? nullptr : SpriteOf(blockType);
    renderer->SetVisible(true);
}

void BlockPainter::DrawSpriteByName(Ref<SpriteRenderer> renderer, std::string_view name) {
    if (renderer) renderer->sprite = InGameResourceManager::it().GetSprite(name);
}

int BlockPainter::HasVariousImageType(int blockType) { return EBlockTypeUtil::IsBabyBlock(blockType) ? VARIOUS_IMAGES : 0; }

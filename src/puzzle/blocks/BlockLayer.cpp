#include "puzzle/blocks/BlockLayer.h"

#include "engine/ComponentClasses.h"

static const bool knowsBlockLayer = ComponentClasses::Add<BlockLayer>("BlockLayer");

BlockLayer::BlockLayer() = default;
BlockLayer::~BlockLayer() = default;

int BlockLayer::GetBlockTypeAt(int index) const {
    const Ref<Block> block = GetBlockAt(index);
    return block ? block->Type() : int(EBlockType::NOT_DEFINED);
}

int BlockLayer::GetBlockTypeAtOrMovingTo(int index) { return GetBlockTypeAt(index); }

void BlockLayer::Describe(Fields& /*field*/) {}

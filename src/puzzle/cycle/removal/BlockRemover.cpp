#include "puzzle/cycle/removal/BlockRemover.h"

#include "puzzle/blocks/Block.h"

namespace BlockRemover {

void RemoveBlock(Ref<Block> block, const RemovalRecord& info) {
    if (!block || block->IsRemoving()) return;
    block->SetRemoving(true);
    block->Remove(info);
}

void RemoveBlockAtWithoutAnimation(int /*index*/, std::function<void()> onRemoved) {
    if (onRemoved) onRemoved();
}

void ForceRemoveBlockByException(Ref<Block> block) {
    if (block) block->SetRemoving(true);
}

}

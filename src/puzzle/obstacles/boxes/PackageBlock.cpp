/*
 * Carries a block from inside a box onto the board in two steps, so that the box can animate it in
 * between: one makes it at the box's cell, the other swaps it for the box.
 */
#include "puzzle/obstacles/boxes/PackageBlock.h"

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"

Ref<Block> CreatePackageBlock(const Block& box, int type) {
    const Ref<Block> package = InGameObjectPoolManager::it().GetBlockAt(box.Home(), type);
    if (!package) return nullptr;
    package->SetIndex(box.Index());
    package->transform->SetLocalPosition(Coordinate::ToBlockPosition(box.Index(), true));
    return package;
}

void PlacePackageBlock(Block& package, Block& box) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const int cell = box.Index();
    package.transform->SetParent(blocks.transform, Transform::EKeep::LOCAL);
    package.transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true));
    // The box leaves the cell before the package enters it, so that emptying the cell cannot wipe
    // out the newcomer.
    blocks.SetNullAt(cell, &box, false);
    blocks.SetBlockAt(cell, &package);
    BlockStableJudgeManager::it().Look();

    BlockSlidingManager::it().SlideOrCheckMatch(package);
}

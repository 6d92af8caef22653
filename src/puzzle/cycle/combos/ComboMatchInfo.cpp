/*
 * Gathers the blocks and cells of one chain and ends it when no new cell has followed for a short
 * while. The end shows the count, takes the chain out of its manager and records the count with
 * the block types.
 */
#include "puzzle/cycle/combos/ComboMatchInfo.h"

#include <algorithm>

#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/ComboMatchManager.h"
#include "stage/records/InGameDataManager.h"

bool ComboMatchInfo::HasBlock(const Ref<Block>& block) const {
    return std::ranges::find(_targetBlocks, block) != _targetBlocks.end();
}

void ComboMatchInfo::AddBlock(const Ref<Block>& block) {
    if (!HasBlock(block)) _targetBlocks.push_back(block);
}

void ComboMatchInfo::AddDisplayedIndex(int cell) {
    // A cell counts once; showing it again neither raises the count nor puts off the end.
    if (std::ranges::find(_displayed, cell) != _displayed.end()) return;
    _displayed.push_back(cell);
    if (_checkLastCombo) CheckLastCombo(LAST_COMBO_CHECK_TIME);
}

// The chain may leave its manager before it ends; the call keeps it.
void ComboMatchInfo::CheckLastCombo(float seconds) {
    // Without this the earlier call would end the chain too soon: a cell shown after 0.15 seconds
    // moves the end from 0.2 to 0.35. The chain must be owned by a shared_ptr, or shared_from_this
    // throws.
    _lastComboChecker.Stop();
    _lastComboChecker = DelayedCall::Instance().Call(seconds, [chain = shared_from_this()] { chain->OnLastCombo(); });
}

void ComboMatchInfo::OnLastCombo() {
    _lastComboChecker = {};
    const int count = GetLastComboCount();
    LayerManager::it().EffectLayer()->ShowComboEffect(count);
    ComboMatchManager::it().RemoveMatch(*this);

    std::vector<int> types;
    for (const Ref<Block>& block : _targetBlocks)
        if (block) types.push_back(block->Type());
    InGameDataManager::it().AddComboData(count, types);
}

/*
 * Turns the shapes of the match search into removal records, for single cells, a swap or the whole
 * board. Find skips cells in _checkedIndice and adds those of each new record, so the order in
 * which cells are searched decides which match gets a shared cell. Special blocks in a swap take
 * another path, which neither reads that list nor depends on _matchable.
 */
#include "puzzle/cycle/matching/MatchFinder.h"

#include <algorithm>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"

RemovalRecord MatchFinder::Find(int cell, const std::vector<int>* blockTypes, bool deep) {
    if (!_matchable || std::ranges::find(_checkedIndice, cell) != _checkedIndice.end()) return nullptr;
    const MatchInfo* match = _matchFindAlgorithm.Find(cell, blockTypes, &_checkedIndice, deep);
    if (!match) return nullptr;
    RemovalRecord info =
        BlockRemovalManager::it().CreateRemovalInfo(match->RemovalType(), match->srcIndex, match->matchedIndice);
    // The record's own cells are noted, not those of the match. Without a record nothing is noted,
    // and the cells stay free for later searches.
    if (info) _checkedIndice.insert(_checkedIndice.end(), info->indice.begin(), info->indice.end());
    return info;
}

std::vector<RemovalRecord> MatchFinder::GetMatchedBlockInfo(int lhs, int rhs) {
    std::vector<RemovalRecord> infos;
    if (lhs < 0 || rhs < 0) {
        ClearMatchedIndice();
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (RemovalRecord info = Find(cell, nullptr, true)) infos.push_back(std::move(info));
        return infos;
    }
    // Both ends are evaluated in this order before the loop body runs, so cells that lhs took are
    // no longer free for rhs. The list isn't cleared on this path: cells of earlier finds stay
    // excluded as well.
    for (RemovalRecord info : {GetMatchedBlockInfoBySwapAt(lhs, rhs), GetMatchedBlockInfoBySwapAt(rhs, lhs)}) {
        if (!info) continue;
        info->SetSwapInfo(lhs, rhs);
        infos.push_back(std::move(info));
    }
    return infos;
}

std::vector<RemovalRecord> MatchFinder::GetMatchedBlockInfo(const std::vector<int>& cells) {
    ClearMatchedIndice();
    std::vector<RemovalRecord> infos;
    for (const int cell : cells)
        if (RemovalRecord info = Find(cell, nullptr, true)) infos.push_back(std::move(info));
    return infos;
}

RemovalRecord MatchFinder::GetMatchedBlockInfoBySwapAt(int cell, int swappedCell) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const int type = blocks.GetBlockTypeAt(cell);
    if (!EBlockTypeUtil::IsSpecialBlock(type)) return Find(cell, nullptr, true);
    if (type == EBlockType::SPECIAL_CLEANER || type == EBlockType::SPECIAL_QUILLON) return nullptr;
    // For two rainbows this holds from either end, so their swap yields no record at all.
    if (type == EBlockType::SPECIAL_RAINBOW && blocks.GetBlockTypeAt(swappedCell) == type) return nullptr;
    return BlockRemovalManager::it().CreateSpecialRemovalInfo(cell, swappedCell);
}

bool MatchFinder::HasMatchedBlockWithTypes(const std::vector<int>& blockTypes) {
    ClearMatchedIndice();
    if (!_matchable) return false;
    for (int cell = _lastSuccessInitIndex + 1; cell < BoardSize::cells; ++cell)
        if (_matchFindAlgorithm.Find(cell, &blockTypes, nullptr, false)) {
            // A match at cell 12 stores 11, so the next call tests 12 again; one at cell 0 stores
            // -1.
            _lastSuccessInitIndex = cell - 1;
            return true;
        }
    return false;
}

void MatchFinder::ReceiveEvent(EObserverEventKey key, const Parameters&) {
    if (key == EObserverEventKey::INGAME_SKIP_LASTPANG) _matchable = false;
}

void MatchFinder::Clear() {
    _matchable = true;
    _lastSuccessInitIndex = -1;
    ClearMatchedIndice();
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::INGAME_SKIP_LASTPANG);
}

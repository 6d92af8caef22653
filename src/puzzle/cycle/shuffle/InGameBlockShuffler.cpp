#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/Log.h"
#include "engine/motion/Tween.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "stage/tube/EveryoneTubeManager.h"

void InGameBlockShuffler::Init() {
    _shuffleRequiredIndice.clear();
    _shuffleMap.assign(size_t(BoardSize::cells), -1);
}

void InGameBlockShuffler::Clear() {
    _shuffling.Stop();
    _shuffleRequiredIndice.clear();
    for (const Ref<Block>& block : std::exchange(_hiddenBlocks, {})) InGameObjectPoolManager::it().PushBlock(block, 0);
}

void InGameBlockShuffler::Shuffle(std::function<void(bool hasMove)> onShuffled) {
    if (IsShuffling()) return;
    _isDone = false;
    _shuffling = StartRoutine(Co_Shuffle(std::move(onShuffled)));
}

Routine InGameBlockShuffler::Co_Shuffle(std::function<void(bool)> onShuffled) {
    co_await BlockStableJudgeManager::RunStableCheck(this, 0);
    LayerManager::it().EffectLayer()->StopHint();
    ClearBlockTypes();

    const bool ownBlocks = !_types.empty() && ShuffleBlocks();
    const bool isMade = ownBlocks || (!_types.empty() && TakeNewColours());
    if (isMade) co_await Co_Display(ownBlocks);
    const bool hasMove = isMade || BlockBoardManager::it().CheckMatchingBlockExist();  // a special block may be left
    _isDone = true;
    if (onShuffled) onShuffled(hasMove);
}

// The new board

void InGameBlockShuffler::ClearBlockTypes() {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    _shuffleRequiredIndice.clear();
    _types.clear();
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        int& type = _shuffleMap[size_t(cell)];
        type = blocks.GetBlockTypeAt(cell);
        if (type < 0 || !EBlockTypeUtil::IsShufflableType(type) || obstacles.HasLockingBlockObstacleAt(cell)) continue;
        _shuffleRequiredIndice.push_back(cell);
        _types.push_back(std::exchange(type, EBlockType::RANDOM));
    }
}

bool InGameBlockShuffler::ShuffleBlocks() {
    static constexpr int FAILURES_TO_GIVE_UP = 101;
    const std::vector<int> original = _shuffleMap;
    for (int failures = 0; failures < FAILURES_TO_GIVE_UP;) {
        switch (BlockBoardManager::it().ShuffleBlockMap(_shuffleMap, _shuffleRequiredIndice, _types)) {
            case BlockBoardManager::SHUFFLE_RESULT_SUCCESS: return true;
            case BlockBoardManager::SHUFFLE_RESULT_MATCHED: break;
            case BlockBoardManager::SHUFFLE_RESULT_FAIL: _shuffleMap = original; ++failures;
        }
    }
    Log::Warning("[NoMoreMove] noMoreMoveCount count : " + std::to_string(FAILURES_TO_GIVE_UP));
    return false;
}

bool InGameBlockShuffler::TakeNewColours() {
    const std::vector<int> map = BlockBoardManager::it().ReinitBlockBoardOnShuffle(_shuffleRequiredIndice, _shuffleMap);
    if (map.empty()) return false;
    for (const int cell : _shuffleRequiredIndice) _shuffleMap[size_t(cell)] = map[size_t(cell)];
    return true;
}

// What the player sees: the blocks shrink away, and come back in their new places

static Tween Shake(Transform& block, float seconds) { return Tween::ShakeRotation(block, seconds, {0, 0, 45}, 5); }

Routine InGameBlockShuffler::Co_Display(bool ownBlocks) {
    const bool isFast = EveryoneTubeManager::it().IsPlaying();
    const float seconds = isFast ? 0.3f : 0.5f;
    LayerManager::it().EffectLayer()->DisplayShuffle();
    HideOriginBlocks(seconds);
    co_await Seconds(seconds + 0.2f);
    ResetBlocks(seconds, ownBlocks);
    co_await Seconds(isFast ? 0.4f : 0.7f);
}

void InGameBlockShuffler::HideOriginBlocks(float seconds) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    for (const int cell : _shuffleRequiredIndice) {
        const Ref<Block> block = blocks.GetBlockAt(cell);
        if (!block) continue;
        Shake(*block->transform, seconds);
        Tween::Scale(*block->transform, {}, seconds).Ease(EEase::IN_BACK).OnComplete([this, block, cell] {
            _hiddenBlocks.push_back(block);
            LayerManager::it().BlockLayer()->SetNullAt(cell, block, false);
        });
    }
}

void InGameBlockShuffler::ResetBlocks(float seconds, bool ownBlocks) {
    for (const int cell : std::exchange(_shuffleRequiredIndice, {})) {
        const Ref<Block> block = PopShuffledBlock(cell, _shuffleMap[size_t(cell)], ownBlocks);
        if (!block) continue;
        LayerManager::it().BlockLayer()->SetBlockAt(cell, block);
        block->SetIndex(cell);
        Transform& place = *block->transform;
        place.SetLocalScale(0);
        place.SetLocalPosition({Coordinate::ToBlockPosition(cell), 0});
        Shake(place, seconds).OnComplete([&place] { place.SetLocalRotation(0); });
        Tween::Scale(place, {1, 1, 1}, seconds).Ease(EEase::OUT_BACK);
    }
    for (const Ref<Block>& block : std::exchange(_hiddenBlocks, {})) InGameObjectPoolManager::it().PushBlock(block, 0);
}

Ref<Block> InGameBlockShuffler::PopShuffledBlock(int cell, int type, bool ownBlocks) {
    const auto fits = [=](const Ref<Block>& block) { return !ownBlocks || (block && block->Type() == type); };
    const auto hidden = std::ranges::find_if(_hiddenBlocks, fits);
    if (hidden != _hiddenBlocks.end()) {
        const Ref<Block> block = *hidden;
        _hiddenBlocks.erase(hidden);
        if (ownBlocks) return block;
        InGameObjectPoolManager::it().PushBlock(block, 0);
    } else if (ownBlocks) {
        Log::Warning("BlockShuffler::PopShuffledBlock() - resultBlock is NULL");
    }
    return InGameObjectPoolManager::it().GetBlockAt(cell, type);
}

/*
 * Hands out blocks for cells and takes them back into pools by primary type. GetBlockAt prefers a
 * pooled block and builds one from its template only when the pool has none; PushBlock clears a
 * block and parks it off the screen for the next request. Init fills the pools before a stage, and
 * ReleasePool thins them out after it.
 */
#include "puzzle/blocks/BlockFactory.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/StandInFigure.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/InGameSupporterManager.h"

const Vector2 BlockFactory::HIDE_POS(3 * GameConfig::RESOLUTION_WIDTH, 0);

bool BlockFactory::CanMake(int type) { return EBlockTypeUtil::GetTemplate(type).path; }

int BlockFactory::GetPoolMaxCount(int type) { return EBlockTypeUtil::GetTemplate(type).kept; }

void BlockFactory::Init(Ref<Transform> container) {
    _container = container;
    Preload(EBlockType::RANDOM, StageDataManager::it().GetBlockPlaceableIndiceCount() + 5);
    for (int type : {EBlockType::SPECIAL_CROSS, EBlockType::SPECIAL_MATCH_4_H, EBlockType::SPECIAL_MATCH_4_V,
                     EBlockType::SPECIAL_MATCH_LT, EBlockType::SPECIAL_RAINBOW})
        Preload(type, PRELOAD_COUNT_SPECIAL_BLOCK);
    if (InGameEventManager::it().IsChristmasEventRunning()) {
        Preload(EBlockType::SPECIAL_POINT_ATTACKER, 4);
        Preload(EBlockType::SPECIAL_POINT_ATTACKER_CHILD, 6);
    }
    if (InGameEventManager::it().IsPizzaEventRunning()) {
        Preload(EBlockType::SPECIAL_PIZZA, 4);
        Preload(EBlockType::SPECIAL_PIZZA_PIECE, 8);
    }

    // Pools may still hold blocks from an earlier stage. The destroyed ones are dropped, and the
    // others move to the new container.
    for (Pool& pool : _blockPool) {
        std::erase(pool, nullptr);
        for (const Ref<Block>& block : pool) Park(*block);
    }
}

BlockFactory::Pool& BlockFactory::PoolOf(int type) {
    return _blockPool[size_t(EBlockTypeUtil::GetPrimaryTypeId(type))];
}

// Fills up to the count and doesn't add to it: a pool of 3 with a count of 4 gets one more. It
// stops at the first block that can't be made, since the loop would never end otherwise.
void BlockFactory::Preload(int type, int count) {
    while (int(PoolOf(type).size()) < count) {
        const Ref<Block> block = CreateNewBlock(-1, type);
        if (!block) return;
        PoolOf(type).push_back(block);
    }
}

Ref<Block> BlockFactory::CreateNewBlock(int index, int type) {
    // Preload asks for the random type as such, while GetBlockAt has drawn a colour before it
    // comes here.
    if (type == EBlockType::RANDOM) type = EBlockType::NORMAL_1;
    if (!CanMake(type)) {
        Log::Error("Not defined type - " + std::to_string(type));
        return nullptr;
    }
    const auto [className, path, kept] = EBlockTypeUtil::GetTemplate(type);
    const Ref<GameObject> object = StandInFigure::LoadOrMake(path, className)->Instantiate(_container.Get());
    const Ref<Block> block = object ? object->GetComponent<Block>() : nullptr;
    if (!block) {
        Log::Error(Text::Format("no {0} in {1}", className, path));
        return nullptr;
    }
    // Given at creation only, so a block that comes out of the pool isn't numbered anew.
    block->SetId(TEST_BLOCK_ID);
    TEST_BLOCK_ID = TEST_BLOCK_ID + 1;
    if (index >= 0) block->gameObject->SetActive(true);  // before Init, since some blocks hide themselves
    block->Clear();
    block->Init(index, type);
    // A negative index marks a block made for the pool, which waits off the screen and isn't
    // activated here.
    if (index < 0) block->transform->SetLocalPosition(HIDE_POS);
    return block;
}

Ref<Block> BlockFactory::GetBlockAt(int index, int type) {
    if (type == EBlockType::RANDOM) type = GetBlockTypeByRandom();
    Ref<Block> block = PopBlock(type);
    if (block) {
        block->Clear();
        block->gameObject->SetActive(true);
        // Set here because the base ReInit does nothing, and a block class without its own would
        // not learn its cell.
        block->SetIndex(index);
        block->ReInit(index, type);
    } else {
        block = CreateNewBlock(index, type);
        if (!block) return nullptr;
    }
    // The parent comes before the position, which is local to the block layer.
    block->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
    block->transform->SetLocalPosition(GetPosByIndex(index));
    return block;
}

// One that was destroyed meanwhile counts as null.
Ref<Block> BlockFactory::PopBlock(int type) {
    // A type outside the pools isn't an error here. GetBlockAt then turns to CreateNewBlock, which
    // reports a type without a template.
    if (type < 0 || type >= int(_blockPool.size())) return nullptr;
    Pool& pool = PoolOf(type);
    if (pool.empty()) return nullptr;
    const Ref<Block> block = pool.front();
    // Taken from the front while PushBlock adds at the back, so the block that has waited longest
    // goes first.
    pool.erase(pool.begin());
    return block;
}

int BlockFactory::GetBlockTypeByRandom() {
    // A block that the supporter asks for goes before the random draw.
    if (InGameSupporterManager::it().SupportRequired()) return InGameSupporterManager::it().GetBlockType();
    const std::vector<int>& types = StageDataManager::it().stageData.GetPossibleBlockTypes();
    return types.empty() ? int(EBlockType::NORMAL_1) : types[size_t(Random::Int(0, int(types.size())))];
}

// Later rows and columns lie in front.
Vector3 BlockFactory::GetPosByIndex(int index) {
    // Plants outside the board have indices of their own, which the cell coordinates don't cover.
    if (BlockPlantManager::IsExternalPlantIndex(index)) return BlockPlantManager::GetPlantLocalPosition(index);
    return Coordinate::ToBlockPosition(index, true);
}

void BlockFactory::PushBlock(Ref<Block> block) {
    if (!block) return Log::Warning("Error - ReturnPool Block is NULL!!");
    Park(*block);
    // The type is read after Clear, and it is the present one: a block that changed type on the
    // board goes to the pool of what it has become.
    Pool& pool = PoolOf(block->Type());
    // A block pushed twice is kept once, or it would be handed out for two cells.
    if (std::find(pool.begin(), pool.end(), block) == pool.end()) pool.push_back(block);
}

void BlockFactory::Park(Block& block) {
    block.Clear();
    block.transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    block.transform->SetLocalPosition(HIDE_POS);
}

// Those that came last stay.
void BlockFactory::ReleasePool() {
    for (size_t type = 0; type < _blockPool.size(); ++type) {
        Pool& pool = _blockPool[type];
        // Pools are numbered by primary type, so that type's limit counts for all types that share
        // the pool.
        const size_t kept = InGameManagerHandler::it().RemainMinCount() ? size_t(GetPoolMaxCount(int(type))) : 0;
        if (pool.size() <= kept) continue;
        // With 7 in the pool and 3 to keep, the first 4 are destroyed.
        const auto firstKept = pool.end() - long(kept);
        for (auto block = pool.begin(); block != firstKept; ++block)
            if (*block) GameObject::Destroy((*block)->gameObject);
        pool.erase(pool.begin(), firstKept);
    }
}
